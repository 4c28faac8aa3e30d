// For benchmarks that run the tests' whole game.
#pragma once
#include <doctest/doctest.h>

#include "engine/core/log.h"
#include "engine/draw/pictures.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/scene/layers.h"

// Prepares the process for the tests' game: prints failed checks, and gives the player's data a new folder.
struct GameBench {
  GameBench() {
    quietLog(true);
    checks.setAsDefaultForAssertsOutOfTestCases();
    checks.setAssertHandler([](const doctest::AssertData& check) {
      const char* why = check.m_threw ? check.m_exception.c_str() : check.m_decomp.c_str();
      if (check.m_failed) fprintf(stderr, "%s:%d: %s\n", check.m_file, check.m_line, why);
    });
    setenv("WALLMARCH_DATA", mkdtemp(folder), 1);
    setenv("WALLMARCH_PACKAGE", "build/content/package", 1);
    layers::use(parseYaml(readFile("content/layers.yaml")));
  }
  ~GameBench() { removeFile(folder); }
  doctest::Context checks;
  const decltype(pictureAbout) about = pictureAbout;  // the game's functions, which the tests' Stage replaces
  const decltype(pictureBytes) bytes = pictureBytes;
  char folder[32] = "/tmp/wallmarch_bench.XXXXXX";
};
inline const GameBench& gameBench() {
  static const GameBench once;
  return once;
}
