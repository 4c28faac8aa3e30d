// The player's guild as it stands, which its master can edit.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// An emblem, with its border and coloured ground where it has them.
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
  Ref<SceneObject> objNote, objNeiBu;         // for those who only read
  Ref<SceneObject> objForAll, objForMembers;  // hidden from them while nothing is written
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

void saveNote(const char* key, const std::string& before, const Ref<InputField>& now);  // "note" or "innote"

// What the panel of conditions for joining is opened with.
struct GuildSettingVO : Object {
  bool isHasGuild = true, oldAuto = true;
  int oldPower = 0, oldLV = 0;
  Callback<int, int, bool> CB;  // level, power, and whether applicants join at once
};

}  // namespace guild
