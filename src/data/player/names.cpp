#include "data/player/names.h"

#include "data/general.h"
#include "data/player/UserPort.h"
#include "framework/Util.h"

static std::string drawnName(std::string Base_name::* column) {
  static const Table<Base_name> names{"base_name"};
  std::vector<std::string> parts;
  for (const Ref<Base_name> row : names.all())
    if ((*row).*column != "none") parts.push_back((*row).*column);
  return Util::Random::GetRandom(parts);
}

std::string GetRankName() {
  constexpr int mostDraws = 50;
  const auto second = loadedPlayer()->roleId == 1001 ? &Base_name::name2 : &Base_name::name3;
  for (int draw = 0; draw < mostDraws; ++draw)
    if (std::string name = drawnName(&Base_name::name1) + drawnName(second); !IsTextHasSensitiveKeyWord(name)) return name;
  return {};
}

bool IsTextHasSensitiveKeyWord(const std::string& name) {
  static const Table<Base_name_filter> filters{"base_name_filter"};
  return bool(filters.first([&](const Base_name_filter& row) { return name.find(row.fname) != std::string::npos; }));
}
