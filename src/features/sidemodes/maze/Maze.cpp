/*
 * Runs the maze screen: a floor of doors that the player opens for stamina, and what waits behind
 * them. Opening the screen requests the maze, and UpdateUI then draws the floor from the data that
 * maze() holds, again whenever that data changes. Each door cell passes its click to
 * Maze::OnClickDoor, which acts on the door's state. The flags isFristApi and isUpdata hold
 * redraws back until the first reply and during the walk to another floor. A dead player is asked
 * to rise or give up before anything else.
 */
#include "features/sidemodes/maze/Maze.h"

#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/motion/tween.h"
#include "features/friends/openings.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/field/scenery.h"
#include "features/stages/trials/hub.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"

namespace sidemodes {

using Door = MazeDoor_CellVO;

class MazeDoor_Cell : public UIDataController<Door> {
 public:
  Ref<Box> anim;
  Ref<HeroModel> heroModel;
  Ref<SceneObject> shopMan, objName;
  Ref<Text> txtName;
  Ref<Button> btnFight;
  // Set by Maze::UpdateUI before the data, so a cell that shows a door can also pass on its click.
  Callback<Ref<Door>> pressed;

  void UpdateUI() override;
  void OnClickDoor() {
    if (Data()) pressed(Data());
  }
  void OnClickFight() { maze()->GoFight(Data()->index); }
  void onCreate() override {
    doorway = underlay<Doorway>(*anim);
    needs(btnFight, this, hasCrew);
  }

 private:
  void showPerson(const Json& entry);
  Ref<Doorway> doorway;
};
DESCRIBE("zelq.ui.maze.MazeDoor_Cell", MazeDoor_Cell, void, anim, heroModel, shopMan, objName, txtName, btnFight, OnClickDoor,
         OnClickFight);

void MazeDoor_Cell::UpdateUI() {
  const Door& door = *Data();
  const bool hasPerson = door.shows(Door::player) || door.shows(Door::defender);
  const Json entry = hasPerson ? maze()->GetPlayerJson(door.event_content) : Json();
  // A shut door hides what is behind it, so that test comes first. Of the opened ones, only the
  // exit shows stairs.
  doorway->state = door.statusCurr == Door::shut ? Doorway::shut : door.shows(Door::exit) ? Doorway::stairs : Doorway::broken;
  show(shopMan, door.shows(Door::shop));
  show(heroModel, hasPerson);
  show(btnFight, hasPerson);
  show(objName, hasPerson || door.shows(Door::shop));
  if (door.shows(Door::player)) setName(txtName, as<std::string>(entry["user"]["name"]));
  else setText(txtName, say(door.shows(Door::shop) ? "Maze/pedlar" : "Maze/defender"));
  if (hasPerson) showPerson(entry);
}

// Shows the opponent's first hero or, without any, the hero of their portrait.
void MazeDoor_Cell::showPerson(const Json& entry) {
  // Null if the portrait is unknown. With no heroes in the entry either, there is nobody to show
  // and the model is removed.
  const Ref<Base_avatar> avatar = UserPort::ListBaseAvatar.find(as<int>(entry["user"]["avatar"]));
  if (!entry["pets"].size() && !avatar) return heroModel->DestroyHero();
  const auto hero = makeFrom<User_pet>(entry["pets"].size() ? entry["pets"][0] : Json{{"pid", avatar->pid}, {"grow", 1}});
  // Sets the model only when the hero changes, so a redraw of the floor doesn't load the same one
  // again.
  if (!heroModel->Data() || heroModel->Data()->pid != hero->pid) heroModel->Data(hero);
}

class MazeBuffCell : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> txtValue;

  void SetData(int id, int count) {
    const Ref<Base_maze_props> prop = Base_maze_props::table.find(id);
    if (!prop) return;
    // The bonus grows with the number held. A fixed addNumber takes precedence, otherwise
    // addPercent is a fraction: two props of 0.05 show as +10%, three with an addNumber of -4 as
    // -12.
    const float bonus = float(count) * (prop->addNumber != 0 ? prop->addNumber : prop->addPercent * 100);
    setPicture(icon, bonus < 0 ? "symbols/broken-skull" : "symbols/crossed-swords");
    setText(txtValue, (bonus < 0 ? "-" : "+") + text(toInt(std::round(std::abs(bonus)))) + (prop->addNumber != 0 ? "" : "%"));
  }
};
DESCRIBE("zelq.ui.maze.MazeBuffCell", MazeBuffCell, void, icon, txtValue);

DESCRIBE("zelq.ui.maze.Maze", Maze, ViewController, objCont, doorCells, cellBuff, cellHead, txtAction, txtLayer, OnClickBag, OnClickLog,
         OnClickHelp, OnClickOneKeyOpen);

static void showFinds(const Json& reply) {
  // Null if the find contains no property, in which case only the gains are shown.
  const Ref<Base_maze_props> charm = Base_maze_props::table.find(as<int>(reply["record"]["property"]));
  showGains(reply["record"], {forever(), [charm] {
                                if (charm) tip()->ViewSys(charm->name);
                              }});
}

static int shutDoors() {
  return int(std::ranges::count(maze()->doors(), int(Door::shut), [](const Ref<Door>& door) { return door->statusCurr; }));
}

// Three doors at a cost of 2 need 6 stamina. Without maze data or with a dead player it returns
// true, so that stamina isn't named as the obstacle. OnClickDoor deals with death itself.
static bool hasStamina(int doors, bool tell) {
  const Ref<User_maze> mine = maze()->GetMy();
  return !mine || mine->dead || mine->physical >= doors * mine->BaseData()->cost_physical || unmet(tell, "Maze/fewStamina");
}

static void openOnTop(const char* view, const Any& data = {}) { OpenUI(view, {.parent = container(Layer::Front), .data = data}); }

void leaveMaze(const Json& reply) {
  // Leaves the screen first, so that the gains are shown after the maze is gone.
  if (MainTopBtn::instance) MainTopBtn::instance->OnClickBack();
  showGains(reply);
}

// --- the screen

void Maze::onStart() {
  vault = underlay<Masonry>(*objCont);
  needs("OnClickOneKeyOpen", this, [](bool tell) { return hasStamina(shutDoors(), tell); });
}

void Maze::OnBeforeShow() {
  MainTopBtn::Remove("RideDressUpV3");
  story::backLeadsToHome("Manor");
  instance = this;
  // Raised before the listener is added, so that a change arriving before the reply to Maze.open
  // doesn't draw an old floor.
  isFristApi = true;
  // Both cells are the patterns that showCopies repeats later, so they stay hidden until there is
  // data.
  show(cellBuff, false);
  show(cellHead, false);
  maze()->onValueChanged.addOnce(this, &Maze::UpdateUI);
  renew();
  weakNext("OpenMaze");
}

void Maze::renew() {
  api(this, "Maze.open", {}, [this] { isFristApi = false, UpdateUI(); });
}

void Maze::onDisable() {
  // Another maze screen may have registered itself meanwhile, and its entry must stay.
  if (instance == Ref<Maze>(this)) instance = nullptr;
  // If the screen closes during the walk, the input block would otherwise remain. Taking the flag
  // down in the same step keeps arrive from lifting it a second time.
  if (std::exchange(isWalking, false)) TipPort::ViewUnblock();
  isFristApi = isUpdata = true;
  if (maze()) maze()->ClearPlayer();
}

void Maze::UpdateUI() {
  constexpr uint32_t stones[] = {0xC8D0DC, 0xB4D4B8, 0xE8BC9C, 0xC8BCF0};
  const Ref<User_maze> mine = maze()->GetMy();
  if (isFristApi || !isUpdata || !mine) return;
  setText(txtAction, say("Maze/stamina") + text(mine->physical));
  setText(txtLayer, say("Maze/floor", mine->layer));
  // The colours repeat every four floors: floor 1 uses the first, and floor 5 gives 4 % 4 = 0, the
  // first again.
  if (vault) vault->colour = stones[size_t(mine->layer - 1) % std::size(stones)];
  showCopies(cellHead, port<PetPort>()->GetUserPetsInPosition(FormationType::MAZE),
             [](CommonCell& cell, const Ref<User_pet>& hero, int) { cell.Data(make<CommonCellData>(hero)); });
  showCopies(cellBuff, maze()->props(), [](MazeBuffCell& cell, std::pair<int, int> prop, int) { cell.SetData(prop.first, prop.second); });
  for (const Ref<Door>& door : maze()->doors()) {
    // The door's index selects its cell, and drawing ends at the first door that has none.
    if (door->index >= std::ssize(doorCells)) break;
    doorCells[size_t(door->index)]->pressed = {this, &Maze::OnClickDoor};
    doorCells[size_t(door->index)]->Data(door);
  }
  show(buttonOf(*this, "OnClickOneKeyOpen"), shutDoors() > 0);
  // Asked again at each redraw while the player is dead.
  if (mine->dead) SetTipBackCity(*mine);
}

void Maze::SetTipBackCity(const User_maze& mine) {
  // Without a revival left there is nothing to ask.
  if (mine.revival <= 0) return openOnTop("MazeLost");
  const auto question = make<TipDialogVo>();
  question->content = say("Maze/askRise", mine.revival);
  question->cancelBtnName = say("Maze/giveUp");
  question->enterBtnName = say("Maze/rise");
  question->isAnswer = true;
  // A click beside the question doesn't close it, so the player has to choose one of the two
  // answers.
  question->isClickBackClose = false;
  question->onCancel = {this, [] { openOnTop("MazeLost"); }};
  // The reply isn't used here. The screen follows through UpdateUI when the maze data changes.
  question->onEnter = {this, [this] { api(this, "Maze.revival", {}, [] {}); }};
  tip()->ViewAnswerVO(question);
}

// --- the doors

void Maze::OnClickDoor(const Ref<Door>& door) {
  weakNext("MazeClickDoor");
  // Comes before the door's state, because a dead player can't use any door.
  if (maze()->GetMy()->dead) return SetTipBackCity(*maze()->GetMy());
  if (door->statusCurr == Door::shut) {
    // hasStamina names the reason itself when it refuses, and then no request is sent.
    if (hasStamina(1, true)) api(this, "Maze.openEvent", {{"index", door->index}}, [](const Json& reply) { showFinds(reply); });
  } else if (door->shows(Door::exit)) {
    BackCityOrNext(door);
  } else if (door->shows(Door::shop)) {
    const auto stall = make<MazeBuyVO>();
    stall->offer = Base_maze_shop::table.find(door->event_content);
    stall->index = door->index;
    // An offer that isn't in the table opens nothing.
    if (stall->offer) openOnTop("MazeBuy", stall);
  } else if (door->shows(Door::player) || door->shows(Door::defender)) {
    const auto card = make<TipUserInfoEdgeOpenVO>(maze()->GetPlayerJson(door->event_content));
    card->index = door->index;
    OpenUI("TipUserInfoMaze", {.parent = container(Layer::FrontTop), .data = card});
  }
}

// Defenders bar the stairs, so they are checked first. The last row of the table counts as the
// deepest floor, and there the only way on is home. From other floors a popup receives the door.
void Maze::BackCityOrNext(const Ref<Door>& door) {
  if (maze()->HasDefEnemy()) return tip()->ViewSys(say("Maze/stairsBarred"));
  const List<Base_maze> layers = Base_maze::table.all();
  if (maze()->GetMy()->layer != layers[layers.size() - 1]->layer) return openOnTop("MazeNextLayer", door);
  const auto goHome = [this] { maze()->ToApiBackCity(false, {this, [](const Json& reply) { leaveMaze(reply); }}); };
  tip()->ViewAnswerGo(say("Maze/deepest"), say("Maze/goHome"), {this, goHome});
}

void Maze::OnClickOneKeyOpen() {
  api(this, "Maze.openEventAll", {}, [](const Json& reply) { showFinds(reply); });
}

// The vault fades out while the door with the stairs grows. Then the next vault fades in.
void Maze::PlayCameraAnim(int index) {
  // An index without a cell gives no door. The vault then fades without one growing.
  const Ref<SceneObject> door = index >= 0 && index < std::ssize(doorCells) ? &doorCells[size_t(index)]->object() : nullptr;
  const auto walkIn = [this, door](float part) {
    objCont->alpha = 1 - part;
    // Halfway the door has 1.25 times its size. At the end it snaps back to 1, because the same
    // cell serves the next floor.
    if (door) door->local.scale = Vec3{1, 1, 1} * (part < 1 ? 1 + part * .5f : 1);
  };
  const auto arrive = [this] {
    // Must come before UpdateUI, which returns without drawing while this is false.
    isUpdata = true;
    UpdateUI();
    tween(.35, {this, [this](float part) { objCont->alpha = part; }});
    // Input is released as the new floor starts to fade in, unless onDisable has already done it.
    if (std::exchange(isWalking, false)) TipPort::ViewUnblock();
  };
  isWalking = true;
  TipPort::ViewBlock();
  tween(.6, {this, walkIn}, {.ease = EaseType::easeInSine})->onComplete.add(this, arrive);
}

// --- other buttons

void Maze::OnClickBag() {
  // Without maze data the bag stays closed.
  if (maze()->GetMy()) openOnTop("MazeBag");
}

void Maze::OnClickLog() {
  api(this, "Maze.intelligence", {}, [](const Json& reply) { openOnTop("MazeLog", reply["user_maze_intelligence"]); });
}

void Maze::OnClickHelp() { tip()->ViewExplain(56); }

}  // namespace sidemodes
