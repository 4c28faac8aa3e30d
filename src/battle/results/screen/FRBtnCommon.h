// The buttons below a result. Until the server answers, there is only a countdown. When it ends, it becomes a button back to town.
#pragma once
#include "battle/results/FightResult.h"
#include "battle/results/screen/FRBase.h"

class FRBtnCommon : public FRBtn {
 public:
  using Buttons = std::vector<BtnData>;
  static constexpr int TIME_HOLD = 10;
  Ref<Button> btnStats, btnLeft, btnMiddleLeft, btnMiddleRight, btnRight;
  Ref<Image> imgBoxBox;  // on the button of an advertisement: what it brings
  Buttons listBtnData;

  void Init(const Ref<FightEndVo>& record) override;
  void Reset(const Ref<FightEndVo>& record) override;
  void ResetBtn() override { ViewBtn(ConfigBtn()); }
  void SetNextBtn() override { ViewBtn(ADConfigBtn()); }
  void SetNextTwoBtn() override { ViewBtn(ADOver()); }
  void LeadHome() override { ViewBtn({{btnRight, ResultBtnState::ToTownNoData}}); }
  void SubBtn(ResultBtnState state);
  void RemakeNameBtn(ResultBtnState state, const std::string& newName);

  void OnClick(const Ref<Button>& button);
  void onKeyDownEnter() { PressByKey(btnLeft); }
  void onKeyDownEsc();  // presses the way out, never an advertisement
  void onKeyDownSpace() { PressByKey(btnRight); }
  void onCreate() override;

  // The buttons besides the statistics: usually, before an advertisement, and after it.
  virtual Buttons ConfigBtn();
  virtual Buttons ADConfigBtn();
  virtual Buttons ADOver();

  // Sets of buttons, for the rows of Ending.
  Buttons Collect() const;      // the button to collect; without awards: the way back
  Buttons CollectMore() const;  // after a victory also the button of an advertisement
  Buttons TownAndBack() const;
  Buttons BackAndTown() const;
  Buttons Back() const;
  Buttons Stage() const;
  Buttons SideStory() const;
  Buttons Team() const;
  Buttons Tower() const;
  Buttons Armoury() const;
  Buttons Endless() const;
  Buttons Helper() const;
  Buttons Escort() const;

 protected:
  virtual void ViewTip();
  virtual std::string GetButtonName(ResultBtnState state) const { return FightResult::State2Str(state); }
  virtual void ToEnterFightUI() {}
  virtual void ToNextFight() {}

 private:
  Buttons CollectOr(ResultBtnState back, bool offersAd) const;
  static bool MayPress(const BtnData& data, bool tell);
  void HideButtons();
  void ViewBtn(Buttons buttons);
  void ViewOnceBtn(const BtnData& data);
  void GildMainButton();
  Routine NextSecond();
  void onKey(std::string key);
  void PressByKey(const Ref<Button>& button);
  Buttons::iterator FindShown(ResultBtnState state);
  bool isCanClickFight = true;
};
