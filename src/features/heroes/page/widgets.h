// Small hero widgets for the screens of any feature.
#pragma once
#include "features/heroes/page/facts.h"

namespace heroes {

// A hero's portrait in a list.
class HeroPetHeadCellV2 : public UIDataController<User_pet> {
 public:
  Ref<CommonCell> cell;
  Ref<SceneObject> selectObj;
  Ref<RedNodeController> redNode;
  void SetData(const Ref<User_pet>& hero, bool isSelect, Callback<> pressed);
};

// A strip of portraits, one of them chosen.
class HeroPetHeadListV2 : public Component {
 public:
  Ref<TableView> tbView;
  Ref<Button> btnL, btnR;
  Callback<const Ref<User_pet>&, bool&> OnClickBefore;  // may refuse a pick
  void SetData(const Ref<User_pet>& select, std::vector<Ref<User_pet>> heroes, Callback<const Ref<User_pet>&> picked);
  void SetCurrSelect(const Ref<User_pet>& select);
  void OnClick_L_R(bool isLeft);

 private:
  void pick(int index);
  std::vector<Ref<User_pet>> list;
  Callback<const Ref<User_pet>&> SelectHeadEvent;
  int current = -1;
};

// Portraits without red dots. The caller says which one is chosen.
class HeroIconList : public Component {
 public:
  Ref<HeroPetHeadCellV2> cellRes;
  void setData(const std::vector<Ref<User_pet>>& heroes, const Ref<User_pet>& chosen, Callback<const Ref<User_pet>&> selectCB);
};

// All stats of a hero.
class TipPropertyInfo : public Overlaid {
 public:
  Ref<StatLine> line;
  void SetData(const Property& stats, const Base_Property& hero) {
    open();
    showFacts(line, allStats(stats, hero));
  }
};

// The main stats. Values light up if they change while the same hero is shown.
class HeroPropertyInfoController : public Component {
 public:
  Ref<StatLine> line;
  void UpdateUI(const Property& stats, const Base_Property& hero, const Property& gains = {});
  void onDisable() override { shownHero = 0; }

 private:
  std::vector<Fact> shown;
  int shownHero = 0;
};

// Shows on five axes what a hero is good at.
class HeroRadar : public Box {
 public:
  void Data(const Ref<Base_pet>& hero) { profile = listOf<float>(hero ? hero->radar : ""); }
  Vec2 want(float) override { return {220, 220}; }
  void paint(Painter& to) override;
  bool blank() const override { return profile.size() != 5; }

 private:
  std::vector<float> profile;
};

// Presents a hero who has just joined.
class HeroNewTip : public Overlaid {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txtHeroName, txtHeroCareer;
  Ref<Stars> star;
  Ref<HeroPanel_SkillBuffInfo> skillLine;
  Callback<> closed;
  void setData(const Ref<Base_pet>& hero);
  void OnClickClose() override;

 private:
  double shownAt = 0;
};

}  // namespace heroes
