/*
 * Turns SDL's events into the game's InputEvents and serves the window's icon and text input.
 * nextInput() first reports a wish to leave or a wake-up, then polls SDL until translate() finds
 * an event the game needs. Places go from the window through drawable pixels to units with the
 * help of the global display, whose painter is also resized here. The finger numbers live in one
 * static list that translate() changes as events pass, so events have to be taken in their order.
 * Without a window, only leaving and waking are reported.
 */
#include "engine/draw/window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <atomic>

#include "engine/core/clock.h"
#include "engine/draw/display.h"

static std::vector<SDL_FingerID> fingers;  // by their numbers; -1: this finger has been lifted

// Returns the finger's number. Below 0: the game has already forgotten this finger.
static int fingerNumber(SDL_FingerID id, uint32_t event) {
  // A new finger takes the first free place, so a finger keeps its number until it is lifted. With
  // fingers 5 and 7 down, these are 0 and 1; when 5 is lifted and 9 comes down, 9 becomes 0 and 7
  // stays 1.
  const auto here = std::find(fingers.begin(), fingers.end(), id);
  const auto place = here != fingers.end() || event != SDL_FINGERDOWN ? here : std::find(fingers.begin(), fingers.end(), SDL_FingerID(-1));
  const int number = int(place - fingers.begin());
  if (place == fingers.end()) {
    if (event != SDL_FINGERDOWN) return -1;
    fingers.push_back(id);
  }
  // A lifted finger frees its place, but its number is still returned, so that the up event can be
  // matched with its down event.
  fingers[size_t(number)] = event == SDL_FINGERUP ? SDL_FingerID(-1) : id;
  return number;
}

// Only names of one character get the prefix, and the Windows or Command key counts like Ctrl: V
// becomes "Ctrl+V", but Left stays "Left".
static std::string keyName(const SDL_Keysym& key) {
  if (key.sym == SDLK_AC_BACK) return "Escape";
  if (key.sym == SDLK_KP_ENTER) return "Return";
  const std::string name = SDL_GetKeyName(key.sym);
  return key.mod & (KMOD_CTRL | KMOD_GUI) && name.size() == 1 ? "Ctrl+" + name : name;
}

// Returns whether a key event counts. While a key is held down, only keys that edit text count repeatedly.
static bool comesAgain(const SDL_KeyboardEvent& key) {
  constexpr SDL_Keycode ofTexts[] = {SDLK_BACKSPACE, SDLK_DELETE, SDLK_LEFT, SDLK_RIGHT};
  return !key.repeat || std::ranges::find(ofTexts, key.keysym.sym) != std::end(ofTexts);
}

// Translates an event. False: the game doesn't need it.
static bool translate(const SDL_Event& from, InputEvent& to) {
  // Sizes of 1 keep the divisions in mouse() valid when there is no current window. Mouse places
  // come in window coordinates, finger places as fractions, and the drawable can have more pixels
  // than the window: at 800 to 1600, a mouse at x 200 is at .25 and thus at pixel 400.
  int width = 1, height = 1, windowWidth = 1, windowHeight = 1;
  if (SDL_Window* window = SDL_GL_GetCurrentWindow()) {
    SDL_GL_GetDrawableSize(window, &width, &height);
    SDL_GetWindowSize(window, &windowWidth, &windowHeight);
  }
  const auto place = [&](float x, float y) {  // x, y: fractions of the window
    return display->painter.fromWindow({x * float(width), y * float(height)});
  };
  const auto mouse = [&](int x, int y) { return place(float(x) / float(windowWidth), float(y) / float(windowHeight)); };
  switch (from.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      to.kind = from.type == SDL_MOUSEBUTTONDOWN ? InputEvent::down : InputEvent::up;
      to.at = mouse(from.button.x, from.button.y);
      return from.button.button == SDL_BUTTON_LEFT;
    case SDL_MOUSEMOTION:
      to.kind = InputEvent::move;
      to.at = mouse(from.motion.x, from.motion.y);
      return true;
    case SDL_MOUSEWHEEL: {
      int x, y;
      SDL_GetMouseState(&x, &y);
      to.kind = InputEvent::wheel;
      to.at = mouse(x, y);
      to.by = {from.wheel.preciseX, from.wheel.preciseY};
      return true;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      to.kind = from.type == SDL_FINGERDOWN ? InputEvent::down : from.type == SDL_FINGERUP ? InputEvent::up : InputEvent::move;
      to.finger = fingerNumber(from.tfinger.fingerId, from.type);
      to.at = place(from.tfinger.x, from.tfinger.y);
      return to.finger >= 0;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      to.kind = InputEvent::key;
      to.on = from.type == SDL_KEYDOWN;
      to.text = keyName(from.key.keysym);
      return comesAgain(from.key);
    case SDL_TEXTINPUT:
      to.kind = InputEvent::typed;
      to.text = from.text.text;
      return true;
    case SDL_RENDER_DEVICE_RESET: display->painter.resize(width, height); return false;
    case SDL_WINDOWEVENT:
      if (from.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        display->painter.resize(width, height);
        to.kind = InputEvent::resize;
        to.at = display->painter.screen;
        return true;
      }
      if (from.window.event == SDL_WINDOWEVENT_MINIMIZED) display->painter.unseen = true;
      if (from.window.event == SDL_WINDOWEVENT_RESTORED || from.window.event == SDL_WINDOWEVENT_MAXIMIZED) display->painter.unseen = false;
      if (from.window.event == SDL_WINDOWEVENT_EXPOSED || from.window.event == SDL_WINDOWEVENT_SHOWN ||
          from.window.event == SDL_WINDOWEVENT_RESTORED || from.window.event == SDL_WINDOWEVENT_MAXIMIZED)
        display->painter.resize(width, height);  // so that the window shows its picture again
      // Other window events get this far too, but only a gained or lost focus is reported; to.on
      // tells which.
      to.kind = InputEvent::focus;
      to.on = from.window.event == SDL_WINDOWEVENT_FOCUS_GAINED;
      if (to.on) SDL_DisableScreenSaver();  // only while the game is in front
      if (from.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return to.on;
      SDL_EnableScreenSaver();
      fingers.clear();  // the system won't report when they are lifted
      return true;
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_DIDENTERFOREGROUND:
      to.kind = InputEvent::pause;
      to.on = from.type == SDL_APP_WILLENTERBACKGROUND;
      fingers.clear();
      return true;
    case SDL_QUIT: to.kind = InputEvent::quit; return true;
    default: return false;
  }
}

static bool windowless() { return !display || display->painter.target == Painter::Target::none; }

static std::atomic<bool> leaving = false, endedByGame = false;
// endedByGame is set first, so whoever sees leaving also sees endedByGame. The next nextInput()
// uses up leaving, while endedByGame stays.
void quitGame() { leaving = endedByGame = true; }
bool isEndedByGame() { return endedByGame; }

// True once after the machine has slept. A laptop that is opened sends no event; a phone does when the player comes back to the game.
static double asleepBefore = timeAsleep();
static bool hasWoken() {
  if (!hasSlept(asleepBefore)) return false;
  asleepBefore = timeAsleep();
  return true;
}

bool nextInput(InputEvent& event) {
  // A default event has the kind quit, so clearing it is enough.
  if (leaving.exchange(false)) {
    event = {};
    return true;
  }
  // on stays false, as when the player comes back to the game.
  if (hasWoken()) {
    event = {};
    event.kind = InputEvent::pause;
    return true;
  }
  if (windowless()) return false;
  // The event is cleared for each try, because translate() may have filled some fields before it
  // returns false.
  for (SDL_Event from; SDL_PollEvent(&from);)
    if (event = {}; translate(from, event)) return true;
  return false;
}

void useWindowIcon(Bitmap picture) {
  if (windowless() || !picture) return;
  // The surface only borrows the pixels, so the picture has to live until the surface is freed.
  // SDL keeps its own copy of the icon, and freeing null does nothing.
  SDL_Surface* const icon =
      SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.w, picture.h, 32, picture.w * 4, SDL_PIXELFORMAT_RGBA32);
  if (icon) SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), icon);
  SDL_FreeSurface(icon);
}

void startTyping(Rect field) {
  if (windowless()) return;
  const Rect pixels = display->painter.toPixels(field);
  const SDL_Rect place{int(pixels.x), int(pixels.y), int(pixels.w), int(pixels.h)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}
void stopTyping() {
  if (!windowless()) SDL_StopTextInput();
}
