// For a hero's tip: the side that tells of his bonds. Today's tip has none.
#pragma once
#include "engine/interface/widgets.h"

namespace town {

// The side of a hero's tip that tells of his bonds, line by line.
class fetterContent : public Component {
 public:
  enum Tone { grey, white, orange };
  static std::string starToChs(int star);
  static std::string pre(std::string_view key);  // the label of a stat, "hp" or "$hp"
  static void appendText(Text& txt, int type, const std::string& info);
  void clear();
};

}  // namespace town
