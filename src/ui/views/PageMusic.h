// The music of the town and its pages. The page opened last plays its music; without one, the town does.
// Each piece goes on where it was interrupted. A page names its piece in its view:   set: {bgm: music/title}
#pragma once
#include <string>

class PageMusic {
 public:
  PageMusic() = default;
  PageMusic(const PageMusic&) = delete;
  ~PageMusic() { stop(); }
  void play(const std::string& clip);
  void stop();
  static void ofTown(const std::string& clip);  // the town's own music; empty: the player leaves the town, and pages are silent

 private:
  int ticket = 0;  // 0: no music wanted
};
