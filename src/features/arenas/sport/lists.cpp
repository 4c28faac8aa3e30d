// The tournament's two lists: the player's last matches, and the best players of the season.
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "features/arenas/shared/DuelRow.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "ui/blocks/Standings.h"

namespace arenas {
namespace {

// The record's content is: won, avatar, name, level, points.
Duel matchOf(const Json& record) {
  // Only the first five fields are used. A shorter record is padded with empty ones, so the
  // indices 0 to 4 below stay in range: "1,3,Ann" becomes five fields, the last two empty.
  std::vector<std::string> fields = splitAll(record["content"].text(), ",");
  fields.resize(5);
  const auto number = [&](size_t index, int otherwise = 0) { return as<int>(Json(fields[index]), otherwise); };
  // The trend is read from the points and not from the result in field 0. A change of "12" gives
  // 1, while "-7" and "0" both give -1.
  return {.result = Duel::resultOf(number(0, -1)),
          .picture = headOf(number(1)),
          .name = fields[2],
          .detail = Port_LadderSuper::levelName(number(3)),
          .outcome = text(number(4)),
          .trend = number(4) > 0 ? 1 : -1,
          .time = Func::formationLastDay(as<int64_t>(record["time"]))};
}

class LadderSuperFightHistory : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  Ref<Text> text_nonRecord;

  void OnBeforeShow() override {
    setText(text_nonRecord, say("Arena/noFights"));
    show(tbView, false);
    // The text is set and the list hidden before the request goes out, so SetData only has to
    // switch them once the reply is there.
    Port_LadderSuper::ToApiOpenFightHistory({this, &LadderSuperFightHistory::SetData});
  }

 private:
  void SetData(const Json& reply) {
    // A null reply only changes the wording; the list stays hidden as OnBeforeShow left it.
    if (reply.isNull()) return setText(text_nonRecord, say("Popups/noRecords"));
    std::vector<Duel> matches;
    for (const Json& record : reply["record"].items()) matches.push_back(matchOf(record));
    // Exactly one of the two is visible from here on. A reply without records leaves the wording
    // from OnBeforeShow.
    show(text_nonRecord, matches.empty());
    show(tbView, !matches.empty());
    showList<DuelRow>(tbView, matches, GiveData(), true);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperFightHistory", LadderSuperFightHistory, ViewController, tbView, text_nonRecord);

class LadderSuperFightRank : public UIViewController<> {
 public:
  Ref<Standings> ranks;
  void renew() override { Port_LadderSuper::ToApiOpenFightRank({this, &LadderSuperFightRank::ServerCb}); }

 private:
  void ServerCb(const Json& reply) {
    std::vector<Standing> rows;
    // The rank isn't read from the entry but counted from its place: the first one finds no rows
    // yet and gets 0 + 1 = 1. The reply must therefore arrive in ranking order, and skipping an
    // entry here would shift all ranks after it.
    for (const Json& entry : reply["ranking"].items())
      rows.push_back({.rank = int(rows.size()) + 1,
                      .name = entry["name"].text(),
                      .detail = say("Ranking/lv") + entry["lv"].text(),
                      .picture = headInRanking(as<int>(entry["avatar"])),
                      .score = entry["point"].text(),
                      .caption = Port_LadderSuper::levelName(as<int>(entry["sslv"])),
                      .own = entry["uid"] == loadedPlayer()->uid});
    ranks->show(rows);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperFightRank", LadderSuperFightRank, ViewController, ranks);

}  // namespace
}  // namespace arenas
