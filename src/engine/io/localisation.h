// Texts by name in the player's language: term("Town/chat"). Those called Cover/… are there before any bundle is.
#pragma once
#include <string>

#include "engine/core/json.h"

std::string term(std::string_view name);                        // nothing: it isn't there in this language
bool hasTerms();                                                // the texts of this language have arrived, not only those of the cover
void addTerms(const std::string& language, const Json& terms);  // {"Cover/115": "Retry"}; a later one takes an older one's place
void setTermLanguage(std::string language);                     // "en"
const std::string& termLanguage();
