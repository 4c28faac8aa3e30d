// The rules of the arenas, from rows of base_explain that are written in sections.
#pragma once
#include "ui/screens.h"

struct Base_explain;

namespace arenas {

struct RuleSection {
  std::string heading, lines;
};

Ref<Base_explain> explanation(int eid);  // an empty one where there is none

// content: sections between "|", each a heading and its lines between "*".
std::vector<RuleSection> ruleSections(const std::string& content);
// The headings stand in the row's name, and their texts in its content, both between "|".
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

// Lies over the screen that has it.
class RulePage : public Component {
 public:
  Ref<RuleText> txt_rule;
  void open(const std::vector<RuleSection>& rules);
};

}  // namespace arenas
