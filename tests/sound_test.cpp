/*
 * Tests sound from decoding up to the music of pages, with tones made in memory. wav() and ogg()
 * turn one sine into bytes, fillShelf() puts these on a shelf and points soundBytes and soundAbout
 * at it, and the tests then use them by name. With the target none, time moves by update() alone;
 * without it, a test reads back heard.wav, which grows while the test runs. The tests of
 * SoundManager and PageMusic share Listening, which steps sounds and scene together. Some tests
 * replace the global soundAbout, so fillShelf() has to run before a test sets its own.
 */
#include <doctest/doctest.h>
#include <fcntl.h>
#include <unistd.h>
#include <vorbis/vorbisenc.h>

#include <cmath>
#include <cstring>
#include <filesystem>
#include <map>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/scene/template.h"
#include "engine/sound/decoder.h"
#include "engine/sound/sound.h"
#include "engine/world/camera.h"
#include "framework/GameSetting.h"
#include "stage/sound/SoundManager.h"
#include "stage/sound/tracks.h"
#include "tests/inTime.h"
#include "tests/kept.h"
#include "ui/func/Func.h"
#include "ui/func/music.h"
#include "ui/views/PageMusic.h"

static constexpr int rate = 44100;
// One period is 44100 / 441 = 100 samples, so a hundredth of a second (441 samples) holds more
// than four periods and always reaches the peak. That peak is 0.5, or about 16383 as a 16-bit
// sample.
static float wave(int i) { return 0.5f * std::sin(float(i) * 2 * 3.14159265f * 441 / rate); }

// Makes a 16-bit PCM file. i / channels is the index of the frame, so all channels of a frame get
// the same value, and frames before silentFor seconds are zero.
static std::string wav(double seconds, int channels = 1, double silentFor = 0) {
  const int samples = int(seconds * rate);
  std::string data;
  for (int i = 0; i < samples * channels; ++i) {
    const auto value = int16_t(i / channels < silentFor * rate ? 0 : wave(i / channels) * 32767);
    data.append(reinterpret_cast<const char*>(&value), 2);
  }
  // Takes the first bytes of the value as they lie in memory. WAV fields are little-endian, so
  // this relies on a little-endian machine.
  const auto number = [](uint32_t value, size_t size) { return std::string(reinterpret_cast<const char*>(&value), size); };
  // The RIFF size doesn't count its own first 8 bytes, which leaves 36 of the 44 bytes of header.
  // For wav(0.1) there are 4410 samples, so 8820 bytes of data and 8856 in the RIFF field.
  return "RIFF" + number(uint32_t(36 + data.size()), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(uint32_t(channels), 2) +
         number(rate, 4) + number(uint32_t(rate * channels * 2), 4) + number(uint32_t(channels * 2), 2) + number(16, 2) + "data" +
         number(uint32_t(data.size()), 4) + data;
}

// Encodes the same wave as mono Ogg Vorbis: samples go into the analysis state, come out as
// blocks, become packets, and are gathered into pages that write() appends.
static std::string ogg(double seconds) {
  vorbis_info info;
  vorbis_comment comment;
  vorbis_dsp_state state;
  vorbis_block block;
  ogg_stream_state stream;
  ogg_packet packet, more[2];
  ogg_page page;
  std::string bytes;
  vorbis_info_init(&info);
  vorbis_encode_init_vbr(&info, 1, rate, 0.3f);
  vorbis_comment_init(&comment);
  vorbis_analysis_init(&state, &info);
  vorbis_block_init(&state, &block);
  ogg_stream_init(&stream, 1);
  const auto write = [&] {
    bytes.append(reinterpret_cast<char*>(page.header), size_t(page.header_len))
        .append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
  };
  vorbis_analysis_headerout(&state, &comment, &packet, &more[0], &more[1]);
  // A decoder needs the three header packets before any audio. Flushing afterwards ends their last
  // page, so that audio starts on a fresh one.
  for (ogg_packet* one : {&packet, &more[0], &more[1]}) ogg_stream_packetin(&stream, one);
  while (ogg_stream_flush(&stream, &page)) write();
  // The condition is <= so that a length divisible by 1024 gets one more round with a count of 0,
  // which tells the encoder that the input has ended.
  for (int at = 0, all = int(seconds * rate); at <= all; at += 1024) {
    const int count = std::min(1024, all - at);
    float** const buffer = vorbis_analysis_buffer(&state, 1024);
    for (int i = 0; i < count; ++i) buffer[0][i] = wave(at + i);
    vorbis_analysis_wrote(&state, count);
    // A shorter last piece needs the end told separately. For one second, 43 full pieces make
    // 44032 samples, the last round writes 68, and this line then writes 0. If the count was 0
    // already, the line above has told it.
    if (count < 1024 && count) vorbis_analysis_wrote(&state, 0);
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&state, &packet)) ogg_stream_packetin(&stream, &packet);
      while (ogg_stream_pageout(&stream, &page)) write();
    }
  }
  while (ogg_stream_flush(&stream, &page)) write();
  // The block and the analysis state refer to what was set up before them, so they are cleared in
  // reverse order, with info last.
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return bytes;
}

// Filled once and then shared by the tests. std::less<> lets a string_view be looked up without
// making a string of it.
static std::map<std::string, std::string, std::less<>> shelf;
// Static, because soundAbout hands out pointers into it that must stay valid after the call. Only
// "hit" has a limit and a volume; "click" names just its bus.
static const Json& about() {
  static const Json all = Json::parse(R"({"hit": {"bus": "FX_Hit", "most": 2, "volume": 0.5}, "click": {"bus": "UI"}})");
  return all;
}
// The shelf is built once, but both hooks are set on each call, which undoes what an earlier test
// put into soundAbout.
static void fillShelf() {
  // "broken" has the first letters of an Ogg file and nothing usable behind them, "cut" ends
  // within its 44-byte header, and "march" is silent for the first 9 of its 20 seconds.
  if (shelf.empty())
    shelf = {{"click", wav(0.1)},           {"hit", wav(1)},         {"town", ogg(10)}, {"battle", ogg(1)}, {"broken", "OggS but no more"},
             {"cut", wav(1).substr(0, 30)}, {"march", wav(20, 1, 9)}};
  soundBytes = [](std::string_view name) {
    const auto found = shelf.find(name);
    return found == shelf.end() ? "" : found->second;
  };
  soundAbout = [](std::string_view name) { return about().find(name); };
}

TEST_CASE("ogg and wav are decoded in full length, and damaged files are refused") {
  fillShelf();
  for (const char* name : {"hit", "battle"}) {
    const auto decoder = Decoder::open(std::make_shared<const std::string>(shelf.find(name)->second));
    CHECK(decoder->seconds == doctest::Approx(1).epsilon(0.03));
    const std::vector<int16_t> all = decoder->all();
    CHECK(double(all.size()) == doctest::Approx(rate).epsilon(0.03));
    int wrong = 0;
    // Leaves out both ends and allows 0.05 for the loss in Vorbis. The allowance still finds a
    // shift: two samples too early or late change the wave by up to 0.06.
    for (int i = 5000; i < 40000; ++i) wrong += std::abs(all[size_t(i)] / 32767.f - wave(i)) > 0.05f;
    CHECK(wrong == 0);
  }
  for (const char* name : {"broken", "cut"})
    CHECK_THROWS_AS(Decoder::open(std::make_shared<const std::string>(shelf.find(name)->second)), std::invalid_argument);
}

TEST_CASE("sounds play their time, wait, stop and are limited, even without an output") {
  fillShelf();
  Sounds sounds(Sounds::Target::none);
  CHECK(!sounds.play("gone"));
  CHECK(!sounds.play("broken"));
  // Their lengths follow from pitch and delay: click takes 0.1 s, late waits 0.5 s before its 0.1
  // s, high takes 1 / 4 = 0.25 s, and hit takes 1 s. High and hit together reach the limit of two.
  const Ref<Sound> click = sounds.play("click"), late = sounds.play("click", {.delay = 0.5}), high = sounds.play("hit", {.pitch = 4}),
                   hit = sounds.play("hit");
  REQUIRE(late);
  CHECK(!sounds.play("hit"));  // at most two hits play at the same time
  CHECK(hit->bus == "FX_Hit");
  const auto playing = [&] {
    return std::string(click->playing() ? "click " : "") + (late->playing() ? "late " : "") + (high->playing() ? "high " : "") +
           (hit->playing() ? "hit" : "");
  };
  std::string log;
  // The states are read at 0.15, 0.30, 0.45, 0.60, 0.75, 0.90 and 1.05 s. So high is in the first
  // entry only, and hit is missing from the last. A sound that still waits counts as playing,
  // which is why late is there from the start.
  for (int i = 0; i < 7; ++i) {
    sounds.update(0.1501);
    log += playing() + "|";
  }
  CHECK(log == "late high hit|late hit|late hit|late hit|hit|hit||");
  const Ref<Sound> stopped = sounds.play("hit");
  stopped->stop();
  CHECK(!stopped->playing());
  // The options win over the table, which would give "UI". Ten seconds are a hundred times the
  // length of the click, so only the loop keeps it playing.
  const Ref<Sound> loop = sounds.play("click", {.bus = "FX", .loop = true});
  for (int i = 0; i < 100; ++i) sounds.update(0.1);
  CHECK(loop->playing());
  // Stopping with a time fades the sound out: after 0.3 s of the 0.5 it still plays, after 0.6 s
  // it is over.
  loop->stop(0.5);
  sounds.update(0.3);
  CHECK(loop->playing());
  sounds.update(0.3);
  CHECK(!loop->playing());
}

TEST_CASE("a playlist plays one piece at a time") {
  fillShelf();
  Sounds sounds(Sounds::Target::none);
  const Ref<Sound> town = sounds.playMusic("PlaylistController", "town");
  CHECK(sounds.music("PlaylistController") == town);
  // The new piece is the playlist's music at once, while the old one plays on until its 0.4 s of
  // fading are over: still there at 0.3 s, gone at 0.6 s.
  const Ref<Sound> battle = sounds.playMusic("PlaylistController", "battle", {.fade = 0.4});
  CHECK(sounds.music("PlaylistController") == battle);
  sounds.update(0.3);
  CHECK(town->playing());
  sounds.update(0.3);
  CHECK(!town->playing());
  CHECK(!sounds.playMusic("PlaylistController", "gone"));
  CHECK(battle->playing());  // a missing piece doesn't end the present one
  sounds.update(20);
  CHECK(!battle->playing());  // the music wasn't looped
  sounds.playMusic("Other", "town");
  // Without a name this reaches the playlist "Other" too.
  sounds.stopMusic();
  CHECK(!sounds.music("Other"));
}

TEST_CASE("the output follows the volumes") {
  fillShelf();
  const auto pass = [](Sounds& sounds, double seconds) {  // waits until sound of this length has been written, however busy the machine is
    const auto written = [] { return std::filesystem::file_size(dataFile("heard.wav")); };
    // A frame is 4 bytes, two channels of 16 bits. The cast comes before the multiplication so
    // that the end falls on a whole frame: 0.2 s are 8820 frames or 35280 bytes.
    const uintmax_t end = written() + uintmax_t(seconds * rate) * 4;
    CHECK(inTime([&] { return sounds.update(.0002), written() >= end; }));
  };
  {
    // This Sounds lives in a block of its own, so it is gone before the file it wrote is read
    // below.
    Sounds sounds;
    const Ref<Sound> music = sounds.playMusic("PlaylistController", "town");
    pass(sounds, 0.2);
    sounds.playlists.volume = 0.5;
    pass(sounds, 0.2);
    sounds.playlists.muted = true;
    pass(sounds, 0.1);
    CHECK(music->playing());
    // The playlists stay muted from here on, so the click is the one thing to be heard in this
    // stretch.
    sounds.bus("UI").volume = 0.2f;
    const Ref<Sound> click = sounds.play("click");
    pass(sounds, 0.25);
    CHECK(!click->playing());
  }
  // Counts the hundredths of a second by their loudest sample, in twentieths: 6 is music, 3 music at half volume, 0 silence, 1 a click.
  const std::string heard = readFile(dataFile("heard.wav"));
  std::map<int, int> levels;
  // 1764 bytes are 441 frames, a hundredth of a second. The start is even, so that the two bytes
  // of a sample stay together.
  for (size_t at = 100; at + 1764 < heard.size(); at += 1764) {
    int loudest = 0;
    for (size_t i = at; i < at + 1764; i += 2) {
      int16_t value;
      // Copied, because the characters of a string needn't be aligned for an int16_t. The int in
      // the next line keeps std::abs in range for -32768.
      std::memcpy(&value, heard.data() + i, 2);
      loudest = std::max(loudest, std::abs(int(value)));
    }
    // A peak of 9830 gives 9830 / 32767 * 20 = 6.0; everything from 9011 to 10649 is rounded to 6
    // as well.
    ++levels[int(std::lround(loudest / 32767.0 * 20))];
  }
  // Each 0.2 s of music fills about 20 windows and the 0.1 s of silence and of the click about 10,
  // so half of them suffice. The last check leaves six windows for the changes between levels.
  CHECK(levels[6] >= 10);
  CHECK(levels[3] >= 10);
  CHECK(levels[0] >= 5);
  CHECK(levels[1] >= 5);
  CHECK(levels[2] + levels[4] + levels[5] + levels[7] <= 6);

  Sounds sounds;
  // At eight times the speed, 2 s of output use up 16 s of a piece that lasts 10.
  const Ref<Sound> music = sounds.play("town", {.bus = "FX", .pitch = 8, .loop = true});
  pass(sounds, 2);
  CHECK(music->playing());  // its ten seconds are over, and it has started again
}

// Gives the highest absolute sample after the first 100 bytes, or 0 for a file that has no more
// than these.
static int loudestOf(const std::string& heard) {
  int loudest = 0;
  for (size_t i = 100; i + 1 < heard.size(); i += 2) {
    int16_t value;
    std::memcpy(&value, heard.data() + i, 2);
    loudest = std::max(loudest, std::abs(int(value)));
  }
  return loudest;
}

// Acts as if the headset were pulled out: the file that stands in for the device takes no more data.
static int loseOutput() {
  int lost = 0;
  // Opened for reading only, so whoever writes through a descriptor that now leads here gets an
  // error.
  const int nowhere = ::open("/dev/null", O_RDONLY | O_CLOEXEC);
  // Linux lists the open descriptors of a process as links below /proc/self/fd. A number that
  // isn't open sets the error code and gives an empty path, so it is passed over.
  for (int file = 0; file < 1024; ++file) {
    std::error_code none;
    const std::string target = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), none);
    if (target.ends_with("heard.wav")) lost += ::dup2(nowhere, file) == file;
  }
  ::close(nowhere);
  return lost;
}

TEST_CASE("sounds continue where they were on the next output when one is lost") {
  fillShelf();
  Sounds sounds;
  // Starts where the silence ends, so that it can be heard at once.
  const Ref<Sound> march = sounds.playMusic("PlaylistController", "march", {.from = 9, .loop = true});
  const Ref<Sound> wheel = sounds.play("click", {.loop = true});
  const auto isHeard = [&] {
    // The comma runs an update at each try. The file may not be there yet, so isFile() is asked
    // before it is read.
    const std::string file = dataFile("heard.wav");
    return inTime([&] { return sounds.update(.0002), isFile(file) && loudestOf(readFile(file)) > 8000; });
  };
  CHECK(isHeard());
  REQUIRE(loseOutput() == 1);
  // Removed only after loseOutput(): the link of a removed file ends in " (deleted)" and wouldn't
  // be found by its name. With the old file gone, isHeard() can succeed only with a newly written
  // one.
  std::filesystem::remove(dataFile("heard.wav"));
  sounds.update(1);
  CHECK(isHeard());
  CHECK(march->playing());
  CHECK(march->at() >= 9);  // the first nine seconds are silent
  CHECK(wheel->playing());
}

TEST_CASE("equal sounds of one frame are together as loud as one") {
  fillShelf();
  Sounds sounds(Sounds::Target::none);
  struct Ears : Object {
    std::string told;
    // Notes the volume in hundredths at the moment a sound begins, so the text shows both order
    // and loudness.
    void hear(const Sound& sound, float volume) { told += sound.name + " " + text(std::round(volume * 100)) + "|"; }
  };
  const Ref<Ears> ears = make<Ears>();
  sounds.onBegan.add(ears.get(), &Ears::hear);
  sounds.master.volume = .8f;
  for (int i = 0; i < 4; ++i) sounds.play("click");
  sounds.play("hit");
  sounds.play("hit", {.volume = .5, .delay = .1f});
  sounds.update(.02);
  sounds.play("click");
  sounds.update(.02);
  sounds.update(.07);
  // Four clicks share the master's 0.8 and get 0.2 each; the hit has 0.5 * 0.8 = 0.4. The later
  // click is alone in its frame and gets 0.8. The delayed hit begins in the last update, at 0.11
  // s, with 0.5 * 0.5 * 0.8 = 0.2.
  CHECK(ears->told == "click 20|click 20|click 20|click 20|hit 40|click 80|hit 20|");
}

namespace {
// The order of the members matters: silent comes first and is therefore destroyed last. The
// destructor's body runs before that, so the loop is cleared while the sounds still exist.
struct Listening {
  Sounds silent{Sounds::Target::none};
  Kept kept{sounds, playBackground};
  Listening() {
    fillShelf();
    // Set before the manager is created, so that it finds these sounds from its first moment.
    sounds = &silent;
    SoundManager::CreateSoundManager();
  }
  ~Listening() { loop.clear(); }
  // Sounds go first in each step, so the scene's step already sees which of them have ended.
  void pass(double seconds) {
    for (; seconds > 0; seconds -= 0.05) {
      silent.update(0.05);
      loop.step(0.05);
    }
  }
};
}  // namespace

TEST_CASE_FIXTURE(Listening, "a sound's object returns to its pool when the sound is over") {
  const Ref<SceneObject> original = create("Own", nullptr, false);
  const PlaySoundResult first = SoundManager::PlayKeySound2D("click", {.dynamicSound = original});
  const PlaySoundResult second = SoundManager::PlayKeySound2D("click", {.dynamicSound = original});
  // The first sound is still playing, so its object can't be lent out again.
  CHECK(first.dynamicObject != second.dynamicObject);
  pass(0.3);
  CHECK(!first.dynamicObject->active());
  const PlaySoundResult third = SoundManager::PlayKeySound2D("hit", {.busName = "FX", .dynamicSound = original});
  CHECK(third.dynamicObject == first.dynamicObject);
  CHECK(third.soundResult->bus == "FX");
  // Works the other way round too: switching the object off ends its sound.
  third.dynamicObject->setActive(false);
  CHECK(!third.soundResult->playing());

  CHECK(!SoundManager::PlayKeySound2D("").dynamicObject);
  // An unknown clip does get an object, but an inactive one, unlike the empty name above.
  CHECK(!SoundManager::PlayKeySound2D("gone").dynamicObject->active());
  original->add<DynamicSoundGroupTrack>()->clip = "click";
  const PlaySoundResult fixed = AudioExtensions::PlayKeySound2D("", {.dynamicSound = instantiate(original)});
  CHECK(fixed.soundResult->playing());
  pass(0.3);
  CHECK(!fixed.dynamicObject);  // one with a clip of its own isn't pooled
}

TEST_CASE_FIXTURE(Listening, "a placed sound is heard from the topmost camera, or from what the listener follows") {
  const auto camera = [](float depth, float x) {
    const Ref<SceneObject> made = create("Camera");
    made->add<Camera>()->depth = depth;
    made->local.position.x = x;
    return made->add<AudioListener>();
  };
  // First and later have the same depth and low has less. The tie goes to the one made last, and
  // the listener that isn't chosen is switched off.
  const Ref<AudioListener> first = camera(1, -100), later = camera(1, 0), low = camera(0, 100);
  const Ref<SceneObject> archer = create("Archer");
  archer->local.position.x = 5;
  const Ref<Sound> shot =
      SoundManager::FightHub_PlayKeySound({.clip = "hit", .is3D = true, .followTr = true, .sourceTrans = archer}).soundResult;
  pass(0.05);
  CHECK(SoundManager::I()->listener() == later);
  CHECK(!first->enabled());
  // The archer stands 5 to the right of the listener at 0, which gives a pan of 0.5. Moved to 25
  // on the left, it is heard at half volume, because the sound follows it.
  CHECK(shot->pan == doctest::Approx(0.5));
  archer->local.position.x = -25;
  pass(0.05);
  CHECK(shot->volume == doctest::Approx(0.5));
  // Now the listening point is at the archer itself, so distance takes nothing away.
  SoundManager::SetFollowTarget(archer, {}, {0, 0, -0.5f}, 5);
  pass(0.05);
  CHECK(!later->enabled());
  CHECK(shot->volume == 1);
}

TEST_CASE_FIXTURE(Listening, "background music replaces the last, continues when asked for again, and waits for its bundle") {
  // Static because soundAbout still holds the lambda after this test, until fillShelf() replaces
  // it. It is reset by hand, since a static is initialized only once.
  static bool arrived;
  arrived = false;
  soundAbout = [](std::string_view name) { return name == "town" || arrived ? &about() : nullptr; };
  Func::PlayBGM2Clip("town", "Town");
  const Ref<Sound> town = silent.music("Town");
  REQUIRE(town);
  Func::PlayBGM2Clip("town", "Town");
  CHECK(silent.music("Town") == town);

  build(parseYaml("components: {InGameSoundManager: {bgSound: battle}}"));
  SoundManager::SendPlayBGSoundEvent("BGSType_Town");
  pass(1);
  CHECK(town->playing());
  SoundManager::SendPlayBGSoundEvent("BGSType_Battle");
  // The town's music ends although that of the battle can't be had yet. Once it has arrived, the
  // request made before is carried out without a second event.
  pass(1);
  CHECK(!town->playing());
  arrived = true;
  pass(3);
  CHECK(silent.music("BattleBgMusicPlayer"));
  SoundManager::StopCurrentBg(0);
  CHECK(!silent.music("BattleBgMusicPlayer"));
  CHECK(!SoundManager::currentBg.dynamicObject);
}

TEST_CASE_FIXTURE(Listening, "the latest page's music plays, and then the town's continues where it was") {
  soundAbout = [](std::string_view) { return &about(); };
  const auto heard = [&] {
    const Ref<Sound> music = silent.music("PlaylistController");
    return music ? music->name : "";
  };
  PageMusic::ofTown("town");
  pass(3);
  CHECK(heard() == "town");
  {
    PageMusic page, popup;
    page.play("battle");
    // The request of the town is kept, but a page that has music goes before it.
    PageMusic::ofTown("town");  // the town asks for its own music after a fight
    pass(1);
    CHECK(heard() == "battle");
    popup.play("march");
    pass(1);
    CHECK(heard() == "march");
    // Falls back to the page below, not to the town. The end of the block then takes away the last
    // page's request.
    popup.stop();
    pass(1);
    CHECK(heard() == "battle");
  }
  pass(1);
  CHECK(heard() == "town");
  // Had the piece begun anew, it would be at about one second here.
  CHECK(silent.music("PlaylistController")->at() > 3);
  PageMusic::ofTown("");
  SoundManager::PlayBg("battle", {.playListName = "BattleBgMusicPlayer"});
  PageMusic result;
  result.play("march");
  pass(1);
  CHECK(heard() == "");  // a fight has music of its own
}

TEST_CASE_FIXTURE(Listening, "music stays at half volume until the last speaker has finished") {
  const float full = GameSetting::MusicVolume();
  // An end without a beginning. The two beginnings after it must still count in full, so that one
  // end leaves the music at half and the second restores it.
  SoundManager::ResetDialogueSetMusicVolume();
  SoundManager::SetDialogueSetMusicVolume();
  SoundManager::SetDialogueSetMusicVolume();
  SoundManager::ResetDialogueSetMusicVolume();
  CHECK(silent.playlists.volume == full / 2);
  SoundManager::ResetDialogueSetMusicVolume();
  CHECK(silent.playlists.volume == full);
}
