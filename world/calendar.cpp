// Dates and lines, for rules.
#include <chrono>

#include "world/turn.h"

namespace world {

// dateNumber(now) is 20240501.
static const Function dateNumber{"dateNumber", 1, [](Turn&, Given given) {
                                   using namespace std::chrono;
                                   const year_month_day date{floor<days>(sys_seconds(seconds(int64_t(numberIn(given[0])))))};
                                   return Json(int(date.year()) * 10000 + int(unsigned(date.month()) * 100 + unsigned(date.day())));
                                 }};

// A list as a text with one item in each line.
static const Function inLines{"inLines", 1, [](Turn&, Given given) {
                                std::vector<std::string> lines;
                                for (const Json& line : given[0].items()) lines.push_back(line.text());
                                return Json(join(lines, "\n"));
                              }};

}  // namespace world
