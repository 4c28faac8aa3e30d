// The ways to get each thing, by kind of source, and the jump to a source.
#pragma once
#include <map>

#include "data/general.h"
#include "data/shops/goods.h"
#include "engine/core/question.h"
#include "framework/port.h"

namespace bag {

enum class GoToType {
  Shop = 1,
  Vip,
  Copy,
  ActivityCopy,
  LadderShop,
  Sign7,
  Maid = 9,
  LadderCompetition,
  TeamBoss,
  HeroContents,
  GuildEnemyList,
  Gulf,
  Monster,
  MonsterChange,
  CardPokedex,
  GuildShop,
  GuildFight,
  WorldBoss,
  Ladder,
  CopySword,
  CopyCampaign,
  Famous,
  RankingShop,
  RewardOrder,
  Mission,
  Tower,
  GoldDown,
  CampingDown,
  ProectedMag,
  TowerEquip,
  Hunt,
  DigGem,
  GoldSnatch,
  Manor,
  WuLing,
  Maze,
  Hook,
  Escort,
  EquipResolve,
  Place  // any other page that a row of base_getway names
};

struct GetWayToVo : Object {
  explicit GetWayToVo(GoToType gotoType = GoToType::Shop, int copyID = -1, Ref<Base_getway> baseData = nullptr);
  GoToType gotoType;
  int copyID;  // the stage, or -1
  Ref<Base_getway> baseData;
  std::string _name;
  int copyType = 1, vipLv = 0;
  std::vector<int> vipLvs;  // the VIP levels whose gifts contain the thing: they share one entry

  std::string name() const { return _name.empty() && baseData ? baseData->name : _name; }
  std::string caption() const;  // the text of its row in the popup "GetWayTo"
  bool isClosedStage() const;   // a stage of the story that the player hasn't reached
  std::string viewName() const;
  bool isOpen(bool tell = false) const;  // the page and the tab that it leads to are unlocked
  std::string kindName() const;
  std::string picture() const { return baseData ? "icon/func/" + baseData->iconurl : "symbols/plain-arrow"; }
  static std::string GoToTypeToViewName(GoToType kind);
};

// Ways by kind. Kinds and ways keep the order in which they were added.
struct WaysOfKind {
  GoToType kind;
  std::vector<Ref<GetWayToVo>> ways;
};
struct Ways : std::vector<WaysOfKind> {
  std::vector<Ref<GetWayToVo>>& of(GoToType kind);  // adds the kind if it is new
  std::vector<Ref<GetWayToVo>> all(GoToType kind) const;
};

class GetWayPortV2 : public Port {
 public:
  static inline const Table<Base_getway> baseGetWay{"base_getway"};
  static Ref<Base_getway> GetBaseWay(std::string_view viewName, std::string_view data = {}, int type = 2);
  static bool GetWayIsOpen(int type, std::string_view viewName, std::string_view data);
  static std::string filterEquip(std::string_view awards);  // removes equipment for other careers than the leader's

  void Load(const Json& reply);  // rebuilds the index
  void LoadPointShop(const Json& list);
  void LoadData(std::string_view awards, GoToType kind, const Ref<GetWayToVo>& way = nullptr);
  // Adds what the WuLing shop sells, which isn't in the game at present.
  void WuLing();

  const Ways* GetData(std::string_view code) const;  // "i_1001", with or without a count; null: there is no way
  bool IsHaveWay(std::string_view code) const { return GetData(code); }
  bool GetDataOpenCopy(std::string_view key) const { return hasReachedStage(key, 0); }
  bool ShowGetWayBtn(std::string_view award) const;
  List<Base_point_shop> GetPointShopShow() const;

  // Opens the source, or says why that isn't possible. ware: what a shop should show.
  static void ToSys(const GetWayToVo& way, const std::string& ware = "");
  static bool isElsewhere(const GetWayToVo& way, bool tell);  // false: the player is on that page already
  static void CloseTip();

  // --- not used by the game yet
  void LoadVipData();
  void LoadGuildFightData();
  void LoadSignData(const Json& list);
  bool GetOpenCopy3Star(std::string_view key) const { return hasReachedStage(key, 3); }
  Ref<Base_point_shop> GetPointShop(std::string_view award) const;
  static bool jumptoTower();
  static void closeReadyFight();
  static void closeVIP();

 private:
  void loadShops(const Json& reply);
  void LoadCopyData();
  void loadTable(const struct SourceTable& source);
  void loadHeroesAndScrap();
  void loadPlaces();
  bool hasReachedStage(std::string_view key, int stars) const;

  std::map<std::string, Ways, std::less<>> data;
  List<Base_point_shop> pointShopArray;
};
inline Ref<GetWayPortV2> getWay() { return port<GetWayPortV2>(); }

extern Question<bool(int vipLv)> vipGiftTaken;
extern Question<Any(int cid)> reachedSideStory, reachedCampaign;  // the player's record of this stage; null: locked

}  // namespace bag
