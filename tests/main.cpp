#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include "engine/core/log.h"

int main(int count, char** arguments) {
  quietLog(true);  // what goes wrong on purpose isn't news
  return doctest::Context(count, arguments).run();
}
