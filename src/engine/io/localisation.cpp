/*
 * Keeps one table of texts per language; term() reads the table of the current language, which all
 * callers share.
 */
#include "engine/io/localisation.h"

#include <map>

#include "engine/core/text.h"

static std::map<std::string, std::map<std::string, std::string, std::less<>>> allTerms;  // by language
static std::string termsSpeak = "en";

std::string term(std::string_view name) {
  // For a language without texts, [] creates an empty table, so the lookup finds nothing.
  const auto& known = allTerms[termsSpeak];
  const auto found = known.find(name);
  return found == known.end() ? "" : found->second;
}

bool hasTerms() { return !term("Caption/Confirm").empty(); }

void addTerms(const std::string& language, const Json& added) {
  // A backslash followed by n becomes a line break.
  for (const auto& [name, text] : added.members()) allTerms[language][name] = replaced(text.text(), "\\n", "\n");
}

void setTermLanguage(std::string language) { termsSpeak = std::move(language); }
const std::string& termLanguage() { return termsSpeak; }
