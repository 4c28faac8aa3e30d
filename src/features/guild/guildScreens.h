// Shared by the guild's pages.
#pragma once
#include <set>

#include "data/columns.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "engine/io/localisation.h"
#include "features/guild/Port_Guild.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace guild {

struct GuildMain {
  static void OpenUI(const std::string& uiName, const Any& data = {});  // a page replaces the last one, a popup covers it
  static void OnClickFloorBtn(const std::string& viewName);             // loads what the page needs first
};

// Renews a page, or one part by `ask`, when other members act.
void renewAsFellowsAct(Component& page);
void renewAsFellowsAct(Component& part, Callback<> ask);

int ownId();
Json ownGid();  // the guild's id, as parameters for a request
int memberCap(int lv);
std::string emblemOf(int iconid);  // the picture's name
void showHead(const Ref<Cell>& cell, int avatar);
void showExperience(const Ref<Slider>& bar, const User_guild& of);

// A prize with words below it: what it is for, or which box holds it.
class TitledPrize : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_title;
  void SetData(const std::string& award, const std::string& title);
};

// Sorting by a list's column heads: the first press sorts from the greatest down, the next the other way.
class ColumnOrder {
 public:
  bool press(const std::vector<Ref<Button>>& heads, int column);  // true: ascending
  static void mark(const std::vector<Ref<Button>>& heads, int column, bool ascending);
  void reset(const std::vector<Ref<Button>>& heads);

 private:
  std::set<int> ascendNext;
};

// The data for the page that chooses an emblem.
struct GuildCreate_ChangIconVo : Object {
  Ref<Base_guildIcon> baseData;  // the one that is marked at first
  Callback<Ref<Base_guildIcon>> _acOk;
};
void chooseEmblem(Ref<Base_guildIcon> marked, Callback<Ref<Base_guildIcon>> chosen);

}  // namespace guild
