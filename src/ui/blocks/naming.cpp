/*
 * Judges a typed name in two stages: a blank field gets its own message, other text is held
 * against the rules.
 */
#include "ui/blocks/naming.h"

#include "engine/core/letters.h"
#include "engine/core/text.h"

bool hasName(const Ref<InputField>& field, bool tell, TextId rules) {
  constexpr int leastLetters = 2;
  if (!hasWords(field, tell)) return false;
  const std::string name = tidied(field->text);
  return (len16(name) >= leastLetters && name.find_first_of(",<") == std::string::npos) || unmet(tell, rules);
}
