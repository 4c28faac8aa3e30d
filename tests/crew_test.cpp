// A fight can't begin with an empty wagon. The tour "crew" presses each button that would start one.
#include <doctest/doctest.h>

#include "engine/io/files.h"
#include "world/checks.h"

TEST_CASE("for each rule that begins a fight, a tour presses its button with an empty wagon") {
  const std::set<std::string> byTap{"Chest.LockBox", "Dart.startFightRobber"};  // a chest and a caravan: the player taps them on the map
  const std::string tour = readFile("tests/tours/crew.drive");
  world::Realm realm;
  realm.read("content");
  for (const auto& [name, rule] : realm.rules.all())
    if (world::calls(realm, name, "Fight.begins"))
      CHECK_MESSAGE((byTap.contains(name) || tour.find("\n# " + name + "\n") != std::string::npos), name);
}
