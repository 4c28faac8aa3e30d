#include "features/record/debug/switches.h"

#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "login/loadTest.h"
#include "net/SocketServer.h"
#include "platform/OrvelUtil.h"
#include "platform/SDKConnector.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Singleton.h"

DESCRIBE("ST", record::ST, void, TestLogin, TestR, TestFS, TestFE);

namespace record {

static std::string packageSetting(const std::string& key) {
  const std::string value = device().meta(key);
  return value == "[" + key + "]" ? "" : value;
}
bool debugToolsAreOn() { return packageSetting("debugTools") == "1"; }
std::string gmPassword() { return packageSetting("gmPassword"); }

const std::string& OutputString::Print(const std::string& text) {
  const std::vector<std::string> lines = splitAll(strvalue, "\n");
  if (MAX_OUTPUT_LEN < std::ssize(lines)) {
    strvalue.clear();
    for (size_t at = lines.size() - size_t(MAX_OUTPUT_LEN); at + 1 < lines.size(); ++at) strvalue += lines[at] + "\n";
  }
  return strvalue += text;
}

bool ST::isOpen() { return debugToolsAreOn() && packageSetting("loadTest") == "1"; }
bool ST::T() {
  if (!isOpen()) return false;
  const Ref<SceneObject> tester = create("ST");
  keep(tester);
  tester->add<ST>()->TestLogin();
  return true;
}

static Json testParameters(std::string_view request, int uid) {
  const Ref<DeviceInfo> device = DeviceInfo::deviceInfo();
  Json all{{"deviceid", device->deviceid},
           {"SystemHardward", device->SystemHardward},
           {"SystemSoftware", device->SystemSoftware},
           {"resolution", device->resolution},
           {"network", DeviceInfo::network()},
           {"TelcomOper", device->TelcomOper},
           {"name", GamePrefs::secret(GamePrefs::GameAccount())},
           {"uid", text(uid)},
           {"openid", "0"},
           {"channelid", UserVO::channelid},
           {"sessionkey", UserVO::sessionkey},
           {"zoneid", UserVO::zoneid},
           {"dsessionkey", UserVO::dsessionkey},
           {"RSize", Singleton::curServerTime()},
           {"acid", SDKConnector::ACID}};
  if (request == "Main.register") {
    all.set("name", "Player" + text(uid));
    all.set("roleId", 1001);
  }
  if (request.starts_with("Copy.")) all.set("cid", 1011);
  if (request == "Copy.endFight") {
    all.set("star", "1,1,1");
    all.set("awards", "1,2,0,0");
    all.set("win", 1);
  }
  return all;
}

Routine ST::flood(Series series) {
  for (int uid = series.after(series.firstUid);; uid = series.after(uid)) {
    co_await seconds(series.pause);
    const Json parameters = testParameters(series.request, uid);
    SocketServer::Call(series.request, parameters, {}, {}, true);
    logError("*******************ITestAPI[" + text(Singleton::curServerTime()) + "]" + masked(parameters).dump());
  }
}

static const Answer testsLoad{loadTestBegins, ST::T};

}  // namespace record
