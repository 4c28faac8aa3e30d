// A hero's bonds: partners, levels and bonuses.
#include "data/heroes/HeroTables.h"
#include "data/heroes/growth.h"
#include "data/heroes/lineup.h"
#include "features/heroes/pieces.h"
#include "features/heroes/ports/Port_Fetter.h"

namespace heroes {
namespace {

// Level 0 stands for a sleeping bond throughout this page: UpdateUI shows the asleep text,
// showMembers greys the partners the player lacks, and OnBeforeShow puts the bond behind the
// others.
int levelOf(const Base_fetters& bond) { return port<Port_Fetter>()->GetUserFetterLv(bond.id); }

class HeroPanel_FetterCell : public UIDataController<Base_fetters> {
 public:
  Ref<Text> txt_name, txt_lv, txt_info, txt_info2;
  Ref<StatLine> line;
  Ref<SceneObject> cells;

  void UpdateUI() override {
    const Base_fetters& bond = *Data();
    // lvup holds one growth step per bond level, so its length is the top level and the entry at
    // index lv is the step for the next one. At level 1 the second entry is read.
    const int lv = levelOf(bond), top = int(split(bond.lvup).size());
    const Ref<Base_grow> needs = HeroTables::ListBaseGrow.find(numberOf(bond.lvup, lv));
    setText(txt_name, bond.name);
    setText(txt_lv, lv > 0 ? say("Number/level", lv) : "");
    setText(txt_info, lv == 0  ? say("Heroes/bondAsleep")
                      : !needs ? say("Popups/atHighestLevel")
                               : say("Heroes/bondNeeds", colourOf(*needs), needs->star));
    setText(txt_info2, bond.info);
    showBonus(Port_Fetter::bonusAt(bond, lv), lv > 0 && lv < top ? Port_Fetter::bonusAt(bond, lv + 1) : Property());
    showMembers(lv > 0);
  }

 private:
  static std::string colourOf(const Base_grow& step) { return step.star_type <= 5 ? say(TextId(357 + step.star_type)) : say("Heroes/red"); }

  void showBonus(const Property& now, const Property& next) {
    // The two bonuses are paired by position, not by field name, so both must list their fields in
    // the same order. If the next bonus has fewer entries, the fact gets no next value.
    const auto later = counted(Growth::bonds, next).ToFieldDictionary();
    std::vector<Fact> facts;
    for (const auto& [field, value] : counted(Growth::bonds, now).ToFieldDictionary())
      if (const size_t i = facts.size(); i < 2)
        facts.push_back({Property::GetFieldName(field), value, i < later.size() ? later[i].second : ""});
    showFacts(line, facts);
  }

  void showMembers(bool active) {
    const List<Base_pet> members = HeroTables::GetListBasePetByString(Data()->hero);
    std::vector<Ref<CommonCellData>> heads;
    for (const Ref<Base_pet> member : members) heads.push_back(make<CommonCellData>(Any(member)));
    // The heads match members by position. For an active bond && stops before i++, which does no
    // harm because no head is greyed then and the index is not needed.
    for (size_t i = 0; const Ref<CommonCell>& head : showCells(cells, heads))
      head->setGrey(!active && ownOrEmpty(members[i++]->id)->lv == 0);
  }
};
DESCRIBE("zelq.ui.hero.HeroPanel_FetterCell", HeroPanel_FetterCell, void, txt_name, txt_lv, txt_info, txt_info2, line, cells);

class HeroPanel_Fetter : public DataListController<HeroPanel_FetterCell> {
 public:
  void OnBeforeShow() override {
    const Ref<User_pet> hero = GetPinelineData().as<User_pet>();
    // Bonds whose hero list contains this id are left out below: 3000 if the role's sex is 1,
    // otherwise 1001.
    const int otherLeader = port<UserPort>()->Role()->BasePet()->sex == 1 ? 3000 : 1001;
    dataList.clear();
    for (const int id : listOf<int>(hero ? hero->BasePet()->fettersid : ""))
      if (const Ref<Base_fetters> bond = HeroTables::ListFetters.find(id); bond && !HeroLineups::IsPetInFormation(otherLeader, bond->hero))
        dataList.push_back(bond);
    // Stable, so that bonds keep the order of fettersid within each group: levels 0, 2, 0, 1
    // become 2, 1, 0, 0.
    std::ranges::stable_partition(dataList, [](const Ref<Base_fetters>& bond) { return levelOf(*bond) != 0; });
    ReloadToTop();
  }
};
DESCRIBE("zelq.ui.hero.HeroPanel_Fetter", HeroPanel_Fetter, DataListController<HeroPanel_FetterCell>);

}  // namespace
}  // namespace heroes
