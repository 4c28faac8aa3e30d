// The statue's red dots. root/homeland/homeland_forge/forge_equip/equip_type_1 is red if a spare sword is better than the worn one.
#include "data/search.h"
#include "features/manor/Port_Manor.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace manor {
namespace {

constexpr BtnFuncCellType statueGear{1102};

// Red if a spare piece for one slot beats the worn one. The slot is fixed when the node is made.
struct Node_GodEquipType : Node_Of<statueGear> {
  Node_GodEquipType(std::string name, int type) : Node_Of(std::move(name)), type(type) {}
  const int type;

  bool GetSelfRed() override {
    const List<User_homeland_statue_equip> worn = home()->GetEquipByType(type, true);
    return IsHasChange(worn.empty() ? nullptr : worn[0]);
  }
  // For a bare slot any spare piece will do. Otherwise it must be strictly better by star, then
  // quality, then level: at equal star and quality, level 31 beats 30, but another 30 does not.
  bool IsHasChange(const Ref<User_homeland_statue_equip>& worn) const {
    const auto worth = [](const User_homeland_statue_equip& piece) {
      return std::tuple(piece.BaseData()->star, piece.BaseData()->quality, piece.lv);
    };
    return anyWhere(home()->GetEquipByType(type, false), [&](const auto& spare) { return !worn || worth(spare) > worth(*worn); });
  }
};

const RedBranch statueDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> gear = root.add("homeland")->add("homeland_forge")->add("forge_equip");
  for (int type = 1; type <= 6; ++type) gear->add<Node_GodEquipType>("equip_type_" + text(type), type);
  // The nodes do not watch the equipment themselves, so each change asks for an update of the
  // whole "homeland" branch.
  home()->onChangedUser_Equip.add(&reds, [] { redV2()->AddCacheUpdate("homeland"); });
}};

}  // namespace
}  // namespace manor
