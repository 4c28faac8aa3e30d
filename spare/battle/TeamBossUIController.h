// Who of a party has hurt their boss most. It slides in from the left edge, and out again at a tap.
#pragma once
#include "engine/interface/blocks.h"

class TeamBossUIController : public Box {
 public:
  struct roleData {
    int playerId = -1;
    std::string iconUrl, playerName;
    int damage = 0;
  };
  float moveStartPos = -364, moveEndPos = 0, launchTime = .2f;  // closed, and open
  int rowCount = 4, RankType = 0;
  std::vector<roleData> dataList;  // the highest first
  Ref<Flow> moveTrans;

  void InitUI(int rankType, const std::string& rankTip);
  void SetData(int sId, std::vector<roleData> entries);  // sId: the player himself
  void OnClick();
  void onCreate() override;
  void onUpdate() override;

 private:
  Ref<Text> rankTip;
  Ref<Flow> infos;
  Ref<Symbol> clickTrans;
  bool clickState = false;
};
