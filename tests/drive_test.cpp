/*
 * Runs text commands on a small scene and compares the answers. Square builds the scene, and its
 * run() gives the commands to a new Drive and returns the answers with the exit status behind
 * them. The scene lives on between the runs of a test, so a count such as rung carries over from
 * one to the next. Other tests compare recorded tours with an accepted file, and try input that is
 * typed while the game goes on.
 */
#include <sstream>

#include "engine/core/answer.h"
#include "engine/interface/blocks.h"
#include "tests/folder.h"
#include "tests/stage.h"

namespace {
struct Gate : Component {  // a view on which the tests try the drive's commands
  Ref<Button> bell, behind;
  Ref<InputField> watchword;
  Ref<Slider> bar;
  int rung = 0;
  std::string said;
  void Ring() { ++rung; }
  int Say(int times, const std::string& word) {
    said = word;
    return times + 1;
  }
};
// Commands such as get and call find the members by these names.
DESCRIBE("test.Gate", Gate, void, bell, behind, watchword, bar, rung, said, Ring, Say);

struct Square : Stage {
  Square() {
    const Ref<Canvas> canvas = create("Square")->add<Canvas>();
    const Ref<Gate> gate = canvas->object().add<Gate>();
    gate->bell = hang(putButton(*canvas, "bell", "Ring the <b>bell</b>", "main"), hangAt(.2f, .2f));
    gate->bell->onClick.add(gate.get(), &Gate::Ring);
    gate->behind = hang(putButton(*canvas, "behind", "Behind", "main"), hangAt(.8f, .2f));
    // It has the same place as "behind" and is added later, so it lies on top and gets the taps
    // meant for the other.
    hang(putButton(*canvas, "before", "Before", "main"), hangAt(.8f, .2f));
    gate->watchword = hang(put<InputField>(*canvas, "watchword"), hangAt(.5f, .8f));
    gate->bar = hang(put<Slider>(*canvas, "bar"), hangAt(.5f, .5f));
    gate->bar->control = true;
    hang(put<Box>(*canvas, "hidden"), hangAt(.5f, .5f))->object().setActive(false);
  }
  std::string run(const std::string& commands) {
    std::istringstream from(commands);
    std::ostringstream to;
    // The first function advances the game and returns whether it goes on, the second answers the
    // server commands. The status is 0 if all went well and 1 after a failure.
    const int status =
        Drive({[](double seconds) { return loop.step(seconds), true; }, [](const std::string& lever) { return "pulled " + lever; }, true})
            .run(from, to);
    return to.str() + text(status);
  }
};
}  // namespace

TEST_CASE("a drive runs its commands, and stops with the line number of the first that fails") {
  Square square;
  CHECK(square.run("# a comment\n\nwait Square 5\nclick Square/bell\nget test.Gate.rung\ntext Square/bell\nserver give i_5:2\n") ==
        "ok\nok\n1\nRing the bell\npulled give i_5:2\n0");
  // A type without a text empties the field. The drive ends at quit and never reaches the unknown
  // command, hence the 0.
  CHECK(square.run("type Square/watchword Oak & ash\nexpect Oak & ash = text Square/watchword\ntype Square/watchword\n"
                   "expect = text Square/watchword\nquit\nnonsense") == "ok\nok\nok\nok\nok\n0");
  CHECK(square.run("call test.Gate.Say 3 \"a [b] \\\"c\\\"\"\nget test.Gate.said\ncall test.Gate.Ring\nexpect 2 = get test.Gate.rung\n") ==
        "4\na [b] \"c\"\nok\nok\n0");
  CHECK(square.run("drag Square/bar 100 0\n") == "ok\n0");
  CHECK(square.play("get test.Gate.bar").find("\"value\":0,") == std::string::npos);
  CHECK(square.play("tree Square").find("  bell Button\n    text Text{text: \"Ring the <b>bell</b>\"}\n") != std::string::npos);
  const double before = loop.time;
  CHECK(square.run("step 1.5\n") == "ok\n0");
  CHECK(loop.time - before == doctest::Approx(1.5).epsilon(.02));

  const std::pair<const char*, const char*> wrong[] = {{"click", "click PATH"},
                                                       {"nonsense", "unknown command nonsense"},
                                                       {"click Square/gone", "Square/gone isn't there"},
                                                       {"click Square/hidden", "Square/hidden is hidden"},
                                                       {"click Square/behind", "a tap on Square/behind reaches Square/before"},
                                                       {"type Square/bell x", "Square/bell takes no text"},
                                                       {"step soon", "\"soon\" is no number"},
                                                       {"drag Square/bar 5", "\"\" is no number"},
                                                       {"open Nowhere", "there is no view Nowhere"},
                                                       {"close Nowhere", "Nowhere isn't there"},
                                                       {"wait Nowhere .1", "Nowhere didn't open in 0.1 seconds"},
                                                       {"call test.Gate.Sing", "test.Gate has no operation Sing"},
                                                       {"call Nobody.Say", "there is no Nobody"},
                                                       {"get BattleClock.GameRunTime", "there is no BattleClock"},
                                                       {"get test.Gate.age", "test.Gate has no age"},
                                                       {"expect 7 = get test.Gate.rung", "expected 7, but it is 2"},
                                                       {"expect 7", "expect TEXT = COMMAND…"}};
  for (const auto& [command, why] : wrong)
    CHECK(square.run("\nstep 0\n" + std::string(command) + "\nclick Square/bell\n") == "ok\nline 3: " + std::string(why) + "\n1");
  CHECK(square.run("key return\n").starts_with("line 1: there is no key return: use enter, "));
}

TEST_CASE("a tour is compared with its accepted readings: pages, requests and messages") {
  const Folder folder;
  // Deeds, messages and passed pages are written with the section that is added after them, or
  // with the end.
  const auto tour = [](const char* deed, const char* flour, const char* last) {
    Readings read;
    read.add("mill", {"The mill", "Flour 3", "Grain 9", "[Grind]"});
    read.did({deed});
    read.addLeft("mill", {"The mill", flour, "Grain 9", "[Grind]"});
    read.told({"The mill is closed."});
    read.passed({"Sack"});
    read.add("yard", {"The yard"});
    read.did({last});
    read.end();
    return read;
  };
  const std::string file = folder / "mill.txt";
  std::ostringstream said;
  // A page that is left is kept as its differences from how it was opened: "gone" marks the old
  // line, and the new one follows.
  tour("Mill.grind: flour +1", "Flour 4", "Yard.sweep: gold +#").keep(file);
  CHECK(readFile(file) ==
        "mill\nThe mill\nFlour 3\nGrain 9\n[Grind]\n\nmill-left after mill\ndid: Mill.grind: flour +1\ngone: Flour 3\nFlour 4\n\n"
        "yard\ntold: The mill is closed.\npassed: Sack\nThe yard\n\nend\ndid: Yard.sweep: gold +#\n");
  // The # in the accepted file fits the 17. This comparison writes nothing, as the text checked
  // below begins with the differences of the next.
  CHECK(tour("Mill.grind: flour +1", "Flour 4", "Yard.sweep: gold +17").hold(file, said));
  CHECK_FALSE(tour("Mill.grind: flour +2", "Flour 5", "Yard.sweep: gold +17").hold(file, said));
  CHECK(said.str().starts_with("mill-left\n  - did: Mill.grind: flour +1\n  + did: Mill.grind: flour +2\n  - Flour 4\n  + Flour 5\n"));
}

TEST_CASE("a question has only one answer, and a drive shows where that is") {
  static Question<int()> asked;
  const Answer first{asked, [] { return 7; }};
  // The second answer throws, and the first stays in place.
  CHECK_THROWS_WITH(Answer(asked, [] { return 8; }), doctest::Contains("two answers"));
  CHECK(asked() == 7);
  Square square;
  CHECK(square.run("answers sweptFor").starts_with("sweptFor  src/features/stages/sweep/RaidsV2.cpp:"));
}

TEST_CASE("a logged error ends a drive unless it was allowed, and a typo doesn't end a typed drive") {
  Square square;
  logError("the bell has cracked");
  // The error was logged before the drive began, so the first command reports it, though it did
  // nothing wrong itself.
  CHECK(square.run("step 0\nstep 0\n") == "line 1: an error was logged: the bell has cracked\n1");
  logError("the bell has cracked");
  CHECK(square.run("allow cracked\nstep 0\n") == "ok\nok\n0");

  std::istringstream typed("stpe 1\nclick Square/bell\n");
  std::ostringstream answers;
  // With typed input the drive goes on after a mistake, so the click still runs, but the status at
  // the end is 1.
  CHECK(Drive({[](double seconds) { return loop.step(seconds), true; }, {}, true, true, [] { return false; }}).run(typed, answers) == 1);
  CHECK(answers.str() == "line 1: unknown command stpe\nok\n");
}

TEST_CASE("the game goes on between typed commands, until the player closes it") {
  Square square;
  int frames = 0;
  std::istringstream typed("step .1\n");
  std::ostringstream answers;
  // While the last function returns true, the game runs on without reading a line. That is so up
  // to frame 10, where the command is read, and again after frame 15. The first function returns
  // false at frame 50, which ends the drive with status 0, as closing the game is no failure.
  Drive drive(
      {[&](double seconds) { return loop.step(seconds), ++frames < 50; }, {}, true, true, [&] { return frames < 10 || frames > 15; }});
  CHECK(drive.run(typed, answers) == 0);
  CHECK(answers.str() == "ok\n");
  CHECK(frames == 50);
}
