/*
 * Shows items and awards in common cells, and reads award strings into entries and table rows.
 * ItemCell keeps its raw source and redraws the cell from it on each change. ItemsList stores its
 * data in SetData and draws it in UpdateList, so the first must come before the second; each row
 * then passes its award on to a cell. Function2UI works apart from the cells: getStyleCell splits
 * a string with SpliteStr, then picks a table by the type.
 */
#include "spare/ui/older.h"

#include <map>

#include "data/equipment/EquipPort.h"
#include "data/heroes/HeroTables.h"
#include "data/items/ItemPort.h"
#include "ui/func/Func.h"
#include "ui/lists/showList.h"

DESCRIBE("ItemCell", ItemCell, CommonCellContainer, isNeedEquipSign, isGrownSign, isShowTxtAmount);
DESCRIBE("ItemListCell", ItemListCell, void, cell, txt_num);
DESCRIBE("ItemsList", ItemsList, void, tableView);

Ref<ItemCell> ItemCell::CreateItem(const Ref<SceneObject>& layer) {
  return hang(put<Box>(*layer->box, "ItemCell"), hangFull())->object().add<ItemCell>();
}

void ItemCell::Data(Any source) {
  data = std::move(source);
  UpdateView();
}

bool ItemCell::EquipSign() const {
  // The source can be of several kinds; one that isn't a User_equip gives null here and so no
  // sign.
  const Ref<User_equip> piece = data.as<User_equip>();
  return isNeedEquipSign && piece && piece->position != 0;
}

void ItemCell::UpdateView() {
  // Without a source the content is null, which is how Clear empties the cell through this same
  // path.
  const Ref<CommonCellData> shown = data.given() ? make<CommonCellData>(data) : nullptr;
  if (shown) shown->isHideStar = !isGrownSign;
  SetContent(shown);
  commonCell->onPointerClick = {this, [this] { delegateOnClick(this); }};
  // Corner and count go onto the look after SetContent, as additions to what it has drawn.
  Cell& look = *commonCell->object().get<Cell>();
  if (EquipSign()) look.corner = "visored-helm";
  if (shown && shown->num == 1 && isShowTxtAmount) look.count = "×1";
}

void ItemCell::HiddenTxtAmount() { commonCell->object().get<Cell>()->count.clear(); }

void ItemListCell::SetData(const std::string& award, bool hideNum, int formatNum) {
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(award));
  shown->hideNum = hideNum;
  cell->Data(shown);
  // A nonzero formatNum writes an empty text, so that no earlier count stays in the row.
  setText(txt_num, formatNum == 0 ? Func::Obj2StringNumber(shown->num) : "");
}

void ItemsList::UpdateList(int rload) {
  // Rows read vo when they are drawn, so it has to stay in this object rather than in a local.
  const auto draw = [this](ItemListCell& row, const std::string& award, int) { row.SetData(award, vo.hideNum, vo.formatNum); };
  showList<ItemListCell>(tableView, vo.awards, draw, rload != -2);
  // A positive rload is also the row to bring into view. 0 and -1 differ from -2 in the flag above
  // but scroll to no row.
  if (rload > 0) tableView->showItem(rload);
}

// --- entries

static const std::map<std::string_view, int> olderMoneyIds{{"gold", 1},   {"spar", 2},  {"honor", 3}, {"exp", 4},
                                                           {"action", 6}, {"power", 7}, {"vip", 8},   {"jjl", 9}};

// An unknown type falls back to 1, the same id as gold.
int Function2UI::SystemType2Id(std::string_view type) { return olderMoneyIds.contains(type) ? olderMoneyIds.at(type) : 1; }

// Reads "type_id:num": "i_12:3" gives type i, id 12 and num 3. A currency may leave out its id, so
// "gold:500" gets id 1 from the table. Without exactly two halves around the colon there is no
// entry. Type, id and num all stay text, and parts after a second underscore are dropped.
std::optional<AwardEntry> Function2UI::SpliteStr(const std::string& awardString) {
  const std::vector<std::string> halves = split(awardString, ':');
  const std::vector<std::string> code = halves.size() == 2 ? split(halves[0], '_') : std::vector<std::string>();
  if (code.empty()) return {};
  AwardEntry entry;
  entry.type = code[0];
  entry.num = halves[1];
  entry.id = code.size() > 1 ? code[1] : text(Function2UI::SystemType2Id(code[0]));
  return entry;
}

// A template because the tables have different row types; each needs a urlPic. A missing row gives
// no style instead of a path to nothing.
template <class Row> static std::optional<Function2UI::StyleCell> styled(const Ref<Row>& row, const std::string& folder) {
  if (!row) return {};
  return Function2UI::StyleCell{row, "Icon/" + folder + row->urlPic};
}

std::optional<Function2UI::StyleCell> Function2UI::getStyleCell(const std::string& awardString) {
  const std::optional<AwardEntry> entry = SpliteStr(awardString);
  int id = 0;
  // The id is still text here, and one that can't be read as a number ends the search.
  if (!entry || !read(Json(entry->id), id)) return {};
  const std::string& type = entry->type;
  // Currencies are looked up among the items by id: "gold:500" finds item 1.
  if (type == "i" || olderMoneyIds.contains(type)) return styled(ItemPort::Find(id), "Items/");
  // Both types look in the base table, so the id of a "ue" is taken as that of a base piece too.
  if (type == "e" || type == "ue") return styled(EquipPort::ListBaseEquip.find(id), "Equips/");
  if (type == "p") return styled(HeroTables::ListBaseAll.find(id), "Pets/");
  if (type == "s" || type == "skill") return styled(HeroTables::ListBaseSkill.find(id), "Skills/");
  return {};
}
