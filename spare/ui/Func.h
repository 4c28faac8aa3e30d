// More small services of the kind of ui/func/Func.h.
#pragma once
#include "ui/func/Func.h"

namespace Func {
inline int DayInterval(int64_t t1, int64_t t2) { return toInt(float(t1 - t2) / 86400); }
std::string GetURL_Ico(std::string_view type, std::string_view id);
const std::vector<Colour>& GotoPetColor();
Vec2 SetCurrTipInfoPosition(Vec2 canvas, Vec2 box, Vec2 wished);  // moved into the canvas; all from its middle
void SetGreyOnce(const Ref<SceneObject>& object, bool grey);      // itself alone
void SetObjectLayer(const Ref<SceneObject>& object, int layer);
std::string StrToMD5(std::string_view text);
std::string StringReplace(std::string_view text, const std::vector<std::string>& with, char mark = '#');
void closeSceneBG(bool isShow);               // the town behind a full screen
int getItemIdByuType(std::string_view type);  // not the ids that award texts use
const std::vector<Colour>& getPetColor();
Json initAddProperty();
}  // namespace Func
