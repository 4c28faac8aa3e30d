// The end of a talk. A greeting shows it, with the way to what its speaker keeps. A mission is accepted or paid by it unseen, unless
// the player has an award to choose.
#pragma once
#include "features/missions/MissionOpenVO.h"
#include "features/missions/neighbours.h"
#include "features/missions/talk/NpcLike.h"
#include "ui/screens.h"

namespace missions {

struct NpcTalkAwardCellVO : Object {
  std::string award;
  bool isSelect = false;
  int index = 0;  // of its group
  Callback<int> CB;
};

class NpcTalkAwardCell : public UIDataController<NpcTalkAwardCellVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName;
  Ref<SceneObject> select;
  void UpdateUI() override;
  void onClickSelect();
};

struct OldPetVO {  // a hero as he was before an award
  int pid, cardNum, lv;
};

class NpcTalkEndCell : public Component {
 public:
  enum Kind { accept, claim, visit, close };

  Ref<Text> txt_Name, txt_info, txt_btnGo;
  Ref<SceneObject> awardCont, awardContDrama;
  Ref<Button> btn_Go, btn_Reject, btn_GoOn;
  Ref<NpcTalkAwardCell> cellPrentRes;
  Ref<CellItemList> awardCell1, awardCell2;
  Ref<Toggle> chosen1, chosen2;
  Ref<NpcLike> liked;  // by whom he has spoken with

  void setData(const Ref<Base_npc>& npc);
  void setData(const Ref<NpcMissionVO>& talk);  // and acts, unless it awaits his choice
  bool awaitsChoice() const { return btnType == claim && groups.size() > 1; }
  void onClickBtn();
  void clickCell(int index);
  void OnClickSelectPrizes(int index);
  void OnClickFirstPrizes() { OnClickSelectPrizes(0); }
  void OnClickSecondPrizes() { OnClickSelectPrizes(1); }

  void OnClickGo();
  void OnClickGet();
  void OnClickReject();
  void OnCancel();
  void OnClickClose();
  void OnClickGoOn();
  void CloseNpcTalk(bool isCloseDirect);
  void HasHeroCall(const std::string& award, Callback<> done);  // calls the first hero whom the award has made whole

 private:
  void setKind(Kind kind);
  void listAwards();
  bool isTooSoon();
  void acceptMain();
  void claimMain();
  void tomissionGoOn();
  void SaveOldPetList();

  Ref<Base_npc> npcVo;
  Ref<NpcMissionVO> Vo;
  Kind btnType = close;
  std::vector<std::string> groups;  // of the award: he gets one of them
  std::vector<Ref<NpcTalkAwardCellVO>> listAward;
  std::vector<OldPetVO> listOldPet;
  int selectPrizeIndex = 0;
  int64_t currTime = 0;
  bool isCloseIng = false;
};

// Announces what a mission opens at that stage, or else a new level, before it goes on. False: there was nothing, and it has gone on.
bool haseOpenFuncTip(const Ref<User_mission>& mission, MissionStage stage, Callback<> then);
void showPrizeAndNews(const Ref<User_mission>& mission, int guide, const Json& reply);  // of one that is handed in; guide: -1 for none

}  // namespace missions
