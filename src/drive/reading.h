// What the pictures of a tour show, and what his requests do to his belongings, in words. It is kept in a file beside the tour, and each
// run is held against that.
#pragma once
#include <functional>
#include <initializer_list>
#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>

class Box;
using Lines = std::vector<std::string>;

// What the last of these frames shows.
Lines readScreen(const std::function<void()>& frames, std::initializer_list<std::string_view> without = {});  // but for such parts
Lines readPicture(const std::function<void()>& frames);  // and what stands in the world below it
Lines readWorld();
Lines statesOf(const Box& box);  // how it stands among its kind: "locked", "purple"

class Readings {
 public:
  void add(const std::string& picture, const Lines& seen);
  void addLeft(const std::string& picture, const Lines& seen);        // what it showed when he went on, unless that is the same
  void did(const Lines& requests) { note("did: ", requests); }        // before the next of them, as the other two
  void told(const Lines& lines) { note("told: ", lines); }            // what he was told in a line that is soon gone
  void fought(const std::string& line) { note("fought: ", {line}); }  // the course of a fight
  void passed(const Lines& views) { note("passed: ", views); }        // what opened and is closed again
  void end();
  bool hold(const std::string& file, std::ostream& answers) const;  // false: it shows something else, which is told
  void keep(const std::string& file) const;

 private:
  struct Picture {
    std::string name, title;
    Lines lines, shown;  // what is written of it: all that it shows, or what has changed since another
    Lines deeds = {};    // of him, before it
  };
  static std::vector<Picture> kept(const std::string& file);
  static const Picture* latest(const std::vector<Picture>& pictures, const std::string& name);
  void add(const std::string& picture, const Lines& seen, const Picture& before);
  void note(const std::string& how, const Lines& what);
  std::vector<Picture> pictures;
  Lines deeds;
};
