// The game's tables and texts, read from their sources in content/.
#pragma once
#include <map>
#include <set>
#include <unordered_map>

#include "engine/core/json.h"

namespace world {

class Chronicle {
 public:
  void read(const std::string& folder);                    // throws with file and line
  const Json* table(std::string_view name) const;          // the table's rows. Null: there is no such table
  Json row(std::string_view table, const Json& id) const;  // null when there is none
  // Returns the rows whose cell in this column equals the value or is empty, in the table's order.
  std::vector<Json> rowsWith(std::string_view table, const std::string& column, const Json& value) const;
  bool isColumnOf(std::string_view table, const std::string& name) const;
  std::string text(const Json& id, const std::string& language) const;  // the id itself if there is no such text
  // Fills a text's holes with numbers from tables. Throws std::invalid_argument if there is no such number.
  //   {base_vip.buyPhyT}                 the column in the first row
  //   {base_copyactivity_num.27.num}     the column in the row with this id
  //   {constants.renewActionTime/60}     divided, here from seconds to minutes; + adds
  //   {wheel_prizes.award%}              all prizes of the column with their chances, by the column "weight"
  //   {eggs.1.award2%}                   the same for a cell "code:count:weight,…". For a number: its share of the column's sum
  std::string filled(std::string text) const;
  bool isColumn(std::string_view name) const { return columns.contains(name); }  // of any table
  int sum() const { return int(sumOfRows); }                                     // a checksum of all tables and constants

 private:
  std::string chances(const std::vector<std::string>& hole) const;
  struct Table {
    Json rows = Json::list();
    std::unordered_map<std::string, int> places;
    std::set<std::string, std::less<>> columns;
    mutable std::map<std::string, std::unordered_map<std::string, std::vector<int>>> indexes;  // by column, for rowsWith()
  };
  std::map<std::string, Table, std::less<>> tables;
  std::set<std::string, std::less<>> columns;
  uint32_t sumOfRows = 0;
  std::unordered_map<std::string, std::map<std::string, std::string>> texts;
};

// Reads all YAML files of a folder as one document. A file may add fields to another's objects. Throws with file and line.
Json readMerged(const std::string& folder);

}  // namespace world
