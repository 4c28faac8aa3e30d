// The panels of fights for rank and points.
#include "battle/results/FightResult.h"
#include "battle/results/screen/FEExp.h"
#include "battle/results/screen/FRBase.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "ui/screens.h"

namespace {
// Puts a plus before numbers from plusFrom upwards; a negative number brings its own minus. By
// default 5 becomes "+5" and 0 stays "0".
std::string withSign(int number, int plusFrom = 1) { return (number >= plusFrom ? "+" : "") + text(number); }

class FEVictoryArenaSuper : public ResultPanel<FightEndArenaSuperVo> {
 public:
  Ref<Text> textPoint, textPointC;

 private:
  void View() override {
    setText(textPoint, shortNumber(record->point));
    // The lower bound of 0 gives an unchanged score a sign too: 0 is shown as "+0".
    setText(textPointC, withSign(record->pointC, 0));
    frBase->ResetBtn();
  }

  // The awards are in the bag already, so nothing slides away.
  void GetDownNoAD() override { FightResult::OnResultBtn(nullptr, ResultBtnState::ToArenaSuper); }
};

class FEVictoryLadder : public ResultPanel<FightEndLadderVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeAward;
  Ref<Text> scoreUp, scoreTotal;

 private:
  void View() override {
    reveal(animeAward);
    // The stars are a constant three: the record isn't asked for a rating.
    ShowStars(starCtrl, 3);
    setText(scoreUp, say("Arena/points", withSign(record->deltaScore)));
    setText(scoreTotal, say("Result/total", shortNumber(record->totalscore)));
  }
};

class FEVictoryNetRank : public ResultPanel<FightEndVo_Rank> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeAward;
  Ref<Text> score1, score2, score3, coin;

 private:
  void View() override {
    const std::string ratio = format("({0}/{1})", record->currentScore, record->scoreMax);
    reveal(animeAward);
    ShowStars(starCtrl, 3);
    setText(score1, withSign(record->score));
    // The second line belongs to the streak if there is one, and the ratio then moves down to the
    // third. If data is 0, the ratio takes the second line and the third is cleared, so the ratio
    // is shown just once.
    setText(score2, record->data ? say("Result/streak", record->data) : ratio);
    setText(score3, record->data ? ratio : "");
    setText(coin, "x" + record->award);
  }
};

class FEVictoryNetBoss : public ResultPanel<FightEndVo_Boss> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeInfo;
  Ref<CellItemList> itemCtrl;
  Ref<FEInfoItem> plate;
  Ref<Text> coinText, coin2Text, scoreText;

 private:
  void View() override {
    reveal(animeInfo);
    ShowStars(starCtrl, 3);
    itemCtrl->setData(record->award);
    // Must follow setData, as it labels the cells of the list. A cell's index is taken as the
    // index of its award, so the cells have to stand in the order of the awards.
    for (int i = 0; i < std::ssize(itemCtrl->commList); ++i) itemCtrl->commList[size_t(i)]->object().get<Cell>()->level = TagOf(i);
    showCopies(plate, record->playerList, [this](FEInfoItem& item, const FightEndVo_Boss::PlayerInfo& player, int) {
      item.SetData(player.icon, player.name, record->valueNazme + ":" + player.value, "", player.isMPV ? say("Result/mvp") : "");
    });
    setText(coinText, "x" + shortNumber(record->gold));
    setText(coin2Text, "x" + shortNumber(record->gold2));
    setText(scoreText, "+" + shortNumber(record->score));
  }

  // The awards lie in three runs, and both indexes are ends of a run. With mvpStartIndex 2 and
  // extraStartIndex 5, awards 0 and 1 get the MVP tag, 2 to 4 the extra tag, and those from 5 on
  // none. Equal indexes leave the middle run empty.
  std::string TagOf(int award) const {
    if (award < record->mvpStartIndex) return say("Result/mvp");
    return award < record->extraStartIndex ? say("Result/extra") : "";
  }
};
}  // namespace

DESCRIBE("M.Battle.UI.FEVictoryArenaSuper", FEVictoryArenaSuper, FRContent, textPoint, textPointC);
DESCRIBE("M.Battle.UI.FEVictoryLadder", FEVictoryLadder, FRContent, starCtrl, animeAward, scoreUp, scoreTotal);
DESCRIBE("M.Battle.UI.FEVictoryNetRank", FEVictoryNetRank, FRContent, starCtrl, animeAward, score1, score2, score3, coin);
DESCRIBE("M.Battle.UI.FEVictoryNetBoss", FEVictoryNetBoss, FRContent, starCtrl, animeInfo, itemCtrl, plate, coinText, coin2Text, scoreText);
