// Players, accounts and what they share, kept in a folder: one file each, written only when it has changed.
#pragma once
#include "world/turn.h"

namespace world {

class Saves {
 public:
  explicit Saves(std::string folder) : folder(std::move(folder)) {}  // none: nothing is kept
  void load(Realm& realm);
  void save(const Realm& realm);

 private:
  void write(const std::string& path, const Json& document);
  std::string folder;
  std::map<std::string, std::string> written;  // what lies in each file
};

}  // namespace world
