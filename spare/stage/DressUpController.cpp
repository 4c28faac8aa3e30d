/*
 * Swaps a character's body and weapon for loaded pieces and puts his own back. changeDress notes
 * the wanted names in dressDCache and starts a load for each filled part; on arrival the part is
 * reverted first, then its change method puts the new piece on. M_MountPoints keeps pieces either
 * hung on a point or held as a named item, and the weapon's revert clears both kinds by the
 * beginning of their names.
 */
#include "spare/stage/DressUpController.h"

#include "data/heroes/User_pet.h"
#include "data/items/User_dress.h"
#include "engine/io/hash.h"
#include "engine/world/camera.h"
#include "engine/world/material.h"
#include "framework/Extensions.h"
#include "stage/persons/loading.h"

DESCRIBE("M.MountPoints.Mount", Mount, void, point);
DESCRIBE("M.MountPoints.M_SkinItem", M_SkinItem, void, skinItemName);
DESCRIBE("M.MountPoints.BodyPartInfo", M_BodyPartMaterial::BodyPartInfo, void, materials);
DESCRIBE("M.MountPoints.M_BodyPartMaterial", M_BodyPartMaterial, void, head);
DESCRIBE("M.MountPoints.M_MountPoints", M_MountPoints, void);
DESCRIBE("M.MountPoints.DressUpController", DressUpController, void, DressUpPath, mountPoints, headRender, bodyRender, wingObj, weapons,
         revertDressOne, revertDressAll);

enum DressedPart { dressedBody = 2, dressedWeapon = 4 };

// --- mount points

bool M_MountPoints::Connect(const std::string& point, const Ref<SceneObject>& piece) {
  const Ref<SceneObject> place = FindDeepChild(&object(), point);
  // A point inside the piece itself is refused, since the piece would become its own ancestor.
  if (!place || place->below(*piece)) return false;
  piece->setParent(place);
  std::erase_if(attached, [&](const auto& each) { return each.second == piece; });
  attached.emplace_back(point, piece);
  return true;
}

std::vector<Ref<SceneObject>> M_MountPoints::Disconnect(std::string_view beginning) {
  std::vector<Ref<SceneObject>> loose;
  // The predicate gathers the pieces while it erases. Entries whose piece is gone are dropped
  // without being returned.
  std::erase_if(attached, [&](const auto& each) {
    if (each.second && each.first.starts_with(beginning)) loose.push_back(each.second);
    return each.first.starts_with(beginning);
  });
  for (const Ref<SceneObject>& piece : loose) piece->setParent(&object());
  return loose;
}

void M_MountPoints::SetItem(const std::string& name, const Ref<SceneObject>& piece) {
  // Setting the same piece again must not destroy it, hence the comparison.
  if (const Ref<SceneObject> before = std::exchange(items[name], piece); before != piece) destroy(before);
  piece->setParent(&object());
}

Ref<SceneObject> M_MountPoints::item(const std::string& name) const { return items.contains(name) ? items.at(name) : nullptr; }

void M_MountPoints::RemoveItems(std::string_view beginning) {
  for (auto& [name, piece] : items)
    if (name.starts_with(beginning)) destroy(std::exchange(piece, nullptr));
}

// --- putting on

void DressUpController::onCreate() {
  if (!mountPoints) mountPoints = object().get<M_MountPoints>();
  // This controller's fetches carry this key, and onDestroy releases them by it.
  assetKey = guid();
}

void DressUpController::onDestroy() { models::release(assetKey); }

void DressUpController::changeDressFight(const User_pet& userPet) {
  if (!mountPoints) return;
  phase = userPet.BGrow() ? userPet.BGrow()->phase : 0;
  if (phase > 1) initEquipUrl = userPet.CurUrlSwf();
  DressMap worn;
  // If two dresses share a part, the later one wins. A body or weapon without a dress is reverted,
  // because changeDress gets false.
  for (const Ref<User_dress> dress : userPet.UserDresses())
    if (const Ref<Base_dress> row = dress->BaseDress()) worn[row->part] = row->urlswf;
  changeDress(worn, false);
}

void DressUpController::changeDress(const DressMap& dressD, bool isDressShop) {
  if (!mountPoints) return;
  dressDCache = dressD;
  for (const int part : {dressedBody, dressedWeapon}) {
    if (!dressDCache[part].empty()) loadPart(part, part == dressedBody ? &DressUpController::changeBody : &DressUpController::changeWeapon);
    else if (!isDressShop) revertDressOne(part);
  }
}

void DressUpController::loadPart(int part, void (DressUpController::*change)(const Ref<SceneObject>&)) {
  // A copy, because the cache may hold another name when the piece arrives. If "a" is asked for
  // and then "b", the arrival of "a" finds "b" and is dropped.
  const std::string id = dressDCache[part];
  const auto arrived = [this, part, id, change](const Ref<Object>& piece) {
    if (dressDCache[part] != id) return;  // he has changed meanwhile
    revertDressOne(part);
    if (piece) {
      (this->*change)(cast<SceneObject>(piece));
      // revertDressOne emptied the entry, so the name is written back. A load that brings nothing
      // leaves it empty and the character in his own look.
      dressDCache[part] = id;
    }
  };
  models::fetch({DressUpPath + id, id, assetKey}, *Described<SceneObject>::type, {this, arrived});
}

void DressUpController::changeBody(const Ref<SceneObject>& piece) {
  const Ref<SceneObject> body = instantiate(piece, &object());
  mountPoints->SetItem("body", body);
  // The replaced head materials are kept on the worn body, where revertBody finds them. Through
  // loadPart a revert comes first, so these aren't the materials of a body worn before.
  if (const auto wishes = body->get<M_BodyPartMaterial>(); wishes && headRender && !wishes->head.materials.empty())
    wishes->head.originalMaterials = std::exchange(headRender->materials, wishes->head.materials);
  show(bodyRender, false);
}

void DressUpController::changeHead(const Ref<SceneObject>& piece) {
  mountPoints->SetItem("Head", instantiate(piece, &object()));
  show(headRender, false);
}

void DressUpController::changeBack(const Ref<SceneObject>& piece) {
  // His own wing may be among the loose pieces; it is hidden below, not destroyed.
  for (const Ref<SceneObject>& before : mountPoints->Disconnect("wing"))
    if (before != wingObj) destroy(before);
  show(wingObj, false);
  mountPoints->Connect("wing", instantiate(piece, &object()));
}

void DressUpController::changeWeapon(const Ref<SceneObject>& piece) {
  for (const Ref<SceneObject>& own : weapons) show(own, false);
  const Ref<SceneObject> weapon = instantiate(piece, &object());
  ChangeWeapon(weapon);
  // A piece whose point wasn't found still hangs below the holder and goes with it.
  if (!weapon->get<Mount>() && !weapon->get<M_SkinItem>()) destroy(weapon);  // it only held its pieces
}

void DressUpController::ChangeWeapon(const Ref<SceneObject>& weapon) {
  // Gathered before the loop: Connect moves mounts out from under the weapon, and items inside
  // them would no longer be found there.
  const std::vector<Ref<M_SkinItem>> items = weapon->allBelow<M_SkinItem>();
  for (const Ref<Mount>& mount : weapon->allBelow<Mount>())
    if (mountPoints->Connect(mount->point, &mount->object())) show(mount, true);
  for (const Ref<M_SkinItem>& item : items) {
    // His own pieces stay out of the items, because RemoveItems destroys what it finds there.
    if (!isOwnWeapon(item->object())) mountPoints->SetItem(item->skinItemName, &item->object());
    show(item, true);
  }
}

// --- taking off

bool DressUpController::isOwnWeapon(const SceneObject& piece) const {
  return std::ranges::any_of(weapons, [&](const Ref<SceneObject>& own) { return own && piece.below(*own); });
}

void DressUpController::revertWeapons() {
  for (const Ref<SceneObject>& piece : mountPoints->Disconnect("weapon_"))
    if (!isOwnWeapon(*piece)) destroy(piece);
  mountPoints->RemoveItems("weapon_");
  for (const Ref<SceneObject>& own : weapons)
    if (own) {
      ChangeWeapon(own);
      show(own, true);
    }
}

void DressUpController::revertBody() {
  const Ref<SceneObject> body = mountPoints->item("body");
  const Ref<M_BodyPartMaterial> wishes = body ? body->get<M_BodyPartMaterial>() : nullptr;
  // This must come before RemoveItems, which destroys the body that holds the saved materials.
  if (wishes && headRender && !wishes->head.originalMaterials.empty())
    headRender->materials = std::exchange(wishes->head.originalMaterials, {});
  mountPoints->RemoveItems("body");
  show(bodyRender, true);
}

void DressUpController::revertDressOne(int part) {
  if (!mountPoints) return;
  // Emptying the entry also turns away a load still under way, since its name no longer matches.
  dressDCache[part] = "";
  if (part == dressedWeapon) revertWeapons();
  if (part == dressedBody) revertBody();
}

void DressUpController::revertDressAll() {
  clearDressCache();
  revertDressOne(dressedBody);
  revertDressOne(dressedWeapon);
}
