// The rules of the arenas, from rows of base_explain that have several sections.
#pragma once
#include "ui/screens.h"

struct Base_explain;

namespace arenas {

struct RuleSection {
  std::string heading, lines;
};

Ref<Base_explain> explanation(int eid);  // returns an empty row if there is none with this id

// content: sections separated by "|". Each has a heading and lines, separated by "*".
std::vector<RuleSection> ruleSections(const std::string& content);
// The row's name has the headings, and its content the texts, both separated by "|".
std::vector<RuleSection> ruleChapters(const Base_explain& row);

class RuleSectionPart : public UIDataController<RuleSection> {
 public:
  Ref<Text> txtHeading, txtLines;
  void UpdateUI() override;
};

// Sections below one another, each under its heading.
class RuleText : public Component {
 public:
  Ref<RuleSectionPart> section;
  void show(const std::vector<RuleSection>& sections) { showCopies(section, sections); }
};

// Covers the screen that it belongs to.
class RulePage : public Component {
 public:
  Ref<RuleText> txt_rule;
  void open(const std::vector<RuleSection>& rules);
};

}  // namespace arenas
