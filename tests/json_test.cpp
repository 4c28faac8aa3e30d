/*
 * Checks the JSON parser from both sides. Accepted documents are parsed and compared through
 * dump(), which writes them without blanks; refused ones must throw std::invalid_argument with a
 * message that ends in the byte where reading stopped.
 */
#include <doctest/doctest.h>

#include <stdexcept>

#include "engine/core/json.h"

TEST_CASE("documents are read as they were written") {
  struct Case {
    const char *text, *read;
  };
  // A repeated key keeps its first place and takes the last value. 9223372036854775808 is one too
  // many for 64 bits, so it becomes a real number and is written with .0.
  for (const auto& [text, read] : {
           Case{" { \"b\" : [ ] , \"a\" : { } } \n", R"({"b":[],"a":{}})"},
           {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
           {"[0,-0,-7,2147483648,9223372036854775807,9223372036854775808,1.50,2e3,-1E-2,1e-999]",
            "[0,0,-7,2147483648,9223372036854775807,9223372036854775808.0,1.5,2000.0,-0.01,0.0]"},
           {R"(["a\"\\\/\b\f\n\r\t","\u0041\u00fc\u5317\ud83d\ude00","北 ü"])", R"(["a\"\\/\b\f\n\r\t","Aü北😀","北 ü"])"},
           {"[true,false,null]", "[true,false,null]"},
           {"7", "7"},
       }) {
    CAPTURE(text);
    CHECK(Json::parse(text).dump() == read);
  }
  CHECK(Json::parse("[2147483647]")[0].kind() == Json::int32);
  CHECK(Json::parse("[2147483648]")[0].kind() == Json::int64);
  CHECK(Json::parse("[1.0]")[0].kind() == Json::real);
  CHECK(Json::parse(std::string(400, '[') + std::string(400, ']')).isArray());
}

TEST_CASE("an invalid document is refused with the place of the error") {
  // A document accepted by mistake returns its dump, which doesn't end in a place, so the check
  // fails.
  const auto complaint = [](const std::string& text) -> std::string {
    try {
      return Json::parse(text).dump();
    } catch (const std::invalid_argument& error) {
      return error.what();
    }
  };
  struct Case {
    std::string text, place;
  };
  // Places count from 0. A wrong word is reported at its start, a number out of range behind its
  // end. The last entry shows the limit on depth: 400 nested arrays pass above, but here byte 500
  // is refused.
  for (const auto& [text, place] : {
           Case{"", "0"},
           {"  ", "2"},
           {"{", "1"},
           {"{\"a\"", "4"},
           {"{\"a\":", "5"},
           {"{\"a\":1", "6"},
           {"{a:1}", "1"},
           {"{\"a\":1,}", "7"},
           {"[1,]", "3"},
           {"[1 2]", "3"},
           {"[1]]", "3"},
           {"tru", "0"},
           {"nul", "0"},
           {"01", "1"},
           {"-", "1"},
           {"1.", "2"},
           {"1e+", "3"},
           {"+1", "0"},
           {"1e999", "5"},
           {"\"a", "2"},
           {"\"a\nb\"", "2"},
           {R"("\x")", "3"},
           {R"("\u12")", "3"},
           {R"("\ud83d")", "7"},
           {R"("\ude00")", "7"},
           {std::string("[1\0]", 4), "2"},
           {std::string(100000, '['), "500"},
       }) {
    CAPTURE(text.substr(0, 20));
    CHECK(complaint(text).ends_with(" at byte " + place));
  }
}
