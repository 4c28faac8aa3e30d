// The guild's board, written by its members, and its log, written by the server.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

struct GuildMessageVo : Object {
  int id = 0, gid = 0, uid = 0, time = 0, avatar = 0;
  std::string name, info;
  bool istop = false;
};
std::vector<Ref<GuildMessageVo>> messagesIn(const Json& reply);

void loadLogInto(const Ref<TableView>& list);  // the list's cells must be GuildLogCell

}  // namespace guild
