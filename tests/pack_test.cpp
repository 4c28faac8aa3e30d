/*
 * Packs small content folders and compares the outcome with the expected bundles and lists, or
 * with the words of a refusal. A case writes a few files through Packing; the packer reads them
 * and leaves its output below the same path, where the case looks for it. Nothing is packed before
 * run() or problems() is called, so a case that opens a bundle has to call one of them first.
 * PackDoor and PackRow give scenes, views, patches and rows described fields and operations to
 * name. Two cases need no folder: one makes a bundle in memory, the other builds a scene directly
 * from a document.
 */
#include <doctest/doctest.h>

#include <filesystem>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/io/database.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "tests/folder.h"
#include "tests/zone.h"
#include "tools/pack/pack.h"

namespace {
// Content, art, output and key lie side by side below path. A second run on the same object
// therefore meets the output of the first, which the case about packing again depends on.
struct Packing : Folder {
  void write(const std::string& file, std::string_view bytes) const { writeFile(path + "/content/" + file, bytes); }
  // code is a folder below path, such as "src". Without it the packer gets an empty name, and then
  // columns that nobody reads aren't reported; so most tables here can have columns that no code
  // mentions.
  PackResult run(const std::string& code = "") const {
    return pack({path + "/content", path + "/art", path + "/out", path + "/key", code.empty() ? "" : path + "/" + code});
  }
  // Packs anew on each call, so it also writes the output if nothing is refused. Each problem
  // becomes one line, "file:line: text", in the order of the report. A comparison with the whole
  // string thus fails on an additional problem, too.
  std::string problems() const {
    std::string all;
    for (const Problem& problem : run().problems) all += problem.file + ":" + text(problem.line) + ": " + problem.text + "\n";
    return all;
  }
  Ref<Bundle> bundle(const std::string& name) const { return make<Bundle>(path + "/out/" + name); }
  // REQUIRE ends the case if the bundle has no such asset, so found isn't null below it. The
  // reference in opened keeps the bundle alive while found is in use.
  Json document(const std::string& bundle, const std::string& asset) const {
    const Ref<Bundle> opened = this->bundle(bundle);
    const BundleAsset* found = opened->find(asset);
    REQUIRE(found);
    return opened->document(*found);
  }
};

// Has a field of each sort that a scene's document can fill: a number, an object, a list of
// components and an event. Views and patches in the cases below name the same fields and Ring.
struct PackDoor : Component {
  float speed = 0;
  Ref<SceneObject> wall;
  std::vector<Ref<PackDoor>> others;
  Event<int> onOpened;
  // Isn't in DESCRIBE below, so it isn't among the names that a document can set. It sums the
  // arguments of Ring instead of counting calls, which shows what each call was given.
  int rung = 0;
  void Ring(int times) { rung += times; }
};
// These names are what documents are checked against: "spede" in a view, "sped" in a scene and
// "Ringg" in a patch are refused because they don't stand here.
DESCRIBE("PackDoor", PackDoor, void, speed, wall, others, onOpened, Ring);

// Documents name it by the string in its DESCRIBE, as in "class: pack_row", and
// tables/pack_row.csv is checked against it, too: "red" can't be read into the whole number
// quality.
struct PackRow : Object {
  int id = 0, quality = 0;
  std::string name;
};
DESCRIBE("pack_row", PackRow, void, id, quality, name);
}  // namespace

TEST_CASE("tables, texts and documents reach the game as they were written") {
  const Packing folder;
  // The sword has both a name and a number, so the packed texts hold it twice, as Item/sword and
  // as 5. Cover/102 has no number and gets one key. Its quotes keep the comma inside the cell.
  folder.write("texts/all.csv", "name,number,en,zh_CN\nItem/sword,5,Sword,剑\nCover/102,,\"No answer, {0}\",\n");
  // The second line gives types to the columns and isn't a row. A cell under #term holds the
  // number of a text, so the 5 needs the text 5 written above and is stored as the string "5".
  folder.write("tables/base_item.csv", "id,name_lang_en,price,code,text\n#int,#text,#real,,#term\n3,Sword,1.5,i_1:2,5\n1,Apple,,,\n");
  folder.write("data/data/settings.yaml", "speed: {class: pack_row, quality: 3}\n");
  // The child's name is the path of a document in data/data/settings.yaml. That alone makes the
  // bundle town/gate depend on data/settings, as the manifest has to say below.
  folder.write("scenes/town/gate.yaml", "name: Gate\ncomponents: {PackDoor: {speed: 2}}\nchildren: [{name: data/settings/speed}]\n");
  folder.write("bundles.yaml", "lists: {\"0\": [db, texts, town/*]}\nnew: [db]\n");
  // This call also does the packing; what follows reads its output.
  REQUIRE(folder.problems() == "");

  Database database;
  const Ref<Bundle> db = folder.bundle("Android/db");
  database.open(db->bytes(*db->find("_db")));
  const std::vector<Json> rows = database.rows("SELECT * FROM base_item");
  REQUIRE(rows.size() == 2);
  CHECK(rows[0].dump() == R"({"id":3,"name_lang_en":"Sword","price":1.5,"code":"i_1:2","text":"5"})");  // the rows keep the file's order
  // An empty cell leaves its key out: this row has no price, code or text, instead of empty ones.
  CHECK(rows[1].dump() == R"({"id":1,"name_lang_en":"Apple"})");

  CHECK(folder.document("Android/texts.zh_cn", "texts").dump() ==
        R"({"Item/sword":"剑","5":"剑","Cover/102":"No answer, {0}"})");  // Cover/102 isn't translated, so it is in the first language
  // The package carries Cover/102 but not Item/sword, so a text in the language bundle isn't
  // necessarily in the package.
  CHECK(folder.document("package/resources", "texts.en").dump() == R"({"Cover/102":"No answer, {0}"})");
  CHECK(folder.document("Android/Android", "AssetBundleManifest")["bundles"]["town/gate"]["dependencies"].dump() == R"(["data/settings"])");
  CHECK(folder.document("Android/bundlerequestlist", "0")["BundleListInfos"]["bundles"].dump() == R"(["db","texts","town/gate"])");
  CHECK(folder.document("Android/newversionlist", "newversionlist")["newVersionList"].dump() == R"(["db"])");
  const Json catalogue = folder.document("Android/assetbundleinfo", "assetbundleinfo");
  CHECK(catalogue["db"]["size"] == int(fileSize(folder.path + "/out/Android/db")));
  // With a sum as second argument the bundle is checked against it on opening. The catalogue's sum
  // has to fit the file exactly as it was written, and the sum of anything else has to throw.
  CHECK_NOTHROW(Bundle(folder.path + "/out/Android/db", catalogue["db"]["md5"].text()));
  CHECK_THROWS_WITH(Bundle(folder.path + "/out/Android/db", md5("another")), doctest::Contains("its sum differs"));
}

TEST_CASE("a bundle is the same in whatever time zone it is packed") {
  // The zone lasts until the lambda returns, and the sum is taken before that. In such names the
  // sign counts westwards: PST8 is 8 hours behind UTC and JST-9 is 9 hours ahead. At 17 hours
  // apart, a local time that got into the bytes would change the sum.
  const auto packedIn = [](const char* name) {
    const Zone zone(name);
    return md5(bundleOf(std::vector<NewAsset>{{{"oath", "text", {}}, "To the ford!"}}));
  };
  CHECK(packedIn("PST8") == packedIn("JST-9"));
}

TEST_CASE("texts can contain numbers of the tables") {
  const Packing folder;
  folder.write("world/rules/all.yaml", "Gate.open: []\n");
  // The name in row 1 takes its number from row 2, which comes later in the file:
  // {base_item.2.times} is 5, so the name becomes "5 knocks".
  folder.write("tables/base_item.csv", "id,name_lang_en,times,wait\n1,{base_item.2.times} knocks,2,7200\n2,Bell,5,\n");
  // Without an id the row is 1 here: times is 2, wait/3600 is 7200/3600 = 2, and times+1 is 3. {0}
  // names no table and stays as it is, for the game to fill.
  folder.write("texts/all.csv", "name,number,en\n,1,{0}: {base_item.times} in {base_item.wait/3600} hours or {base_item.times+1}\n");
  REQUIRE(folder.problems() == "");
  CHECK(folder.document("Android/texts.en", "texts").dump() == R"({"1":"{0}: 2 in 2 hours or 3"})");
  Database database;
  const Ref<Bundle> db = folder.bundle("Android/db");
  database.open(db->bytes(*db->find("_db")));
  CHECK(database.rows("SELECT name_lang_en FROM base_item")[0]["name_lang_en"] == "5 knocks");

  // The weights are 1, 3 and 4, together 8, so the rows have chances of 12.5%, 37.5% and 50%. Row
  // 3 brings no award and isn't listed by {prizes.award%}, but its weight counts in the sum;
  // without it the others would show 25% and 75%. In the column more each award has a weight of
  // its own, 2 and 2, hence 50% each.
  folder.write("world/prizes.csv", "id,award,weight,more\n1,i_1:5,1,\"i_1:1:2,i_2:3:2\"\n2,\"i_2:1,i_1:2\",3,\n3,,4,\n");
  folder.write("texts/all.csv", "name,number,en\n,1,{prizes.award%} or {prizes.1.more%} or {prizes.2.weight%}\n");
  REQUIRE(folder.problems() == "");
  // The packed text has no-break spaces inside an entry. They become plain blanks here so that the
  // expected string can be read.
  CHECK(replaced(folder.document("Android/texts.en", "texts")["1"].text(), "\u00A0", " ") ==
        "12.5% #i_1|5#   37.5% #i_2|1# + #i_1|2# or 50% #i_1|1#   50% #i_2|3# or 37.5%");

  folder.write("texts/all.csv", "name,number,en\n,1,{base_item.3.times} or {base_item.name_lang_en}\n");
  CHECK(folder.problems() == "texts/all.csv:2: there is no number {base_item.3.times}\n");
  // A pattern with % asks for a chance and not for a number, so a row that isn't there is reported
  // in other words than above.
  folder.write("texts/all.csv", "name,number,en\n,1,{prizes.9.weight%}\n");
  CHECK(folder.problems() == "texts/all.csv:2: there are no chances {prizes.9.weight%}\n");
}

TEST_CASE("a plot's line stays long enough to be read in each language") {
  const Packing folder;
  // The Chinese line has three times the bytes of the English one, 45 against 15. In 3.7 seconds
  // that is about 12 bytes a second against 4, so it is the longer language that decides.
  folder.write("texts/all.csv", "name,number,en,zh_CN\nPlot/a,,Who goes there?,这么晚了，谁还在城墙外面走动？\n");  // 45 bytes
  for (const auto& [seconds, refused] : {std::pair("3.7", true), {"3.8", false}}) {
    // The name of the object is itself a call: who speaks, the text, and the seconds that the line
    // stays.
    folder.write("scenes/a.yaml", "name: Subtitle(Boss,Plot/a," + std::string(seconds) + ")\nposition: [0, 0, 0]\n");
    CHECK((folder.problems().find("nobody can read Plot/a in 3.7 seconds") != std::string::npos) == refused);
  }
}

TEST_CASE("a column or a document's key that nothing reads is refused, unless it is listed as unread") {
  const Packing folder;
  // Neither the declaration nor DESCRIBE counts as reading a column: high stands in both and is
  // still reported. lv is used merely as the first value of wide, and that is enough. door->wide
  // is a plain read.
  writeFile(folder.path + "/src/door.cpp",
            "struct Base_door : Object {\n  int lv = 0, wide = lv, high = 0, deep = 0;\n};\n"
            "DESCRIBE(\"base_door\", Base_door, void, lv, wide,\n         high, deep);\nopen(door->wide);\n");
  // The rule mentions deep, so that column counts as read. The word "high" stands in a comment of
  // the rule and must not count, or the second problem below would be lost.
  folder.write("world/rules/doors.yaml", "Door.open:\n  - reply deep = 1  # not as high as the wall\n");
  // The cell of deep is JSON, and its keys are checked as well, down to the inner lv. Of them
  // "wyde" is the one that is refused.
  folder.write("tables/base_door.csv",
               "id,lv,wide,high,deep,old\n1,1,1,1,\"{\"\"wide\"\":1,\"\"wyde\"\":2,\"\"any\"\":{\"\"lv\"\":1}}\",1\n");
  // old is in the table but not in the code, and passes because it is listed. wide is listed
  // although the code reads it, which is a problem too: the list can't keep columns that have come
  // into use.
  folder.write("tables/unread.yaml", "base_door: [old, wide]\n");
  const PackResult result = folder.run("src");
  REQUIRE(result.problems.size() == 3);
  CHECK(result.problems[0].text == "the column wide of base_door is read");
  CHECK(result.problems[1].text == "nobody reads the column high");
  CHECK(result.problems[2].text == "deep: nobody reads \"wyde\"");
}

TEST_CASE("what doesn't fit together is refused with file and line") {
  const struct {
    const char *file, *bytes, *problem;
  } cases[] = {
      {"tables/base_item.csv", "id,award\n1,i_1:3\n2,\"i_1:1,i_5:2\"\n",
       "tables/base_item.csv:3: award: the award i_5:2 names nothing in base_item"},
      {"tables/base_item.csv", "id,property\n1,\"{\"\"award\"\":\"\"i_1:2,i_7:1\"\"}\"\n",
       "tables/base_item.csv:2: property: the award i_7:1 names nothing in base_item"},
      {"world/letters.csv", "id,prizes\n1,i_5:2\n", "world/letters.csv:2: prizes: the award i_5:2 names nothing in base_item"},
      {"world/rules/a.yaml", "Gate.open:\n  - reply ok = 1\n  - require ask.lv > 5 else \"World/young\"\n",
       "world/rules/a.yaml:3: there is no text World/young"},
      {"world/terms.csv", "id,num\ngate,5\nwell,7\ngate,8\n", "world/terms.csv:4: the id gate stands here twice"},
      {"world/ad_models.csv", "id,name,awards\n1,map,\n2,shop,rubies\n",
       "world/ad_models.csv:2: the film map brings nothing: no award, and no rule does anything for it"},
      {"tables/base_item.csv", "id,name\n1,a\n1,b\n", "tables/base_item.csv:3: the id 1 stands here twice"},
      {"tables/base_item.csv", "id,name_lang_en,name_lang_hans\n1,,\n2,Cup,\n",
       "tables/base_item.csv:3: name_lang_hans: only another language has it"},
      {"tables/base_skill.csv", "id,info_num\n1,\"{\"\"1\"\":3\"\n", "tables/base_skill.csv:2: info_num: missing , or } at byte 6"},
      {"tables/base_item.csv", "id,price\n#int,#int\n1,a\n", "tables/base_item.csv:3: price: \"a\" is no whole number"},
      {"tables/base_item.csv", "id,info\n#int,#term\n1,77\n", "tables/base_item.csv:3: info: there is no text 77"},
      {"tables/base_item.csv", "id,name\n1\n", "tables/base_item.csv:2: 1 cells for 2 columns"},
      {"tables/pack_row.csv", "id,quality\n1,2\n2,red\n", "tables/pack_row.csv:3: quality: the game can't read \"red\" there"},
      {"texts/a.csv", "name,number,en\n,1,\n", "texts/a.csv:2: the text 1 is empty"},
      {"texts/a.csv", "name,number,en\nBag/full,1,a\nBag/empty,1,b\n", "texts/a.csv:3: the text 1 stands also in texts/a.csv:2"},
      {"texts/a.csv", "name,number,en\nBag/full,1,a\nBag/full,,b\n", "texts/a.csv:3: the text Bag/full stands also in texts/a.csv:2"},
      {"views/PackDoor.yaml", "title: Door\nspeed: {text: Fast}\nspede: {text: 1}\nunseen: [others]\n",
       "views/PackDoor.yaml:3: PackDoor has no spede"},
      {"views/PackDoor.yaml", "speed:\n  click: Open\nunseen: [others]\n", "views/PackDoor.yaml:2: PackDoor has no operation Open"},
      {"views/PackDoor.yaml", "kind: float\nunseen: [others]\nlayout:\n  - heading: Knock\n",
       "views/PackDoor.yaml:4: \"Knock\" has no Chinese: add it under zh_CN"},
      {"views/PackGate.yaml", "a: 1\na: 2\n", "views/PackGate.yaml:2: a stands here twice"},
      {"scenes/a.yaml", "name: A\nchildren:\n  - name: B\n    components:\n      PackDoor: {sped: 1}\n",
       "scenes/a.yaml:5: PackDoor has no field sped"},
      {"scenes/a.yaml", "components:\n  PackDoor:\n    wall: Nowhere\n", "scenes/a.yaml:3: there is no SceneObject at \"Nowhere\""},
      {"scenes/a.yaml", "name: A\nposition: [0, 1.0e+20, 0]\n", "scenes/a.yaml:2: \"position\" can't be [0,1e+20,0]"},
      {"scenes/a.yaml", "name: Audio(sounds/a); Subtitle(Boss,Plot/a)\nposition: [0, 0, 0]\n", "scenes/a.yaml:1: there is no text Plot/a"},
      {"tables/base_skill.csv", "id,data,info_num\n1,1.1,\"{\"\"d\"\":{\"\"data\"\":120}}\"\n",
       "tables/base_skill.csv:2: info_num tells data as 120, but the fight takes 110"},
      {"data/a.yaml", "x:\n  class: pack_row\n  quality: red\n", "data/a.yaml:3: it can't be \"red\""},
      {"bundles.yaml", "lists:\n  \"0\":\n    - nothing\n", "bundles.yaml:3: there is no bundle nothing"},
  };
  for (const auto& [file, bytes, problem] : cases) {
    // A new folder for each entry, so that a mistake can't be blamed on a file of the one before.
    const Packing folder;
    folder.write(file, bytes);
    CHECK(folder.problems() == std::string(problem) + "\n");
    // The file version.txt must not appear after a refusal, even on the first run into an empty
    // output.
    CHECK_FALSE(isFile(folder.path + "/out/Android/version.txt"));
  }
}

TEST_CASE("a rule that can't be read is the only problem reported, as nothing else can be checked against the rules") {
  const Packing folder;
  // i_5 names nothing, which the cases above refuse. Here it must go unmentioned: while a rule
  // can't be read, a report about the rest could be wrong.
  folder.write("tables/base_item.csv", "id,award\n1,i_5:2\n");
  // The second bracket after min is never closed, so the rule has no meaning that could be
  // checked.
  folder.write("world/rules/gate.yaml", "Gate.open:\n  - reply least = min((ask.lv, 5)\n");
  const std::vector<Problem> problems = folder.run().problems;
  REQUIRE(problems.size() == 1);
  CHECK(problems[0].text.find("gate.yaml") != std::string::npos);
}

TEST_CASE("a rule that names a missing row or field is refused, and so is a variable with a table's name") {
  const Packing folder;
  folder.write("world/terms.csv", "id,num\ngate,5\n");
  folder.write("tables/base_item.csv", "id,code\n1,gold\n");
  folder.write("world/rules/gate.yaml",
               "Gate.open:\n  - require terms[\"gate\"].num > 1\n  - require terms[\"gaet\"].num > 1\n"
               "  - require terms[\"gate\"].nmu > 1\n  - require constants[\"gate\"] > 1\n"
               "Gate.shut:\n  - set terms = {bolts = 2}\n"
               "Gate.bar:\n  - list bars = list(\"bolts:1\") into {bar = it}\n  - row one = bars\n  - require one.bar\n");
  CHECK(folder.problems() == "world/rules/gate.yaml:3: terms has no row \"gaet\"\n"
                             "world/rules/gate.yaml:4: terms has no field \"nmu\"\n"
                             "world/rules/gate.yaml:7: \"terms\" is also a table: rename this, or the table if it is new\n");
}

TEST_CASE("a column holds what tables/links.yaml says of it") {
  // The links under "all" hold for columns of that name, and an entry of the table itself goes
  // before them: prize as awards needs amounts, but as wares it takes a bare i_1. Some checks need
  // no link: golds:5 is refused in pay, while Power:5 passes in info_lang_en, which holds words.
  // Problems begin with the line, so "3:" is row 2.
  const struct {
    const char *links, *cells, *problem;  // cells: a column of base_copy, with its name and the rows 1, 2 and 3
  } cases[] = {
      {"all: {prize: awards}", "prize,\"gold:5,i_1:2\",0,", ""},
      {"all: {prize: awards}", "prize,gold:5,gold：5,", "3: prize: nothing is called \"gold：5\""},
      {"all: {prize: awards}", "prize,gold:5|gold:6,\"gold:5, gold:6\",", "3: prize: nothing is called \" gold\""},
      {"base_copy: {lv: counts up}", "lv,4,5,7", "4: lv: 7 comes after 5"},
      {"base_copy: {lv: counts up most}", "lv,most,1,3,4,8,8,9", "4: lv: 8 comes after 8"},
      {"base_copy: {floor: bundle town/}", "floor,,Gate,", "3: floor: there is no town/gate"},
      {"base_copy: {plot: plot}", "plot,,plot/Gate,", "3: plot: there is no plot/gate"},
      {"", "pay,gold:5,golds:5,", "3: pay: the award golds:5 names no money"},
      {"", "path,plan>tab:101,,", ""},
      {"base_copy: {pay: awards wh}", "pay,wh:5,gold:5,hw:5", "4: pay: nothing is called \"hw\""},
      {"", "info_lang_en,Power:5,,", ""},
      {"all: {prize: awards}", "prize,gold:5,gold,", "3: prize: \"gold\" is not as i_1001:2"},
      {"all: {prize: awards}", "prize,gold:5,gold:-5,", "3: prize: \"gold:-5\" is not as i_1001:2"},
      {"all: {prize: awards}\nbase_copy: {prize: wares}", "prize,i_1,gold,i_2", "4: prize: nothing is called \"i_2\""},
      {"all: {prize: awards}", "prize,gold:5,\"gold:1,600\",0", "3: prize: nothing is called \"600\""},
      {"all: {prize: awards}", "prize,5,0.99,", ""},
      {"all: {prize: awards}", "prize,200,\"1,600\",0", "3: prize: it is a number from 0, not \"1,600\""},
      {"base_copy: {might: factors}", "might,2.3_11.9,\"2_3,1_1|4\",2.3-11.9", "4: might: \"2.3-11.9\" is not as 2.3_11.9"},
      {"base_copy: {might: factors}", "might,1_1|2|0:2_2,,\"2_3,1-1|4\"", "4: might: \"1-1|4\" is not as 2.3_11.9"},
      {"base_copy: {lv: 1 to 60}", "lv,1,60,61", "4: lv: it is a whole number from 1 to 60, not \"61\""},
      {"base_copy: {lv: from 1}", "lv,1,,2", "3: lv: it is a whole number from 1, not \"\""},
      {"base_copy: {weight: amount}", "weight,0.5,0,1O", "4: weight: it is a number from 0, not \"1O\""},
      {"base_copy: {price: amount 0.01}", "price,4.99,0,1", "3: price: it is a number from 0.01, not \"0\""},
      {"base_copy: {begins: date or none}", "begins,20280229,,20270229", "4: begins: it is a day such as 20270108, not \"20270229\""},
      {"base_copy: {sku: once}", "sku,a,b,a", "4: sku: a stands here twice"},
      {"base_copy: {lv: from 1 or none}", "lv,1,,2", ""},
      {"base_copy: {lv: from 5 or 2}", "lv,5,2,3", "4: lv: it is a whole number from 5, not \"3\""},
      {"base_copy: {name: text Ford/}", "name,gate,gat,gate", "3: name: there is no text Ford/gat"},
      {"base_copy: {needs: chain}", "needs,0,1,2", ""},
      {"base_copy: {needs: chain}", "needs,2,3,4", "4: needs: there is no 4"},
      {"base_copy: {needs: chain}", "needs,0,2,1", "3: needs: it leads back to itself"},
      {"base_copy: {next: chain before}", "next,before,2,0,3,1,0,2", ""},
      {"base_copy: {next: chain before}", "next,before,0,0,3,1,0,2", "2: next: it leads nowhere, though 2 comes after it"},
      {"base_copy: {next: chain before}", "next,before,2,0,3,1,0,0", "3: next: 3 doesn't name it as before"},
      {"base_copy: {gain: stats}", "gain,\"{\"\"atk\"\":3}\",\"{\"\"mov\"\":3}\",\"{\"\"hp%\"\":4}\"",
       "4: gain: no stat is called \"hp%\""},
      {"base_copy: {gain: stats}", "gain,\"{\"\"hp\"\":\"\"3O\"\"}\",,", "2: gain: \"3O\" is no number"},
      {"base_copy: {gain: stats}", "gain,,\"{\"\"hp\"\":3\",", "3: gain: missing , or } at byte 7"},
      {"base_copy: {gain: bonuses}", "gain,\"{\"\"hp%\"\":3}\",\"{\"\"buffs\"\":3}\",\"{\"\"atck_10\"\":4}\"",
       "4: gain: no stat is called \"atck_10\""},
      {"base_copy: {goal: says cid}", "goal,\"{\"\"cid\"\":3}\",,\"{\"\"kid\"\":4}\"", "4: goal: nobody reads \"kid\""},
      {"base_copy: {goal.cid: base_copy}", "goal,\"{\"\"cid\"\":3}\",,\"{\"\"cid\"\":4}\"", "4: goal.cid: there is no 4 in base_copy"},
  };
  // Some entries in numbers. "counts up most" compares lv with most of the row before: 1 to 3, 4
  // to 8, then 8 is refused because 8 is already taken. In "chain before", next 2, 3, 0 needs
  // before 0, 1, 2, so that each link is named from both sides. A chain of needs may end at 0 but
  // not return to itself. 20280229 is a day and 20270229 isn't, as 2027 has no February 29.
  for (const auto& [links, cells, problem] : cases) {
    const Packing folder;
    // The cells are one line of CSV, so a cell with a comma or quotes is written as it would be in
    // a table, and the parser takes the quotes off.
    const std::vector<CsvLine> parsed = parseCsv(cells);
    const std::vector<std::string>& all = parsed.at(0).cells;
    // For example, "next,before,2,0,3,1,0,2" has 8 cells, so 2 columns. Row 2 then begins at cell
    // 2 * 2 and gets next 3 and before 1.
    const size_t columns = all.size() / 4;  // a row of names, then three rows of cells
    std::string table;
    for (size_t row = 0; row < 4; ++row) {
      table += row ? text(row) : "id";
      // Every cell is quoted anew and its quotes are doubled, since parsing removed them.
      // Otherwise a comma in "gold:5,i_1:2" would begin a new column.
      for (size_t i = 0; i < columns; ++i) table += ",\"" + replaced(all[row * columns + i], "\"", "\"\"") + "\"";
      table += "\n";
    }
    folder.write("tables/base_copy.csv", table);
    // This makes i_1 and gold the known goods, so i_2 and golds are names of nothing.
    folder.write("tables/base_item.csv", "id,code\n1,gold\n");
    folder.write("tables/links.yaml", std::string(links) + "\n");
    folder.write("texts/all.csv", "name,number,en\nFord/gate,,Gate\n");
    CAPTURE(links);
    CAPTURE(cells);
    CHECK(folder.problems() == (*problem ? "tables/base_copy.csv:" + std::string(problem) + "\n" : ""));
  }
}

TEST_CASE("an incomplete hero is refused, and so is a patch for a missing operation") {
  const Packing folder;
  // Hero 1 lacks nearly everything, while row 2 has card_type 3 and isn't held to the rules for
  // heroes at all. skillProperty should look like "2:7", with the career before the colon.
  folder.write("tables/base_pet.csv", "id,card_type,urlPic,career,skillProperty\n1,1,1,2,7\n2,3,,,\n");
  folder.write("tables/base_skill.csv", "id,state\n7,Skill1\n");
  folder.write("tables/base_avatar.csv", "id,pid\n1,1\n");
  folder.write("tables/base_ride.csv", "id,urlPic\n5001,5001\n");
  // One bare row brings many problems, so this case looks for single lines instead of comparing
  // the whole report. The blank avatar check passes because base_avatar has a row whose pid is
  // hero 1.
  const std::string problems = folder.problems();
  CHECK(problems.find("base_pet.csv:2: urlPic: there is no picture icon/roleHead/1\n") != std::string::npos);
  CHECK(problems.find("base_ride.csv:2: urlPic: there is no picture icon/head/5001\n") != std::string::npos);
  CHECK(problems.find("hero 1 needs a row in base_grow_change\n") != std::string::npos);
  CHECK(problems.find("skillProperty: \"7\" doesn't begin with the hero's career, 2:\n") != std::string::npos);
  CHECK(problems.find("skillProperty: the hero's page shows the first skill whose id ends in 2, not 7\n") != std::string::npos);
  CHECK(problems.find("base_avatar") == std::string::npos);
  CHECK(problems.find("hero 2") == std::string::npos);

  // A second folder, so that the hero's problems don't mix with those of the patch.
  const Packing game;
  game.write("patches/door.lua", "patch(\"PackDoor\", \"Ringg\", function(self, original) original() end)");
  const PackOptions options{game.path + "/content", game.path + "/art", game.path + "/out", game.path + "/makers.key"};
  const PackResult refused = pack(options);
  REQUIRE(refused.problems.size() == 1);
  CHECK(refused.problems[0].text.find("Ringg") != std::string::npos);
  // Replaces the file with the same patch for Ring, which PackDoor does describe. It shows that
  // the name was the sole reason for the refusal.
  game.write("patches/door.lua", "patch(\"PackDoor\", \"Ring\", function(self, original) original() end)");
  CHECK(pack(options).problems.empty());
}

TEST_CASE("texts use one name for one thing, and the punctuation of their language") {
  const Packing folder;
  // The first two entries map a word to the one used instead. traditional lists characters that
  // may not stand in Chinese texts, and kept names a text that is exempt as it is, here from the
  // rule about half-width signs.
  folder.write("texts/wording.yaml", "en: {car: wagon}\nzh_CN: {皮肤: 涂装}\ntraditional: [連戰]\nkept: [\"好,走\"]\n");
  // What passes matters as much as what is refused. "Scarce cargo" contains car, but not as a
  // word, while "Cars" is caught in spite of its capital and plural. Chinese has no blanks between
  // words, so 皮肤 is found inside VIP皮肤. A comma after {0}, or one with a blank behind it, passes.
  // A sentence may end inside a closing quote or tag, as ？” and 。</i> do.
  folder.write(
      "texts/all.csv",
      "name,number,en,zh_CN\n,1,Scarce cargo,\"好,走\"\n,2,Two Cars,VIP皮肤\n,3,Go  on,戰车\n,4,Go on,\"来,走\"\n,5,Go on,\"{0},走, 涂装\"\n,6,Go on.,走\n,7, to {0}.,去{0}\n,8,Go on?,他问：“走吗？”\n,9,Go:,走:\n,10,Go <i>on</i>.,<i>走。</i>\n");
  // The two blanks in "a  car" aren't reported: code is no column of texts, unlike the two name
  // columns.
  folder.write("tables/base_item.csv", "id,name_lang_en,name_lang_hans,code\n1,A car,车,a  car\n");
  folder.write("views/Shed.yaml", "title: Shed\nzh_CN: {Shed: 皮肤}\n");
  CHECK(folder.problems() == "texts/all.csv:3: \"Two Cars\" says car, which is called wagon\n"
                             "texts/all.csv:3: \"VIP皮肤\" says 皮肤, which is called 涂装\n"
                             "texts/all.csv:4: \"Go  on\" has two blanks in a row\n"
                             "texts/all.csv:4: \"戰车\" has a traditional character, 戰\n"
                             "texts/all.csv:5: \"来,走\" has a half-width sign after a Chinese character\n"
                             "texts/all.csv:7: \"走\" is no whole sentence, as it is in en\n"
                             "texts/all.csv:10: \"走:\" has a half-width sign after a Chinese character\n"
                             "tables/base_item.csv:2: \"A car\" says car, which is called wagon\n"
                             "views/Shed.yaml:2: \"皮肤\" says 皮肤, which is called 涂装\n");
}

TEST_CASE("a row that refers to a missing row is refused") {
  const Packing folder;
  // The first row refers to 102, which exists; an empty mark and a 0 in foes mean that there is
  // none.
  folder.write("tables/base_copy.csv", "id,nextPass,foes,side,mark\n101,102,\"1,2\",left,\n102,103,0,up,cross\n");
  // The link goes to foes.kind, so the numbers 1 and 2 are looked up among the kinds 1 and 3 and
  // not among the ids 7 and 8. That is why 2 is refused and 1 isn't.
  folder.write("tables/foes.csv", "id,kind\n7,1\n8,3\n");
  folder.write("tables/links.yaml",
               "base_copy:\n  nextPass: base_copy\n  foes: foes.kind\n  gate: foes\n  side: [left, right]\n  mark: symbols/\n");
  CHECK(folder.problems() ==
        "tables/base_copy.csv:3: nextPass: there is no 103 in base_copy\ntables/base_copy.csv:2: foes: there is no 2 in foes.kind\n"
        "tables/links.yaml:4: there is no base_copy.gate\n"
        "tables/base_copy.csv:3: side: there is no up\ntables/base_copy.csv:3: mark: there is no picture symbols/cross\n");
}

TEST_CASE("a chapter's painting has a place for each of its stages, or for none") {
  const Packing folder;
  // A chapter is a type and a part together. Stages 1 and 2 form one, stage 3 another, although it
  // has part 1 as well, and stage 4 a third. The map stands at the first stage of the chapter.
  folder.write("tables/base_copy.csv", "id,type,part,map\n1,1,1,ford\n2,1,1,\n3,2,1,hill\n4,1,2,plain\n");
  // ford has one place for two stages and is refused. hill has one place for its one stage, and
  // plain has none, which is allowed for any number.
  folder.write("tables/base_copy_map.csv", "name,places\nford,8|62|hut\nhill,8|62|hut\nplain,\n");
  CHECK(folder.problems() == "tables/base_copy_map.csv:2: places: 1 for the 2 stages of the chapter that 1 begins\n");
}

TEST_CASE("an event without a page, a picture or words of its own is refused") {
  const Packing folder;
  folder.write("views/PackDoor.yaml", "kind: float\nunseen: [others]\n");
  folder.write("texts/all.csv", "name,number,en\nGames/well,,Well\nGames/wellInfo,,Make a wish.\nPlan/7,,Fair\n");
  // These plans find their texts by key, Games/well and Games/wellInfo; event plans find theirs by
  // id, Plan/7 and Plan/7/info. An empty pic or jump is no mistake.
  folder.write("world/game_plans.csv", "id,key,pic,jump\n5,well,,PackDoor\n6,wel,,\n");
  // Ids are shared between the two tables: 5 is already a game plan, so the second row is refused
  // although nothing else in this table has that id.
  folder.write("world/event_plans.csv", "id,pic,jump\n7,coin,PackDor\n5,,\n");
  CHECK(folder.problems() == "world/game_plans.csv:3: there is no text Games/wel\n"
                             "world/game_plans.csv:3: there is no text Games/welInfo\n"
                             "world/event_plans.csv:2: there is no text Plan/7/info\n"
                             "world/event_plans.csv:2: jump: there is no view PackDor\n"
                             "world/event_plans.csv:2: pic: there is no picture icon/activityyy/coin\n"
                             "world/event_plans.csv:3: another event has the id 5\n"
                             "world/event_plans.csv:3: there is no text Plan/5\n"
                             "world/event_plans.csv:3: there is no text Plan/5/info\n");
}

TEST_CASE("an event has everything that the page of its kind shows") {
  const Packing folder;
  folder.write(
      "texts/all.csv",
      "name,number,en\nPlan/1,,Oaks\nPlan/1/info,,Oaks.\nPlan/2,,Elms\nPlan/2/info,,Elms.\nPlan/2/goal,,Elm {0}\nWare/nuts,,Nuts\n");
  // Each column asks for something more: text for a text Plan/id/goal, goals for rows in
  // event_goals, foes for a row of the named table under each goal's id. With ware "own" the plan
  // needs a ware with its own id, with "some" any ware of the plan.
  folder.write("world/event_kinds.csv",
               "kind,type,text,goals,foes,ware\ndays,3,goal,1,,\nbout,4,,1,base_copy,\nsale,9,,,,own\nshop,5,,,,some\n");
  // Writes all three tables on each call, so nothing remains from the call before. Lists without
  // rows still get their header.
  const auto refused = [&](const char* plans, const char* goals, const char* wares) {
    folder.write("world/event_plans.csv", std::string("id,kind,type\n") + plans);
    folder.write("world/event_goals.csv", std::string("id,plan\n") + goals);
    folder.write("world/event_wares.csv", std::string("id,plan,name,product,price,award\n") + wares);
    return folder.problems();
  };
  // A goal's id is the plan's id and one more digit, so plan 2 has 20 to 29 and 21 is its first.
  CHECK(refused("2,days,3\n", "21,2\n", "") == "");
  CHECK(refused("1,days,4\n", "", "") == "world/event_plans.csv:2: type: that of days is 3\n"
                                         "world/event_plans.csv:2: there is no text Plan/1/goal\n"
                                         "world/event_plans.csv:2: there is no 11 in event_goals\n");
  // Goal 21 says that it belongs to plan 1, whose goals are 10 to 19. This content has no
  // base_copy, so both goals also lack their foe.
  CHECK(refused("1,bout,4\n", "11,1\n21,1\n", "") == "world/event_goals.csv:2: there is no 11 in base_copy\n"
                                                     "world/event_goals.csv:3: id: a goal of 1 is 10 to 19\n"
                                                     "world/event_goals.csv:3: there is no 21 in base_copy\n");
  CHECK(refused("1,sale,9\n2,shop,5\n", "", "") == "world/event_plans.csv:2: there is no 1 in event_wares\n"
                                                   "world/event_plans.csv:3: nothing in event_wares is of this plan\n");
  // The ware of the sale passes with nothing but its id and plan. Those of the shop need more: 3
  // has a product and passes, 4 has no name, 5 has an award but no price, and 6 has a name without
  // a text.
  CHECK(refused("1,sale,9\n2,shop,5\n", "", "1,1,,,,\n3,2,nuts,7,,\n4,2,,,5,gold:1\n5,2,nuts,,,gold:1\n6,2,figs,7,,\n") ==
        "world/event_wares.csv:4: name: nothing stands there\n"
        "world/event_wares.csv:5: it needs a price and an award, or a product, which has both\n"
        "world/event_wares.csv:6: there is no text Ware/figs\n");
}

TEST_CASE("a page has its own ground or its area's, and a missing ground is refused") {
  const Packing folder;
  // An empty file will do, as only the existence of the ground is at stake.
  writeFile(folder.path + "/art/backdrops/page-moor.jpg", "");
  folder.write("grounds.yaml", "bag: page-moor\n");
  folder.write("views/bag/PackDoor.yaml", "unseen: [others]\nzh_CN: {More: 更多}\n");
  REQUIRE(folder.problems() == "");
  // The view names no ground, so it gets the one of its area. The area is the folder below views,
  // here bag.
  CHECK(folder.document("Android/ui/views/packdoor", "PackDoor")["ground"] == "page-moor");
  // The wrong ground is reported although no view lies in mail, and the view's own ground is
  // reported apart from that of its area.
  folder.write("grounds.yaml", "bag: page-moor\nmail: page-mor\n");
  folder.write("views/bag/PackDoor.yaml", "unseen: [others]\nground: page-more\nzh_CN: {More: 更多}\n");
  CHECK(folder.problems() == "grounds.yaml:2: there is no ground page-mor\nviews/bag/PackDoor.yaml:2: there is no ground page-more\n");
}

TEST_CASE("items in costs and gifts must be obtainable, explained and useful") {
  const Packing folder;
  folder.write("tables/goods.yaml",
               "made:\n  - {gives: i, of: base_item.next, from: i, way: 3}\nways:\n  3: [prizes]\n  4: [prizes]\nonce: [first]\n");
  folder.write("tables/base_getway.csv", "id,name\n3,Fair\n");
  folder.write("tables/base_item.csv", "id,code,next,property\n1,gold,,\n2,,,\n3,,,\n4,,6,\"{\"\"open\"\":1}\"\n5,,7,\n6,,,\n7,,,\n");
  // Gives i_4, from which i_6 can be made, so the cost of i_6 can be paid. i_2 is given as well,
  // but no cost takes it and it does nothing, hence "of no use".
  folder.write("tables/prizes.csv", "id,award,first\n1,\"gold:5,i_2:1,i_4:1\",i_3:1\n");
  // i_3 is given here and in the column first of prizes, yet neither helps: no way leads to finds,
  // and first is listed as giving once.
  folder.write("tables/finds.csv", "id,award\n1,i_3:1\n");
  folder.write("tables/upgrades.csv", "id,cost\n1,gold:2\n2,i_3:1\n3,i_5:1\n4,\"i_6:1,i_7:2\"\n");
  CHECK(folder.problems() == "tables/goods.yaml:5: there is no 4 in base_getway\n"
                             "tables/upgrades.csv:3: no way leads to i_3: tables/goods.yaml\n"
                             "tables/upgrades.csv:4: nothing gives i_5\n"
                             "tables/upgrades.csv:5: nothing gives i_7\n"  // it is made only from i_5
                             "tables/prizes.csv:2: i_2 is of no use\n");
}

TEST_CASE("a stat that no hero fights with is refused, and so is a link to a view that can't open") {
  const Packing folder;
  folder.write("tables/goods.yaml", "used: []\n");
  folder.write("tables/base_pet.csv", "id,heroType\n1,1\n");
  // The one hero has heroType 1 and fights with pAtk, so that row passes and mAtk is refused.
  folder.write("tables/base_gem.csv", "id,property\n1,\"{\"\"pAtk\"\":3}\"\n2,\"{\"\"mAtk\"\":3}\"\n");
  // Both are listed as pages, but only PackDoor is a described class. So being listed isn't enough
  // for a link, neither from a menu nor from a scene's viewName.
  folder.write("views.yaml", "pages: [PackShut, PackDoor]\n");
  folder.write("tables/base_menu.csv", "id,view\n1,PackDoor\n2,PackShut\n");
  folder.write("scenes/a.yaml", "name: A\nchildren:\n  - {name: B, viewName: PackShut}\n");
  const std::string problems = folder.problems();
  CHECK(problems.find("tables/base_gem.csv:3: property: no hero fights with mAtk\n") == 0);
  CHECK(problems.find("tables/base_menu.csv:3: the view PackShut has no class\n") != std::string::npos);
  CHECK(problems.find("scenes/a.yaml:3: the view PackShut has no class\n") != std::string::npos);
  CHECK(problems.find("PackDoor has no class") == std::string::npos);
}

TEST_CASE("a menu entry whose red dot doesn't exist is refused") {
  const Packing folder;
  // The end of this name is known only while the game runs, so any path that begins with
  // root/formation/btn_ counts as grown.
  writeFile(folder.path + "/src/badges.cpp", "root.add(\"formation\")->add(\"btn_\" + text(row->red));\n");
  // A rule can light a dot, too: the path sign>weekly is root/sign/weekly in the menu. The first
  // menu row names two dots in one cell, and both exist.
  folder.write("world/rules/reds.yaml", "Reds.tell:\n  - reply path = \"sign>weekly\"\n");
  folder.write("tables/base_menu.csv", "id,red\n1,\"root/formation/btn_2,root/sign/weekly\"\n2,root/formation/bnt_2\n");
  const PackResult result = folder.run("src");
  REQUIRE(result.problems.size() == 1);
  CHECK(result.problems[0].text == "no red dot grows at root/formation/bnt_2");
  CHECK(result.problems[0].line == 3);
}

TEST_CASE("code that misspells a text's name, or uses its number, is refused") {
  const Packing folder;
  writeFile(
      folder.path + "/src/bag.cpp",
      "unmet(tell, isFull ? \"Bag/full\" : \"Bag/emty\");\nsay(\"Bga/full\");\nterm(\"Bag/tab\" + text(tab));\nsay(TextId(7));\nsay(TextId(70 + tab));\nrefuse(\"Bag/ful\", 1);\n");
  folder.write("texts/all.csv", "name,number,en\nBag/full,7,Full\nBag/tab1,,Gems\n");
  std::string problems;
  for (const Problem& problem : folder.run("src").problems) problems += text(problem.line) + ": " + problem.text + "\n";
  CHECK(
      problems ==
      "1: there is no text Bag/emty\n2: there is no text Bga/full\n4: code calls a text by its name, not 7\n6: there is no text Bag/ful\n");
}

TEST_CASE("a request's rule that has other parameters than the request is refused") {
  const Packing folder;
  writeFile(folder.path + "/src/stall.cpp", "  api(\"Stall.buy\", {});\n  api(\"Stall.sell\", {});\n");
  // A request arrives with ask alone, so the id in the head of Stall.buy would never be filled.
  // Stall.sell reads ask.id and passes.
  folder.write("world/rules/stall.yaml", "Stall.buy(id): [reply id]\nStall.sell: [reply id = ask.id]\n");
  const PackResult result = folder.run("src");
  REQUIRE(result.problems.size() == 1);
  CHECK(result.problems[0].text == "the game gives nothing but \"ask\", and more stands in the head of Stall.buy");
}

TEST_CASE("requests.txt lists all requests with their parameters, replies and callers") {
  const Packing folder;
  // Neither a comparison with a name nor a name in a comment is a call, so this file isn't listed
  // as a caller.
  writeFile(folder.path + "/src/stall.cpp", "if (api == \"Stall.buy\") return;\n// \"Stall.count\"\n");
  writeFile(folder.path + "/src/trade.cpp", "  api(\"Stall.buy\", {{\"id\", id}});\n");
  // Stall.buy replies soldOut from its own else and left through Stall.count. day isn't among its
  // parameters, as the rule itself passes it. Stall.look is listed because a rule pushes it, with
  // that rule's file as its caller, and wares.all counts as wares. Stall.count is called by
  // another rule only and gets no line.
  folder.write(
      "world/rules/stall.yaml",
      "Stall.buy:\n  - require ask.id else {soldOut = 1}\n  - call Stall.count with ask = {day = 1}\n  - push api to 0 with api = \"Stall.look\"\n"
      "Stall.count: [reply left = ask.day]\nStall.look: [reply wares.all = 1]\n");
  folder.run("src");
  CHECK(readFile(folder.path + "/out/requests.txt") ==
        "Stall.buy(id) → left, soldOut  " + folder.path + "/src/trade.cpp\nStall.look() → wares  content/world/rules/stall.yaml\n");
}

TEST_CASE("a rule for a fight's end is refused if it doesn't call Fight.over") {
  const Packing folder;
  // A fight's end is named in two ways here, by the base class and by make<FightEndStage>, and
  // both lead to a check of the rule.
  writeFile(folder.path + "/src/raid.cpp",
            "FightEndRaid() : FightEndBase(\"Raid.endFight\", {}) {}\nmake<FightEndStage>(\"Siege.end\", keys);\n");
  // The call in Siege.end stands inside an if and still counts. Raid.endFight has no call at all.
  folder.write(
      "world/rules/raids.yaml",
      "Fight.over(won): [reply won]\nRaid.endFight:\n  - set done = 1\nSiege.end:\n  - if 1:\n      - call Fight.over with won = 1\n");
  const PackResult result = folder.run("src");
  REQUIRE(result.problems.size() == 1);
  CHECK(result.problems[0].text == "a fight ends with Raid.endFight, whose rule has to call Fight.over");
}

TEST_CASE("a waiting prize that no red dot announces is refused") {
  const Packing folder;
  writeFile(folder.path + "/src/stall.cpp",
            "api(\"Stall.prize\", {});\napi(\"Stall.buy\", {});\napi(\"Fair.prize\", {});\napi(\"Fair.look\", {});\n");
  // Stall.prize grants through Stall.give and takes nothing for it, so it counts as a prize that
  // waited. Stall.buy grants through the same rule but takes a payment, so it doesn't.
  folder.write("world/rules/stall.yaml",
               "Stall.buy:\n  - pay \"gold:5\"\n  - call Stall.give\nStall.give: [grant \"gold:1\"]\nStall.prize: [call Stall.give]\n");
  // Fair.waits announces Fair.prize although they stand in different files: the name before the
  // dot joins them. Fair.look gives nothing and needs no dot.
  folder.write("world/rules/fair.yaml", "Fair.waits: [set result = list()]\n");
  folder.write("world/rules/fair_days.yaml", "Fair.prize: [grant \"gold:1\"]\nFair.look: [set done = 1]\n");
  const PackResult result = folder.run("src");
  REQUIRE(result.problems.size() == 1);
  CHECK(result.problems[0].text == "Stall.prize pays what has waited, but no rule \"waits\" lights a red dot for it");
}

TEST_CASE("a table with the name of another feature's table is refused") {
  const Packing folder;
  folder.write("world/replies/stall.yaml", "prizes: ''\n");
  // Both files add a field to user, which is allowed. user_stall stands in both as well, and there
  // the second file is refused.
  folder.write("world/records/fair.yaml", "user_stall:\n  key: id\n  new: {id: 0}\nuser:\n  new: {fairs: 0}\n");
  folder.write("world/records/stall.yaml", "user:\n  new: {stalls: 0}\nuser_stall:\n  new: {id: 0}\nprizes:\n  new: {id: 0}\n");
  writeFile(folder.path + "/src/features/mounts/ports.cpp", "PORT(RidePort);\nPORT(Port_Maid);\n");
  writeFile(folder.path + "/src/features/stall/ports.cpp", "PORT(Port_RidePet);\n");  // takes two keys that RidePort takes, too
  std::string problems;
  for (const Problem& problem : folder.run("src").problems) problems += problem.text + "\n";
  CHECK(problems == "user_stall is a table of world/records/fair.yaml: another one needs another name\n"
                    "replies carry something else as prizes: a table needs another name\n"
                    "user_ride_challenge belongs to Port_RidePet: this table needs a name of its own\n"
                    "user_ride_chip belongs to Port_RidePet: this table needs a name of its own\n");
}

TEST_CASE("a table whose first level isn't the one that opens its function is refused") {
  const Packing folder;
  folder.write("tables/goods.yaml", "used: []\n");
  // Type 1 of base_experience goes with function 2600, and type 3 with 2601. Type 2 goes with none
  // of these rows.
  folder.write("tables/base_openfunc.csv", "id,typeID,lv\n1,2601,16\n2,2600,10\n");
  // The lowest level of a type counts, not the first in the file: type 3 has 18 and then 16, which
  // agrees with 2601. Type 1 begins at 12, but 2600 opens at 10.
  folder.write("tables/base_experience.csv", "id,type,open_lv\n1,1,12\n2,3,18\n3,3,16\n4,2,1\n");
  CHECK(folder.problems() == "tables/base_experience.csv:2: open_lv: 2600 opens at level 10, says base_openfunc\n");
}

TEST_CASE("packing again writes only what changed") {
  const Packing folder;
  for (int i = 0; i < 200; ++i) folder.write("data/d" + text(i) + ".yaml", "a: {number: " + text(i) + "}\n");
  CHECK(folder.run().written.size() == 206);  // 200 bundles, and the package, manifest, catalogue, lists and version
  CHECK(folder.run().fresh);
  folder.write("data/d7.yaml", "a: {number: 1000}\n");
  const PackResult result = folder.run();
  // One changed number touches its bundle and the three files that describe the release. The
  // package and the two lists are as before and aren't written.
  CHECK(join(result.written) == "Android/d7,Android/Android,Android/assetbundleinfo,Android/version.txt");
  // Without its document a bundle has to leave the output as well, or old files would pile up
  // there.
  std::filesystem::remove(folder.path + "/content/data/d9.yaml");
  folder.run();
  CHECK_FALSE(isFile(folder.path + "/out/Android/d9"));

  // A refused run changes nothing, and a damaged file is written again.
  const std::string catalogue = readFile(folder.path + "/out/Android/assetbundleinfo"), d8 = readFile(folder.path + "/out/Android/d8");
  // This change is valid by itself. It makes the refused run below have something new to write, so
  // an unchanged catalogue proves that nothing was released.
  folder.write("data/d7.yaml", "a: {number: 1001}\n");
  folder.write("sounds/all.csv", "bundle,name,source,volume,pitch\nsounds,horn,sounds/horn,1,\n");
  // The file exists and has the right name but isn't Ogg data. That throws instead of adding to
  // the list of problems.
  writeFile(folder.path + "/art/sounds/horn.ogg", "<html>");
  CHECK_THROWS_AS(folder.run(), std::runtime_error);
  CHECK(readFile(folder.path + "/out/Android/assetbundleinfo") == catalogue);
  std::filesystem::remove(folder.path + "/content/sounds/all.csv");
  // The damage keeps the length, so the size alone can't show it.
  writeFile(folder.path + "/out/Android/d8", std::string(d8.size(), '?'));
  folder.run();
  CHECK(readFile(folder.path + "/out/Android/d8") == d8);
  // If moving a release into place was interrupted, the next run completes it.
  for (const std::string file : {"Android/d8", "packed.json"}) moveFile(folder.path + "/out/" + file, folder.path + "/out/.new/" + file);
  // The files in .new are moved into place before anything is compared, so the release is whole
  // again and nothing is left to write.
  CHECK(folder.run().fresh);
  CHECK(readFile(folder.path + "/out/Android/d8") == d8);
  std::filesystem::remove(folder.path + "/out/Android/d8");
  // The record of the last run is now cut off in the middle, and d8 is gone. The run has to do
  // without the record and still write the same bytes.
  writeFile(folder.path + "/out/packed.json", readFile(folder.path + "/out/packed.json").substr(0, 1000));
  folder.run();
  CHECK(readFile(folder.path + "/out/Android/d8") == d8);
  // The output meets the same change: Android/d7 was a file and now has to be a folder that holds
  // deep.
  folder.write("data/d7/deep.yaml", "a: {number: 7}\n");  // a folder replaces the file of this name
  std::filesystem::remove(folder.path + "/content/data/d7.yaml");
  CHECK(folder.problems() == "");
}

TEST_CASE("a scene is built as its document says") {
  // Paths begin at the object that has the component, and "/" is that object itself. The first
  // Ring has no "with" and gets the argument of the event; the second gets 10.
  const Json document = Json::parse(
      R"({"name": "Gate", "position": [1, 2, 3], "components": {"PackDoor": {"speed": 2, "wall": "Wall/Tower", "others": ["Wall", "/"],
      "onOpened": [{"call": "Ring", "on": "Wall"}, {"call": "Ring", "on": "Wall", "with": 10}, {"call": "setActive", "on": "Wall/Tower", "with": false}]}},
      "children": [{"name": "Wall", "components": {"PackDoor": {}}, "children": [{"name": "Tower"}]}]})");
  const Ref<SceneObject> gate = build(document);
  CHECK(gate->active());
  CHECK(gate->local.position == Vec3(1, 2, 3));
  // Copied before any event is raised, so both start with rung at 0 and the tower active.
  const Ref<SceneObject> copy = instantiate(gate);
  // Everything is looked up again in each of the two. References and calls of the copy have to
  // lead to its own parts; if they still led to the gate's, door->wall would differ and the copy's
  // wall wouldn't ring.
  for (const Ref<SceneObject>& one : {gate, copy}) {
    const Ref<PackDoor> door = one->get<PackDoor>(), wall = one->child("Wall")->get<PackDoor>();
    CHECK(door->speed == 2);
    CHECK(door->wall == one->child("Wall/Tower"));
    CHECK((door->others.size() == 2 && door->others[0] == wall && door->others[1] == door));
    door->onOpened(3);
    // 3 from the event and 10 from the document.
    CHECK(wall->rung == 13);
    CHECK_FALSE(one->child("Wall/Tower")->active());
  }
  destroyNow(gate);
  destroyNow(copy);
  loop.destroyEnded();

  // Empties the list of errors first, so that the comparison below sees those of this document
  // alone.
  takeErrors();
  // A value that doesn't fit is logged with its path and doesn't stop the building, so there is an
  // object to destroy here, too.
  destroyNow(build(Json::parse(R"({"name": "Gate", "children": [{"components": {"PackDoor": {"speed": "fast"}}}]})")));
  CHECK(join(takeErrors()) == "Gate: children.0.components.PackDoor.speed: it can't be \"fast\"");
  loop.destroyEnded();
}

TEST_CASE("rows fill in the variables of patterns") {
  const Packing folder;
  // Each row is put through the pattern named after its table, and the columns become variables:
  // $model is orc and $height is 2.
  folder.write("battle/troops.csv", "model,height,art\norc,2,grunt\n");
  folder.write("battle/troops/default.yaml", R"(
$asset: troops/$model
blows: [first, {$each: {blows: {model: $model}}, $as: "${model}_$blow"}]
voice: [{$each: {recordings: {like: $dieSound}}, $as: $recording}]
)");
  writeFile(folder.path + "/art/index.json", R"({"units/grunt": {"dieSound": "ugh-1"}})");
  // The row's art, grunt, leads to ugh-1 in the index, and the recordings like it are numbered on
  // from there. Since ugh-3 doesn't exist, the series ends at ugh-2, and ugh-4 isn't part of it.
  for (const char* recording : {"ugh-1.ogg", "ugh-2.wav", "ugh-4.ogg"}) writeFile(folder.path + "/art/" + recording, "");
  // Here the column pattern picks the file. Cut leaves at empty and takes the default 24; Hew has
  // 30 but no effect, and then the whole key effect is left out.
  folder.write("battle/blows.csv", "model,blow,pattern,at,effect\norc,Cut,slash,,spark\norc,Hew,heavy,30,\n");
  // height isn't a column of blows; $from fetches it from the row of the same model in troops. So
  // reach is 2 * 0.75 = 1.5 unless something gives another, and the window of Cut is 24 to 24 + 4.
  folder.write("battle/blows/slash.yaml", R"(
$asset: blows/$model/$blow
$defaults: {at: 24, reach: $height*0.75}
$from: {troops: {model: $model}}
window: [$at, $at+4]
effect: {name: fx/$effect}
box: {$use: box, $with: {size: $reach}, side: left}
)");
  // size is 1 only if the user gives none. The keys beside $use go over those of the pattern, so
  // side becomes left in slash.
  folder.write("battle/blows/box.yaml", "{$defaults: {size: 1}, size: $size, side: right}");
  // Builds on slash, which itself builds on box. reach 3 replaces the default 1.5, box keeps that
  // size and changes only its side, and $$ stands for a plain $.
  folder.write("battle/blows/heavy.yaml", "{$use: slash, $with: {reach: 3}, box: {side: both}, price: $$5}");
  REQUIRE(folder.problems() == "");
  CHECK(folder.document("Android/troops", "orc").dump() == R"({"blows":["first","orc_Cut","orc_Hew"],"voice":["ugh-1","ugh-2"]})");
  CHECK(folder.document("Android/blows/orc", "Cut").dump() ==
        R"({"window":[24,28],"effect":{"name":"fx/spark"},"box":{"size":1.5,"side":"left"}})");
  CHECK(folder.document("Android/blows/orc", "Hew").dump() == R"({"window":[30,34],"box":{"size":3,"side":"both"},"price":"$5"})");

  writeFile(folder.path + "/art/index.json", R"({"units/grunt": {"dieSound": "ugh-1", "play": {"move": [[2, 60], [2, 60]]}}})");
  CHECK(folder.problems().find("troops.csv:2: grunt would glide") != std::string::npos);
}

TEST_CASE("a pattern that doesn't fit is reported with its row") {
  // Each pattern has one fault. $typo is no column; two depend on themselves, a pattern and a
  // default; id 8 isn't in the table, whose one row is 7; one names no asset; and pack_row has no
  // field size.
  for (const auto& [pattern, problem] :
       {std::pair{"{$asset: a/$id, x: $typo}", "nothing fills $typo"},
        {"{$use: default}", "stands on itself"},
        {"{$asset: a/$id, $defaults: {x: $x}, y: $x}", "$x stands on itself"},
        {"{$asset: a/$id, $from: {rows: {id: 8}}}", "rows has no row"},
        {"{x: 1}", "neither $asset nor $assets"},
        {"{$asset: a/$id, class: pack_row, size: $id}", "default.yaml: size: pack_row has no field size"}}) {
    const Packing folder;
    folder.write("battle/rows.csv", "id\n7\n");
    folder.write("battle/rows/default.yaml", pattern);
    const std::string told = folder.problems();
    CAPTURE(told);
    // The fault is in the pattern, but it is found while a row is filled in, so the report begins
    // with that row.
    CHECK(told.starts_with("battle/rows.csv:2: "));
    CHECK(told.find(problem) != std::string::npos);
  }
}

TEST_CASE("a hero whose skills deal no damage can't get a bonus to skill damage") {
  for (const auto& [blows, problem] : {std::pair{"10", ""}, {"", "tables/base_pet.csv:2: 7 raises the damage of skills"}}) {
    const Packing folder;
    // Skill 2 gets the damage 10 or none. Skill 1 deals damage in both runs but is the plain
    // attack, so it doesn't save the bonus that skill 3 brings with buff 7.
    folder.write("tables/base_skill.csv",
                 format("id,type,state,damageIds,buffIds\n1,0,Attack,10,\n2,1,Skill1,{0},\n3,3,AoYi1,,7\n", blows));
    folder.write("tables/base_skill_buff.csv", "id,data\n7,\"{\"\"hurtSkillM\"\":5}\"\n");
    folder.write("tables/base_pet.csv", "id,skillProperty,skillAoyiProperty\n1001,\"1:1,2\",1:3\n");
    const std::string told = folder.problems();
    CHECK_MESSAGE(told.starts_with(problem), told);
    // Any report starts with an empty string, so the check above can't fail for the first entry.
    // This one makes sure that nothing at all is reported there.
    CHECK(told.empty() == std::string(problem).empty());
  }
}

TEST_CASE("moves that can never land, skills without a move, and foes' skills with a hero's share of damage are refused") {
  for (const auto& [fields, problem] : {std::pair{"hits: [{activeFramesBegin: 4, activeFramesEnd: 5}]", "shorter than a step"},
                                        {"hits: [{activeFramesBegin: 4, activeFramesEnd: 16}]", "beyond its clip"},
                                        {"projectiles: [{speed: [0, 0, 20], hurtBox: {radius: 0.2}}]", "passes through its target"},
                                        {"totalFrames: 20", "skill 2 needs a move Skill1 of orc"},
                                        {"totalFrames: 20", "skill 2: a foe's blow is as hard as base_skill_damage says"}}) {
    const Packing folder;
    // Skill 1 is content with the move Attack1 and the data 1. Skill 2 has no move Skill1 and a
    // data of 1.8, so it is refused in each run. Skill 3 is passive and needs no move.
    folder.write("tables/base_skill.csv", "id,type,state,data\n1,0,Attack,1\n2,1,Skill1,1.8\n3,5,Passive,\n");
    folder.write("tables/base_enemy.csv", "id,urlSwf,attacks,skill\n20001,orc,1,\"2,3\"\n");
    folder.write("battle/moves.csv", "model,move\norc,Attack1\n");
    folder.write("battle/moves/default.yaml", "{$asset: moves/$model/$move, class: MoveInfo, " + std::string(fields) + "}");
    const std::string told = folder.problems();
    CAPTURE(told);
    // Because skill 2 adds its problems in every run, the expected one is searched for and not
    // compared with the whole report.
    CHECK(told.find(problem) != std::string::npos);
    CHECK(told.find("skill 1") == std::string::npos);
    CHECK(told.find("skill 3") == std::string::npos);
  }
}

TEST_CASE("a lasting buff that a hero would get from two sources is refused") {
  const Packing folder;
  // Buff 11 comes from skills 1 and 2 of the same hero, yet passes: skill 1 has type 0, that of an
  // attack, and skill 2 alone has the type 5 of a passive one.
  folder.write("tables/base_skill.csv", "id,type,buffIds\n1,0,11\n2,5,11\n3,3,12\n4,5,13\n5,3,12\n");
  folder.write("tables/base_skill_buff.csv", "id\n11\n12\n13\n14\n");
  // Hero 1 has skill 3 as its art, and 1:2 in aoyifrom points to hero 2, whose art is skill 5;
  // both give buff 12. Buff 14 stands with both heroes but only once with each, so it passes.
  folder.write("tables/base_pet.csv",
               "id,skillProperty,skillAoyiProperty,aoyi,aoyifrom,buffs\n1,\"1:1,2\",1:3,3,1:2,14\n2,1:4,1:5,5,,14\n");
  // The building's skin gives buff 13 to heroes, and hero 2 has it already from skill 4.
  folder.write("tables/base_tower_building_skin.csv", R"(id,property
1,"{""buffs"":[{""id"":13,""target"":""1""}]}"
)");
  const std::string told = folder.problems();
  CAPTURE(told);
  CHECK(told.find("base_pet.csv:2: the hero gets buff 12 from skill 3 and a master's art") != std::string::npos);
  CHECK(told.find("base_pet.csv:3: the hero gets buff 13 from skill 4 and base_tower_building_skin") != std::string::npos);
  CHECK(told.find("buff 11") == std::string::npos);
  CHECK(told.find("buff 14") == std::string::npos);
}

TEST_CASE("a wave whose foe has no fighter is refused") {
  const Packing folder;
  // Foe 1 is an orc, which has a fighter. Foe 2 is an elf, which has none, and foe 3 has no row
  // here at all.
  folder.write("tables/base_enemy.csv", "id,urlSwf\n1,orc\n2,elf\n");
  folder.write("battle/fighters.csv", "model\norc\n");
  // The keys "1" and "2" are waves with lists of foes. Foe 3 stands in the second, so the check
  // can't end with the first wave or at the first problem.
  folder.write("tables/raids.csv", R"(id,enemyData
7,"{""1"":[{""id"":1,""amount"":3},{""id"":2,""amount"":1}],""2"":[{""id"":3,""amount"":1}]}"
)");
  const std::string told = folder.problems();
  CAPTURE(told);
  CHECK(told.find("foe 1") == std::string::npos);
  CHECK(told.find("tables/raids.csv:2: enemyData: foe 2") != std::string::npos);
  CHECK(told.find("tables/raids.csv:2: enemyData: foe 3") != std::string::npos);
}
