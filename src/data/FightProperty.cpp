#include "data/FightProperty.h"

#include "data/heroes/PetPort.h"

DESCRIBE("FightProperty", FightProperty, void);

FightProperty::Builder FightProperty::Get(std::string_view roleType, int fightType) const {
  const auto role = dictFightData.find(roleType);
  if (role == dictFightData.end()) return nullptr;
  const auto found = role->second.find(fightType);
  return found == role->second.end() ? nullptr : found->second;
}

void FightProperty::Clear(std::string_view roleType, int fightType) {
  const auto role = dictFightData.find(roleType);
  if (role != dictFightData.end() && role->second.erase(fightType) && role->second.empty()) dictFightData.erase(role);
}

void FightProperty::SetData(const Ref<User_pet>& hero, std::string_view roleType, int fightType) const {
  if (!hero) return;
  const Builder known = Get(roleType, fightType);
  (known ? known : make<FightBasePropertyData>())->Work(hero);
}

void FightProperty::ClearAll() {
  for (auto& [role, kinds] : std::exchange(dictFightData, {}))
    for (auto& [kind, data] : kinds) data->Destroy();
}

Ref<Base_Property> GetFightBaseVo(int id, User_pet::DataType dataType, std::string* roleType) {
  constexpr const char* names[] = {"Role", "Enemy", "SiegeCar", "Idol", "DefensiveTower"};
  const auto kind = size_t(dataType);
  if (id < 0 || kind >= std::size(names)) return nullptr;
  if (roleType) *roleType = names[kind];
  if (dataType == User_pet::DataType::BasePet) return PetPort::ListBaseAll.find(id);
  return fighterRows[kind](id);
}
