// Moving pictures as Ogg Theora, without sound. Both sides of a picture are multiples of 16.
#pragma once
#include <memory>

#include "engine/draw/painter.h"

class VideoWriter {
 public:
  VideoWriter(int width, int height, int frameRate);
  ~VideoWriter();
  void add(const Bitmap& picture, bool last);
  const std::string& bytes() const;

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};

class VideoReader {
 public:
  explicit VideoReader(std::string_view bytes);  // throws with a sentence when it is no film
  ~VideoReader();
  int frameCount() const;
  double frameRate() const;
  const Bitmap& frame(int number);  // in any order; the next one is the cheapest
  bool isWhole();                   // each can be read

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
