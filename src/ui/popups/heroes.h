// The data of popups about heroes and their equipment.
#pragma once
#include "engine/scene/scene.h"

struct Base_grow_change;
struct Base_pet;
struct User_equip;
struct User_wartower;
class User_pet;

// "TipHeroGet": a hero or a holy tower has joined.
struct TipHeroGetVo : Object {
  TipHeroGetVo() = default;
  explicit TipHeroGetVo(const Ref<User_pet>& hero, Callback<> closeCallback = {});
  explicit TipHeroGetVo(const Ref<User_wartower>& tower, Callback<> closeCallback = {});
  enum { hero, holyTower };
  std::string urlPic, name, info;
  int career = 0, quality = 0, lv = 1, cardHas = 0;
  int lvup_type = 0;  // not 0: its levels cost what a wagon part's do
  int starTowerGroup = 0;
  int type = hero;
  Callback<> closeCallback;
};

// "TipHeroUpGrade" after a level, "TipHeroUpGrade2" after a grade.
struct TipHeroUpGradeVo : Object {
  enum { level = 1, grade };
  Ref<Base_pet> basePet;
  Ref<User_pet> userPet;  // after the change
  Callback<> closeCallback;
  int Type = level;
  std::string gift;  // what came with the grade, in words
};

// "TipGrowChangeInfo": what a phase of a hero's stars changes.
struct TipGrowChangeInfoVo : Object {
  int type = 0;  // 1: doesn't show whether the hero has reached it
  Ref<Base_grow_change> bgc;
  Ref<User_pet> up;
  int index = 0;         // which of the row's changes
  Ref<SceneObject> at;   // shown above this; null: in the middle of the screen
  bool isShowBg = true;  // a tap beside it closes it
};
void showGrowChange(const Ref<TipGrowChangeInfoVo>& vo);

// "TipEquipCompare": a piece of the player's equipment. "TipEquipComparePlayer": another player's, without buttons.
struct TipEquipCompareVo : Object {
  int from = 0;  // 1: compares it with what the hero wears
  Ref<User_equip> ue;
  Ref<User_pet> up;
  // Runs if the player has put the piece on. The number is the hero's career; if another piece was replaced, the one before.
  Callback<Ref<User_equip>, Ref<User_pet>, int> OnAfterClose;
  int fromType = 0;  // 1: has a button to put it on
};

// A material that the evolution of a piece of equipment uses up. "TipEquipEvo" shows it if isUseEquip is set.
struct EquipEvoMatCellVo : Object {
  std::string cost;  // an entry of an award text. isUseEquip: the id and least level of a piece, "110101_30"
  Ref<User_equip> data;
  bool isUseEquip = false;
};

struct TipEquipResolveResultVo : Object {  // "TipEquipResolveResult"
  std::vector<Ref<User_equip>> listUserEquip;
  Callback<> ApiCB;  // runs once they are broken down
};

struct PlayerInfoViewVo : Object {  // "PlayerInfoView"
  Ref<User_pet> uPet;
  std::string guildName;
  std::vector<Ref<User_pet>> u_troops;
};
