/*
 * Feeds short texts to the CSV and YAML parsers and compares the cells, values, line numbers and
 * error messages that come out.
 */
#include <doctest/doctest.h>

#include <stdexcept>

#include "engine/io/authored.h"

TEST_CASE("a spreadsheet's cells keep their quotes, commas and line breaks") {
  // The text begins with a UTF-8 byte order mark, which must not become part of the first cell.
  const std::vector<CsvLine> lines = parseCsv("\xef\xbb\xbfid,name\r\n1,\"a, \"\"b\"\"\nand c\"\r\n\r\n2,\n");
  REQUIRE(lines.size() == 3);
  CHECK(lines[0].cells == std::vector<std::string>{"id", "name"});
  CHECK(lines[1].cells == std::vector<std::string>{"1", "a, \"b\"\nand c"});
  CHECK(lines[2].cells == std::vector<std::string>{"2", ""});
  CHECK(lines[2].line == 5);
  CHECK_THROWS_WITH(parseCsv("a\n\"b"), "line 2: a quote that never ends");
}

TEST_CASE("YAML values have the types they look like, and their line numbers are known") {
  std::map<std::string, int> lines;
  const Json all = parseYaml("a: 12\nb: ['12', 1.5, true, ~, no]\nc:\n  d: 1:2\n", &lines);
  CHECK(all.dump() == R"({"a":12,"b":["12",1.5,true,null,"no"],"c":{"d":"1:2"}})");
  CHECK(lines["c.d"] == 4);
  CHECK_THROWS_AS(parseYaml("a: [1"), std::invalid_argument);
  CHECK_THROWS_WITH(parseYaml("a: 1\na: 2"), "line 2: a stands here twice");
}
