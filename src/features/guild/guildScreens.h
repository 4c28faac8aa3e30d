// What the guild's screens share.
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

// The ways between its screens.
struct GuildMain {
  static void OpenUI(const std::string& uiName, const Any& data = {});  // a page in place of the one before, a popup over it
  static void OnClickFloorBtn(const std::string& viewName);             // after what that screen must know first
};

// For what the guild's own record doesn't hold: that redraws its pages by itself. A part of a page may ask for itself alone.
void renewAsFellowsAct(Component& page);
void renewAsFellowsAct(Component& part, Callback<> ask);

int ownId();
Json ownGid();  // the parameters of most requests
int memberCap(int lv);
std::string emblemOf(int iconid);  // as a picture
void showHead(const Ref<Cell>& cell, int avatar);
void showExperience(const Ref<Slider>& bar, const User_guild& of);

// A prize with words below it: what it is for, or which box holds it.
class TitledPrize : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_title;
  void SetData(const std::string& award, const std::string& title);
};

// A list's column heads: a first press sorts by one from the greatest down, the next the other way.
class ColumnOrder {
 public:
  bool press(const std::vector<Ref<Button>>& heads, int column);  // true: ascending
  static void mark(const std::vector<Ref<Button>>& heads, int column, bool ascending);
  void reset(const std::vector<Ref<Button>>& heads);

 private:
  std::set<int> ascendNext;
};

// What the chooser of emblems is opened with.
struct GuildCreate_ChangIconVo : Object {
  Ref<Base_guildIcon> baseData;  // marked at first
  Callback<Ref<Base_guildIcon>> _acOk;
};
void chooseEmblem(Ref<Base_guildIcon> marked, Callback<Ref<Base_guildIcon>> chosen);

}  // namespace guild
