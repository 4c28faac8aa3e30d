// Work that takes time and can be cut short by rubies or an ad: a building of the manor or of the world map, a piece in the forge.
//   Ref<ads::TimedUpgrade> objTimeCD;
//   const bool busy = objTimeCD->follow({.type = 0, .id = sid, .endsAt = end, .settle = "Siege.judgeEnd", .changed = {this, &X::redraw}});
// The world's side of it is rules/upgrades.yaml.
#pragma once
#include "engine/interface/widgets.h"
#include "net/api.h"

namespace ads {

struct AD_TimeSpeed_VO {
  int64_t timeCur = 0;  // when it ends; below 1: never
  Callback<> CB_TimeEnd = {}, CB_OnCLick = {};
  bool isTimeEndStopCB = true;  // else the end is told each second
};

// Counts down by the server's clock, and tells its owner of a tap and of the end.
class AD_TimeSpeed : public Component {
 public:
  Ref<Text> txtTimeCD, txtSpeed;

  void SetData(AD_TimeSpeed_VO to);
  void StarTime() { isTimeStop = false; }
  void StopTime() { isTimeStop = true; }
  void UpdateTime();
  void TimeEnd() { vo.CB_TimeEnd(); }
  void OnClick() { vo.CB_OnCLick(); }
  void onEnable() override { every(1, &AD_TimeSpeed::UpdateTime, 0); }
  void onDisable() override { cancelAll(); }

 private:
  AD_TimeSpeed_VO vo;
  bool isTimeStop = false;
};

// A building on its way to the next level.
struct UpgradeJob {
  enum { onWorldMap, inManor };
  int type = inManor, id = 0;
  int64_t endsAt = 0;                             // 0: nobody works on it
  std::string name = {};                          // those who watch one building under one name ask once a second between them
  const char* settle = "Homeland.judgeUpingEnd";  // the request that turns finished work into a level
  Json settleWith = {};
  Reply changed = {};  // it was settled or cut: its owner draws again, and so calls follow()
};

// The countdown of such a job, with the dialog and the requests that belong to it.
class TimedUpgrade : public AD_TimeSpeed {
 public:
  bool follow(UpgradeJob to);  // true, and shown, until the job is settled

 private:
  void CB_EndTime();
  void CB_OnClickSpeed();
  void CB_MoneySubAD();
  void CB_OnCLickSeeAD(bool useTicket, Callback<int64_t> tellDialog);
  void cut(const Json& reply);
  bool cutsTooFast() const;
  UpgradeJob job;
};

void settleUpgrade(const UpgradeJob& job);  // for whoever watches without a countdown

}  // namespace ads
