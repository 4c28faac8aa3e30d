// The ladder's rules, the daily reward for the player's place, and the rewards for all places.
#include "data/contests/ladder.h"
#include "data/general.h"
#include "features/arenas/shared/RulePage.h"
#include "ui/cells/CellItemListTD.h"
#include "ui/screens.h"

namespace arenas {
namespace {

constexpr int noEnd = 9999;  // the last band includes all lower places

// One row of the rewards table, for a band of places from limitUp, the best, to limitDown, the
// worst.
class LadderInstructionTodayAwardInfo : public UIDataController<Base_ladder_awards> {
 public:
  Ref<Text> rank;
  Ref<CellItemList> iconRes, iconRes2;  // the rewards for a day, and for a week
  Ref<SceneObject> objOwn;

  void UpdateUI() override {
    const Base_ladder_awards& band = *Data();
    setText(rank, getRankText(band.limitUp, band.limitDown));
    iconRes->setData(band.day);
    iconRes2->setData(band.phase);
  }

 private:
  // The open end is tested first, so 501 to 9999 reads as 501 and below. A band of 4 to 4 gives a
  // single place, and 11 to 20 gives a range. Bounds in the wrong order give "errorData".
  static std::string getRankText(int best, int worst) {
    if (worst >= noEnd) return say("Arena/andBelow", best);
    return best == worst ? say("Ranking/rank", best) : worst < best ? "errorData" : say("Arena/ranks", best, worst);
  }
};
DESCRIBE("zelq.ui.ladder.LadderInstructionTodayAwardInfo", LadderInstructionTodayAwardInfo, void, rank, iconRes, iconRes2, objOwn);

// Chooses the sentence about the player's daily reward. The cases go from no band at all, through
// a band that pays nothing, to the open last band, a single place and a range; the order matters
// because a band that pays nothing may also be the open one.
std::string formatKeepRank(const Ref<Base_ladder_awards>& band) {
  if (!band) return say("Arena/fightForPay");
  const std::vector<std::string> pay = split(band->day);
  // none_of is true for an empty list, so the emptiness test keeps a band with no entries out of
  // this case. When each entry has a count of zero or less, the text names the nearest better
  // place: a band starting at 5001 asks the player to reach 5000.
  if (!pay.empty() && std::ranges::none_of(pay, [](const std::string& entry) { return countOfEntry(entry) > 0; }))
    return say("Arena/reachRank", band->limitUp - 1);
  if (band->limitDown >= noEnd) return say("Arena/holdBelow", band->limitUp);
  return band->limitUp == band->limitDown ? say("Arena/holdRank", band->limitUp) : say("Arena/holdRanks", band->limitUp, band->limitDown);
}

// LadderController opens this page with the player's present and best places. OnBeforeShow turns
// the present place into a band, and the summary text, the marked row and the reward icons all
// depend on that band.
class LadderInstructionController : public UIViewController<> {
 public:
  Ref<Text> textKeepRank, textHistroyRank, txt_info;
  Ref<CellItemListTD> keepBounds;
  Ref<TableView> bounsList;

  void OnBeforeShow() override {
    constexpr int rules = 13;
    Json data;
    take(GetPinelineData(), data);
    // This is null when no band covers the place. The sentence then invites the player to fight
    // for a reward, and the icons get an empty string.
    own = Base_ladder_awards::ofRank(as<int>(data["rank"]));
    setText(textKeepRank, formatKeepRank(own));
    setText(textHistroyRank, say("Ranking/rank", as<int>(data["oldMaxRank"])));
    setText(txt_info, explanation(rules)->content);
    showList<LadderInstructionTodayAwardInfo>(bounsList, Base_ladder_awards::table.all(),
                                              [this](LadderInstructionTodayAwardInfo& row, const Ref<Base_ladder_awards>& band, int) {
                                                row.Data(band);
                                                // This compares references, so the mark depends on
                                                // ofRank handing out the same row objects as the
                                                // table.
                                                show(row.objOwn, band == own);
                                              });
  }
  void OnAfterShow() override { keepBounds->setData(own ? own->day : ""); }

 private:
  Ref<Base_ladder_awards> own;
};
DESCRIBE("zelq.ui.ladder.LadderInstructionController", LadderInstructionController, ViewController, textKeepRank, keepBounds,
         textHistroyRank, txt_info, bounsList);

}  // namespace
}  // namespace arenas
