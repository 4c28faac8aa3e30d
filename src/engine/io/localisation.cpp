#include "engine/io/localisation.h"

#include <map>

static struct Terms {
  std::map<std::string, std::map<std::string, std::string, std::less<>>> all;
  std::string language = "en";
} terms;

std::string term(std::string_view name) {
  const auto& known = terms.all[terms.language];
  const auto found = known.find(name);
  return found == known.end() ? "" : found->second;
}

void addTerms(const std::string& language, const Json& added) {
  for (const auto& [name, text] : added.members()) terms.all[language][name] = text.text();
}

void setTermLanguage(std::string language) { terms.language = std::move(language); }
const std::string& termLanguage() { return terms.language; }
