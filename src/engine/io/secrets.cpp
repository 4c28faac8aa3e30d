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

// "": there is none.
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

// --- what they open

constexpr size_t head = crypto_secretbox_NONCEBYTES, tag = crypto_secretbox_MACBYTES;

// Nothing of a broken store may reach the log, not even what a parser would say about it.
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
  const std::string text = all.dump();
  std::string bytes = randomBytes(head);
  bytes.resize(head + tag + text.size());
  crypto_secretbox_easy(raw(bytes) + head, raw(text), text.size(), raw(bytes), raw(lock));
  writeFile(path, bytes, true);
}

Secrets::Secrets(std::string place) : path(std::move(place)), all(Json::members({})) {
  const std::string beside = path + ".key", old = keyIn(beside);
  lock = keyFrom([] { return onceWritten(settingsFile("secrets.key"), newKey()); });
  const bool isApart = !lock.empty();
  if (!isApart && (lock = old).empty()) guarded("secrets", [&] { writeFile(beside, lock = newKey(), true); });
  if (isFile(path) && !open(path, lock, all)) {
    if (!open(path, old, all)) {
      logError("the secrets in " + path + " can't be opened with this device's key and begin anew; the old file is now " + path +
               ".broken: the player has to log in again");
      guarded("secrets", [this] { moveFile(path, path + ".broken"); });  // it opens again once its key is back
      return;
    }
    try {
      save();
    } catch (const FileError&) {  // there is no room: the old key is still needed
      lock = old;
      return;
    }
  }
  if (isApart) guarded("secrets", [&] { removeFile(beside); });
}

void Secrets::set(std::string_view key, std::string_view secret) {
  if (get(key) == secret) return;
  if (secret.empty()) all.remove(key);
  else all.set(key, secret);
  guarded("secrets", [this] { save(); });
}

Secrets& secrets() {
  static Secrets secrets(dataFile("secrets"));
  return secrets;
}
