// pack [--content DIR] [--art DIR] [--out DIR] [--sources DIR]
#include <cstdio>
#include <stdexcept>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

// Turns the command line into PackOptions, holds a lock in the output folder while it packs, and
// reports what came of it. Wrong usage ends with 2; problems in the content or an exception end
// with 1, so a script can rely on 0 for a clean run.
int main(int count, char** words) try {
  static const std::map<std::string_view, std::string PackOptions::*> names{{"--content", &PackOptions::content},
                                                                            {"--art", &PackOptions::art},
                                                                            {"--out", &PackOptions::out},
                                                                            {"--sources", &PackOptions::sources}};
  // PackOptions leaves sources empty, so these folders are the default of the command line alone.
  PackOptions options{.sources = "src,spare,world"};
  for (int i = 1; i < count; i += 2) {
    const auto name = names.find(words[i]);
    // Words come in pairs, so a name at the very end has no value: with count 4, words[3] is such
    // a name.
    if (name == names.end() || i + 1 == count) {
      std::fprintf(stderr, "pack [--content DIR] [--art DIR] [--out DIR] [--sources DIR]\nIt signs with the makers' key in %s\n",
                   ownMakersKey().c_str());
      return 2;
    }
    // The arrow binds before the member pointer. If an option comes twice, the last value counts.
    options.*name->second = words[i + 1];
  }
  if (!claimFile(options.out + ".lock", 900)) throw std::runtime_error("another one has been packing for a quarter of an hour");
  // Has to be read before pack(), as the comparison below needs the old state. On a first run it
  // stays empty, which keeps the notice about realms quiet.
  const std::string sumOfTables = options.out + "/tables.txt", before = isFile(sumOfTables) ? readFile(sumOfTables) : "";
  const PackResult result = pack(options);
  for (const Problem& problem : result.problems)
    std::fprintf(stderr, "%s%s\n", problem.file.empty() ? "" : format("{0}/{1}:{2}: ", options.content, problem.file, problem.line).c_str(),
                 problem.text.c_str());
  if (!result.written.empty()) std::printf("packed %zu of the game's files anew\n", result.written.size());
  if (!before.empty() && readFile(sumOfTables) != before)
    std::puts("The tables are others now: a realm that runs has to be started anew, and lets nobody in until then");
  return !result.problems.empty();
} catch (const std::exception& problem) {
  std::fprintf(stderr, "pack: %s\n", problem.what());
  return 1;
}
