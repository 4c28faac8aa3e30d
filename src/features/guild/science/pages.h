// The pages of the hall of research.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// The research of the whole guild, paid for by its members' donations.
class GuildScienceListController : public Component {
 public:
  Ref<TableView> tbView;
  void onEnable() override;
  void SetUserData();
  void OnClickBtnOpenLog() { GuildMain::OpenUI("GuildScienceLogList"); }

 private:
  void OnClickBtnContribute(const Base_guild_science& row);
};

// The player's own sciences as a list.
class GuildSciencePersonalController : public Component {
 public:
  Ref<TableView> tbView;
  void onEnable() override { SetUserData(); }
  void SetUserData();
};

// One of the player's own sciences, or the core that limits them all.
class GuildAdditionProperty : public Component {
 public:
  Ref<Cell> img_property;
  Ref<Text> txt_property_name;
  Callback<> CallBtnShow;
  void OnClickBtn() { CallBtnShow(); }
};

// The player's sciences around their core, with details of the chosen one.
class GuildAdditionController : public Component {
 public:
  std::vector<Ref<GuildAdditionProperty>> guildAdditionProperties;
  Ref<GuildAdditionProperty> middle;
  Ref<Cell> imgChosen;
  Ref<Text> txt_property_name, txt_property_info, txt_next_property_info, txt_nextLv, txt_maxLv, txt_consume;
  Ref<CostLine> cost;
  Ref<Button> btnLvUp;

  void onEnable() override;
  void SetData();
  void OnClickLvUp();

 private:
  static constexpr int core = -1;
  static int firstChoice();
  void showCell(GuildAdditionProperty& cell, int place);
  void SetMainPanelInfo();
  void SetCellPanelInfo(const Base_guild_science_person& science);
  void showNext(int lv, const std::string& price, int coreNeeded);
  std::optional<int> chosen;  // an index into the sciences, or `core`
  std::string obstacle;       // why the chosen one can't be raised; empty: it can
};

}  // namespace guild
