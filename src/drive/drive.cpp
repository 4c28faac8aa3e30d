#include "drive/drive.h"

#include <algorithm>
#include <chrono>
#include <iostream>
#include <map>
#include <thread>

#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "framework/port.h"
#include "net/SocketServer.h"
#include "ui/views/UIController.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

using Clock_ = std::chrono::steady_clock;

[[noreturn]] static void fail(const std::string& why) { throw std::runtime_error(why); }

// --- what a finger does

static Vec2 pressable(const std::string& path) {
  const Ref<SceneObject> object = Drive::there(path).object;
  const Ref<Box> box = object->box;
  if (!box) fail(path + " is nothing on the screen");
  screen.layout();
  if (!box->reallyShown()) fail(path + " is hidden");
  const Rect all = seenAt(*box);
  Ref<Box> over;
  bool seen = false;
  for (const float y : {.5f, .1f, .9f})  // in the middle, else wherever it can be reached
    for (const float x : {.5f, .1f, .9f}) {
      const Vec2 at{all.x + all.w * x, all.y + all.h * y};
      if (!Rect{0, 0, display->painter.screen.x, 720}.has(at)) continue;
      const Ref<Box> top = screen.hit(at);
      if (top && (top->object().below(*object) || object->below(top->object()))) return at;
      if (!std::exchange(seen, true)) over = top;
    }
  if (over) fail("a tap on " + path + " reaches " + over->object().path());
  fail(path + (seen ? " can't be touched" : " is out of sight"));
}

std::string Drive::click(const std::string& path) {
  const Vec2 at = pressable(path);
  screen.down(at);
  frame();
  screen.up(at);
  frame();
  return "ok";
}

std::string Drive::drag(const std::string& path, float x, float y) {
  const Vec2 from = pressable(path);
  screen.down(from);
  for (int i = 1; i <= 8; ++i) {
    frame();
    screen.move(from + Vec2{x, y} * (float(i) / 8));
  }
  frame();
  screen.up(from + Vec2{x, y});
  frame();
  return "ok";
}

std::string Drive::type(const std::string& path, const std::string& words) {
  const Ref<InputField> field = there(path).object->getBelow<InputField>();
  if (!field) fail(path + " takes no text");
  click(path);
  field->set("");
  screen.setFocus(field);
  screen.typed(words);
  frame();
  return "ok";
}

// --- views

std::string Drive::open(const std::string& view, const std::string& data) {
  const std::string name = fileOfView(view.substr(0, view.find('/')));
  if (!isView(name) && !Type::find(name) && name != "ToMain") fail("there is no view " + name);
  if (!OpenUI(view, {.data = data.empty() ? Any() : Any(Json::parse(data))})) fail(view + " was refused");
  frame();
  return "ok";
}

// --- frames

void Drive::frame() {
  if (!goOn()) fail("the game has ended");
}

bool Drive::goOn() {
  constexpr double step = 1. / 60;
  const auto begin = Clock_::now();
  left |= !options.frame(step);
  // The server and the loaders live on real time, also when frames don't. What the server owes would be given up too soon.
  const bool hurries = (options.fast || steps) && !SocketServer::isWaiting();
  const auto rest = std::chrono::duration<double>(hurries ? .002 : step) - (Clock_::now() - begin);
  if (!left && rest.count() > 0) std::this_thread::sleep_for(rest);
  return !left;
}

std::string Drive::wait(const std::string& view, double seconds) {
  const double end = loop.realTime + seconds;
  for (; loop.realTime < end; frame()) {
    const Place place = find(view);
    const Ref<Box> box = place.object ? Ref<Box>(place.object->box) : nullptr;
    const bool still = loop.realTime - screen.lastChange > .1 && !UIViewNoTouch::isOn();
    if (place.object && place.object->active() && (!box || (box->reallyShown() && still))) return "ok";
  }
  fail(view + " didn't open in " + text(seconds) + " seconds");
}

// --- calls by name

static Ref<Object> objectOf(const std::string& name) {
  const Type* type = Type::find(name);
  if (!type) fail("there is no " + name);
  if (type->port) return type->port;
  for (const Ref<Component>& component : loop.findAll<Component>(true))
    if (component && type->from(component.get())) return component;
  fail("no " + name + " stands in the scene");
}

static std::string shown(const Json& value) { return value.isNull() ? "ok" : value.plain() ? value.text() : value.dump(); }

// Documents side by side: 3 "a word" [1, 2]
static Json sideBySide(const std::string& text) {
  std::string list = "[";
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '"' && (!quoted || text[i - 1] != '\\')) quoted = !quoted;
    if (!quoted) depth += (c == '[' || c == '{') - (c == ']' || c == '}');
    if (c != ' ' || quoted || depth) list += c;
    else if (list.back() != ',') list += ',';
  }
  return Json::parse(list + "]");
}

static std::string callNamed(const std::string& target, const std::string& rest) {
  const size_t dot = target.rfind('.');
  if (dot == std::string::npos) fail("call TYPE.OPERATION [JSON…]");
  std::vector<Any> arguments;
  for (const Json& argument : sideBySide(rest).items()) arguments.emplace_back(argument);
  return shown(call(*objectOf(target.substr(0, dot)), target.substr(dot + 1), arguments));
}

static std::string getNamed(const std::string& target) {
  const size_t dot = target.rfind('.');
  if (dot == std::string::npos) fail("get TYPE.MEMBER");
  const Ref<Object> object = objectOf(target.substr(0, dot));
  const Type* type = Type::of(*object);
  const Member* member = type->member(target.substr(dot + 1));
  if (!member || !member->kind) fail(std::string(type->name) + " has no " + target.substr(dot + 1));
  return shown(member->kind->write(*member->kind, member->in(type->from(object.get()))));
}

// --- commands

static std::string word(std::string& line) {
  const size_t end = line.find(' ');
  const std::string first = line.substr(0, end);
  line = end == std::string::npos ? "" : std::string(trimmed(std::string_view(line).substr(end)));
  return first;
}

static double number(const std::string& word) {
  double value = 0;
  if (!read(Json(word), value)) fail("\"" + word + "\" is no number");
  return value;
}

static const std::map<std::string_view, std::string_view> usages{{"wait", "VIEW [SECONDS]"},
                                                                 {"open", "VIEW [JSON]"},
                                                                 {"close", "VIEW"},
                                                                 {"click", "PATH"},
                                                                 {"type", "PATH TEXT"},
                                                                 {"drag", "PATH DX DY"},
                                                                 {"text", "PATH"},
                                                                 {"tree", ""},
                                                                 {"call", "TYPE.OPERATION [JSON…]"},
                                                                 {"get", "TYPE.MEMBER"},
                                                                 {"expect", "TEXT = COMMAND…"},
                                                                 {"server", "COMMAND…"},
                                                                 {"step", "SECONDS"},
                                                                 {"shot", "FILE.png"},
                                                                 {"back", ""},
                                                                 {"quit", ""}};

std::string Drive::answer(const std::string& command) {
  std::string rest(trimmed(command));
  const std::string verb = word(rest);
  const auto known = usages.find(verb);
  if (known == usages.end()) fail("unknown command " + verb);
  if (rest.empty() && !known->second.empty()) fail(verb + " " + std::string(known->second));
  if (verb == "wait") {
    const std::string view = word(rest);
    return wait(view, rest.empty() ? 20 : number(rest));
  }
  if (verb == "open") return open(word(rest), rest);
  if (verb == "close") {
    there(rest);
    CloseUI(rest);
    return frame(), "ok";
  }
  if (verb == "click") return click(rest);
  if (verb == "type") {
    const std::string path = word(rest);
    return type(path, rest);
  }
  if (verb == "drag") {
    const std::string path = word(rest), x = word(rest);
    return drag(path, float(number(x)), float(number(rest)));
  }
  if (verb == "text") return textOf(rest);
  if (verb == "tree") return tree(rest);
  if (verb == "call") {
    const std::string target = word(rest);
    return callNamed(target, rest);
  }
  if (verb == "get") return getNamed(rest);
  if (verb == "expect") {
    const std::string all = " " + rest;  // nothing may be what is expected
    const size_t equals = all.find(" = ");
    if (equals == std::string::npos) fail("expect TEXT = COMMAND…");
    const std::string wanted(trimmed(all.substr(0, equals))), got = answer(all.substr(equals + 3));
    if (got != wanted) fail("expected " + wanted + ", but it is " + got);
    return "ok";
  }
  if (verb == "server") {
    if (!options.server) fail("this server takes no commands");
    return options.server(rest);
  }
  if (verb == "step") {
    const double end = loop.time + number(rest);
    for (steps = options.unseen; loop.time < end;) frame();
    return steps = false, "ok";
  }
  if (verb == "shot") {
    display->painter.unseen = false;
    frame();
    display->pictures.finish();
    frame();
    display->painter.unseen = options.fast;
    writeFile(rest, encodePng(display->painter.shot()));
    return rest;
  }
  if (verb == "back") return backKey(), "ok";
  return left = true, "ok";  // quit
}

int Drive::run(std::istream& commands, std::ostream& answers) {
  int number = 0;
  display->painter.unseen = options.fast;  // but for the shots
  for (std::string line; !left;) {
    while (options.idle && options.idle() && goOn()) {}
    if (left || !std::getline(commands, line)) break;
    ++number;
    if (trimmed(line).empty() || trimmed(line)[0] == '#') continue;
    try {
      answers << answer(line) << std::endl;
    } catch (const std::exception& error) {
      answers << "line " << number << ": " << error.what() << std::endl;
      return 1;
    }
  }
  return 0;
}
