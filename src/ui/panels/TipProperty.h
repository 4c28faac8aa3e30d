// Shows a few stats by name and value. The panel can slide between two heights.
#pragma once
#include "data/stats/Property.h"
#include "engine/interface/meters.h"
#include "ui/views/UIViewController.h"

struct TipPropertyVo : Object {
  explicit TipPropertyVo(Property stats = {}) : propData(std::move(stats)) {}
  Property propData;
  bool animationPlay = false;
  std::vector<PropertyField> propertyfield{PropertyField::Hp, PropertyField::PAtk, PropertyField::PDef, PropertyField::MAtk};
};

class TipProperty : public UIDataController<TipPropertyVo> {
 public:
  Ref<SceneObject> main, mainNon;  // the stats; the text if there are none
  Ref<StatLine> line;
  float lower = -255, upper = 0;

  void UpdateUI() override;
  void setDirection(int value);  // 1 up, -1 down
  void SetTarget(float lowerStop, float upperStop) {
    lower = lowerStop;
    upper = upperStop;
  }
  void SetVisible(bool value);
};

void showStats(const Ref<TipProperty>& panel, const Property& stats);  // the usual four, without those that are 0
