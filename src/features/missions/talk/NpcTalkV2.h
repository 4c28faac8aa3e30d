// The window for talks with NPCs: a mission's lines one by one, or just a greeting.
#pragma once
#include "features/missions/MissionOpenVO.h"
#include "stage/sound/AudioExtensions.h"
#include "ui/views/UIViewController.h"

class NpcTalkPersonModel;
class Button;
class NpcLike;
class Text;

namespace missions {

class NpcTalkEndCell;
class TalkPoPoCellV3;

// The portrait of one of the two speakers.
class NpcTalkModel : public UIDataController<Base_npc> {
 public:
  Ref<SceneObject> modelContainer;
  float direction = -1;  // below 0: looks to the left
  float personSize = 70;
  Ref<NpcTalkPersonModel> person;
  Callback<Ref<NpcTalkModel>> onLoadModelComplete;

  const std::string& URL() const { return url; }
  void UpdateUI(const std::string& loadId, const Ref<SceneObject>& layer = nullptr,
                Callback<const Ref<NpcTalkPersonModel>&> onComplete = {});
  void UpdateUI() override { onLoadModelComplete(this); }
  void SetGray(bool gray);

 private:
  void place(const Ref<NpcTalkPersonModel>& made);
  std::string url;
};

class NpcTalkV2 : public Component {
 public:
  static inline Ref<NpcTalkV2> instance;
  static bool isOpenIng() { return instance && instance->object().parent() && instance->object().active(); }

  Ref<NpcTalkModel> heroModelMe, heroModelNpc;
  Ref<SceneObject> talkObj, normalTalkObj;
  Ref<Button> btnClose;
  Ref<Text> txtSpeaker;
  Ref<NpcLike> liked;  // beside the NPC's name
  Ref<TalkPoPoCellV3> talkPopo;
  Ref<NpcTalkEndCell> talkEndCell;

  void setData(const Any& vo);  // a Base_npc or an NpcMissionVO
  const Ref<NpcMissionVO>& VO() const { return missionVo; }
  void onClickNextTalk();
  void onClickClose();
  void setBGActiv(bool shown);
  void remove();

  void OnBeforeEnter();
  void OnAfterEnter();
  void onCreate() override;
  void onDestroy() override;

 private:
  void meet(const Ref<Base_npc>& row);
  void sayLine(const NpcMissionVO::Line& line);
  void showSide(bool isNpc);
  void endOfLines();
  void missionResetNameComp(bool isTold);
  void playNpcSound();

  Ref<NpcMissionVO> missionVo;
  Ref<Base_npc> npc;
  Ref<Box> bgImg;
  size_t currTalkCout = 0;
  bool isShowTalk = true;  // false: all lines have been said
  bool firstPlaySound = true, isMusicLow = false;
  PlaySoundResult audioObj;
};

}  // namespace missions
