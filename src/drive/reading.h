// What the pictures of a tour show, in words. It is kept in a file beside the tour, and each run is held against that.
#pragma once
#include <functional>
#include <iosfwd>
#include <string>
#include <vector>

using Lines = std::vector<std::string>;

Lines readScreen(const std::function<void()>& frames);  // what the last of them shows

class Readings {
 public:
  void add(const std::string& picture, const Lines& seen);
  bool hold(const std::string& file, std::ostream& answers) const;  // false: it shows something else, which is told
  void keep(const std::string& file) const;

 private:
  struct Picture {
    std::string name, title;
    Lines lines, shown;  // what is written of it: all that it shows, or what has changed since the picture before it
  };
  static std::vector<Picture> kept(const std::string& file);
  std::vector<Picture> pictures;
};
