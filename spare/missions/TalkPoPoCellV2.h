/*
 * A bubble with a name for either side. It starts with Show, and valueToShowUpdate sets the alpha
 * of its box; resetAll overrides the base so that the names go with the line.
 */
#pragma once
#include "features/missions/talk/bubbles.h"

namespace missions {

class TalkPoPoCellV2 : public TalkPoPoCellV3 {
 public:
  Ref<SceneObject> nameObjMe, nameObjNpc;
  Ref<Text> txt_NameMe, txt_NameNpc;

  void setText(const std::string& name, const std::string& line, bool isLeft, Callback<> talkEnd = {}, Callback<> moveEnd = {});
  void resetAll() override;
  void valueToShowUpdate(float alpha) { object().box->alpha = alpha; }
  void onStart() override { Show(.4f); }

 private:
  void showName(const std::string& name, bool isLeft);
};

}  // namespace missions
