#include "world/realm.h"

namespace world {

void Realm::read(const std::string& content) {
  chronicle.read(content);
  rules.read(content + "/world/rules");
  records = readRecordKinds(readMerged(content + "/world/records"));
  given = {{"constants", readMerged(content + "/world/constants")}, {"zoneAddress", ""}, {"zonePort", 0}, {"web", ""}, {"start", Json()}};
}

// In place, as others hold the same document.
static void restore(Json document, const Json& before) {
  for (const auto& [key, value] : std::vector(document.members())) document.remove(key);
  for (const auto& [key, value] : before.members()) document.set(key, value);
}

void Realm::transact(const Json& account, const std::function<void()>& change) {
  const Json sharedBefore = shared.copy(), accountBefore = account.copy();
  const size_t pushed = pushes.size();
  untouched.clear();
  try {
    change();
  } catch (...) {
    for (const auto& [uid, before] : untouched)
      if (before.isNull()) players.erase(uid);
      else restore(players.at(uid).all, before);
    restore(shared, sharedBefore);
    restore(account, accountBefore);
    pushes.resize(pushed);
    throw;
  }
}

Player& Realm::touch(int uid) {
  const auto [place, isNew] = players.try_emplace(uid, uid);
  if (!untouched.contains(uid)) untouched[uid] = isNew ? Json() : place->second.all.copy();
  return place->second;
}

int64_t Realm::now() const {
  return clock.at(double(ahead) + wallTime());
}

int Realm::nextId() {
  const int id = as<int>(shared["last"]) + 1;
  shared.set("last", id);
  return id;
}

void Realm::note(std::string what) {
  if (notes.size() > 500) notes.erase(notes.begin(), notes.begin() + 100);
  notes.push_back(std::move(what));
}

}  // namespace world
