// Pictures by name. The atlas keeps each in exactly the size in which it is shown.
// A name begins with the kind of picture: "items/chest", "skills/lance", "portraits/humans/marshal", "symbols/envelope", "backdrops/town",
// "scenery/well", "effects/fireball". "units/knight" and "foes/knight" have all frames of a figure, in own and in enemy colours;
// "figures/knight" has only the standing one.
#pragma once
#include "engine/core/question.h"
#include "engine/draw/painter.h"

// Where pictures come from. pictureAbout describes one: kind (the first part of the names above), size, focus [x, y], frames [[x, y, w, h,
// anchor x, anchor y]], play {state: [[frame, ms]]}, ms (of every frame), and for a Patch slice, out and tile. pictureBytes is a PNG or
// JPEG. Null or empty: the picture doesn't exist, or hasn't arrived yet.
extern Question<const Json*(std::string_view name)> pictureAbout;
extern Question<std::string(std::string_view name)> pictureBytes;
extern Question<std::string(std::string_view name)> pictureInText;  // the full name of a picture that a text calls "gold" or "i_1001"
// For tests and benchmarks: answers the first two from the folder that tools/art/prepare.sh made, and "kit/…" from the kit's folder.
void usePictureFolder(const std::string& art = "art", const std::string& kit = "content/kit");

class Pictures {
 public:
  explicit Pictures(Painter& painter);
  ~Pictures();
  Pictures(const Pictures&) = delete;

  bool has(std::string_view name) const;
  // Sizes are in units. An unknown name gives an empty sprite; paintPicture() then shows the name in a field.
  Sprite picture(std::string_view name, float w, float h);  // fitted into w and h, in its own proportions
  // Cuts a portrait around the head. fading: both sides fade out over this many units.
  Sprite bust(std::string_view portrait, float w, float h, float shown, float head, float fading = 0);
  // top: how much is cut off above. high: height of the whole picture; 0: in proportion to its width.
  Sprite backdrop(std::string_view name, float w, float h, float top = 0, float high = 0);
  Sprite symbol(std::string_view name, float size);  // a mask, to be tinted
  const Patch& kit(std::string_view name);           // the interface's own textures
  struct Frame {
    Sprite sprite;  // empty while its sheet is first read. While a new size is read, it is the old one, to be stretched
    Vec2 size, anchor;
  };
  Frame frame(std::string_view name, int number, float scale);  // of a figure, building or effect. scale: units per pixel
  Frame whole(std::string_view name);  // a ground in its own resolution: it is stretched when a camera comes closer
  int frameAt(std::string_view name, std::string_view state, double seconds, bool* over = nullptr);  // the frame after so many seconds
  void changed();     // call this when missing pictures may have arrived
  bool busy() const;  // some pictures are still being read
  void finish();      // waits until all are read

 private:
  Frame frame(std::string_view name, int number, float scale, bool atOnce);
  Bitmap part(std::string_view name, Rect crop, float w, float h, bool crisp = false, float fading = 0) const;
  template <class Make> Sprite kept(uint64_t key, Make make);
  struct Deep;
  Deep* deep;
  Painter& painter;
};
