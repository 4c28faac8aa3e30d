// The data of screens that are opened from several places.
#pragma once
#include "data/OpenFunc.h"
#include "ui/views/UIViewPipeline.h"

struct ExchangeOpenVO : Object {  // the shop
  ExchangeOpenVO() = default;
  explicit ExchangeOpenVO(std::string typeOpen, bool typeCloseToMain = false, std::string ware = {})
      : typeOpen(std::move(typeOpen)), typeCloseToMain(typeCloseToMain), ware(std::move(ware)) {}
  std::string typeOpen;
  bool typeCloseToMain = false;
  std::string ware;  // the item that the player wants to buy, such as "i_1022"; may be empty
};

struct ActivitYYOpenData : Object {  // the page of all events
  int OpenID = 0, activityOpenType = 0;
  std::string activityExNeed;
};

enum class MainRoleOpenType { NONE = -1, EQUIP_BAG, SKILL, DRESS_UP, BAG, EQUIP_UPGRADE, EQUIP_REFINE, EQUIP_STONE, PROPERTY, EQUIP };
struct MainRoleOpenVo : Object {  // a page of the leader's screen
  Any data;
  MainRoleOpenType openType = MainRoleOpenType::NONE;
  static Any GetOpenList(const std::vector<MainRoleOpenType>& types, const std::vector<Any>& data = {}) {
    std::vector<Ref<MainRoleOpenVo>> list;
    for (size_t i = 0; i < types.size(); ++i) {
      const Ref<MainRoleOpenVo>& page = list.emplace_back(make<MainRoleOpenVo>());
      page->openType = types[i];
      if (i < data.size()) page->data = data[i];
    }
    return given(list);
  }
};

struct FormationNewOpenVO : Object {
  explicit FormationNewOpenVO(int type = -1, int team = -1) : type(type), team(team) {}
  int type;  // the cards shown first: 1 or -1 heroes, 2 parts, 3 turrets
  int team;  // the line-up; -1: the current one
  bool isShowBtn2Tower = false;
};
struct TowerEquipOpenVo : Object {
  explicit TowerEquipOpenVo(int openType = 0) : openType(openType) {}
  int openType;  // 1: the page opens after one of its battles
};
struct CityFightVo : Object {
  int showType = 0;  // 3: a gift that was found in the town
};
struct SignSevenDataOpenVo : Object {
  Ref<Object> basePlan;
};
struct ActivityCarzyCtrl_VO : Object {
  bool isBigSeven = false;
};
struct TipOpenFuncVO : Object {  // functions that were unlocked, or will be next
  List<Base_openFunc> list;
  bool isOpen = true, isHerald = false;
};
struct GuildJumpVo : Object {  // a guild screen that opens after the guild's town
  explicit GuildJumpVo(std::string viewName = {}, Any data = {}) : viewName(std::move(viewName)), data(std::move(data)) {}
  std::string viewName;
  Any data;
};
struct EquipsSolveAllVo : Object {
  Callback<> ApiCB;  // runs once pieces were broken down
};
struct VipSelectType : Object {
  int selectVip = 0;
};
