// Helpers for the manor's screens.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/io/localisation.h"
#include "features/ads/TimedUpgrade.h"
#include "features/manor/Port_Manor.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace manor {

inline int64_t serverNow() { return Singleton::curServerTime(); }
inline std::string clockOf(int64_t seconds) { return Func::dateFormat("xx:xx:xx", std::max<int64_t>(seconds, 0)); }
inline std::string shortOf(double number) { return Func::NumAddUint(number); }
inline void openOver(const std::string& popup, const Any& data = {}) { OpenUI(popup, {container(Layer::Front), data, true}); }
std::string priceOf(const std::string& costs);     // each amount after its symbol
std::string raidsLeft();                           // "Raids left: 5"
std::string attemptsLeft(int ouid, int intoType);  // such as "Raids left: 5"; "": this fight isn't limited
void flyGained(const Json& reply, const Ref<Component>& from);
void showBuilding(const Ref<Image>& image, const Ref<Base_homeland_lv>& level);

// A building on its own piece of land.
class BuildingScene : public Component {
 public:
  Ref<Image> imgBuild;
};
inline void showBuilding(const Ref<BuildingScene>& scene, const Ref<Base_homeland_lv>& level) { showBuilding(scene->imgBuild, level); }

void showPlayer(const Ref<Cell>& head, int avatar, int lv = 0);
Ref<Base_pet> figureOf(int avatar);
std::string buildingName(int hid);
std::string nameAndLevel(const Base_homeland_lv& level);  // "Mint, level 3"
void seeAd(const char* model, const Json& parameters, Reply granted, bool useTicket = false);
void GoFight(int ouid, int intoType, int otherHost = 0);  // starts a raid with the current line-up
bool mayFight(int ouid, int intoType, bool tell);         // whether attempts are left today and the wagon has a crew
void visit(const Ref<ManorPlayerData>& player);
void openMissions();
void behindClouds(const Callback<>& change);  // calls `change` behind clouds; immediately if clouds are passing already

// One entry of a cost, with a bar of how much the player has.
class ManorBuilding_ResCell : public UIDataController<std::string> {
 public:
  Ref<Image> img;
  Ref<Slider> progress;
  void onEnable() override;
  void UpdateUI() override;
};

struct ManorBuilding_ProCellVO {
  std::string key, name, curr, next = {};
};
// The properties that have a name, now and at the next level.
std::vector<ManorBuilding_ProCellVO> propertyLines(const Json& now, const Json& next);

class ManorBuilding_ProCell : public UIDataController<ManorBuilding_ProCellVO> {
 public:
  Ref<Image> iconMoney;
  Ref<Text> txtName, txtCurr, txtNext;
  Ref<SceneObject> objNext;
  void UpdateUI() override;
};

// Up to five places for heroes.
class ManorLineup : public Component {
 public:
  std::vector<Ref<CommonCell>> cells;
  Callback<> OnClickCell;                                                                      // an open place was pressed
  void show(const std::vector<Ref<User_pet>>& heroes, int barracksLv = 0, size_t places = 5);  // level 0: no place is closed
  void show(const List<User_pet>& heroes);
};
std::vector<Ref<User_pet>> lineupOf(const std::string& formation);  // the player's heroes; null: an empty place

// The two ways to a building's next level, or the countdown of the work.
class UpgradeWays : public Component {
 public:
  Ref<SceneObject> goDown;
  Ref<Text> txtCost0, txtCost1, txtFullLv, txtNeeds, txtTakes;
  Ref<Button> btnUpgrade1, btnUpgrade2;
  Ref<ads::TimedUpgrade> objTimeCD;
  Reply changed;  // called when the work has begun, was shortened or is done

  void show(int building);
  void OnClick_UpGrade(int type);

 private:
  bool canRise(int type, bool tell) const;
  void ToApiBuy(int type);
  int hid = 0;
};
ads::UpgradeJob jobOf(int hid, Reply changed);
int forgeSkillOf(const Base_homeland_lv& level);  // the forge skill that the next level requires, but doesn't use up

}  // namespace manor
