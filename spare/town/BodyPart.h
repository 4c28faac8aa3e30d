// A townsman who is drawn of many layers: dresses put other pictures into them, and a layer without one isn't seen.
#pragma once
#include <array>

#include "engine/world/sprite_view.h"
#include "stage/dress/SkeletonChangeDress.h"

class User_pet;

namespace town {

class BodyPart : public Component {
 public:
  using Layer = Ref<SpriteView>;
  Layer head, head2, Hair_1, body, leg_left, leg_right, arm_left, arm_left2, arm_right, arm_right2, hand_left, hand_right, cloakup,
      cloakdown, cloakLeft, cloakRight, cloakMiddle, skirtFront, skirtBehind, skirtBehindR, skirtBehindL, skirtBehind_2, skirtBehind_L_2,
      skirtBehind_R_2, R_Shoulder_2, L_Shoulder_2, wingR, wingL, back, weaponR, weaponL, weaponL2, weaponLDown, Z_Weapon_4;
  int phase = 0;
  std::string initEquipUrl;  // his looks in a later phase: without a dress he wears these
  DressMap dressDCache;      // by slot: 1 head, 2 body, 3 back, 4 weapon

  void changeDressFight(const User_pet& userPet);
  void changeDress(const DressMap& dressD, bool isDressShop);  // in the shop an empty slot keeps what it shows
  void revertDressOne(int part);
  void revertDressAll();
  void clearDressCache() { dressDCache = {{1, ""}, {2, ""}, {3, ""}, {4, ""}}; }
  void changeHead(const std::string& dressUrl) { dress(1, dressUrl); }
  void changeBody(const std::string& dressUrl) { dress(2, dressUrl); }
  void changeBack(const std::string& dressUrl) { dress(3, dressUrl); }
  void changeWeapon(const std::string& dressUrl) { dress(4, dressUrl); }
  void LoadComplete() { UpdateSpriteRenderer(); }
  void UpdateSpriteRenderer();
  void onCreate() override;

 private:
  void load(int slot, const std::string& url);
  void dress(int slot, const std::string& url);
  std::array<std::string, 34> own;  // his pictures without a dress
};

// All layers of a figure are drawn in one order.
class RendererOrder : public Component {
 public:
  std::vector<Ref<SpriteView>> sprites;
  void SetOrder(int order) {
    for (const Ref<SpriteView>& sprite : sprites) sprite->order = order;
  }
  void UpdateOrder() {}
  void onCreate() override { sprites = object().allBelow<SpriteView>(); }
};

}  // namespace town
