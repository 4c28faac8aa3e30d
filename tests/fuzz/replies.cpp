// A reply of any shape does no harm, and the next one works.
#include "data/database.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"

// Feeds replies of any content to the ports of one long-lived client, so that damage from one
// reply can show in a later one. Tables with a few rows stand in for the configuration.
static void begin() {
  quietLog(true);
  GlobalData::I()->debugAPIInfo = false;
  openConfiguration("");
  for (const char* table : {"base_item", "base_equip", "base_pet", "base_dress", "base_skill", "base_gem"}) {
    configuration().rows(std::string("CREATE TABLE ") + table + " (id INTEGER, type INTEGER, lead INTEGER)");
    configuration().rows(std::string("INSERT INTO ") + table + " VALUES (1, 1, 1), (2, 2, 0), (1001, 1, 1)");
  }
  DataPort::CreatPort_DataPort();
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  static const bool begun = (begin(), true);
  (void)begun;
  static int count = 0;
  // Starts afresh every 500 inputs, so that records and errors don't pile up.
  if (++count % 500 == 0) {
    DataPort::Reset();
    loop.step(0.1);
    takeErrors();
  }
  try {
    const Json reply = Json::parse({data, size});
    // An earlier reply may have set this.
    SocketController::isUpdateBlock = false;
    SocketController::before(reply);
  } catch (const std::invalid_argument&) {}
  return 0;
}
