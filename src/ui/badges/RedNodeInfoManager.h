// What the red dots remember: values for each player on this device, and which items in the bag are new.
#pragma once
#include <string>
#include <vector>

#include "engine/core/ref.h"

struct Base_item;
struct User_item;

// Values by name and player; uid -1 is the current one. The first three functions use the preferences, the others only memory.
struct RedMessageDataManager {
  static void Save2Local(std::string_view name, const std::string& data, int uid = -1);
  static std::string GetFromLocal(std::string_view name, int uid = -1);
  static void ClearData(std::string_view name, int uid = -1);
  static void SaveTempData(std::string_view name, const std::string& data, int uid = -1);
  static const std::string& GetTempFromLocal(std::string_view name, int uid = -1);
  static void ClearTempData(std::string_view name, bool isAll);  // isAll: all values of all players
};

struct RedBehaviourType {
  static constexpr std::string_view TYPE_ITEM_ONE_TIME = "itemOneTime";
};

// Whether an item is new: the bag had none of it before.
struct RedInfoStatus {
  std::string id, type;  // id: "item_1001"; type: its tab in the bag
  bool isRed = false, isInit = false;
  int num = 0;
  void SetData(std::string_view kind, int count);  // "init": the first count; "zero2One": a change
  void SetRed(bool red) { isRed = red; }
};
struct RedInfoStatusVo {
  bool isInit = false;  // the bag has been loaded
  std::vector<RedInfoStatus> listVo;
  void setInit(bool to) { isInit = to; }
};

class RedNodeInfoManager {
 public:
  RedInfoStatusVo itemOneTime;
  void Init();
  void OnUserItemBack(const Ref<Base_item>& bi, const Ref<User_item>& ui);  // ui null: the player has none left
  void SetInfo(std::string_view tab, std::string_view id = {});             // the player has seen this item, or all in the tab

 private:
  bool isInit = false;
};
