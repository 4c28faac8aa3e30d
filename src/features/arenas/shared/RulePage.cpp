/*
 * Cuts the texts of rules into headed sections and shows them on a page. Rows come from
 * explanation, are split by ruleSections or ruleChapters according to their format, and go to
 * RulePage::open.
 */
#include "features/arenas/shared/RulePage.h"

#include "data/columns.h"
#include "data/general.h"
#include "data/table.h"

namespace arenas {

DESCRIBE("RuleSectionPart", RuleSectionPart, void, txtHeading, txtLines);
DESCRIBE("RuleText", RuleText, void, section);
DESCRIBE("RulePage", RulePage, void, txt_rule);

Ref<Base_explain> explanation(int eid) {
  static const Table<Base_explain> explanations{"base_explain"};
  const Ref<Base_explain> row = explanations.first("eid=?", {eid});
  // The empty row spares callers a check for null.
  return row ? row : make<Base_explain>();
}

std::vector<RuleSection> ruleSections(const std::string& content) {
  std::vector<RuleSection> sections;
  for (const std::string& section : split(content, '|')) {
    std::vector<std::string> items = split(section, '*');
    if (items.empty()) continue;
    // The first piece is the heading: "Points*Win 10*Lose 5" gives "Points" with two lines.
    const std::string heading = items[0];
    items.erase(items.begin());
    sections.push_back({heading, join(items, "\n")});
  }
  return sections;
}

std::vector<RuleSection> ruleChapters(const Base_explain& row) {
  std::vector<RuleSection> sections;
  // The number of sections so far is also the index of the text that belongs to this heading, as
  // each heading adds exactly one.
  for (const std::string& heading : split(row.name, '|'))
    sections.push_back({heading, std::string(trimmed(pieceOf(row.content, int(sections.size()), '|')))});
  return sections;
}

void RuleSectionPart::UpdateUI() {
  setText(txtHeading, Data().heading);
  setText(txtLines, Data().lines);
}

void RulePage::open(const std::vector<RuleSection>& rules) {
  txt_rule->show(rules);
  object().setActive(true);
}

}  // namespace arenas
