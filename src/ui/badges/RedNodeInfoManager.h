// What the red dots remember: for each player on this device, and of the things in his bag.
#pragma once
#include <string>
#include <vector>

#include "engine/core/ref.h"

struct Base_item;
struct User_item;

// By name and player; -1 is the present one. The first three are preferences, the others last until the game ends.
struct RedMessageDataManager {
  static void Save2Local(std::string_view name, const std::string& data, int uid = -1);
  static std::string GetFromLocal(std::string_view name, int uid = -1);
  static void ClearData(std::string_view name, int uid = -1);
  static void SaveTempData(std::string_view name, const std::string& data, int uid = -1);
  static const std::string& GetTempFromLocal(std::string_view name, int uid = -1);
  static void ClearTempData(std::string_view name, bool isAll);  // isAll: of all players
};

struct RedBehaviourType {
  static constexpr std::string_view TYPE_ITEM_ONE_TIME = "itemOneTime";
};

// Whether a thing is new: it wasn't in the bag, and now it is.
struct RedInfoStatus {
  std::string id, type;  // "item_1001"; the bag's tab that it lies in
  bool isRed = false, isInit = false;
  int num = 0;
  void SetData(std::string_view kind, int count);  // "init": there from the start; "zero2One": as it changes
  void SetRed(bool red) { isRed = red; }
};
struct RedInfoStatusVo {
  bool isInit = false;  // the first load of the bag is over
  std::vector<RedInfoStatus> listVo;
  void setInit(bool to) { isInit = to; }
};

class RedNodeInfoManager {
 public:
  RedInfoStatusVo itemOneTime;
  void Init();
  void OnUserItemBack(const Ref<Base_item>& bi, const Ref<User_item>& ui);  // null: the player has none any more
  void SetInfo(std::string_view tab, std::string_view id = {});             // the player has looked: at all of a tab, or at one thing

 private:
  bool isInit = false;
};
