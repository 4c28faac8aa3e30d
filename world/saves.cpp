#include "world/saves.h"

#include <sys/stat.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

namespace world {

static Database opened(const std::string& path, bool alone) {
  if (!isFile(path)) writeFile(path, "", true);  // nobody else on the machine may read it
  if (::access(path.c_str(), R_OK | W_OK)) throw std::runtime_error(path + " can't be written: " + std::strerror(errno));
  Database file;
  file.openFile(path);
  if (alone) file.rows("PRAGMA locking_mode=EXCLUSIVE");  // so that the file can be read even on a full disk
  file.rows("PRAGMA journal_mode=WAL");
  file.rows("PRAGMA synchronous=NORMAL");
  file.rows("PRAGMA wal_autocheckpoint=0");
  return file;
}

// Returns the file's inode, by which it differs from any file that has taken its place. 0: there is none.
static uint64_t numberOf(const std::string& path) {
  struct stat found;
  return ::stat(path.c_str(), &found) ? 0 : found.st_ino;
}

// --- reading

// Gives older records the fields that they lack, with the values of a new record.
static void complete(const RecordKinds& kinds, const std::string& table, Json value) {
  for (const Json& record : value.items()) complete(kinds, table, record);
  if (const auto kind = kinds.find(table); kind != kinds.end() && value.isObject())
    for (const auto& [field, first] : kind->second.made.members())
      if (!value.has(field)) value.set(field, first.copy());
}

void Saves::load(Realm& realm) {
  ledger = &realm.ledger;
  Owners owners;
  if (!folder.empty()) {
    Found found = find(realm.records);
    owners = std::move(found.owners);
    realm.ledger = std::move(found.ledger);
    if (!found.isWhole) guarded("saves", [&] { renew("what could be read of it"); });
    if (owners.empty()) readFolder(realm, owners);
    if (!replaced.empty())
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

Saves::Found Saves::find(const RecordKinds& kinds) {
  if (!isFile(path)) {
    if (isFile(copyPath)) {  // the file may have been deleted by mistake
      std::string former = folder + "/world.before.db";
      for (int next = 2; isFile(former); ++next) former = folder + "/world.before" + text(next) + ".db";
      moveFile(copyPath, former);
      logWarning(path + " isn't there, so the realm begins anew. The last copy of the one before is now " + former);
    }
    return {};
  }
  Found found = read(path, kinds);
  if (found.isWhole && !found.owners.empty()) return found;
  Found copied = read(copyPath, kinds);
  if (copied.owners.empty() || (!copied.isWhole && !found.owners.empty())) return found;
  useCopy("its last copy");
  return copied;
}

Saves::Found Saves::read(const std::string& from, const RecordKinds& kinds) {
  Found found;
  int64_t next = 0;  // the lowest id that the next row can have
  for (int failures = 0; isFile(from) && failures < 1040;) try {
      const Database old = opened(from, true);
      if (old.rows("SELECT name FROM sqlite_master WHERE name='records'").empty()) return found;
      for (auto rows = old.select("SELECT id, owner, name, is_record, value FROM records WHERE id>=? ORDER BY id", {next}); rows.next();) {
        const int64_t id = as<int64_t>(rows[0]);
        if (id < next || id >> 48) throw DamagedDatabase("no row can have this number");  // after it, rows would be read twice or skipped
        next = id + 1;
        failures = 0;
        try {
          const std::string owner = rows[1].text();
          const Json value = Json::parse(rows[4].str());
          complete(kinds, rows[2].text(), value);
          found.owners[owner] = found.ledger.read(owner, rows[2].text(), as<bool>(rows[3]), id, value);
        } catch (const std::invalid_argument& error) {
          found.isWhole = false;
          logError(from + ": " + rows[1].text() + " has a record in " + rows[2].text() + " that can't be read: " + error.what());
        }
      }
      return found;
    } catch (const DamagedDatabase&) {  // rows after the damaged page may be whole
      found.isWhole = false;
      next += 1LL << std::max(0, ++failures - 1000);  // row by row first, as a page holds fewer than a thousand
    }
  return found;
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

static const char emptyTable[] =
    "CREATE TABLE IF NOT EXISTS records (id INTEGER PRIMARY KEY, owner TEXT, name TEXT, is_record INTEGER, value TEXT)";

static void put(const Database& file, const std::vector<Ledger::Row>& rows) {
  for (const auto& [id, table, isRecord, value] : rows)
    if (value) file.rows("REPLACE INTO records VALUES (?,?,?,?,?)", {id, table->owner->name, table->name, isRecord, value->dump()});
    else file.rows("DELETE FROM records WHERE id=?", {id});
}

void Saves::write(const std::vector<Ledger::Row>& rows) {
  try {
    if (number && numberOf(path) != number)
      throw std::runtime_error(path + " has been taken away. Stop the world, put a copy there, and start it again");
    try {
      if (!file.isOpen()) {
        Database fresh = opened(path, false);
        fresh.rows(emptyTable);
        file = fresh;
      }
      number = numberOf(path);
      file.rows("BEGIN IMMEDIATE");
      put(file, rows);
      file.rows("COMMIT");
    } catch (const DamagedDatabase&) {
      renew("all that it knows", rows);
    }
  } catch (const std::exception& error) {
    try {
      if (file.isOpen()) file.rows("ROLLBACK");
    } catch (const std::exception&) {  // SQLite has already rolled back
    }
    if (!std::exchange(isFailing, true)) logError("world: nothing can be kept, so all requests are refused: " + std::string(error.what()));
    throw Unkept(error.what());
  }
  if (std::exchange(isFailing, false)) logWarning("world: it can keep things again");
  isUnsettled = isUncopied = true;
  if (replaced.empty()) return;
  guarded("saves", [&] {  // the players are saved, even if this fails
    file.rows("PRAGMA wal_checkpoint");
    for (const std::string& old : std::exchange(replaced, {})) removeFile(old);
    for (const char* part : {"/players", "/accounts"}) {
      std::error_code isInUse;
      std::filesystem::remove(folder + part, isInUse);  // fails if the folder still has files that couldn't be read
    }
  });
}

// Replaces a damaged file by a new one with all that the realm has in memory, and with what has just changed.
void Saves::renew(const std::string& source, const std::vector<Ledger::Row>& changed) {
  if (settling.valid()) settling.get();  // if it has found damage, that is repaired here
  Database whole;
  whole.open("");
  whole.rows(emptyTable);
  put(whole, ledger->all());
  put(whole, changed);
  writeFile(copyPath, whole.bytes(), true);
  file.close();
  useCopy(source);
}

// Replaces the damaged file by its copy. There is a file at every moment: without one, a starting server would begin a new realm.
void Saves::useCopy(const std::string& source) {
  const std::string broken = path + ".broken";
  logError(path + " is damaged and is put aside as " + broken + ". The world goes on with " + source);
  removeFile(broken + "-wal");
  if (isFile(path + "-wal")) moveFile(path + "-wal", broken + "-wal");  // first, or SQLite would apply it to the copy
  removeFile(path + "-shm");
  if (!linkFile(path, broken)) moveFile(path, broken);
  moveFile(copyPath, path);
  number = numberOf(path);
  isUncopied = true;
  nextCopy = {};
}

// --- against power cuts and disk errors

// If the disk has no room for both copies, the old one is deleted first: it would only get more and more out of date.
static void replaceCopy(const std::string& copyPath, const std::string& bytes) try {
  writeFile(copyPath, bytes, true);
} catch (const FileError& problem) {
  if (!problem.full) throw;
  removeFile(copyPath);
  writeFile(copyPath, bytes, true);
}

// Moves SQLite's log into the file. If there is a copyPath, also checks the file by a connection of its own, and copies it there. False:
// the file is damaged, and the last copy stays.
static bool settled(const std::string& path, const std::string& copyPath) try {
  const Database file = opened(path, false);
  file.rows("PRAGMA wal_checkpoint");
  if (copyPath.empty()) return true;
  if (file.rows("PRAGMA quick_check(1)").front()["quick_check"] != "ok") return false;
  if (!file.rows("SELECT id FROM records WHERE json_valid(value) IS NOT 1 LIMIT 1").empty()) return false;
  replaceCopy(copyPath, file.bytes());
  return true;
} catch (const DamagedDatabase&) {
  return false;
} catch (...) {
  report("saves");
  return true;
}

// Starts settled() on a thread of its own, as disks can be slow.
void Saves::settle() {
  using namespace std::chrono_literals;
  if (settling.valid()) {
    if (settling.wait_for(0s) != std::future_status::ready) return;
    if (!settling.get() && numberOf(path) == number) guarded("saves", [&] { renew("all that it knows"); });
  }
  const auto now = std::chrono::steady_clock::now();
  const bool copies = isUncopied && now >= nextCopy;
  if ((!isUnsettled && !copies) || numberOf(path) != number) return;  // if the file was taken away, the next write reports it
  isUnsettled = false;
  if (copies) {
    isUncopied = false;
    nextCopy = now + 10min;
  }
  settling = std::async(std::launch::async, settled, path, copies ? copyPath : "");
}

Saves::~Saves() {
  if (settling.valid()) settling.wait();
  if (!file.isOpen() || numberOf(path) != number || settled(path, copyPath)) return;
  guarded("saves", [&] {
    renew("all that it knows");
    settled(path, copyPath);
  });
}

}  // namespace world
