/*
 * Joins badge names to the slots of rma, keeps their red states and remembers in the preferences
 * what a player has clicked away. HandlerNodeListener hangs a badge on its slot; the
 * SetPointerDown methods call slots and write the state into dicOneHasRed or dicHasRed, which
 * stateOf reads. A click changes a state, a marker or worldBoss and then asks for the names
 * concerned through request, which ends in the empty UpdateMessageByName. Markers belong to one
 * player, so mark does nothing until one is loaded.
 */
#include "spare/oldbadges/Port_RedMessage.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"
#include "spare/oldbadges/RedNode.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace oldbadges {
using namespace RedMessageEvent;
using enum Slot;

DESCRIBE("zelq.ui.port.redmessage.Port_RedMessage", Port_RedMessage, void, bankTime, init, UpdateMessageByName, UpdateActivityPanel,
         onUpdateTitleRec, InitWorldBossHasData, InitWorldBossRedMessage);
PORT(Port_RedMessage).released();

// Resets the listeners, bankTime, the subscription and both maps. The markers in the preferences
// stay, and so do worldBoss and the first-run flags.
void Port_RedMessage::Destroy() {
  rma.Destroy();
  bankTime = -1;
  if (const Ref<User> user = loadedPlayer()) user->OnRedNew.removeAll(this);
  dicHasRed.clear();
  dicOneHasRed.clear();
}

// --- badges and their clicks

// clang-format off
static constexpr std::pair<Name, Slot> registrations[] = {
  {MAIL, onMailNew}, {VIP, onVipNew}, {LADDER_RECORD, onLadderRecordNew}, {ACTION_GET, onActionGetNew}, {ACT_SEVEN, OnActSevenNew},
  {MENU_RIDE_RISE, onMenuRideRiseNew}, {MENU_RIDE_HATCH, onMenuRideHatchNew}, {MENU_RIDE, onMenuRideNew}, {ROLE_RIDE, onMenuRideNew},
  {CARD, onCardsNew}, {CARD_HERO, onCardHeroNew}, {CARD_EQUIP, onCardEquipNew}, {CARD_DRAW, onCardDrawNew},
  {HERO, onHeroNew}, {HERO_ADD_FIGHT_POWER, onHeroNew}, {COPY_ACT_MOSTER, onCopyActMosterNew},
  {SHOP, onShopNew}, {SHOP_SILVER, onShopSilverNew}, {SHOP_LADDER, onShopLadderNew},
  {MISSION, onMissionNew}, {MISSION_NORMAL, onMissionNormalNew}, {MISSION_TODAY, onMissionTodayNew}, {MISSION_BUYBACK, onMissionReBuyNew},
  {ROLE_BAG, onBagNew}, {ROLE_BAG_MATERIAL, onBagMaterialNew}, {ROLE_BAG_CARD, onBagCardNew}, {ROLE_BAG_CARD_CALL, onBagCardCallNew},
  {ACTIVITY, onActivityNew}, {ACTIVITY_NEW, onActivityNewNew}, {ACTIVITY_FIRST_CHARGE, onFirstChargeNew},
  {ACTIVITY_NEW_LIMIT_TIME_ACTIVITY, onActivityNewLimitTimeActivityNew}, {ACTIVITY_NEW_SERVER_SIGN, onActivityNewServerSignNew},
  {ACTIVITY_NEW_ADD_CHARGE, onActivityNewAddChargeNew}, {ACTIVITY_NEW_ADD_COST, onActivityNewAddCostNew},
  {ACTIVITY_NEW_LUCK_MONEY_BANK, onActivityNewLuckMoneyNew}, {ACTIVITY_NEW_POWER_GIFT, onActivityNewPowerGiftNew},
  {ACTIVITY_NEW_LIMIT_BUY, onActivityNewLimitBuyNew}, {ACTIVITY_NEW_ONE_PIECE_BUY, onActivityNewOnePieceBuyNew},
  {ACTIVITY_NEW_PUZZLE, OnActivityNewPuzzleNew}, {ACTIVITY_NEW_MONEY_BOWL, onActivityNewMoneyBowlNew},
  {ACTIVITY_NEW_RANKLIST, OnActivityNewRankListNew},
  {ACTIVITY_PLAN, onPlanNew}, {ACTIVITY_PLAN_SIGN, onActivityPlanDaySignNew}, {ACTIVITY_PLAN_EGG, onActivityPlanEggNew},
  {GUILD, onGuildNew}, {GUILD_CHAT, onGuildChatNew}, {GUILD_CHAT_GLINE, onGuildChatGLineNew}, {CHAT_GUILD, onGuildChatGLineNew},
  {GUILD_GAME, onGuildGameNew}, {GUILD_GAME_GUESS, onGuildGameGuessNew}, {GUILD_GAME_WORLD_BOSS, onGuildGameWorldBossNew},
  {GUILD_GAME_MANITO, onGuildGameManitoNew}, {GUILD_MEMBER, onGuildMemberNew}, {GUILD_MEMBER_APPLY, onGuildMemberApplyNew},
  {GUILD_INFO, onGuildInfoNew}, {GUILD_INFO_BOX, onGuildInfoBoxNew}, {GUILD_INFO_SIGN, onGuildInfoSignNew},
  {GUILD_SCIENCE, onGuildScienceNew}, {SOCIAL, OnSocialNew}, {SOCIAL_FRIEND, OnSocialFriendNew}};
// clang-format on

void Port_RedMessage::HandlerNodeListener(Name noteName, RedNode& listener, int operatortion) {
  // Several names may lead to one slot: MENU_RIDE and ROLE_RIDE both give onMenuRideNew. An
  // unknown name must leave here, because nobody is a real place in rma, and a badge added there
  // would hear SetPointerDownActive for names its table lacks.
  const Slot slot = lookUp(registrations, noteName, nobody);
  if (slot == nobody) return;
  if (operatortion == 1) rma[slot].add(&listener, &RedNode::OnNewUpdate);
  if (operatortion == -1) rma[slot].remove(&listener, &RedNode::OnNewUpdate);
}

// Creates the entry or overwrites it, and tells no listener. Callers that pass a bool rely on true
// becoming 1, which is RED_HAS, and false 0.
void Port_RedMessage::HandlerNewDic(Name name, int value, Kept type) {
  (type == stored ? dicHasRed : dicOneHasRed)[std::string(name)] = value;
}

void Port_RedMessage::SetDicOneHasRed(Name name, int value) {
  if (dicOneHasRed.contains(name)) HandlerNewDic(name, value, oneShot);
}

void Port_RedMessage::SetPointerDownActive(Name name, bool v) {
  static constexpr std::pair<Name, Slot> told[] = {{MAIL, onMailNew},
                                                   {LADDER_RECORD, onLadderRecordNew},
                                                   {CARD_HERO, onCardHeroNew},
                                                   {CARD_EQUIP, onCardEquipNew},
                                                   {ACTIVITY_NEW_LUCK_MONEY_BANK, onActivityNewLuckMoneyNew},
                                                   {ACTIVITY_NEW_POWER_GIFT, onActivityNewPowerGiftNew},
                                                   {CHAT_SYS, onChatSysNew},
                                                   {CHAT_PRIVATE, onChatPrivateNew},
                                                   {MAID_OUT_RECORD, onMaidOutRecordNew},
                                                   {MENU_SOCIAL_FLOWER_RECORD_PAGE_99, onMenuSoicalFlowerRecordPage99New},
                                                   {GUILD_GAME_GUESS, onGuildGameGuessNew}};
  // A name outside the table gives nobody, a slot that HandlerNodeListener never fills, yet its
  // state is still kept below. Listeners are told before the map changes, so one that asks stateOf
  // during the call gets the old value.
  rma[lookUp(told, name, nobody)](v, -1);
  HandlerNewDic(name, v, oneShot);
}

void Port_RedMessage::SetPointerDownOneActive(Name name, bool v) {
  static constexpr std::pair<Name, Slot> marked[] = {
      {COPY_ACT, onCopyActNew},       {ACT_SEVEN, OnActSevenNew},     {ACTIVITY_NEW_POWER_GIFT, onActivityNewPowerGiftNew},
      {SHOP_SILVER, onShopSilverNew}, {SHOP_LADDER, onShopLadderNew}, {ACTIVITY_FIRST_CHARGE, onFirstChargeNew}};
  if (name == MENU_TITLE_FLOWER) rma[onMenuTitleFlowerNew](v, -1);
  if (const Slot slot = lookUp(marked, name, nobody); slot != nobody) {
    // The marker becomes 0 whatever v is, under the key with empty data, so isMarked(name) is
    // false until something marks it again.
    mark(name, "", RED_NON_HAS);
    rma[slot](v, -1);
  }
  HandlerNewDic(name, v, stored);
}

void Port_RedMessage::OnRedNodeClick(Name name, const std::string&) {
  if (name == GUILD_CHAT_GLINE || name == CHAT_GUILD) {
    // Both names share the slot onGuildChatGLineNew, so a click on either clears the state of
    // both.
    for (const Name each : {GUILD_CHAT_GLINE, CHAT_GUILD}) HandlerNewDic(each, RED_NON_HAS, oneShot);
    request({GUILD_CHAT_GLINE, CHAT, GUILD_CHAT, GUILD});
  } else if (name == ACT_SEVEN || name == MISSION_BUYBACK || name == ACTIVITY_FIRST_CHARGE) {
    // The day's start is the marker's data: for uid 7 and a day that starts at 1000 the key is
    // "7:name:1000". On another day the key differs and this click no longer counts.
    mark(name, text(Singleton::dayZero()), RED_NON_HAS);
    requestUpwards(name);
  } else if (name == COPY_ACT_WORLD_BOSS_APPLY_BATTLE || name == COPY_ACT_WORLD_BOSS_APPLY_RECORD) {
    // The comparison serves as the index: false is 0, the invitation, and true is 1, its
    // acceptance.
    worldBoss[name == COPY_ACT_WORLD_BOSS_APPLY_RECORD] = RED_NON_HAS;
    requestUpwards(name);
  }
}

void Port_RedMessage::request(std::initializer_list<Name> names) {
  for (const Name name : names) UpdateMessageByName(std::string(name), {});
}

void Port_RedMessage::requestUpwards(Name name) {
  request({name});
  // The full name is asked for first and the shortest last, so a parent comes after its child. The
  // recursion ends at a name without a slash.
  if (const size_t last = name.rfind('/'); last != Name::npos) requestUpwards(name.substr(0, last));
}

// --- what the player has seen

static std::string markerKey(const std::string& uid, Name type, const std::string& data) {
  // Empty data leaves the colon at the end, as in "7:name:". A change to this form would cut off
  // the markers already written.
  return uid + ":" + std::string(type) + ":" + data;
}

void Port_RedMessage::SaveRedRecord(const std::string& uid, Name type, const std::string& data, int value) {
  prefs().set(markerKey(uid, type, data), value);
}
int Port_RedMessage::ReadRedRecord(const std::string& uid, Name type, const std::string& data) {
  return prefs().get(markerKey(uid, type, data), -1);
}
void Port_RedMessage::mark(Name name, const std::string& data, int value) {
  if (const Ref<User> user = loadedPlayer()) SaveRedRecord(text(user->uid), name, data, value);
}
bool Port_RedMessage::isMarked(Name name, const std::string& data) {
  // The player is checked first because uid is read through him. A marker of 0 and a missing one,
  // read as -1, both answer false.
  return loadedPlayer() && ReadRedRecord(text(loadedPlayer()->uid), name, data) == RED_HAS;
}

// --- answers

bool Port_RedMessage::GetRedStatus(RedType type) { return Port_RedMessageV2::GetRedStatus(int(type)); }
bool Port_RedMessage::IsEnoughLvOpen(BtnFuncCellType bfct) { return OpenFunc::IsOpen(bfct); }

int Port_RedMessage::stateOf(Name name, Kept type) const {
  const States& states = type == stored ? dicHasRed : dicOneHasRed;
  // Unlike [], find adds no entry; one made by asking would let SetDicOneHasRed write a name that
  // never had a state.
  const auto found = states.find(name);
  return found == states.end() ? RED_NON_HAS : found->second;
}

bool Port_RedMessage::IsActivityNewRed(int id) const {
  static constexpr std::pair<int, Name> activities[] = {{1, ACTIVITY_NEW_ADD_CHARGE},      {2, ACTIVITY_NEW_ADD_COST},
                                                        {3, ACTIVITY_NEW_LUCK_MONEY_BANK}, {4, ACTIVITY_NEW_SERVER_SIGN},
                                                        {7, ACTIVITY_NEW_ONE_PIECE_BUY},   {9, ACTIVITY_NEW_LIMIT_TIME_ACTIVITY},
                                                        {11, ACTIVITY_NEW_LIMIT_BUY},      {13, ACTIVITY_NEW_MONEY_BOWL},
                                                        {18, ACTIVITY_NEW_PUZZLE},         {19, ACTIVITY_NEW_RANKLIST}};
  // Id 7 leads to ACTIVITY_NEW_ONE_PIECE_BUY; an id without a pair, such as 5, gives an empty
  // name, which counts as 0 unless something was stored under it. Only dicHasRed is asked, and a
  // kept -1 is not red either.
  return stateOf(lookUp(activities, id, Name())) == RED_HAS;
}

}  // namespace oldbadges
