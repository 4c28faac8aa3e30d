/*
 * Picks the portrait, model, asset bundle and dress icon to show for a fighter. The first three
 * return the string set on the object if there is one, and otherwise derive a name from the hero's
 * table rows, which may depend on phase or level. Without any row, these three give an empty
 * string.
 */
#include "data/heroes/HeroLooks.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"

const User_pet& HeroLooks::me() const { return static_cast<const User_pet&>(*this); }

static Ref<Base_exp_part> lookOfLevel(int lv) {
  return HeroTables::ListBaseExpPart.first([&](const Base_exp_part& row) { return row.lv == lv; });
}

std::string HeroLooks::CurUrlPic() const {
  if (!urlPic.empty()) return urlPic;
  const Ref<Base_pet> row = me().BasePet();
  if (!row) return me().base_Property() ? me().base_Property()->urlPic : "";
  const std::vector<std::string> portraits = row->UrlPicArr();
  if (portraits.empty()) return "";
  const size_t at = size_t(std::max(0, me().curPhase() - 1));
  // Phases count from 1 and portraits from 0, so phase 3 shows the portrait at index 2. If there
  // are only two portraits, that index is out of range and the first one is shown.
  return portraits[at < portraits.size() ? at : 0];
}

std::string HeroLooks::curAssetBundle() const {
  if (!assetBundle.empty()) return assetBundle;
  const Ref<Base_Property> row = me().base_Property();
  if (!row) return "";
  const Ref<Base_exp_part> look = row->card_type == 2 && row->lvup_type == 1 ? lookOfLevel(me().lv) : nullptr;
  return lower(look && !look->b_assetbundle.empty() ? look->b_assetbundle : row->bundleName);
}

std::string HeroLooks::CurUrlSwf() const {
  if (!urlSwf.empty()) return urlSwf;
  const Ref<Base_Property> row = me().base_Property();
  if (!row) return "";
  const Ref<Base_exp_part> look =
      row->card_type == 2 && row->lvup_type == 1 && me().dataType != User_pet::DataType::SiegeCar ? lookOfLevel(me().lv) : nullptr;
  return look && !look->model.empty() ? look->model : row->urlSwf;
}

std::string HeroLooks::CurDressIcon() const {
  const std::vector<int> worn = me().CurDress();
  return worn.size() < 2 ? "" : HeroTables::GetDressIconByDressID(me().BasePet(), worn[1]);
}
