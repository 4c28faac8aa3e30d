// Filters a list of heroes by quality. It shows all again each time it appears.
#pragma once
#include "engine/interface/widgets.h"

class QualityDropDown : public Dropdown {
 public:
  void SetData(Callback<int> callback) { ClickSelect = std::move(callback); }
  int Quality() const { return value < qualities ? value : -1; }
  void onCreate() override;
  void onEnable() override;

 private:
  static constexpr int qualities = 3;
  Callback<int> ClickSelect;
};
