/*
 * Runs the world map page: fills the building cells, covers closed areas with clouds, scrolls to a
 * chosen spot and opens the panels of buildings and features. OnBeforeShow draws from the records
 * at hand and asks the server; the reply reaches begin, which reads how the page was opened, draws
 * again and starts the timers. Later changes in the siege port refill the cells. Scrolling is only
 * requested, by setting wanted, and onLate carries it out once the spot has a width.
 */
#include "features/siege/CityFight.h"

#include "data/player/UserPort.h"
#include "engine/draw/pictures.h"
#include "engine/scene/loop.h"
#include "features/guides/WeakTip.h"
#include "features/record/vip/Port_Fight_Vip.h"
#include "features/siege/Port_CityFight.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/FuncPort.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace siege {

DESCRIBE("zelq.ui.cityfight.CityFightController", CityFightController, ViewController, painting, cloudEdges, isShowBtnOneKey, ScrollLabel,
         Bg0, DoorDig, DoorGoldMines, DoorStarRelics, DoorWorldBoss, CopyCellList, TopCopyCellList, bosses, btnOneKey, onClickOpenDoor,
         onClickOpenIsle, onClickOpenHouse, onClickBox, OnClickOpenOther, OnClick_worldBoss, OnClick_OpenViewProfit, onBtnOneKey, centreOn);

namespace {

// Draws the map's painting in one piece.
class Land : public Box {
 public:
  std::string picture;
  void paint(Painter& to) override {
    constexpr float mostPixels = 4000;  // the largest texture of simple phones
    // The unit turns layout lengths into pixels. A map 3000 long at unit 2 would need 6000 pixels,
    // so part becomes 2/3 and the picture is asked for at a length of 2000, then drawn over the
    // whole box. Shorter maps keep part at 1.
    const float part = std::min(1.f, mostPixels / (at.w * to.unit)), high = std::round(at.h * part);
    to.draw(pictures().backdrop(picture, std::round(at.w * part), high, 0, high), at);
  }
};

// Clouds that drift over one area.
class Cloud : public Box {
 public:
  void paint(Painter& to) override {
    constexpr float side = 420, step = 95;
    // Kept because the clip below changes the painter's state; without putting it back at the end,
    // whatever is painted next would be clipped as well.
    const Painter::State before = to.now;
    to.clip(at.in(-side, 0, -side, 0));
    const Sprite puff = pictures().kit("glow").sprite;
    int index = 0;
    for (float x = at.x + step; x < at.right() + step; x += step)
      for (float y = at.y; y < at.bottom() + step; y += step) {
        // Neighbouring puffs are 2.4 radians apart, so they don't move in step. Each sways up to
        // 26 to either side, and one full swing takes about 21 seconds (2π / 0.3).
        const float phase = float(++index) * 2.4f, sway = 26 * float(std::sin(phase + loop.realTime * .3));
        const Rect place{x + sway - side / 2, y + 30 * std::cos(phase) - side * .35f, side, side * .7f};
        if (to.seen(place)) to.draw(puff, place, Colour(0xF3F1EA), Colour(0x9FADBA));
      }
    to.now = before;
  }
};

// Lays a box over the map's full height, between two fractions of its length: 0 to 1 covers
// everything, 0.3 to 0.6 a strip in the middle.
template <class T> Ref<T> coverMap(const Box& map, std::string name, float from, float to) {
  return hang(put<T>(map, std::move(name)), Hang{{from, 0}, {to, 1}, {}});
}

bool hasMarshalsCard() {
  const Ref<User_Fight_Vip> card = port<Port_Fight_Vip>()->ofType(User_Fight_Vip::unlimited);
  // Measured by the server's clock, so the device's own time has no say. A missing card counts
  // like one that has run out.
  return card && card->te > Singleton::curServerTime();
}

}  // namespace

// --- opening and closing

void CityFightController::onCreate() {
  UIViewController<>::onCreate();
  const Ref<Land> land = coverMap<Land>(*Bg0->box, "land", 0, 1);
  land->picture = painting;
  land->wish.behind = true;
  for (size_t area = 0; area < cloudEdges.size(); ++area) {
    // An area ends where the next begins, and the last one at 100. Edges of 0, 30 and 60 give
    // clouds over 0 to 0.3, 0.3 to 0.6 and 0.6 to 1.
    const int end = area + 1 < cloudEdges.size() ? cloudEdges[area + 1] : 100;
    CouldList.push_back(coverMap<Cloud>(*Bg0->box, "cloud" + text(int(area) + 1), float(cloudEdges[area]) / 100, float(end) / 100));
  }
  sieges()->onValueChanged.add(this, [this](const std::string& loader) {
    if (loader != "LoadOccupyTime") fillCells();
  });
}

void CityFightController::OnBeforeShow() {
  Instance = this;
  // Stays hidden until the server has answered, when UpdateCell shows it if the player's card
  // allows.
  SetBtnOneKey(false);
  MainController::isShowCloud = false;
  fillCells();
  api(this, "Siege.init", Json::members({}), &CityFightController::begin);
}

// Goes to fillCells and not to begin, so a renewal neither scrolls the map nor restarts the
// timers.
void CityFightController::renew() { api(this, "Siege.init", Json::members({}), &CityFightController::fillCells); }

void CityFightController::OnBeforeHide() {
  MainController::isShowCloud = true;
  Instance = nullptr;
  cancelAll();
}

void CityFightController::begin(const Json&) {
  const Any input = UIViewPipeline::Get("CityFight", true);
  // Removed once read, so the next opening doesn't find the same input again.
  UIViewPipeline::Remove("CityFight");
  const bool comesBack = input.json == "CityFight";
  take(input, openVo);
  // Clears what an earlier reply may have started; otherwise the one-second timer would run twice.
  cancelAll();
  if (comesBack) after(.5, &CityFightController::LateUpdateTime);
  else if (openVo && openVo->isOpen) after(.5, &CityFightController::LateOpen);
  UpdateUI();
  // Comes after UpdateUI because SetPosOpenVo in there sets wanted too, and the last one set wins.
  if (comesBack) centreOn(sieges()->Last_Base_siege_id);
  every(1, &CityFightController::UpdateCell, 0);
  updateRed("root/world");
}

// After a battle or a change of the line-up, opens the same building again.
void CityFightController::LateUpdateTime() {
  const Ref<Base_siege> building = Base_siege::table.find(sieges()->Last_Base_siege_id);
  if (!building) return;
  if (building->siege_type == house) openOverMap("CityFightInfoHouse", CityFightCellVo::of(building));
  else if (building->id == isleId) onClickOpenIsle();
  else openOverMap("CityFightInfoDoor", building->id);
}

void CityFightController::LateOpen() {
  // Emptied before the view opens, so one request opens it once.
  const Ref<CityFightOpenVO> vo = std::exchange(openVo, nullptr);
  if (vo && vo->isOpen && !vo->viewName.empty()) OpenUI(vo->viewName, {.parent = vo->_parent, .data = vo->openData});
}

// --- display

void CityFightController::UpdateUI() {
  weakNext("CityFightAwake");
  SetPosOpenVo();
  fillCells();
}

void CityFightController::fillCells() {
  size_t houses = 0, challenges = 0;
  for (const Ref<Base_siege> building : Base_siege::table.all()) {
    const bool isHouse = building->siege_type == house;
    const std::vector<Ref<CityFightCell>>& cells = isHouse ? CopyCellList : TopCopyCellList;
    // Houses and challenges are counted apart, whatever their order in the table: the third house
    // goes to CopyCellList[2] even with challenges in between. Buildings beyond the last cell
    // aren't shown.
    if (const size_t index = (isHouse ? houses : challenges)++; index < cells.size()) cells[index]->SetData(CityFightCellVo::of(building));
  }
  const std::vector<int> open = sieges()->GetOpenArea();
  // Areas count from 1 and clouds from 0, so open areas 1 and 2 hide the first two clouds.
  for (size_t index = 0; index < CouldList.size(); ++index) show(CouldList[index], std::ranges::count(open, int(index) + 1) == 0);
}

void CityFightController::UpdateCell() {
  for (const Ref<CityFightCell>& cell : CopyCellList) cell->UpdateTime60();
  for (const Ref<CityFightCell>& cell : TopCopyCellList) cell->SetEffLv();
  // Asked again at each tick, so the button disappears when the card runs out while the page is
  // open.
  SetBtnOneKey(true);
}

void CityFightController::UpdateEffLvCells() {
  for (const Ref<CityFightCell>& cell : CopyCellList) cell->SetEffLv();
}

void CityFightController::SetBtnOneKey(bool isShow) {
  needs(btnOneKey, this, &CityFightController::hasHarvest);
  show(btnOneKey, isShow && isShowBtnOneKey && hasMarshalsCard());
}

// --- scrolling

Ref<SceneObject> CityFightController::spotOf(int sid) const {
  for (const auto* cells : {&CopyCellList, &TopCopyCellList})
    for (const Ref<CityFightCell>& cell : *cells)
      if (cell->GetCityFightVo() && cell->GetCityFightVo()->base_siege->id == sid) return &cell->object();
  return nullptr;
}

Ref<SceneObject> CityFightController::doorOf(std::string_view viewName) const {
  if (viewName == "LieZhuan") return spotOf(biographyDoor);
  if (viewName == "EndlessUIController") return spotOf(endlessDoor);
  if (viewName == "StarRelics") return &DoorStarRelics->object();
  if (viewName == "DigAStar") return &DoorDig->object();
  return nullptr;
}

void CityFightController::centreOn(int sid) { wanted = spotOf(sid); }

// Picks the spot to scroll to, each later choice replacing the one before: the building after the
// last pass (pass 7 gives building 8), then the door of the requested view, then the spot of the
// current guide step.
void CityFightController::SetPosOpenVo() {
  centreOn(sieges()->GetCurPassId() + 1);
  if (const Ref<SceneObject> door = openVo ? doorOf(openVo->viewName) : nullptr) wanted = door;
  // A request that isn't to be opened serves only to choose the door above, and is dropped here.
  if (openVo && !openVo->isOpen) openVo = nullptr;

  const Ref<guides::WeakTip> hints = guides::WeakTip::instances;
  if (!hints || !hints->stepGet()) return;
  const std::pair<const char*, Ref<SceneObject>> spots[] = {
      {"圣塔副本入口", doorOf("LieZhuan")},   {"无尽模式入口", doorOf("EndlessUIController")},
      {"星球遗迹入口", doorOf("StarRelics")}, {"世界挖矿入口", doorOf("DigAStar")},
      {"派遣城堡1入口", spotOf(1)},           {"派遣城堡npc说话", spotOf(1)}};
  for (const auto& [step, spot] : spots)
    if (hints->stepGet()->name == step) wanted = spot;
}

void CityFightController::onLate() {
  // Until the layout has given the spot a width, wanted is kept and tried again at the next call.
  if (!wanted || wanted->box->at.w <= 0) return;
  const Ref<Scroll> scroll = ScrollLabel->getBelow<Scroll>();
  const Rect land = Bg0->box->at;
  const float middle = wanted->box->at.middle().x - land.x, wide = scroll->at.w;
  float left = middle - wide / 2;
  constexpr float edge = 120;  // how much of the first clouds is shown at most
  const auto clouds = std::ranges::find_if(CouldList, [](const auto& cloud) { return cloud->on(); });
  // Keeps a spot before the clouds from pulling too much of them into view. With a view 1000 wide
  // and a spot at 1500, left would be 1000; clouds from 1800 limit it to 1800 + 120 - 1000 = 920.
  // A spot under or past the clouds isn't held back.
  if (clouds != CouldList.end() && middle < (*clouds)->at.x - land.x) left = std::min(left, (*clouds)->at.x - land.x + edge - wide);
  scroll->scrollTo(left);
  wanted = nullptr;
}

// --- buttons

void CityFightController::onClickOpenDoor(int sid) {
  const Ref<Base_siege> door = Base_siege::table.find(sid);
  if (!door) return;
  if (loadedPlayer()->lv < door->open_lv) tip()->ViewSys(say("Siege/opensAt", door->open_lv));
  else if (sid == endlessDoor) OpenUI("EndlessUIController");
  else if (sid == biographyDoor) OpenUI("LieZhuan");
  else if (sid == isleId) onClickOpenIsle();
  else openOverMap("CityFightInfoDoor", sid);
}

bool CityFightController::hasHarvest(bool tell) const {
  return std::ranges::any_of(CopyCellList, [](const Ref<CityFightCell>& cell) { return cell->GetCurNum() > 0; }) ||
         unmet(tell, "Siege/nothingYet");
}
void CityFightController::OnClick_OpenViewProfit() {
  if (port<FuncPort>()->NoTimeToNext("CityOneKeyGet", 1)) return;
  // Brings the cells up to date first, as the harvests below are read from them.
  UpdateCell();
  std::vector<std::string> harvests;
  for (const Ref<CityFightCell>& cell : CopyCellList) harvests.push_back(cell->GetCurNumAward());
  const Ref<ProfitVo> profit = make<ProfitVo>();
  profit->showType = ProfitVo::map;
  profit->awards = Func::List2AwardsString(harvests);
  profit->acOk = {this, &CityFightController::onBtnOneKey};
  OpenUI("CityFightProfit", {.parent = container(Layer::FrontTop), .data = profit});
}

void CityFightController::onBtnOneKey() {
  // Uses another key than the profit panel's opening, so that opening it doesn't block the press
  // that confirms it.
  if (port<FuncPort>()->NoTimeToNext("CityFight1Key", 2)) return;
  api(this, "Siege.getOccupAward", Json::members({}), [this](const Json& reply) {
    showGained(reply);
    UpdateEffLvCells();
  });
}

}  // namespace siege
