// What screens show a value with: stars for a hero's growth, a crown for a quality, labels with a fixed beginning and end.
#pragma once
#include "engine/interface/blocks.h"

// It stands beside the kit's stars. Stars of one colour grow in number, then the next colour begins with one.
class StarImageV2 : public Component {
 public:
  virtual void Grow(int grow);
  void Star(int count);
  void StarNumBG(int count);
  void setNum(int count) { Star(count); }
  void SetGrey(bool grey);
};
using StarImage = StarImageV2;
using Star5Comp2 = StarImageV2;
using RiseStar = StarImageV2;

// One star, and how many it stands for.
class StarImageV3 : public StarImageV2 {
 public:
  Ref<Text> txt_num;
  void Grow(int grow) override;
};

// Beside a picture: a crown in the colour of a quality, or nothing.
class QualityImage : public Component {
 public:
  void Quality(int index);  // -1: none
  int Quality() const { return qualityIndex; }

 private:
  int qualityIndex = -1;
};
