// What a battle that several players share is made of: the room's members, and the short ids by which peers name things.
#pragma once
#include "assets/LoadManager.h"
#include "engine/scene/scene.h"

class Animator;

struct NetRoomPlayerInfo : Object {
  struct ViewInfo {
    std::string name;
    int viewId = 0;
  };
  struct Player {  // an object that the member owns
    std::string uid;
    int actorNumber = 0, viewId = 0;
    std::string name = {};
    std::vector<ViewInfo> views = {};
  };
  int actorNumber = 0;
  std::string uid;
  int camp = 0, position = 0;
  std::vector<Player> players;
};

struct NetRoomPlayers {
  std::vector<Ref<NetRoomPlayerInfo>> players;

  std::string GetAllPlayerUIDList(const std::string& ignoreId) const;  // of real players, with commas
  Ref<NetRoomPlayerInfo> GetPlayerInfo(int playerId) const;
  const NetRoomPlayerInfo::Player* GetPlayer(int viewId) const;
  int GetPlayerCamp(int playerId) const;  // -1: there is no such member
  int GetPlayerPosition(int playerId) const;
};

// An id is a place in its list. Without one: -1, and the empty text.
class RoomNetStringID : public Object {
 public:
  std::vector<std::string> roomNetPoolName, roomNetStrings;

  static Ref<RoomNetStringID> I();  // null until its bundle is there

  int16_t GetKey(const std::string& name) const { return idIn(roomNetStrings, name); }
  std::string GetKey(int id) const { return nameIn(roomNetStrings, id); }
  int16_t GetPoolKey(const std::string& name) const { return idIn(roomNetPoolName, name); }
  std::string GetPoolKey(int id) const { return nameIn(roomNetPoolName, id); }
  bool Contains(const std::string& name) const { return GetKey(name) >= 0; }
  bool PoolContains(const std::string& name) const { return GetPoolKey(name) >= 0; }
  void AddNewKey(const std::string& name) { roomNetStrings.push_back(name); }
  void AddNewPoolKey(const std::string& name) { roomNetPoolName.push_back(name); }
  std::string GetRoomNetAssetID(const std::string& asset, bool useRef) const { return GetRoomNetAssetID("", asset, useRef); }
  std::string GetRoomNetAssetID(const std::string& type, const std::string& asset, bool useRef) const;

 private:
  static int16_t idIn(const std::vector<std::string>& names, const std::string& name);
  static std::string nameIn(const std::vector<std::string>& names, int id);
};

// What its object was made from: "bundle|asset", or the name alone.
class RoomNetAssetID : public Component {
 public:
  std::string assetID;
  std::string assetBundle() const;
  std::string assetName() const;
};

namespace M_NetworkUtility {
template <class T> Ref<T> GetAssetBundle(const std::string& path) {  // "bundle|asset"
  const std::vector<std::string> parts = splitAll(path, "|");
  return parts.size() < 2 ? nullptr : LoadManager::GetBundleAsset<T>(parts[0], parts[1]);
}
Routine WaitWhileAnimationEnd(Ref<Animator> animator, int layer, std::string state, float time);  // it plays the state first
}  // namespace M_NetworkUtility

namespace RoomNetAssetIDExtensions {
Ref<RoomNetAssetID> RoomAssetID(const Ref<SceneObject>& object);
std::string GetRoomAssetID(const Ref<SceneObject>& object);
inline std::vector<std::string> ToRoomAssetID(const std::string& id) { return splitAll(id, "|"); }

template <class T> Ref<T> GetNetAsset(const std::string& asset) {
  if (asset.empty()) return nullptr;
  return ToRoomAssetID(asset).size() > 1 ? M_NetworkUtility::GetAssetBundle<T>(asset) : LoadManager::LoadResources<T>(asset);
}
template <class T> Ref<T> GetNetAsset(int id) { return RoomNetStringID::I() ? GetNetAsset<T>(RoomNetStringID::I()->GetKey(id)) : nullptr; }
}  // namespace RoomNetAssetIDExtensions

// A variable that the server keeps for match-making, or of a result.
struct NetworkUserData : Object {
  enum class ServerVariableType { Float, Integer, String, Boolean };
  enum class ServerVariableUpdateType { ELO, Set, Increment };
  enum class MatchMakingFilterType { Range, Equal, Different, HigherThen, LowerThen };
  enum class FightHubBoolean { TRUE, FALSE };

  std::string variableName;
  ServerVariableType variableType = {};
  float floatValue = 0;
  int intValue = 0;
  std::string stringValue;
  bool boolValue = false;
  ServerVariableUpdateType variableUpdateType = {};
  MatchMakingFilterType matchMakingFilterType = {};
  FightHubBoolean fightHubBoolean = {};

  Ref<NetworkUserData> Clone() const;
};
