#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <cstdlib>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/files.h"
#include "framework/VersionInit.h"
#include "tools/pack/pack.h"

// The player of the tests has a data folder of his own. Made before all else, so gone after all else.
static const struct PlayerFolder {
  PlayerFolder() {
    char folder[] = "/tmp/wallmarch_tests.XXXXXX";
    setenv("WALLMARCH_DATA", mkdtemp(folder), 1);
    setenv("WALLMARCH_PACKAGE", dataFile("out/package").c_str(), 1);  // an empty one, whatever happens to be packed
    // The sound device writes what would be heard.
    writeFile(dataFile("alsoft.conf"), "[general]\ndrivers=wave\nsample-type=int16\nchannels=stereo\nfrequency=44100\n[wave]\nfile=" + dataFile("heard.wav") + "\n");
    setenv("ALSOFT_CONF", dataFile("alsoft.conf").c_str(), 1);
  }
  ~PlayerFolder() { removeFile(dataFile()); }
} playerFolder;

int main(int count, char** arguments) {
  quietLog(true);  // what goes wrong on purpose isn't news
  writeFile(dataFile("content/texts/cover.csv"), "id,zh_CN\n");
  pack({dataFile("content"), dataFile("art"), dataFile("out")});
  device().id(), VersionInit::versionVo();  // are read once: here, not in what a test has around it
  return doctest::Context(count, arguments).run();
}
