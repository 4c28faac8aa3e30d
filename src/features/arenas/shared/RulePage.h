// The rules of the arenas, from rows of base_explain that are written in sections.
#pragma once
#include "engine/interface/widgets.h"

struct Base_explain;

namespace arenas {

Ref<Base_explain> explanation(int eid);  // an empty one where there is none

// content: sections between "|", each a heading and its lines between "*". width: in wide letters, for the heading to stand in the middle.
std::string ruleSections(const std::string& content, int width, bool underlined = true);
// The headings stand in the row's name, and their texts in its content, both between "|".
std::string ruleChapters(const Base_explain& row);

// Lies over the screen that has it.
class RulePage : public Component {
 public:
  Ref<Text> txt_rule;
  void open(std::string rules);
};

}  // namespace arenas
