/*
 * Checks the game's own data records without a server: JSON such as a server sends is put into
 * constants, missions, mails and social records, and their fields and methods are compared with
 * what should come out. Where a record looks something up, the case creates the table with SQL
 * first. Ports, configuration and error log are shared by the whole program, so cases put their
 * own in place before they check.
 */
#include <doctest/doctest.h>

#include "data/Base_init.h"
#include "data/GameConfig.h"
#include "data/database.h"
#include "data/mail.h"
#include "data/missions.h"
#include "data/player/UserPort.h"
#include "data/social.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "tests/tables.h"

TEST_CASE("only the constants that the server sends are changed") {
  // There is no port to unbind if no earlier test has made one.
  if (port<Base_init>()) port<Base_init>()->RemoveDataBind();  // the game never has two
  DataPort::New("Base_init");
  openTables("{}");
  const Ref<Base_init> rows = port<Base_init>();
  CHECK(rows->showDebug == 3);
  CHECK(rows->maxCopyId == 40);
  CHECK_FALSE(rows->GetBindIntValue("clauseOpen"));
  // Sends numbers both as numbers and as text, since either may come. The text in netGameConfig is
  // JSON of its own and has to be parsed a second time.
  rows->Init(Json::parse(R"({"pokeLove": 5, "pokeSpar": "spar:7", "pokeSpar10": "spar:60", "guild_leader_leave": "6",
    "cacheUIDestroy": 0, "cacheUINum": "9", "first_box": "12,,15", "maxUserLv": "95", "clauseOpen": "1", "clause": "yes",
    "skill_awake_back": "0.5,0.25", "netGameConfig": "{\"1v1_OfflineMode\":\"1\",\"offlineModeWaiteTime\":\"3,9\"}"})"));
  // A bare number gets its kind added, so 5 becomes love:5, while spar:7 already names its kind
  // and stays as it is.
  CHECK(rows->pokeLove == "love:5");
  CHECK(rows->pokeSpar == "spar:7");
  CHECK(rows->pokeSparTen == "spar:60");
  CHECK(rows->recallTime == 6);
  CHECK(rows->cacheUIDestroy == 0);
  // The empty entry between the two commas of "12,,15" is dropped.
  CHECK(rows->first_box == std::vector<std::string>{"12", "15"});
  // The list is counted from 0, and a float holds 0.25 exactly, so == is fine here.
  CHECK(rows->GetSkillAwakeBack(1) == 0.25f);
  CHECK(GameConfig::PET_LV_MAX == 95);
  CHECK(GlobalData::I()->netGamePVP1v1_OfflineMode);
  CHECK(GlobalData::I()->offlineModeWaiteTime == std::vector<int>{3, 9});
  CHECK(DataBindManager::GetBindIntValue(DataSources::BaseInit, "clauseOpen") == 1);
  // "yes" is no number, so it can't be read as one, unlike the "1" of clauseOpen.
  CHECK_FALSE(rows->GetBindIntValue("clause"));
  rows->Init({{"blackNum", "30"}});
  CHECK(rows->blackNum == 30);
  // The second message doesn't name this constant, so the 6 from the first one stays.
  CHECK(rows->recallTime == 6);
  // This one and the next aren't kept. Without them in the message, cacheUINum goes from the 9
  // sent before to 0, and cacheUIDestroy from 0 back to 1.
  CHECK(rows->cacheUINum == 0);
  CHECK(rows->cacheUIDestroy == 1);
  DataPort::New("UserPort");
  port<UserPort>()->Load({{"uid", 1}, {"spar", 100}, {"gold", 5}});
  // Having exactly the price is enough: 100 of 100 spar will do, but 5 gold don't pay 6.
  CHECK(rows->Ample("spar:100"));
  CHECK_FALSE(rows->Ample("gold:6"));
  CHECK_FALSE(rows->Ample("item:1"));
}

TEST_CASE("a mission knows its count, and the speakers of its talk") {
  Base_mission mission;
  fill(mission, {{"c_num", 3}});
  CHECK(mission.C_Num() == 3);
  Base_mission other;
  fill(other, {{"c_num", 3}, {"property", "{\"num\": \"5\"}"}});
  // The num within property goes before c_num, even as text.
  CHECK(other.C_Num() == 5);

  // Of the four pieces between the bars, the empty one and the one without a speaker in braces are
  // left out. The part before # gives the face, and {user} is replaced by the name.
  const std::vector<TalkLine> lines = talkLines("a3#{npc}Welcome, {user}!||{me1}Well met.|nobody speaks", "Wat");
  // REQUIRE ends the case here, as the lines below would otherwise read past the end of the list.
  REQUIRE(lines.size() == 2);
  CHECK(lines[0].face == "_3");
  CHECK(lines[0].speaker == "npc");
  CHECK(lines[0].text == "Welcome, Wat!");
  CHECK(lines[1].face == "");
  CHECK(lines[1].speaker == "me1");

  openConfiguration("");
  configuration().rows("CREATE TABLE base_mission (id INTEGER, name TEXT, isturnnpc INTEGER)");
  const Ref<User_mission> mine = makeFrom<User_mission>({{"id", 1}, {"mid", "7"}, {"isReceive", true}});
  // The mission's row doesn't exist yet, and the answer is false rather than a failure. The same
  // object finds the row once it is inserted, so a miss must not be remembered.
  CHECK_FALSE(mine->isTurnNpc());
  configuration().rows("INSERT INTO base_mission VALUES (7, 'Bread', 1)");
  CHECK(mine->BaseMission()->name == "Bread");
  CHECK(mine->isTurnNpc());
  openConfiguration("");
}

TEST_CASE("mails of one kind take their texts from the template") {
  const Ref<Base_mail> news = makeFrom<Base_mail>({{"id", "5"}, {"title", "News"}, {"prizes", "i_5:1"}, {"endtime", 900}});
  const Ref<User_mail> mail = makeFrom<User_mail>(
      {{"id", 1}, {"mid", 5}, {"title", "Own"}, {"content", "own"}, {"expirationTime", 100}, {"status", User_mail::Read}});
  CHECK(mail->endtime == 100);
  // Without a template the mail keeps its own words.
  mail->take(nullptr);
  CHECK(mail->title == "Own");
  mail->take(news);
  CHECK(mail->title == "News");
  // The template has no content, and the mail's own is emptied all the same: the texts are taken
  // as a set and not mixed. The status remains the mail's.
  CHECK(mail->content == "");
  CHECK(mail->endtime == 900);
  CHECK(mail->status == User_mail::Read);
}

TEST_CASE("social records are replaced as a whole or in part, and only whole ids count") {
  user_social social;
  social.setData({{"fids", "5,112"}, {"fchat", "112,5"}, {"send_action", "3"}});
  social.setData({{"sendids", "5"}});
  CHECK(social.fids == "5,112");
  CHECK(social.send_action == 3);
  // A message without fchat empties it, while fids and send_action outlast such a message.
  CHECK(social.fchat == "");
  struct Case {
    const char *ids, *id;
    bool has;
    const char* rest;
  };
  // An id ends at a comma or an underscore, so 12 isn't found within 112 or 121. Separators stay
  // when an id is taken out: "112,12,5" becomes "112,,5". An empty id is in no list.
  for (const Case& each : {Case{"112,5", "12", false, "112,5"},
                           {"112,12,5", "12", true, "112,,5"},
                           {"12", "12", true, ""},
                           {"", "12", false, ""},
                           {"5_12,121", "12", true, "5_,121"},
                           {"1", "", false, "1"}}) {
    CHECK(hasId(each.ids, each.id) == each.has);
    CHECK(withoutId(each.ids, each.id) == each.rest);
  }
  // The empty first place of the formation is skipped.
  CHECK(makeFrom<User_social_action_apply>({{"formation", ",1001,1002"}})->iconId() == 1001);

  openConfiguration("");
  configuration().rows("CREATE TABLE base_dress (id INTEGER, head TEXT)");
  configuration().rows("INSERT INTO base_dress VALUES (8, '1008')");
  CHECK(makeFrom<User_social_black>({{"dressid", "8"}, {"fight", "12"}})->dressid == 1008);
  // There is no row for dress 9, and the result is 0.
  CHECK(makeFrom<User_social_black>({{"dressid", 9}})->dressid == 0);
  openConfiguration("");
  // Throws away what this case has logged, so that it isn't counted by a later test that compares
  // the errors.
  takeErrors();
}
