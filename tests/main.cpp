#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <cstdlib>
#include <optional>

#include "assets/AssetBundleManager.h"
#include "data/GameConfig.h"
#include "data/player/User.h"
#include "engine/core/log.h"
#include "engine/draw/pictures.h"
#include "engine/io/authored.h"
#include "engine/io/bundle.h"
#include "engine/io/files.h"
#include "engine/scene/layers.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "framework/VersionInit.h"
#include "net/SocketController.h"
#include "platform/SDKConnector.h"
#include "services/Singleton.h"
#include "tests/kept.h"

// The tests' own data folder. It is created before everything else, and so deleted last.
static const struct PlayerFolder {
  PlayerFolder() {
    char folder[] = "/tmp/wallmarch_tests.XXXXXX";
    setenv("WALLMARCH_DATA", mkdtemp(folder), 1);
    setenv("WALLMARCH_PACKAGE", dataFile("package").c_str(), 1);  // an empty package, unless a test sets the game's own
    writeFile(dataFile("package/resources"), bundleOf({}));
    // The sound device writes to a file.
    writeFile(dataFile("alsoft.conf"),
              "[general]\ndrivers=wave\nsample-type=int16\nchannels=stereo\nfrequency=44100\n[wave]\nfile=" + dataFile("heard.wav") + "\n");
    setenv("ALSOFT_CONF", dataFile("alsoft.conf").c_str(), 1);
  }
  ~PlayerFolder() { removeFile(dataFile()); }
} playerFolder;

// Cleans up after each test: the next one begins with an empty scene, without ports and with the built-in settings.
struct Sweeper : doctest::IReporter {
  explicit Sweeper(const doctest::ContextOptions&) {}
  std::optional<Kept> kept;  // globals that many tests set; fixtures restore all others
  void begin() {
    kept.emplace(pictureAbout, pictureBytes, soundAbout, soundBytes, packagedData, bundledData, GameConfig::TIMEZONE, SDKConnector::ACID,
                 SDKConnector::PT, SDKConnector::openid, SDKConnector::sessionkey, answeredOffline, tellServer, showTip, showDialog,
                 showSystemError, askRetry, showLoading, hideLoading, initLoadTip);
  }
  void sweep() {
    loop.clear();
    DataPort::End();
    loop.destroyEnded();
    SocketServer::Reset();
    SocketServer::Use(nullptr);
    AssetBundleManager::InProgressOperations.clear();
    AssetBundleManager::DownloadingErrors.clear();
    *GlobalData::I() = *make<GlobalData>();
    kept.reset();
    takeErrors();
  }
  void test_case_start(const doctest::TestCaseData&) override { begin(); }
  void test_case_reenter(const doctest::TestCaseData&) override {
    sweep();
    begin();
  }
  void test_case_end(const doctest::CurrentTestCaseStats&) override { sweep(); }
  void report_query(const doctest::QueryData&) override {}
  void test_run_start() override {}
  void test_run_end(const doctest::TestRunStats&) override {}
  void test_case_exception(const doctest::TestCaseException&) override {}
  void subcase_start(const doctest::SubcaseSignature&) override {}
  void subcase_end() override {}
  void log_assert(const doctest::AssertData&) override {}
  void log_message(const doctest::MessageData&) override {}
  void test_case_skipped(const doctest::TestCaseData&) override {}
};
REGISTER_LISTENER("sweeper", 1, Sweeper);

int main(int count, char** arguments) {
  quietLog(true);            // many tests cause errors on purpose
  VersionInit::versionVo();  // reads the version now, as it is read only once, and a test could have changed its source
  layers::use(parseYaml(readFile("content/layers.yaml")));
  return doctest::Context(count, arguments).run();
}
