// Texts by name in the player's language: term("Town/chat"). Those named Cover/… are available before any bundle is loaded.
#pragma once
#include <string>

#include "engine/core/json.h"

std::string term(std::string_view name);                        // empty: this language doesn't have it
bool hasTerms();                                                // all texts of this language are loaded, not only those named Cover/…
void addTerms(const std::string& language, const Json& terms);  // {"Cover/115": "Retry"}; replaces texts of the same name
void setTermLanguage(std::string language);                     // "en"
const std::string& termLanguage();
