/*
 * Shows scene objects as icons on a flat map. CreateIcon looks up the kind in the shared MiniMap
 * table, ties an icon to the object's MiniMapItem and places it relative to the anchor. From then
 * on UpdateIcon, run by onLate, moves, turns or retires it as its kind demands. Retired icons go
 * from IconUse to IconStored and are used again. Without a table or an anchor no icon is made.
 */
#include "battle/hud/guides/MiniMap.h"

#include "assets/LoadManager.h"
#include "battle/hud/widgets.h"
#include "battle/manager/sides.h"
#include "battle/units/Character.h"

DESCRIBE("IconData", IconData, void, type, icon, color, size, useSize, initRotation, updatePosition, updateRotation);
DESCRIBE("MiniMap", MiniMap, void, iconSize, IconDataList);
DESCRIBE("MiniMapAnchor", MiniMapAnchor, void, size);
DESCRIBE("MiniMapItem", MiniMapItem, void, iconTypeIndex, autoCreate);
DESCRIBE("MiniMapIcon", MiniMapIcon, Symbol);
DESCRIBE("MiniMapManager", MiniMapManager, void, anchorPoint);

Ref<MiniMap> MiniMap::Instance() { return LoadManager::GetBundleAsset<MiniMap>(hudBundle, "MiniMap"); }

int MiniMap::GetIconData(std::string_view type) const {
  const auto found = std::ranges::find(IconDataList, type, &IconData::type);
  return found == IconDataList.end() ? -1 : int(found - IconDataList.begin());
}

std::vector<std::string> MiniMap::iconTypes() const {
  std::vector<std::string> names;
  for (const IconData& data : IconDataList) names.push_back(data.type);
  return names.empty() ? std::vector<std::string>{"No types defined"} : names;
}

Vec3 MiniMapAnchor::GetNormallizedPosition(Vec3 point) const {
  // 0 is the anchor and .5 the edge: in an area 40 wide, a point 10 to the right gives .25.
  const Vec3 local = object().world().inverse(point);
  return size.x > 0 && size.y > 0 ? Vec3(local.x / size.x, 0, local.z / size.y) : Vec3();
}

float MiniMapAnchor::GetRelativeAngle(Vec3 direction) const {
  const Vec3 local = object().world().rotation.inverse() * direction;
  // x comes before z, so that the angle counts from z towards x: forward gives 0, right gives 90.
  return std::atan2(local.x, local.z) * 57.29578f;
}

bool MiniMapItem::IsDead() const {
  const Ref<Character> fighter = object().get<Character>();
  return fighter && (fighter->IsDied || !object().active());
}

void MiniMapItem::onStart() {
  // CreateIcon sets init, so an object that already got an icon gets no second one here.
  if (!init && autoCreate && MiniMapManager::IsValid()) MiniMapManager::I()->CreateIcon(iconTypeIndex, &object());
}

// --- the map

bool MiniMapManager::findAnchor() {
  if (const Ref<SceneObject> tagged = anchorPoint ? nullptr : loop.findTagged("MiniAnchor")) anchorPoint = tagged->get<MiniMapAnchor>();
  return bool(anchorPoint);
}

Ref<MiniMapIcon> MiniMapManager::takeIcon() {
  if (IconStored.empty()) {
    const Ref<MiniMapIcon> made = IconStored.emplace_back(put<MiniMapIcon>(*this, "icon"));
    made->rImg = hang(put<Image>(*made, "rImg"), hangFull(2, 2, 2, 2));
  }
  // Retired icons join at the back, so the one stored longest goes first.
  IconUse.push_back(IconStored.front());
  IconStored.erase(IconStored.begin());
  return IconUse.back();
}

bool MiniMapManager::CreateIcon(std::string_view type, const Ref<SceneObject>& object, const std::string& texture) {
  return MiniMap::Instance() && CreateIcon(MiniMap::Instance()->GetIconData(type), object, texture);
}

bool MiniMapManager::CreateIcon(int typeIndex, const Ref<SceneObject>& shown, const std::string& texture) {
  const Ref<MiniMap> map = MiniMap::Instance();
  // An unknown type arrives as -1, which becomes the largest size_t and fails the range check.
  if (!map || size_t(typeIndex) >= map->IconDataList.size() || !shown || !findAnchor()) return false;
  const IconData& data = map->IconDataList[size_t(typeIndex)];
  const float size = float(data.useSize ? data.size : map->iconSize);
  const Ref<MiniMapIcon> icon = hang(takeIcon(), hangAt(.5f, .5f), size, size);
  icon->item = shown->getOrAdd<MiniMapItem>();
  icon->item->init = true;
  icon->item->iconTypeIndex = icon->dataIndex = typeIndex;
  icon->symbol = data.icon;
  icon->top = icon->bottom = data.color;
  icon->turn = 0;
  // Also set when empty, since a reused icon would keep its last picture.
  icon->rImg->picture = texture;
  show(icon, true);
  // Done for every kind; without updatePosition the icon stays at this place.
  SetPosition(*icon);
  if (data.initRotation) SetRotate(*icon);
  return true;
}

// Units on a wagon have no icon, as the wagon's own is there.
void MiniMapManager::Track(const Character& unit, std::string_view type) {
  if (IsValid() && !unit.IsTag(StageObjectTag::SiegeCarItem)) I()->CreateIcon(type, &unit.object());
}

void MiniMapManager::SetPosition(MiniMapIcon& icon) const {
  const Vec3 share = anchorPoint->GetNormallizedPosition(icon.item->object().position());
  const Wish& map = object().box->wish;
  // Beyond the area the share is held at .5, so the icon waits at the map's edge. On a map 200
  // wide, .25 lies 50 from the middle.
  icon.object().local.position = {std::clamp(share.x, -.5f, .5f) * map.w, std::clamp(share.z, -.5f, .5f) * map.h};
}

void MiniMapManager::SetRotate(MiniMapIcon& icon) const {
  icon.turn = anchorPoint->GetRelativeAngle(icon.item->object().world().rotation * Vec3(0, 0, 1));
}

// Gives a charmed fighter the icon of the side that it fights for now.
void MiniMapManager::showSide(MiniMapIcon& icon) {
  const Ref<Character> fighter = icon.item->object().get<Character>();
  const std::vector<IconData>& kinds = MiniMap::Instance()->IconDataList;
  const std::string& type = kinds[size_t(icon.dataIndex)].type;
  // Other kinds keep their icon whichever side they fight on. The table has to list both of these.
  if (!fighter || (type != "Friend" && type != "Enemy")) return;
  icon.dataIndex = MiniMap::Instance()->GetIconData(isOwnSide(*fighter) ? "Friend" : "Enemy");
  icon.symbol = kinds[size_t(icon.dataIndex)].icon;
  icon.top = icon.bottom = kinds[size_t(icon.dataIndex)].color;
}

void MiniMapManager::UpdateIcon() {
  const Ref<MiniMap> map = anchorPoint ? MiniMap::Instance() : nullptr;
  if (!map) return;
  // Goes through a copy, as retiring an icon erases it from IconUse.
  for (const Ref<MiniMapIcon>& icon : std::vector(IconUse)) {
    const IconData& data = map->IconDataList[size_t(icon->dataIndex)];
    if (!icon->item || icon->item->IsDead()) {
      show(icon, false);
      std::erase(IconUse, icon);
      IconStored.push_back(icon);
      continue;
    }
    showSide(*icon);
    if (data.updatePosition) SetPosition(*icon);
    if (data.updateRotation) SetRotate(*icon);
  }
}
