// The panel for the battle's speed and auto battle. The player can also buy more uses of both there.
#pragma once
#include "battle/moves/FightHub.h"
#include "engine/interface/blocks.h"

inline constexpr float battleSpeeds[] = {1, 1.5f, 2.5f};
int speedStepOf(float speed);       // index in battleSpeeds; -1: slower than all of them
FightAllowance presentAllowance();  // the uses that are left; unlimited if no feature sells them

// A privilege that the player can buy: 1 auto battles, 2 battles at the highest speed, 3 both without a limit.
struct PrivilegeOffer {
  int type = 0;
  std::string info, cost, pic;
  int nextBuyTime = 0;
};

// Questions about the player's privileges. The feature that keeps them answers, and raises onChanged after each change.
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
  bool isAutoUsed = false, isSpeed3Used = false;  // this battle has already spent a use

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
