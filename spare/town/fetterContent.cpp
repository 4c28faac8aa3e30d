/*
 * Builds labels and coloured text for a hero's tip, and removes the text rows again.
 */
#include "spare/town/fetterContent.h"

#include <map>

DESCRIBE("fetterContent", town::fetterContent, void, clear);

namespace town {

std::string fetterContent::starToChs(int star) {
  static constexpr const char* digits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  // Outside 0 to 9 the result is empty.
  return star >= 0 && star <= 9 ? digits[star] : "";
}

std::string fetterContent::pre(std::string_view key) {
  static const std::map<std::string_view, std::string> names{{"hp", "生命"},   {"atkW", "物攻"}, {"atkM", "魔攻"},    {"defW", "物防"},
                                                             {"defM", "魔防"}, {"spd", "速度"},  {"skillPr", "特技"}, {"lucky", "幸运"}};
  // The test counts as 1 or 0, so just a leading "$" is cut off; an unknown key yields the bare
  // prefix.
  const auto found = names.find(key.substr(key.starts_with('$')));
  return "基础" + (found == names.end() ? "" : found->second);
}

void fetterContent::appendText(Text& txt, int type, const std::string& info) {
  static constexpr const char* tones[] = {"#CECECEFF", "#FFFFFFFF", "#FFBA30FF"};
  // Tone is the index into tones; any other type is added without colour.
  txt.text += type >= grey && type <= orange ? format("<color=\"{0}\">{1}</color>", tones[type], info) : info;
}

void fetterContent::clear() {
  // Destroys the objects that carry the texts, not just the texts.
  for (const Ref<Text>& row : object().allBelow<Text>()) destroy(Ref<SceneObject>(&row->object()));
}

}  // namespace town
