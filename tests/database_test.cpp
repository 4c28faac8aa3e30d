/*
 * Checks a database wrapper from three sides: values go in bound and come back as Json rows, a
 * reader of rows lives independently of other readers and of the database, and bytes or files that
 * can't be used give an error. All but the last case start from heroes(), a fresh table of three
 * rows; the last one fills a file in a folder.
 */
#include <doctest/doctest.h>

#include "engine/io/database.h"
#include "tests/folder.h"

// The columns have no types, so SQLite stores each value as it was bound. The rows cover a
// fraction, a number beyond 32 bits, a null, an empty text and a name that holds SQL.
static Database heroes() {
  Database base;
  base.open("");
  base.rows("CREATE TABLE base_pet (id, name, power, note)");
  const struct {
    Json id, name, power, note;
  } all[] = {{1, "Aldwin", 1.5, {}}, {2, "Ysolde", int64_t(1) << 40, ""}, {3, "O'Brien; DROP TABLE base_pet", true, "x"}};
  for (const auto& hero : all) base.rows("INSERT INTO base_pet VALUES (?, ?, ?, ?)", {hero.id, hero.name, hero.power, hero.note});
  return base;
}

TEST_CASE("rows are read by column name, and values are bound, never part of the SQL") {
  const Database base = heroes();
  const struct {
    std::string sql;
    std::vector<Json> values;
    // Compared as text, so a null must be left out (row 1 has no note) while an empty text stays
    // (row 2).
    std::string rows;
  } all[] = {
      {"SELECT * FROM base_pet WHERE id=1", {}, R"([{"id":1,"name":"Aldwin","power":1.5}])"},
      {"SELECT power, note FROM base_pet WHERE id==2", {}, R"([{"power":1099511627776,"note":""}])"},
      {"SELECT id FROM base_pet WHERE name=?", {"O'Brien; DROP TABLE base_pet"}, R"([{"id":3}])"},
      {"SELECT id FROM base_pet WHERE name=?", {"' OR 1=1 --"}, "[]"},
      {"SELECT id FROM base_pet WHERE 1 ORDER BY id DESC limit 0,2", {}, R"([{"id":3},{"id":2}])"},
  };
  for (int again = 0; again < 2; ++again)  // a reused statement has lost its old values
    for (const auto& one : all) CHECK(Json::list(base.rows(one.sql, one.values)).dump() == one.rows);
}

TEST_CASE("a query can run again while its rows are still being read, and outlive its database") {
  Database base = heroes();
  std::string read;
  {
    const std::string sql = "SELECT id FROM base_pet ORDER BY id";
    // The inner loop runs the same SQL, so it needs a statement of its own: sharing one would
    // disturb the outer loop's place.
    auto outer = base.select(sql);
    while (outer.next())
      for (auto inner = base.select(sql); inner.next();) read += outer[0].text() + inner[0].text() + " ";
    auto late = base.select(sql);
    late.next();
    base.close();
    // The reader stood at id 1 when the database closed, and must still step to id 2.
    CHECK(late.next());
    CHECK(late[0] == 2);
  }
  CHECK(read == "11 12 13 21 22 23 31 32 33 ");
  CHECK_THROWS_WITH(base.rows("SELECT 1"), "no database is open: SELECT 1");
}

TEST_CASE("a database is a copy of its bytes, and invalid bytes are refused") {
  const std::string bytes = heroes().bytes();
  Database base;
  base.open(bytes);
  base.rows("UPDATE base_pet SET name=? WHERE id=?", {"Changed", 1});
  CHECK(base.rows("SELECT name FROM base_pet")[0]["name"] == "Changed");
  CHECK_THROWS_WITH(base.open("<html>404</html> and some more of it, as a proxy may send it"),
                    "the database can't be read: file is not a database");
  CHECK(base.isOpen());  // the previous database stays open
  // The update changed only the copy in base, so opening the same bytes again brings Aldwin back.
  base.open(bytes);
  CHECK(base.rows("SELECT name FROM base_pet")[0]["name"] == "Aldwin");
  CHECK_THROWS_WITH(base.rows("SELECT * FROM base_pat"), "no such table: base_pat: SELECT * FROM base_pat");
  CHECK_THROWS_WITH(base.rows("SELECT * FROM base_pet WHERE id=?"), "there are 0 values for the ? in: SELECT * FROM base_pet WHERE id=?");
  CHECK_THROWS(base.rows("ATTACH '/tmp/other' AS other"));
  for (size_t cut = 0; cut < bytes.size(); cut += 997) {  // a broken download may return anything, but must not crash
    std::string broken = bytes.substr(0, bytes.size() - cut);
    // cut is smaller than the whole size, so broken isn't empty and the remainder is a valid
    // index.
    broken[cut % broken.size()] ^= 0x55;
    try {
      base.open(broken);
      base.rows("SELECT * FROM base_pet");
    } catch (const std::runtime_error&) {}
  }
}

TEST_CASE("a full database file is named in the error") {
  const Folder folder;
  Database base;
  base.openFile(folder / "world.db");
  // One page holds the schema and one the table, so 9000 characters can't fit in pages of SQLite's
  // usual 4096 bytes.
  base.rows("PRAGMA max_page_count=2");
  base.rows("CREATE TABLE letters (text)");
  CHECK_THROWS_WITH(base.rows("INSERT INTO letters VALUES (?)", {std::string(9000, 'x')}),
                    ("there is no room left for " + folder / "world.db").c_str());
}
