// The rows of one table of the configuration database, in the player's language.
#pragma once
#include "engine/core/records.h"

// Bind texts from outside to the "?" of a condition. Numbers and the game's own words can be written into the condition.
List<Object> selectRows(const Type& type, std::string_view table, std::string_view condition, std::string_view order,
                        std::initializer_list<Json> values = {});

class AnyTable {
 public:
  constexpr AnyTable(const char* name, const Type* const* type, const char* order = "") : name(name), type(type), order(order) {}

 protected:
  std::vector<Ref<Object>> select(std::string_view condition, std::initializer_list<Json> values, std::string_view order = "") const;
  const std::vector<Ref<Object>>& rows() const;  // reads them at the first call
  Object* row(int id) const;

 private:
  const char* name;
  const Type* const* type;
  const char* order;
  mutable struct Rows* read = nullptr;
};

// static Table<Base_openFunc> functions{"base_openfunc", "id"};  the second word is the column to sort by
template <class Row> class Table : AnyTable {
 public:
  constexpr explicit Table(const char* name, const char* order = "") : AnyTable(name, &Described<Row>::type, order) {}
  List<Row> all() const { return {rows()}; }
  Ref<Row> find(int id) const { return static_cast<Row*>(row(id)); }
  List<Row> where(std::string_view condition, std::initializer_list<Json> values = {}) const { return {select(condition, values)}; }
  Ref<Row> first(std::string_view condition, std::initializer_list<Json> values = {}) const {
    const List<Row> all = where(condition, values);
    return all.empty() ? nullptr : all[0];
  }
  // Searches by a rule: heroes.first([&](const Base_pet& row) { return row.lead == 1; })
  template <std::predicate<const Row&> Rule> Ref<Row> first(Rule rule) const {
    for (const Ref<Object>& row : rows())
      if (Row& each = static_cast<Row&>(*row); rule(each)) return &each;
    return nullptr;
  }
  template <class Take> void each(Take take) const {
    for (const Ref<Object>& row : rows()) take(static_cast<const Row&>(*row));
  }
  template <std::predicate<const Row&> Rule> List<Row> where(Rule rule) const {
    List<Row> found;
    for (const Ref<Object>& row : rows())
      if (rule(static_cast<const Row&>(*row))) found.all.push_back(row);
    return found;
  }
};
Json columnDocument(const std::string& column);  // parses a text column with JSON; null: empty
void forgetTables();                             // drops all rows read so far, for another database or language
