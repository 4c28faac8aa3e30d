// The command "answers" lists the questions of lower floors, with the files that answer them. The symbol table has the questions' names.
#include <cxxabi.h>
#include <elf.h>
#include <link.h>

#include <cstdlib>
#include <cstring>

#include "drive/drive.h"
#include "engine/core/answer.h"
#include "engine/core/text.h"
#include "engine/io/files.h"

static uintptr_t programBegins() {
  uintptr_t base = 0;
  // The callback returns 1 to stop at the first entry, which is the main program. Its address is
  // what the system added to the addresses in the file when it loaded the program.
  dl_iterate_phdr([](dl_phdr_info* program, size_t, void* found) { return *static_cast<uintptr_t*>(found) = program->dlpi_addr, 1; },
                  &base);
  return base;
}

static std::string readable(const char* symbol) {
  int status = 0;
  // Returns null with a status other than 0 if the symbol isn't a C++ name, and then the symbol
  // itself is used. The buffer comes from malloc, so it must be freed, and free accepts null.
  char* const name = abi::__cxa_demangle(symbol, nullptr, nullptr, &status);
  const std::string told = status == 0 ? name : symbol;
  std::free(name);
  // Cuts off an ABI tag. Without one, find returns npos and the whole name stays.
  return told.substr(0, told.find("[abi:"));
}

template <class T> static T at(const std::string& bytes, size_t place) {
  T value{};
  // A place beyond the end gives zeros. The bytes are copied because a record in the string
  // needn't be aligned.
  if (place + sizeof value <= bytes.size()) std::memcpy(&value, bytes.data() + place, sizeof value);
  return value;
}

// Returns the names of global variables, by address. Empty if the program has no symbols.
static std::map<const void*, std::string> namesOfData() {
  std::map<const void*, std::string> names;
  const std::string program = readFile("/proc/self/exe");
  const auto head = at<ElfW(Ehdr)>(program, 0);
  const auto section = [&](size_t index) { return at<ElfW(Shdr)>(program, head.e_shoff + index * head.e_shentsize); };
  for (size_t i = 0; i < head.e_shnum; ++i) {
    if (section(i).sh_type != SHT_SYMTAB) continue;
    // A symbol table's sh_link is the index of the section that holds its names.
    const size_t texts = section(section(i).sh_link).sh_offset;
    // The low four bits of st_info are the symbol's type. STT_OBJECT stands for data, so functions
    // are left out.
    for (size_t place = section(i).sh_offset; place < section(i).sh_offset + section(i).sh_size; place += sizeof(ElfW(Sym)))
      if (const auto symbol = at<ElfW(Sym)>(program, place); (symbol.st_info & 15) == STT_OBJECT && texts + symbol.st_name < program.size())
        names[reinterpret_cast<const void*>(programBegins() + symbol.st_value)] = program.c_str() + texts + symbol.st_name;
  }
  return names;
}

static const DriveCommand answers{"answers", "[TEXT]", [](Drive&, DriveWords& words) {
                                    const std::map<const void*, std::string> names = namesOfData();
                                    std::vector<std::string> told;
                                    for (const auto& [question, place] : Answer::places()) {
                                      // Steps back from the first name behind the address. With
                                      // names at 100 and 140, a question at 116 finds 140 and then
                                      // takes 100, the array it lies in.
                                      const auto name = names.upper_bound(question);  // the question may be an element of an array
                                      const std::string line =
                                          (name == names.begin() ? "" : readable(std::prev(name)->second.c_str()) + "  ") + place;
                                      // Without TEXT this finds the empty string in every line and
                                      // lists them all.
                                      if (line.find(words.rest) != std::string::npos) told.push_back(line);
                                    }
                                    std::ranges::sort(told);
                                    return join(told, "\n");
                                  }};
