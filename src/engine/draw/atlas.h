// Where pictures lie in an array texture: side by side on shelves.
#pragma once
#include <cstdint>
#include <vector>

constexpr int pageSize = 1024;

class Atlas {
 public:
  explicit Atlas(int unit) : unit(unit) {}
  struct Spot {
    int page = -1, x = 0, y = 0;
  };
  Spot place(int w, int h, bool drawn);  // drawn: there is a driver, whose texture grows with it
  void upload(const Spot& spot, int w, int h, const uint8_t* from);
  void makePages();  // the texture, with nothing in it
  void empty() { shelves.clear(), page = next = 0, full = false; }

  const int unit;           // the driver's; 0 for pictures, 1 for masks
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

void soften(unsigned kind);  // the bound texture, where it is stretched
