// The small formats inside the texts of rows and records.
#pragma once
#include "engine/core/json.h"

std::string pieceOf(std::string_view text, int index, char at = ',');  // empty pieces don't count; nothing outside the list
int numberOf(std::string_view text, int index, char at = ',');         // 0 for what isn't there
inline std::string kindOfEntry(std::string_view entry) { return pieceOf(entry, 0, ':'); }  // "spar:50"
inline int countOfEntry(std::string_view entry) { return numberOf(entry, 1, ':'); }
int sumOfList(std::string_view numbers);   // "100,250"
Json documentIn(const std::string& text);  // that the server wrote: null when it is empty or, with an error, broken

// Readers for DESCRIBE.
template <class T> bool unlessNull(T& field, const Json& from) { return from.isNull() || read(from, field); }
bool withEmptyPieces(std::vector<std::string>& field, const Json& from);  // "a,,b" has three
