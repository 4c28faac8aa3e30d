#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <cstdlib>

#include "engine/core/log.h"
#include "engine/io/files.h"

// The player of the tests has a data folder of his own. Made before all else, so gone after all else.
static const struct PlayerFolder {
  PlayerFolder() {
    char folder[] = "/tmp/wallmarch_tests.XXXXXX";
    setenv("WALLMARCH_DATA", mkdtemp(folder), 1);
    // The sound device writes what would be heard.
    writeFile(dataFile("alsoft.conf"), "[general]\ndrivers=wave\nsample-type=int16\nchannels=stereo\nfrequency=44100\n[wave]\nfile=" + dataFile("heard.wav") + "\n");
    setenv("ALSOFT_CONF", dataFile("alsoft.conf").c_str(), 1);
  }
  ~PlayerFolder() { removeFile(dataFile()); }
} playerFolder;

int main(int count, char** arguments) {
  quietLog(true);  // what goes wrong on purpose isn't news
  return doctest::Context(count, arguments).run();
}
