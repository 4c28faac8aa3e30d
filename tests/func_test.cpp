// Amounts, times, prices and award texts as the screens write them.
#include <doctest/doctest.h>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "services/Singleton.h"
#include "spare/ui/Func.h"
#include "tests/content.h"
#include "tests/zone.h"
#include "ui/cells/CommonCellData.h"
#include "ui/func/Func.h"

namespace {
// Checks the texts that screens build from numbers, times, prices and awards, and the cells that
// are made from award entries. Each case starts with fresh ports, into which the fixture loads one
// player with a leader and a worn sword; functions that compare a price with the player's stock or
// look at the leader's career read them from there. Most checks are pairs of input and expected
// text, with values chosen on both sides of a limit. An error that a case provokes must be taken
// by the case itself, or the fixture's destructor reports it.
struct Written {
  Written() {
    useContent();
    for (const char* name : {"UserPort", "PetPort", "EquipPort", "ItemPort", "DressPort", "Port_gem"}) DataPort::New(name);
    loop.destroyEnded();
    // Later cases count on these values: the gold is shown as 12.3×10K beside a price, and roleId
    // links the player to the hero and to the position of the sword.
    port<UserPort>()->Load({{"uid", 7}, {"lv", 40}, {"roleId", 3000}, {"gold", 123456}, {"haverole", "1001"}});
    port<PetPort>()->Load(Json::parse(R"([{"id": 1, "uid": 7, "pid": 3000, "lv": 40, "grow": 2}])"));
    port<PetPort>()->UpdateRolePet();
    port<EquipPort>()->Load(Json::parse(R"([{"id": 1, "uid": 7, "eid": 110102, "lv": 12, "position": 3000}])"));
    // Loading may log errors that aren't the subject of a case, so they are dropped here.
    takeErrors();
  }
  ~Written() { CHECK(join(takeErrors(), "; ") == ""); }
};
}  // namespace

TEST_CASE_FIXTURE(Written, "large amounts are shortened, and the cut form is never too high") {
  struct Case {
    double amount;
    std::string latin, chinese, cut;
  };
  // The columns differ in rounding. 99950 is 9.995 times 10K: the second form rounds it up to
  // 10.0, while the cut form stays at 9.9, so nobody seems to have more than they do. The cut form
  // also drops a final ".0". Amounts below 10K stay as they are in both, and negative ones in all
  // three.
  for (const auto& [amount, latin, chinese, cut] : {Case{999, "999", "999", "999"},
                                                    {1000, "1.00K", "1000", "1000"},
                                                    {12345, "12.35K", "1.2×10K", "1.2×10K"},
                                                    {99950, "99.95K", "10.0×10K", "9.9×10K"},
                                                    {20000, "20.00K", "2.0×10K", "2×10K"},
                                                    {1500000, "1.50M", "150.0×10K", "150×10K"},
                                                    {1999999, "2.00M", "200.0×10K", "199.9×10K"},
                                                    {150000000, "150.00M", "1.5×100M", "1.5×100M"},
                                                    {2e12, "2.00T", "20000.0×100M", "20000×100M"},
                                                    {-5000, "-5000", "-5000", "-5000"}}) {
    CHECK(Func::NumAddUint(amount) == latin);
    CHECK(Func::NumAddUint(amount, true) == chinese);
    CHECK(Func::NumAddUintComm(amount) == cut);
  }
  // 1.09995 is cut to 1.0 and not rounded to 1.1, and then loses its zero.
  CHECK(Func::NumAddUintComm(10999.5) == "1×10K");
  // A text that already has a separator is returned unchanged, even though two decimals are asked
  // for.
  CHECK(Func::NumbStr2String("1,234", 2) == "1,234");
  CHECK(Func::NumbStr2String("3.14159") == "3.14159");
  CHECK(Func::NumbStr2String("3.14159", 2) == "3.14");
  CHECK(Func::NumbStr2String("12", 1) == "12.0");
  CHECK(Func::NumbStr2String("abc", 2) == "NaN:abc");
  // The unreadable number is also logged, so the error has to be taken here.
  CHECK(join(takeErrors()) == "NaN:abc");
  CHECK(Func::GetLength("剑a?") == 5);
  // With fewer replacements than signs, the remaining signs stay.
  CHECK(Func::StringReplace("a#b#c", {"X"}) == "aXbc");
  CHECK(Func::StringReplace("a#b", {"X", "Y"}) == "aXbY");
  CHECK(Func::isMobile("13812345678"));
  CHECK_FALSE(Func::isMobile("12812345678"));
}

TEST_CASE_FIXTURE(Written, "durations are shown in suitable units") {
  struct Case {
    std::string format;
    int64_t time;
    std::string text;
  };
  // 3725 seconds are 1 h 2 min 5 s, or 62 min 5 s where the format has no hours. Hours go on past
  // 24 unless the format has days: 90061 is 25:01:01 or 1 d 01:01:01. The "about" form rounds
  // down, so 7300 seconds are 2 h.
  for (const auto& [format, time, text] : {Case{"h:m:s", 3725, "01:02:05"},
                                           {"h:m", 3725, "01:02"},
                                           {"xx:xx", 3725, "62:05"},
                                           {"xx", 3725, "3725"},
                                           {"h:m:s", 90061, "25:01:01"},
                                           {"d/h/m/s", 90061, "1 d 01:01:01"},
                                           {"", 86399, "23:59:59"},
                                           {"d/h/m/s", 86400, "1 d 00:00:00"},
                                           {"about", 59, "just now"},
                                           {"about", 60, "1 min ago"},
                                           {"about", 7300, "2 h ago"}})
    CHECK(Func::dateFormat(format, time, false, true) == text);
  // The third argument reduces anything longer than a day to its days, with the space after them.
  CHECK(Func::dateFormat("h:m:s", 90061, true) == "1 d ");
  CHECK(Func::dateFormatDay(59) == "59 s");
  // The two largest units are written, even if the second is zero.
  CHECK(Func::dateFormatDay(3600) == "1 h 0 min");
  CHECK(Func::dateFormatDay(90000) == "1 d 1 h");
  CHECK(Func::FormatTimeLeast(3725, "Opens in {0}.") == "Opens in 01:02:05.");
  // From a day on, days and hours replace the clock: 93600 is 86400 + 7200.
  CHECK(Func::FormatTimeLeast(93600) == "1 d 2 h");
  CHECK(Func::WeekDayToString(1) == "Monday");
  // Sunday can be given as 7 or as 0.
  CHECK(Func::WeekDayToString(7) == Func::WeekDayToString(0));
}

TEST_CASE_FIXTURE(Written, "dates are in the server's time zone") {
  // The zone is shared by the whole program, so it is kept here and put back after the loop,
  // before other checks use it.
  const int zone = GameConfig::TIMEZONE;
  struct Case {
    int zone;
    DateTime date;
  };
  // Zero seconds is the evening of the day before in a zone to the west.
  for (const auto& [east, date] : {Case{0, {1970, 1, 1, 0, 0, 0}}, {8, {1970, 1, 1, 8, 0, 0}}, {-5, {1969, 12, 31, 19, 0, 0}}}) {
    GameConfig::TIMEZONE = east;
    CHECK((Func::GetTime(0) == date));
    // This is the coming Monday, at midnight in the zone that has just been set.
    const int64_t monday = Func::GetCurDateMonday();
    const DateTime begins = Func::GetTime(monday);
    CHECK((monday > Singleton::curServerTime() && begins.weekday() == 1 && begins.hour + begins.minute + begins.second == 0));
  }
  GameConfig::TIMEZONE = zone;
  CHECK((Func::StampToDateTime(Func::DateTimeToStamp({2026, 2, 28, 23, 5, 9})) == DateTime{2026, 2, 28, 23, 5, 9}));
  CHECK(DateTime{2026, 12, 26}.weekday() == 6);
  const int64_t now = Singleton::curServerTime();
  // Two minutes are the limit: 119 seconds still count as online.
  CHECK(Func::LeaveTip(now - 119) == "Online");
  CHECK(Func::LeaveTip(now - 120) == "Offline for 2 min");
  CHECK(Func::LeaveTip(now - 400 * 86400).size() >= 8);
  // The zone of the player's device must not move the day. In these names the sign is reversed:
  // PST8 is eight hours behind UTC, and CST-8 eight hours ahead.
  for (const char* abroad : {"UTC0", "PST8", "CST-8"}) {
    const Zone players(abroad);
    CHECK(Func::formationLastDay(now) == "Today");
    CHECK(Func::formationLastDay(now - 86400) == "1 d ago");
  }
}

TEST_CASE_FIXTURE(Written, "prices are shown with their icons") {
  CHECK(Func::MoneyItem2Icon("spar") == "<sprite name=spar>");
  // The amount is left out and only the icon remains.
  CHECK(Func::MoneyItem2Icon("spar:5", 30) == "<size=30><sprite name=spar></size>");
  CHECK(Func::MoneyItemToIcon("gold:12500,spar:5", 30, " ", true, ";") ==
        "<size=30><sprite name=gold></size> 12.50K;<size=30><sprite name=spar></size> 5;");
  CHECK(Func::MoneyItemToIcon("gold:12500", 30) == "<size=30><sprite name=gold></size>12,500");
  CHECK(Func::StrToIconTxt("gold:36000,spar:5") == "<sprite name=gold>36,000<sprite name=spar>5");
  // The last argument adds what the player owns after the slash. The entry for spar has no amount
  // and the player has none, which leaves "/0".
  CHECK(Func::StrToIconTxt("gold:5|spar", '|', " and ", 0, true) == "<sprite name=gold>5/12.3×10K and <sprite name=spar>/0");
  // Only a pair of signs encloses an icon, so the single one before the 5 stays.
  CHECK(Func::GetIconRichText("Pay #gold|30# or #i_1001#, not #5") ==
        "Pay <size=30><sprite name=gold></size> or <sprite name=i_1001>, not #5");
  CHECK(Func::StringToItemString("#gold|30#5") == "gold:5");
}

TEST_CASE_FIXTURE(Written, "award texts are added up, discounted and limited to the player's career") {
  // Equal codes are added up across the lists and keep the place where they first appeared.
  CHECK(Func::List2AwardsString({"i_1:2,i_2:1", "i_1:3"}) == "i_1:5,i_2:1");
  CHECK(Func::AwardStringDiscount("gold:5,spar:10", .5f) == "gold:3,spar:5");
  // As a float, .6 is slightly more than 0.6. That tiny excess must not raise 60 to 61, although
  // 2.5 became 3 above.
  CHECK(Func::AwardStringDiscount("spar:100,gold:150", .6f) == "spar:60,gold:90");
  CHECK(Func::GetAwardSubEquipString("e_1:1-1,e_2:1-2,n_5:1,gold:3") == "e_1:1,gold:3");  // the leader is of the first career
  // The empty entry is kept, so the following ones don't move to another place.
  CHECK(Func::ConverstOrgAward2CommonCellData("gold:5,,i_1:2") == "gold:5,,i_1:2");
  CHECK(Func::ConverstOrgAward2CommonCellData("gold:5,p_1002:1,p_1002_3:2") == "gold:5,p_1002_2_16:1,p_1002_1_3:2");
  CHECK(Func::GetUserHasNum("e_110102") == 1);
}

TEST_CASE_FIXTURE(Written, "every kind of award has a cell with its picture, name and number") {
  struct Case {
    std::string entry, picture, name, code;
    int num, quality;
    bool piece;
  };
  // An empty name or a quality of 0 in this table means that it isn't checked. A doubled colon
  // reads like a single one, and an entry without a number has 0. Gold becomes item i_1, and a
  // dress loses its middle number.
  for (const auto& [entry, picture, name, code, num, quality, piece] :
       {Case{"i_1001:5", "icon/item/1001", "Book of drills", "i_1001", 5, 2, false},
        {"i_1001::5", "icon/item/1001", "Book of drills", "i_1001", 5, 2, false},
        {"i_1001", "icon/item/1001", "Book of drills", "i_1001", 0, 2, false},
        {"gold:20000", "icon/item/1", "Gold", "i_1", 20000, 4, false},
        {"e_110102:1", "icon/equip/110102", "Watchman's sword", "e_110102", 1, 2, false},
        {"ef_110102:3", "icon/equip/110102", "Shards of Watchman's sword", "ef_110102", 3, 2, true},
        {"d_1_5:1", "icon/dress/5", "Inspector's cloak", "d_5", 1, 3, false},
        {"pf_1002:3", "icon/head/1002", "Ysolde", "p_1002", 3, 3, true},
        {"g_101:2", "icon/gem/101", "", "g_101", 2, 0, false}}) {
    const CommonCellData cell{Any(entry)};
    CAPTURE(entry);
    CHECK(cell.picture() == picture);
    if (!name.empty()) CHECK(cell.name == name);
    CHECK(cell.award == code);
    CHECK(cell.num == num);
    if (quality) CHECK(cell.quality == quality);
    CHECK(cell.fragment == piece);
  }
  // The number isn't part of the origin, so 3 comes back as 0.
  CHECK(CommonCellData(Any("pf_1002:3")).originDataGet() == Any("pf_1002:0"));
  // A cell can also be made from a record. Then it has the level of the piece and hides the
  // number.
  const CommonCellData worn{Any(port<EquipPort>()->GetAllUserEquip()[0])};
  CHECK(worn.lv == 12);
  CHECK(worn.hideNum);
  CHECK(worn.evo == "2/0");
  const CommonCellData role{Any(port<PetPort>()->GetRoleMain())};
  CHECK(role.lv == 40);
  CHECK(role.star == 2);
  CHECK(role.picture() == "icon/head/3000");
  // Takes the errors so far, so that the next check sees only the one it causes.
  CHECK(join(takeErrors()) == "");
  CHECK(CommonCellData(Any("i_99999:1")).picture() == "");  // the error names the entry
  CHECK(join(takeErrors()).find("i_99999:1") != std::string::npos);
  CHECK(cellsOf("gold:1,i_1001:2").size() == 2);
}
