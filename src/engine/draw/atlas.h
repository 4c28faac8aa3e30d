// Where pictures, letters and symbols lie: side by side on shelves, on the pages of up to four array textures. It grows by a texture of its
// own each time, so that nothing has to be copied, and nothing is there twice.
#pragma once
#include <cstdint>
#include <vector>

constexpr int pageSize = 1024, firstLarge = 100;                   // sprites from page firstLarge on have a texture of their own
constexpr int firstPages = 8, morePages = 4, mostAtlasPages = 20;  // of the first texture, of each other one, and of all

class Atlas {
 public:
  struct Spot {
    int page = -1, x = 0, y = 0;
  };
  Spot place(int w, int h, bool drawn);  // drawn: there is a driver, whose texture grows with it
  void upload(const Spot& spot, int w, int h, const uint8_t* from);
  void makePages();                    // the textures, with nothing in them
  void forget() { textures.clear(); }  // the driver has lost them
  void bind() const;                   // all, one after the other
  bool isWide() const { return textures.size() > 1; }
  void empty() {
    shelves.clear();
    page = next = 0;
    full = false;
  }

  int pages = 1, room = 1;  // it grows to "room" pages without ado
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

unsigned makeTexture(unsigned format, int w, int h, int pages = 1);  // and binds it
