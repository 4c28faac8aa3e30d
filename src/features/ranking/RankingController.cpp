// "RankingOverview": a card with the leader of each board, under the news of the boards.
#include <stdexcept>

#include "data/contests/rankings.h"
#include "features/ranking/Board.h"
#include "framework/Util.h"
#include "net/api.h"
#include "ui/badges/RedNodeController.h"

namespace ranking {
namespace {

// The leader of one board, filled from an entry of topInfo. The type decides which of the fields
// value() reads: the guild's name, the wave or the stage. For the remaining types it returns an
// empty text.
struct RankingEnterCell_VO : Object {
  std::string name, gname;
  int type = 1, avatar = 1, cid = 0, wave = 0, timeMin = 0;
  int typeEl = 0;  // for byEndless: the mode of the record

  std::string value() const {
    if (type == byGuildBoss) return say("Name/marked", gname);
    if (type == byEndless) return say(typeEl == 2 ? "Ranking/barrowWave" : typeEl == 3 ? "Ranking/trollWave" : "Ranking/goblinWave", wave);
    return type == byStages ? say("Ranking/stage", cid) : "";
  }
};

// The card of one board. Its type ties it to the leader's entry, the red dot, the title and the
// board that a tap opens; null data means that nobody leads yet.
class RankingEnterCell : public Component {
 public:
  int type = byPower;
  Ref<SceneObject> objNoHead;
  Ref<Image> tranIcon;
  Ref<Text> txtTitle, txtName, txtValue;
  Callback<int> onEnter;

  void SetData(const Ref<RankingEnterCell_VO>& leader) {
    data = leader;
    show(objNoHead, !data);
    setGrey(object().box, !data);  // a tap says why
    redDot(this, "root/ranking/ranking_type_" + text(type));
    setPicture(tranIcon, data ? headInRanking(data->avatar) : "");
    // The titles are numbered by type: type 3 reads text 80203.
    setText(txtTitle, say(TextId(80200 + type)));
    setName(txtName, data ? data->name : say("Ranking/vacant"));
    setName(txtValue, data ? data->value() : "");
  }
  void OnClickEnter() {
    if (data) onEnter(type);
    else tip()->ViewSys(say("Ranking/nobodyYet"));
  }

 private:
  Ref<RankingEnterCell_VO> data;
};

// Opening resets the cards and asks for the leaders and the news in one request. SetNote keeps the
// news by board, both for the banner and for the list that a card opens.
class RankingController : public UIViewController<> {
 public:
  std::vector<Ref<RankingEnterCell>> cells;

  void OnBeforeShow() override {
    for (const Ref<RankingEnterCell>& cell : cells) {
      cell->onEnter = {this, &RankingController::enter};
      // Cards start out vacant, and SetCells touches only those with an entry in the reply, so a
      // board without a leader stays vacant.
      cell->SetData(nullptr);
    }
    renew();
  }
  void renew() override {
    api(this, "Ranking.open", Json::members({}), [this](const Json& reply) {
      SetNote(reply["user_ranking_note"]);
      SetCells(reply["topInfo"]);
    });
  }
  void OnBeforeHide() override {
    // Without this, an OnNote still waiting out its half second could bring the banner back after
    // hideNotes.
    cancelAll();
    hideNotes();
  }

 private:
  struct Note {
    int type;
    std::string words;
  };
  void SetNote(const Json& entries) {
    // The old words are kept so that they can be compared with the new ones below: a renewal that
    // brings the same news doesn't start the banner again.
    const std::vector<std::string> running = GetNoteList(-1);
    listNote.clear();
    for (const Json& entry : entries.items()) {
      const Ref<Base_ranking_note> row = Base_ranking_note::table.find(as<int>(entry["nid"]));
      try {
        // msg is a text that itself holds a JSON list, hence the second parse. Its items are the
        // words that GetInfo puts into the note. The try stands inside the loop, so one bad entry
        // doesn't cost the others.
        std::vector<std::string> told = listOf<std::string>(Json::parse(entry["msg"].text()));
        for (std::string& each : told) each = plainName(each);
        // An entry whose nid isn't in the table is left out.
        if (row) listNote.push_back({row->type, row->GetInfo(told)});
      } catch (const std::invalid_argument&) {  // skips an unreadable note
      }
    }
    if (GetNoteList(-1) != running) after(.5, &RankingController::OnNote);
  }
  void SetCells(const Json& leaders) {
    for (const Json& each : leaders.items()) {
      const Ref<RankingEnterCell_VO> leader = makeFrom<RankingEnterCell_VO>(each);
      // Leaders are matched by type, not by position, so the order of topInfo and of the cards may
      // differ.
      for (const Ref<RankingEnterCell>& cell : cells)
        if (cell->type == leader->type) cell->SetData(leader);
    }
  }
  std::vector<std::string> GetNoteList(int type) const {  // -1: all
    std::vector<std::string> notes;
    for (const Note& note : listNote)
      if (type == -1 || note.type == type) notes.push_back(note.words);
    return notes;
  }
  void OnNote() { showNotes(GetNoteList(-1), *this); }
  // Hands the list screen its board and only that board's notes, so it needn't ask for the news
  // again.
  void enter(int type) {
    const Ref<RankingEnterList_VO> board = make<RankingEnterList_VO>();
    board->type = type;
    board->listnote = GetNoteList(type);
    OpenUI("RankingEnterList", {.data = board});
  }
  std::vector<Note> listNote;
};

DESCRIBE("zelq.ui.ranking.RankingEnterCell_VO", RankingEnterCell_VO, void, name, type, avatar, cid, wave, timeMin, typeEl, gname);
DESCRIBE("zelq.ui.ranking.RankingEnterCell", RankingEnterCell, void, type, objNoHead, tranIcon, txtTitle, txtName, txtValue, OnClickEnter);
DESCRIBE("zelq.ui.ranking.RankingController", RankingController, ViewController, cells);

}  // namespace
}  // namespace ranking
