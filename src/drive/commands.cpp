// The basic commands: taps and keys, views, reading the screen, and calls by name.
#include <algorithm>

#include "assets/LoadProgressUI.h"
#include "drive/looking.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/draw/showing.h"
#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"
#include "engine/sequence/sequencer.h"
#include "framework/port.h"
#include "net/SocketServer.h"
#include "net/api.h"
#include "services/GameVO.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

// Since this never returns, functions may end with it instead of a return value.
[[noreturn]] static void fail(const std::string& why) { throw std::runtime_error(why); }

// --- touches and keys

static Vec2 pressable(const std::string& path) {
  // Finds a point where a touch reaches the object, or fails with the reason why there is none.
  const Ref<Box> box = Drive::there(path).object->box;
  if (!box) fail(path + " is nothing on the screen");
  // Boxes may have changed since the last frame, so places are worked out anew before any is read.
  screen.layout();
  if (!box->reallyShown()) fail(path + " is hidden");
  if (const std::optional<Vec2> at = Drive::touchPoint(*box)) return *at;
  // From here on the tap has failed, and the rest only finds the most telling reason: out of
  // sight, then covered by something else, then unknown.
  const Rect all = seenAt(*box);
  const Vec2 middle{all.x + all.w / 2, all.y + all.h / 2};
  if (!Rect{0, 0, display->painter.screen.x, display->painter.screen.y}.has(middle)) fail(path + " is out of sight");
  if (const Ref<Box> over = screen.hit(middle)) fail("a tap on " + path + " reaches " + over->object().path());
  fail(path + " can't be touched");
}

// True if something covers this while a reply is due or a loading screen is shown.
static bool isBehindSpinner(const std::string& path) {
  const bool covers = SocketServer::isWaiting() || LoadProgressUI::isShown();
  // The object is looked up only while something could cover it. A path that isn't there gives
  // false, so the caller doesn't wait and pressable reports it.
  const Ref<SceneObject> object = covers ? Drive::find(path).object : nullptr;
  return object && object->box && !Drive::touchPoint(*object->box);
}

// Touches are blocked for a moment when any view opens, even a short notice, when one closes, and while a reply is due.
static void awaitTouches(Drive& drive) {
  // Gives up after a second without failing, and the caller then goes on as it is.
  drive.until([] { return !UIViewNoTouch::isOn(); }, 1);
}

static Vec2 clickOn(Drive& drive, const std::string& path) {
  // A spinner goes away by itself, so it is waited for, up to ten seconds. Anything else in the
  // way makes pressable fail at once.
  drive.until([&] { return !isBehindSpinner(path); }, 10);
  awaitTouches(drive);
  // Looked up only after both waits, because the object may have moved or gone meanwhile.
  const Vec2 at = pressable(path);
  drive.rememberPage();
  drive.tap(at);
  return at;
}

static std::string click(Drive& drive, DriveWords& words) {
  clickOn(drive, words.rest);
  return "ok";
}

static std::string tapPoint(Drive& drive, DriveWords& words) {
  // Any point is accepted, without a wait and without a check of what lies there. X is read before
  // Y because declarators are evaluated in order.
  const float x = float(words.number()), y = float(words.number());
  drive.tap({x, y}, false);
  return "ok";
}

static std::string tapTwice(Drive& drive, DriveWords& words) {
  const Vec2 at = clickOn(drive, words.rest);
  drive.step(.35);
  // Uses the point of the first tap again, even if that tap has opened something above it.
  drive.tap(at, false);
  return "ok";
}

static std::string hold(Drive& drive, DriveWords& words) {
  const Vec2 at = pressable(words.word());
  Drive::press(at);
  drive.step(words.number(1));
  // The tip is read while the finger is still down. If none is open, the answer is "ok".
  const std::string told = Drive::find("TipBrief").object ? Drive::textOf("TipBrief") : "ok";
  screen.up(at);
  drive.frame();
  return told;
}

static std::string dragBy(Drive& drive, Vec2 from, Vec2 by) {
  Drive::press(from);
  // Moves in eight equal steps with a frame before each, so the game sees a path and not a jump. A
  // drag by 80 moves 10 per frame.
  for (int i = 1; i <= 8; ++i) {
    drive.frame();
    screen.move(from + by * (float(i) / 8));
  }
  // Lets the game handle the last move before the finger goes up.
  drive.frame();
  screen.up(from + by);
  drive.frame();
  return "ok";
}

static std::string drag(Drive& drive, DriveWords& words) {
  const Vec2 from = pressable(words.word());
  // X and Y are a distance from the start, not a target.
  const float x = float(words.number()), y = float(words.number());
  return dragBy(drive, from, {x, y});
}

static std::string dragOnto(Drive& drive, DriveWords& words) {
  const Vec2 from = pressable(words.word());
  const Ref<Box> onto = Drive::there(words.rest).object->box;
  if (!onto) fail(words.rest + " is nothing on the screen");
  const Rect to = seenAt(*onto);
  // dragBy wants a distance, so the start is taken off the target's middle: from 100, 50 to 300,
  // 80 is a drag by 200, 30. The target isn't checked for being covered.
  return dragBy(drive, from, Vec2{to.x + to.w / 2, to.y + to.h / 2} - from);
}

static std::string typeInto(Drive& drive, DriveWords& words) {
  const std::string path = words.word();
  const Ref<InputField> field = Drive::there(path).object->getBelow<InputField>();
  if (!field) fail(path + " takes no text");
  // Taps first, so a field that is hidden or covered fails as it would for a player.
  drive.tap(pressable(path));
  // TEXT replaces the old content instead of being added to it.
  field->set("");
  screen.setFocus(field);
  screen.typed(words.rest);
  drive.frame();
  return "ok";
}

// --- views

// Returns a record if the JSON has a type: {"$type": "GetAwardEffVo", …}
static Any dataForView(const std::string& written) {
  const Json data = written.empty() ? Json() : Json::parse(written);
  // Without a type, the JSON itself is handed to the view.
  if (!data.has("$type")) return data;
  const Type* type = Type::find(data["$type"].text());
  // Only types that can be made on their own will do.
  if (!type || !type->make || type->owned) fail("there is no record " + data["$type"].text());
  const Ref<Object> record = makeRecord(*type);
  readAll(*type, type->from(record.get()), data);
  return record;
}

static std::string openView(Drive& drive, DriveWords& words) {
  // A view may be given with a part, as in Main/Main. Only the piece before the slash names it.
  const std::string view = words.word(), name = fileOfView(view.substr(0, view.find('/')));
  // Checked first, so that a misspelt name isn't reported as a refusal by the game.
  if (!isView(name) && !Type::find(name) && name != "ToMain") fail("there is no view " + name);
  if (!OpenUI(view, {.data = dataForView(words.rest)})) fail(view + " was refused");
  drive.frame();
  return "ok";
}

static std::string closeView(Drive& drive, DriveWords& words) {
  Drive::there(words.rest);
  drive.rememberPage();
  screen.lastAct = loop.realTime;  // counts as a touch by the player
  CloseUI(words.rest);
  drive.frame();
  return "ok";
}

static bool isThere(const std::string& path) {
  const Ref<SceneObject> object = Drive::find(path).object;
  // An object without a box has nothing to show, so being active is enough.
  return object && object->active() && (!object->box || object->box->reallyShown());
}

// Screens that always move, such as a battle's, count as still after a second.
static std::string waitFor(Drive& drive, DriveWords& words) {
  const std::string path = words.word();
  const double seconds = words.number(20);
  // The moment since which nothing has stood in the way. It is set anew whenever the view is
  // missing, touches are blocked or a view is moving.
  double since = loop.realTime;
  const auto takesTaps = [&] {
    const Ref<UIViewManager> views = UIViewManager::safeInstance();
    if (!isThere(path) || UIViewNoTouch::isOn() || (views && !views->movingViews.empty())) {
      since = loop.realTime;
      return false;
    }
    // Ready after a tenth of a second without a change on the screen, or after a full second
    // without an obstacle if the screen never rests.
    return loop.realTime - screen.lastChange > .1 || loop.realTime - since > 1;
  };
  if (!drive.until(takesTaps, seconds)) fail(path + " didn't open in " + text(seconds) + " seconds");
  return "ok";
}

static std::string waitUntilGone(Drive& drive, DriveWords& words) {
  const std::string path = words.word();
  const double seconds = words.number(20);
  // Also waits for touches to be free again, so that the next command can tap.
  if (!drive.until([&] { return !isThere(path) && !UIViewNoTouch::isOn(); }, seconds))
    fail(path + " is still there after " + text(seconds) + " seconds");
  return "ok";
}

Bitmap Drive::shoot(bool asSeen) {
  // A fast run leaves frames unpainted, so painting is switched on for the picture and set back
  // below.
  display->painter.unseen = false;
  isWholeAwaited = asSeen;
  frame();
  // Completes the pictures that the first frame asked for, so that the second frame can draw them.
  // With asSeen this is skipped, and the shot shows what a player would see at that moment.
  if (!asSeen) display->pictures.finish();
  frame();
  isWholeAwaited = true;
  display->painter.unseen = options.fast;
  return display->painter.shot();
}

// Popups that are part of another view count as shown once a picture is taken of them.
static void noteOpenParts(Drive& drive) {
  for (const SceneObject* root : loop.roots())
    for (const Ref<Component>& part : root->allBelow<Component>(false))
      if (const Type* type = Type::of(*part)) drive.seen.emplace(type->name.substr(type->name.rfind('.') + 1));
}

static std::string shot(Drive& drive, DriveWords& words) {
  const std::string file = words.word();
  // The picture is taken inside readPicture, which returns the lines read from it.
  const Lines seen = readPicture([&] { writeFile(file, encodePng(drive.shoot())); });
  // The picture's name is the file's without folder and ending: "out/main.png" gives "main".
  // Without a folder this works too, since npos wraps around to 0 in both sums.
  if (words.rest != "unread") drive.photographed(file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1), seen);
  noteOpenParts(drive);
  for (const std::string& flaw : Drive::flaws()) logWarning(flaw);
  for (const std::string& flaw : misplaced()) logError(flaw);
  return file;
}

// --- calls by name

static Ref<Object> objectOf(const std::string& name) {
  const Type* type = Type::find(name);
  if (!type || !type->from) fail("there is no " + name);  // plain data has no object in the scene
  // A port is found by its type and needs no object in the scene.
  if (type->port) return type->port;
  for (const bool hiddenToo : {false, true})  // active ones before hidden templates
    for (const Ref<Component>& component : loop.findAll<Component>(hiddenToo))
      if (component && type->from(component.get())) return component;
  fail("no " + name + " stands in the scene");
}

// Texts come without quotes, so that "expect" can compare them as they are written. Lists and
// records come as JSON.
static std::string answerOf(const Json& value) { return value.isNull() ? "ok" : value.plain() ? value.text() : value.dump(); }

// Reads JSON values separated by spaces: 3 "a word" [1, 2]
static Json sideBySide(const std::string& text) {
  // Builds one JSON list by turning the spaces between values into commas. The example becomes
  // [3,"a word",[1, 2]], because spaces within quotes or brackets are kept.
  std::string list = "[";
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    // A quote after a backslash belongs to the text and doesn't end it. The look back is made only
    // within quotes, so i is at least 1 there.
    if (c == '"' && (!quoted || text[i - 1] != '\\')) quoted = !quoted;
    // Brackets within quotes don't count.
    if (!quoted) depth += (c == '[' || c == '{') - (c == ']' || c == '}');
    if (c != ' ' || quoted || depth) list += c;
    else if (list.back() != ',') list += ',';
  }
  return Json::parse(list + "]");
}

static std::string callNamed(Drive&, DriveWords& words) {
  const std::string target = words.word();
  // Splits at the last dot, so the type's name may contain dots itself.
  const size_t dot = target.rfind('.');
  if (dot == std::string::npos) fail("call TYPE.OPERATION [JSON…]");
  std::vector<Any> arguments;
  for (const Json& argument : sideBySide(words.rest).items()) arguments.emplace_back(argument);
  return answerOf(call(*objectOf(target.substr(0, dot)), target.substr(dot + 1), arguments));
}

static std::string getNamed(Drive&, DriveWords& words) {
  const std::string& target = words.rest;
  const size_t dot = target.rfind('.');
  if (dot == std::string::npos) fail("get TYPE.MEMBER");
  const Ref<Object> object = objectOf(target.substr(0, dot));
  // The object's real type, which may be more special than the one asked for. Its members count.
  const Type* type = Type::of(*object);
  const Member* member = type->member(target.substr(dot + 1));
  if (!member || !member->kind) fail(std::string(type->name) + " has no " + target.substr(dot + 1));
  return answerOf(member->kind->write(*member->kind, member->in(type->from(object.get()))));
}

// --- expectations

// Splits "TEXT = COMMAND…". TEXT may be empty.
static std::pair<std::string, std::string> claimIn(const DriveWords& words, const std::string& verb) {
  // The space in front lets an empty TEXT work: "= text PATH" then begins with the separator as
  // well.
  const std::string all = " " + words.rest;
  const size_t equals = all.find(" = ");
  if (equals == std::string::npos) fail(verb + " TEXT = COMMAND…");
  // Splits at the first " = ", so the command may contain another one but TEXT can't.
  return {std::string(trimmed(all.substr(0, equals))), all.substr(equals + 3)};
}

static std::string expect(Drive& drive, DriveWords& words) {
  const auto [wanted, command] = claimIn(words, "expect");
  if (const std::string got = drive.answer(command); got != wanted) fail("expected " + wanted + ", but it is " + got);
  return "ok";
}

static std::string expectSoon(Drive& drive, DriveWords& words) {
  const auto [wanted, command] = claimIn(words, "soon");
  // A timeout isn't reported here. The expect below runs the command once more and fails with the
  // text it got. claimIn leaves the words unread, so expect can split them again.
  drive.until([&, &wanted = wanted, &command = command] { return drive.answer(command) == wanted; }, 20);
  return expect(drive, words);
}

static std::string expectPiece(Drive& drive, DriveWords& words) {
  const auto [wanted, command] = claimIn(words, "within");
  // Looks for TEXT anywhere in the answer, so an empty TEXT fits every answer.
  if (const std::string got = drive.answer(command); got.find(wanted) == std::string::npos) fail("expected " + wanted + " within " + got);
  return "ok";
}

// --- the server

// The game learns of a lever's changes with the next reply, so this sends a request.
static std::string pullLever(Drive& drive, DriveWords& words) {
  if (!drive.options.server) fail("this server takes no commands");
  const std::string answer = drive.options.server(words.rest);
  // Outside the game, or after a lever that changes no records, there is nothing for the game to
  // learn.
  if (GameVO::isGaming && drive.options.changesRecords && drive.options.changesRecords(words.rest)) {
    // Static, because a reply may come after the wait below has given up and must still find the
    // variable. It also keeps its value between calls, hence the reset.
    static bool told;
    told = false;
    api("OnApp.onAppHold", Json::members({}), {forever(), [](const Json&) { told = true; }});
    drive.until([] { return told; }, 20);
  }
  return answer;
}

// Moves the game's and the server's clock on in long frames. The server's timers run immediately.
static std::string letPass(Drive& drive, DriveWords& words) {
  constexpr double longest = 4;  // the game gives up a download after ten seconds without data
  for (const double end = loop.realTime + words.number(); loop.realTime < end; drive.frame()) {
    while (isWebAwaited() && loop.realTime < end) drive.frame();
    // The last step is cut to what is left: 10 seconds pass in steps of about 4, 4 and 2.
    if (!drive.pass(std::min(longest, end - loop.realTime))) fail("the game has ended");
    if (drive.options.server) drive.options.server("time +0");
  }
  return "ok";
}

// Works as if the player had closed the laptop for so long: only the server's clock goes on, until the game asks it.
static std::string sleepOver(Drive& drive, DriveWords& words) {
  const double seconds = words.number();
  // The server's clock is set before the frame below, in which the game can first ask for it.
  if (drive.options.server) drive.options.server("time +" + text(seconds));
  pretendSleep(seconds);
  drive.frame();
  return "ok";
}

static std::string enterTown(Drive& drive, DriveWords&) {
  // Stays in force after the login, until "stories on".
  skipStories = true;
  // Each page is waited for before something on it is pressed. The start of the game and the way
  // into the town get 120 seconds because they load the most.
  for (const char* command :
       {"wait Account.Select 120", "click Account.Select/Guest", "wait Account.Servers", "click Account.Servers/tbView/0",
        "wait Account.Start", "click Account.Start/toggle_confirm", "click Account.Start/Enter", "wait Main/Main 120"})
    drive.answer(command);
  drive.step(1);
  // A town that never comes to rest doesn't make the login fail.
  drive.until([&] { return drive.isStill(); }, 20);
  return "ok";
}

// Each entry has the command's name, its arguments as shown to the user, and its function, which
// returns the answer or throws.
static const DriveCommand everyDrive[] = {
    {"click", "PATH", click},
    {"tap", "X Y", tapPoint},
    {"twice", "PATH", tapTwice},
    {"hold", "PATH [SECONDS]", hold},
    {"drag", "PATH DX DY", drag},
    {"drop", "PATH ONTO", dragOnto},
    {"type", "PATH TEXT", typeInto},
    {"key", "NAME",
     [](Drive& drive, DriveWords& words) -> std::string {
       constexpr std::string_view keys = "enter escape space tab backspace delete left right home end ctrl+c ctrl+x ctrl+v f2";
       // Compares whole names. The same list makes up the message, so a new key needs adding in
       // one place only.
       if (!std::ranges::count(split(keys, ' '), words.rest))
         fail("there is no key " + words.rest + ": use " + replaced(std::string(keys), " ", ", "));
       screen.key(words.rest);
       drive.frame();
       return "ok";
     }},
    {"back", "",
     [](Drive& drive, DriveWords&) -> std::string {
       // A reply may still open or close a view, and then the key would hit the wrong one.
       drive.until([] { return !SocketServer::isWaiting(); }, 20);
       awaitTouches(drive);
       drive.rememberPage();
       backKey();
       return "ok";
     }},
    {"open", "VIEW [JSON]", openView},
    {"close", "VIEW", closeView},
    {"wait", "PATH [SECONDS]", waitFor},
    {"gone", "PATH [SECONDS]", waitUntilGone},
    {"step", "SECONDS",
     [](Drive& drive, DriveWords& words) -> std::string {
       drive.step(words.number());
       return "ok";
     }},
    {"pass", "SECONDS", letPass},
    {"sleep", "SECONDS", sleepOver},
    {"shot", "FILE.png [unread]", shot},
    {"text", "PATH", [](Drive&, DriveWords& words) { return Drive::textOf(words.rest); }},
    {"shown", "PATH", [](Drive&, DriveWords& words) -> std::string { return isThere(words.rest) ? "true" : "false"; }},
    {"tree", "[PATH]", [](Drive&, DriveWords& words) { return Drive::tree(words.rest); }},
    {"call", "TYPE.OPERATION [JSON…]", callNamed},
    {"get", "TYPE.MEMBER", getNamed},
    {"expect", "TEXT = COMMAND…", expect},
    {"soon", "TEXT = COMMAND…", expectSoon},
    {"within", "TEXT = COMMAND…", expectPiece},
    {"allow", "TEXT",
     [](Drive& drive, DriveWords& words) -> std::string {
       drive.allowed.push_back(words.rest);
       return "ok";
     }},
    {"unread", "",
     [](Drive& drive, DriveWords&) -> std::string {
       drive.options.kept.clear();
       return "ok";
     }},
    {"server", "LEVER", pullLever},
    {"login", "", enterTown},
    {"sequence", "TEXT",
     [](Drive&, DriveWords& words) -> std::string {
       Sequencer::Play(words.rest);
       return "ok";
     }},
    {"stories", "on|off",
     [](Drive&, DriveWords& words) -> std::string {
       // Any word other than "on" switches the stories off.
       skipStories = words.word() != "on";
       return "ok";
     }},
    {"quit", "", [](Drive& drive, DriveWords&) -> std::string {
       // Only sets a mark, so this command still gets its answer.
       drive.left = true;
       return "ok";
     }}};
