// Readers for the small text formats in rows and records.
#pragma once
#include "engine/core/json.h"

std::string pieceOf(std::string_view text, int index, char at = ',');                      // skips empty pieces; "": no such piece
int numberOf(std::string_view text, int index, char at = ',');                             // 0: no such number
inline std::string kindOfEntry(std::string_view entry) { return pieceOf(entry, 0, ':'); }  // "spar:50": "spar"
inline int countOfEntry(std::string_view entry) { return numberOf(entry, 1, ':'); }
int sumOfList(std::string_view numbers);   // "100,250": 350
Json documentIn(const std::string& text);  // parses the server's JSON; null: empty or, with an error in the log, invalid

// Custom readers of fields, for DESCRIBE.
template <class T> bool unlessNull(T& field, const Json& from) { return from.isNull() || read(from, field); }
bool withEmptyPieces(std::vector<std::string>& field, const Json& from);  // "a,,b" gives three pieces
