// Connection and login of this run. The login code writes them, requests and features read them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/json.h"

enum class GameStatus { OutWorld, InWorld, OutGame, InGame, InFight, InTown, InMain };
enum class AccountBindType { Unknown = -1, None, Api, Sdk };
struct AccountBindInfo {
  std::string type, name;
  bool bind = false;
};

struct GameVO {
  static inline std::map<std::string, int, std::less<>> channelC;  // the switches that are on for this channel
  static inline Json JsonWInit;
  static inline GameStatus status = GameStatus::OutWorld;
  static inline AccountBindType accountBindType = AccountBindType::None;
  static inline std::vector<AccountBindInfo> accountBindInfos;
  static inline bool firstLogin = true;    // until the main screen was set up
  static inline bool isLand = false;       // the player has just logged in: the town will show the popups of a login
  static inline bool isShowNotes = false;  // the notice board opens without a press, once
  static inline bool stopAPI = false;
  static inline bool isGaming = false;         // requests use the zone's connection, not the world's
  static inline std::string IP = "127.0.0.1";  // address of the zone's server
  static inline int Port = 7006;
  static inline int64_t LAST_NETWORK_LATENCY = 0;  // seconds
  static inline int64_t TIME_SERVER_TIMESTAMP = 0;

  static inline int toldPort = 0;  // port of the world's connection, as the web service reports it; GlobalData::worldPort has priority

  static std::string WorldIP();
  static int WorldPort();
  static std::string authURL();
  static std::string payURL();
  static std::string remoteNotificationURL();
  static std::string URL_DECLARE();  // the user agreement's page
};

struct UserVO {
  static inline std::string openid = "0", openpass = "0";
  static inline std::string dsessionkey = "0", sessionkey = "0";
  static inline int uid = 0;
  static inline std::string zoneid = "0", lastzone = "0", zoneName = "Wallmarch";
  static inline std::string name = "test", channelid = "0";
  static inline std::string skipV;
};
