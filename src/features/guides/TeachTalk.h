// The box in which the guides speak: up to two people and a narrator, line by line.
#pragma once
#include "engine/interface/widgets.h"
#include "services/Language.h"

namespace missions {
class NpcTalkModel;
class TalkPoPoCellV3;
}  // namespace missions

namespace guides {

struct TeachTalkVO {
  int npcid = -1;
  std::string info = {}, name = {};  // empty name: the NPC's or, without an NPC, the player's
  bool isLeft = true, isNarrator = false;

  // Splits a talk into lines at "|". "101_R^…" is said by NPC 101, on the right; "N^…" by the narrator.
  static std::vector<TeachTalkVO> GetTalkInfo(int npcid, TextId languaeKey, const std::string& npcName = "");
  static std::vector<TeachTalkVO> linesOf(int npcid, const std::string& talk, const std::string& npcName = "");
};

class TeachTalk : public Component {
 public:
  Ref<missions::NpcTalkModel> heroModelMe, heroModelNpc;  // left and right
  Ref<SceneObject> npcCont, normalTalkObj;
  Ref<Text> txtName_L, txtName_R;
  Ref<missions::TalkPoPoCellV3> talkPopo;
  Callback<> onRead;  // the last line was read, and the box has closed

  void SetData(std::vector<TeachTalkVO> lines);
  void SetActivBG(bool shown) { show(bgImg, shown); }
  void onClickNextTalk();

  void onCreate() override;
  void onEnable() override { ToTween(); }
  void onDisable() override;

 private:
  void ToTween();
  void appear(float part);
  void SetTxtColor(bool isLeft, const std::string& name);
  void sayLine(const TeachTalkVO& line);

  std::vector<TeachTalkVO> missionVo;
  size_t currTalkCout = 0;
  double closeTime = 0;  // when the talk began
  Ref<Box> bgImg;
};

}  // namespace guides
