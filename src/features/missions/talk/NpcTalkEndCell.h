// The end of a talk. After a greeting, it offers a button to the NPC's view. For a mission it stays hidden and accepts it or collects the
// award, unless the player has to choose an award.
#pragma once
#include "features/missions/MissionOpenVO.h"
#include "features/missions/neighbours.h"
#include "features/missions/talk/NpcLike.h"
#include "ui/screens.h"

namespace missions {

struct NpcTalkAwardCellVO : Object {
  std::string award;
  bool isSelect = false;
  int index = 0;  // index of its group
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

struct OldPetVO {  // a hero before the award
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
  Ref<NpcLike> liked;  // how much the NPC likes the player

  void setData(const Ref<Base_npc>& npc);
  void setData(const Ref<NpcMissionVO>& talk);  // also accepts or claims the mission, unless the player has a choice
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
  void HasHeroCall(const std::string& award, Callback<> done);  // recruits the first hero whose cards the award has completed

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
  std::vector<std::string> groups;  // groups of awards: the player gets one of them
  std::vector<Ref<NpcTalkAwardCellVO>> listAward;
  std::vector<OldPetVO> listOldPet;
  int selectPrizeIndex = 0;
  int64_t currTime = 0;
  bool isCloseIng = false;
};

// Announces what a mission unlocks at this stage, or else a new level, and then calls `then`. False: there was nothing to announce.
bool haseOpenFuncTip(const Ref<User_mission>& mission, MissionStage stage, Callback<> then);
// Shows the prize of a mission that was handed in, and then the news. guide: -1 for none.
void showPrizeAndNews(const Ref<User_mission>& mission, int guide, const Json& reply);

}  // namespace missions
