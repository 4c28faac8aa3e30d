// Two questions of the heroes' screens: whether to buy skill points, and whether to buy several levels together.
#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace popups {
namespace {

class TipBuySkillDialog : public UIViewController<TipBuySkillDialogVo> {
 public:
  void renew() override {
    // A renewal can come before the popup has its data, and UpdateUI needs them.
    if (Data()) UpdateUI();
  }
  Ref<Text> txtContent;
  Ref<Button> btnVip, btnBuy;

  void UpdateUI() override;
  void OnClickVip();
  void OnClickBuySkillNum();

 private:
  int cost = 0;
};

void TipBuySkillDialog::UpdateUI() {
  constexpr int leastVip = 2, skillPoints = 3;
  const User& player = *loadedPlayer();
  // Below the least VIP level the row is left out on purpose, so the allowance is 0 and the text
  // points to VIP.
  const Ref<Base_vip> vip = player.vip < leastVip ? nullptr : Base_vip::ofPlayer();
  // An allowance of 5 with 2 bought leaves 3. It stays at 0 if more was bought than is now
  // allowed.
  const int allowance = vip ? vip->skillTimes : 0, left = std::max(0, allowance - player.buySkillTime);
  // The price depends on how often the player has bought already. It is kept in cost for the check
  // after the press.
  const Ref<Base_cost_get> step = Base_cost_get::GetBase(skillPoints, player.buySkillTime);
  cost = step ? step->costSpar() : 0;
  const bool growsFurther = bool(VipPort::GetVipNextNum("skillTimes"));
  // Leads to VIP when nothing is left but a higher level would give more. As the other button
  // needs something left, the two don't appear together.
  show(btnVip, left < 1 && growsFurther);
  show(btnBuy, left > 0);
  if (!vip) setText(txtContent, say("Skills/pointsFromVip"));
  else if (left < 1 && !growsFurther) setText(txtContent, say("Vip/noMoreToday", player.vip));
  else setText(txtContent, say("Skills/askBuyPoints", cost, port<Base_init>()->maxHeroSkill, left, allowance));
}

void TipBuySkillDialog::OnClickVip() {
  view->Close();
  Data()->OnClickVIP();
}

void TipBuySkillDialog::OnClickBuySkillNum() {
  view->Close();
  // The popup is already closed here, so it doesn't stay behind if the rubies don't suffice. The
  // owner is then not called.
  if (hasRubies(cost)) Data()->OnClickBuySkill();
}

class TipLvUp : public UIViewController<TipLvUpVO> {
 public:
  Ref<Text> txtLvL, txtLvR, txtCost;

  void UpdateUI() override {
    setText(txtLvL, say("Number/levelInFull", Data()->lvL));
    setText(txtLvR, say("Number/levelInFull", Data()->lvR));
    setText(txtCost, Data()->strCost);
  }
  void OnClickEnter() {
    // The owner acts while the popup is still open, and does any checking of the cost, which is
    // just a text here.
    Data()->CB_Enter();
    view->Close();
  }
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipBuySkillDialog", TipBuySkillDialog, ViewController, txtContent, btnVip, btnBuy, OnClickVip, OnClickBuySkillNum);
DESCRIBE("zelq.ui.tip.TipLvUp", TipLvUp, ViewController, txtLvL, txtLvR, txtCost, OnClickEnter);

}  // namespace popups
