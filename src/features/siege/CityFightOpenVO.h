// The data that opens the screens of the world map.
#pragma once
#include "data/contests/siege.h"
#include "engine/scene/scene.h"
#include "ui/views/openings.h"

namespace siege {

// One building and the player's record of it: user_occupy if it can be occupied, otherwise user_challenge. The record may be missing.
struct CityFightCellVo : Object {
  Ref<Base_siege> base_siege;
  Ref<User_siege_challenge> user_challenge;
  Ref<User_siege_occupy> user_occupy;
  static Ref<CityFightCellVo> of(const Ref<Base_siege>& building);
};

// Scrolls the map to the door of a view. isOpen: opens the view, too.
struct CityFightOpenVO : Object {
  explicit CityFightOpenVO(std::string viewName = {}, bool isOpen = false) : viewName(std::move(viewName)), isOpen(isOpen) {}
  std::string viewName;
  bool isOpen;
  Any openData;
  Ref<SceneObject> _parent;
};

// What "CityFightProfit" offers to collect.
struct ProfitVo : CityFightVo {
  enum { map = 1, warehouse, gift };
  Callback<> acOk;      // called by the collect button
  Callback<> CallBack;  // called after the reward for an ad
  int gold = 0, wood = 0, jade = 0, ironore = 0, stone = 0;
  std::string awards;  // the awards to collect on the map
  std::string GetAward() const;
};

}  // namespace siege
