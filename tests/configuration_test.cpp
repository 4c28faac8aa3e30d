/*
 * Reads small tables through the same typed queries as the game and compares the rows found. The
 * fixture opens a fresh configuration, sets the language to English and creates base_explain; the
 * tests then query it, change it or add tables of their own. The language and the configuration
 * are global, so each test depends on the fixture's reset.
 */
#include <doctest/doctest.h>

#include "data/database.h"
#include "data/general.h"
#include "engine/core/log.h"
#include "framework/GlobalData.h"

static void execute(std::initializer_list<const char*> statements) {
  for (const char* statement : statements) configuration().rows(statement);
}

struct Configuration {
  Configuration() {
    GlobalData::I()->currentLanguage(LanguageType::en);
    openConfiguration("");
    execute(
        {"CREATE TABLE base_explain (id INTEGER, eid INTEGER, name TEXT, name_lang_en TEXT, name_lang_kr TEXT, content_lang_en TEXT)",
         "INSERT INTO base_explain VALUES (1, 11, 'x', 'Rules', '규칙', 'Be kind'), (2, 12, 'y', 'Prizes', '상', NULL), (3, 13, 'z', 'More', '더', 'Play')"});
  }
  ~Configuration() {
    openConfiguration("");
    takeErrors();
  }
};

// Shared by the tests while the configuration is reopened and the language changes beneath it, so
// rows it has read earlier must not be returned again.
static const Table<Base_explain> explains{"base_explain"};

static std::string names(const List<Base_explain>& rows) {
  std::string all;
  for (const Ref<Base_explain>& row : rows) all += row->name + " ";
  return all;
}

TEST_CASE_FIXTURE(Configuration, "tables are read in the player's language, even after it was changed") {
  // The English column takes the place of the plain name column, which is left out; the Korean one
  // keeps its own name.
  CHECK(GetField("base_explain") == "`id`,`eid`,`name_lang_en` as `name`,`name_lang_kr`,`content_lang_en` as `content`");
  CHECK(names(explains.all()) == "Rules Prizes More ");
  CHECK(explains.find(1)->content == "Be kind");
  // The content is NULL in this row and is read as an empty text.
  CHECK(explains.find(2)->content == "");
  // The enumerator is ko, but the columns end in kr.
  GlobalData::I()->currentLanguage(LanguageType::ko);
  CHECK(explains.find(2)->name == "상");
  CHECK(GetFieldLocalization("base_explain", "name") == "name_lang_kr");
  CHECK(GetFieldLocalization("base_explain", "eid") == "eid");
}

TEST_CASE_FIXTURE(Configuration, "conditions and orders are used as written, and texts from outside are bound") {
  struct Case {
    const char *condition, *order, *found;
  };
  // An empty condition means every row, db is the name of the table within a query, and a
  // condition may bring its own ORDER BY. With eid descending, "limit 0,1" leaves just the row of
  // 13.
  for (const Case& each : {Case{"1", "", "Rules Prizes More "},
                           {"", "", "Rules Prizes More "},
                           {"db.eid==12", "", "Prizes "},
                           {"1 ORDER BY eid DESC", "", "More Prizes Rules "},
                           {"", " eid DESC limit 0,1", "More "},
                           {"eid>99", "", ""}}) {
    INFO(each.condition, each.order);
    CHECK(names({selectRows(*Described<Base_explain>::type, "base_explain", each.condition, each.order).all}) == each.found);
  }
  // Pasted into the statement, this text would close the quote and match every row. Bound, it is
  // compared as a name and matches none.
  CHECK(names(explains.where("name_lang_en=?", {"' OR 1 --"})) == "");
  CHECK(explains.first("eid=?", {13})->name == "More");
  CHECK_FALSE(explains.first("eid=99"));
  CHECK(selectRows(*Described<Base_count>::type, "(SELECT COUNT(*) AS `count` FROM `base_explain`)", "", "").size() == 1);
  CHECK_THROWS(selectRows(*Described<Base_count>::type, "base_nothing", "", ""));
  CHECK_THROWS(explains.where("no such thing"));
}

TEST_CASE_FIXTURE(Configuration, "a missing table has no rows and is reported once") {
  static const Table<Base_plot> plots{"base_plot"};
  // Drops earlier errors, so that the two queries below must account for exactly one.
  takeErrors();
  CHECK(plots.all().empty());
  CHECK_FALSE(plots.first("id=1"));
  CHECK(takeErrors() == std::vector<std::string>{"the configuration has no table base_plot"});
}

TEST_CASE_FIXTURE(Configuration, "rows can be changed in memory") {
  // The name is read from name_lang_en, so the change has to reach that column to be seen.
  UpdateDB("base_explain", {{"name", "Laws"}, {"eid", 21}}, "id=?", {1});
  CHECK(explains.find(1)->name == "Laws");
  CHECK(explains.find(1)->eid == 21);
  // Sets eid for several ids at once, with the ids given as texts. Row 1 isn't listed and keeps
  // 21; an empty list throws.
  UpdateDB("base_explain", "eid", "id", {{"2", 7}, {"3", 8}});
  CHECK(explains.find(1)->eid == 21);
  CHECK(explains.find(2)->eid == 7);
  CHECK(explains.find(3)->eid == 8);
  CHECK_THROWS(UpdateDB("base_explain", "eid", "id", Json::members({})));
}

TEST_CASE_FIXTURE(Configuration, "a price rises with each purchase") {
  execute(
      {"CREATE TABLE base_cost_get (id, type, num, cost, props_cost)",
       "INSERT INTO base_cost_get VALUES (1,1,6,'i_1001:5','spar:9'), (2,1,1,'spar:50',''), (3,1,3,'spar:80',''), (4,2,2,'spar:1','')"});
  struct Case {
    int type, bought, spar, item;
  };
  // The next purchase is bought + 1, and the row with the highest num not above it sets the price.
  // With 1 bought, the second purchase still costs 50; with 2, the third costs 80; with 5, the
  // sixth takes item 1001. The row for 6 was inserted first, so the order of rows must not matter.
  // A -1 means no price of that kind.
  for (const Case& each : {Case{1, 0, 50, -1}, {1, 1, 50, -1}, {1, 2, 80, -1}, {1, 4, 80, -1}, {1, 5, -1, 1001}, {2, 1, 1, -1}}) {
    const Ref<Base_cost_get> step = Base_cost_get::GetBase(each.type, each.bought);
    CHECK(step->costSpar() == each.spar);
    CHECK(step->costIid() == each.item);
  }
  CHECK(Base_cost_get::GetBase(1, 9)->propsCostSpar() == 9);
  // The first purchase of type 2 lies below its lowest num, 2, so there is no row.
  CHECK_FALSE(Base_cost_get::GetBase(2, 0));
}
