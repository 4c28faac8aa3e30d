// The data that opens the screens of gems, and small helpers.
#pragma once
#include "data/equipment/Port_gem.h"
#include "features/equipment/pieces.h"

namespace gems {

inline Ref<Port_gem> pouch() { return port<Port_gem>(); }
inline Ref<Base_gem> gemRow(int gid) { return Port_gem::ListBaseGem.find(gid); }
inline std::string gemPicture(const Ref<Base_gem>& gem) { return gem ? "icon/gem/" + gem->urlPic : ""; }
inline std::string statsOf(const Base_gem& gem) { return gem.BaseStats().inALine(); }
constexpr int gemHelp = 24;

// Opens "TipEquipStoneConfirm": a gem, and what can be done with it.
struct TipEquipStoneConfirmVo : Object {
  Ref<User_gem> gemUser;
  Ref<Base_gem> gemBase;  // shown if gemUser is null
  std::string title, content;
  std::vector<std::pair<std::string, Callback<>>> dic;  // the buttons, each with its action

  // --- for the popup's own requests, which the game doesn't use yet
  int type = 0;  // 1: it may be composed
  Ref<User_equip> equip;
  int gemPosition = 0;
  Callback<> OnComfirmSuccess;
};

// What a page of "EquipStonesCompose" shows first.
struct EquipStoneComposeOpenVo : Object {
  std::vector<std::string> listID;  // "b:101": gem 101 in the bag; "e_7:101": gem 101 in piece 7
  int gid = 0;
  Ref<User_equip> ue;
};

enum EquipStonesComposeOpenType { COMPOSE, FUSHION };

struct EquipStonesComposeVo {
  int openType = COMPOSE;
  Ref<EquipStoneComposeOpenVo> data;
};

struct EquipStonesComposeListVo : Object {
  std::vector<EquipStonesComposeVo> listData;
  void AddData(int openType, Ref<EquipStoneComposeOpenVo> data) { listData.push_back({openType, std::move(data)}); }
  EquipStonesComposeVo GetCurrentData();  // takes out the first entry; if there is none, returns one for composing
};

}  // namespace gems
