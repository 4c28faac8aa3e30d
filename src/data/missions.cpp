/*
 * Registers the fields of missions and NPCs, finds the base row behind each of the player's
 * missions, and splits dialogue text into lines. The player's rows hold only a mid; the base row
 * is selected from its table at first use and then kept in the mission. Condition details are
 * parsed once in the same way.
 */
#include "data/missions.h"

DESCRIBE("base_mission", Base_mission, void, id, name, isMain, type, pre_mission, open_mission, lv, c_id, c_num, property, isturnnpc, jump,
         open, npc, talk, talkM, talkA, npcEnd, talkEnd, talkEndM, talkEndA, info, award_gold, award_exp, award, isShow, plot1, plot2,
         plot3);
DESCRIBE("base_mission_daily", Base_mission_daily, void, id, sort, name, c_id, lv, num, jump, award, isShow, info);
DESCRIBE("base_mission_drama", Base_mission_drama, void, id, name, type, premis, openmis, minlv, maxlv, claim, mtype, num, property, jump,
         npc, talk, talkM, talkA, npcEnd, talkEnd, talkEndM, talkEndA, info, award, subaward, ratio, isShow);
DESCRIBE("base_mission_lively", Base_mission_lively, void, id, sort, lively, award);
DESCRIBE("base_mission_typeinfo", Base_mission_typeinfo, void, c_id, info);
DESCRIBE("base_npc", Base_npc, void, id, name, scene, nid, talkBtnName, urlSwf, talkInfo, viewName, openType, openNeed, isshow, sound);
DESCRIBE("User_mission", User_mission, void, id, uid, mid, progress, status, isReceive);
DESCRIBE("User_mission_daily", User_mission_daily, void, id, uid, mid, progress, status);
DESCRIBE("User_mission_drama", User_mission_drama, void, id, uid, mid, type, progress, status, prizes, num, isShow, ET);
DESCRIBE("User_mission_box", User_mission_box, void, id, uid, status);
DESCRIBE("User_npc", User_npc, void, id, uid, nid, exp, isshow);
DESCRIBE("User_daily_mission", User_daily_mission, void, id, uid, mid, progress, status);

// The parsed document is kept, so a later change to property isn't seen. The reference lives as
// long as this row.
const Json& Base_mission::idictProperty() const {
  return data([&] { return columnDocument(property); });
}
// A "num" in property wins over the column: with {"num": 5} and c_num 1 the mission needs 5.
// Without it c_num counts.
int Base_mission::C_Num() const { return as<int>(idictProperty()["num"], c_num); }

template <class Row> static Ref<Row> missionRow(const char* table, int mid) {
  const List<Object> rows = selectRows(*Described<Row>::type, table, "id=" + text(mid), "");
  // The cast holds because the rows were built from Described<Row>::type; table must therefore
  // name the table that fits Row.
  return rows.empty() ? nullptr : static_cast<Row*>(rows.all[0].get());
}
Ref<Base_mission> User_mission::BaseMission() const {
  // found() keeps only a hit. A missing row gives null and is selected again at the next call, so
  // a row that turns up later is still picked up.
  return baseMission.found([&] { return missionRow<Base_mission>("base_mission", mid); });
}
// Once found, the row stays even if mid changes, because nothing here drops the memo.
Ref<Base_mission_daily> User_mission_daily::BaseMissionDaily() const {
  return baseMissionDaily.found([&] { return missionRow<Base_mission_daily>("base_mission_daily", mid); });
}
Ref<Base_mission_drama> User_mission_drama::BaseMissionDrama() const {
  return baseMissionDrama.found([&] { return missionRow<Base_mission_drama>("base_mission_drama", mid); });
}

// Lines are separated by '|'. One that doesn't start with a known speaker's tag, after its
// optional face, is left out of the result.
std::vector<TalkLine> talkLines(std::string_view talk, const std::string& player) {
  std::vector<TalkLine> lines;
  for (const std::string& line : split(talk, '|')) {
    const size_t mark = line.find('#');
    // A view into line, valid only during this turn of the loop; the text is copied before it is
    // stored. Without a '#' it covers the whole line and face stays empty.
    std::string_view said = line;
    TalkLine next;
    if (mark != std::string::npos) {
      said.remove_prefix(mark + 1);
      // Skips the first character and takes one, so "a3" becomes "_3".
      next.face = "_" + cut16(std::string_view(line).substr(0, mark), 1, 1);
    }
    // The tag includes the closing brace, so "{me1}" isn't mistaken for "{me}" and the order of
    // the speakers doesn't matter.
    for (const char* speaker : {"npc", "me", "me1", "me2", "me3"})
      if (const std::string tag = "{" + std::string(speaker) + "}"; said.starts_with(tag)) {
        next.speaker = speaker;
        next.text = replaced(std::string(said.substr(tag.size())), "{user}", player);
        lines.push_back(std::move(next));
        break;
      }
  }
  return lines;
}
