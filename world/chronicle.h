// The game's tables and texts, read straight from the files of their authors.
#pragma once
#include <map>
#include <set>
#include <unordered_map>

#include "engine/core/json.h"

namespace world {

class Chronicle {
 public:
  void read(const std::string& folder);                                          // throws with file and line
  const Json* table(std::string_view name) const;                                // its rows, null when there is none
  Json row(std::string_view table, const Json& id) const;                        // null when there is none
  std::string text(const Json& id, const std::string& language) const;           // a text that isn't known is its own id
  bool isColumn(std::string_view name) const { return columns.contains(name); }  // of any table

 private:
  struct Table {
    Json rows = Json::list();
    std::unordered_map<std::string, int> places;
  };
  std::map<std::string, Table, std::less<>> tables;
  std::set<std::string, std::less<>> columns;
  std::unordered_map<std::string, std::map<std::string, std::string>> texts;
};

// The documents of a folder as one: each feature has a file, and may add fields to what another has begun. Throws with file and line.
Json readMerged(const std::string& folder);

}  // namespace world
