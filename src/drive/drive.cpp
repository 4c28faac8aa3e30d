#include "drive/drive.h"

#include <algorithm>
#include <chrono>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "engine/core/log.h"
#include "engine/interface/list.h"
#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "framework/port.h"
#include "net/SocketServer.h"
#include "ui/views/UIController.h"
#include "ui/views/shell.h"

using Clock_ = std::chrono::steady_clock;

[[noreturn]] static void fail(const std::string& why) { throw std::runtime_error(why); }

// --- what a path names

static std::string plainName(std::string name) {
  while (name.ends_with("(Clone)")) name.resize(name.size() - 7);
  return name;
}

static Ref<SceneObject> named(const SceneObject& in, std::string_view name, bool shownOnly) {
  for (SceneObject* child : in.children())
    if (plainName(child->name) == name && (!shownOnly || child->active())) return child;
  for (SceneObject* child : in.children())
    if (Ref<SceneObject> found = named(*child, name, shownOnly)) return found;
  return nullptr;
}

static bool isNumber(const std::string& word) { return !word.empty() && std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; }); }

// A field of one of its components, an item of a list, or whatever bears the name below it.
static Drive::Place next(const Drive::Place& from, const std::string& step) {
  if (isNumber(step))
    if (const Ref<ListView> list = from.object->get<ListView>()) return {list->shownCell(as<int>(Json(step))), nullptr};
  for (const Ref<Component>& component : from.object->all()) {
    const Type* type = Type::of(*component);
    const Member* member = type ? type->member(step) : nullptr;
    if (!member || !member->kind || !member->kind->ref) continue;
    Object* found = static_cast<const AnyRef*>(member->in(type->from(component.get())))->object();
    if (auto* object = dynamic_cast<SceneObject*>(found)) return {object, nullptr};
    if (auto* part = dynamic_cast<Component*>(found)) return {&part->object(), part};
  }
  if (const Ref<SceneObject> child = from.object->child(step)) return {child, nullptr};
  if (const auto at = size_t(as<int>(Json(step))); isNumber(step) && at < from.object->children().size()) return {from.object->children()[at], nullptr};
  if (const Ref<SceneObject> shown = named(*from.object, step, true)) return {shown, nullptr};
  return {named(*from.object, step, false), nullptr};
}

Drive::Place Drive::find(const std::string& path) {
  const std::vector<std::string> steps = split(path, '/');
  if (steps.empty()) return {};
  Place at;
  for (const bool shownOnly : {true, false})
    for (SceneObject* root : loop.roots()) {
      if (at.object) break;
      if (plainName(root->name) == steps[0] && (!shownOnly || root->active())) at.object = root;
      else at.object = named(*root, steps[0], shownOnly);
    }
  for (size_t i = 1; i < steps.size() && at.object; ++i) at = next(at, steps[i]);
  return at;
}

static Drive::Place there(const std::string& path) {
  const Drive::Place place = Drive::find(path);
  return place.object ? place : (fail(path + " isn't there"), place);
}

// --- what can be seen

static std::string withoutMarkup(const std::string& text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    const size_t end = text[i] == '<' ? text.find('>', i) : std::string::npos;
    if (end == std::string::npos) out += text[i];
    else out += text.substr(i, end - i) == "<br" ? " " : "", i = end;
  }
  return out;
}

static void gatherText(const SceneObject& object, std::vector<std::string>& to) {
  if (!object.activeSelf() || (object.box && !object.box->shown())) return;
  for (const Ref<Component>& component : object.all()) {
    const Type* type = Type::of(*component);
    if (!type || !component->enabled()) continue;
    for (const char* name : {"text", "name", "amount", "count", "time"})
      if (const Member* member = type->member(name); member && member->kind && object.box && component.get() == object.box)
        if (const std::string words = member->kind->write(*member->kind, member->in(type->from(component.get()))).text(); !words.empty()) to.push_back(withoutMarkup(words));
  }
  for (const SceneObject* child : object.children()) gatherText(*child, to);
}

static void describe(std::string& out, const SceneObject& object, int depth, bool fields) {
  out += std::string(size_t(depth) * 2, ' ') + object.name + (object.activeSelf() ? "" : " (hidden)");
  for (const Ref<Component>& component : object.all()) {
    const Type* type = Type::of(*component);
    out += " " + (type ? std::string(type->name.substr(type->name.rfind('.') + 1)) : "?");
    if (!type) continue;
    std::vector<std::string> said;
    for (const Member& member : type->members()) {
      if (!member.kind || member.kind->ref || member.kind->bind) continue;
      const Json value = member.kind->write(*member.kind, member.in(type->from(component.get())));
      const bool telling = member.name == "text" || member.name == "picture" || member.name == "value" || fields;
      if (telling && value.plain() && value.text() != "" && !(value == 0) && value.text() != "false") said.push_back(std::string(member.name) + ": " + value.dump());
    }
    if (!said.empty()) out += "{" + join(said, ", ") + "}";
  }
  out += "\n";
  if (depth < 12) for (const SceneObject* child : object.children()) describe(out, *child, depth + 1, false);
}

// --- what a finger does

static Vec2 pressable(const std::string& path) {
  const Ref<SceneObject> object = there(path).object;
  const Ref<Box> box = object->box;
  if (!box) fail(path + " is nothing on the screen");
  screen.layout();
  if (!box->reallyShown()) fail(path + " is hidden");
  const Vec2 middle = seenAt(*box).middle();
  if (!Rect{0, 0, display->painter.screen.x, 720}.has(middle)) fail(path + " is out of sight");
  const std::vector<Ref<Box>> under = screen.hits(middle);
  const bool reached = std::ranges::any_of(under, [&](const Ref<Box>& each) { return each->object().below(*object) || object->below(each->object()); });
  if (!reached || under.empty()) fail(path + (under.empty() ? " can't be touched" : " is covered by " + under[0]->object().path()));
  return middle;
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

// --- frames

void Drive::frame() {
  constexpr double step = 1. / 60;
  const auto begin = Clock_::now();
  left |= !options.frame(step);
  if (left) fail("the game has ended");
  // The server and the loaders live on real time, also when frames don't. What the server owes would be given up too soon.
  const bool hurries = options.fast && !SocketServer::isWaiting();
  const auto rest = std::chrono::duration<double>(hurries ? .002 : step) - (Clock_::now() - begin);
  if (rest.count() > 0) std::this_thread::sleep_for(rest);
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

static std::string callNamed(const std::string& target, const std::string& rest) {
  const size_t dot = target.rfind('.');
  if (dot == std::string::npos) fail("call TYPE.OPERATION");
  std::vector<Any> arguments;
  if (!rest.empty())
    for (const Json& argument : Json::parse("[" + rest + "]").items()) arguments.emplace_back(argument);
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

std::string Drive::answer(const std::string& command) {
  std::string rest(trimmed(command));
  const std::string verb = word(rest);
  if (verb == "wait") {
    const std::string view = word(rest);
    return wait(view, as<double>(Json(rest), 20));
  }
  if (verb == "open" || verb == "close") {
    const std::string view = word(rest);
    if (verb == "close") CloseUI(view);
    else if (!OpenUI(view, {.data = rest.empty() ? Any() : Any(Json::parse(rest))})) fail(view + " was refused");
    frame();
    return "ok";
  }
  if (verb == "click") return click(rest);
  if (verb == "type") {
    const std::string path = word(rest);
    click(path);
    const Ref<InputField> field = there(path).object->getBelow<InputField>();
    if (!field) fail(path + " takes no text");
    field->set("");
    screen.setFocus(field);
    screen.typed(rest);
    frame();
    return "ok";
  }
  if (verb == "drag") {
    const std::string path = word(rest), x = word(rest);
    return drag(path, as<float>(Json(x)), as<float>(Json(rest)));
  }
  if (verb == "text") {
    std::vector<std::string> all;
    gatherText(*there(rest).object, all);
    return join(all, " ");
  }
  if (verb == "tree") {
    std::string out;
    if (rest.empty()) for (const SceneObject* root : loop.roots()) describe(out, *root, 0, false);
    else describe(out, *there(rest).object, 0, true);
    return out.substr(0, out.size() - 1);
  }
  if (verb == "call") {
    const std::string target = word(rest);
    return callNamed(target, rest);
  }
  if (verb == "get") return getNamed(rest);
  if (verb == "expect") {
    const size_t equals = rest.find(" = ");
    if (equals == std::string::npos) fail("expect TEXT = COMMAND");
    const std::string wanted = rest.substr(0, equals), got = answer(rest.substr(equals + 3));
    return got == wanted ? "ok" : (fail("expected " + wanted + ", but it is " + got), "");
  }
  if (verb == "server") return options.server ? options.server(rest) : (fail("this server takes no commands"), "");
  if (verb == "step") {
    for (const double end = loop.time + as<double>(Json(rest)); loop.time < end;) frame();
    return "ok";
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
  if (verb == "quit") return left = true, "ok";
  fail("unknown command " + verb);
}

int Drive::run(std::istream& commands, std::ostream& answers) {
  int number = 0;
  display->painter.unseen = options.fast;  // but for the shots
  for (std::string line; !left && std::getline(commands, line);) {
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
