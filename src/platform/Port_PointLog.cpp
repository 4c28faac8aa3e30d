/*
 * Reports numbered steps over two routes: before the login as a web request to the address in
 * GlobalData, afterwards through SDKRecordController to the game server. The first route stores a
 * mark in devicePrefs for each step and installation; the second keeps none, so repeated calls are
 * sent again.
 */
#include "platform/Port_PointLog.h"

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/hash.h"
#include "engine/io/http.h"
#include "engine/io/prefs.h"
#include "framework/GlobalData.h"
#include "platform/SDKConnector.h"
#include "platform/SDKRecordController.h"
#include "services/GameVO.h"

// A new version of the game counts as a new installation.
static std::string installation() {
  const std::string key = std::string(productName) + "guid_uuid" + device().version();
  // Creates the id at the first use and stores it, so later calls for this version find the same
  // one.
  if (devicePrefs().get(key).empty()) devicePrefs().set(key, guid());
  return devicePrefs().get(key);
}

void Port_PointLog::ToApiPointLog(int id) {
  const std::string& address = GlobalData::I()->pointLogURL;
  // Leaves before the mark is set, so the step can still be reported once the address is known.
  if (address.empty()) return logInfo("plid: null " + text(id));
  logInfo("plid:" + text(id));
  // The id of the installation is part of the key, so a new version of the game reports its steps
  // afresh.
  const std::string step = installation() + "PointLog" + text(id);
  if (devicePrefs().get(step, 0) == 1) return;
  // Marked before sending and regardless of the reply: a request that fails isn't repeated, and a
  // second call during the request sends nothing.
  devicePrefs().set(step, 1);
  http(withQuery(address, {{"type", 0},
                           {"lid", id},
                           {"uid", installation()},
                           {"openid", SDKConnector::openid},
                           {"cid", UserVO::channelid},
                           {"sdkChannel", SDKConnector::getChannelId()},
                           {"subSdkChannel", SDKConnector::getSubChannelId()}}));
}

void Port_PointLog::ToApiPointLogSocket(int id, int type) { SDKRecordController::Send2Server(id, type); }
