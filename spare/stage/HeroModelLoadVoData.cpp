/*
 * Turns the row of a hero or an enemy into a folder and a file name for the pieces of a model, and
 * hands them out as joined urls or by part. Each SetData replaces the whole record, so no path of
 * the model before it lingers.
 */
#include "spare/stage/HeroModelLoadVoData.h"

#include "data/equipment/Base_equip.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/User_pet.h"

// CompareIsChange and ToStringLoadData both walk this table. A new path must be entered here too,
// or a change to it goes unnoticed.
static constexpr std::pair<const char*, std::string IHeroModelLoadVoData::*> modelPaths[] = {
    {"path_asset_model", &IHeroModelLoadVoData::path_asset_model}, {"path_model", &IHeroModelLoadVoData::path_model},
    {"path_asset_equip", &IHeroModelLoadVoData::path_asset_equip}, {"path_equip", &IHeroModelLoadVoData::path_equip},
    {"path_asset_dress", &IHeroModelLoadVoData::path_asset_dress}, {"path_dress", &IHeroModelLoadVoData::path_dress},
    {"path_asset_head", &IHeroModelLoadVoData::path_asset_head},   {"path_head", &IHeroModelLoadVoData::path_head},
    {"path_asset_face", &IHeroModelLoadVoData::path_asset_face},   {"path_face", &IHeroModelLoadVoData::path_face}};

static HeroModelLoadVoData plainModel(const std::string& urlSwf, int career) {
  HeroModelLoadVoData data;
  data.path_asset_model = "ui/person";
  data.path_asset_dress = data.path_asset_equip = "dress";
  data.path_model = urlSwf;
  data.loadCareer = career;
  return data;
}

// The hero must have a BasePet, since it is dereferenced at once.
void HeroModelLoadVoData::SetData(const User_pet& hero) { SetData(*hero.BasePet()); }
void HeroModelLoadVoData::SetData(const Base_pet& row) { *this = plainModel(row.urlSwf, row.career); }

void HeroModelLoadVoData::SetData(const Base_enemy& enemy, const Base_equip& baseEquip) {
  *this = plainModel(enemy.urlSwf, baseEquip.career);
  // Folders only: path_head stays empty, so Data2ListURL gives "" for the head.
  path_asset_head = path_asset_face = "dress";
}

std::vector<std::string> HeroModelLoadVoData::Data2ListURL() const {
  const auto url = [](const std::string& folder, const std::string& name) { return name.empty() ? "" : folder + "/" + name; };
  // A piece without a name gives "", so the others keep their positions: "dress" and "a1" make
  // "dress/a1". The model is joined without that test.
  return {path_asset_model + "/" + path_model, url(path_asset_equip, path_equip), url(path_asset_dress, path_dress),
          url(path_asset_head, path_head)};
}

HeroModelLoadVoData::ByPart HeroModelLoadVoData::Data2DressURLData() const {
  const auto url = [](const std::string& folder) { return folder.empty() ? "" : folder + "/"; };
  // These prefixes have the same keys as the names in Data2DressData, so the two can be joined
  // part by part: "dress/" and "a1".
  return {{1, url(path_asset_head)}, {2, url(path_asset_dress)}, {3, ""}, {4, url(path_asset_equip)}, {5, url(path_asset_face)}};
}

bool HeroModelLoadVoData::CompareIsChange(const IHeroModelLoadVoData& other) const {
  return loadCareer != other.loadCareer ||
         std::ranges::any_of(modelPaths, [&](const auto& path) { return this->*path.second != other.*path.second; });
}

std::string HeroModelLoadVoData::ToStringLoadData() const {
  std::string all;
  for (const auto& [name, path] : modelPaths) all += format("{0}:{1}\n", name, this->*path);
  return all + format("loadCareer:{0}\n", loadCareer);
}
