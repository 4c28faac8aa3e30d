// The data that opens the hero screens, and the questions by which other features add panels to them.
#pragma once
#include "data/heroes/PetPort.h"
#include "engine/scene/scene.h"

namespace heroes {

// Opens "HeroPet", the roster.
struct HeroPetData : Object {
  Ref<User_pet> userPet;
  int career = -1, cardType = 1, partType = -1;  // -1: all
  float scroll = 0;                              // where the player left the list
};

// "HeroPanel", a hero's page, is opened with a User_pet or one of these two.
struct HeroPanelJumpVO : Object {
  enum { gear = 5 };
  explicit HeroPanelJumpVO(Ref<User_pet> up, int btnType = gear) : up(std::move(up)), btnType(btnType) {}
  Ref<User_pet> up;
  int btnType;
};
struct HeroAmongOthers : Object {  // the player can page through `cards`
  HeroAmongOthers(std::vector<HeroPetCardSort> cards, Ref<User_pet> hero, int tab = 0)
      : cards(std::move(cards)), hero(std::move(hero)), tab(tab) {}
  std::vector<HeroPetCardSort> cards;
  Ref<User_pet> hero;
  int tab;
};

// Shows another feature's panel, about 520 wide. True: there is one. Called whenever the page is shown or its hero changes, so the panel
// may exist already: place->getBelow<X>(), else putPart<X>(place).
using HeroPanelOf = Question<bool(const Ref<SceneObject>& place, const Ref<User_pet>& hero)>;
extern HeroPanelOf heroSkillsPanel, heroEquipPanel;                    // tabs of the hero's page
extern HeroPanelOf roleEquipPanel, roleSkillsPanel, roleDressUpPanel;  // the tabs of "HeroUpgradeMainRole"

extern Question<void(int pid)> heroSeen;  // removes the hero's "New" mark

}  // namespace heroes
