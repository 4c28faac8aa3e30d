/*
 * Loads JSON records into the data ports and checks the state, events and tips that come out of
 * them. Each case starts from the Account fixture, which opens a small set of tables, makes new
 * ports and loads one player's record. Listeners and replaced hooks append to one shared string,
 * and heard() returns it and empties it, so a check sees what happened since the last one and in
 * which order. When a case ends, the fixture requires that no error is left in the log, so a case
 * that provokes errors has to take them itself.
 */
#include <doctest/doctest.h>

#include "data/OpenFunc.h"
#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "framework/DataPort.h"
#include "net/SocketController.h"
#include "services/Singleton.h"
#include "tests/kept.h"
#include "tests/tables.h"

static std::string told;  // events, in order
// The exchange leaves told empty, so each check covers only the events after the previous one.
static std::string heard() { return std::exchange(told, {}); }

struct Account {
  // Cases replace these hooks with their own lambdas and don't put them back themselves; that is
  // left to this member.
  const Kept kept{showTip, playPlot, weakSteps, copyStage, stageOpenTip};
  Account() {
    // Some rows are odd on purpose. Missions 30 and 31 name each other as predecessor, so a walk
    // back along pre_mission meets a circle. Function 1 needs mission 99, which has no row, and
    // the property of item 7 is the text NULL. The functions are listed out of order.
    openTables(R"({
      "base_avatar": [{"id": 3, "pid": 1101, "level": 2}, {"id": 4, "pid": 1101, "level": 9}],
      "base_pet": [{"id": 1101, "isShow": 1, "urlPic": "young,old"}],
      "base_plot": [{"id": 8, "name": "plot/a/Plot_a"}],
      "base_mission": [{"id": 20, "name": "Fields", "c_id": 2, "pre_mission": 19}, {"id": 19, "c_id": 1, "property": {"cid": 5}},
                       {"id": 30, "name": "Ring", "pre_mission": 31}, {"id": 31, "pre_mission": 30}],
      "base_item": [{"id": 1, "type": 0, "codeType": "gold", "code": "gold"},
                    {"id": 5, "type": 6, "use": 1, "price": "gold:3", "property": {"exp": 200, "type": 0, "multiple": "1.5"}},
                    {"id": 6, "type": 13, "property": {"skillid": "77"}}, {"id": 7, "type": 1, "property": "NULL"}],
      "base_openfunc": [{"id": 4, "typeID": 41, "openType": 1, "lv": 40, "teachstep": 7, "sort": 2, "tip": 1, "weakTip": 1},
                        {"id": 2, "typeID": 22, "openType": 2, "mid": 20, "lv": 10},
                        {"id": 1, "typeID": 11, "openType": 3, "mid": 99, "lv": 10, "teachstep": 7, "sort": 1, "weakTip": 1},
                        {"id": 3, "typeID": 33, "openType": 4, "mid": 5, "viewName": "Arena"}],
      "base_gem": [{"id": 201}],
      "base_equip": [{"id": 31, "type": 1, "quality": 5, "grade": 3, "star_type": 1, "star": "3/2", "need": 10}],
      "base_equip_exp": [{"lv": 1, "type": 1, "exp": 100}, {"lv": 2, "type": 1, "exp": 200}, {"lv": 3, "type": 1, "exp": 400}, {"lv": 1, "type": 2, "exp": 7}],
      "base_equip_lv": [{"quality": 5, "slot": 2, "grow": 3}],
      "base_equip_refine": [{"quality": 5, "rank": 2, "exp": 80, "coe": "0.1|0.2|0.3|0.4|0.5"}],
      "base_gem_hole": [{"hole": 0, "open_lv": 1}, {"hole": 1, "open_lv": 30}, {"hole": 2, "open_lv": 50}]
    })");
    // New ports keep the state of one case out of the next.
    for (const char* name : {"UserPort", "PetPort", "EquipPort", "Port_gem", "ItemPort", "DressPort", "Port_Formation", "Port_phalanx"})
      DataPort::New(name);
    loop.destroyEnded();
    // Later cases count on these values as the old ones: level 30 opens two gem holes, gold 100
    // pays for items, and avatar 3 is the portrait before the change.
    load(R"({"uid": 7, "lv": 30, "avatar": 3, "gold": 100, "vip": 2, "chip": 1, "reds": "0,1"})");
    user = port<UserPort>()->GetUser();
    // Drops whatever an earlier case left in the shared string.
    heard();
  }
  // An unexpected error fails the case even if all its own checks passed.
  ~Account() { CHECK(join(takeErrors(), "; ") == ""); }
  static void load(const char* json) { port<UserPort>()->Load(Json::parse(json)); }
  // Fetched once and read after later loads, which works because a load updates the same User
  // object.
  Ref<User> user;
};

TEST_CASE_FIXTURE(Account, "changes of the player's record are reported in a fixed order") {
  // The gold is printed at the moment of the event, which shows whether the level is reported
  // before the gold is stored.
  user->OnLvChange.add(forever(), [&] { told += "lv" + text(user->gold) + " "; });
  user->OnSparChange.add(forever(), [&] { told += "spar "; });
  user->OnRedNew.add(forever(), [](const std::vector<int>& reds) { told += "reds" + text(reds.size()) + " "; });
  user->onPlvNew.add(forever(), [](const std::string& plv) { told += "plv" + plv + " "; });
  user->OnActionGetNew.add(forever(), [](const std::string& got, int at) { told += "action" + got + text(at) + " "; });
  user->OnDataChange.add(forever(), [](const std::vector<std::string>& keys) { told += "[" + join(keys) + "]"; });
  struct Case {
    const char* json;
    const char* told;
  };
  // The cases run one after another on the same record. Values equal to the old ones report
  // nothing, as in the first. In the second, gold goes from 100 to 200, but the level event still
  // sees 100. The keys then come in the port's own order, not that of the JSON, and vip is listed
  // although it is still 2. Both line-ups of the fifth case are reported as "formation". The type
  // Case is written only once, since the other braces take it from the first.
  for (const auto& [json, expected] :
       {Case{R"({"lv": 30, "reds": "0,1", "totalCharge": 0})", ""},
        {R"({"chip": "5", "vip": 2, "gold": 200, "lv": 31})", "lv100 [gold,vip,chip]"},  // lv changes before gold
        {R"({"reds": "1,1,1", "spar": 0, "plv": "1:2"})", "spar reds3 plv1:2 "},
        {R"({"spar": "900", "actGet": "x", "actGetTime": 4, "exitTime": 3})", "spar actionx4 "},
        {R"({"adventureFormation": "2#1101,0,0,0", "heavenboxFormation": "1101,0,0|7"})", "[formation,formation]"},
        {R"({"towerFormation": "1", "getFirst": 1})", "[towerFormation,getFirst]"}}) {
    load(json);
    CHECK(heard() == expected);
  }
  CHECK(user->spar == 0);
  CHECK(port<PetPort>()->UpdateKeyWord.contains("sciencePerson"));
}

TEST_CASE_FIXTURE(Account, "line-ups come with their phalanx and their helpers") {
  // Pointers to members let one table check a different pair of fields in each row.
  struct Case {
    const char* json;
    std::string User::*line;
    const char* heroes;
    std::string User::*beside;
    const char* other;
  };
  // The number before # is the phalanx, and the part after | holds the helpers. The third case
  // follows one that set the helpers to 1020,0, so it also shows that a line-up without helpers
  // clears the old ones. Short or empty line-ups are filled with zeros to five slots and get
  // phalanx 1. towerFormation isn't split: "3#1" stays as it is.
  for (const auto& [json, line, heroes, beside, other] :
       {Case{R"({"adventureFormation": "2#1101,0"})", &User::adventureFormation, "1101,0", &User::phid_adventureFormation, "2"},
        {R"({"adventureFormation": "1101,0|1020,0"})", &User::adventureFormation, "1101,0", &User::adventureFormation_AID, "1020,0"},
        {R"({"adventureFormation": "1101,0"})", &User::adventureFormation, "1101,0", &User::adventureFormation_AID, "0,0"},
        {R"({"heavenboxFormation": "1101,0,0"})", &User::heavenboxformation, "1101,0,0,0,0", &User::phid_heavenboxformation, "1"},
        {R"({"mazeFormation": ""})", &User::mazeFormation, "0,0,0,0,0", &User::phid_mazeFormation, "1"},
        {R"({"towerFormation": "3#1"})", &User::towerFormation, "3#1", &User::phid_towerFormation, ""}}) {
    load(json);
    CHECK((*user).*line == heroes);
    CHECK((*user).*beside == other);
  }
}

TEST_CASE_FIXTURE(Account, "a damaged value costs no other value") {
  // An object for exp and a fraction for honor are refused with one error each, while the level is
  // accepted as text.
  load(R"({"exp": {"a": 1}, "lv": "33", "honor": 12.5, "food": 8})");
  // Taking the errors also empties the log, which the fixture checks at the end.
  CHECK(takeErrors().size() == 2);
  CHECK(user->lv == 33);
  CHECK(user->food == 8);
}

TEST_CASE_FIXTURE(Account, "the head picture follows the player") {
  const Ref<UserPort> service = port<UserPort>();
  // Avatar 3 has level 2, which picks the second of the two pictures in "young,old".
  CHECK(service->GetHeadIcon_Sprite(3) == "icon/head/old");
  // onValueChanged and OnValueChanged are two events that differ only in the first letter. The
  // first is raised before the second, and the portrait's event comes last, only when the avatar
  // changed.
  service->onValueChanged.add(forever(), [] { told += "changed "; });
  service->OnValueChanged.add(forever(), [] { told += "loaded "; });
  service->onValueChangedHead.add(forever(), [](const Ref<Base_avatar>& head) { told += head ? "head" + text(head->id) : "none"; });
  load(R"({"avatar": 4})");
  CHECK(heard() == "changed loaded head4");
  load(R"({"lv": 31})");
  CHECK(heard() == "changed loaded ");
}

TEST_CASE_FIXTURE(Account, "a player banned from the chat is told for how long") {
  showTip = [](const std::string&) { told += "tip"; };
  Singleton::curServerTime(1000);
  struct Case {
    int64_t until;
    bool banned;
    const char* told;
  };
  // The clock stands at 1000. A ban until 900 is over and one until 5000 still holds; 0 means no
  // ban, and -1 is a ban whatever the time. The tip is given only to a banned player.
  for (const auto& [until, banned, tip] : {Case{0, false, ""}, {-1, true, "tip"}, {900, false, ""}, {5000, true, "tip"}}) {
    port<UserPort>()->SetJinYanData({{"timeEndJY", text(until)}});
    CHECK(port<UserPort>()->IsNoSpeak("world") == banned);
    CHECK(heard() == tip);
  }
}

TEST_CASE_FIXTURE(Account, "functions open along the main mission line") {
  showTip = [](const std::string&) { told += "tip "; };
  // The comma notes the call and then returns an empty Json, so the general tip must follow when
  // the stage can't be described.
  copyStage = [](int cid) { return told += "stage" + text(cid) + " ", Json(); };
  struct Case {
    const char* line;
    int opentype, mid;
    bool open;
    const char* told;
  };
  // The line gives a state and a mission. For opentype 2 or 3, mission 20 must be done: "1|20" or
  // the later "0|21" will do, but "0|20" won't. For opentype 1 it is enough to have reached it.
  // "stage5" comes from mission 19, the predecessor of 20, whose property names stage 5. Mission
  // 99 has no row, and mission 30 lies on the circle; both stay closed with a plain tip, and the
  // search ends.
  for (const auto& [line, opentype, mid, open, expected] : {Case{"0|21", 2, 20, true, ""},
                                                            {"1|20", 2, 20, true, ""},
                                                            {"0|20", 2, 20, false, "tip "},
                                                            {"0|20", 3, 20, false, "stage5 tip "},
                                                            {"1|20", 3, 20, true, ""},
                                                            {"0|20", 1, 20, true, ""},
                                                            {"0|19", 2, 20, false, "stage5 tip "},
                                                            {"", 2, 99, false, "tip "},
                                                            {"", 3, 30, false, "tip "}}) {
    user->mid = {line};
    CAPTURE(line);
    CHECK(port<UserPort>()->IsMissionOpenFun(opentype, mid, true) == open);
    CHECK(heard() == expected);
    // Asked without tips, the answer must be the same and nothing may be said.
    CHECK(port<UserPort>()->IsMissionOpenFun(opentype, mid, false) == open);
    CHECK(heard() == "");
  }
  // Mission 20 is the second entry, so HasMid() has to look beyond the first.
  user->mid = {"1|5", "0|20"};
  CHECK(port<UserPort>()->HasMid(2, 20));
  CHECK(!port<UserPort>()->HasMid(3, 20));
}

TEST_CASE_FIXTURE(Account, "a story plays once in a player's life") {
  playPlot = [](const Ref<Object>&, const std::string& id, Callback<>) { return told += id + " ", true; };
  const auto play = [&] { port<UserPort>()->CheckPlayPlot(nullptr, "plot/a/Plot_a", {forever(), [] { told += "done"; }}); };
  play();
  CHECK(heard() == "plot/a/Plot_a ");
  // The record keeps numbers while the caller gives a path. Row 8 of base_plot links them, so the
  // story counts as seen and the callback runs at once.
  load(R"({"plotid": "3,8"})");
  play();
  CHECK(heard() == "done");
}

TEST_CASE_FIXTURE(Account, "guides continue where they stopped") {
  // Guide 9 has four steps and every other guide ten, which decides the last result below.
  weakSteps = [](int id) { return id == 9 ? 4 : 10; };
  load(R"({"weakID": "0:3,12:2,15"})");
  // A weakID of -1 leaves the saved guides alone. Of these, guide 0 and guide 15, which has no
  // step, are dropped when the text is written, and 12:2 remains.
  load(R"({"weakID": -1})");
  CHECK(port<UserPort>()->WeakTipToString("-1", -1) == "12:2");
  // Both guides are given step 3. Guide 15 keeps it, while for guide 9 it becomes 4, its full
  // number of steps.
  CHECK(port<UserPort>()->WeakTipToString("15,9", 3) == "12:2,15:3,9:4");
}

TEST_CASE_FIXTURE(Account, "a function says when it opens, and one that the server decides isn't announced") {
  addTerms("zh-CN", {{"Open/atLevel", "level {0}"},
                     {"Open/withMission", "mission at {0}"},
                     {"Open/whenTaken", "take {0}"},
                     {"Open/whenFinished", "finish {0}"}});
  setTermLanguage("zh-CN");
  stageOpenTip = [](int cid, bool isName) { return (isName ? "win " : "pass ") + text(cid); };
  // OpenFunc isn't among the ports that the fixture makes, so it is made here.
  DataPort::New("OpenFunc");
  struct Case {
    int type;
    const char* town;
    const char* words;
  };
  // Function 11 needs a mission without a row and so has nothing to say. Function 22 has level 10
  // and mission 20, hence "take 10Fields". Function 33 depends on stage 5, where the main tip asks
  // the hook without the name and gets "pass". Function 41 needs only level 40.
  for (const auto& [type, town, words] :
       {Case{11, "", ""}, {22, "mission at 10", "take 10Fields"}, {33, "pass 5", "win 5"}, {41, "level 40", "level 40"}}) {
    CHECK(OpenFunc::GetBaseListTypeID(type)->OpenInfoTipMain() == town);
    CHECK(OpenFunc::GetBaseListTypeID(type)->OpenInfoTip() == words);
  }
  // Row 1 is third in the table but comes first here, so the list isn't in the order of the rows.
  CHECK(OpenFunc::baseList.all()[0]->id == 1);
  // Functions 11 and 41 share teachstep 7, and both have a weak tip. Once the server has decided
  // about 41, it loses its tip and drops out of this list.
  CHECK(UserPort::WeakTipByTeachstep(7) == "11,41");
  port<OpenFunc>()->SetServerOpenFunc({{"41", 1}});
  CHECK(OpenFunc::GetBaseListTypeID(41)->tip() == 0);
  CHECK(UserPort::WeakTipByTeachstep(7) == "11");
  // An empty answer takes the server's decision back, so it isn't left for later cases.
  port<OpenFunc>()->SetServerOpenFunc(Json::members({}));
}

TEST_CASE_FIXTURE(Account, "an account is one day old on the day it was made") {
  constexpr int evening = 1700000000 - 1700000000 % 86400 + 15 * 3600;  // 23:00 on the game's clock
  load(("{\"createtime\": " + text(evening) + "}").c_str());
  // Days are counted by midnights on the game's clock, not by spans of 24 hours. Two hours after
  // 23:00 is already day 2, 24 hours after is 23:00 of that same day, and 26 hours after is day 3.
  for (const auto& [hours, day] : {std::pair{0, 1}, {2, 2}, {24, 2}, {26, 3}}) {
    Singleton::curServerTime(evening + hours * 3600);
    CHECK(user->CreateDay() == day);
  }
}

// --- the bag, equipment and line-ups

TEST_CASE_FIXTURE(Account, "the bag reports which items are new, more or gone") {
  DataPort::isFirstLogin = true;
  const Ref<ItemPort> bag = port<ItemPort>();
  bag->OnItemValueChanged.add(forever(), [](const Ref<Base_item>& row, const Ref<User_item>& now) {
    told += text(row->id) + (now ? "+" + text(now->num) : "-") + " ";
  });
  // Item 999 has no row in the table and item 6 comes with 0 pieces, so neither is stored or
  // reported.
  bag->Load(Json::parse(R"([{"iid": 5, "num": 3}, {"iid": 7, "num": 2}, {"iid": 999, "num": 1}, {"iid": 6, "num": 0}])"));
  CHECK(heard() == "5+3 7+2 ");
  const Ref<User_item> stack = bag->GetUserBag(5);
  bag->Load(Json::parse(R"([{"iid": 5, "num": 10}, {"iid": 7, "num": 0}])"));
  CHECK(heard() == "5+7 7- ");  // a usable item reports what was gained
  // The stack was fetched before the second load, so a caller's reference follows the change from
  // 3 to 10. The event showed 7, the difference, without altering the stack itself.
  CHECK(stack->num == 10);
  CHECK(bag->_Items.size() == 1);
  CHECK(!bag->GetUserBag(7));
  // Gold isn't among the stored items, of which only one is left; its number comes from the
  // player's record.
  CHECK(bag->GetUserBag(1)->num == 100);  // gold
  CHECK(ItemPort::GetCoinByCode("gold") == 100);
  // Every part of the list must be covered: ten pieces of item 5 are there, but eleven are not,
  // although the gold would do.
  CHECK((ItemPort::Holds("gold:100,i_5:10") && !ItemPort::Holds("gold:100,i_5:11")));
  CHECK(ItemPort::GetCoinByCode("cristal") == 0);
  CHECK(stack->EquipStrengthenExp() == 200);
  CHECK(stack->sellValue() == "i_5");
  CHECK(User_item(6, 1).AwakeSkillID() == 77);
  // A property that reads NULL must not break the item; the part type is then -1.
  CHECK(User_item(7, 1).EquipStrengthenPartType() == -1);
}

TEST_CASE_FIXTURE(Account, "equipment knows its holes, experience and worth") {
  port<EquipPort>()->Load(Json::parse(R"({"id": 1, "eid": 31, "lv": 3, "exp": 5, "rank": 2, "energy": 60,
    "gem": "1,1,1,0,201", "growth": "2,120,0|-1,0,0|4,80,1|5,1,1"})"));
  const Ref<User_equip> equip = port<EquipPort>()->GeUserEquipByID(1);
  // The limit is compared with the player's level of 30, not with the equipment's level of 3:
  // holes at 1 and 30 are open.
  CHECK(equip->GemOpenNum() == 2);  // the third hole needs level 50
  CHECK(equip->HasEmptySlot());
  CHECK(equip->Gems().empty());
  // Level 3 has used up the rows for levels 1 and 2 of its own type, 100 and 200, and the 5
  // already gained are added.
  CHECK(equip->TotalExp() == 305);
  // An energy of 60 out of the 80 in the row of rank 2 is three quarters, which picks the fourth
  // of the five coefficients.
  CHECK(equip->RankCoefficient() == 0.4f);
  CHECK(equip->SortOrder() == 106403);
  CHECK(equip->DicUserEquipGrow().size() == 2);
  CHECK(equip->BaseEquip()->getStarBigSort() == std::array{3, 2});
  // The item's 200 experience is multiplied by 1.5, because the item's type matches this
  // equipment.
  CHECK(EquipPort::GetStrengthenExpByUserEquip(*equip, User_item(5, 1)) == 300);
  port<EquipPort>()->Load(Json::parse(R"([{"id": 1, "eid": 31, "lv": 2, "gem": "0,,201"}, {"id": 2, "eid": 4, "lv": 1}])"));
  // The second record has no exp, so the 5 from before stays and is added to the 100 of level 1.
  // The same object was updated. Equipment 2 is left out, as eid 4 has no row.
  CHECK(equip->TotalExp() == 105);
  CHECK(equip->Gems().at(1)->gid == 201);
  CHECK(port<EquipPort>()->GetAllUserEquip().size() == 1);
}

TEST_CASE_FIXTURE(Account, "gems and fragments are counted") {
  port<Port_gem>()->onValueChanged.add(forever(), [](const Ref<User_gem>& stack) { told += stack ? text(stack->num) : "-"; });
  port<Port_gem>()->Load(Json::parse(R"([{"gid": 201, "num": 2}, {"gid": 9, "num": 1}, {"gid": 201, "num": 5}, {"gid": 201, "num": 0}])"));
  // A new stack is reported as null, a changed one as the stack, and one that runs out as null
  // again, which gives "-5-". Gem 9 has no row and reports nothing.
  CHECK(heard() == "-5-");
  port<EquipPort>()->LoadChip(Json::parse(R"([{"id": 1, "eid": 31, "num": 10}, {"id": 2, "eid": 99, "num": 10}])"));
  CHECK(port<EquipPort>()->GetEquipChipNum(31) == 10);
  // The fragments of equipment 99, which has no row, aren't kept.
  CHECK(port<EquipPort>()->_Equip_Chips.size() == 1);
}

TEST_CASE_FIXTURE(Account, "saved line-ups have all their slots") {
  const Ref<Port_Formation> lineups = port<Port_Formation>();
  lineups->Load(Json::parse(
      R"([{"id": 1, "type": 2, "pet_pos": "1101,1020", "part_pos": "", "ride_pos": "0", "used": 1}, {"id": 2, "type": 11, "used": 1}])"));
  const Ref<User_formation> lineup = lineups->GetFormationByType(-1);
  // The two heroes are filled with zeros to eight slots, and the empty part_pos to four.
  CHECK(lineup->pet_pos == "1101,1020,0,0,0,0,0,0");
  CHECK(lineup->part_pos == "0,0,0,0");
  CHECK(lineup->IsInFormation(1020));
  // A 0 marks an empty slot, so it never counts as a hero, although six slots hold it.
  CHECK(!lineup->IsInFormation(0));
  port<Port_phalanx>()->Load(Json::parse(R"([{"phid": 3}, {"id": 4, "phid": 5, "phalanx_formation": "1,2"}])"));
  CHECK(port<Port_phalanx>()->u_Phalanx->phid == 5);
}

// --- texts of stats

TEST_CASE_FIXTURE(Account, "bonuses apply to the kinds of units that they name") {
  // Each kind of unit accepts a single type number, so the results show which entries were meant
  // for it.
  struct Tower : IPropertyJson {
    bool IsTargetToProperty(int type) const override { return type == 20; }
  } tower;
  struct Hero : IPropertyJson {
    bool IsTargetToProperty(int type) const override { return type == 1; }
  } hero;
  const Ref<PropertyJson> row = make<PropertyJson>();
  // A suffix such as _20 names the kind of unit, and % marks a share. Buff 3 appears twice, once
  // with a number and once with a text as its id.
  row->property =
      R"({"hp":100,"pAtk%":0.1,"crit_20":0.05,"mAtk_1":7,"buffs":[{"id":3,"target":"1"},{"id":"3","target":"2,20"},{"id":4},{"id":0}]})";
  // Without a second unit, the plain entries and those for type 20 go to the tower. With the hero,
  // only entries that name type 1 count, so hp is 0 and mAtk is 7. The share for pAtk appears only
  // in GetPropertyPer().
  const Property own = row->GetProperty(&tower, nullptr), his = row->GetProperty(&tower, &hero);
  CHECK(own.hp == 100);
  CHECK(own.crit == 0.05f);
  CHECK(own.pAtk == 0);
  CHECK(his.hp == 0);
  CHECK(his.mAtk == 7);
  CHECK(row->GetPropertyPer(&tower, nullptr).pAtk == 0.1f);
  // The tower gets buff 3 through target 20 and buff 4, which names no target; the hero gets only
  // buff 3. Id 0 doesn't count as a buff.
  CHECK(row->GetBuff(&tower, nullptr).size() == 2);
  CHECK(row->GetBuff(&tower, &hero).size() == 1);
  // The two entries of buff 3 become one, with their targets joined.
  CHECK(row->DicBuffs()[0].listBuffTarget == std::vector{1, 2, 20});
  const Ref<PropertyJson> none = make<PropertyJson>();
  none->property = "0";
  CHECK(none->DicProperty().empty());
}

TEST_CASE_FIXTURE(Account, "stats are shown as rounded numbers and percentages") {
  Property p(R"({"hp":1250.5,"crit":0.1245,"pDef":0})", {.keepJson = true});
  // The names come in a fixed order rather than that of the JSON, where crit precedes pDef, and a
  // stat of 0 is kept.
  CHECK(join(p.GetProBuyEquipType()) == "hp,pDef,crit");
  const auto all = p.ToDictionaryS(true);
  // Shares are shown with one decimal: 0.1245 is 12.45 percent and becomes 12.5%. Whole numbers
  // are rounded too, so 1250.5 becomes 1251, while floorToFieldDictionary() cuts it to 1250.
  CHECK(all[2] == std::pair<std::string, std::string>("crit", "12.5%"));
  CHECK(p.ToDictionaryS(false)[0].second == "1251");
  CHECK(p.ToDictionaryS(false)[2].second == "12.5%");
  CHECK(p.ToFieldDictionary()[0].second == "1251");
  CHECK(p.floorToFieldDictionary()[0].second == "1250");
  // This text has no percentages: a crit of 0.25 is rounded like a plain number and gives 0.
  CHECK(Property(R"({"crit":0.25})").ToStringArrayValueOnly() == "0");
}
