// Where the pieces of a hero's model are loaded from.
#pragma once
#include <map>

#include "stage/persons/PersonModel.h"

struct HeroModelLoadVoData : IHeroModelLoadVoData {
  using ByPart = std::map<int, std::string>;  // 1 head, 2 dress, 3 nothing, 4 weapon, 5 face
  HeroModelLoadVoData() { loadCareer = 0; }

  void Reset() { *this = {}; }
  void SetData(const User_pet& hero);
  void SetData(const Base_pet& row);
  void SetData(const Base_enemy& enemy, const Base_equip& baseEquip);

  std::vector<std::string> Data2ListURL() const;  // model, weapon, dress, head
  ByPart Data2DressData() const { return {{1, path_head}, {2, path_dress}, {3, ""}, {4, path_equip}, {5, path_face}}; }
  ByPart Data2DressURLData() const;
  bool CompareIsChange(const IHeroModelLoadVoData& other) const;  // but for the skin's colour
  std::string ToStringLoadData() const;
};
