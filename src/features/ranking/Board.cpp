/*
 * Draws the rows of a ranking, keeps the choice of one row and shows that player's wagon. A
 * derived screen fills listData, settles the choice with chosenAgain and select, then calls
 * showRows and showMine. A tap on a row goes through OnSelectCell, which first fetches a missing
 * formation, to choose, which redraws wagon and list. The highlight is a flag inside the rows, so
 * a new choice shows only when the list is drawn again.
 */
#include "features/ranking/Board.h"

#include "data/general.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/views/UIViewManager.h"

namespace ranking {

DESCRIBE("zelq.ui.rank.RankingCell", RankingCell, StandingRow, countryIcon, goSelect);
DESCRIBE("RankingBoard", Board, ViewController, tbView, cellMay, tfomParent, txtOwner);

// --- a row

void RankingCell::SetData(const RankingVo& player, int rank, Callback<> pressed) {
  // A uid of 0 marks an empty place: it shows no level, and a tap on its head opens nothing.
  uid = player.uid;
  // The first line of info is the score and the second its caption: "950\nflowers" fills both
  // texts, while "950" leaves the caption empty.
  const std::vector<std::string> lines = split(player.info, '\n');
  std::string detail = uid ? say("Ranking/lv") + text(player.lv) : "";
  if (rank == 0) detail += " · " + say("Ranking/unranked");
  Data({.rank = rank,
        .name = player.name,
        .detail = detail,
        .picture = headInRanking(player.avatar),
        .score = lines.empty() ? "" : lines[0],
        .own = uid == loadedPlayer()->uid,
        .pressed = pressed});
  setName(txtScore, Data().score);
  setName(txtCaption, lines.size() > 1 ? lines[1] : "");  // may contain a guild's name
  setPicture(countryIcon, flagOf(player.country));
  show(goSelect, player.isSelect);
}

void RankingCell::OnClickHead() {
  if (uid && uid != loadedPlayer()->uid && !port<FuncPort>()->NoTimeToNext("tipuserInfo", .6f))
    tip()->ViewUserInfoCity(text(uid), {}, true);
}

std::string powerInWords(const std::string& fight) { return shortNumber(as<double>(fight)) + "\n" + say("Ranking/power"); }

// --- the list

void Board::showRows(bool toTop) {
  const auto draw = [this](RankingCell& cell, const Ref<RankingVo>& row, int index) {
    // The callback holds the row by Ref, so the row outlives a refill of listData.
    cell.SetData(*row, index + 1, {this, [this, row] { OnSelectCell(row); }});
  };
  showList<RankingCell>(tbView, listData, draw, toTop);
}

std::string Board::ownInfo(std::string unlisted) const {
  const auto listed = std::ranges::find(listData, loadedPlayer()->uid, [](const Ref<RankingVo>& row) { return row->uid; });
  return listed != listData.end() ? (*listed)->info : unlisted;
}

void Board::showMine(int rank, std::string info) {
  const Ref<User> player = loadedPlayer();
  RankingVo mine;
  mine.uid = player->uid;
  mine.name = player->name;
  mine.lv = player->lv;
  mine.avatar = player->avatar;
  mine.country = player->country;
  mine.info = std::move(info);
  show(cellMay, true);
  cellMay->SetData(mine, rank, {});
}

void Board::select(const Ref<RankingVo>& row) {
  selectData = row;
  // Compares the Ref, not the uid, so only an element of listData can be highlighted; null clears
  // the highlight.
  for (const Ref<RankingVo>& each : listData) each->isSelect = each == row;
}

// Finds the chosen player in the new list. Only its first rows bring a wagon, so other rows take it from the old list.
Ref<RankingVo> Board::chosenAgain() const {
  const auto again = std::ranges::find(listData, selectData ? selectData->uid : 0, [](const Ref<RankingVo>& row) { return row->uid; });
  // selectData must still hold the old choice here, so this has to run before select. Without a
  // choice the search above looks for 0 and its result is ignored.
  if (!selectData || again == listData.end()) return nullptr;
  if (!(*again)->user_formation) {
    (*again)->user_formation = selectData->user_formation;
    (*again)->listPets = selectData->listPets;
    (*again)->skin = selectData->skin;
  }
  return *again;
}

void Board::choose(const Ref<RankingVo>& row) {
  select(row);
  CreateCar(*row);
  showRows(false);
}

void Board::OnSelectCell(const Ref<RankingVo>& row) {
  if (!row->uid) return;  // an empty place
  if (row->user_formation) return choose(row);
  api(this, "Ranking.getUserInfo", {{"fid", row->uid}}, [this, row](const Json& reply) {
    // The list may have been refilled while the request ran; a row that is no longer in it is
    // dropped.
    if (std::ranges::count(listData, row) == 0) return;
    // info is the score text made for this board, so it is put back after the reply has refilled
    // the row.
    const std::string info = row->info;
    row->SetDataForUser(reply);
    row->info = info;
    choose(row);
  });
}

// --- the wagon

void Board::CreateCar(const RankingVo& row) {
  setName(txtOwner, row.user_formation ? row.name : "");
  show(tfomParent, bool(row.user_formation));
  if (row.user_formation) heroes::CarWithCrew::in(tfomParent)->CreateEnemyTowerHaveHero(row);
}

void Board::CreateMyCar(int formationType) {
  setName(txtOwner, loadedPlayer()->name);
  show(tfomParent, true);
  heroes::CarWithCrew::in(tfomParent)->CreateTowerHaveHero(formationType);
}

// --- news

void showNotes(const std::vector<std::string>& notes, const Component& over) {
  if (notes.empty()) return;
  Json lines = Json::list({});
  for (const std::string& note : notes) lines.add(note);
  tip()->ShowNotePanel(lines, &over.object());
}

void hideNotes() {
  if (const auto banner = UIViewManager::FindPanel("NotePanel")) destroy(Ref<SceneObject>(&banner->object()));
}

}  // namespace ranking
