/*
 * Dresses a figure by writing picture names into its layers, guided by a table that gives each
 * layer its slot and picture. changeDress keeps the wanted dresses in dressDCache and has load
 * fetch their bundles; when one arrives, dress fills the slot's layers and LoadComplete switches
 * off those left empty. Reverting goes back to the looks of a later phase if there are any, else
 * to the pictures noted in onCreate, which must therefore run before any dressing.
 */
#include "spare/town/BodyPart.h"

#include "data/heroes/User_pet.h"
#include "data/items/User_dress.h"
#include "engine/core/text.h"
#include "engine/draw/display.h"
#include "spare/assets/AppLoad.h"

namespace town {

DESCRIBE("Ruvek2.Walk.BodyPart", BodyPart, void, head, head2, Hair_1, body, leg_left, leg_right, arm_left, arm_left2, arm_right, arm_right2,
         hand_left, hand_right, cloakup, cloakdown, cloakLeft, cloakRight, cloakMiddle, skirtFront, skirtBehind, skirtBehindR, skirtBehindL,
         skirtBehind_2, skirtBehind_L_2, skirtBehind_R_2, R_Shoulder_2, L_Shoulder_2, wingR, wingL, back, weaponR, weaponL, weaponL2,
         weaponLDown, Z_Weapon_4);
DESCRIBE("Ruvek2.Walk.RendererOrder", RendererOrder, void, SetOrder);

namespace {
using Member = BodyPart::Layer BodyPart::*;
// Ties one layer to its slot, the same number that keys dressDCache.
struct Slot {
  Member layer;
  int part;
  const char* picture;    // in a dress's bundle
  Member same = nullptr;  // it shows what this one shows
};
// The order matters. A row with same must come after the row it copies, since dress fills the
// layers from top to bottom, and wingL must directly follow wingR because revertDressOne looks one
// row back. The row count must match the size of own.
constexpr Slot layers[34] = {{&BodyPart::head, 1, "head"},
                             {&BodyPart::head2, 1, "head2"},
                             {&BodyPart::Hair_1, 1, "Hair_1"},
                             {&BodyPart::body, 2, "body"},
                             {&BodyPart::leg_left, 2, "leg_left"},
                             {&BodyPart::leg_right, 2, "leg_right"},
                             {&BodyPart::arm_left, 2, "arm_left"},
                             {&BodyPart::arm_right, 2, "arm_right"},
                             {&BodyPart::arm_left2, 2, "arm_left2"},
                             {&BodyPart::arm_right2, 2, "arm_right2"},
                             {&BodyPart::hand_left, 2, "hand_left"},
                             {&BodyPart::hand_right, 2, "hand_right"},
                             {&BodyPart::cloakup, 2, "cloakup"},
                             {&BodyPart::cloakdown, 2, "cloakdown"},
                             {&BodyPart::cloakLeft, 2, "cloakLR"},
                             {&BodyPart::cloakRight, 2, "", &BodyPart::cloakLeft},
                             {&BodyPart::cloakMiddle, 2, "cloakMiddle"},
                             {&BodyPart::skirtFront, 2, "skirtFront"},
                             {&BodyPart::skirtBehind, 2, "skirtBehind"},
                             {&BodyPart::skirtBehindR, 2, "skirtBehind_R"},
                             {&BodyPart::skirtBehindL, 2, "skirtBehind_L"},
                             {&BodyPart::skirtBehind_2, 2, "skirtBehind_2"},
                             {&BodyPart::skirtBehind_L_2, 2, "skirtBehind_L_2"},
                             {&BodyPart::skirtBehind_R_2, 2, "skirtBehind_R_2"},
                             {&BodyPart::R_Shoulder_2, 2, "R_Shoulder_2"},
                             {&BodyPart::L_Shoulder_2, 2, "L_Shoulder_2"},
                             {&BodyPart::wingR, 3, "wings"},
                             {&BodyPart::wingL, 3, "", &BodyPart::wingR},
                             {&BodyPart::back, 3, "back"},
                             {&BodyPart::weaponR, 4, "weaponR"},
                             {&BodyPart::weaponL, 4, "weaponL"},
                             {&BodyPart::weaponL2, 4, "weaponL2"},
                             {&BodyPart::weaponLDown, 4, "", &BodyPart::weaponL},
                             {&BodyPart::Z_Weapon_4, 4, "Z_Weapon_4"}};

// Only the bundle is put in lower case; picture names keep theirs, so "Ab" leads to
// "icon/dressrole/ab/Hair_1".
std::string bundleOf(const std::string& url) { return "icon/dressrole/" + lower(url); }
}  // namespace

void BodyPart::onCreate() {
  // own runs parallel to layers; a layer this figure lacks leaves its place empty.
  for (size_t i = 0; i < own.size(); ++i)
    if (const Layer& layer = this->*layers[i].layer) own[i] = layer->picture;
  clearDressCache();
}

void BodyPart::dress(int slot, const std::string& url) {
  if (!body) return;
  for (size_t i = 0; i < own.size(); ++i) {
    const Slot& each = layers[i];
    const Layer& layer = this->*each.layer;
    if (each.part != slot || !layer) continue;
    const std::string picture = bundleOf(url) + "/" + each.picture;
    // The source layer was filled earlier in this loop. It is read without a check, so a figure
    // with the copying layer needs the source too.
    if (each.same) layer->picture = (this->*each.same)->picture;
    else if (each.layer == &BodyPart::head2 && dressDCache[slot].empty()) layer->picture = own[i];
    else layer->picture = display->pictures.has(picture) ? picture : "";
  }
}

void BodyPart::load(int slot, const std::string& url) {
  AppLoad::LoadAsset(bundleOf(url), "", {this, [this, slot, url](const Ref<AssetBundleUpdate>&, const BundleNames&) {
                                           // The choice may have changed while the bundle was
                                           // loading, so the cache is asked again: if slot 2
                                           // wanted one dress and then another, the late arrival
                                           // of the first still applies the second. An empty cache
                                           // means the url asked for counts, as with initEquipUrl.
                                           const std::string& worn = dressDCache[slot];
                                           dress(slot, worn.empty() ? url : worn);
                                           LoadComplete();
                                         }});
}

void BodyPart::changeDressFight(const User_pet& userPet) {
  if (!body) return;
  clearDressCache();
  phase = userPet.curPhase();
  // In phase 2 the looks are those of urlSwf with "_2" added.
  if (phase > 1) initEquipUrl = userPet.base_Property()->urlSwf + "_" + text(phase);
  for (const Ref<User_dress> worn : userPet.UserDresses())
    if (const Ref<Base_dress> row = worn->BaseDress()) dressDCache[row->part] = row->urlswf;
  changeDress(dressDCache, false);
}

void BodyPart::changeDress(const DressMap& dressD, bool isDressShop) {
  if (!body) return;
  dressDCache = dressD;
  for (int slot = 1; slot <= 4; ++slot)
    if (!dressDCache[slot].empty()) load(slot, dressDCache[slot]);
    else if (!isDressShop) revertDressOne(slot);
}

void BodyPart::revertDressOne(int part) {
  if (!body) return;
  // Must come before the load below, whose callback prefers whatever the cache still holds.
  dressDCache[part].clear();
  if (!initEquipUrl.empty() && part >= 1 && part <= 4) return load(part, initEquipUrl);
  for (size_t i = 0; i < own.size(); ++i)
    if (const Layer& layer = this->*layers[i].layer; layer && layers[i].part == part)
      layer->picture = own[layers[i].layer == &BodyPart::wingL ? i - 1 : i];
  LoadComplete();
}

void BodyPart::revertDressAll() {
  clearDressCache();
  for (int slot = 1; slot <= 4; ++slot) revertDressOne(slot);
}

void BodyPart::UpdateSpriteRenderer() {
  // Reaches every sprite below the object, also those that aren't in the table.
  for (const Ref<SpriteView>& layer : object().allBelow<SpriteView>()) layer->enable(!layer->picture.empty());
}

}  // namespace town
