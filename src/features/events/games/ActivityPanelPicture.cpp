// The picture puzzle: a hero's portrait under tiles. Each task removes one, and the whole picture brings the hero.
#include "data/Base_init.h"
#include "data/heroes/HeroTables.h"
#include "engine/interface/sparks.h"
#include "features/events/games/PuzzlePort.h"
#include "features/events/games/common.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace events {
namespace {

using activities::PuzzlePort;

// Draws a hero's portrait under tiles and lets the player clear them by finishing tasks. The panel
// shows the puzzle record at hand, asks for the plan and draws again after the reply or a change
// in the port. One index links a button, its entries in the record's status and cur lists, and its
// Base_puzzle row. A click on a finished tile claims it, and a click on another one shows its task
// and prizes. PuzzleTile only holds the parts that showTile fills.
class PuzzleTile : public Component {
 public:
  Ref<Text> txtInfo;
  Ref<Slider> progress;
  Ref<Image> imgTip;
};

class ActivityPanelPicture : public Component {
 public:
  Ref<Image> portrait;
  std::vector<Ref<PuzzleTile>> btns;
  Ref<Text> txt_title, txtAwardName, txtTipInfo;
  Ref<CommonCell> cell;
  Ref<CellItemList> _cellItemList, listCell;
  Ref<Slider> uncovered;
  Ref<SceneObject> objTipInfo;
  Ref<Button> btnCall;

  void setData();
  void OnClickItem(int index);
  void OnClickCall();

 private:
  static Ref<User_puzzle> record() { return port<PuzzlePort>()->UserPuzzle(); }
  // Reads the status without checking the index; both callers make sure that a record exists and
  // that the index lies within status.
  static std::string progressOf(size_t index, const Base_puzzle& piece);
  void updataUI();
  void showTile(size_t index);
  // Stores the present second and compares it with the one stored before, so a second request
  // within the same second is dropped without a message. Tiles and the hero button share this
  // limit, and even a refused click renews the time.
  bool tooSoon() { return std::exchange(currTime, Singleton::curServerTime()) == Singleton::curServerTime(); }
  int currTime = 0;
};

void ActivityPanelPicture::setData() {
  const Ref<Base_plan> baseActiv = activities::NewRealm::planOf(activities::ActivityType::Picture);
  if (!baseActiv) {
    tip()->ViewSys(say("Events/notRunning"));
    return destroy(Ref<SceneObject>(&object()));
  }
  port<PuzzlePort>()->onValueChanged.addOnce(this, &ActivityPanelPicture::updataUI);
  // Shows what is already known without waiting for the reply.
  updataUI();
  api(this, "Plan.get", {{"pid", baseActiv->id}}, [this](const Json& reply) {
    // If the reply has its own prize list, that list takes the place of the hero's cell.
    if (reply.has("puzzle_award")) {
      _cellItemList->setData(reply["puzzle_award"].text());
      show(cell, false);
    }
    updataUI();
  });
}

std::string ActivityPanelPicture::progressOf(size_t index, const Base_puzzle& piece) {
  // A task with a single step has no separate counter, so its status serves as the progress. For
  // the others, a missing entry in cur counts as "0".
  if (piece.allnum == 1) return record()->status[index];
  return index < record()->cur.size() ? record()->cur[index] : "0";
}

void ActivityPanelPicture::updataUI() {
  if (!record()) return;
  if (const Ref<Base_pet> basePet = HeroTables::SelectFirstBase(port<Base_init>()->puzzle)) {
    cell->Data(make<CommonCellData>(Any(basePet)));
    setText(txt_title, say("Games/puzzleOf", basePet->name));
    showName(txtAwardName, basePet->name, cell->Data()->quality);
    portrait->shownPart = .8f;
    portrait->head = .3f;
    setPicture(portrait, cell->Data()->picture());
  }
  const std::vector<std::string>& status = record()->status;
  // The shorter of the two lists sets the limit, so neither a missing button nor a missing status
  // is touched.
  for (size_t i = 0; i < std::min(btns.size(), status.size()); ++i) showTile(i);
  const auto gone = std::ranges::count(status, PuzzlePort::claimed);
  // The bar shows the share of claimed tiles: 4 of 8 gives 0.5 and "4/8". The divisor is at least
  // 1, so an empty status list causes no division by zero.
  setPart(uncovered, float(gone) / float(std::max<size_t>(1, status.size())), format("{0}/{1}", gone, status.size()));
  show(btnCall, port<PuzzlePort>()->heroWaits());
}

// A removed tile becomes invisible but keeps its place, so that the others don't move.
void ActivityPanelPicture::showTile(size_t index) {
  const Ref<Base_puzzle> piece = PuzzlePort::GetBaseBuyIndex(int(index));
  const std::string& status = record()->status[index];
  const bool ready = status == PuzzlePort::finished, gone = status == PuzzlePort::claimed;
  PuzzleTile& tile = *btns[index];
  tile.object().box->alpha = gone ? 0 : .95f;
  tile.object().box->interactable = !gone;
  sparkle(&tile, ready);
  // Comes after the transparency and the sparkle, so a tile without a table row still disappears
  // once it is claimed.
  if (!piece) return;
  tile.imgTip->symbol = ready ? "present" : "puzzle";
  setText(tile.txtInfo, gone ? "" : format("<color={0}>{1}</color>", ready ? "#FAD564" : "#F5E4C1", piece->open));
  // With 3 of 5 steps done the bar stands at 0.6. The divisor is at least 1, in case allnum is 0.
  setPart(tile.progress, as<float>(Json(progressOf(index, *piece))) / float(std::max(1, piece->allnum)));
}

void ActivityPanelPicture::OnClickItem(int index) {
  const Ref<Base_puzzle> piece = PuzzlePort::GetBaseBuyIndex(index);
  // Guards everything below, including progressOf, against an index outside the record.
  if (!piece || !record() || size_t(index) >= record()->status.size()) return;
  const bool ready = record()->status[size_t(index)] == PuzzlePort::finished;
  // A finished tile hides the task box, which may still be open from an earlier click.
  show(objTipInfo, !ready);
  if (!ready) {
    setText(txtTipInfo,
            format("{0} ({1}{2}/{3})", piece->info(), say("Mission/progress"), progressOf(size_t(index), *piece), piece->allnum));
    return listCell->setData(piece->award);
  }
  // The request counts tiles from 1, so index 0 is sent as 1. tooSoon is asked only here, so
  // looking at tasks doesn't use up the second.
  if (!tooSoon())
    api(this, "Puzzle.update_Puzzle", {{"num", index + 1}}, [this](const Json& reply) { burst(portrait), showGained(reply); });
}

void ActivityPanelPicture::OnClickCall() {
  // Once the hero has been handed over, the click ends with a message and sends no request.
  if (record()->isGet == 1) return tip()->ViewSys(say("Games/heroJoined"));
  if (!tooSoon()) api(this, "Puzzle.award_Puzzle", Json::members({}), [](const Json& reply) { showGained(reply); });
}

}  // namespace

DESCRIBE("zelq.ui.activity.PuzzleTile", PuzzleTile, void, imgTip, txtInfo, progress);
DESCRIBE("zelq.ui.activity.ActivityPanelPicture", ActivityPanelPicture, void, portrait, btns, txt_title, txtAwardName, txtTipInfo, cell,
         _cellItemList, listCell, uncovered, objTipInfo, btnCall, setData, OnClickItem, OnClickCall);

}  // namespace events
