// Describes in words what a tour's pictures show, and what requests change in the player's belongings. The file beside the tour keeps these
// readings, and each run is compared with it.
#pragma once
#include <functional>
#include <initializer_list>
#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>

class Box;
using Lines = std::vector<std::string>;

// Returns what the last of these frames shows, except the parts named `without`.
Lines readScreen(const std::function<void()>& frames, std::initializer_list<std::string_view> without = {});
Lines readPicture(const std::function<void()>& frames);  // with the world below the interface
Lines readWorld();
Lines statesOf(const Box& box);  // such as "locked" or "purple"

class Readings {
 public:
  void add(const std::string& picture, const Lines& seen);
  void addLeft(const std::string& picture, const Lines& seen);  // adds how the page looked when the player left it, if that has changed
  // These four add lines to the next picture.
  void did(const Lines& requests) { note("did: ", requests); }
  void told(const Lines& lines) { note("told: ", lines); }            // short notices, and what guides said
  void fought(const std::string& line) { note("fought: ", {line}); }  // the course of a fight
  void passed(const Lines& views) { note("passed: ", views); }        // views that opened and closed again
  void end();
  bool hold(const std::string& file, std::ostream& answers) const;  // false: there are differences, which it prints
  void keep(const std::string& file) const;

 private:
  struct Picture {
    std::string name, title;
    Lines lines, shown;  // lines: as the file lists them, in full or as changes to another picture. shown: all that it shows
    Lines deeds = {};    // what happened before it
  };
  static std::vector<Picture> kept(const std::string& file);
  static const Picture* latest(const std::vector<Picture>& pictures, const std::string& name);
  void add(const std::string& picture, const Lines& seen, const Picture& before);
  void note(const std::string& how, const Lines& what);
  std::vector<Picture> pictures;
  Lines deeds;
};
