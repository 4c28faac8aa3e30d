/*
 * Finds the stats, model and skin of a wagon, for the player as well as for opponents. The
 * player's skin comes from the question wornCarSkin, while another player's comes from the skinID
 * in the record. Model and bundle are taken from the skin first and from the level if the skin has
 * none. The table of answers gives code on lower floors the wagon's row, health and skin buffs
 * without making it depend on this one.
 */
#include "data/towers/siege_car.h"

#include "data/OpenFunc.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/growth.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"

DESCRIBE("base_tower_building", Base_tower_building, Base_Property, lv, cost, upgrade_limit, lvUpLimit, open, GodNum, modelNum, Isladder);
DESCRIBE("base_tower_building_skin", Base_tower_building_skin, PropertyJson, id, name, type, quality, price, openlock, iconurl, bundleName,
         model, openlockinfo, info, fpid);
DESCRIBE("User_tower_building_skin", User_tower_building_skin, void, id, uid, sid, numcur, isget, used);
DESCRIBE("TowerbuildOpenList", TowerbuildOpenList, void, open_part, open_id, open_pos, open_type);
DESCRIBE("User_tower_building", User_tower_building, void, id, uid, name, lv, fight, unlock_parts_pos, open_lv, blood, upgrade_blood, cost,
         cost_gold, upgrade_limit, isMaxLv, pet_pos_num, turret_pos_num, top_part, middle_1_part, middle_2_part, bottom_part,
         (towerbuildOpenLists, "open_list"));

Question<Ref<User_tower_building_skin>()> wornCarSkin;

static Ref<Base_tower_building_skin> playersCarSkin() {
  constexpr int carSkins = 907;
  const Ref<User_tower_building_skin> worn = wornCarSkin();
  // A worn skin has no effect until the function for skins is open.
  return worn && OpenFunc::IsOpen(carSkins) ? worn->baseData() : nullptr;
}

static std::vector<int> carSkinBuffs(int skinId, const User_pet& hero) {
  std::vector<int> ids;
  // Here -1 means the skin that the player wears. In User_tower_building::skinID it means no skin.
  if (const Ref<Base_tower_building_skin> skin = skinId == -1 ? playersCarSkin() : Base_tower_building_skin::table.find(skinId))
    for (const BuffJsonOV& buff : skin->DicBuffs())
      if (buff.ISInBuffTage(hero)) ids.push_back(buff.buffId);
  return ids;
}

static float carHp(int pid, int lv) {
  // Both id and level must match. Without such a row the health is 0.
  const auto level = Base_tower_building::table.first([&](const Base_tower_building& row) { return row.id == pid && row.lv == lv; });
  return level ? level->hp : 0;
}

static const Answer answersSiegeCar[]{
    {fighterRows[int(User_pet::DataType::SiegeCar)], [](int id) -> Ref<Base_Property> { return Base_tower_building::table.find(id); }},
    {siegeCarHp, carHp},
    {siegeCarSkinBuffs, carSkinBuffs},
};

Ref<Base_tower_building> Base_tower_building::ofLevel(int lv) {
  // Rows with another Isladder are passed over even if their level matches.
  return table.first([&](const Base_tower_building& row) { return row.Isladder == 0 && row.lv == lv; });
}

void Base_tower_building::afterRead(const Json&) {
  monster_type = "0";
  urlPic = urlSwf;
  // A model "Car3" gives the bundle "battle/siegecar/car3".
  bundleName = "battle/siegecar/" + lower(urlSwf);
}

bool Base_tower_building::IstopOpen() const {
  for (const Json& opened : openData().items())
    if (opened["part"] == "top") return true;
  return false;
}

void Base_tower_building_skin::SetFidData(const Json& json) {
  read(json["price"], price);
  read(json["fpid"], fpid);
}

// Until the player's record is loaded, no wagon counts as the player's own.
bool User_tower_building::IsPlayer() const { return loadedPlayer() && loadedPlayer()->uid == uid; }

Ref<Base_tower_building_skin> User_tower_building::building_skin() const {
  // The player's own wagon ignores skinID, so a change of skin shows without a new record.
  if (IsPlayer()) return playersCarSkin();
  return skinID == -1 ? nullptr : Base_tower_building_skin::table.find(skinID);
}

std::string User_tower_building::bundleName() const {
  // A skin may come without a bundle and then uses the level's.
  if (const auto skin = building_skin(); skin && !skin->bundleName.empty()) return skin->bundleName;
  return BaseData() ? BaseData()->bundleName : "";
}

std::string modelOf(const Ref<Base_tower_building>& level, const Ref<Base_tower_building_skin>& skin) {
  if (skin && !skin->model.empty()) return skin->model;
  return level ? level->urlSwf : "";
}

std::string User_tower_building::SkinModeUrl() const { return modelOf(BaseData(), building_skin()); }
