// The panel on which the player chooses the battle's speed, lets his heroes fight by themselves, and buys more of both.
#pragma once
#include "battle/moves/FightHub.h"
#include "engine/interface/blocks.h"

inline constexpr float battleSpeeds[] = {1, 1.5f, 2.5f};
int speedStepOf(float speed);       // among those; -1 below the first
FightAllowance presentAllowance();  // where nobody sells it, all is free

// One of the privileges that can be bought: 1 auto battles, 2 battles at the highest speed, 3 both without a limit.
struct PrivilegeOffer {
  int type = 0;
  std::string info, cost, pic;
  int nextBuyTime = 0;
};

// Whoever keeps the player's privileges answers, and tells of each change.
namespace privileges {
extern Question<std::vector<PrivilegeOffer>()> offers;
extern Question<void(int type, Callback<> bought)> buy;
extern Question<void()> cancelAutoUse;
inline Event<> onChanged;
}  // namespace privileges

class AutoAndSpeedController : public Box {
 public:
  Ref<Tabs> speeds;
  Ref<Text> textSpeed3Times, textAutoTimes, autoTip;
  Ref<Button> buttonOk, buttonClose;
  bool isAutoUsed = false, isSpeed3Used = false;  // this battle has spent one already

  void Open(bool isAutoUsed, bool isSpeed3Used, Callback<bool, bool> onClose);
  bool isOpen() const;
  void OnClick_Ok();
  void OnClick_Close() { ApplySetting(); }
  void ApplySetting();
  void OnDataChange();
  void OnCellClick(const PrivilegeOffer& offer);
  int GetCurrentAutoTimes(int left) const { return left - isAutoUsed; }
  int GetCurrentSpeed3Tiems(int left) const { return left - isSpeed3Used; }
  void onCreate() override;

 private:
  bool mayUseAuto() const;
  bool mayUseSpeed3() const;
  void putOffer(const PrivilegeOffer& offer, bool needless);
  Ref<Box> root;
  Ref<Flow> list;
  int autoAiMode = 0;
  bool speedChosen = false;
  Callback<bool, bool> onClose;
};
