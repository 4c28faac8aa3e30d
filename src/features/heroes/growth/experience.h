// The two ways to levels beside the hero's page's own button: books of experience, and paying for as many levels as can be had.
#pragma once
#include "features/heroes/pieces.h"

namespace heroes {

// A hero's experience. The bar runs up to what he has gained, level after level.
class HeroExpProg : public UIDataController<User_pet> {
 public:
  Ref<Text> txtLv, txtExpProg;
  Ref<Slider> sldExp;
  Callback<> UpLvComplete;

  void UpdateUI() override;
  void onUpdate() override;
  bool isAnimating() const { return curExp < tarExp; }
  static int MaxLV(const User_pet& hero);     // until his next star or grade
  static int GetCurLv(const User_pet& hero);  // with all experience that his record holds
  static int most(const User_pet& hero);      // experience that he can have now: what is beyond is lost

 private:
  void draw();
  int shownHero = 0, curExp = 0, tarExp = 0;
};

bool booksRaise(const User_pet& hero);  // those in his bag are enough for a level that he may take now

// One kind of book. A tap feeds one; held, it goes on.
class HeroUpExpBottle : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtCount;
  void SetData(int itemId, int count, Callback<bool&> feed, Callback<> getMore);
  void onDisable() override { cancelAll(); }

 private:
  void OnStartAddExp();
  void OnEndAddExp();
  void goOn();
  Callback<bool&> feed_;
  bool isDelayAdd = false;
};

// Feeding is shown at once, on a copy of the hero. All that was fed is sent together, when the player turns to something else.
class HeroUpExpController : public Component {
 public:
  Ref<HeroExpProg> expProg;
  std::vector<Ref<HeroUpExpBottle>> expBottles;
  Ref<Button> btnOneKey;

  void setData(const Ref<User_pet>& hero);
  void HasLvUp(Callback<> then = {});  // sends what is pending first
  Ref<User_pet> reached() const;       // the hero as he is once that is sent
  Callback<> onFed;
  void OneKeyLvUp();
  void OnOpenGetWay(int slot);
  void onCreate() override;
  void onDisable() override { HasLvUp(); }

 private:
  using Books = std::map<int, int>;  // by item
  bool feed(int itemId);
  bool take(const Books& more, int last);
  bool mayFeed(bool tell) const;
  int left(int itemId) const;
  Ref<User_pet> fed(const Books& more = {}) const;
  void updataUI();
  Ref<User_pet> data;
  Books pending;
  std::map<int, Books> sent;  // by hero: the realm hasn't answered yet
};

class HeroUpLv : public Component {
 public:
  Ref<Text> txtTip;
  Ref<Button> btnLvAll;
  void SetData(const Ref<User_pet>& hero);
  bool CandLvUp(bool isTip) const;
  void OneKeyLvUp();
  void OnClickOpenBreakDown();
  Callback<Callback<>> settled;  // whatever else is under way with the hero comes first

 private:
  void offerLevels();
  void riseTo(int lv);
  Ref<User_pet> data;
};

}  // namespace heroes
