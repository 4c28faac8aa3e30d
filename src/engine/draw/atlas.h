// Where pictures, letters and symbols lie in an array texture: side by side on shelves.
#pragma once
#include <cstdint>
#include <vector>

constexpr int pageSize = 1024, firstLarge = 100;  // sprites from page firstLarge on have a texture of their own

class Atlas {
 public:
  struct Spot {
    int page = -1, x = 0, y = 0;
  };
  Spot place(int w, int h, bool drawn);  // drawn: there is a driver, whose texture grows with it
  void upload(const Spot& spot, int w, int h, const uint8_t* from);
  void makePages();               // the texture, with nothing in it
  void forget() { texture = 0; }  // the driver has lost it
  void bind() const;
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
  unsigned texture = 0;
};

unsigned makeTexture(unsigned format, int w, int h, int pages = 1);  // and binds it
