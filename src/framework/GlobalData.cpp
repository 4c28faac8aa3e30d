/*
 * Holds the settings in use as one shared copy, loaded on the first call of I() from the update's
 * data or else from the package. A switch to other data builds a new copy, applies the preset and
 * then carries over what was set while the game ran. The launch reply and a server address entered
 * by the player change the current copy in place. The language is settled on its first use and
 * passed on to the localisation.
 */
#include "framework/GlobalData.h"

#include <regex>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "engine/io/prefs.h"

DESCRIBE_ENUM("LanguageType", LanguageType, None, zh_CN, zh_TW, en, ko, ja, th);
// A pair gives the name in the data where it differs from the member's. Renaming a member without
// keeping its old name this way would lose its value in existing data.
DESCRIBE("ServerVo", ServerVo, void, name, requestEnterURL, requestDownloadURL, authURL, payURL, remoteNotificationURL, requestErrorURL,
         pointLogURL, genAdUrl, URL_DECLARE, worldIP, worldPort);
DESCRIBE("GlobalData", GlobalData, ServerVo, frameRate, fixedRate, timeWait4Server, maxMessage, (channelID, "m_channelID"), k4signP, token,
         publicKey, unboundPassword, adAppId, adSdkKey, adPlacementId, adScenario, (ServerVos, "ServerVo"), (appIp, "m_appIp"),
         (appLocalIp, "m_appLocalIp"), (punCodeVersion, "m_punCodeVersion"), (photonAppId, "m_photonAppId"), (photonIP, "m_photonIP"),
         (photonLocalIP, "m_photonLocalIP"), (masterIP, "m_masterIP"), (masterLocalIP, "m_masterLocalIP"), (appPort, "m_appPort"),
         (photonPort, "m_photonPort5055"), (masterPort, "m_masterPort"), (matchingLobby, "m_photonMatchingLobby"),
         (pveLobby, "m_photonPVELobby"), (lobby, "m_photonLobby"), netGamePVP1v1_OfflineMode, netGamePVP1v1_3P_OfflineMode,
         netGameTeamBoss_OfflineMode, offlineModeWaiteTime, useLocalConfig, BattlePreLoadCount, BattlePreLoadHitCount, BattleHitLimit,
         BattlePreloadHitNumberCount, BattleHitNumberLimit, MaxEnemyPreload, EFF_POOL_LIMIT_EACH_MAX, EFF_ACTIVE_LIMIT_TOTAL_MAX,
         EFF_ACTIVE_LIMIT_EACH_MAX, BattleCacheCount, UsePreLoad, EnemyPool, NetPool, DataPool, UseEffectPool, DownSizeTip, hurtFactor,
         DefalutLanguage, debugDamageFormula, debugCharacterInfo, debugSpawnScriptInfo, debugAIInfo, debugBattleLoadInfo, debugHitInfo,
         debugAPIInfo);

Question<Json(std::string_view, std::string_view)> bundledData;
Question<Json(std::string_view)> packagedData;
Question<void(GlobalData&)> presetData;

// In the order of LanguageType, shifted by one because None is -1: zh_CN is 0 and finds "zh-CN" at
// index 1.
constexpr const char* languageNames[] = {"None", "zh-CN", "zh-TW", "en", "ko", "ja", "th"};

std::string languageCode(LanguageType language) { return languageNames[int(language) + 1]; }

// Accepts "zh-CN" as well as "zh_CN", in exactly this case. "None" gives LanguageType::None,
// whereas an unknown code gives an empty result.
std::optional<LanguageType> languageOf(std::string_view code) {
  for (int i = 0; i < int(std::size(languageNames)); ++i)
    if (code == languageNames[i] || code == replaced(languageNames[i], "-", "_")) return LanguageType(i - 1);
  return {};
}

// The paths are appended directly, so host needs its scheme and must not end in a slash. The name
// stays empty.
ServerVo::ServerVo(const std::string& host, std::string world, int port)
    : requestEnterURL(host + "/quillan2/gm/editor/firstApp.php"),
      requestDownloadURL(host + "/quillan2/cdn/GG.php"),
      authURL(host + "/auth/amfphp/Services/Orvel.php"),
      payURL(host + "/quillan2/payment/GenOrder.php"),
      remoteNotificationURL(host + "/quillan2/payment/GetRemoteNotification.php"),
      requestErrorURL(host + "/quillan2/cdn/Log.php"),
      pointLogURL(host + "/quillan2/recordx/PointLog.php"),
      genAdUrl(host + "/quillan2/payment/GenAd.php"),
      URL_DECLARE(host + "/agreement.html"),
      worldIP(std::move(world)),
      worldPort(port) {}

// --- the settings in use

static Ref<GlobalData>& settingsInUse() {
  // Local to the function, so that it exists whenever it is first asked for, even while other
  // globals are being set up.
  static Ref<GlobalData> copy;
  return copy;
}
static Json bundledSettings() { return bundledData("data/globaldata", "GlobalData"); }
static Json packagedSettings() { return packagedData("Data/GlobalData"); }

Ref<GlobalData> GlobalData::from(const Json& asset) { return makeFrom<GlobalData>(asset); }

Ref<GlobalData> GlobalData::I() {
  Ref<GlobalData>& copy = settingsInUse();
  if (copy) return copy;
  const Json bundled = bundledSettings();
  // Assigned before SetData, since setting a Tuned value calls I(): it must find this copy instead
  // of loading another.
  copy = from(bundled.isNull() ? packagedSettings() : bundled);
  copy->SetData();
  return copy;
}

bool GlobalData::change(const Json& asset) {
  if (asset.isNull()) return false;
  // Keeps the old settings alive until CopyData has read them. I() also loads them if nothing was
  // in use yet.
  const Ref<GlobalData> old = I();
  settingsInUse() = from(asset);
  I()->SetData();
  // After SetData, so that for the members it carries, the old settings win over the preset.
  I()->CopyData(*old);
  return true;
}
bool GlobalData::ChangeBundleData() { return change(bundledSettings()); }
bool GlobalData::ChangeResourcesData() { return change(packagedSettings()); }

void GlobalData::SetData() { presetData(*this); }

void GlobalData::SetServer(const ServerVo& server) {
  const std::string notifications = remoteNotificationURL, label = name;  // all but these two are replaced
  // Replaces just the ServerVo part; the other settings stay.
  static_cast<ServerVo&>(*this) = server;
  remoteNotificationURL = notifications;
  name = label;
}

void GlobalData::CopyData(const GlobalData& source) {
  // SetServer keeps the name and the notification address, and this keeps the address for errors,
  // so these three come from the new data.
  const std::string errors = requestErrorURL;
  SetServer(source);
  requestErrorURL = errors;
  // Carries only the changed value, not the default. If the old copy was tuned to 3, the new one
  // reads 3 whatever its data says; if it wasn't tuned, the new data's default counts. Writing to
  // now directly also works with useLocalConfig, which would make the Tuned setter return early.
  const auto carry = [&](auto... member) { (((this->*member).now = (source.*member).now), ...); };
  const auto copy = [&](auto... member) { ((this->*member = source.*member), ...); };
  carry(&GlobalData::channelID, &GlobalData::appIp, &GlobalData::appLocalIp, &GlobalData::appPort, &GlobalData::punCodeVersion,
        &GlobalData::photonAppId, &GlobalData::photonIP, &GlobalData::photonLocalIP, &GlobalData::photonPort, &GlobalData::masterIP,
        &GlobalData::masterLocalIP, &GlobalData::masterPort, &GlobalData::BattlePreLoadCount, &GlobalData::BattlePreLoadHitCount,
        &GlobalData::UsePreLoad, &GlobalData::MaxEnemyPreload, &GlobalData::EnemyPool, &GlobalData::NetPool, &GlobalData::DataPool,
        &GlobalData::UseEffectPool, &GlobalData::EFF_POOL_LIMIT_EACH_MAX, &GlobalData::EFF_ACTIVE_LIMIT_TOTAL_MAX,
        &GlobalData::EFF_ACTIVE_LIMIT_EACH_MAX, &GlobalData::BattleCacheCount);
  copy(&GlobalData::m_currentLanguage, &GlobalData::netGamePVP1v1_OfflineMode, &GlobalData::netGamePVP1v1_3P_OfflineMode,
       &GlobalData::netGameTeamBoss_OfflineMode, &GlobalData::DownSizeTip);
}

void GlobalData::SetLaunchData(const Json& reply) {
  // A key that is missing or isn't a number leaves its setting alone. A negative number restores
  // the default of a count; for a switch, 0 is false and other numbers are true.
  const auto tune = [&](const char* key, auto& value) {
    int number;
    if (reply.has(key) && read(reply[key], number)) value(number);
  };
  tune("bplc", BattlePreLoadCount);
  tune("bplhc", BattlePreLoadHitCount);
  tune("up", UsePreLoad);
  tune("mep", MaxEnemyPreload);
  tune("ep", EnemyPool);
  tune("np", NetPool);
  tune("dp", DataPool);
  tune("uep", UseEffectPool);
  tune("eplem", EFF_POOL_LIMIT_EACH_MAX);
  tune("ealtm", EFF_ACTIVE_LIMIT_TOTAL_MAX);
  tune("ealem", EFF_ACTIVE_LIMIT_EACH_MAX);
  tune("bcc", BattleCacheCount);
  read(reply["download"], DownSizeTip);  // even with useLocalConfig
}

// --- the server address that the player enters

std::string namedServer;

// Skips past the "//". The check for empty is needed: find would fail, the sum would wrap round to
// 1, and substr would throw.
std::string namedAddress() { return namedServer.substr(namedServer.empty() ? 0 : namedServer.find("//") + 2); }

void nameServer(const std::string& typed, int port) {
  static const std::regex form(R"(\s*(?:(https?):?/+)?([\w.-]*\w)(:\d+)?(?:[\s/.,;].*)?)", std::regex::icase);
  std::smatch parts;
  // Throws before anything is changed, so the previous server stays in use.
  if (!std::regex_match(typed, parts, form))
    throw std::runtime_error("\"" + typed + "\" is no server's address, as http://192.168.1.5:6080");
  const std::string scheme = parts[1].matched ? lower(parts[1].str()) : "http", host = parts[2];
  // Only http gets 6080 if no port was typed; https is left to its standard port.
  namedServer = scheme + "://" + host + (parts[3].matched ? parts[3].str() : scheme == "http" ? ":6080" : "");
  // The world connection gets the bare host and its own port, not the one typed.
  GlobalData::I()->SetServer(ServerVo(namedServer, host, port));
}

// --- language

LanguageType GlobalData::currentLanguage() {
  // None means not settled yet. The default is applied but not stored on the device, so it isn't
  // taken for the player's choice.
  if (m_currentLanguage == LanguageType::None) {
    m_currentLanguage = DefalutLanguage;
    setTermLanguage(languageCode(m_currentLanguage));
  }
  return m_currentLanguage;
}

void GlobalData::currentLanguage(LanguageType to) {
  m_currentLanguage = to;
  devicePrefs().set(PlayerLanguageKey(), languageCode(to));
  // Asks the getter instead of using the argument, so that None falls back to DefalutLanguage.
  setTermLanguage(languageCode(currentLanguage()));
}

bool GlobalData::IsCN() { return I()->currentLanguage() == LanguageType::zh_CN || I()->currentLanguage() == LanguageType::zh_TW; }

// Throws at the first value that can't be read, after taking those before it.
void ServerCallBackVo::SetData(const Json& from) {
  // A missing key keeps its earlier value. IsValueTrue reads urlAmBtn bit by bit, counting from 1:
  // with 5, the values 1 and 3 are true.
  for (const auto& [key, number] : {std::pair{"agreement", &agreement}, {"urlAmBtn", &urlAmBtn}})
    if (from.has(key) && !read(from[key], *number)) throw std::invalid_argument(std::string(key) + " is no number: " + from[key].dump());
  for (const auto& [key, address] : {std::pair{"urlAm1", &urlAm1}, {"urlAm2", &urlAm2}})
    if (from.has(key)) *address = from[key].text();
}
