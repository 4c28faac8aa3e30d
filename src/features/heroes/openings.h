// What the screens of heroes are opened with, and where other features put their own panels into them.
#pragma once
#include "data/heroes/PetPort.h"
#include "engine/scene/scene.h"

namespace heroes {

// "HeroPet", the roster: its tabs.
struct HeroPetData : Object {
  Ref<User_pet> userPet;
  int career = -1, cardType = 1, partType = -1;  // -1: all
  float scroll = 0;                              // where he had left it
};

// "HeroPanel", a hero's page, takes his record, or one of these.
struct HeroPanelJumpVO : Object {
  enum { gear = 5 };
  explicit HeroPanelJumpVO(Ref<User_pet> up, int btnType = gear) : up(std::move(up)), btnType(btnType) {}
  Ref<User_pet> up;
  int btnType;
};
struct HeroAmongOthers : Object {  // the player steps from him to them
  HeroAmongOthers(std::vector<HeroPetCardSort> cards, Ref<User_pet> hero, int tab = 0)
      : cards(std::move(cards)), hero(std::move(hero)), tab(tab) {}
  std::vector<HeroPetCardSort> cards;
  Ref<User_pet> hero;
  int tab;
};

// A panel of another feature, about 520 wide. It is asked whenever its page is shown or its hero changes, so it looks whether it is
// there already: place->getBelow<X>(), else putPart<X>(place). True: it has one.
using HeroPanelOf = Question<bool(const Ref<SceneObject>& place, const Ref<User_pet>& hero)>;
extern HeroPanelOf heroSkillsPanel, heroEquipPanel;                    // tabs of the hero's page
extern HeroPanelOf roleEquipPanel, roleSkillsPanel, roleDressUpPanel;  // the tabs of "HeroUpgradeMainRole"

extern Question<void(int pid)> heroSeen;  // his page was opened: he is no news any more

}  // namespace heroes
