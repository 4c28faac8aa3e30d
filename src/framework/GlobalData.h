// Settings of the build and of the deployment: addresses, limits, switches, language.
// Later sources win: these defaults, the packaged copy, the update's copy, the launch reply, changes while the game runs.
#pragma once
#include <optional>

#include "engine/core/describe.h"
#include "engine/core/question.h"
#include "framework/value.h"

constexpr char productName[] = "Wallmarch";  // part of many stored keys, so never change it

enum class LanguageType { None = -1, zh_CN, zh_TW, en, ko, ja, th };
std::string languageCode(LanguageType language);  // such as "zh-CN", as it is stored
std::optional<LanguageType> languageOf(std::string_view code);

// Where the services of one deployment are.
struct ServerVo {
  explicit ServerVo(const std::string& host = "http://127.0.0.1:6080", std::string world = "127.0.0.1", int port = 6001);
  std::string name;
  std::string requestEnterURL, requestDownloadURL, authURL, payURL, remoteNotificationURL, requestErrorURL, pointLogURL, genAdUrl;
  std::string URL_DECLARE;  // the user agreement's page
  std::string worldIP;
  int worldPort;
};

// A setting that the launch reply may change. BattlePreLoadCount() reads it, BattlePreLoadCount(3) sets it, -1 restores the default.
template <class T> struct Tuned {
  Tuned(T byDefault) : byDefault(byDefault) {}
  T operator()() const { return now.value_or(byDefault); }
  void operator()(T to);
  T byDefault;
  std::optional<T> now;
};

// A setting that may change while the game runs. channelID() reads it, channelID(7) sets it. Most changes outlast an update.
template <class T> struct Override {
  Override(T value = {}, bool emptyCounts = false) : value(std::move(value)), emptyCounts(emptyCounts) {}
  const T& operator()() const { return now && valid(*now) ? *now : value; }
  void operator()(T to) { now = std::move(to); }
  bool valid(const std::string& text) const { return emptyCounts || !text.empty(); }
  bool valid(int number) const { return number >= 0; }
  T value;
  bool emptyCounts;
  std::optional<T> now;
};

// Switches and addresses that the server sends at login.
struct ServerCallBackVo {
  int agreement = -1, urlAmBtn = 0;
  std::string urlAm1, urlAm2;  // user agreement, privacy policy
  void SetData(const Json& from);
  bool IsValueTrue(int index) const { return uint32_t(urlAmBtn) >> ((index - 1) & 31) & 1; }
};

class GlobalData : public Object, public ServerVo {
 public:
  static Ref<GlobalData> I();      // the settings in use
  static bool ChangeBundleData();  // switches to the settings that the update brought; false: there are none
  static std::string PlayerLanguageKey() { return std::string(productName) + "_LanguageKey"; }

  void SetData();                           // applies the build's preset and language
  void CopyData(const GlobalData& source);  // takes over what was set while the game ran
  void SetServer(const ServerVo& server);
  void SetLaunchData(const Json& reply);  // applies the launch reply

  int frameRate = 30, fixedRate = 30;
  int timeWait4Server = 12;  // seconds until a request counts as unanswered
  int maxMessage = 32;       // megabytes; a longer message ends the connection
  Override<int> channelID{1};
  // Shared with the server. These values are for development; a deployment's settings have their own.
  std::string k4signP = "wallsign", token = "410275", publicKey = "march7";
  std::string unboundPassword = "470258";  // stored if the device has no password for an account whose mobile number is removed
  std::string adAppId, adSdkKey, adPlacementId, adScenario;
  std::vector<ServerVo> ServerVos;

  Override<std::string> appIp{"127.0.0.1", true}, appLocalIp{"127.0.0.1", true}, punCodeVersion{"", true};
  Override<std::string> photonAppId, photonIP{"127.0.0.1"}, photonLocalIP{"127.0.0.1"}, masterIP{"127.0.0.1"}, masterLocalIP{"127.0.0.1"};
  Override<int> appPort{6000}, photonPort{0}, masterPort{5001};
  Override<std::string> matchingLobby, pveLobby, lobby;

  bool netGamePVP1v1_OfflineMode = false, netGamePVP1v1_3P_OfflineMode = false, netGameTeamBoss_OfflineMode = false;
  std::vector<int> offlineModeWaiteTime{5, 15};

  bool useLocalConfig = false;  // the launch reply changes no Tuned value
  Tuned<int> BattlePreLoadCount{1}, BattlePreLoadHitCount{5}, BattleHitLimit{30}, BattlePreloadHitNumberCount{10}, BattleHitNumberLimit{50},
      MaxEnemyPreload{5};
  Tuned<int> EFF_POOL_LIMIT_EACH_MAX{20}, EFF_ACTIVE_LIMIT_TOTAL_MAX{20}, EFF_ACTIVE_LIMIT_EACH_MAX{20}, BattleCacheCount{10};
  Tuned<bool> UsePreLoad{true}, EnemyPool{true}, NetPool{true}, DataPool{true}, UseEffectPool{true};
  float DownSizeTip = 10;  // megabytes; over mobile data, the launch asks the player before a larger download
  int hurtFactor = 300;

  LanguageType DefalutLanguage = LanguageType::zh_CN;
  LanguageType currentLanguage();
  void currentLanguage(LanguageType to);  // the player's choice: stored on the device

  bool debugDamageFormula = false, debugCharacterInfo = false, debugSpawnScriptInfo = false, debugAIInfo = false,
       debugBattleLoadInfo = false, debugHitInfo = false;
  bool debugAPIInfo = true;
  ServerCallBackVo serverCallBackVo;

  // --- not used by the game yet
  static bool ChangeResourcesData();
  std::string photonMatchingLobby() const { return matchingLobby() + punCodeVersion(); }
  std::string photonPVELobby() const { return pveLobby() + punCodeVersion(); }
  std::string photonLobby() const { return lobby() + punCodeVersion(); }
  static bool IsCN();

 private:
  static Ref<GlobalData> from(const Json& asset);
  static bool change(const Json& asset);
  LanguageType m_currentLanguage = LanguageType::None;
};

template <class T> void Tuned<T>::operator()(T to) {
  if (GlobalData::I()->useLocalConfig) return;
  now = to;
  if constexpr (!std::is_same_v<T, bool>)
    if (to < 0) now.reset();
}

template <class T> bool read(const Json& from, Tuned<T>& to) { return read(from, to.byDefault); }
template <class T> Json write(const Tuned<T>& from) { return from(); }
template <class T> bool read(const Json& from, Override<T>& to) { return read(from, to.value); }
template <class T> Json write(const Override<T>& from) { return from(); }

// The server address that the player has entered. It replaces the package's own.
extern std::string namedServer;  // such as "http://192.168.1.5:6080"
std::string namedAddress();      // the same without "http://"
// Takes the address that the player has typed or pasted, or throws. port: of the connection to the world; 0: the server says it.
void nameServer(const std::string& typed, int port);

// Data assets from a bundle or from the package, answered by assets/. Null: not there, or not yet.
extern Question<Json(std::string_view bundle, std::string_view name)> bundledData;
extern Question<Json(std::string_view path)> packagedData;
// Applies the build's preset and language to new settings.
extern Question<void(GlobalData&)> presetData;
