/*
 * Changes how objects look and move, and starts background music. Colours from numbers and strings
 * all pass through UInt32ToColor(), which expects red, green, blue and alpha from the highest byte
 * to the lowest. The tweens report back by sending a message with a given name to an object, so
 * callers pass names instead of callbacks.
 */
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "services/ids.h"
#include "ui/func/Func.h"
#include "ui/func/music.h"

Question<void(bool)> townBehind;

void Func::SetGrey(const Ref<SceneObject>& object, bool grey) {
  if (object && object->box) {
    object->box->grey = grey;
    object->box->greyAlone = false;
  }
}

void Func::SetColor(const Ref<SceneObject>& object, uint32_t rgba) {
  if (!object) return;
  for (const Ref<Image>& image : object->allBelow<Image>(false)) image->tint = UInt32ToColor(rgba);
  for (const Ref<Text>& text : object->allBelow<Text>(false)) text->look.colour = UInt32ToColor(rgba);
}
Colour Func::UInt32ToColor(uint32_t rgba) {
  // 0xFF000080 is split into the colour 0xFF0000 and the alpha 0x80.
  Colour colour(rgba >> 8);
  colour.a = uint8_t(rgba);
  return colour;
}
Colour Func::Obj2Color(const Json& value) {
  // Whole numbers are taken as the colour itself, not as hexadecimal text.
  if (value.kind() == Json::int32 || value.kind() == Json::int64) return UInt32ToColor(uint32_t(as<int64_t>(value)));
  std::string digits = value.text();
  if (digits.find("0x") != std::string::npos) digits = digits.substr(2);
  // Checked before std::stoul, which throws on text without digits. Eight hexadecimal digits are
  // the most that fit into 32 bits. Anything else becomes 0, which is black with no opacity.
  const bool good = !digits.empty() && digits.size() <= 8 && digits.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
  return UInt32ToColor(good ? uint32_t(std::stoul(digits, nullptr, 16)) : 0);
}

// Qualities outside the table use its nearest end, so 9 looks like 6 and -1 like 0.
std::string Func::ColorQuality(int quality) { return std::string(BaseIDSet::COLOR[std::clamp(quality, 0, 6)]); }
std::string Func::ColorQuality(std::string_view text, int quality) {
  return "<color=" + ColorQuality(quality) + ">" + std::string(text) + "</color>";
}

// --- movements that call a function by its name

void Func::TweenValueTo(const Ref<SceneObject>& object, float from, float to, float time, float delay, const std::string& update,
                        const std::string& end, EaseType ease) {
  const Ref<Tween> made =
      tween<float>(from, to, time, {object.get(), [object, update](float value) { object->send(update, std::vector<Any>{value}, false); }},
                   {.ease = ease, .delay = delay, .id = text(object->id())});
  made->onComplete.add(object.get(), [object, end] { object->send(end, {}, false); });
}
void Func::TweenTo(const Ref<SceneObject>& object, float delay, float time, Vec2 to, const std::string& end, Ref<SceneObject> told,
                   const std::string& start, EaseType ease) {
  // Without a separate receiver, the moving object gets both messages itself.
  if (!told) told = object;
  // Uses the same delay as the movement, so that the start message belongs to its beginning and
  // not to this call.
  if (!start.empty()) loop.after(delay, {told.get(), [told, start] { told->send(start, {}, false); }});
  // Only x and y are given; z stays as it is at the time of this call.
  const Ref<Tween> made =
      move(object, {to.x, to.y, object->local.position.z}, time, {.ease = ease, .delay = delay, .id = text(object->id())});
  made->onComplete.add(told.get(), [told, end] { told->send(end, {}, false); });
}

// --- the screen

Question<void(const std::string&, const std::string&, double)> playBackground;

void Func::PlayBGM2Clip(const std::string& music, const std::string& playlist, double from) {
  // An empty name leaves the current music alone.
  if (!music.empty()) playBackground(music, playlist, from);
}
