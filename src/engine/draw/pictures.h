// Pictures by name, kept in the atlas like letters: each in exactly the size in which it is shown.
// Names say what kind they are: "items/chest", "skills/lance", "portraits/marshal", "symbols/envelope", "units/knight".
#pragma once
#include "engine/core/question.h"
#include "engine/draw/painter.h"

// Where pictures come from. About: size, focus [x, y], frames [[x, y, w, h, anchor x, anchor y]], play {state: [[frame, ms]]}, ms,
// slice, out, tile. Bytes: a PNG or JPEG. Nothing: not there (yet).
extern Question<const Json*(std::string_view name)> pictureAbout;
extern Question<std::string(std::string_view name)> pictureBytes;

class Pictures {
 public:
  explicit Pictures(Painter& painter);
  ~Pictures();
  Pictures(const Pictures&) = delete;

  bool has(std::string_view name) const;
  // Sizes in units. Nothing for a name that isn't there; whoever shows it draws a tinted cell with the name.
  Sprite picture(std::string_view name, float w, float h);                                  // fitted into it
  Sprite bust(std::string_view portrait, float w, float h, float shown, float head);        // cut round the head
  Sprite backdrop(std::string_view name, float w, float h, float top);                      // top: what is cut above
  Sprite symbol(std::string_view name, float size);                                         // a mask, to be tinted
  const Patch& kit(std::string_view name);                                                  // the interface's own textures
  struct Frame { Sprite sprite; Vec2 size, anchor; };
  Frame frame(std::string_view name, int number, float scale);                              // of a figure, building or effect
  int frameAt(std::string_view name, std::string_view state, float seconds, bool* over = nullptr);  // which frame is due
  void changed();  // what was missing may be there now

 private:
  struct Deep;
  Deep* deep;
  Painter& painter;
};
