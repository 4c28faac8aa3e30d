/*
 * Takes the server's constants at login and passes some of them on. Init keeps the raw reply in
 * `reactiveData`, fills the fields from it, then hands values to GameConfig, the view cache, the
 * log and GlobalData. The GetBind methods read the raw reply, not the fields, so they also find
 * keys without a field, and find nothing after Reset.
 */
#include "data/Base_init.h"

#include <stdexcept>

#include "data/GameConfig.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/GlobalData.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"

Question<void(int)> keepViews;

// Reads a price. A bare number gets this currency: 100 becomes "spar:100".
template <char... currency> static bool readPrice(std::string& price, const Json& from) {
  if (!read(from, price)) return false;
  // A string already names its currency and stays as it is.
  if (from.kind() != Json::string) price = std::string{currency...} + ":" + price;
  return true;
}

DESCRIBE("Base_init", Base_init, void, Init, awards, actionMax, renewActionTime, skillVip, guildCreate, cardOneHero, cardOneEquip,
         cardTenHero, cardTenEquip, (pokeLove, readPrice<'l', 'o', 'v', 'e'>), (pokeSpar, readPrice<'s', 'p', 'a', 'r'>),
         (pokeSparTen, "pokeSpar10"), gainSoulSpeed, refreshMonster, monsterRefPrice, actionPro, maxHeroSkill, sevenAct, puzzle, rainCost,
         ladderPosAdd, activCode, (addthum, "addthumb"), blackNum, nameFreeLv, name_reset_cost, heart_send_award, teamPosAdd, pumpcost,
         npcheart, cacheUINum, cacheUIDestroy, showDebug, (IsHeroModelQueue, "isHeroModelQueue"), troops_skill_reduction, phalanx_reduction,
         technology_composite, (recallTime, "guild_leader_leave"), wh_max, openRoleLv, growthlock, growthcost, skill_awake_back,
         guild_change, cmpntime, box_recoverytime, box_maxlimit, bskOpenLv, furnace_num, cardShareBtn, flour_refresh, experience_shovel,
         maxUserLv, (isShowVip0, "show_vip0"), gold_pointing, gold_pow, gold_equip_coe, thread_red, time_ad_time, first_box, maxCopyId);
PORT(Base_init, {0.3, "baseInit", "Init"}).stays();

Base_init::Base_init() { AddDataBind(DataSources::BaseInit); }

void Base_init::Init(const Json& data) {
  reactiveData.force(data);
  // Set before the fill, so that a reply without these keys gives 0 and 1, not the values of an
  // earlier login.
  cacheUINum = 0;
  cacheUIDestroy = 1;
  fill(*this, data);
  read(data["maxUserLv"], GameConfig::PET_LV_MAX);
  // Without the key, the number of kept views stays as it was.
  if (data.has("cacheUINum")) keepViews(cacheUINum);
  limitLog(showDebug);
  // All that follows needs this key. A step that doesn't must go above this line.
  if (!data.has("netGameConfig")) return;
  // The value is itself a text that contains JSON, so it is parsed a second time.
  const Json offline = Json::parse(data["netGameConfig"].text());
  GlobalData& settings = *GlobalData::I();
  read(offline["1v1_3P_OfflineMode"], settings.netGamePVP1v1_3P_OfflineMode);
  read(offline["1v1_OfflineMode"], settings.netGamePVP1v1_OfflineMode);
  read(offline["teamBoss_OfflineMode"], settings.netGameTeamBoss_OfflineMode);
  if (offline.has("offlineModeWaiteTime")) settings.offlineModeWaiteTime = listOf<int>(offline["offlineModeWaiteTime"]);
}

bool Base_init::Ample(std::string_view coin) const {
  const std::vector<std::string> cost = split(coin, ':');
  const Ref<User> user = port<UserPort>()->GetUser();
  // Any other currency counts as 0 owned: "love:5" gives false. A price without a colon has no
  // second part, and `at` throws.
  const int64_t owned = cost.at(0) == "spar" ? user->spar : cost[0] == "gold" ? user->gold : 0;
  return owned >= as<int64_t>(cost.at(1));
}

// A negative index becomes a huge size_t, so `at` throws for it just as for one past the end.
float Base_init::GetSkillAwakeBack(int index) const { return skill_awake_back.at(size_t(index)); }

std::optional<int> Base_init::GetBindIntValue(std::string_view key) {
  int value;
  return read(reactiveData().json[key], value) ? std::optional(value) : std::nullopt;
}
std::optional<std::string> Base_init::GetBindStringValue(std::string_view key) {
  const Json& value = reactiveData().json[key];
  return value.isNull() ? std::nullopt : std::optional(value.text());
}

// Any reply can bring the realm's time zone.
static const bool keepsTimezone = [] {
  // Runs while the program's static values are set up, so the handler doesn't wait for a login.
  SocketController::SetHandler("timezone", {forever(), [](const Json& value) { read(value, GameConfig::TIMEZONE); }});
  return true;
}();
