/*
 * Looks up members of a shared room and turns asset names into short ids and back. An id is a
 * position in a list loaded from a bundle, so peers understand each other only if their lists hold
 * the same names in the same order. Failed lookups give null, -1 or an empty text, which callers
 * have to test for. The rest takes apart asset texts, waits for an animation and copies user data.
 */
#include "spare/battle/room.h"

#include "battle/moves/MoveSetScript.h"
#include "engine/core/answer.h"
#include "engine/core/copies.h"
#include "engine/motion/animator.h"

DESCRIBE("RoomNetStringID", RoomNetStringID, void, roomNetPoolName, roomNetStrings);
DESCRIBE("RoomNetAssetID", RoomNetAssetID, void, assetID);
DESCRIBE("NetworkUserData", NetworkUserData, void, variableName, variableType, floatValue, intValue, stringValue, boolValue,
         variableUpdateType, matchMakingFilterType, fightHubBoolean);

std::string NetRoomPlayers::GetAllPlayerUIDList(const std::string& ignoreId) const {
  constexpr std::string_view noRealPlayer = "-99999";
  std::vector<std::string> uids;
  for (const Ref<NetRoomPlayerInfo>& member : players)
    if (member->uid != ignoreId && member->uid != noRealPlayer) uids.push_back(member->uid);
  return join(uids, ",");
}

Ref<NetRoomPlayerInfo> NetRoomPlayers::GetPlayerInfo(int playerId) const {
  for (const Ref<NetRoomPlayerInfo>& member : players)
    if (member->actorNumber == playerId) return member;
  return nullptr;
}

// The result points into the member's own vector, so it is valid only while that member lives and
// its players are not changed.
const NetRoomPlayerInfo::Player* NetRoomPlayers::GetPlayer(int viewId) const {
  for (const Ref<NetRoomPlayerInfo>& member : players)
    for (const NetRoomPlayerInfo::Player& owned : member->players)
      if (owned.viewId == viewId) return &owned;
  return nullptr;
}

int NetRoomPlayers::GetPlayerCamp(int playerId) const { return GetPlayerInfo(playerId) ? GetPlayerInfo(playerId)->camp : -1; }
int NetRoomPlayers::GetPlayerPosition(int playerId) const { return GetPlayerInfo(playerId) ? GetPlayerInfo(playerId)->position : -1; }

// --- short ids

Ref<RoomNetStringID> RoomNetStringID::I() {
  // Filled only once the bundle asset is found. Until then each call tries to load again and
  // returns null.
  static Ref<RoomNetStringID> shared;
  if (shared) return shared;
  if (const auto authored = LoadManager::GetBundleAsset<RoomNetStringID>("battle/roomnetstringid", "RoomNetStringID")) {
    // The lists are copied into an object of its own, so keys added to the shared one do not alter
    // the loaded asset.
    shared = make<RoomNetStringID>();
    shared->roomNetPoolName = authored->roomNetPoolName;
    shared->roomNetStrings = authored->roomNetStrings;
  }
  return shared;
}

// Before the list is loaded the answer is the same empty text as for an unknown id.
static const Answer answersRoomNetString{roomNetString,
                                         [](int id) { return RoomNetStringID::I() ? RoomNetStringID::I()->GetKey(id) : ""; }};

int16_t RoomNetStringID::idIn(const std::vector<std::string>& names, const std::string& name) {
  const auto found = std::ranges::find(names, name);
  // If a name is in the list twice, its first place counts. Places have to stay within the 16 bits
  // of the result, at most 32767.
  return found == names.end() ? -1 : int16_t(found - names.begin());
}

std::string RoomNetStringID::nameIn(const std::vector<std::string>& names, int id) {
  // The cast turns a negative id into a huge number, so one comparison refuses -1 as well as ids
  // past the end.
  return size_t(id) < names.size() ? names[size_t(id)] : "";
}

std::string RoomNetStringID::GetRoomNetAssetID(const std::string& type, const std::string& asset, bool useRef) const {
  // With the type at place 2 and the asset at place 7 this gives "2|7", and with useRef "-|7|1".
  // An unlisted asset gives "2|-1".
  const std::string pool = type.empty() || useRef ? "-" : text(int(GetPoolKey(type)));
  return pool + "|" + text(int(GetKey(asset))) + (useRef ? "|1" : "");
}

// --- assets

std::string RoomNetAssetID::assetBundle() const {
  const std::vector<std::string> parts = splitAll(assetID, "|");
  // "a|b" gives "a". A text without a bar has no bundle, and assetName then returns the whole of
  // it.
  return parts.size() > 1 ? parts[0] : "";
}

std::string RoomNetAssetID::assetName() const {
  const std::vector<std::string> parts = splitAll(assetID, "|");
  return parts.size() > 1 ? parts[1] : assetID;
}

Ref<RoomNetAssetID> RoomNetAssetIDExtensions::RoomAssetID(const Ref<SceneObject>& object) {
  return object ? object->get<RoomNetAssetID>() : nullptr;
}

std::string RoomNetAssetIDExtensions::GetRoomAssetID(const Ref<SceneObject>& object) {
  return RoomAssetID(object) ? RoomAssetID(object)->assetID : "";
}

Routine M_NetworkUtility::WaitWhileAnimationEnd(Ref<Animator> animator, int layer, std::string state, float time) {
  if (!animator) co_return;
  animator->object().setActive(true);
  // The wait lasts until the state has run through once and no transition is going on. The
  // animator is tested again each frame, so destroying it ends the wait.
  animator->Play(state, time);
  while (animator && (animator->GetCurrentAnimatorStateInfo(layer).normalizedTime < 1 || animator->IsInTransition(layer))) co_await frame();
}

Ref<NetworkUserData> NetworkUserData::Clone() const {
  const Ref<NetworkUserData> copy = make<NetworkUserData>();
  // The copy goes by the type's description, so a new field has to be added to the DESCRIBE list
  // above as well.
  copyAll(*Described<NetworkUserData>::type, copy.get(), this, {});
  return copy;
}
