// A few texts that this device stores for each player, and two reports to the game server.
#pragma once
#include "net/api.h"

struct SDKRecordController {
  static void InitData(int uid);
  static void Save2Local(int uid, int id, const std::string& data);
  static std::string GetFromLocal(int uid, int id);
  static void Send2Server(int id, int type);  // a step for Port_PointLog; type -1: none
  static void Send2Teachid_other(Reply callBack) { api("Teach.updateFirstTeach", Json::members({}), std::move(callBack)); }
};
