/*
 * Small helpers for views: icon paths, colours, layers, the place of a tip, and text. They keep
 * nothing between calls except constant colour tables.
 */
#include "spare/ui/Func.h"

#include "engine/io/hash.h"
#include "ui/views/UIController.h"

std::string Func::GetURL_Ico(std::string_view type, std::string_view id) {
  const char* folder = type == "i"                   ? "icon/item/"
                       : type == "e"                 ? "icon/equip/"
                       : type == "p" || type == "pp" ? "icon/roleHead/"
                       : type == "t"                 ? "icon/title/"
                                                     : "";
  // An unknown type gives an empty path, not the bare id.
  return *folder ? folder + std::string(id) : "";
}

int Func::getItemIdByuType(std::string_view type) { return type == "gold" ? 1 : type == "spar" ? 2 : type == "action" ? 5 : 0; }

void Func::SetGreyOnce(const Ref<SceneObject>& object, bool grey) {
  if (object && object->box) object->box->grey = object->box->greyAlone = grey;
}

const std::vector<Colour>& Func::getPetColor() {
  static const std::vector<Colour> colours{0x115544, 0x115544, 0x3355AA, 0x7711BB, 0xDD5500, 0xFB9997, 0xFB9997};
  return colours;
}

const std::vector<Colour>& Func::GotoPetColor() {
  static const std::vector<Colour> colours{0xCC7722, 0x000000};
  return colours;
}

void Func::SetObjectLayer(const Ref<SceneObject>& object, int layer) {
  // An inactive object keeps its layer, and so does everything below it.
  if (!object || !object->active()) return;
  object->layer = layer;
  for (SceneObject* child : object->children()) SetObjectLayer(child, layer);
}

// Positions are those of the box's middle, measured from the canvas's middle. With a canvas of 800
// and a box of 200, a wish of 350 would reach 450, past the edge at 400, so it becomes 300; -350
// becomes -300.
static float within(float canvas, float box, float wished) {
  if (box / 2 - wished > canvas / 2) return (box - canvas) / 2;
  return canvas / 2 < box / 2 + wished ? (canvas - box) / 2 : wished;
}

Vec2 Func::SetCurrTipInfoPosition(Vec2 canvas, Vec2 box, Vec2 wished) {
  return {within(canvas.x, box.x, wished.x), within(canvas.y, box.y, wished.y)};
}

void Func::closeSceneBG(bool isShow) {
  townBehind(isShow);
  UIController::SetShowHide(isShow);
}

// Puts the first of with in place of the first mark, and so on: "a#b#c" with 1 and 2 gives
// "a1b2c". Marks beyond the list vanish, one spare entry lands at the end, and a text without
// marks stays as it is.
std::string Func::StringReplace(std::string_view text, const std::vector<std::string>& with, char mark) {
  const std::vector<std::string> pieces = splitAll(text, std::string_view(&mark, 1));
  if (pieces.size() < 2) return std::string(text);
  std::string all;
  for (size_t i = 0; i < pieces.size(); ++i) all += pieces[i] + (i < with.size() ? with[i] : "");
  return all;
}

std::string Func::StrToMD5(std::string_view text) { return md5(text); }

Json Func::initAddProperty() {
  Json all = Json::members({});
  for (const char* name :
       {"heroAtkAdd", "heroCrit", "heroCritDamage", "towerAtkAdd", "towerAtkSpeedAdd", "fairyAtkAdd", "fairyAtkSpeedAdd", "sparDownChance"})
    all.set(name, 0);
  return all;
}
