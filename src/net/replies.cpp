// What every reply changes: the protocol's keys, and who owns them.
#include <algorithm>
#include <map>

#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "net/signature.h"
#include "services/Singleton.h"
#include "services/newDay.h"

Question<bool(const Json&)> beginsOffline;
Question<void(const std::string&)> showDialog, showTip, showSystemError;

// A port's operation or field takes the key's value, unless brackets name something else: reply is the whole reply, each makes a call
// for each item, parsed for each item that is a document's text. What the reply doesn't have is not handed over. "+" makes a missing port.
// A port that isn't built is skipped. Then come the kinds of change for the heroes and the badges to look at again.
struct ReplyKey {
  const char *key, *to, *kinds = "", *badges = "";
  void (*run)(const Json& value) = nullptr;
};

static constexpr ReplyKey beforeHeroes[] = {
    {"shop_SilverRefresh", "Port_RedMessageV2.LoadShopRefresh(1,value)"},
    {"shop_LadderRefresh", "Port_RedMessageV2.LoadShopRefresh(2,value)"},
    {"ads", "Port_AD.LoadADData"},
    {"adSdks", "Port_AD.LoadadSdks"},
    {"shop_GuildRefresh", "Port_RedMessageV2.LoadShopRefresh(3,value)"},
    {"shop_HuntRefresh", "Port_RedMessageV2.LoadShopRefresh(5,value)"},
    {"tipModule", "Port_TipModule.LoadData"},
    {"openfunc", "OpenFunc.SetServerOpenFunc"},
    {"base_copyactivity_num", "CopyActivNumProt.LoadBase"},
    {"user_copyactivity_num", "CopyActivNumProt.LoadUser"},
    {"user", "UserPort.Load"},
    {"updateEquips", "EquipPort.Load", "equip", "equip,role"},
    {"updateUser", "UserPort.Load"},
    {"user_first", "UserPort.LoadUserFirst"},
    {"teachID", "UserPort.Load"},
    {"user_gem", "Port_gem.Load", "", "equip"},
    {"user_equip", "EquipPort.Load", "equip", "equip"},
    {"user_equip_chip", "EquipPort.LoadChip", "", "all"},
    {"user_siege_occupy_produce", "Port_CityFight.LoadOccupyTime"},
    {"user_siege_occupy", "Port_CityFight.LoadOccupy"},
    {"user_siege_challenge", "Port_CityFight.LoadChallenge"},
    {"user_siege_chest", "Port_CityFight.LoadChest"},
    {"user_siege_boss", "Port_CityFight.LoadBoss"},
    {"user_equip_book", "EquipPort.LoadBook", "", "book"},
    {"base_plan_list", "Port_Activity.LoadBasePlan"},
    {"user_title", "Port_Title.Load", "title"},
    {"user_dress", "DressPort.Load", "dress", "dress"},
    {"user_rewardorder", "Port_RewardOrder.Load"},
    {"user_dress_discount", "DressPort.bUpgradeShow(reply.update_dress_discount) DressPort.LoadUserLimit"},
    {"user_dress_pieces", "DressPort.LoadPieces"},
    {"user_ride_challenge", "RidePort.LoadUserRideChallenge Port_RidePet.LoadUserRideChallenge"},
    {"user_ride", "RidePort.Load", "ride", "ride"},
    {"user_ride_chip", "RidePort.LoadChip Port_RidePet.LoadChip"},  // each keeps the chips of its own table
    {"user_phalanx", "Port_phalanx.Load"},
    {"user_ride_beast", "RidePort.LoadSoul"},
    {"user_animal", "Port_RidePet.Load", "ride", "ride"},
    {"user_animal_chip", "Port_RidePet.LoadChip"},
    {"user_animal_beast", "Port_RidePet.LoadSoul"},
    {"user_animal_challenge", "Port_RidePet.LoadUserRideChallenge"},
    {"user_item", "ItemPort.Load", "", "all"},
    {"user_fetters", "Port_Fetter.Load", "fetters"},
    {"user_pet_cost", "HeroCostsPort.Load"},
    {"user_maid_travelDel", "Port_Maid.deleteTravel"},
    {"omaid", "Port_Maid.AddUserDataFriend"},
    {"user_maid", "Port_Maid.Load"},
    {"user_dig", "Port_DigAStar.HandlerOpen"},
    {"user_dig_map", "Port_DigAStar.HandlerMap"},
    {"user_experience_dig", "Port_Dig.Load"},
    {"user_dart", "Port_dart.Load"},
    {"shop_mall", "Port_Exchange.LoadBaseTD(value.tabs)"},
    {"user_maid_travel", "Port_Maid.LoadTravel"},
    {"user_maid_snatch_log", "Port_Maid.LoadLog"},
    {"highladder", "LadderCompetitionPort.Load(reply)", "", "ladderCompetition"},
    {"user_pet", "PetPort.Load", "", "hero,formation"},
    {"runeUserpet", "PetPort.Load"},
    {"user_artifact_wish", "Port_Artifact.LoadUserArtifactWish"},
    {"user_artifact_wish_log", "Port_Artifact.LoadUserArtifactWishLog"},
    {"user_artifact", "Port_Artifact.Load", "artifact"},
    {"user_experience_num", "Port_experience.LoadUserExperienceNum"},
    {"user_experience", "Port_experience.LoadUserExperience"},
    {"user_experience_ore_num", "Port_GoldSnatch.LoadUserExperienceOreNum"},
    {"user_experience_ore", "Port_GoldSnatch.LoadUserExperienceOre"},
    {"other_experience_ore", "Port_GoldSnatch.LoadOtherUserExperienceOre"},
    {"other_ore_pet", "Port_GoldSnatch.LoadOtherUserPet"},
    {"base_equip_tower_shop", "Port_towerEquip.LoadBaseEquipTowerShop"},
    {"user_equip_tower_shop", "Port_towerEquip.LoadUserEquipTowerShop"},
    {"user_equip_tower_num", "Port_towerEquip.LoadUserEquipTowerNum"},
    {"user_equip_tower", "Port_towerEquip.LoadUserEquipTower"},
    {"user_copy", "Port_copy.Load"},
    {"fightNo", "FightProperty.fightNo"},
    {"user_copyActivity", "Port_copyActivity.Load"},
    {"user_copyActNum", "Port_copyActivity.LoadNum"},
    {"user_copyactivity_outcast", "Port_copySwordsman.Load", "", "outcast"},
    {"user_copyactivity_campaign", "Port_copyCampaign.Load"},
    {"user_options", "OptionBLL.Load"},
    {"mailInfo", "MailBLL.GetMails_cb", "", "mail"},
    {"user_mission", "Port_mission.Load", "", "mission"},
    {"user_mission_drama", "Port_missionDrama.Load", "", "mission"},
    {"user_npc", "Port_missionDrama.LoadNpc"},
    {"updateMission", "Port_mission.Load", "", "mission"},
    {"user_mission_daily", "Port_missionDaily.Load", "", "mission"},
    {"user_action_get", "Port_actionGet.LoadActionGet"},
    {"updateMissionDaily", "Port_missionDaily.Load", "", "mission"},
    {"user_mission_box", "Port_missionDaily.LoadBox", "", "mission"},
    {"activeCodeInfo", "NotePort.AddNote"},
    {"user_raids", "RaidsPort.Load"},
    {"delectMissions", "Port_mission.RemoveUserMission", "", "mission"},
    {"user_achieve", "AchievePort.Load"},
    {"user_sign", "Port_sign.Load"},
    {"user_sign_week", "Port_SignWeek.SetData"},
    {"banktime", "Port_Activity.bankTime"},
    {"user_activity", "Port_Activity.Load"},
    {"user_activity_snatch", "Port_ActivitySnatch.Load"},
    {"user_activity_snatch_log", "Port_ActivitySnatchLog.Load"},
    {"my_activity_snatch_log", "Port_ActivitySnatchLog.LoadMy"},
    {"user_activity_treasure", "Port_ActivityTreasure.Load"},
    {"user_activity_treasure_log", "Port_ActivityTreasureLog.Load"},
    {"activity_treasure_log", "Port_ActivityTreasureLog.Load"},
    {"base_activity_shop", "Port_Activity.LoadShopBase"},
    {"user_activity_shop", "Port_Activity.LoadActivityShop"},
    {"user_plan", "Port_Activity.LoadUserPlan"},
    {"user_activity_bank", "Port_Activity.LoadUserBank"},
    {"user_activity_action", "Port_Activity.LoadUserActivityAction"},
    {"newActivityDays", "Port_Activity.setNewActivDays"},
    {"open_plan_list", "Port_Activity.LoadOpenPlanList"},
    {"base_activity", "Port_Activity.LoadBaseList"},
    {"user_plan_betting", "Port_PlanBetting.Load"},
    {"user_star_box", "StarBoxPort.Load", "", "copy"},
    {"user_copyactivity_outcast_box", "Port_copySwordsman.LoadBox", "", "outcast"},
    {"user_gift", "GiftPort.Load"},
    {"showRBt", "+MainSwitches.IsShowRankCharge"},
    {"showCBt", "+MainSwitches.IsShowRankUseSpar"},
    {"notice", "NoticePort.Load"},
    {"user_vip", "VipPort.Load", "", "vip"},
    {"planTruntable", "Port_Activity.LoadTurntableData"},
    {"showRandomReward", "Port_Activity.SetRandomRewardOpen(true)"},
    {"user_charge_card", "ChargeCardPort.Load", "", "MonthCard"},
    {"user_gold_pointing", "GoldPointingPort.Load"},
    {"getWays", "GetWayPortV2.Load(reply)"},
    {"shopMallAlone", "Port_Exchange.LoadShopItemBuyIDs"},
    {"way_point_shop", "GetWayPortV2.LoadPointShop"},
    {"user_farm", "FarmPort.Load"},
    {"openServerTime", "", "", "", [](const Json& value) { read(value, DataPort::openServerTime); }},
    {"user_social_visit", "FarmPort.LoadSocialVisit"},
    {"user_social", "SocialBLL.LoadUserSocial", "", "social"},
    {"Match", "RankingCompetitionPort.Load"},
    {"user_ladder", "Port_Ladder.Load"},
    {"rechargeFirst",
     "+PortFirstChargeAward.LoadInit(value.init) PortFirstChargeAward.LoadData(value.base) UserPort.data.SetData(value.user)"},
    {"user_note", "NotePort.Load"},
    {"plan_cycle_pack", "Port_ActivityYY.weekend.LoadUserData"},
    {"user_pk_match", "UserPort.LoadProficencyEXP"},
    {"user_copyActivity_tower", "Port_Tower.Load"},
    {"user_tower", "Port_Tower.LoadTower"},
    {"user_wartower", "Port_TowerWar.HandlerOpen"},
    {"base_tower_building_skin", "Port_TowerBuild.LoadBaseSkin"},
    {"user_tower_building_skin", "Port_TowerBuild.LoadSkin"},
    {"tower_building", "Port_TowerBuild.Load"},
    {"user_formation", "Port_Formation.Load", "", "formation"},
    {"user_puzzle", "PuzzlePort.Load"},
    {"user_guild", "Port_Guild.LoadUserGuild Port_RedMessageV2.RemoveServerData(14) Port_RedMessageV2.RemoveServerData(13)", "", "guild"},
    {"user_dresss", "DressPort.Load"},
    {"fisrtEveryTime", "UserPort.data.firstLoginDay(true)"},
    {"user_guild_member", "Port_Guild.LoadUserMember"},
    {"guildlist", "Port_Guild.LoadGuildList"},
    {"user_guild_apply", "Port_Guild.LoadUserApply"},
    {"user_guild_log", "Port_Guild.LoadUserGuildLog"},
    {"guild_statue", "Port_Guild.LoadGuildStatue"},
    {"user_guild_fight_period", "Port_GuildFight.LoadGuildPeriod"},
    {"user_guild_fight_ranking", "Port_GuildFight.LoadGuildRankList"},
    {"user_guild_fight_city", "Port_GuildFight.LoadGuildCityList"},
    {"user_guild_manito", "Manito_port.LoadManitoUser"},
    {"manitoList", "Manito_port.LoadManitoList"},
    {"packTip", "Port_HandBuy.RechargePackPop"},
    {"user_noticeact", "NoticeAct_port.LoadNoticeActUser"},
    {"NoticeActList", "NoticeAct_port.LoadNoticeActList"},
    {"user_chest", "Port_Chest.LoadUserChest"},
    {"uboss", "Port_Guild.LoadUserGuildBoss", "", "guild"},
    {"guildbosslist", "Port_Guild.LoadUserGuildBossList Port_RedMessageV2.RemoveServerData(17)", "", "guild"},
    {"user_craps", "Port_GuessGame.Load"},
    {"user_mission_addup", "Port_Artifact.LoadAddup"},
    {"user_snatch", "Port_ActivityYY.planSnatch.LoadUserSnatch"},
    {"user_plan_snatch", "Port_ActivityYY.planSnatch.Load"},
    {"user_plan_snatch_log", "Port_ActivityYY.planSnatchLog.Load"},
    {"my_plan_snatch_log", "Port_ActivityYY.planSnatchLog.LoadMy"},
    {"base_plan_shop", "Port_ActivityYY.planShop.LoadShopBase"},
    {"user_plan_shop", "Port_ActivityYY.planShop.LoadActivityShop"},
    {"inSignActivity", "Port_Activity.inSignActivity(true)"},
    {"base_charge", "Port_Charge.Load"},
    {"base_plan_seven", "Port_Seven.LoadBaseSeven"},
    {"user_plan_seven", "Port_Seven.Load"},
    {"user_plan_seven_shop", "Port_Seven.LoadShop"},
    {"user_plan_seven_box", "Port_Seven.LoadUserSevenBox"},
    {"sevenActEndTime", "Port_Seven.sevenActEndTime"},
    {"sevenActAwardTime", "Port_Seven.sevenActAwardTime"},
    {"user_newRank", "Port_newRank.Load"},
    {"user_plan_treasure", "Port_ActivityYY.planTreasure.Load"},
    {"user_plan_treasure_log", "Port_ActivityYY.planTreasureLog.Load"},
    {"user_maze", "Port_Maze.LoadPlayer(reply) Port_Maze.Load"},
    {"user_plan_exchange", "Port_ActivityYY.exchangeActivity.LoadUserActData"},
    {"cGift_sdkKey", "TargetRewardPort.LoadCGiftSdkKey"},
    {"EggFreshTime", "Port_ActivityYY.gameEgg.LoadRefreshTime"},
    {"base_plan_egg", "Port_ActivityYY.gameEgg.LoadBaseData"},
    {"user_plan_egg_item", "Port_ActivityYY.gameEgg.LoadUserEggItem"},
    {"user_plan_egg", "Port_ActivityYY.gameEgg.LoadUserData"},
    {"plan_recharge_pump", "Port_ActivityYY.eyegame.LoadData"},
    {"user_chat_guild", "Port_chat.LoadGuildChatData"},
    {"base_worldboss", "Port_WorldBoss.GetBase_worldboss"},
    {"base_worldboss_award", "Port_WorldBoss.GetBase_worldboss_award"},
    {"user_worldboss", "Port_WorldBoss.LoadLog"},
    {"user_worldboss_ranking", "Port_WorldBoss.LoadUser"},
    {"user_worldboss_ranking_list", "Port_WorldBoss.Load"},
    {"wb_open", "Port_WorldBoss.LoadV2"},
    {"user_worldboss_invite", "Port_WorldBoss.LoadInviteLog"},
    {"user_worldboss_boss", "Port_WorldBoss.LoadBossToday"},
    {"user_copyactivity_famous", "HeroContentsPort.Load"},
    {"user_copyactivity_famous_show", "HeroContentsPort.LoadShow"},
    {"packlist", "Port_HandBuy.LoadUserData"},
    {"planRechargeDay", "Port_DailyGift.LoadUserDailyGift"},
    {"cGift_ggid", "Port_LimitGift.LoadOpen"},
    {"cGift_timeEnd", "Port_LimitGift.LoadTime"},
    {"user_charge_gift", "Port_LimitGift.LoadUserData"},
    {"worldchat", "Port_chat.ClearWorldData() Port_chat.Received(worldChat,parsed)"},
};
static constexpr ReplyKey afterHeroes[] = {
    {"redspot", "Port_RedMessageV2.SetServerRedStatus"},
    {"redspot2", "Port_RedMessageV2.SetPlanRedStatus"},
    {"redspot3", "Port_RedMessageV2.SetInitServerStatus", "", "all"},
    {"PlanSevenAct", "Port_RedMessageV2.SetServerIDStatus(9)", "", "plan"},
    {"user_experience_hunt", "Port_Hunt.Load"},
    {"user_experience_hunt_num", "Port_Hunt.LoadNum"},
    {"user_homeland_camp_task", "Port_Manor.LoadHomelandCampTask"},
    {"user_homeland_camp", "Port_Manor.LoadHomeLandCamp"},
    {"user_homeland", "Port_Manor.Load"},
    {"user_homeland_goldore", "Port_Manor.SetData_Goldore"},
    {"user_homeland_warehouse", "Port_Manor.SetData_WareHouse"},
    {"user_homeland_hall", "Port_Manor.LoadUserHomelandHall"},
    {"user_homeland_cell", "Port_Manor.LoadHomeLandCell"},
    {"host_homeland_cell", "Port_Manor.LoadOtherHomelandCell"},
    {"other_homeland", "Port_Manor.LoadOtherHomeland"},
    {"host_homeland_pet", "Port_Manor.LoadOtherHomeLandUserPets"},
    {"homeland_other_user", "Port_Manor.LoadManorPlayerData"},
    {"user_homeland_manufacturing", "Port_Manor.Load_HomelandManfacturing"},
    {"user_homeland_first", "Port_Manor.LoadMakeEquipFirst"},
    {"user_homeland_statue_equip", "Port_Manor.LoadUserEquip"},
    {"user_homeland_forge_create", "Port_Manor.LoadUserEquipForge"},
    {"user_homeland_rank", "Port_Manor.LoadMyhomelandrank"},
    {"user_homeland_defense", "Port_Manor.LoadHomelandDef"},
    {"user_avatar", "UserPort.LoadAvatar"},
    {"user_pet_illustration", "HeroBookPort.UpdateUserList(reply)", "", "illustration"},
    {"user_copy_daily", "DailyCopyPort.Update_User_copy_daily(reply)"},
    {"user_copy_daily_num", "DailyCopyPort.Update_User_copy_daily_num(reply)"},
    {"user_biography", "PortBiography.GetList(reply)"},
    {"plan_target_gift", "TargetRewardPort.LoadData"},
    {"user_homeland_technology", "ManorScienceHousePort.Load"},
    {"adCache", "KestruneSDK.adCache"},
    {"productDetails", "KestruneSDK.SkuCallback(value.list)"},
    {"payOrders", "KestruneSDK.suppleOrder(each)"},
};

bool isReplyKey(std::string_view key) {
  return std::ranges::find(beforeHeroes, key, &ReplyKey::key) != std::end(beforeHeroes) ||
         std::ranges::find(afterHeroes, key, &ReplyKey::key) != std::end(afterHeroes);
}

// Runs one key's work. What goes wrong with it stops no other.
template <class F> static void attempt(std::string_view key, std::string* problems, F run) {
  std::string why;
  try {
    return run();
  } catch (const std::exception& error) {
    why = std::string(key) + ": " + error.what();
  } catch (...) {
    why = std::string(key) + ": unknown error";
  }
  logError(why);
  if (problems) *problems += why + "\n";
}

static void hand(std::string_view to, const Json& value, const Json& reply) {
  const bool makes = to.starts_with('+');
  to.remove_prefix(makes);
  const std::string_view name = to.substr(0, to.find('.'));
  if (const Type* type = Type::find(name); type && !type->port) {
    if (makes) DataPort::New(name);
    else logWarning("a reply has something for " + std::string(name) + ", which nobody makes: src/framework/DataPort.cpp lists the ports");
  }
  const size_t bracket = to.find('(');
  if (bracket == std::string_view::npos) return void(tellPort(to, {value}));
  std::vector<Any> arguments;
  const std::vector<std::string> words = split(to.substr(bracket + 1, to.size() - bracket - 2));
  bool each = false;
  for (const std::string& word : words) {
    const size_t point = word.find('.');
    const std::string source = word.substr(0, point);
    Json argument = source == "value" ? value : source == "reply" ? reply : source == "true" ? Json(true) : Json(word);
    if (point != std::string::npos) argument = argument[word.substr(point + 1)];
    if (argument.isNull()) return;
    each |= word == "each" || word == "parsed";
    arguments.emplace_back(std::move(argument));
  }
  to = to.substr(0, bracket);
  if (!each) return void(tellPort(to, arguments));
  for (const Json& item : value.items()) {
    arguments.back() = words.back() == "parsed" ? Json::parse(item.text()) : item;
    if (!tellPort(to, arguments)) return;
  }
}

static void apply(std::span<const ReplyKey> keys, const Json& reply, std::string* problems) {
  for (const ReplyKey& rule : keys) {
    const Json* value = reply.find(rule.key);
    if (!value) continue;
    attempt(rule.key, problems, [&] {
      if (rule.run) rule.run(*value);
      for (const std::string& to : split(rule.to, ' ')) hand(to, *value, reply);
    });
    attempt(rule.key, problems, [&] {
      for (const std::string& kind : split(rule.kinds)) tellPort("PetPort.AddKeyWord", {kind, 1});
      for (const std::string& badge : split(rule.badges)) tellPort("Port_RedMessageV2.AddCacheUpdate", {badge, ""});
    });
  }
}

static std::map<std::string, Callback<const Json&>, std::less<>>& replyHandlers() {
  static std::map<std::string, Callback<const Json&>, std::less<>> handlers;
  return handlers;
}
void SocketController::SetHandler(const std::string& code, Callback<const Json&> handler) { replyHandlers()[code] = std::move(handler); }
void SocketController::RemoveHandler(const std::string& code) { replyHandlers().erase(code); }

// What the server says is wrong, or that nothing is.
static bool refused(const Json& reply, std::string& error) {
  const auto say = [&](const char* key, Question<void(const std::string&)>& show, bool isError = true) {
    if (!reply.has(key)) return false;
    const std::string text = valueText(reply[key]);
    if (isError) error = text;
    if (!SocketController::isServerMode) show(text);
    return true;
  };
  if (say("err", showDialog)) return true;
  say("dialog", showDialog);
  if (say("err1", showTip)) return true;
  say("tipC", showTip, false);
  if (say("user_tip", showTip)) return true;
  if (!reply.has("syserr")) return false;
  SocketController::Close();
  SocketController::onSystemError();
  return say("syserr", showSystemError);
}

static void beginDay(const Json& dayZero) {
  const int begins = as<int>(dayZero, Singleton::dayZero());
  if (begins == Singleton::dayZero()) return;
  Singleton::dayZero(begins);
  onNewDay();
}

SocketController::Result SocketController::before(const Json& reply, std::string* problems) {
  static constexpr ReplyKey first[] = {
      {"serverTime", "", "", "", [](const Json& value) { Singleton::curServerTime(as<int>(value, Singleton::curServerTime())); }},
  };
  static constexpr ReplyKey beforeErrors[] = {
      {"dayZero", "", "", "", beginDay},
      {"bankfirsttime", "", "", "", [](const Json& value) { tellPort("Port_RedMessage.bankTime", {as<int>(value) + 86400}); }},
  };
  static constexpr ReplyKey global[] = {
      {"pushType", "PushMessage.LoadPashInitMessage"},
      {"push", "PushMessage.LoadPushMessage"},
      {"baseInit", "Base_init.Init"},
  };
  if (GlobalData::I()->debugAPIInfo && !reply.has("baseInit")) logInfo("API RETURN: " + masked(reply).dump());
  apply(first, reply, problems);
  for (const auto& [key, value] : reply.members())
    if (const auto found = replyHandlers().find(key); found != replyHandlers().end())
      attempt(key, problems, [handler = found->second, &value = value] { handler(value); });
  apply(beforeErrors, reply, problems);

  std::string error;
  if (refused(reply, error)) return {error, false};
  if (isUpdateBlock && !reply.has("newuser")) {
    isUpdateBlock = false;
    updateData = reply;
    return {error, true};
  }
  bool replaced = false;
  attempt("tutorial", problems, [&] { replaced = beginsOffline(reply); });
  if (replaced) return {error, true};

  apply(global, reply, problems);
  apply(beforeHeroes, reply, problems);
  attempt("heroes", problems, [] { tellPort("PetPort.UpdateRolePet"); });
  apply(afterHeroes, reply, problems);
  attempt("others", problems, [&] { tellPort("Port_SocketKey.LoadOthsHofix", {reply}); });
  attempt("heroes", problems, [] { tellPort("PetPort.KeyWordClear"); });
  attempt("badges", problems, [] { tellPort("Port_RedMessageV2.UpdateDataByCache"); });
  if (reply.has("base_charge") || reply.has("cGift_sdkKey")) attempt("products", problems, [] { tellPort("KestruneSDK.getSku"); });
  return {error, !reply.has("apiFalseCB")};
}
