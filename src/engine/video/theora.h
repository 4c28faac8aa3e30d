// Films as Ogg Theora, without sound. Width and height have to be multiples of 16.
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
  explicit VideoReader(std::string_view bytes);  // throws if it is no film
  ~VideoReader();
  int frameCount() const;
  double frameRate() const;
  const Bitmap& frame(int number);  // in any order; the next frame is the fastest
  bool isWhole();                   // every frame can be read

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
