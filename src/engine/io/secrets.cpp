#include "engine/io/secrets.h"

#include <sodium.h>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"

// Nothing of a broken store may reach the log, not even what a parser would say about it.
Secrets::Secrets(std::string place) : path(std::move(place)), all(Json::members({})) {
  const std::string keyPath = path + ".key";
  if (isFile(keyPath)) guarded("secrets", [&] { lock = readFile(keyPath); });
  if (lock.size() != crypto_secretbox_KEYBYTES) {
    lock = randomBytes(crypto_secretbox_KEYBYTES);
    guarded("secrets", [&] { writeFile(keyPath, lock, true); });
  }
  if (!isFile(path)) return;
  try {
    const std::string bytes = readFile(path);
    constexpr size_t head = crypto_secretbox_NONCEBYTES, tag = crypto_secretbox_MACBYTES;
    std::string open(bytes.size() < head + tag ? 0 : bytes.size() - head - tag, 0);
    const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    if (bytes.size() < head + tag ||
        crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(open.data()), from + head, bytes.size() - head, from,
                                   reinterpret_cast<const unsigned char*>(lock.data())))
      throw std::invalid_argument("");
    all = Json::parse(open);
  } catch (const std::exception&) {
    logError("the secrets in " + path + " can't be opened with this device's key and begin anew: the player has to log in again");
  }
}

void Secrets::set(std::string_view key, std::string_view secret) {
  if (get(key) == secret) return;
  if (secret.empty()) all.remove(key);
  else all.set(key, secret);
  const std::string open = all.dump();
  std::string bytes = randomBytes(crypto_secretbox_NONCEBYTES);
  bytes.resize(bytes.size() + crypto_secretbox_MACBYTES + open.size());
  auto* to = reinterpret_cast<unsigned char*>(bytes.data());
  crypto_secretbox_easy(to + crypto_secretbox_NONCEBYTES, reinterpret_cast<const unsigned char*>(open.data()), open.size(), to,
                        reinterpret_cast<const unsigned char*>(lock.data()));
  guarded("secrets", [&] { writeFile(path, bytes, true); });
}

Secrets& secrets() {
  static Secrets secrets(dataFile("secrets"));
  return secrets;
}
