// The base of both leaderboard screens: a list of players, the player's own row, and the chosen player's wagon.
#pragma once
#include "features/ranking/RankingVo.h"
#include "ui/blocks/Standings.h"
#include "ui/screens.h"

namespace ranking {

// A row of a ranking, with the country. A tap on the head opens that player's card.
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
  Ref<Text> txtOwner;  // the wagon's owner

 protected:
  using Rows = std::vector<Ref<RankingVo>>;
  void showRows(bool toTop);
  std::string ownInfo(std::string unlisted) const;  // as in the player's row of the list; `unlisted` if there is none
  void showMine(int rank, std::string info);
  void select(const Ref<RankingVo>& row);  // doesn't show the wagon
  Ref<RankingVo> chosenAgain() const;      // the chosen player's row in a new list; null: not there
  void CreateCar(const RankingVo& row);
  void CreateMyCar(int formationType = -1);
  Rows listData;
  Ref<RankingVo> selectData;

 private:
  void OnSelectCell(const Ref<RankingVo>& row);
  void choose(const Ref<RankingVo>& row);
};

std::string powerInWords(const std::string& fight);

// Shows news of the rankings in a banner, which closes with the view `over`.
void showNotes(const std::vector<std::string>& notes, const Component& over);
void hideNotes();

// Raised when a milestone's prize may have been collected.
inline Event<> onMilestonesChanged;

}  // namespace ranking
