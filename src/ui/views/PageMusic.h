// The music of the town and of its pages. Of the pages that are open the latest is heard, without one the town's own.
// Each piece goes on where it was when another took its place. A page names its piece in its view:   set: {bgm: music/title}
#pragma once
#include <string>

class PageMusic {
 public:
  PageMusic() = default;
  PageMusic(const PageMusic&) = delete;
  ~PageMusic() { stop(); }
  void play(const std::string& clip);
  void stop();
  static void ofTown(const std::string& clip);  // what lies below the pages; empty: he leaves the town, and pages are silent

 private:
  int ticket = 0;  // while it plays
};
