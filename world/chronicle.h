// The game's tables and texts, read straight from the files of their authors.
#pragma once
#include <map>
#include <set>
#include <unordered_map>

#include "engine/core/json.h"

namespace world {

class Chronicle {
 public:
  void read(const std::string& folder);                    // throws with file and line
  const Json* table(std::string_view name) const;          // its rows, null when there is none
  Json row(std::string_view table, const Json& id) const;  // null when there is none
  // Those rows that can equal the value in the column: in the table's order, and with those that have no cell there.
  std::vector<Json> rowsWith(std::string_view table, const std::string& column, const Json& value) const;
  bool isColumnOf(std::string_view table, const std::string& name) const;
  std::string text(const Json& id, const std::string& language) const;  // a text that isn't known is its own id
  // With the numbers of the tables in its holes: {base_vip.buyPhyT} is that of the first row, {base_copyactivity_num.27.num} that of the
  // row with this id, and {….trolley_recover/3600} tells seconds in hours. {wheel_prizes.award%} tells what the draw by the
  // column "weight" brings, and how likely; {eggs.1.award2%} does of a cell "code:count:weight,…"; of a number it is the share of its
  // column. Throws std::invalid_argument where there is none.
  std::string filled(std::string text) const;
  bool isColumn(std::string_view name) const { return columns.contains(name); }  // of any table
  int sum() const { return int(sumOfRows); }                                     // the same wherever all tables and constants are the same

 private:
  std::string chances(const std::vector<std::string>& hole) const;
  struct Table {
    Json rows = Json::list();
    std::unordered_map<std::string, int> places;
    std::set<std::string, std::less<>> columns;
    mutable std::map<std::string, std::unordered_map<std::string, std::vector<int>>> indexes;  // of the columns that were asked for
  };
  std::map<std::string, Table, std::less<>> tables;
  std::set<std::string, std::less<>> columns;
  uint32_t sumOfRows = 0;
  std::unordered_map<std::string, std::map<std::string, std::string>> texts;
};

// The documents of a folder as one: each feature has a file, and may add fields to what another has begun. Throws with file and line.
Json readMerged(const std::string& folder);

}  // namespace world
