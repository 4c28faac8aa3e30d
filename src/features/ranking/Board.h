// What both leaderboard screens are: a list of players over the player's own row, beside the siege car of the one who is chosen.
#pragma once
#include "features/ranking/RankingVo.h"
#include "ui/blocks/Standings.h"
#include "ui/screens.h"

namespace ranking {

// The row of every ranking, with a player's country and a head that opens his card.
class RankingCell : public StandingRow {
 public:
  Ref<Image> countryIcon;
  Ref<SceneObject> goSelect;

  void SetData(const RankingVo& player, int rank, Callback<> pressed);
  void onCreate() override { head->onClick.add(this, &RankingCell::OnClickHead); }

 private:
  void OnClickHead();
  int uid = 0;
};

class Board : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  Ref<RankingCell> cellMay;
  Ref<SceneObject> tfomParent;
  Ref<Text> txtOwner;  // of the car

 protected:
  using Rows = std::vector<Ref<RankingVo>>;
  void showRows(bool toTop);
  std::string ownInfo(std::string unlisted) const;  // what his row in the list says, if he has one
  void showMine(int rank, std::string info);
  void select(const Ref<RankingVo>& row);  // without his car
  Ref<RankingVo> chosenAgain() const;      // the row of whoever was chosen in the list before this one; null: there is none
  void CreateCar(const RankingVo& row);
  void CreateMyCar(int formationType = -1);
  Rows listData;
  Ref<RankingVo> selectData;

 private:
  void OnSelectCell(const Ref<RankingVo>& row);
  void choose(const Ref<RankingVo>& row);
};

std::string powerInWords(const std::string& fight);

// The banner with the news of the boards. It goes with the view over which it runs.
void showNotes(const std::vector<std::string>& notes, const Component& over);
void hideNotes();

// The milestones' window tells the list below it that a prize is gone.
inline Event<> onMilestonesChanged;

}  // namespace ranking
