// Pictures by name, kept in the atlas like letters: each in exactly the size in which it is shown.
// Names say what kind they are: "items/chest", "skills/lance", "portraits/humans/marshal", "symbols/envelope", "backdrops/town",
// "scenery/well", "effects/fireball", "units/knight" and "foes/knight" (all frames, in own and in enemy colours), "figures/knight" (only
// standing).
#pragma once
#include "engine/core/question.h"
#include "engine/draw/painter.h"

// Where pictures come from. About: kind (the first part of the names above), size, focus [x, y], frames [[x, y, w, h, anchor x, anchor y]],
// play {state: [[frame, ms]]}, ms, slice, out, tile. Bytes: a PNG or JPEG. Nothing: not there (yet).
extern Question<const Json*(std::string_view name)> pictureAbout;
extern Question<std::string(std::string_view name)> pictureBytes;
extern Question<std::string(std::string_view name)> pictureInText;  // the whole name of what a text calls "gold" or "i_1001"
// Answers both from the folder that tools/art/prepare.sh made, and "kit/…" from the kit's. For tests and tools.
void usePictureFolder(const std::string& art = "art", const std::string& kit = "content/kit");

class Pictures {
 public:
  explicit Pictures(Painter& painter);
  ~Pictures();
  Pictures(const Pictures&) = delete;

  bool has(std::string_view name) const;
  // Sizes in units. Nothing for a name that isn't there; whoever shows it draws a tinted cell with the name.
  Sprite picture(std::string_view name, float w, float h);  // fitted into it, in its own proportions
  // Cut round the head. fading: over so many units its sides do.
  Sprite bust(std::string_view portrait, float w, float h, float shown, float head, float fading = 0);
  Sprite backdrop(std::string_view name, float w, float h, float top = 0,
                  float high = 0);                   // top: what is cut above. high: of the whole, 0 in proportion
  Sprite symbol(std::string_view name, float size);  // a mask, to be tinted
  const Patch& kit(std::string_view name);           // the interface's own textures
  struct Frame {
    Sprite sprite;  // none while its sheet is read for the first time; while it is read in another size, what is there, to be stretched
    Vec2 size, anchor;
  };
  Frame frame(std::string_view name, int number, float scale);  // of a figure, building or effect; units in a pixel
  Frame whole(std::string_view name);  // a ground in its own pixels, whatever the window: it is stretched as a camera draws near
  int frameAt(std::string_view name, std::string_view state, double seconds, bool* over = nullptr);  // which frame is due
  void changed();                                                                                    // what was missing may be there now
  bool busy() const;                                                                                 // sheets are being read
  void finish();                                                                                     // waits for them

 private:
  Frame frame(std::string_view name, int number, float scale, bool atOnce);
  Bitmap part(std::string_view name, Rect crop, float w, float h, bool crisp = false, float fading = 0) const;
  template <class Make> Sprite kept(uint64_t key, Make make);
  struct Deep;
  Deep* deep;
  Painter& painter;
};
