// Saves players, accounts and what they share in one SQLite file, with a row for each record. Each transaction is saved as a whole.
#pragma once
#include <chrono>
#include <future>

#include "engine/io/database.h"
#include "world/realm.h"

namespace world {

class Saves {
 public:
  explicit Saves(std::string folder) : folder(std::move(folder)) {}  // "": nothing is saved
  ~Saves();                                                          // makes a last copy
  void load(Realm& realm);  // reads the realm, and saves its changes from then on. The realm must outlive this object
  void settle();            // call it every few seconds: it protects the file from power cuts and, by a copy, from disk errors

 private:
  using Owners = std::map<std::string, Json>;  // by name, such as "players/7"
  struct Found {
    Ledger ledger;
    Owners owners;
    bool isWhole = true;
  };
  Found find(const RecordKinds& kinds);  // reads the file or, if that is damaged, its copy
  static Found read(const std::string& from, const RecordKinds& kinds);
  void readFolder(const Realm& realm, Owners& owners);  // reads the older form: a JSON file for each player and account
  void write(const std::vector<Ledger::Row>& rows);
  void renew(const std::string& source, const std::vector<Ledger::Row>& changed = {});
  void useCopy(const std::string& source);

  const std::string folder, path = folder + "/world.db", copyPath = folder + "/world.copy.db";
  Ledger* ledger = nullptr;
  Database file;
  uint64_t number = 0;                // the open file's inode, to notice when another file takes its place
  std::vector<std::string> replaced;  // JSON files to delete after the first write
  bool isFailing = false, isUnsettled = false, isUncopied = false;
  std::chrono::steady_clock::time_point nextCopy;
  std::future<bool> settling;  // false: the file is damaged
};

}  // namespace world
