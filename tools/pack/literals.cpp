// The texts that the code names word for word have to be there.
#include <algorithm>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

namespace {
struct SourceLine {
  std::string file;
  int number;
  std::string_view text;

  // What follows each call of that name, up to the next comma or bracket.
  std::vector<std::string> firstArguments(std::string_view call) const {
    std::vector<std::string> all;
    for (size_t at = text.find(call); at != text.npos; at = text.find(call, at + 1)) {
      if (at && (isalnum(uint8_t(text[at - 1])) || text[at - 1] == '_')) continue;
      const std::string_view rest = text.substr(at + call.size());
      all.emplace_back(rest.substr(0, rest.find_first_of(",)")));
    }
    return all;
  }
  std::vector<std::string> quotedArguments(std::string_view call) const {
    std::vector<std::string> all;
    for (const std::string& argument : firstArguments(call))
      if (std::ranges::count(argument, '"') == 2 && argument.starts_with('"') && argument.ends_with('"'))
        all.push_back(argument.substr(1, argument.size() - 2));
    return all;
  }
};
}  // namespace

static void checkTextsIn(Content& content, const SourceLine& line) {
  std::vector<std::string> ids = line.quotedArguments("term(");
  for (const char* call : {"say(", "DebugGet(", "Language::Get("})
    for (const std::string& id : line.firstArguments(call))
      if (isWhole(id)) ids.push_back(id);
  for (const std::string& id : ids)
    if (!content.texts.contains(id)) content.wrong(line.file, line.number, "there is no text " + id);
}

void Content::checkLiterals() {
  for (const std::string& file : options.sources.empty() ? std::vector<std::string>() : listFiles(options.sources, true)) {
    const std::string source = readFile(options.sources + "/" + file);
    int number = 0;
    for (const std::string& text : splitAll(source, "\n"))
      if (++number; !trimmed(text).starts_with("//")) checkTextsIn(*this, {"../" + options.sources + "/" + file, number, text});
  }
}
