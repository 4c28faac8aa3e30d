/*
 * Fills the duel's loading screen with both players' names, ranks, flags and wagons, then slides
 * the wagons in. Show creates the screen and passes the opponent to SetData, which fills the
 * player's own side from the loaded data and leaves the other side to SetEnemyInfo. That method
 * can also be called alone to change the opponent on a screen that is already up.
 */
#include "battle/loading/LoadProgressUI_1V1.h"

#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("LoadProgressUI_1V1", LoadProgressUI_1V1, LoadProgressUI, txtRankMy, txtRankOp, txtNameMy, txtNameOp, parentModel, parentModel2,
         imgCountryMy, imgCountryOp);

Ref<LoadProgressUI_1V1> LoadProgressUI_1V1::Show(const Challenger& opponent, bool showRank) {
  const Ref<LoadProgressUI_1V1> screen = cast<LoadProgressUI_1V1>(Create("LoadScene1V1"));
  if (!screen) return nullptr;
  screen->SetActive(true, 0);
  screen->SetData(opponent, showRank);
  return screen;
}

void LoadProgressUI_1V1::SetData(const Challenger& opponent, bool showRank) {
  isShowRank = showRank;
  // The player's own wagon is asked for without a record, unlike the opponent's.
  showCarWithCrew(parentModel, nullptr);
  setText(txtNameMy, loadedPlayer()->name);
  setText(txtRankMy, rankText(ladderRank()));
  setPicture(imgCountryMy, flagOf(loadedPlayer()->country));
  SetEnemyInfo(opponent);
  Enter();
}

// Moves each wagon in from its own side.
void LoadProgressUI_1V1::Enter() {
  constexpr float aside = 900;
  for (const Ref<SceneObject>& car : {parentModel, parentModel2}) {
    if (!car) continue;
    // The parent is moved, not the car, so the car keeps its own placement under it. Both parents
    // end at their local origin.
    const Ref<SceneObject> side = car->parent();
    side->local.position = {car == parentModel ? -aside : aside, 0, 0};
    // Unscaled time lets the wagons arrive even if the game's clock is slowed or stopped.
    move(side, {}, 0.6, {.ease = EaseType::easeOutBack, .unscaled = true});
  }
  SoundManager::PlayKeySound2D("DuelBegins", {.busName = "UI"});
}

void LoadProgressUI_1V1::SetEnemyInfo(const Challenger& opponent) {
  // Removing the former wagon first keeps two opponents from standing in one place. An opponent
  // without a record gets no wagon, only texts and a flag.
  destroy(carEnemyOBJ);
  if (opponent.record) carEnemyOBJ = showCarWithCrew(parentModel2, opponent.record);
  setText(txtNameOp, opponent.name);
  setText(txtRankOp, rankText(opponent.rank));
  setPicture(imgCountryOp, flagOf(opponent.countries));
}

// A rank of 0 or less gives an empty text, as does a hidden rank; rank 12 gives the translated
// label, a space and 12.
std::string LoadProgressUI_1V1::rankText(int rank) const { return isShowRank && rank > 0 ? say("Battle/rank") + " " + text(rank) : ""; }
