/*
 * Splits delimited text into pieces and numbers, and turns JSON text into documents. An index out
 * of range gives an empty piece, not an error.
 */
#include "data/columns.h"

#include <stdexcept>

#include "engine/core/log.h"

std::string pieceOf(std::string_view text, int index, char at) {
  const std::vector<std::string> all = split(text, at);
  return index >= 0 && size_t(index) < all.size() ? all[size_t(index)] : "";
}

int numberOf(std::string_view text, int index, char at) { return as<int>(pieceOf(text, index, at)); }

int sumOfList(std::string_view numbers) {
  // Adding in double keeps the running total from overflowing int; toInt converts once, at the
  // end.
  double sum = 0;
  for (const int number : listOf<int>(numbers)) sum += number;
  return toInt(sum);
}

Json documentIn(const std::string& text) {
  try {
    return text.empty() ? Json() : Json::parse(text);
  } catch (const std::invalid_argument&) {
    logError("no document: " + text.substr(0, 60));
    return {};
  }
}

bool withEmptyPieces(std::vector<std::string>& field, const Json& from) {
  if (from.plain()) field = splitAll(from.text(), ",");
  return from.plain();
}
