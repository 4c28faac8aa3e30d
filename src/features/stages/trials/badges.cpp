/*
 * Builds the red dots of the trials hub and keeps track of newly unlocked modes. trialDots adds a
 * node under "exercise" for each card that has a dot, then registers a handler that looks for
 * fresh unlocks before nodes are updated. exerciseLook is the state they share: begin and gain
 * give it the unlocked modes, OnClickExerciseOneTime reports a press to it, and the nodes read it.
 * dotsOfCard gives a card the paths of the nodes to watch.
 */
#include "features/stages/trials/badges.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/contests/Base_exercise.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace story {
namespace {

SeenMap exerciseLook{"exerciseLook", "be_"}, teamBossLook{"teamBossLook", "tb_"};

// A mode's number (sign_red), the function that unlocks it, and the node for its prizes, if that isn't "root/strengthen/" + url.
struct ModeDots {
  int sign, function;
  const char* prizes = nullptr;
};
constexpr ModeDots modeDots[] = {{1, 481, "root/cp/cp_tab_ladder"},
                                 {2, 491},
                                 {Base_exercise::highLadder, 0, "root/strengthen/ladderCompetition"},
                                 {5, 521, "root/cp/cp_tab_worldboss"},
                                 {6, 10501},
                                 {Base_exercise::rankedMatches, 0, "root/strengthen/rankingCompetition"},
                                 {Base_exercise::sideStories, 0, "root/strengthen/outcast"},
                                 {12, 1025},
                                 {13, 1030},
                                 {14, 1040},
                                 {15, 1020},
                                 {16, 1035},
                                 {18, 1045}};

// A mode without a row gets function 0 and no prizes node, so isUnlocked skips the function test
// and dotsOfCard builds the path from the url. Mode 5 gives function 521, mode 4 gives 0.
ModeDots dotsOfMode(int sign) {
  const ModeDots* found = std::ranges::find(modeDots, sign, &ModeDots::sign);
  return found == std::end(modeDots) ? ModeDots{sign, 0} : *found;
}

bool hasDot(const Base_exercise& card) { return card.show == 1 && card.sign_red != 0; }

// The hub and the card can have locks of their own. A dot must only show a mode that the player can enter.
bool isUnlocked(const Base_exercise& card) {
  const int function = dotsOfMode(card.sign_red).function;
  return OpenFunc::IsOpen("NetBattleEntrance", {}, false) && (!function || OpenFunc::IsOpen(function)) && card.isOpen(false);
}

struct Node_ExerciseOnceClick : Node_Red {
  Node_ExerciseOnceClick(std::string name, int tbid) : Node_Red(std::move(name)), tbid(tbid) {}
  int tbid;
  // Two independent sources: after a press ends the newness, a dot that the server asked for stays
  // lit.
  bool GetSelfRed() override { return serverRed || exerciseLook.isNew(tbid); }
};

std::vector<int> unlockedModes() {
  std::vector<int> unlocked;
  for (const Ref<Base_exercise> card : Base_exercise::baseList())
    if (hasDot(*card) && isUnlocked(*card)) unlocked.push_back(card->sign_red);
  return unlocked;
}

const RedBranch trialDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> hub = root.add("exercise");
  std::map<int, int> cards;
  for (const Ref<Base_exercise> card : Base_exercise::baseList()) {
    cards[card->sign_red] = card->id;
    if (hasDot(*card)) hub->add<Node_ExerciseOnceClick>("exercise_" + text(card->sign_red), card->sign_red);
  }
  exerciseLook.begin(cards, unlockedModes());
  reds.BeforeUpdateNode.add(&reds, [] {
    // The walk over the cards is repeated only when the player's level or the exercise data is
    // queued.
    if (!redV2()->IsQueued("user_lv") && !redV2()->IsQueued("exercise")) return;
    exerciseLook.gain(unlockedModes());
    redV2()->AddCacheUpdate("exercise");
  });
}};

}  // namespace

std::string dotsOfCard(const Base_exercise& card) {
  const char* prizes = dotsOfMode(card.sign_red).prizes;
  // Two paths joined by a comma. Mode 5 gives "root/exercise/exercise_5,root/cp/cp_tab_worldboss";
  // mode 2 has no prizes node, so its second path is "root/strengthen/" and the card's url.
  return format("root/exercise/exercise_{0},{1}", card.sign_red, prizes ? prizes : "root/strengthen/" + card.url);
}

void OnClickExerciseOneTime(int sign_red) {
  exerciseLook.click(sign_red);
  updateRed("root/exercise");
}

void OnClickTeamBoss(int tbid) { teamBossLook.click(tbid); }

}  // namespace story
