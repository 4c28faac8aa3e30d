#include "world/saves.h"

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

namespace world {

void Saves::load(Realm& realm) {
  if (folder.empty()) return;
  for (const std::string& path : listFiles(folder, true)) {
    if (!path.ends_with(".json")) continue;
    try {
      const Json document = Json::parse(written[path] = readFile(folder + "/" + path));
      const size_t name = path.find('/') + 1;
      const std::string id = path.substr(name, path.rfind('.') - name);
      if (path.starts_with("players/")) realm.players[as<int>(Json(id))] = Player(as<int>(Json(id)), document);
      else if (path.starts_with("accounts/")) realm.accounts[id] = document;
      else if (path == "shared.json") realm.shared = document;
    } catch (const std::exception& error) {
      logError(folder + "/" + path + " can't be read and is put aside as " + path + ".broken: " + error.what());
      guarded("saves", [&] { moveFile(folder + "/" + path, folder + "/" + path + ".broken"); });
    }
  }
}

void Saves::write(const std::string& path, const Json& document) {
  const std::string bytes = document.dump();
  if (written[path] == bytes) return;
  writeFile(folder + "/" + path, bytes, true);
  written[path] = bytes;
}

void Saves::save(const Realm& realm) {
  if (folder.empty()) return;
  write("shared.json", realm.shared);  // first: should the rest be lost, no number is given out twice
  for (const auto& [uid, player] : realm.players) write("players/" + text(uid) + ".json", player.all);
  for (const auto& [openid, account] : realm.accounts) write("accounts/" + openid + ".json", account);
}

}  // namespace world
