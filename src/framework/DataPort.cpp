/*
 * Registers, creates, replaces and ends the ports. PortLine objects enter themselves in a list,
 * which is put in order once; creation, reset and end then walk that order. The current port of
 * each kind hangs on its Type, where New and endPort change it. After a logout, Reset also runs
 * the AtReentry functions before and after it replaces ports.
 */
#include "framework/DataPort.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/PortLine.h"

// --- registration

static std::vector<const PortLine*>& lines() {
  // Local to the function, so that it exists when the first PortLine is constructed, whatever the
  // order in which files are initialized.
  static std::vector<const PortLine*> all;
  return all;
}
PortLine::PortLine(std::string_view name, const Type* const& type, std::initializer_list<ReplyKey> keys)
    : name(name), type(type), keys(keys) {
  lines().push_back(this);
}

// Sorted by name, so that the order is the same in every build. A port that needs another comes after it.
const std::vector<const PortLine*>& PortLine::all() {
  // Sorted at the first call, so lines that register later would be missing.
  static const std::vector<const PortLine*> ordered = [] {
    std::vector<const PortLine*> named = lines(), made;
    std::ranges::sort(named, {}, &PortLine::name);
    // Puts the needed port in first, then the line itself. If A needs C, then A, B, C becomes C,
    // A, B, and C is skipped when its own turn comes. Lines must not need each other in a circle,
    // because a line enters the list only after the one it needs.
    const auto put = [&](const auto& put, const PortLine* line) -> void {
      if (std::ranges::count(made, line)) return;
      if (const auto other = std::ranges::find(named, line->other, &PortLine::name); other != named.end()) put(put, *other);
      made.push_back(line);
    };
    for (const PortLine* line : named) put(put, line);
    return made;
  }();
  return ordered;
}

// Follows a path such as "a.b.c": each part before the last must be a field that refers to a
// described type, and the last may be a field or an operation. An empty result means that the path
// is right. A negative number of arguments accepts any.
std::string misnamed(const Type& type, std::string_view path, int arguments) {
  const Type* at = &type;
  for (size_t point; (point = path.find('.')) != std::string_view::npos; path.remove_prefix(point + 1)) {
    const Member* field = at->member(path.substr(0, point));
    if (!field || !field->kind || !field->kind->ref || !*field->kind->target)
      return format("{0} has no port or record called {1}", at->name, path.substr(0, point));
    at = *field->kind->target;
  }
  const Member* field = at->member(path);
  if (field && field->kind) return "";
  const Member* operation = at->operation(path, arguments);
  if (!operation) return format("{0} has no {1}", at->name, path);
  return arguments < 0 || operation->arguments == arguments ? "" : format("{0} takes {1} arguments", path, operation->arguments);
}

// --- current ports

Port* PortLine::present() const {
  const Type* type = Type::find(name);
  return type && life != elsewhere ? static_cast<Port*>(type->port) : nullptr;
}

static void endPort(std::string_view name) {
  if (const Type* type = Type::find(name))
    if (Object* port = std::exchange(type->port, nullptr)) loop.end(static_cast<Owned*>(port));
}

Ref<Port> DataPort::New(std::string_view name) {
  const Type* type = Type::find(name);
  if (!type || !type->make) return nullptr;
  // The old port ends before the new one is made, so a failure below leaves no port at all.
  endPort(name);
  Ref<Port> made;
  guarded("port", [&] { made = dynamic_cast<Port*>(type->make()); });
  if (!made) {
    logError(std::string(name) + " is no port, or can't be made");
    return nullptr;
  }
  type->port = made.get();
  return made;
}

void DataPort::CreatPort_DataPort() {
  // Relies on the order of the life values: ports from awaited onwards aren't created here.
  for (const PortLine* line : PortLine::all())
    if (line->life < PortLine::awaited && !line->present()) New(line->name);
}

void DataPort::End() {
  for (const PortLine* line : PortLine::all())
    if (line->life != PortLine::elsewhere) endPort(line->name);
}

// --- after a logout

static const AtReentry* atReentry = nullptr;
// Links itself in front, so the entry constructed last runs first. Entries in different files
// shouldn't rely on each other's order.
AtReentry::AtReentry(void (*run)(), When when) : run(run), when(when), next(std::exchange(atReentry, this)) {}

static void runAtReentry(AtReentry::When when) {
  for (const AtReentry* entry = atReentry; entry; entry = entry->next)
    if (entry->when == when) guarded("re-entry", entry->run);
}

// Ports that stay are emptied first, while the ports to be replaced still exist for them and for
// the functions that run before.
void DataPort::Reset() {
  for (const PortLine* line : PortLine::all())
    if (auto* port = line->life == PortLine::stays ? dynamic_cast<ClassDataBind*>(line->present()) : nullptr)
      guarded("port", [&] { port->Reset(); });
  runAtReentry(AtReentry::before);
  isFirstLogin = false;
  isFirstLoginImpulse = true;
  for (const PortLine* line : PortLine::all())
    if (Port* port = line->isReleased ? line->present() : nullptr)
      guarded("port", [&] { port->Destroy(); });  // first, because Destroy may need records of any port
  for (const PortLine* line : PortLine::all())
    if (line->life == PortLine::replaced) New(line->name);
    else if (line->life == PortLine::awaited) endPort(line->name);
  runAtReentry(AtReentry::after);
}
