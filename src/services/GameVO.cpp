/*
 * Reads the addresses from the global data anew on each call, and registers a reset of the status
 * for reentry.
 */
#include "services/GameVO.h"

#include "framework/DataPort.h"
#include "framework/GlobalData.h"

std::string GameVO::WorldIP() { return GlobalData::I()->worldIP; }
int GameVO::WorldPort() {
  const int named = GlobalData::I()->worldPort;
  // 0 in the global data means no port, so toldPort applies.
  return named ? named : toldPort;
}
std::string GameVO::authURL() { return GlobalData::I()->authURL; }
std::string GameVO::payURL() { return GlobalData::I()->payURL; }
std::string GameVO::remoteNotificationURL() { return GlobalData::I()->remoteNotificationURL; }

std::string GameVO::URL_DECLARE() { return GlobalData::I()->URL_DECLARE; }

static const AtReentry leaveGame{[] {
  GameVO::status = GameStatus::OutWorld;
  GameVO::isGaming = false;
}};
