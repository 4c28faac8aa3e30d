// Events for the analytics services: KestruneSDK::Instance()->adjust(AdjustLogin()). Each fills in its own values.
#pragma once
#include "platform/SDKConnector.h"

struct IAdjustEven {
  const char* key;
  Json values = Json::members({});
};
struct AdjustRegister : IAdjustEven {
  AdjustRegister();
};
struct AdjustLogin : IAdjustEven {  // only once the player's record is loaded
  AdjustLogin();
};
struct AdjustCreateRole : IAdjustEven {
  AdjustCreateRole();
};
struct AdjustLvup : IAdjustEven {
  AdjustLvup();
};
struct AdjustLogout : IAdjustEven {
  AdjustLogout();
};
struct AdjustPay : IAdjustEven {
  AdjustPay(const OrvelPayInfo& spi, bool success);
};

// The services' names for the game's events; "": the service doesn't know it.
struct FirebaseType {
  enum {
    LEVEL_2 = 3,
    LEVEL_3,
    LEVEL_4,
    LEVEL_5,
    LEVEL_6,
    LEVEL_7,
    LEVEL_8,
    LEVEL_9,
    LEVEL_10,
    LEVEL_11,
    LEVEL_12,
    LEVEL_13,
    LEVEL_14,
    LEVEL_15,
    LEVEL_16,
    LEVEL_17,
    LEVEL_18,
    LEVEL_19,
    LEVEL_20,
    LEVEL_25,
    LEVEL_30,
    LEVEL_35,
    LEVEL_40,
    LEVEL_45,
    LEVEL_50,
    LEVEL_55,
    LEVEL_60
  };
  static std::string GetData(int key);
};
struct KochavaType {
  enum { TUTORIAL_COMPLETE, ADD_TO_CART, ACHIEVEMENT };
  static std::string GetData(int key);
};
struct AppsflyerType {
  static std::string GetData(int key);
};
