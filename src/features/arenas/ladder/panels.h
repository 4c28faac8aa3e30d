// Parts of the ladder's screen: the opponents on offer, the list of past fights, the best places.
#pragma once
#include "features/arenas/ladder/Port_Ladder.h"
#include "features/arenas/shared/DuelRow.h"
#include "ui/blocks/Standings.h"

namespace arenas {

class LadderPlayerChallenge : public UIDataController<LadderPlayerChallengeVo> {
 public:
  Ref<Medal> medal;
  Ref<Text> txtName, fight;
  Ref<CellItemList> heroes;
  Ref<Button> btnSweep;
  Ref<SceneObject> objSelect;
  Callback<const Ref<LadderPlayerChallengeVo>&> actionCell;
  Callback<const std::string&> actionSweep;

  void UpdateUI() override;
  void onClickCell() { actionCell(Data()); }
  void sweep() { actionSweep(Data()->uid); }
};

struct LadderFightRecordVo : Object {
  int id = 0, uid = 0, time = 0, avatar = 0, pid = 0, _lv = 0, fight = 0, grow = 0, isRaids = 0;
  int rank = 0, fightBeforeRank = -1;  // the player's place after the fight, and before it
  std::string fightResult, name, dressid;

  void setData(const Json& data);
  int lv() const;
  std::string RankChange() const;  // "Up", "Down", "Level", or "error" if the earlier place isn't known
  Duel shown() const;
};

class LadderFightRecordController : public Component {
 public:
  Ref<TableView> view;
  Ref<Text> text_nonRecord;

  void setData(const Json& reply);  // null: it is still being requested
  void onClickClose() { object().setActive(false); }
};

class LadderFightRank : public Component {
 public:
  Ref<Standings> ranks;
  int endTime = 0;  // when the week's rewards are paid

  void OnEnterShow();
  void OnClose() { object().setActive(false); }

 private:
  void ServerCb(const Json& reply);
};

}  // namespace arenas
