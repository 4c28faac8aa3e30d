/*
 * Works out the stats with which a hero enters a fight. SetData picks the builder stored for the
 * role and the fight type, or a basic one if there is none, and its Work sets the result on the
 * hero. The builders share withSciences, which adds the player's sciences to the stats.
 */
#include "data/FightProperty.h"

#include "data/FightStartTypeEnum.h"
#include "data/guild/User_guild.h"
#include "data/heroes/HeroTables.h"
#include "framework/PortLine.h"

DESCRIBE("FightProperty", FightProperty, void, fightNo);
PORT(FightProperty, {62.1, "fightNo", "fightNo"}).released();

static FightStartTypeEnum kindForSciences(FightPropetyType type) {
  if (type == FightPropetyType::Ladder) return FightStartTypeEnum::Ladder;
  return type == FightPropetyType::BossGuild ? FightStartTypeEnum::BossGuild : FightStartTypeEnum::Common;
}

Property FightBasePropertyData::withSciences(const User_pet& hero) const {
  const Ref<GivenStats> given = data.as<GivenStats>();
  // Stats that came with the fight's data take the place of the hero's own.
  const Property stats = given ? given->prop : hero.Property();
  const Ref<Base_Property> row = hero.base_Property();
  if (!data.json.has("plv") || !row) return stats;
  const User_sciencePerson sciences(as<std::string>(data.json["plv"]));
  const int kind = int(kindForSciences(fightType));
  // The last argument picks amounts (0) or rates (1). Amounts are added first, so the rates also
  // raise them.
  return (stats + sciences.GetFightProperty(*row, kind, 0)) * sciences.GetFightProperty(*row, kind, 1);
}

void FightCommonPropertyData::Work(const Ref<User_pet>& hero) {
  if (roleType != "Enemy") FightBasePropertyData::Work(hero);
}

void FightGuildBossPropertyData::Work(const Ref<User_pet>& hero) {
  Property rates;
  rates._isUpRate = true;
  const Ref<User_guild_science> courage = ownGuild() ? ownGuild()->GetUserGuildScience(GuildScienceType::COURAGE) : nullptr;
  // Type 1 gains physical attack and the others magic attack: a count of 15 gives a rate of .15.
  if (courage && hero->base_Property()) (hero->base_Property()->heroType == 1 ? rates.pAtk : rates.mAtk) = float(courage->Count()) / 100;
  hero->FightProperty(withSciences(*hero) * rates);
}

FightProperty::Builder FightProperty::Get(std::string_view roleType, int fightType) const {
  const auto role = dictFightData.find(roleType);
  if (role == dictFightData.end()) return nullptr;
  const auto found = role->second.find(fightType);
  return found == role->second.end() ? nullptr : found->second;
}

void FightProperty::Clear(std::string_view roleType, int fightType) {
  const auto role = dictFightData.find(roleType);
  // A role is dropped with its last fight type, so no empty entries remain.
  if (role != dictFightData.end() && role->second.erase(fightType) && role->second.empty()) dictFightData.erase(role);
}

void FightProperty::SetData(const Ref<User_pet>& hero, std::string_view roleType, int fightType) const {
  if (!hero) return;
  // Forgotten first, since Work may set nothing, as FightCommonPropertyData does for "Enemy". The
  // result of an earlier fight would otherwise remain.
  hero->ForgetFightProperty();
  const Builder known = Get(roleType, fightType);
  (known ? known : make<FightBasePropertyData>())->Work(hero);
}

void FightProperty::ClearAll() {
  // The table is emptied before the loop, so a Destroy that calls back into this object can't
  // disturb the iteration.
  for (auto& [role, kinds] : std::exchange(dictFightData, {}))
    for (auto& [kind, data] : kinds) data->Destroy();
}

Ref<Base_Property> GetFightBaseVo(int id, User_pet::DataType dataType, std::string* roleType) {
  constexpr const char* names[] = {"Role", "Enemy", "SiegeCar", "Idol", "DefensiveTower"};
  const auto kind = size_t(dataType);
  // The type is the index into both `names` and `fighterRows`, so their order must follow the
  // enum. A negative type turns into a huge number and is refused here too.
  if (id < 0 || kind >= std::size(names)) return nullptr;
  // Written before the search, so the caller gets the role even when no row is found.
  if (roleType) *roleType = names[kind];
  if (dataType == User_pet::DataType::BasePet) return HeroTables::ListBaseAll.find(id);
  return fighterRows[kind](id);
}
