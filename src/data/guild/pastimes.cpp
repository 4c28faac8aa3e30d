#include "data/guild/pastimes.h"

#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/player/vip.h"

DESCRIBE("base_guild_craps", Base_guild_craps, void, type, value, info);
DESCRIBE("User_gameGuess", User_gameGuess, void, num, win, serialWin, award, awardMax, extraNum, awardToday, name);
DESCRIBE("base_guild_manito", Base_guild_manito, void, type, value);
DESCRIBE("User_guild_manito", User_guild_manito, void, gid, uid, name, fight, fight_show, num, extraNum, datetime,
         (manitoRole, withEmptyPieces));

template <class Row> static std::string guildSetting(std::string_view type) {
  const Ref<Row> found = Row::table.first([&](const Row& row) { return row.type == type; });
  return found ? found->value : "";
}
std::string Base_guild_craps::valueOf(std::string_view type) { return guildSetting<Base_guild_craps>(type); }
std::string Base_guild_manito::valueOf(std::string_view type) { return guildSetting<Base_guild_manito>(type); }

int User_gameGuess::GetLeastCount() const { return std::abs(as<int>(Base_guild_craps::valueOf("CRAPS_TIMES")) + extraNum - num); }

int User_gameGuess::GetVipLeastCount() const {
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  return vip ? vip->crapsNum - extraNum : 0;
}

void User_guild_manito::afterRead(const Json& from) {
  if (from["user_pet"].isObject()) user_pet = make<User_pet>(from["user_pet"]);
  dress.clear();
  for (const Json& each : from["user_dress"].items()) dress.add(make<User_dress>(each));
}

List<User_dress> User_guild_manito::user_dress() const {
  List<User_dress> worn;
  for (const Ref<User_dress> each : dress)
    if (each->isequip) worn.add(each);
  return worn;
}
