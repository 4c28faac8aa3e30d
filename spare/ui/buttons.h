// Small buttons and marks that screens have as parts.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/blocks.h"

struct TipLvUpVO;
struct User_item;

// A function by its picture and name.
class BtnFuncCell : public Component {
 public:
  Ref<Image> img;
  Ref<Text> txt_name;
  void setIco(const Ref<Base_openFunc>& vo);
  void setIco(BtnFuncCellType btnCellType);
  void moveTo(Vec2 endXY, float time, float delayTimer, Callback<> then = {});
  BtnFuncCellType BtnType() const { return currType; }

 private:
  BtnFuncCellType currType{371};
};

class BtnShowRule : public Component {
 public:
  int eid = 0;
  void OnClickShow();
};

// In a button: a price with its currency.
class RichButton : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> label;
  void initData(const std::string& label, const std::string& icon, const std::string& num);
};

// One level, or as many as he can pay.
struct OneKeyLvUpBtnsVO : Object {
  OneKeyLvUpBtnsVO(Ref<TipLvUpVO> data, Callback<> CB_ClickMin, Callback<> CB_ClickMax)
      : data(std::move(data)), CB_ClickMin(std::move(CB_ClickMin)), CB_ClickMax(std::move(CB_ClickMax)) {}
  Ref<TipLvUpVO> data;
  Callback<> CB_ClickMin, CB_ClickMax;
};
class OneKeyLvUpBtns : public Component {
 public:
  Ref<Text> txtMax;
  void SetData(const Ref<OneKeyLvUpBtnsVO>& given);
  void OnClickOne();
  void OnClickMax();
  void OnClickClose() { object().setActive(false); }

 private:
  Ref<OneKeyLvUpBtnsVO> vo;
};

// A star that is half (1) or wholly (2) silver or golden.
class OneStar : public Box {
 public:
  enum { TYPE_NORMAL, TYPE_SILVER, TYPE_Gold };
  int typeCurrent = TYPE_NORMAL, _value = 1;
  void setStarType(int type, int value) {
    typeCurrent = type;
    _value = value;
  }
  Vec2 want(float) override { return {28, 28}; }
  void paint(Painter& to) override;
};

class PointCell : public Component {  // the dot of one page
 public:
  Ref<SceneObject> obj_On, obj_Off;
  void SetOn(bool value);
};
