// Work that takes time and can be cut short by rubies or an ad: a building of the manor or of the world map, a piece in the forge.
//   Ref<ads::TimedUpgrade> objTimeCD;
//   const bool busy = objTimeCD->follow({.type = 0, .id = sid, .endsAt = end,
//                                        .settle = "Siege.judgeUpingEnd", .changed = {this, &X::redraw}});
// The server's part is rules/upgrades.yaml.
#pragma once
#include "engine/interface/widgets.h"
#include "net/api.h"

namespace ads {

struct AD_TimeSpeed_VO {
  int64_t timeCur = 0;  // when it ends; below 1: never
  Callback<> CB_TimeEnd = {}, CB_OnCLick = {};
  bool isTimeEndStopCB = true;  // false: the end is reported every second
};

// Counts down by the server's clock, and reports taps and the end to its owner.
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
  int64_t endsAt = 0;                             // 0: no work is under way
  std::string name = {};                          // jobs with the same name share the pause between requests
  const char* settle = "Homeland.judgeUpingEnd";  // the request that turns finished work into a level
  Json settleWith = {};
  Reply changed = {};  // runs after the work was settled or sped up; the owner then calls follow() again
};

// An upgrade's countdown, with its dialog and requests.
class TimedUpgrade : public AD_TimeSpeed {
 public:
  bool follow(UpgradeJob to);  // shows the countdown if work is under way, and returns whether it is

 private:
  void CB_EndTime();
  void CB_OnClickSpeed();
  void CB_MoneySubAD();
  void CB_OnCLickSeeAD(bool useTicket, Callback<int64_t> tellDialog);
  void cut(const Json& reply);
  bool cutsTooFast() const;
  UpgradeJob job;
};

void settleUpgrade(const UpgradeJob& job);  // asks the server to finish the work, at most once a second

}  // namespace ads
