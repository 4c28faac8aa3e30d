// Two ways to raise a hero's level: experience books, and paying for as many levels as possible.
#pragma once
#include "features/heroes/pieces.h"

namespace heroes {

// A hero's experience bar. It rises to newly gained experience, level by level.
class HeroExpProg : public UIDataController<User_pet> {
 public:
  Ref<Text> txtLv, txtExpProg;
  Ref<Slider> sldExp;
  Callback<> UpLvComplete;

  void UpdateUI() override;
  void onUpdate() override;
  bool isAnimating() const { return curExp < tarExp; }
  static int MaxLV(const User_pet& hero);     // the highest level before the hero's next star or grade
  static int GetCurLv(const User_pet& hero);  // the level that the record's experience is enough for
  static int most(const User_pet& hero);      // the most experience that the hero can use now: more is lost

 private:
  void draw();
  int shownHero = 0, curExp = 0, tarExp = 0;
};

bool booksRaise(const User_pet& hero);  // the books in the bag are enough for the next level, which is allowed now

// One kind of book. A tap uses one; holding goes on using them.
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

// Used books are shown immediately, on a copy of the hero. They are sent together, when the player turns to something else.
class HeroUpExpController : public Component {
 public:
  Ref<HeroExpProg> expProg;
  std::vector<Ref<HeroUpExpBottle>> expBottles;
  Ref<Button> btnOneKey;

  void setData(const Ref<User_pet>& hero);
  void HasLvUp(Callback<> then = {});  // sends the pending books, then calls `then`
  Ref<User_pet> reached() const;       // the hero after the pending books
  Callback<> onFed;
  void OneKeyLvUp();
  void OnOpenGetWay(int slot);
  void onCreate() override;
  void onDisable() override { HasLvUp(); }

 private:
  using Books = std::map<int, int>;  // number of books by item id
  bool feed(int itemId);
  bool take(const Books& more, int last);
  bool mayFeed(bool tell) const;
  int left(int itemId) const;
  Ref<User_pet> fed(const Books& more = {}) const;
  void updataUI();
  Ref<User_pet> data;
  Books pending;
  std::map<int, Books> sent;  // books by hero, until the server answers
};

class HeroUpLv : public Component {
 public:
  Ref<Text> txtTip;
  Ref<Button> btnLvAll;
  void SetData(const Ref<User_pet>& hero);
  bool CandLvUp(bool isTip) const;
  void OneKeyLvUp();
  void OnClickOpenBreakDown();
  Callback<Callback<>> settled;  // sends the hero's pending books, then runs its argument

 private:
  void offerLevels();
  void riseTo(int lv);
  Ref<User_pet> data;
};

}  // namespace heroes
