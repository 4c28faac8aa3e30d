/*
 * Works out which rows of the file have to be written after a change, and keeps its own picture of
 * the file in step. The address of each known list or object leads to a spot: its owner, table and
 * record. Rows enter through read(), or a new owner through open(). After that, changed() turns
 * journal entries into spots and spots into rows; once these are written, accept() must get the
 * same changes, so that addresses and ids match the file again. The rows point into the live
 * documents, which mustn't change between the two calls.
 */
#include "world/ledger.h"

#include <algorithm>

namespace world {

static bool isHolder(const Json& value) { return value.isArray() || value.isObject(); }
// An empty list counts as one too. A single plain item makes it an ordinary value, which is saved
// whole in the table's own row.
static bool isListOfRecords(const Json& value) { return value.isArray() && std::ranges::all_of(value.items(), isHolder); }
static Json emptyList = Json::list();

// Returns the value if a later one can be compared with it. Otherwise null, as its contents may change.
static Json comparable(const Json& value) { return value.plain() ? value : value.isArray() && !value.size() ? Json::list() : Json(); }

// Copies of a Json share their contents, so the address of the contents identifies a list or
// object. It is a valid key only while they exist, hence forget().
static const void* nodeOf(const Json& value) {
  return value.isArray() ? static_cast<const void*>(&value.items()) : value.isObject() ? &value.members() : nullptr;
}

// --- owners

void Ledger::open(const std::string& name, const Json& all) {
  // Only the outermost document gets a spot here. The tables are marked as touched, so the next
  // changed() finds all their rows new, and accept() then learns what is in them.
  Owner& owner = owners.insert_or_assign(name, Owner{name, all}).first->second;
  spots[nodeOf(all)] = {&owner, nullptr, 0};
  for (const auto& [table, value] : all.members()) touched.insert({&owner, &tableOf(owner, table), 0});
}

void Ledger::close(const std::string& name) {
  const auto owner = owners.find(name);
  if (owner == owners.end()) return;
  // Spots hold pointers to the owner, so they have to go before it does.
  std::erase_if(touched, [&](const Spot& spot) { return spot.owner == &owner->second; });
  spots.erase(nodeOf(owner->second.all));
  owners.erase(owner);
}

Json Ledger::read(const std::string& name, const std::string& tableName, bool isRecord, int64_t id, Json value) {
  if (!owners.contains(name)) open(name, Json::members({}));
  Owner& owner = owners.at(name);
  Table& table = tableOf(owner, tableName);
  // New rows are numbered from here on, so they come after all that were read. Records are
  // appended as they arrive and have to come with ascending ids; compare() would take others for
  // moved.
  last = std::max(last, id);
  if (isRecord) {
    // The file lacks the row for the table itself (an empty list, beside the records' rows): a new one is written.
    if (!owner.all[tableName].isArray()) {
      touched.insert({&owner, &table, 0});
      owner.all.set(tableName, Json::list());
    }
    Json(owner.all[tableName]).add(value);
    learn(table.records[id] = value, {&owner, &table, id});
  } else {
    table.id = id;
    table.kept = comparable(value);
    // The table's own row can come after its records, if it was added later. Its empty list must
    // not replace the list they are already in.
    if (table.records.empty()) {
      owner.all.set(tableName, value);
      learn(value, {&owner, &table, 0});
    }
  }
  return owner.all;
}

// An existing table is left as it is. Elements of a std::map keep their address, which the
// pointers in spots and rows rely on.
Ledger::Table& Ledger::tableOf(Owner& owner, const std::string& name) {
  return owner.tables.try_emplace(name, Table{&owner, name}).first->second;
}

// A change in an owner's outermost document names the table. A document without a spot, such as
// one made since the last accept(), gives an empty spot, which callers skip.
Ledger::Spot Ledger::spotOf(const Journal::Change& change) {
  const auto found = spots.find(nodeOf(change.document));
  if (found == spots.end()) return {};
  Spot spot = found->second;
  if (!spot.table) spot.table = &tableOf(*spot.owner, change.name);
  return spot;
}

// Notes the place of a value and of all that is in it. If another place has the same list or object, this one gets a copy, so that a change
// of one doesn't change the other.
void Ledger::learn(Json& value, const Spot& spot) {
  if (!isHolder(value)) return;
  if (const auto [known, isNew] = spots.try_emplace(nodeOf(value), spot); !isNew && known->second != spot) {
    // This copies one level only. The items still have the other spot, so the calls below copy
    // them in turn and put the copies in place, which is what the const_cast is for.
    value = value.isArray() ? Json::list(value.items()) : Json::members(value.members());
    spots[nodeOf(value)] = spot;
  }
  for (const Json& item : value.items()) learn(const_cast<Json&>(item), spot);
  for (const auto& [name, member] : value.members()) learn(const_cast<Json&>(member), spot);
}

void Ledger::forget(const Json& value, const Spot& spot) {
  const auto known = spots.find(nodeOf(value));
  // What has another spot now belongs elsewhere, with all that is in it, and is left alone.
  if (known == spots.end() || known->second != spot) return;
  spots.erase(known);
  for (const Json& item : value.items()) forget(item, spot);
  for (const auto& [name, member] : value.members()) forget(member, spot);
}

// --- changes

Ledger::Names& Ledger::newsOf(const std::string& name, std::span<const Journal::Change> changes) {
  Owner& owner = owners.at(name);
  for (const Journal::Change& change : changes)
    if (const Spot spot = spotOf(change); spot.owner == &owner) owner.news.insert(spot.table->name);
  return owner.news;
}

const std::vector<Ledger::Row>& Ledger::changed(std::span<const Journal::Change> changes) {
  std::set<Spot> all = touched;
  for (const Journal::Change& change : changes)
    if (const Spot spot = spotOf(change); spot.table) all.insert(spot);
  rows.clear();
  compared.clear();
  for (const Spot& spot : all) {
    spot.owner->news.insert(spot.table->name);
    if (!spot.id) compare(*spot.table);
  }
  // A record that was changed and then deleted already has a row from compare(). A second one
  // would write it again after its deletion.
  std::set<int64_t> known;
  for (const Row& row : rows) known.insert(row.id);
  for (const Spot& spot : all)
    if (const auto record = spot.table->records.find(spot.id); record != spot.table->records.end() && !known.contains(spot.id))
      rows.push_back({spot.id, spot.table, true, &record->second});
  return rows;
}

std::vector<Ledger::Row> Ledger::all() {
  std::vector<Row> all;
  for (auto& [_, owner] : owners)
    for (auto& [name, table] : owner.tables) {
      // A table that has no row in the file yet is left out.
      if (Json* own = const_cast<Json*>(owner.all.find(name)); own && table.id)
        all.push_back({table.id, &table, false, isListOfRecords(*own) ? &emptyList : own});
      for (auto& [id, record] : table.records) all.push_back({id, &table, true, &record});
    }
  return all;
}

// Finds a table's rows to write: the one for the table itself, and those of records that are new, deleted or moved.
void Ledger::compare(Table& table) {
  Json nothing;
  Json* value = const_cast<Json*>(table.owner->all.find(table.name));
  if (!value) value = &nothing;
  const bool isList = isListOfRecords(*value);
  if (const auto known = spots.find(nodeOf(*value)); isList && known != spots.end() && known->second != Spot{table.owner, &table, 0})
    *value = Json::list(value->items());  // another table has the same list
  compared.push_back(&table);

  // A list of records needs its own row only once: kept is an array if that row already holds the
  // empty list, so adding records doesn't rewrite it. Other lists and objects have no comparable
  // value and are written each time.
  if (value->isNull() && table.id) rows.push_back({table.id, &table, false, nullptr});
  if (!value->isNull() && !(table.id && (isList ? table.kept.isArray() : table.kept.same(*value))))
    rows.push_back({table.id ? table.id : ++last, &table, false, isList ? &emptyList : value});

  // Walks through the list and the saved records side by side. Ids must ascend along the list: if
  // 4, 5, 6 are saved and the list is now 5, 4, 6, then 5 stays, while 4 and 6 are deleted and
  // written anew as 7 and 8.
  auto kept = table.records.begin();
  const auto dropUntil = [&](int64_t id) {
    for (; kept != table.records.end() && kept->first < id; ++kept) rows.push_back({kept->first, &table, true, nullptr});
  };
  for (int64_t before = 0; const Json& record : isList ? value->items() : emptyList.items()) {
    const auto known = spots.find(nodeOf(record));
    bool stays = known != spots.end() && known->second.table == &table && known->second.id > before;
    if (stays) {
      dropUntil(known->second.id);
      // Parts of a record share its spot, so the value itself must also be the saved record.
      stays = kept != table.records.end() && kept->second.same(record);
    }
    before = stays ? kept++->first : ++last;
    if (!stays) rows.push_back({before, &table, true, &const_cast<Json&>(record)});
  }
  dropUntil(INT64_MAX);
}

void Ledger::accept(std::span<const Journal::Change> changes) {
  for (const Journal::Change& change : changes)
    if (const Spot spot = spotOf(change); spot.table) forget(change.before, spot);
  for (const auto& [id, table, isRecord, value] : rows) {
    if (value) continue;
    if (!isRecord) {
      table->id = 0;
      table->kept = {};
    } else if (const auto record = table->records.find(id); record != table->records.end()) {
      // A moved record has a deleted row and a new one. With its old spot still known, learn()
      // would take it for shared and copy it.
      forget(record->second, {table->owner, table, id});
      table->records.erase(record);
    }
  }
  for (const auto& [id, table, isRecord, value] : rows) {
    if (!value) continue;
    if (isRecord) {
      // This may replace the value by a copy, so it has to come before the value is kept as the
      // record.
      learn(*value, {table->owner, table, id});
      table->records[id] = *value;
    } else {
      table->id = id;
      table->kept = comparable(*value);
    }
  }
  // For a list of records only the list itself gets the table's spot, as learn() would find the
  // records at their own spots and copy them.
  for (Table* table : compared) {
    const Spot spot{table->owner, table, 0};
    Json& value = const_cast<Json&>(table->owner->all[table->name]);
    if (isListOfRecords(value)) spots[nodeOf(value)] = spot;  // its records were learned above
    else learn(value, spot);
  }
  // Cleared only now, so that after a failed write the next changed() returns these rows again.
  touched.clear();
  rows.clear();
}

}  // namespace world
