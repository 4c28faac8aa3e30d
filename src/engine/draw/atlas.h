// Places pictures, letters and symbols side by side on shelves, on the pages of up to four array textures. When the first texture is full,
// the atlas grows by adding others, so nothing has to be copied.
#pragma once
#include <cstdint>
#include <vector>

constexpr int pageSize = 1024, firstLarge = 100;                   // firstLarge: from this page on, a sprite has a texture of its own
constexpr int firstPages = 8, morePages = 4, mostAtlasPages = 20;  // pages in the first texture, in each other one, and in total

class Atlas {
 public:
  struct Spot {
    int page = -1, x = 0, y = 0;
  };
  Spot place(int w, int h, bool drawn);  // drawn: there is a graphics driver, so its textures have to grow, too
  void upload(const Spot& spot, int w, int h, const uint8_t* from);
  void makePages();                    // creates the textures, empty
  void forget() { textures.clear(); }  // the driver has lost them, so they aren't deleted
  void bind() const;                   // binds each texture to a texture unit of its own
  bool isWide() const { return textures.size() > 1; }
  void empty() {
    shelves.clear();
    page = next = 0;
    full = false;
  }

  int pages = 1, room = 1;  // there are `pages` now; place() adds more if they are full and fewer than `room`
  bool full = false;

 private:
  struct Shelf {
    int page, y, high, used;
  };
  Spot find(int w, int h);
  void grow(bool drawn);

  std::vector<Shelf> shelves;
  int page = 0, next = 0;
  std::vector<unsigned> textures;
};

unsigned makeTexture(unsigned format, int w, int h, int pages = 1);  // creates a texture and binds it
