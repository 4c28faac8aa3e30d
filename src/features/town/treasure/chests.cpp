// The chests on the beach, and the time that it takes to open one.
#include <map>

#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/draw/display.h"
#include "engine/navigation/navigation.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "engine/world/sprite_view.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/map/Town_Controller.h"
#include "features/town/people/creatures.h"
#include "features/town/treasure/Port_Chest.h"
#include "services/Language.h"
#include "shell/scenery.h"
#include "stage/persons/PersonModel.h"
#include "ui/tips/TipPort.h"

namespace town {
namespace {

// A chest's figure, which mirrors the record in UserChestCommon. The controller sets that record
// before it calls UpdateUI, and both UpdateUI and the walk started by tapped read it.
class GulfTreasureChest : public SpriteView, public Tappable {
 public:
  // The record's status is compared with these values, so their order matters: closed is 0,
  // beingOpened 1 and gone 2.
  enum Status { closed, beingOpened, gone };
  Ref<User_chest_common> UserChestCommon;
  void UpdateUI();
  void tapped() override;

 private:
  void showGuard(bool there);
  Ref<SceneObject> guard;
};

class OpeningBar : public Visible {  // over the player's head
 public:
  // The filled share of the bar. ArriveChest sets it to 0, onUpdate raises it, and at 1 the chest
  // opens.
  float part = 0;
  void draw(const Camera& camera) override {
    const Vec2 middle = camera.toScreen(object().position());
    // Centred on the point above the player: 96 wide, so it starts 48 to the left. With part at
    // .25 the light fill is 24 wide.
    const Rect bar{middle.x - 48, middle.y - 18, 96, 14};
    display->painter.fill(bar.in(-3), Colour(0x0B1116));
    display->painter.fill({bar.x, bar.y, bar.w * part, bar.h}, Colour(0xF6DA94), Colour(0xB67932));
  }
};

// Keeps one figure per chest id, and runs one opening at a time. A tapped chest walks the player
// over and calls ArriveChest, which starts the clock. Then onUpdate fills the bar and opens the
// chest, unless CancelOpenChest comes first.
class GulfTreasureChestContorller : public Component {
 public:
  static constexpr int chestNum = 60;
  static inline Ref<GulfTreasureChestContorller> instance;

  void onCreate() override { instance = this; }
  void onStart() override {
    roleTopProgress = create("Opening", &object(), false)->add<OpeningBar>();
    roleTopProgress->order = 32;
    port<Port_Chest>()->onValueChanged.add(this, &GulfTreasureChestContorller::OnValueChanged);
    // Subscribing alone would miss the records that the port already holds, so they go through the
    // same handler.
    for (const Ref<User_chest_common> record : port<Port_Chest>()->queueNotSort) OnValueChanged(record);
    Town_Controller::instance->onSteered.add(this, &GulfTreasureChestContorller::CancelOpenChest);
  }
  void onDestroy() override {
    if (port<Port_Chest>()) port<Port_Chest>()->ClearData();
  }
  void onUpdate() override {
    if (!curSelectChest) return;
    // A frame adds its share of needTime: with 4 seconds and a frame of .02, part grows by .005,
    // which takes about 200 frames. With needTime 0 the whole bar fills in one update, and nothing
    // is divided by zero.
    roleTopProgress->part += needTime > 0 ? loop.delta / needTime : 1;
    if (roleTopProgress->part < 1) return;
    port<Port_Chest>()->open(curSelectChest);
    // Forgets the chest as well as hiding the bar, so that open isn't called again in the next
    // frame.
    CancelOpenChest();
  }

  void ArriveChest(const Ref<User_chest_common>& chest) {
    if (port<Port_Chest>()->left() < 1) return tip()->ViewSys(say("Gulf/chestsSpent"));
    // Tested on arrival and not on the tap, because the status can change while the player walks.
    if (chest->status != GulfTreasureChest::closed) return tip()->ViewSys(say("Gulf/tooLate"));
    const Ref<Base_vip> rank = Base_vip::table.first([](const Base_vip& row) { return row.lv == loadedPlayer()->vip; });
    // If no row fits the player's vip level, the time is 0 and the chest opens at the next update.
    needTime = rank ? float(rank->chestTime) : 0;
    curSelectChest = chest;
    roleTopProgress->part = 0;
    roleTopProgress->object().setPosition(ownRole()->model->GetTopProPosition());
    showOpening(true);
  }
  void CancelOpenChest() {
    // Does nothing if no chest is being opened, so it can be called on any steering. The exchange
    // clears the choice before the display changes.
    if (std::exchange(curSelectChest, nullptr)) showOpening(false);
  }
  // For designing the beach: some places where figures can stand, "x,y,z|x,y,z".
  std::string RandomChestPosition() const {
    std::vector<std::string> spots;
    const Vec2 half = TownStage::instance->size() * .5f;
    // A try without walkable ground within .3 of its random point is dropped, so the result has at
    // most ten spots and can be empty. Depth covers twice the stage's height: with half.y at 4, z
    // lies between -8 and 8.
    for (int tries = 0; tries < 10; ++tries)
      if (const auto spot = navigation::nearest({between({-half.x, half.x}), 0, 2 * between({-half.y, half.y})}, .3f))
        spots.push_back(join({decimals(spot->x, 1), decimals(spot->y, 1), decimals(spot->z, 1)}, ","));
    return join(spots, "|");
  }

 private:
  void showOpening(bool on) {
    show(roleTopProgress, on);
    // What the model shows over its head makes room for the bar, and comes back when the opening
    // ends.
    if (ownRole()) ownRole()->model->SetTopProShowHide(!on);
  }
  void OnValueChanged(Ref<User_chest_common> record) {
    // Ids run from 1 to 60; a record with 0 or 61 gets no figure.
    if (record->id < 1 || record->id > chestNum) return;
    // A reference into the map: a new id gets an empty slot that the next line fills, and later
    // records reuse the same figure.
    Ref<GulfTreasureChest>& chest = listChest[record->id];
    if (!chest) chest = create("Chest" + text(record->id), &object())->add<GulfTreasureChest>();
    chest->UserChestCommon = record;
    chest->UpdateUI();
  }

  std::map<int, Ref<GulfTreasureChest>> listChest;
  Ref<OpeningBar> roleTopProgress;
  Ref<User_chest_common> curSelectChest;
  float needTime = 0;
};

void GulfTreasureChest::showGuard(bool there) {
  // The guard is built when first needed. After that it is only shown or hidden, so a chest that
  // changes back and forth keeps the same one.
  if (there && !guard) {
    guard = create("Guard", &object());
    guard->local.position = {.62f, 0, .3f};
    const Ref<SpriteView> figure = guard->add<SpriteView>();
    figure->picture = "units/assassin-female";
    figure->pixel = .0042f;
    figure->shadow = figure->flip = true;
    const Ref<Label> warning = create("Warning", guard)->add<Label>();
    warning->object().local.position = {-.3f, 1.2f, 0};
    warning->text = say("Gulf/guarded");
    warning->colour = Colour(0xEC6A52);
    warning->order = 30;
  }
  show(guard, there);
}

// Richer chests are larger and brighter.
void GulfTreasureChest::UpdateUI() {
  constexpr Colour shine[] = {0xB9A48C, 0xE4DCCB, 0xFFFFFF, 0xFFE9A8};
  const int kind = UserChestCommon->cid;
  const bool known = kind >= 1 && kind <= 4;
  picture = !known ? "" : UserChestCommon->status == beingOpened ? "items/chest-open" : "items/chest";
  // Kind 3, for example, has .0034 + .0027 = .0061 and the third tint. A kind outside 1 to 4 gets
  // no picture and is set inactive below.
  pixel = .0034f + .0009f * float(kind);
  if (known) tint = shine[kind - 1];
  tapSize = {1, .6f};
  showGuard(UserChestCommon->fightid != 0);
  object().setPosition(UserChestCommon->zone);
  // A chest that is gone keeps its figure in listChest, so a later record with the same id can
  // bring it back.
  object().setActive(known && UserChestCommon->status != gone);
}

void GulfTreasureChest::tapped() {
  const Vec3 here = object().position();
  // The player stops on the side that they come from: for a chest at x 5 and a player at x 3, the
  // goal is x 4.3. That avoids a walk around the chest, and face then turns them towards it.
  const float side = ownRole()->object().position().x > here.x ? .7f : -.7f;
  LocalRoleCreater::singleton->walkTo(here + Vec3(side, 0, -.4f), {this, [this, here] {
                                                                     ownRole()->face(here.x);
                                                                     GulfTreasureChestContorller::instance->ArriveChest(UserChestCommon);
                                                                   }});
}

DESCRIBE("OpeningBar", OpeningBar, Visible, part);
DESCRIBE("zelq.ui.chest.GulfTreasureChestContorller", GulfTreasureChestContorller, void, CancelOpenChest, RandomChestPosition);

}  // namespace
}  // namespace town
