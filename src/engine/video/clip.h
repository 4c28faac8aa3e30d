// A film from a bundle. Its captions are separate from the pictures, so that one film serves all languages.
#pragma once
#include "engine/core/describe.h"

struct VideoCaption {
  float at = 0, until = 0;
  std::string text;  // the text's id
};

struct VideoSound {
  float at = 0;
  std::string name, bus;
  float volume = 1;
};

struct VideoClip : Object {
  std::string bytes;
  std::vector<VideoCaption> captions;
  std::vector<VideoSound> track;
};
