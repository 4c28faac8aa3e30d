// Files that the store refuses: the player reads why, and can go on.
#include "tests/game.h"

TEST_CASE("the player is told about any missing file, and can go on") {
  Game game({.level = 12});
  const auto play = [&](std::initializer_list<const char*> commands) {
    for (const char* command : commands) game.play(command);
  };
  // These come first because each later part provokes errors on purpose, and the last line of the
  // test fails on those that aren't allowed.
  play({"allow answers 404", "allow can't be had", "allow bundle", "allow Asset Bundle"});

  INFO("damaged pictures aren't fetched over and over");
  play({"server changed icon/", "click Main/toMarch", "wait SelectCopy/readyFv2/btnFight", "step 15"});
  // After the wait no update may have a request left. An entry here would mean that a refused
  // picture is still being asked for.
  for (const Ref<AssetBundleUpdate>& update : loop.findAll<AssetBundleUpdate>()) CHECK(update->requestDict.empty());
  play({"server changed", "back", "gone SelectCopy"});

  INFO("a fight leads back to the town");
  // The files are made missing before the fight is entered, so that the failure comes on the way
  // into it.
  play({"server missing battle/", "click Main/toMarch", "wait SelectCopy/readyFv2/btnFight", "click SelectCopy/readyFv2/btnFight"});
  play({"wait TipDialogTop/btnEnter 60", "expect To town = text TipDialogTop/btnCancel", "click TipDialogTop/btnCancel"});
  // Opening and closing the bag proves that the town still works after the failed fight, not
  // merely that it is shown.
  play({"wait Main/toBag 60", "server missing", "click Main/toBag", "wait Bag", "back", "gone Bag"});

  INFO("three notices that came late are read one after the other");
  play({"server missing ui/views/noticetip"});
  // All three are opened while their view can't be had, so they have to wait together.
  for (const char* words : {"first", "second", "third"})
    game.play(format(R"(open NoticeTip {"$type": "NoticeTipVo", "info": "the {0}"})", words));
  play({"step 0.2", "server missing"});
  for (const char* words : {"first", "second", "third"}) {
    play({"wait NoticeTip/infoText", "step 0.5"});
    CHECK(game.play("text NoticeTip/infoText") == std::string("the ") + words);
    // The notice must be closed before the next turn, since the next text is expected in the same
    // view.
    play({"back", "step 1"});
  }
  CHECK(game.play("shown NoticeTip") == "false");

  INFO("an update that is published meanwhile is announced, and fetched at the next entry");
  play({"server changed ui/views/mail", "click Main/toMail", "wait TipDialogTop/btnEnter 60"});
  CHECK(game.play("text TipDialogTop").find("new version") != std::string::npos);
  play({"click TipDialogTop/btnEnter", "wait Account.Start 60"});
  // Mail is opened last, because its view is the one that changed: the second entry must have
  // fetched it.
  play({"click Account.Start/Enter", "wait Notice 60", "close Notice", "gone Notice", "click Main/toMail", "wait Mail"});
  game.drive.throwUnexpectedErrors();  // fails if there were errors that aren't allowed above
}
