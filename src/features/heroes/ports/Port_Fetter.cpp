/*
 * Keeps one record of bond levels and turns it into bonuses. Load fills the same object again, so
 * a Ref from Fetteres sees later changes. The sum takes the record as a parameter and so serves
 * other players too.
 */
#include "features/heroes/ports/Port_Fetter.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/growth.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"

DESCRIBE("Port_Fetter", Port_Fetter, void, Load, GetUserFetterLv);
PORT(Port_Fetter, {37, "user_fetters", "Load", "fetters"});

static Property bondsOf(const User_pet& hero) {
  return port<Port_Fetter>() ? Port_Fetter::GetFetterProperty(hero, port<Port_Fetter>()->Fetteres()) : Property();
}
static const Answer bondsAnswer[]{
    {bondsBonus, bondsOf},
    {othersBondsBonus, Port_Fetter::GetFetterProperty},
};

void Port_Fetter::Load(const Json& json) {
  for (const Json& row : pieces(json)) {
    if (!userFetters) userFetters = make<User_fetters>();
    fill(*userFetters, row);
    onValueChanged(userFetters);
  }
  onValueChangedN();
}

int Port_Fetter::levelIn(const Ref<User_fetters>& bonds, int fid) {
  // Ids start at 1 and the list at 0: bond 3 reads lv[2].
  return bonds && fid >= 1 && size_t(fid) <= bonds->lv.size() ? as<int>(bonds->lv[size_t(fid - 1)]) : 0;
}

Property Port_Fetter::bonusAt(const Base_fetters& bond, int lv) {
  if (bond.prop_up.empty()) return Property(bond.prop);
  // With prop 100 and prop_up 20, level 3 gives 160, and level 0 gives 20 as a preview.
  return lv < 1 ? Property(bond.prop_up) : Property(bond.prop) + Property(bond.prop_up) * float(lv);
}

Property Port_Fetter::GetFetterProperty(const User_pet& hero, const Ref<User_fetters>& bonds) {
  Property sum;
  // Bonds at level 0 must be skipped, or their preview would count as a bonus.
  for (const int id : listOf<int>(hero.BasePet()->fettersid))
    if (const Ref<Base_fetters> bond = HeroTables::ListFetters.find(id); bond && levelIn(bonds, id) != 0)
      sum = sum + bonusAt(*bond, levelIn(bonds, id));
  return sum;
}
