// Players, accounts and what they share, kept in one SQLite file: a row for each record. What happened together is written together.
#pragma once
#include <chrono>
#include <future>

#include "engine/io/database.h"
#include "world/realm.h"

namespace world {

class Saves {
 public:
  explicit Saves(std::string folder) : folder(std::move(folder)) {}  // none: nothing is kept
  ~Saves();                                                          // a copy stays behind
  void load(Realm& realm);                                           // and from now on keeps what happens there; the realm outlives it
  void settle();  // now and then: what is kept outlasts a power cut, and its copy a bad disk

 private:
  using Owners = std::map<std::string, Json>;  // by the ledger's names
  struct Found {
    Ledger ledger;
    Owners owners;
    bool isWhole = true;
  };
  Found find(const RecordKinds& kinds);  // in the file, or in its copy where that is damaged
  static Found read(const std::string& from, const RecordKinds& kinds);
  void readFolder(const Realm& realm, Owners& owners);  // where each player and account has a file of his own
  void write(const std::vector<Ledger::Row>& rows);
  void renew(const std::string& source, const std::vector<Ledger::Row>& changed = {});
  void useCopy(const std::string& source);

  const std::string folder, path = folder + "/world.db", copyPath = folder + "/world.copy.db";
  Ledger* ledger = nullptr;
  Database file;
  uint64_t number = 0;                // of that file, whatever lies at its path by now
  std::vector<std::string> replaced;  // files whose players the first write takes over
  bool isFailing = false, isUnsettled = false, isUncopied = false;
  std::chrono::steady_clock::time_point nextCopy;
  std::future<bool> settling;  // false: the file is damaged
};

}  // namespace world
