/*
 * Turns the source of a cell, be it an award text, a table row or a record of the player, into one
 * flat record. SetData resets the record and chooses the path. A text is split by Award2Dict, and
 * Award2BaseData finds its row; objects go to a registered CellRule if one names their type, and
 * otherwise through a chain of casts. Both the text path and the casts use SetDataFromBaseData for
 * picture, name and quality, so values that must differ from the row are written after that call.
 */
#include "ui/cells/CommonCellData.h"

#include <algorithm>
#include <map>

#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "services/Language.h"

// Head of a linked list of rules. It is null before any constructor runs, so rules that are global
// objects in other files can register in whatever order they are built.
static const CellRule* cellRules = nullptr;
// Puts the rule at the front, so the one registered last is tried first. The list keeps the bare
// address: a rule must stay alive and in place as long as cells are filled.
CellRule::CellRule(const char* type, Fill fill) : type(type), fill(fill), next(std::exchange(cellRules, this)) {}

// --- table rows

namespace {

// Names the fields to read, so that rows of features in other folders need no code here.
struct RowRule {
  // The last four are the picture bundle, the field with the picture's name, the code for award
  // texts and the field with the id. An empty picture means that the row has no such field and is
  // asked through DefalutURLPic.
  std::string_view type, bundle, picture, prefix, id = "id";
};
// A row whose type isn't listed here leaves the record as it was.
constexpr RowRule rowRules[] = {
    {"base_pet", "icon/head", "", "p_"},
    {"base_enemy", "icon/head", "urlPic", "p_"},
    {"base_wartower", "icon/head", "", "wt_"},
    {"base_tower_building_skin", "icon/head", "iconurl", "sk_"},
    {"base_equip", "icon/equip", "urlPic", "e_"},
    {"base_ride_chip", "icon/ridechip", "urlpic", "rf_", "rfid"},
    {"base_item", "icon/item", "urlPic", "i_"},
    {"base_gem", "icon/gem", "urlPic", "g_"},
    {"base_dress", "icon/dress", "urlpic", "d_"},
    {"base_ride", "icon/ride", "urlPic", "r_"},
    {"base_plan_egg_item", "icon/egg", "urlPic", "ei_"},
    {"base_ride_beast", "icon/ridesoul", "urlPic", "rb_"},
    {"base_dress_new", "icon/dress", "urlpic", "df_"},
    {"base_dress_chip", "icon/dress", "urlPic", "df_"},
    {"base_homeland_statue_equip", "icon/equipicon", "path", "se_"},
};

Json valueOf(const Ref<Object>& row, const Type& type, std::string_view name) {
  // An empty name, or a field that this type lacks, gives a null Json, so rows of different shapes
  // can be read by the same code.
  const Member* member = name.empty() ? nullptr : type.member(name);
  return member && member->kind ? member->kind->write(*member->kind, member->in(type.from(row.get()))) : Json();
}

}  // namespace

void CommonCellData::SetDataFromBaseData(const Ref<Object>& row) {
  if (!row) return logError("CommonCellData::SetUpFromBaseData data is Null!");
  // Equipment shards have no row of their own to read. The record is filled from the whole piece,
  // then gets the name and code of the shards and loses evo and putLv, which belong to the
  // finished piece.
  if (const auto chip = cast<Base_equipChip>(row)) {
    const Ref<Base_equip> whole = EquipPort::ListBaseEquip.find(chip->eid);
    if (!whole) return;
    SetDataFromBaseData(whole);
    name = say("Shards/of", whole->name);
    award = "ef_" + text(chip->eid);
    evo.clear();
    putLv = 0;
    fragment = true;
    return;
  }
  const Type* type = Type::of(*row);
  // A null type matches no rule, so the return below also protects `*type`.
  const auto rule = std::ranges::find(rowRules, type ? type->name : std::string_view(), &RowRule::type);
  if (rule == std::end(rowRules)) return;
  const auto get = [&](std::string_view field) { return valueOf(row, *type, field); };
  urlPicBundle = rule->bundle;
  urlPic = as<std::string>(get(rule->picture));
  quality = as<int>(get("quality"));
  grade = as<int>(get("grade"));
  name = as<std::string>(get("name"));
  info = as<std::string>(get("info"));
  baseId = as<int>(get(rule->id));
  // Replaces whatever award held by the plain code without a count: equipment 1101 gives "e_1101".
  award = std::string(rule->prefix) + text(baseId);
  // Hero rows count quality from 1, while the record counts from 0.
  if (const auto hero = cast<Base_pet>(row)) {
    urlPic = hero->DefalutURLPic();
    --quality;
    grade = 0;
  } else if (const auto fighter = cast<Base_Property>(row); fighter && rule->picture.empty()) urlPic = fighter->DefalutURLPic();
  // These rows count from 1 as well.
  if (rule->type == "base_wartower" || rule->type == "base_tower_building_skin") --quality;
  constexpr int wildShard = 18;  // shards for any hero or holy tower of their quality, which counts from 1 instead of 0
  if (const auto item = cast<Base_item>(row); item && item->type == wildShard) --quality;
  if (rule->type == "base_enemy" && name.empty()) urlPicBundle = "icon/copyselect";
  if (rule->type == "base_ride_chip") {
    grade = std::max(grade, 1);
    fragment = false;
  }
  if (rule->type == "base_dress_chip") fragment = true;
  // For dresses and rides, the description is built by the row itself and replaces the info field
  // read above.
  if (const auto dress = cast<Base_dress>(row)) info = dress->about();
  if (const auto ride = cast<Base_ride>(row)) info = ride->about();
  // Adds how the ride is obtained to the text of its shards.
  if (const auto token = cast<Base_ride_chip>(row); token && token->BaseRide() && !token->BaseRide()->getway.empty())
    info += "\n" + token->BaseRide()->getway;
  if (rule->type == "base_homeland_statue_equip") {
    isShowEquipGodStar = true;
    equipgodStar = as<int>(get("star"));
  }
  if (const auto equip = cast<Base_equip>(row)) {
    // A text such as "3/5", which the cell later splits into stars and places.
    evo = equip->star;
    putLv = equip->putLv;
  }
  if (const auto item = cast<Base_item>(row)) {
    grade = 0;
    if (item->type == 3) urlPicBundle = "icon/equip";
    // |= only adds marks, so one that was set before this call stays.
    fragment |= item->type == 3 || item->type == 12;
    riseStone |= item->type == 5;
    hideNum |= item->type == 7;
  }
}

// --- award texts

static int mainRoleSex() {
  // 0 means that the sex isn't known; Award2Dict then takes the first id of a dress entry.
  const Ref<User_pet> role = port<UserPort>() ? port<UserPort>()->Role() : nullptr;
  return role && role->BasePet() ? role->BasePet()->sex : 0;
}

// Splits an entry into its parts without looking up a row: "i_1101:5" gives type "i", id "1101"
// and num "5". Texts under three characters give an empty type, which SetDataFromString takes as
// nothing to show.
AwardEntry Award2Dict(const std::string& entry) {
  AwardEntry made;
  if (entry.size() < 3) return made;
  const std::vector<std::string> pieces = split(entry, ':');
  const std::vector<std::string> code = pieces.empty() ? pieces : split(pieces[0], '_');
  if (code.empty()) return made;
  const auto piece = [&](size_t at) { return at < code.size() ? code[at] : std::string(); };
  made.type = code[0];
  if (pieces.size() > 1) made.num = pieces[1];
  // The role is only needed for dresses, whose entries can name one id for each sex: "d_11_12:1"
  // gives "12" for sex 2, and otherwise "11".
  const int sex = made.type == "d" || made.type == "ds" || made.type == "df" ? mainRoleSex() : 0;
  // A code without an id, such as "gold:500", gets its id from the code. For "pool" the number
  // after the colon also helps to choose the item.
  if (code.size() == 1) made.id = text(SystemType2Id(code[0], code[0] == "pool" && pieces.size() == 2 ? pieces[1] : ""));
  else if (made.type == "d" || made.type == "ds") made.id = code.size() > 2 && sex > 1 ? piece(size_t(sex)) : code[1];
  else if (made.type == "se") {
    // Here the third piece is a level: "se_4_7" is id 4 at level 7.
    made.id = code[1];
    made.lv = piece(2);
  } else if (made.type == "df" && code.size() == 3) made.id = sex == 2 ? code[2] : code[1];
  else {
    // "p_12_2_5" gives id 12, ex 2 and grow 5. SetDataFromString uses ex to choose a hero's
    // portrait.
    made.id = code[1];
    made.ex = piece(2);
    made.grow = piece(3);
  }
  return made;
}

int SystemType2Id(std::string_view itemCode, std::string_view type2) {
  // An item row with this code wins over the fixed numbers below. A code found nowhere gives 1,
  // which Award2BaseData reads as unknown.
  if (const auto row = ItemPort::ListBaseItem.first([&](const Base_item& item) { return item.code == itemCode; })) return row->id;
  static const std::map<std::string_view, int> ids{
      {"gold", 1},   {"exp", 3},     {"spar", 7},         {"devote", 7},     {"lively", 9},    {"flower", 10},   {"social", 11},
      {"gexp", 12},  {"food", 14},   {"action", 14},      {"badge", 15},     {"consCoin", 16}, {"factor", 2110}, {"soul", 17},
      {"chip", 18},  {"ticket", 19}, {"rankingIcon", 20}, {"strength2", 21}, {"strength", 22}, {"pflock", 39},   {"shovel", 40},
      {"point", -1}, {"honor", -1},  {"pumpScore", -1},   {"gift", -1},      {"flock", -1},    {"reiki", -1},    {"love", -1},
      {"mof", -1},   {"n", -1},      {"cristal", -1}};
  if (itemCode == "pf") return loadedPlayer() ? loadedPlayer()->roleId : 1;
  // No number or "100" gives 17001, "20" gives 17002.
  if (itemCode == "pool") return type2.empty() || type2 == "100" ? 17001 : type2 == "20" ? 17002 : 1;
  const auto found = ids.find(itemCode);
  return found == ids.end() ? 1 : found->second;
}

// The table for one kind of entry. It is empty if the game has no such type.
namespace {
class KindTable : AnyTable {
 public:
  // The base is built before `type` is set, so it gets the address and must not read through it in
  // its own constructor.
  explicit KindTable(const char* name) : AnyTable(name, &type), type(Type::find(name)) {}
  Ref<Object> find(int id) const { return type ? row(id) : nullptr; }

 private:
  const Type* type;
};
}  // namespace

Ref<Object> Award2BaseData(std::string_view type, int id) {
  // Codes come first, so money is found whatever the id is. Rows with an empty code are passed
  // over, as they would match an empty type.
  if (const auto money = ItemPort::ListBaseItem.first([&](const Base_item& item) { return !item.code.empty() && item.code == type; }))
    return money;
  static const auto& tables = *[] {  // never destroyed, as forgetTables() keeps pointers to tables
    // try_emplace below builds each table inside the map, so the address of `type` that the base
    // was given stays valid.
    auto& all = *new std::map<std::string_view, KindTable>;
    for (const auto& [kind, table] : std::initializer_list<std::pair<const char*, const char*>>{{"r", "base_ride"},
                                                                                                {"wt", "base_wartower"},
                                                                                                {"wtf", "base_wartower"},
                                                                                                {"sk", "base_tower_building_skin"},
                                                                                                {"se", "base_homeland_statue_equip"},
                                                                                                {"en", "base_enemy"},
                                                                                                {"ei", "base_plan_egg_item"},
                                                                                                {"rf", "base_ride_chip"}})
      all.try_emplace(kind, table);
    return &all;
  }();
  if (type == "i" || type == "pool") return ItemPort::Find(id);
  if (type == "e") return EquipPort::ListBaseEquip.find(id);
  // Only carries the id of the whole piece, which SetDataFromBaseData then looks up.
  if (type == "ef") return make<Base_equipChip>(id);
  if (type == "p" || type == "pf" || type == "wh") {
    // Id 0 stands for the player's first hero: with haverole "7,9", "p_0:1" finds hero 7. If no
    // player is loaded or the list is empty, the id stays 0.
    if (!id && loadedPlayer()) {
      const std::vector<int> owned = listOf<int>(loadedPlayer()->haverole);
      if (!owned.empty()) id = owned[0];
    }
    return HeroTables::ListBaseAll.find(id);
  }
  if (type == "s") return HeroTables::ListBaseSkill.find(id);
  if (type == "d" || type == "ds") return DressPort::ListBaseDress.find(id);
  if (type == "df") {
    // Dress shards are built from the row of the dress, so an unknown dress gives null.
    const Ref<Base_dress> dress = DressPort::ListBaseDress.find(id);
    return dress ? make<Base_dress_chip>(*dress) : nullptr;
  }
  if (type == "g") return Port_gem::ListBaseGem.find(id);
  const auto table = tables.find(type);
  // A type without a table is looked up as an item, provided that SystemType2Id knows its code.
  return table == tables.end() ? SystemType2Id(type) != 1 ? ItemPort::Find(id) : nullptr : table->second.find(id);
}

void CommonCellData::SetDataFromString(const std::string& entry) {
  const AwardEntry parts = Award2Dict(entry);
  if (parts.type.empty()) return;
  int id = 0;
  // If the id is no number, the text is only kept as the source, and the other fields keep their
  // values.
  if (!read(Json(parts.id), id)) {
    originData = entry;
    return;
  }
  // Stays only if the row has no rule; otherwise SetDataFromBaseData shortens "i_1101:5" to
  // "i_1101".
  award = entry;
  strType = parts.type;
  const Ref<Object> row = Award2BaseData(parts.type, id);
  // A missing row is logged but doesn't end the method: the marks and the number below are still
  // set.
  if (!row) logError("奖励或物品为空  award:" + entry + "  type:" + parts.type + "  id:" + parts.id);
  originData = row;
  SetDataFromBaseData(row);
  // From here on, the entry's type corrects what the row has written, so these lines must stay
  // after SetDataFromBaseData.
  const std::string& type = parts.type;
  if (type == "p" || type == "pf" || type == "wh")
    if (const auto hero = cast<Base_pet>(row); hero && !parts.ex.empty()) {
      const std::vector<std::string> portraits = hero->UrlPicArr();
      // ex counts from 1: "p_12_2:1" takes the second portrait. A number outside the list keeps
      // the hero's default.
      if (const int which = as<int>(Json(parts.ex)); which > 0 && which <= int(portraits.size())) urlPic = portraits[size_t(which) - 1];
    }
  if (type == "pf") fragmentRole = fragment = true;
  if (type == "wtf") isWTF = true;
  if (type == "se" && !parts.lv.empty()) lv = as<int>(Json(parts.lv));
  if (type == "wh") {
    isWuhun = true;
    // The hero's row has just put a "p_" code here, which would lose the "wh".
    award = entry;
  }
  if (type == "ef" || type == "df") fragment = true;
  if (type == "rf") fragment = false;
  // Only "100" has its own picture; other amounts use "pool20".
  if (type == "pool") urlPic = "pool" + std::string(parts.num == "100" ? "100" : "20");
  if (type == "si") isPetStar = true;
  num = as<int>(Json(parts.num));
}

std::vector<Ref<CommonCellData>> cellsOf(const std::string& awards) {
  std::vector<Ref<CommonCellData>> cells;
  // One cell for each entry. Unlike entriesShownFor, this doesn't split an entry with several
  // dresses; Award2Dict picks one of them.
  for (const std::string& entry : split(awards)) cells.push_back(make<CommonCellData>(Any(entry)));
  return cells;
}

// --- records of the player

void CommonCellData::SetData(const Any& source, int count) {
  *this = CommonCellData();
  // The record was just reset, so flags such as hideNum or isHideStar that a caller sets by hand
  // have to be set after this method.
  originData = source;
  const Ref<Object>& thing = source.object;
  if (!thing) {
    // A text brings its own number, so count isn't used for it.
    if (!source.json.isNull()) SetDataFromString(source.json.text());
    return;
  }
  const Type* type = Type::of(*thing);
  // Rules come before the casts, and the first one that names the type does the whole job.
  for (const CellRule* rule = cellRules; rule; rule = rule->next)
    if (type && type->name == rule->type) return rule->fill(*this, thing);
  if (const auto hero = cast<User_pet>(thing)) {
    // Can be null; the stars then keep their defaults, and quality stays that of the hero's row.
    const Ref<Base_grow> row = hero->BGrow();
    lv = hero->lv;
    grow = hero->grow;
    num = hero->card;
    hideNum = true;
    if (row) {
      star = row->star;
      starPhase = row->phase > 2;
    }
    SetDataFromBaseData(hero->BasePet());
    // Growth decides the colour of an owned hero. This and the portrait must follow
    // SetDataFromBaseData, which has just written the values of the plain hero. star_type counts
    // from 1.
    if (row) quality = row->star_type - 1;
    urlPic = hero->CurUrlPic();
  } else if (const auto equip = cast<User_equip>(thing)) {
    SetDataFromBaseData(equip->BaseEquip());
    lv = equip->lv;
    phase = equip->rank;
    hideNum = equip->position > 0;
    sell = equip->price();
  } else if (const auto chip = cast<User_equip_chip>(thing)) {
    SetDataFromBaseData(make<Base_equipChip>(chip->eid));
    num = chip->num;
    // A single shard shows no number.
    hideNum = num < 2;
  } else if (const auto tokens = cast<User_ride_chip>(thing)) {
    SetDataFromBaseData(Award2BaseData("rf", tokens->rfid));
    num = tokens->num;
    hideNum = num < 2;
  } else if (const auto item = cast<User_item>(thing)) {
    num = item->num;
    sell = item->price();
    SetDataFromBaseData(item->BaseItem());
  } else if (const auto gem = cast<User_gem>(thing)) {
    num = gem->num;
    sell = gem->price();
    SetDataFromBaseData(gem->BaseGem());
  } else if (const auto dress = cast<User_dress>(thing)) {
    num = 1;
    SetDataFromBaseData(dress->BaseDress());
  } else if (const auto pieces = cast<User_dress_pieces>(thing)) {
    num = pieces->num;
    SetDataFromBaseData(pieces->GetDressChip());
  } else {
    // For plain rows and other objects, the number comes from the caller.
    num = count;
    SetDataFromBaseData(thing);
  }
}

Any CommonCellData::originDataGet() const {
  // These three kinds share a row with the whole hero or tower. Returning that row would lose the
  // difference, so a text with the right code is built instead: baseId 12 gives "pf_12:0".
  if (fragmentRole) return "pf_" + text(baseId) + ":0";
  if (isWuhun) return "wh_" + text(baseId) + ":0";
  if (isWTF) return "wtf_" + text(baseId) + ":0";
  return originData;
}

Ref<CommonCellData> CommonCellData::Copy() const {
  // Starts from defaults and takes over the fields named below. A new field keeps its default in
  // copies until it gets a line here.
  const Ref<CommonCellData> copy = make<CommonCellData>();
  copy->num = num;
  copy->lv = lv;
  copy->phase = phase;
  copy->star = star;
  copy->grow = grow;
  copy->starPhase = starPhase;
  copy->quality = quality;
  copy->grade = grade;
  copy->baseId = baseId;
  copy->evo = evo;
  copy->putLv = putLv;

  copy->equipGodRuneLv = equipGodRuneLv;
  copy->fragment = fragment;
  copy->fragmentRole = fragmentRole;
  copy->isWTF = isWTF;
  copy->urlPic = urlPic;

  copy->urlPicBundle = urlPicBundle;
  copy->name = name;
  copy->info = info;
  copy->award = award;
  copy->originData = originData;
  copy->sell = sell;
  return copy;
}
