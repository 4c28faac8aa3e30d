/*
 * Formats numbers for display, either with a fixed count of decimals or shortened with a unit. The
 * shortening functions look for the largest unit that the number reaches and write smaller numbers
 * out in full. They differ in rounding: NumAddUintComm() and cutToShort() cut digits off, so they
 * never show more than there is.
 */
#include "data/player/UserPort.h"
#include "engine/core/letters.h"
#include "engine/core/log.h"
#include "services/Language.h"
#include "ui/func/Func.h"
#include "ui/func/held.h"

static std::string fixed(double value, int digits) { return decimals(value, digits, digits); }

std::string Func::NumbStr2String(const std::string& value, int dec) {
  const size_t point = value.find('.');
  // A comma without a point means that the text already has separators, so "1,234" is returned
  // unchanged.
  if (point == std::string::npos && value.find(',') != std::string::npos) return value;
  double number = 0;
  if (!read(Json(value), number)) {
    logError("NaN:" + value);
    return "NaN:" + value;
  }
  // Keeps the decimals of the text, zeros included: "3.140" has 5 characters with the point at 1,
  // which gives 3.
  if (dec < 0) dec = point == std::string::npos ? 0 : int(value.size() - point - 1);
  return fixed(number, dec);
}
std::string Func::Obj2StringNumber(const Json& value, int dec) {
  return value.plain() && value.kind() != Json::boolean ? NumbStr2String(value.text(), dec) : "";
}

std::string Func::NumAddUint(double num, bool isCN) {
  if (isCN) {
    if (num >= 1e8) return fixed(num / 1e8, 1) + say("Number/hundredMillions");
    return num >= 1e4 ? fixed(num / 1e4, 1) + say("Number/tenThousands") : text(num);
  }
  struct Unit {
    double size;
    const char* mark;
  };
  // The order from large to small matters, as the first unit that fits is used: 1234567 becomes
  // 1.23M, not 1234.57K.
  for (const auto& [size, mark] : {Unit{999999995904., "T"}, {1e9, "B"}, {1e6, "M"}, {1e3, "K"}})
    if (num >= size) return fixed(num / size, 2) + mark;
  return text(num);
}

double Func::cutToShort(double amount) {
  double unit = 1;
  while (amount >= unit * 1000) unit *= 1000;
  // Keeps two decimals of the unit: 1234567 has the unit 1000000, is cut in steps of 10000 and
  // gives 1230000. Amounts below 1000 are only rounded.
  return unit > 1 ? std::floor(amount / (unit / 100)) * (unit / 100) : std::round(amount);
}

std::string Func::NumAddUintComm(double num) {
  struct Unit {
    int64_t size;
    TextId mark;
  };
  for (const auto& [size, mark] : {Unit{100000000, "Number/hundredMillions"}, {10000, "Number/tenThousands"}}) {
    if (num < double(size)) continue;
    // Cuts to a tenth of the unit: 12999 becomes 12000, shown as 1.2, while 20500 becomes 20000,
    // shown as 2 without a decimal.
    const int64_t whole = toLong(num), cut = whole - whole % (size / 10);
    return (cut % size ? fixed(double(cut) / double(size), 1) : text(cut / size)) + say(mark);
  }
  return text(num);
}

float Func::ToFloat2(float value) { return as<float>(Json(decimals(double(value), 2))); }

int Func::GetLength(std::string_view text) { return widthOf(text); }

bool Func::isMobile(std::string_view text) {
  return text.size() == 11 && text[0] == '1' && text[1] >= '3' && text.find_first_not_of("0123456789") == std::string_view::npos;
}

// Refuses paths that lead out of the player's folder.
void Func::CreateText(const std::string& path, const std::string& info, bool add) { port<UserPort>()->CreateText(path, info, add); }
