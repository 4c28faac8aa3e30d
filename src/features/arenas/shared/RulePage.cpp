#include "features/arenas/shared/RulePage.h"

#include "data/columns.h"
#include "data/general.h"
#include "data/table.h"

namespace arenas {

DESCRIBE("RulePage", RulePage, void, txt_rule);

static std::string repeated(std::string_view piece, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) all += piece;
  return all;
}

Ref<Base_explain> explanation(int eid) {
  static const Table<Base_explain> explanations{"base_explain"};
  const Ref<Base_explain> row = explanations.first("eid=?", {eid});
  return row ? row : make<Base_explain>();
}

std::string ruleSections(const std::string& content, int width, bool underlined) {
  std::string page;
  for (const std::string& section : split(content, '|')) {
    const std::vector<std::string> items = split(section, '*');
    if (items.empty()) continue;
    page += repeated("  ", width - int(len16(items[0]))) + "<size=24>" + items[0] + "</size>\n";
    if (underlined) page += repeated("—", width) + "\n";
    for (size_t i = 1; i < items.size(); ++i) page += items[i] + "\n";
    if (items.size() > 1) page += "\n";
  }
  return page;
}

std::string ruleChapters(const Base_explain& row) {
  std::string page;
  int index = 0;
  for (const std::string& heading : split(row.name, '|'))
    page += repeated(" ", 31) + "<size=24>" + heading + "</size>\n" + repeated("_", 39) + "\n" + pieceOf(row.content, index++, '|');
  return page;
}

void RulePage::open(std::string rules) {
  setText(txt_rule, std::move(rules));
  object().setActive(true);
}

}  // namespace arenas
