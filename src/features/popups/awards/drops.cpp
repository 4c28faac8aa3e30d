// Pieces of an award appear where it was won, and fly to the bar of currencies. The view closes after the last one.
#include <random>

#include "data/items/User_item.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "services/ids.h"
#include "ui/effects/followers.h"
#include "ui/popups/awards.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTop.h"
#include "ui/views/UIViewController.h"

namespace popups {
namespace {

constexpr float unitsPerMetre = 16;  // speeds are given in metres a second

// Gives least when the range is empty or reversed, since std::uniform_real_distribution needs
// bounds in ascending order. All calls share one generator, which starts from its default seed.
float anyBetween(float least, float most) {
  static std::minstd_rand dice;
  return most > least ? std::uniform_real_distribution(least, most)(dice) : least;
}
// The upper bound is excluded: anyBelow(1, 3) gives 1 or 2. The clamp keeps the result in range
// however toInt treats the fraction, and an empty range gives least.
int anyBelow(int least, int beyond) {
  return std::clamp(toInt(anyBetween(float(least), float(beyond))), least, std::max(least, beyond - 1));
}

class FlyingAwards : public UIViewController<TipAwardsDropVO> {
 public:
  void UpdateUI() override;
  void onUpdate() override;

 protected:
  struct Piece {
    // Kept with the piece, so that one already under way still follows the data it was made from.
    Ref<TipAwardsDropVO> vo = {};
    Ref<Image> image = {};
    int itemId = 0;
    Vec2 at = {}, velocity = {};
    float unseen = 0, resting = 0;  // seconds until the piece appears, and from then until it flies
    float gravity = 0, speed = 0;
  };
  // Gets one model piece for an award, sets its timing and motion, and passes as many copies to
  // add() as shall appear.
  virtual void addPieces(Piece first) = 0;
  virtual void arrived(const Piece&) {}
  // goldMax itself is excluded: with 5 and 8 there are 5 to 7 pieces.
  int piecesOfMoney() const { return anyBelow(Data()->goldLow, Data()->goldMax); }
  void add(Piece piece);

 private:
  Ref<SceneObject> targetOf(int itemId);
  bool advance(Piece& piece, float seconds);  // false: it is time to fly
  void fly(const Piece& piece);
  std::vector<Piece> resting;
  // Pieces that have left resting and haven't arrived yet. The view must stay open for them.
  int flyingCount = 0;
  Ref<Box> corner;  // where the pieces fly if the bar of currencies isn't shown
  // Picture of the award in work. UpdateUI sets it before addPieces, because add() copies it into
  // the new images.
  std::string picture;
};

void FlyingAwards::UpdateUI() {
  object().box->blocksTouches = false;
  const Vec2 start = middleOf(Data()->transSpawn, display->painter.screen * .5f);
  for (const Ref<CommonCellData>& award : cellsOf(Data()->awards)) {
    const Ref<Base_item> item = award->originData.as<Base_item>();
    // Awards that aren't items drop nothing. If none is left, the first onUpdate with the view
    // shown closes it.
    if (!item) continue;
    picture = award->picture();
    addPieces({.vo = Data(), .itemId = item->id, .at = start, .resting = Data()->flyingDelay, .speed = Data()->flyingSpeed});
  }
}

void FlyingAwards::add(Piece piece) {
  // A piece's position is its middle, hence the offset by 24, half of its size of 48.
  piece.image = hang(put<Image>(*object().box, "piece"), hangAt(0, 0, piece.at.x - 24, piece.at.y - 24), 48, 48);
  piece.image->picture = picture;
  // Invisible until advance() has counted down unseen, or until fly() starts.
  piece.image->alpha = 0;
  resting.push_back(std::move(piece));
}

Ref<SceneObject> FlyingAwards::targetOf(int itemId) {
  if (const Ref<SceneObject> icon = MainTop::instances ? MainTop::instances->GetTransByT(itemId == BaseIDSet::ITEM_SPAR) : nullptr)
    return icon;
  // Made once, at the first need, and then shared by later pieces.
  if (!corner) corner = hang(put<Box>(*object().box, "corner"), hangAt(1, 0, -200, 36));
  return &corner->object();
}

// Counts down unseen first and resting after it. With .5 and 1 seconds and frames of .25, the
// piece appears in the second frame, which already takes .25 from resting too.
bool FlyingAwards::advance(Piece& piece, float seconds) {
  if ((piece.unseen -= seconds) > 0) return true;
  if ((piece.resting -= seconds) <= 0) return false;
  const float ground = middleOf(piece.vo->transGround, display->painter.screen * .8f).y;
  piece.velocity.y += piece.gravity * seconds;
  piece.at = piece.at + piece.velocity * seconds;
  // Heights grow downwards, so a positive velocity means falling. A piece that is still rising
  // passes the ground line freely, and pieces without gravity ignore it.
  if (piece.gravity > 0 && piece.velocity.y > 0 && piece.at.y >= ground) {
    piece.at.y = ground;
    piece.velocity = {};
  }
  hang(piece.image, hangAt(0, 0, piece.at.x - 24, piece.at.y - 24))->alpha = 1;
  return true;
}

void FlyingAwards::fly(const Piece& piece) {
  // Needed if both times run out in the same frame, as advance() then returns before it makes the
  // piece visible.
  piece.image->alpha = 1;
  // Holds its own copy of the piece, because onUpdate removes the original from resting right
  // after this call.
  const Callback<> home{this, [this, piece] { --flyingCount, arrived(piece); }};
  piece.image->object().add<FlyingObject>()->Fly(targetOf(piece.itemId), piece.speed * unitsPerMetre * 2, 1, home);
}

void FlyingAwards::onUpdate() {
  std::erase_if(resting, [this](Piece& piece) {
    if (advance(piece, loop.realDelta)) return false;
    // Counted before the flight starts, so the count is right even if the piece should arrive at
    // once.
    ++flyingCount;
    fly(piece);
    return true;
  });
  // The state is checked so that a view which is still opening or already closing isn't closed
  // from here.
  if (resting.empty() && flyingCount <= 0 && view->viewState == ViewState::Show) view->Close();
}

// The pieces are first thrown up, and fall to the ground.
class TipAwardsDrop : public FlyingAwards {
  void addPieces(Piece piece) override {
    const TipAwardsDropVO& vo = *Data();
    const int count = piece.itemId == BaseIDSet::ITEM_GOLD ? piecesOfMoney() : piece.itemId == BaseIDSet::ITEM_SPAR ? anyBelow(1, 3) : 1;
    piece.unseen = .2f;
    // Metres become units here: a gravityScale of 1 gives 9.81 * 16 = 156.96 units per second
    // squared.
    piece.gravity = vo.gravityScale * 9.81f * unitsPerMetre;
    for (int i = 0; i < count; ++i) {
      // Left and right are equally likely. The least speed, a tenth of velocitySpawn, keeps pieces
      // from going straight up: 5 gives .5 to 5 metres a second.
      const float sideways = anyBetween(.1f * vo.velocitySpawn, vo.velocitySpawn) * (anyBetween(0, 1) <= .5f ? -1.f : 1.f);
      piece.velocity = Vec2{sideways, -anyBetween(vo.heighSpawnMin, vo.heighSpawnMax)} * unitsPerMetre;
      add(piece);
    }
  }
  void arrived(const Piece&) override { playKeySound("GoldPoint"); }
};

// The pieces appear scattered: rubies together, other things one after the other.
class TipAwardsDropV2 : public FlyingAwards {
  void addPieces(Piece first) override {
    const TipAwardsDropVO& vo = *Data();
    if (vo.startSound >= 0) playKeySound("GetPrizeTip");
    const int count = first.itemId == BaseIDSet::ITEM_FOOD ? 1 : piecesOfMoney();
    // Starts anew for each award, so the first pieces of several awards appear at about the same
    // time.
    first.unseen = vo.randCreate ? anyBetween(.05f, .1f) : .1f;
    for (int i = 0; i < count; ++i) {
      Piece piece = first;
      piece.at = piece.at + Vec2{anyBetween(-200, 200), anyBetween(-25, 25)};
      // Replaces the common delay with a random one, so that the pieces leave at different
      // moments.
      if (vo.randTime) piece.resting = anyBetween(.01f, vo.flyingDelay);
      if (vo.randFlyingSpeed) piece.speed *= anyBetween(1, 1.5f);
      // The next piece appears about when this one flies off: with .1 unseen and .5 resting they
      // appear at .1, .6 and 1.1 seconds. Rubies skip this and share one moment.
      if (piece.itemId != BaseIDSet::ITEM_SPAR) first.unseen += piece.resting;
      add(piece);
    }
  }
  void arrived(const Piece& piece) override {
    // This flag also silences the sound, whatever overSound says.
    if (!piece.vo->isPlayOverAnim) return;
    if (MainTop::instances) MainTop::instances->PlayAnim_Icon(piece.itemId);
    if (piece.vo->overSound >= 0) playKeySound("GoldPoint");
  }
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipAwardsDrop", TipAwardsDrop, ViewController);
DESCRIBE("zelq.ui.tip.TipAwardsDropV2", TipAwardsDropV2, ViewController);

}  // namespace popups
