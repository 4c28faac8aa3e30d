// Information about the player's guild. Its master can edit it.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// An emblem, with a border and a coloured ground if it has them.
class Guild_IconCell : public Component {
 public:
  Ref<Image> img_BottomBorder, cellParent, imgQuality;
  void setData(int iconid, int border = 0, int bg = 0);
};

class GuildInformationPanel : public Component {
 public:
  Ref<Guild_IconCell> emblem;
  Ref<Text> txtGuildName, txtGuildLv, txtBossName, txtGuildPeople, txtGuildPoint, TxtNextPeople;
  Ref<Slider> uiSliderController;
  Ref<InputField> txtContentNote, txtContentNeiBu;
  Ref<Text> txtNote, txtNeiBu;
  Ref<SceneObject> objNote, objNeiBu;         // shown to members who can't edit the notes
  Ref<SceneObject> objForAll, objForMembers;  // the notes: if empty, hidden from members who can't edit them
  Ref<SceneObject> objBossEdit;

  void onEnable() override;
  void UpdateUI();
  void OnClickResetName();
  void OnClickGuildChangeHead();
  void OnClickSaveNotes();
  void OnClickShowInfo();

 private:
  void showUnsaved();
};

void saveNote(const char* key, const std::string& before, const Ref<InputField>& now);  // key: "note" or "innote"

// The data for the page with the conditions for joining.
struct GuildSettingVO : Object {
  bool isHasGuild = true, oldAuto = true;
  int oldPower = 0, oldLV = 0;
  Callback<int, int, bool> CB;  // level, power, and whether applicants join without approval
};

}  // namespace guild
