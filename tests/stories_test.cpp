/*
 * Plays sequences, fades, plots, triggers, barks, films and falling bodies on a Stage that takes
 * no pictures. The Tell command and some callbacks add words to one shared string, and heard()
 * returns and empties it, so a check sees what has happened since the last one and in what order.
 * Time passes when a test waits or settles. Errors that a test expects must be fetched with
 * takeErrors(), because the stage checks at its end that none are left.
 */
#include <ogg/ogg.h>

#include "engine/interface/blocks.h"
#include "engine/io/authored.h"
#include "engine/physics/body.h"
#include "engine/scene/template.h"
#include "engine/sequence/sequencer.h"
#include "engine/sound/sound.h"
#include "engine/world/label.h"
#include "stage/plot/PlayPlotCommand.h"
#include "stage/plot/Plot.h"
#include "stage/plot/ScreenFadeCommand.h"
#include "stage/plot/TalkBox.h"
#include "stage/plot/triggers.h"
#include "stage/video/VideoPlayerController.h"
#include "tests/stage.h"

namespace {
std::string told;
// Registers Tell for sequences. It adds its first parameter and a space, or "nothing" if that is
// empty.
const SequencerCommand::Entry tellCommand("Tell", [](SequencerCommand& command) { told += command.GetParameter(0, "nothing") + " "; });
std::string heard() { return std::exchange(told, {}); }

// Stories are switched on for the life of this object, and kept restores the old setting. The
// words are cleared, since a case that stopped early may have left some.
struct Theatre : Stage {
  const Kept kept{skipStories};
  Theatre() : Stage(1280, 720, Painter::Target::none) {
    skipStories = false;
    told.clear();
  }
  // -1 means that there is no cover at all, which differs from a cover that has become
  // transparent, at 0.
  float cover() const { return ScreenFadeCommand::bg ? ScreenFadeCommand::bg->alpha : -1; }
  template <class T> Ref<T> put(std::string_view yaml) { return build(parseYaml(yaml))->template getBelow<T>(); }
};

// Frame i has the value 2 * i in each byte, so a frame's number can be read from its colour: 180
// is frame 90. The values fit into a byte up to frame 127. The last picture is marked, as the
// writer must know where the film ends.
Ref<VideoClip> greyingFilm(int frames) {
  VideoWriter writer(32, 32, 10);
  for (int i = 0; i < frames; ++i) writer.add({32, 32, std::vector<uint8_t>(32 * 32 * 4, uint8_t(i * 2))}, i == frames - 1);
  const Ref<VideoClip> clip = make<VideoClip>();
  clip->bytes = writer.bytes();
  return clip;
}

// Damages the first picture on each page of the file.
std::string spoilt(std::string film) {
  int number = 0;
  // Each page starts with "OggS". The search begins 4 bytes on so that it doesn't find the same
  // page again, and after the last page the end of the file is taken.
  for (size_t at = 0, next; at < film.size(); at = next, ++number) {
    next = std::min(film.find("OggS", at + 4), film.size());
    // A page's header has 27 bytes and one more for each segment, whose count is in byte 26. The
    // cast keeps a count above 127 from becoming negative where char is signed.
    const size_t head = 27 + uint8_t(film[at + 26]);
    if (number < 3) continue;  // the film's header
    film[at + head] |= char(0x80);
    auto* const bytes = reinterpret_cast<unsigned char*>(&film[at]);
    ogg_page page{bytes, long(head), bytes + head, long(next - at - head)};
    // The checksum must match the changed bytes. Otherwise the Ogg reader would discard the whole
    // page, and the decoder would never meet the bad picture.
    ogg_page_checksum_set(&page);
  }
  return film;
}
}  // namespace

TEST_CASE("a sequence's commands run at their times and messages, and required ones even if it is closed") {
  Theatre theatre;
  const Callback<> finished{forever(), [] { told += "finished"; }};
  // The first Tell has an empty parameter and runs at once. The delay sends "rested" after half a
  // second, so "woken" comes before "late", which waits for second 1. The last one waits for a
  // message whose name has spaces.
  Sequencer::Play("Tell(,b); Tell(late)@1; Delay(0.5)->Message(rested); Tell(woken)@Message(rested); Tell(called)@Message(Level a Load)",
                  {.finished = finished});
  CHECK(heard() == "nothing ");
  theatre.wait(1.2);
  CHECK(heard() == "woken late ");
  Sequencer::Message("Level a Load");
  // That was the last open command, so the sequence finishes right after it.
  CHECK(heard() == "called finished");

  // Closing drops the ordinary command and runs the required one at once, although its time of 5
  // seconds hasn't come.
  Sequencer::Play("Tell(never)@5; required Tell(anyway)@5", {.finished = finished})->Close();
  CHECK(heard() == "anyway finished");

  // An unclosed bracket, an unknown command and a bad time. Each must give one error and still
  // call finished, or whatever waits for the sequence would hang.
  for (const char* wrong : {"Tell(a", "Nobody()", "Tell(a)@soon"}) {
    Sequencer::Play(wrong, {.finished = finished});
    theatre.settle();
    CHECK(takeErrors().size() == 1);
    CHECK(heard() == "finished");
  }
}

TEST_CASE("a fade continues from the one before, and the last one clears the screen") {
  Theatre theatre;
  Sequencer::Play("M_Fade(out,1,#000000,true)");
  theatre.wait(.52);
  CHECK(theatre.cover() == doctest::Approx(.5).epsilon(.05));
  // Starts at the .5 that the first fade had reached, not at 1, so half a second later the cover
  // is at .25.
  Sequencer::Play("M_Fade(in,1,#000000,true)");
  theatre.wait(.52);
  CHECK(theatre.cover() == doctest::Approx(.25).epsilon(.05));
  theatre.wait(2);
  CHECK(theatre.cover() == 0);
  // The earlier fades leave a transparent cover, at 0. This one, without the later parameters,
  // removes it, hence -1.
  Sequencer::Play("M_Fade(in,0.05)");
  theatre.settle();
  CHECK(theatre.cover() == -1);
}

TEST_CASE("screen, sound and scene return, however a plot ends") {
  const Kept before{sounds};
  // Declared before the theatre, so it is destroyed after it and still exists while the stage is
  // cleared.
  Sounds silent(Sounds::Target::none);
  sounds = &silent;
  Theatre theatre;
  const Kept kept{plotScenes::putBattleAway, plotScenes::bringBattleBack};
  // Notes the volume at the moment the battle is put away. The expected 0 shows that the sound has
  // been muted by then.
  plotScenes::putBattleAway = [](bool) { told += format("away at {0} ", sounds->master.volume); };
  plotScenes::bringBattleBack = [](bool shown) { told += shown ? "back" : "hidden"; };
  silent.master.volume = .7f;

  // What is told when the plot can't be played: the battle goes and comes back without a cue. The
  // last subcase puts its cue in between.
  std::string expected = "away at 0 back";
  SUBCASE("the plot's template is missing") { PlotManager::I()->GetOrCreatePlot("a"); }
  SUBCASE("the plot has no timeline") {
    const Ref<Plot> plot = PlotManager::I()->GetOrCreatePlot("a");
    // The template is found and loaded, but it is a bare object, so the plot fails one step later
    // than in the first subcase.
    models::hasBundle = [](const std::string&) { return true; };
    models::load = [](const models::Source&, const Type&, models::Fetched then) { then(create("bare")); };
  }
  SUBCASE("the plot plays to its end") {
    theatre.put<Plot>("{components: {Plot: {plotID: a, plot: scene}}, children: [{name: scene, components: {PlayableDirector: "
                      "{playableAsset: {duration: 2, cues: [{at: 1, sequence: Tell(cue)}]}}}}]}");
    expected = "away at 0 cue back";
  }
  // The same checks follow for the three endings: the battle is back, the plot is released, the
  // cover is gone and the volume is .7 again.
  const Ref<Sequencer> playing = Sequencer::Play("PlayPlot(a,1)");
  theatre.wait(6);
  CHECK(heard() == expected);
  CHECK_FALSE(playing);
  CHECK_FALSE(PlotManager::I()->playing());
  CHECK_FALSE(PlotManager::I()->GetPlot("a")->plot);
  CHECK(theatre.cover() == -1);
  CHECK(silent.master.volume == .7f);
}

TEST_CASE("a tap in a plot leads to the next line, events in between still happen, and a quick second tap skips no line") {
  Theatre theatre;
  // The lines are at 3 and 12 seconds. The cue at 6 has no subtitle, so a tap must run it on the
  // way and not stop there.
  theatre.put<Plot>(
      "{components: {Plot: {plotID: a, plot: scene}}, children: [{name: scene, components: {Canvas: {}, PlayableDirector: "
      "{playableAsset: {duration: 30, cues: [{at: 3, sequence: 'Tell(one); Subtitle(Boss,a,8)'}, {at: 6, sequence: Tell(horn)}, "
      "{at: 12, sequence: 'Tell(two); Subtitle(Boss,b,8)'}, {at: 25, sequence: Tell(end)}]}}}}]}");
  Sequencer::Play("PlayPlot(a,0,0,false,true,true,false,false)");
  theatre.wait(1);
  // How long to wait before a tap, and what it must bring. The first tap goes to 3 seconds. The
  // next follows after the short settle and does nothing. Half a second later a tap goes to 12 and
  // tells "horn" on the way, and the last goes to 25.
  const struct {
    float after;
    const char* told;
  } taps[] = {{0, "one "}, {0, ""}, {.5f, "horn two "}, {0, ""}, {.5f, "end "}};
  for (const auto& each : taps) {
    theatre.wait(each.after);
    theatre.play("tap 640 300");
    theatre.settle();
    CHECK(heard() == each.told);
  }
  // The plot is over soon after the last tap, although 5 of its 30 seconds would be left.
  theatre.wait(2);
  CHECK_FALSE(PlotManager::I()->playing());
}

TEST_CASE("a trigger waits for the manager, then for its sequence") {
  Theatre theatre;
  const auto trigger = theatre.put<M_CustomAdvancedTrigger>("{components: {M_CustomAdvancedTrigger: {sequence: Tell(fired), once: true}}}");
  // Used twice before there is a manager, but "fired" must come once.
  trigger->OnUse(nullptr);
  trigger->OnUse(nullptr);
  // Sent too early: without a manager the trigger isn't listening yet, so this message must not
  // count.
  Sequencer::Message("message");
  // Creates the manager. The trigger then still waits for its message, so nothing is told until
  // the next one.
  DialogueManager::I();
  theatre.settle();
  CHECK(heard() == "");
  Sequencer::Message("message");
  CHECK(heard() == "fired ");
  CHECK_FALSE(trigger);
}

TEST_CASE("only the advanced trigger checks again until its condition holds") {
  Theatre theatre;
  DialogueManager::I()->Run("Variable.open = true");
  // The doubled braces stay as single ones after format(), and {0} becomes the kind of trigger.
  const char* const both = "{{components: {{{0}: {{sequence: Tell({0}), condition: {{luaConditions: [Variable.open]}}}}}}}}";
  for (const char* kind : {"M_AdvancedTrigger", "M_CustomAdvancedTrigger"})
    theatre.put<DialogueTrigger>(format(both, kind))->OnUse(nullptr);
  // The condition held when the triggers were used, but fails at the first message. Both stay
  // silent then. When it holds again, the second message finds only the advanced trigger still
  // waiting.
  DialogueManager::I()->Run("Variable.open = false");
  Sequencer::Message("message");
  theatre.settle();
  DialogueManager::I()->Run("Variable.open = true");
  Sequencer::Message("message");
  CHECK(heard() == "M_AdvancedTrigger ");
}

TEST_CASE("barks continue in their order after a save, and scripts reach nothing outside") {
  Theatre theatre;
  const Ref<DialogueManager> manager = DialogueManager::I();
  manager->databases.push_back(makeFrom<DialogueDatabase>(
      parseYaml("conversations: [{title: Calls, lines: [{text: one}, {text: never, condition: 1 > 2}, {text: two}, {text: three}]}]")));
  const auto guard = theatre.put<DialogueTrigger>("{name: Guard, components: {BarkUI: {}, M_CustomAdvancedTrigger: {conditionSequence: '', "
                                                  "barkConversation: Calls, barkOrder: Sequential, cacheBarkLines: true}}}");
  // Uses the trigger, then reads the text it put on the label. With an empty conditionSequence the
  // bark appears without a message.
  const auto bark = [&] { return guard->OnUse(nullptr), guard->object().get<Label>()->text; };
  CHECK(bark() == "one");
  // Saved after "one", so the next bark after loading must be "two" again and not "three". The
  // line whose condition fails is passed over.
  const Json saved = manager->GetSaveData();
  CHECK(bark() == "two");
  manager->ApplySaveData(saved);
  CHECK(bark() == "two");

  // True only if none of these names exists for a script.
  CHECK(manager->IsTrue("not (io or os or load or require or dofile or port)"));
  // An endless script must be stopped with one error and not hang the game.
  manager->Run("while true do end");
  CHECK(takeErrors().size() == 1);
}

TEST_CASE("a film's frames can be read in any order") {
  VideoReader reader(greyingFilm(100)->bytes);
  CHECK(reader.frameCount() == 100);
  // Jumps forwards and backwards. The film is compressed with loss, so a grey may be off by up to
  // 6.
  for (const int number : {0, 1, 90, 20, 99}) CHECK(std::abs(reader.frame(number).pixels[0] - number * 2) <= 6);
  CHECK(reader.isWhole());
}

TEST_CASE("a film continues after a picture that can't be read") {
  VideoReader reader(spoilt(greyingFilm(10)->bytes));
  // A damaged picture must still give a frame of the right size, and the reader reports the damage
  // through isWhole().
  for (int number = 0; number < 10; ++number) CHECK(reader.frame(number).w == 32);
  CHECK(!reader.isWhole());
}

TEST_CASE("a film is covered at its end, and its player goes when the cover has lifted") {
  Theatre theatre;
  // put() reads YAML, and JSON text is valid YAML, so the packed document can be passed on as it
  // is.
  const auto film = theatre.put<VideoPlayerController>(PackedContent::document(packageBundle, "VideoPlayer").dump());
  SUBCASE("a film plays to its end") {
    film->Play(greyingFilm(30));
    theatre.wait(1.2);
    // Pause() also resumes. Five seconds, longer than the film, must pass without ending it, and
    // the second call lets it go on.
    film->Pause();
    theatre.wait(5);
    film->Pause();
    // 30 frames at 10 a second last 3 seconds, so half is 1.5. After 1.44 more it is at 2.94,
    // still playing and nearly covered, and .2 later it has ended.
    film->SetPlayerPercent(.5f);
    theatre.wait(1.44);
    CHECK(film->isPlaying);
    CHECK(film->fadeInOutImage->alpha > .8f);
    theatre.wait(.2);
  }
  SUBCASE("a film is damaged") {
    // Cut to 60 bytes, the film can't be opened. The error is expected, so it is fetched here.
    const Ref<VideoClip> clip = greyingFilm(3);
    clip->bytes.resize(60);
    film->Play(clip, {.fadeIn = false, .durationIn = 0});
    CHECK(takeErrors() == std::vector<std::string>{"this film can't be read"});
  }
  SUBCASE("a film is missing") {
    film->Play("videoclips/none", "None");
    theatre.wait(.7);
  }
  // In all three subcases the film has stopped, but the player is still there to lift its cover,
  // and goes within the next 1.2 seconds.
  REQUIRE(film);
  CHECK_FALSE(film->isPlaying);
  theatre.wait(1.2);
  CHECK_FALSE(film);
}

TEST_CASE("a stone that lands and rests collides once, and is reported again when it is lifted") {
  Theatre theatre;
  // Triggers wait for the manager, so it must exist before the stone lands.
  DialogueManager::I();
  for (const auto& [kind, event] : {std::pair("M_AdvancedTrigger", "OnCollisionEnter"),
                                    {"M_AdvancedTrigger", "OnCollisionExit"},
                                    {"M_CustomAdvancedTrigger", "OnTriggerExit"}}) {
    const auto floor = theatre.put<DialogueTrigger>(
        format("{{layer: Ground, components: {{BoxCollider: {{}}, {0}: {{trigger: {1}, conditionSequence: '', sequence: Tell(x)}}}}}}",
               kind, event));
    const auto stone = theatre.put<Body>("{layer: Hit, position: [0, 2, 0], components: {SphereCollider: {}, Body: {}}}");
    const bool onLanding = floor->trigger == TriggerEvent::OnCollisionEnter;
    // Long enough to fall from height 2 and lie still. One "x " shows that resting isn't reported
    // again, and the floors that wait for an exit say nothing yet.
    theatre.wait(1.5);
    CHECK(heard() == (onLanding ? "x " : ""));
    // Moves the stone off the floor without a push. The end of the contact must still be noticed.
    stone->object().setPosition({5, 2, 0});
    theatre.settle();
    CHECK(heard() == (onLanding ? "" : "x "));
    // Removed at once, so the next round's stone can't touch this floor.
    destroyNow(&floor->object());
    destroyNow(&stone->object());
  }
}

TEST_CASE("a sound that only a plot's sequence names is packed with the game") {
  // The sound is named in the text of a sequence and not by a direct reference, so the packing has
  // to look into sequences to find it.
  CHECK(PackedContent::bundle(packageBundle)->find("sounds/wardrums", "sound"));
}
