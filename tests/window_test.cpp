/*
 * Runs the real window code on SDL's offscreen driver and checks how window events turn into
 * input, redrawing and sleep, and how pictures are loaded for the screen. Events are only queued
 * by the helpers; they take effect at the next pump(), so each check has one between the event and
 * the result. Most cases share the global display that WindowStage creates and destroys. The
 * picture cases replace the global functions that deliver pictures, and the last one the clock as
 * well, and they put these back at their end.
 */
#include <SDL2/SDL.h>
#include <doctest/doctest.h>

#include <cstdlib>
#include <functional>

#include "drive/hand.h"
#include "engine/core/clock.h"
#include "engine/draw/showing.h"
#include "tests/stage.h"

struct WindowStage {  // an invisible window
  WindowStage() {
    // SDL reads this variable when its video part starts, so it must be set before the Display is
    // made.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    display = new Display(1560, 720, Painter::Target::window);
    // A new window brings events of its own. They are used up here so that they don't mix with
    // those a test sends.
    pump([](const InputEvent&) {});
  }
  ~WindowStage() {
    delete display;
    display = nullptr;
    unsetenv("SDL_VIDEODRIVER");
  }
};

static void tellWindow(SDL_WindowEventID change) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = change;
  SDL_PushEvent(&event);
}

TEST_CASE("touches, keys and typed text arrive in units of the screen") {
  WindowStage stage;
  // The event starts out zeroed, so fields that a test doesn't fill have known values, such as the
  // 0,0 in the expected lines.
  const auto send = [](auto fill) {
    SDL_Event event{};
    fill(event);
    SDL_PushEvent(&event);
  };
  // SDL gives a finger's place as a share of the window: .5 and .5 are 780,360 in a window of 1560
  // by 720.
  const auto finger = [&](uint32_t type, SDL_FingerID id, float x, float y) {
    send([&](SDL_Event& event) { event.type = type, event.tfinger.fingerId = id, event.tfinger.x = x, event.tfinger.y = y; });
  };
  send([](SDL_Event& event) {
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 780;
    event.button.y = 360;
  });
  // Only the left button acts as a finger, so this one leaves no line in the expected text.
  send([](SDL_Event& event) { event.type = SDL_MOUSEBUTTONDOWN, event.button.button = SDL_BUTTON_RIGHT; });
  finger(SDL_FINGERDOWN, 77, .5f, .5f);
  finger(SDL_FINGERDOWN, 78, 0, 1);
  finger(SDL_FINGERUP, 77, .5f, .5f);
  // Fingers get the lowest free number in place of SDL's id. 77 was 0 and 78 is 1; after 77 is
  // lifted, 79 becomes 0.
  finger(SDL_FINGERDOWN, 79, 1, 0);
  finger(SDL_FINGERMOTION, 78, .1f, .5f);
  finger(SDL_FINGERUP, 78, 0, 0);
  finger(SDL_FINGERUP, 79, 0, 0);
  send([](SDL_Event& event) { event.type = SDL_KEYDOWN, event.key.keysym.sym = SDLK_v, event.key.keysym.mod = KMOD_LCTRL; });
  // The back key of a phone is reported as Escape, here as a release without "on".
  send([](SDL_Event& event) { event.type = SDL_KEYUP, event.key.keysym.sym = SDLK_AC_BACK; });
  for (const SDL_Keycode held : {SDLK_ESCAPE, SDLK_BACKSPACE})  // a held key is sent again and again, which only text fields need
    send([&](SDL_Event& event) { event.type = SDL_KEYDOWN, event.key.keysym.sym = held, event.key.repeat = 1; });
  send([](SDL_Event& event) { event.type = SDL_TEXTINPUT, SDL_strlcpy(event.text.text, "墙", sizeof event.text.text); });

  std::string seen;
  const auto note = [&](const InputEvent& event) {
    // The letter is picked by the number of the event's kind, so the order of this string has to
    // follow the order of the kinds.
    seen += std::string(1, "dmuwktrqfp"[event.kind]) + text(event.finger) + " " + text(std::round(event.at.x)) + "," +
            text(std::round(event.at.y)) + (event.on ? " on " : " ") + event.text + "\n";
  };
  CHECK(pump(note));
  CHECK(
      seen ==
      "d0 780,360 \nd0 780,360 \nd1 0,720 \nu0 780,360 \nd0 1560,0 \nm1 156,360 \nu1 0,0 \nu0 0,0 \nk0 0,0 on Ctrl+V\nk0 0,0 Escape\nk0 0,0 on Backspace\nt0 0,0 墙\n");

  seen.clear();  // a finger that is down as the focus is lost isn't reported any more
  finger(SDL_FINGERDOWN, 80, 0, 0);
  tellWindow(SDL_WINDOWEVENT_FOCUS_LOST);
  finger(SDL_FINGERMOTION, 80, 0, 1);
  finger(SDL_FINGERDOWN, 81, 1, 1);
  // Finger 80 was forgotten with the focus, so its movement and release give no line, and 81 can
  // take the number 0.
  finger(SDL_FINGERUP, 80, 0, 0);
  finger(SDL_FINGERUP, 81, 1, 1);
  CHECK(pump(note));
  CHECK(seen == "d0 0,0 \nf0 0,0 \nd0 1560,720 \nu0 1560,720 \n");
  seen.clear();
  finger(SDL_FINGERDOWN, 82, 0, 0);
  send([](SDL_Event& event) { event.type = SDL_APP_WILLENTERBACKGROUND; });
  finger(SDL_FINGERDOWN, 83, 0, 0);
  CHECK(pump(note));
  CHECK(seen == "d0 0,0 \np0 0,0 on \nd0 0,0 \n");  // the finger from before the pause is forgotten
  send([](SDL_Event& event) { event.type = SDL_QUIT; });
  // pump() returns false once the game is to quit.
  CHECK_FALSE(pump(note));
}

TEST_CASE("a frame is shown when it has changed, or when the window has lost it") {
  WindowStage stage;
  Painter& painter = display->painter;
  // The pump comes first, because a window event has to be known before the frame is drawn and
  // compared with the one before.
  const auto isShown = [&](uint32_t colour) {
    pump([](const InputEvent&) {});
    painter.begin();
    painter.fill({0, 0, 10, 10}, colour);
    painter.end();
    painter.present();
    return isFrameShown;
  };
  CHECK(isShown(0xFF0000));
  CHECK_FALSE(isShown(0xFF0000));
  CHECK(isShown(0x00FF00));
  for (const SDL_WindowEventID lost :
       {SDL_WINDOWEVENT_EXPOSED, SDL_WINDOWEVENT_SIZE_CHANGED, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
    // The same picture is first seen not to be shown again. Only then can the true after the event
    // be put down to the event.
    CHECK_FALSE(isShown(0x00FF00));
    tellWindow(lost);
    CHECK(isShown(0x00FF00));
  }
  tellWindow(SDL_WINDOWEVENT_MINIMIZED);
  // The new colour isn't shown while the window is minimised, and that frame may not pass for the
  // last one shown, or blue would be missing after the return.
  CHECK_FALSE(isShown(0x0000FF));
  tellWindow(SDL_WINDOWEVENT_RESTORED);
  CHECK(isShown(0x0000FF));
}

TEST_CASE("a graphics driver that has lost everything gets it again") {
  WindowStage stage;
  Painter& painter = display->painter;
  Sprite picture;
  int age = 0;
  const auto colourShown = [&] {
    do {
      painter.begin();
      // A changed age means that the painter has lost its pictures, so the sprite must be added
      // again before it is drawn. The exchange remembers the new age, so this happens once for
      // each loss.
      if (std::exchange(age, painter.age) != painter.age) picture = painter.add({1, 1, {10, 20, 30, 255}});
      painter.draw(picture, {0, 0, 100, 100});
    } while (!painter.end());
    return int(painter.shot().pixels[0]);
  };
  CHECK(colourShown() == 10);
  SDL_Window* const window = SDL_GL_GetCurrentWindow();
  // With the context go its textures. The reset event then tells the game, and red must come back
  // as 10 from a picture that was added again.
  SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
  SDL_GL_CreateContext(window);
  SDL_Event event{};
  event.type = SDL_RENDER_DEVICE_RESET;
  SDL_PushEvent(&event);
  pump([](const InputEvent&) {});
  CHECK(colourShown() == 10);
}

TEST_CASE("a minimised game runs on, and lays out nothing until it is visible again") {
  // The stage is in a block of its own so that its window is gone before the variable is removed.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  {
    Stage stage(1280, 720, Painter::Target::window);
    stage.own.painter.unseen = false;
    const Ref<Text> text = create("Sign", container(Layer::Top))->add<Text>();
    int told = 0;
    const auto isLaidOutAfter = [&](SDL_WindowEventID change) {
      tellWindow(change);
      const double before = loop.realTime;
      // The text changes after .2 seconds and the game ends after .4. A layout later than the
      // change therefore belongs to this text, and each text is new, so there is something to lay
      // out each time. Real time is used for both.
      loop.after(.2, {forever(), [&] { setText(text, std::to_string(++told)); }}, Clock::real);
      loop.after(.4, {forever(), [] { quitGame(); }}, Clock::real);
      playByHand();
      return screen.lastChange > before + .2;
    };
    CHECK(isLaidOutAfter(SDL_WINDOWEVENT_EXPOSED));
    CHECK_FALSE(isLaidOutAfter(SDL_WINDOWEVENT_MINIMIZED));
    CHECK(isLaidOutAfter(SDL_WINDOWEVENT_RESTORED));
    // The text was also set during the minimised run, so the timers went on and only the layout
    // was left out.
    CHECK(told == 3);
  }
  unsetenv("SDL_VIDEODRIVER");
}

TEST_CASE("a minimised window draws nothing and lets the machine sleep, however it is restored") {
  WindowStage stage;
  const auto isUnseenAfter = [](SDL_WindowEventID change) {
    tellWindow(change);
    pump([](const InputEvent&) {});
    return display->painter.unseen;
  };
  for (const SDL_WindowEventID back : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
    CHECK(isUnseenAfter(SDL_WINDOWEVENT_MINIMIZED));
    // Losing the focus on top may not end the minimised state, and the return must work by either
    // of the two events.
    CHECK(isUnseenAfter(SDL_WINDOWEVENT_FOCUS_LOST));
    CHECK(SDL_IsScreenSaverEnabled());
    CHECK_FALSE(isUnseenAfter(back));
    CHECK_FALSE(isUnseenAfter(SDL_WINDOWEVENT_FOCUS_GAINED));
    CHECK_FALSE(SDL_IsScreenSaverEnabled());
  }
}

TEST_CASE("a figure's large sheet is read in the background") {
  WindowStage stage;
  // This is static because pictureAbout hands out its address, and the lambda can use it without a
  // capture.
  static const Json about =
      Json::parse(R"({"size": [1500, 1500], "frames": [[0,0,300,300,150,300],[300,0,300,300,150,300],[600,0,300,300,150,300]]})");
  pictureAbout = [](std::string_view) { return &about; };
  pictureBytes = [](std::string_view) { return encodePng({1500, 1500, std::vector<uint8_t>(1500 * 1500 * 4, 255)}); };
  Pictures& pictures = display->pictures;
  // Size and anchor come from the description alone, so a figure can be placed before its sheet is
  // read: 300 by 300 at scale .5 is 150 by 150, with the anchor at 75,150. Only the sprite is
  // still empty.
  const Pictures::Frame first = pictures.frame("units/giant", 1, .5f);
  CHECK_FALSE(first.sprite);
  CHECK(first.size == Vec2{150, 150});
  CHECK(first.anchor == Vec2{75, 150});
  pictures.finish();
  CHECK_FALSE(pictures.busy());
  CHECK(pictures.frame("units/giant", 1, .5f).sprite.w == 150);
  // The frames share one sheet, so reading it for frame 1 has made frame 2 ready too.
  CHECK(pictures.frame("units/giant", 2, .5f).sprite.w == 150);
  CHECK(pictures.frame("units/giant", 2, .7f).sprite.w == 150);  // the camera comes closer: the old size is used until the new one is read
  CHECK(pictures.frame("units/giant", 2, .7f).size == Vec2{210, 210});
  pictures.finish();
  CHECK(pictures.frame("units/giant", 2, .7f).sprite.w == 210);
  // The screen now has twice as many pixels each way, so the 210 units of the frame need 420
  // pixels. Until they are read, the old sprite goes on being used.
  display->painter.resize(3120, 1440);
  CHECK(pictures.frame("units/giant", 2, .7f).sprite.w == 210);
  pictures.finish();
  CHECK(pictures.frame("units/giant", 2, .7f).sprite.w == 420);
  // Frames count from 0, so the last of the three is 2, and asking for 3 gives an empty sprite.
  CHECK_FALSE(pictures.frame("units/giant", 3, .5f).sprite);

  pictureBytes = [](std::string_view) { return std::string(); };  // a missing picture appears once it is there
  CHECK_FALSE(pictures.picture("items/late", 10, 10));
  pictureBytes = [](std::string_view) { return encodePng({10, 10, std::vector<uint8_t>(400, 255)}); };
  // A width of 0 leaves nothing to draw and gives an empty sprite.
  CHECK_FALSE(pictures.bust("portraits/late", 0, 10, 1, 1));
  // Tells the store that the pictures may be different now, so the next request looks for them
  // afresh.
  pictures.changed();
  pictures.bust("portraits/late", 10, 10, 1, 1);
  pictures.finish();
  CHECK(pictures.bust("portraits/late", 10, 10, 1, 1));
  usePictureFolder();
}

TEST_CASE("a large picture is read in the background when it is new, and at once when it was there before") {
  WindowStage stage;
  static const Json about = Json::parse(R"({"size": [1600, 900]})");
  pictureAbout = [](std::string_view) { return &about; };
  pictureBytes = [](std::string_view) { return encodePng({1600, 900, std::vector<uint8_t>(1600 * 900 * 4, 255)}); };
  Pictures& pictures = display->pictures;
  Painter& painter = display->painter;
  // Each of these calls both asks for a picture and counts as showing it. The map and the banner
  // are the same picture in two sizes, which are kept apart.
  const auto map = [&] { return pictures.backdrop("backdrops/map", 1280, 720); };
  const auto world = [&] { return pictures.backdrop("backdrops/world", 2400, 1350); };
  const auto banner = [&] { return pictures.backdrop("backdrops/map", 640, 360); };
  const auto town = [&] { return pictures.backdrop("backdrops/town", 900, 700); };
  const auto face = [&] { return pictures.bust("portraits/guard", 168, 146, 1, .3f); };
  const auto ground = [&] { return pictures.whole("backdrops/ground").sprite; };
  for (const auto& picture : std::initializer_list<std::function<Sprite()>>{map, world, banner, town, face, ground}) CHECK_FALSE(picture());
  pictures.finish();
  CHECK_FALSE(pictures.busy());
  const Sprite first = map(), least = banner();
  CHECK(first.w == 1280);
  CHECK(map().page == first.page);
  CHECK(world().w == 2400);
  CHECK(face().w == 168);
  CHECK(ground().w == 1600);

  // Time alone doesn't throw a picture out: the first call after the hour still finds the map on
  // its old page.
  stopClockAt(wallTime() + 3600);  // the game was minimised for an hour
  CHECK(town());
  CHECK(map().page == first.page);
  // In these 250 seconds only the town is shown, so the map gives up its page. It was there
  // before, so the next call reads it at once and puts it on another page.
  for (int i = 0; i < 5; ++i) {
    stopClockAt(wallTime() + 50);
    town();
  }  // other pictures were shown meanwhile
  CHECK(map().w == 1280);
  CHECK(map().page != first.page);
  CHECK_FALSE(world());  // this picture is too large to be read immediately
  pictures.finish();
  CHECK(world().w == 2400);
  CHECK(banner().x == least.x);  // its place in the atlas is permanent
  CHECK(banner().y == least.y);
  stopClockAt(wallTime() + 2);
  // These three are shown again just before the change of size, which counts them as lately shown.
  // The face isn't among them.
  for (const auto& picture : {map(), banner(), ground()}) CHECK(picture);
  // The height grows from 720 to 1080, and this factor of 1.5 applies to the widths as well: 1280
  // becomes 1920, 640 becomes 960 and 168 becomes 252. The ground is kept in its own size of 1600.
  painter.resize(1920, 1080);  // now the map and the banner need another size
  CHECK(map().w == 1920);
  CHECK(banner().w == 960);
  CHECK(ground().w == 1600);
  CHECK_FALSE(face());  // not shown lately, so it is read in the background
  pictures.finish();
  CHECK(face().w == 252);
  // The clock and the picture functions are shared by the whole program, so both are put back for
  // later tests.
  runClockFrom(wallTime());
  usePictureFolder();
}
