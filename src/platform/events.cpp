/*
 * Builds events for the analytics services and hands them to excute. The Adjust… constructors copy
 * the player's values at the moment they are created, and the first form of adjust sends them. The
 * other two forms send a ready key: one to the services that know its number, the other to a named
 * service, if wanted once on a device.
 */
#include "platform/events.h"

#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "platform/KestruneSDK.h"
#include "services/GameVO.h"

// Fetched anew on each use. The constructors read from it without a check, so the user has to
// exist before they run.
static Ref<User> me() { return port<UserPort>()->GetUser(); }

AdjustRegister::AdjustRegister() : IAdjustEven{"register", {{"channel", SDKConnector::getSubChannelId()}}} {}
AdjustLogin::AdjustLogin()
    : IAdjustEven{"login",
                  {{"uid", text(me()->uid)},
                   {"name", me()->name},
                   {"lv", me()->lv},
                   {"timeCreate", toInt(double(me()->createtime))},
                   {"serverId", as<int>(Json(UserVO::zoneid))},
                   {"serverName", UserVO::zoneName}}} {}
// The uid goes in as it is here, while AdjustLogin sends it as text.
AdjustCreateRole::AdjustCreateRole() : IAdjustEven{"createRole", {{"uid", me()->uid}}} {}
AdjustLvup::AdjustLvup() : IAdjustEven{"lvup", {{"lv", me()->lv}}} {}
AdjustLogout::AdjustLogout() : IAdjustEven{"logout"} {}
AdjustPay::AdjustPay(const OrvelPayInfo& spi, bool success)
    : IAdjustEven{"pay",
                  {{"type", ""},
                   {"name", spi.productName},
                   {"fpid", spi.fpid},
                   {"num", 1},
                   {"payChannel", ""},
                   {"symbol", ""},
                   {"success", success},
                   {"price", write(as<float>(spi.price))}}} {}

static std::string from(const std::vector<std::string>& names, int key) {
  // A key outside the list gives "", and so does "-", which holds a place so that the names behind
  // it keep their numbers.
  return key >= 0 && key < int(names.size()) && names[size_t(key)] != "-" ? names[size_t(key)] : "";
}

std::string FirebaseType::GetData(int key) {
  if (key < LEVEL_2 || key > LEVEL_60) return "";
  // Up to level 20 there is a key for each level, one higher than the level: LEVEL_2 is 3 and 3 -
  // 1 = 2. From 25 on the steps are five levels: LEVEL_25 is 22 and LEVEL_60 is 29, so 25 + 5 *
  // (29 - 22) = 60.
  return "level_" + text(key <= LEVEL_20 ? key - 1 : 25 + 5 * (key - LEVEL_25));
}
std::string KochavaType::GetData(int key) { return from({"Tutorial Complete", "Add to Cart", "Achievement"}, key); }
std::string AppsflyerType::GetData(int key) {
  // The position in this text is the key, counted from 0: "Game_login" is 0, the first "-" is 19
  // and "level_10" is 20. Add new names at the end or in place of a "-", as an insertion would
  // shift the keys behind it. A name can't contain a space.
  static const std::vector<std::string> names = split(
      "Game_login af_login new_1 join_group Access_goods spend_virtual_currency earn_virtual_currency first_pay second_pay pay_0006 pay_0030 pay_0068 pay_0128 "
      "pay_0328 pay_0648 pay_1990 pay_2990 pay_month_0130 pay_month_0330 - "
      "level_10 level_20 level_30 level_40 level_50 level_60 level_70 level_80 level_90 "
      "vip_1 vip_2 vip_3 vip_4 vip_5 vip_6 vip_7 vip_8 vip_9 vip_10 vip_11 vip_12 vip_13 vip_14 vip_15 "
      "normal_1_6 - - normal_2_5 normal_2_8 - normal_1_8 normal_3_5 normal_3_8 normal_4_5 normal_4_8 normal_5_5 normal_5_8 normal_6_5 normal_6_8 "
      "Equip_20 Equip_50 Equip_100 Biography_1 Biography_2 Hunt_1_3 Hunt_1_6 Hunt_1_9 pay_day_0099 pay_day_0199 pay_day_0299 "
      "d2_login_reward d7_login_reward purchase",
      ' ');
  return from(names, key);
}

void KestruneSDK::adjust(const IAdjustEven& even) {
  // Works on a copy, so the added "key" doesn't end up in the caller's event.
  Json param = even.values.copy();
  param.set("key", even.key);
  // param goes over as JSON text inside the outer JSON, so the receiver has to parse it
  // separately.
  excute("adjust", {{"key", even.key}, {"param", param.dump()}});
}
void KestruneSDK::adjust(int key, const std::string& param) {
  // GetData merely tests whether the service knows the key; the number is what gets sent. Firebase
  // knows 3 to 29 and Kochava 0 to 2, so a key reaches one of them at most, and one outside 0 to
  // 29 sends nothing.
  if (!FirebaseType::GetData(key).empty()) excute(FIREBASE, {{"key", key}, {"param", param}});
  if (!KochavaType::GetData(key).empty()) excute(KOCHAVA, {{"key", key}, {"param", param}});
}
// first: once on each device.
void KestruneSDK::adjust(const std::string& type, const std::string& key, const std::string& param, bool first) {
  // The mark is stored under the key without the type, so with first set the same key goes out
  // once, even if it is meant for two services. With first false the mark is neither read nor
  // written.
  if (key.empty() || (first && devicePrefs().get(key, 0) == 1)) return;
  // Set before sending, so an event that fails isn't tried again.
  if (first) devicePrefs().set(key, 1);
  excute(type, {{"key", key}, {"param", param}});
}
