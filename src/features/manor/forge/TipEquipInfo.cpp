/*
 * Turns the reply to opening a treasure box into a popup that shows the piece, its buffs and what
 * smelting it returns. The constructor of the data object reads the reply once and packs the ids
 * and buffs of all pieces into joined texts. The popup splits the buffs again to draw one line for
 * each, and sends the ids as they are when the player smelts. Without a table row for the award,
 * nothing is drawn.
 */
#include "features/manor/forge/TipEquipInfo.h"

#include "data/heroes/User_skill_buff.h"
#include "features/manor/forge/pieces.h"
#include "ui/panels/TipEquipBuffCell.h"
#include "ui/views/templates.h"

namespace manor {

DESCRIBE("zelq.ui.tip.TipEquipInfoVo", TipEquipInfoVo, void, bhse, lv, userEquipID, skillProperty);

// The text of the piece's buffs. Without any, the number in its property: as it is if whole, else as a percentage. "": there is none.
static std::string valueOf(const User_homeland_statue_equip& piece) {
  if (firstOf(piece.GetBuffs(), [](const User_skill_buff& buff) { return bool(buff.BaseSkillBuff()); })) return buffLines(piece);
  std::string digits = piece.skill_property;
  // Keeps only digits and dots, so a text like "name_0.05" leaves "0.05". If nothing is left, the
  // -1 below leads to the empty result.
  std::erase_if(digits, [](char c) { return c != '.' && (c < '0' || c > '9'); });
  const float value = as<float>(digits, -1);
  if (value < 0) return "";
  // 12 gives "12", 0.05 gives "5%" and 1.5 gives "150%". A 1 counts as whole and gives "1".
  return value >= 1 && value == std::floor(value) ? text(value) : text(value * 100) + "%";
}

// The first row whose mark occurs anywhere in the property wins; "" if none does.
static std::string markOf(const User_homeland_statue_equip& piece) {
  const Ref<Base_homeland_statue_skill> skill = Base_homeland_statue_skill::table.first(
      [&](const Base_homeland_statue_skill& row) { return piece.skill_property.find(row.mark_property) != std::string::npos; });
  return skill ? skill->mark_property : "";
}

// The row id is the second part of the award's name: "se_12_30:1" has the kind "se_12_30", and
// part 1 of it, counted from 0, is 12.
TipEquipInfoVo::TipEquipInfoVo(const Json& reply)
    : bhse(Base_homeland_statue_equip::table.find(numberOf(kindOfEntry(reply["addWards"].text()), 1, '_'))) {
  std::vector<std::string> ids, properties;
  for (const Ref<User_homeland_statue_equip> piece : recordsOf<User_homeland_statue_equip>(reply["user_homeland_statue_equip"])) {
    if (!lv) lv = piece->lv;
    if (piece->id) ids.push_back(text(piece->id));
    // A piece without a value adds no entry, so there may be fewer entries than ids.
    if (const std::string value = valueOf(*piece); !value.empty()) properties.push_back(markOf(*piece) + ":" + value);
  }
  userEquipID = join(ids);
  skillProperty = join(properties);
}

namespace {

class SmeltingRewardCell : public UIDataController<std::string> {
 public:
  Ref<Image> icon;
  Ref<Text> txtNum;

  void UpdateUI() override {
    setPicture(icon, CommonCellData(Any(Data())).picture());
    setText(txtNum, shortNumber(countOfEntry(Data())));
  }
};

// Drops entries without a colon, so callers can rely on finding one. An empty list gives no pairs.
std::vector<std::string> pairsOf(const std::string& list) {
  std::vector<std::string> pairs = split(list);
  std::erase_if(pairs, [](const std::string& pair) { return pair.find(':') == std::string::npos; });
  return pairs;
}

class TipEquipInfo : public UIViewController<TipEquipInfoVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtLv, txtSmelt;
  Ref<SceneObject> buffParent;
  Ref<SmeltingRewardCell> rewardCell;

  void UpdateUI() override {
    const Ref<Base_homeland_statue_equip> row = Data()->bhse;
    if (!row) return;
    // A piece made up only for drawing, as the cell wants a piece and not a row.
    const Ref<User_homeland_statue_equip> look = make<User_homeland_statue_equip>();
    look->seid = row->id;
    look->lv = Data()->lv ? Data()->lv : row->lv;
    cell->Data(make<CommonCellData>(Any(look)));
    setText(txtName, row->name);
    setText(txtLv, say("Number/lv") + text(look->lv));
    showBuffs();
    setText(txtSmelt, say("Popups/getBack"));
    showCopies(rewardCell, pairsOf(row->smelt_award));
  }
  void ToSmelting() {
    // Without ids there is nothing to smelt, and no request is sent.
    if (!Data() || Data()->userEquipID.empty()) return;
    api(this, "Homeland.smeltEquip", {{"id", Data()->userEquipID}}, [this](const Json& reply) {
      // The popup stays open if the reply brings no award.
      if (reply.has("addWards")) {
        view->Close();
        showGained(reply);
      }
    });
  }
  void ToEquipment() { view->Close(); }

 private:
  void showBuffs() {
    // The old lines are taken out of the list before they are destroyed, so a second drawing
    // neither doubles them nor leaves dead ones in it.
    for (const Ref<TipEquipBuffCell>& line : std::exchange(buffCells, {})) destroy(&line->object());
    for (const std::string& pair : pairsOf(Data()->skillProperty)) {
      // Cuts at the first colon only, so the text after it may hold more of them.
      const size_t colon = pair.find(':');
      buffCells.push_back(putPart<TipEquipBuffCell>(buffParent));
      buffCells.back()->SetData(pair.substr(0, colon), pair.substr(colon + 1));
    }
  }
  std::vector<Ref<TipEquipBuffCell>> buffCells;
};

DESCRIBE("zelq.ui.tip.SmeltingRewardCell", SmeltingRewardCell, void, icon, txtNum);
DESCRIBE("zelq.ui.tip.TipEquipInfo", TipEquipInfo, ViewController, txtName, cell, txtLv, buffParent, txtSmelt, rewardCell, ToSmelting,
         ToEquipment);

}  // namespace
}  // namespace manor
