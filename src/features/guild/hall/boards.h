// What members write on the guild's board, and what the server writes into its log.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

struct GuildMessageVo : Object {
  int id = 0, gid = 0, uid = 0, time = 0, avatar = 0;
  std::string name, info;
  bool istop = false;
};
std::vector<Ref<GuildMessageVo>> messagesIn(const Json& reply);

void loadLogInto(const Ref<TableView>& list);  // whose cells are GuildLogCell

}  // namespace guild
