#include "world/saves.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

namespace world {

static Database opened(const std::string& path, bool alone) {
  if (!isFile(path)) writeFile(path, "", true);  // nobody else on the machine may read it
  Database file;
  file.openFile(path);
  if (alone) file.rows("PRAGMA locking_mode=EXCLUSIVE");  // then reading needs no room
  file.rows("PRAGMA journal_mode=WAL");
  file.rows("PRAGMA synchronous=NORMAL");
  file.rows("PRAGMA wal_autocheckpoint=0");
  return file;
}

// 0: nothing lies there. What has taken a file's place has another number.
static uint64_t numberOf(const std::string& path) {
  struct stat found;
  return ::stat(path.c_str(), &found) ? 0 : found.st_ino;
}

// --- reading

// A record that is older than a field of its table has it as a new one would.
static void complete(const RecordKinds& kinds, const std::string& table, Json value) {
  for (const Json& record : value.items()) complete(kinds, table, record);
  if (const auto kind = kinds.find(table); kind != kinds.end() && value.isObject())
    for (const auto& [field, first] : kind->second.made.members())
      if (!value.has(field)) value.set(field, first.copy());
}

static void replace(const std::string& path, const std::string& by) {
  for (const char* part : {"", "-wal"}) {
    removeFile(path + part);
    if (isFile(by + part)) moveFile(by + part, path + part);
  }
}

void Saves::load(Realm& realm) {
  Owners owners;
  if (!folder.empty()) {
    const auto begin = [&] {
      realm.ledger = {};
      owners.clear();
      return !isFile(path) || read(realm, owners);
    };
    bool isWhole = begin();
    if (owners.empty() && isFile(path + ".broken")) {  // what should have replaced it was never written: there was no room
      replace(path, path + ".broken");
      isWhole = begin();
    }
    while (!isWhole) {
      const bool isCopied = isFile(copyPath);
      logError(path + " is damaged and is put aside as " + path + ".broken. The world goes on with " +
               (isCopied ? "its last copy" : "what could be read of it"));
      replace(path + ".broken", path);
      if (isCopied) replace(path, copyPath), isWhole = begin();
      else {
        realm.ledger = {};
        break;
      }
    }
    if (owners.empty()) readFolder(realm, owners);
    if (!isWhole || !replaced.empty())
      for (const auto& [owner, all] : owners) realm.ledger.open(owner, all);
    number = numberOf(path);
    realm.keep = [this](const std::vector<Ledger::Row>& rows) { write(rows); };
  }
  for (const auto& [owner, all] : owners) {
    const std::string id = owner.substr(owner.find('/') + 1);
    if (owner == "shared") realm.shared = all;
    else if (owner.starts_with("players/")) realm.players.insert_or_assign(as<int>(Json(id)), Player(as<int>(Json(id)), all));
    else realm.accounts[id] = all;
  }
  if (!owners.contains("shared")) realm.ledger.open("shared", realm.shared);
}

bool Saves::read(Realm& realm, Owners& owners) {
  bool isWhole = true;
  for (int64_t from = 0, failures = 0; failures < 1040;) try {
      const Database old = opened(path, true);
      if (old.rows("SELECT name FROM sqlite_master WHERE name='records'").empty()) return isWhole;
      for (auto rows = old.select("SELECT id, owner, name, is_record, value FROM records WHERE id>=? ORDER BY id", {from}); rows.next();) {
        const int64_t id = as<int64_t>(rows[0]);
        if (id < from) throw DamagedDatabase("its rows are out of order");  // else this would never end
        from = id + 1;
        failures = 0;
        try {
          const std::string owner = rows[1].text();
          const Json value = Json::parse(rows[4].str());
          complete(realm.records, rows[2].text(), value);
          owners[owner] = realm.ledger.read(owner, rows[2].text(), as<bool>(rows[3]), id, value);
        } catch (const std::invalid_argument& error) {
          isWhole = false;
          logError(path + ": " + rows[1].text() + " has a record in " + rows[2].text() + " that can't be read: " + error.what());
        }
      }
      return isWhole;
    } catch (const DamagedDatabase&) {  // whatever lies behind the damaged page may be whole
      isWhole = false;
      from += 1LL << std::max<int64_t>(0, ++failures - 1000);  // a page holds fewer than a thousand
    }
  return isWhole;
}

void Saves::readFolder(const Realm& realm, Owners& owners) {
  for (const std::string& name : listFiles(folder, true)) {
    if (!name.ends_with(".json")) continue;
    try {
      const Json all = Json::parse(readFile(folder + "/" + name));
      for (const auto& [table, value] : all.members()) complete(realm.records, table, value);
      owners[name.substr(0, name.rfind('.'))] = all;
      replaced.push_back(folder + "/" + name);
    } catch (const std::exception& error) {
      logError(folder + "/" + name + " can't be read and is put aside as " + name + ".broken: " + error.what());
      guarded("saves", [&] { moveFile(folder + "/" + name, folder + "/" + name + ".broken"); });
    }
  }
}

// --- writing

void Saves::write(const std::vector<Ledger::Row>& rows) {
  try {
    if (number && numberOf(path) != number)
      throw std::runtime_error(path + " has been taken away. Stop the world, put a copy there, and start it again");
    if (!file.isOpen()) {
      Database fresh = opened(path, false);
      fresh.rows("CREATE TABLE IF NOT EXISTS records (id INTEGER PRIMARY KEY, owner TEXT, name TEXT, is_record INTEGER, value TEXT)");
      file = fresh;
    }
    number = numberOf(path);
    file.rows("BEGIN IMMEDIATE");
    for (const auto& [id, table, isRecord, value] : rows)
      if (value) file.rows("REPLACE INTO records VALUES (?,?,?,?,?)", {id, table->owner->name, table->name, isRecord, value->dump()});
      else file.rows("DELETE FROM records WHERE id=?", {id});
    file.rows("COMMIT");
  } catch (const std::exception& error) {
    try {
      if (file.isOpen()) file.rows("ROLLBACK");
    } catch (const std::exception&) {  // it has done so itself
    }
    if (!std::exchange(isFailing, true)) logError("world: nothing can be kept, so all requests are refused: " + std::string(error.what()));
    throw Unkept(error.what());
  }
  if (std::exchange(isFailing, false)) logWarning("world: it can keep things again");
  isUnsettled = true;
  if (replaced.empty()) return;
  guarded("saves", [&] {  // what is written stands, whatever becomes of the files
    file.rows("PRAGMA wal_checkpoint");
    for (const std::string& old : std::exchange(replaced, {})) removeFile(old);
    for (const char* part : {"/players", "/accounts"}) {
      std::error_code isInUse;
      std::filesystem::remove(folder + part, isInUse);  // it holds what couldn't be read
    }
  });
}

// Where it is damaged, the last copy stays.
static void copy(const Database& file, const std::string& to) {
  if (const Json found = file.rows("PRAGMA quick_check(1)").front()["quick_check"]; found != "ok") throw DamagedDatabase(found.text());
  writeFile(to, file.bytes(), true);
}

// On a thread and a connection of their own, as the disk takes its time.
void Saves::settle() {
  using namespace std::chrono_literals;
  if (!isUnsettled || (settling.valid() && settling.wait_for(0s) != std::future_status::ready)) return;
  isUnsettled = false;
  if (numberOf(path) != number) return;  // the next write tells it
  const auto now = std::chrono::steady_clock::now();
  const bool isCopyOld = now > copied + 10min;
  if (isCopyOld) copied = now;
  settling = std::async(std::launch::async, [=, path = path, copyPath = copyPath] {
    guarded("saves", [&] {
      const Database same = opened(path, false);
      same.rows("PRAGMA wal_checkpoint");
      if (isCopyOld) copy(same, copyPath);
    });
  });
}

Saves::~Saves() {
  if (settling.valid()) settling.wait();
  if (file.isOpen() && numberOf(path) == number) guarded("saves", [&] { copy(file, copyPath); });
}

}  // namespace world
