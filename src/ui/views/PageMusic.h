// The music of a page. Of those that are open the latest is heard, and after the last of them what played before.
//   PageMusic music;   music.play("music/hero") as it opens, music.stop() as it goes
#pragma once
#include <string>

class PageMusic {
 public:
  PageMusic() = default;
  PageMusic(const PageMusic&) = delete;
  ~PageMusic() { stop(); }
  void play(const std::string& clip);
  void stop();

 private:
  int ticket = 0;  // while it plays
};
