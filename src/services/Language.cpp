/*
 * Looks up texts by key and fills in their arguments. DebugGet and said go through look(), which
 * checks a pattern with fits() before it formats, so a text with wrong places is logged and comes
 * back empty. Get splits at a mark instead and needs no such check. GetCover reads its terms
 * directly.
 */
#include "services/Language.h"

#include <charconv>

#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "services/listed.h"

// Returns whether there is an argument for each place such as {0}, and whether all braces are closed.
static bool fits(std::string_view pattern, size_t arguments) {
  for (size_t i = 0; i < pattern.size(); ++i) {
    if (pattern[i] != '{' && pattern[i] != '}') continue;
    // A doubled brace stands for the character itself and takes no argument.
    if (i + 1 < pattern.size() && pattern[i + 1] == pattern[i]) {
      ++i;
      continue;
    }
    // A closing brace without an opening one gets npos here and fails, like an unclosed one.
    const size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
    if (end == std::string_view::npos) return false;
    size_t index = 0;
    const auto [stop, error] = std::from_chars(pattern.data() + i + 1, pattern.data() + end, index);
    // The whole place must be a number: {} and {0:x} fail, and so does {1} with one argument.
    if (error != std::errc() || stop != pattern.data() + end || index >= arguments) return false;
    i = end;
  }
  return true;
}

static std::string look(std::string_view key, const TextArguments* arguments, bool isKey) {
  const std::string found = term(key);
  if (found.empty() && isKey && hasTerms()) logError("there is no text " + std::string(key));
  if (!arguments || found.empty()) return found;
  if (fits(found, arguments->size())) return format(found, *arguments);
  logError("<color=red>Error LanguageID:" + std::string(key) + "</color>");
  return {};
}

// True if the key is the number of a text. Any other key may be the text itself.
static bool isWholeNumber(std::string_view key) { return !key.empty() && key != "0" && key.find_first_not_of("0123456789") == key.npos; }

std::string Language::DebugGet(std::string_view key, const TextArguments* arguments) { return look(key, arguments, isWholeNumber(key)); }
std::string Language::said(TextId id, const TextArguments* arguments) { return look(id.key(), arguments, bool(id)); }

std::string Language::DebugGet(std::string_view info) {
  // One empty argument makes {0} vanish instead of staying visible. A text with {1} doesn't fit,
  // so the caller gets info back.
  const std::string empty[] = {""};
  const TextArguments arguments = empty;
  const std::string found = DebugGet(info, &arguments);
  return found.empty() ? std::string(info) : found;
}

std::string listed(const std::vector<std::string>& words) { return join(words, say("Words/between")); }

// Puts the arguments in place of the marks. One extra argument goes to the end; any more are ignored.
std::string Language::Get(std::string_view key, const TextArguments* replaceStrings, char mark) {
  const std::string found = DebugGet(key, nullptr);
  if (!replaceStrings) return found;
  const std::vector<std::string> pieces = splitAll(found, std::string_view(&mark, 1));
  // Without a mark nothing is appended, not even the extra argument.
  if (pieces.size() == 1) return found;
  std::string all;
  for (size_t i = 0; i < pieces.size(); ++i) {
    all += pieces[i];
    // With x and y, "a#b#c" becomes "axbyc"; with x alone "axbc", as the marks are gone after the
    // split.
    if (i < replaceStrings->size()) all += (*replaceStrings)[i];
  }
  return all;
}

std::string Language::GetCover(int key, TextArguments values) {
  const std::string found = term("Cover/" + text(key));
  if (values.empty() || found.empty()) return found;
  if (fits(found, values.size())) return format(found, values);
  logError(text(key) + "   " + text(values.size()) + "   " + found + "     its places and the values differ");
  // Unlike look(), this keeps the unfilled pattern, so the player still sees a text.
  return found;
}
