#include "engine/io/secrets.h"

#include <sodium.h>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"

static const unsigned char* raw(const std::string& bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
static unsigned char* raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// --- keys

static std::string newKey() { return randomBytes(crypto_secretbox_KEYBYTES); }

// Returns a key, or "" if there is none.
template <class Read> static std::string keyFrom(Read read) try {
  const std::string key = read();
  return key.size() == crypto_secretbox_KEYBYTES ? key : "";
} catch (const FileError& problem) {
  logInfo(problem.what());
  return "";
}
static std::string keyIn(const std::string& file) {
  return isFile(file) ? keyFrom([&] { return readFile(file); }) : "";
}

static std::string copyOf(const std::string& file) { return file + ".copy"; }

// --- the encrypted file

constexpr size_t head = crypto_secretbox_NONCEBYTES, tag = crypto_secretbox_MACBYTES;

// Decrypts a store. Nothing in it may reach the log, not even in a parser's message, so errors are dropped.
static bool open(const std::string& store, const std::string& key, Json& to) try {
  const std::string bytes = readFile(store);
  if (bytes.size() < head + tag || key.empty()) return false;
  std::string text(bytes.size() - head - tag, 0);
  if (crypto_secretbox_open_easy(raw(text), raw(bytes) + head, bytes.size() - head, raw(bytes), raw(key))) return false;
  to = Json::parse(text);
  return true;
} catch (const std::exception&) {
  return false;
}

void Secrets::save() const {
  if (!keyBeside.empty() && keyIn(keyBeside) != lock) writeFile(keyBeside, lock, true);  // first, because the secrets need the key
  const std::string text = all.dump();
  std::string bytes = randomBytes(head);
  bytes.resize(head + tag + text.size());
  crypto_secretbox_easy(raw(bytes) + head, raw(text), text.size(), raw(bytes), raw(lock));
  writeKept(path, bytes, true);
}

// The secrets of each key have a file of their own. So a game with another key doesn't destroy them. Neither does an older version, which
// keeps its key in the same folder.
Secrets::Secrets(const std::string& place) : path(place), all(Json::members({})) {
  const std::string beside = place + ".key", old = keyIn(beside), apart = settingsFile("secrets.key"), copy = keyIn(copyOf(apart));
  const auto storeOf = [&](const std::string& key) { return place + "." + sha256(key).substr(0, 8); };
  lock = keyFrom([&] { return onceWritten(apart, newKey()); });
  if (!copy.empty() && isFile(storeOf(copy)) && !isFile(storeOf(lock))) {
    logError(apart + " is damaged, and its copy takes its place");
    lock = copy;
    guarded("secrets", [&] { writeFile(apart, lock, true); });
  }
  if (lock.empty()) {
    keyBeside = beside;
    lock = old.empty() ? newKey() : old;
  } else path = storeOf(lock);

  readKept(path, [this](const std::string& file) {
    if (!open(file, lock, all)) throw std::runtime_error("this device's key doesn't open it");
  });
  if (path == place) return;

  // Secrets of an older version are moved here once. If that version is used again, its new secrets are copied here as "older NAME".
  Json older;
  std::string key = old;
  if (!open(place, key, older) && !open(place, key = lock, older)) return;
  if (!isFile(path)) try {
      all = older;
      save();
    } catch (const FileError&) {  // the new file can't be written: the secrets stay where they are
      path = place;
      lock = key;
    }
  if (path == place) return;
  if (all.dump() == older.dump())
    for (const std::string& file : {place, place + ".before", beside}) guarded("secrets", [&] { removeFile(file); });
  else if (const std::string sum = sha256(older.dump()); get("older") != sum) {
    for (const auto& [name, secret] : older.members()) all.set("older " + name, secret);
    set("older", sum);
  }
}

void Secrets::set(std::string_view key, std::string_view secret) {
  if (get(key) == secret) return;
  if (secret.empty()) all.remove(key);
  else all.set(key, secret);
  guarded("secrets", [&] {
    save();
    save();  // replaces the previous version, too, so that no deleted secret is left
    removeFile(path + ".broken");
    const std::string copy = copyOf(settingsFile("secrets.key"));
    if (keyBeside.empty() && keyIn(copy) != lock) writeFile(copy, lock, true);
  });
}

std::vector<std::string> Secrets::keys() const {
  std::vector<std::string> names;
  for (const auto& [name, secret] : all.members()) names.push_back(name);
  return names;
}

Secrets& secrets() {
  static Secrets secrets(dataFile("secrets"));
  return secrets;
}
