// Plainer cells for one piece, for views that place them.
#include "features/equipment/info/sections.h"

namespace equipment {
namespace {

// A filled cell and an empty one both end in draw, so whatever draw sets is also reset when the
// data goes; the dot is apart from this and changes only in UpdateReadMessage.
class EquipInfoCell : public UIDataController<User_equip> {
 public:
  Ref<CommonCell> cCell;
  Ref<Text> txtEquipName, txtEquipProperty;
  Ref<EquipTipGemCell> equipStoneSlotCell;
  Ref<SceneObject> red;
  Ref<Button> btnEquipChange;
  Callback<Ref<User_equip>> changeEquip;

  void UpdateUI() override {
    const User_equip& piece = *Data();
    std::vector<std::string> lines;
    for (const Equip_PropertyCellVO& stat : gainRows(piece.BaseProperty(), piece.Property())) {
      // A stat without a next value still shows "+0"; the gain is left off altogether where
      // RankCoefficient is 0 or less.
      const std::string gain = format(" <color=#a5ffa7ff>{0}</color>", stat.next.empty() ? "+0" : stat.next);
      lines.push_back(stat.name + ":" + stat.curr + (piece.RankCoefficient() > 0 ? gain : ""));
    }
    const std::array<int, 4> holes = piece.GemData();
    // GemData has four entries, and the copy below runs from its start for this many, so the clamp
    // keeps it inside the array: a slot of 6 gives four holes, a missing BaseEquipLv none.
    const int slots = piece.BaseEquipLv() ? std::clamp(piece.BaseEquipLv()->slot, 0, 4) : 0;
    showSubject(cCell, Any(Data()));
    draw(piece.BaseEquip()->name, join(lines, "\n"), {holes.begin(), holes.begin() + slots});
  }
  void UpdateUINull() override { draw("", "", {}); }
  void OnClickChangeEquip() { changeEquip(Data()); }
  // Data() is tested first because the right side dereferences it.
  void UpdateReadMessage() { show(red, Data() && gear()->IsHasMostPowerEquipCanDress(*Data())); }

 private:
  void draw(std::string name, std::string stats, const std::vector<int>& holes) {
    // Each redraw hides the button, so a view that offers the change has to show it after the data
    // is set.
    show(btnEquipChange, false);
    show(cCell, bool(Data()));
    setText(txtEquipName, std::move(name));
    setText(txtEquipProperty, std::move(stats));
    showCopies(equipStoneSlotCell, holes);
  }
};

struct EquipDataCellVo : Object {
  Ref<User_equip> equipData;
  Stats p1;
  std::optional<Stats> p2;  // to compare with
};

class EquipDataCell : public UIDataController<EquipDataCellVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtProperty;

  void UpdateUI() override {
    const EquipDataCellVo& vo = *Data();
    // The second dictionary holds p1 minus p2 and is matched by stat name. A stat at 120 against
    // 100 gets 20 as its gain; one that the difference doesn't list gets no suffix.
    const auto ahead = vo.p2 ? (vo.p1 - *vo.p2).ToDictionary(false, -1) : Stats().ToDictionary(false, -1);
    std::string lines;
    for (const auto& [name, value] : vo.p1.ToDictionary(false, -1)) {
      const auto gain = std::ranges::find(ahead, name, &std::pair<std::string, std::string>::first);
      lines += name + ":" + value + (gain == ahead.end() ? "" : "<color=#FFE50AFF>(+" + gain->second + ")</color>") + "\n";
    }
    show(cell, true);
    setText(txtName, showSubject(cell, Any(vo.equipData))->name);
    setText(txtProperty, lines);
  }
  void UpdateUINull() override {
    show(cell, false);
    setText(txtName, "");
    setText(txtProperty, "");
  }
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipInfoCell", EquipInfoCell, void, cCell, txtEquipName, txtEquipProperty, equipStoneSlotCell, btnEquipChange, red,
         OnClickChangeEquip, UpdateReadMessage);
DESCRIBE("zelq.ui.equip.EquipDataCell", EquipDataCell, void, cell, txtName, txtProperty);

}  // namespace equipment
