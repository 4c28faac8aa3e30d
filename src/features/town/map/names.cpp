// Keeps a crowded map readable. A name fades if it would be under a button, or overlap a more important name.
#include <algorithm>

#include "engine/interface/box.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "engine/world/material.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/people/NPCCtrl.h"
#include "shell/MainBarShowHide.h"
#include "stage/persons/PersonModel.h"
#include "ui/func/Func.h"

namespace town {
namespace {

bool overlap(const Rect& a, const Rect& b) { return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom(); }

// Returns how far a name must move aside so that neither the main screen's buttons nor the screen's edge hide it.
// Nothing: moving doesn't help, or a button covers its owner.
std::optional<float> stepAside(const Rect& words) {
  if (!MainBarShowHide::instance) return 0;
  Box& hud = *MainBarShowHide::instance->bar_Menu->box;
  if (hud.hit({words.middle().x, words.bottom() + 50})) return {};
  for (const float aside : {0.f, -words.w / 2, words.w / 2}) {
    const float left = words.x + aside;
    const auto covered = [&](float part) { return hud.hit({left + words.w * part, words.bottom()}) != nullptr; };
    if (left >= hud.at.x && left + words.w <= hud.at.right() && !covered(.1f) && !covered(.5f) && !covered(.9f)) return aside;
  }
  return {};
}

class NameTags : public Component {
 public:
  void onStart() override { every(.25, &NameTags::sortOut, 0); }
  void onLate() override {
    for (const Tag& tag : tags) {
      const float alpha = tag.veil->GetFloat("_Alpha"), step = loop.delta * 5;
      tag.veil->SetFloat("_Alpha", std::clamp(alpha + (tag.readable ? step : -step), 0.f, 1.f));
      if (tag.label) tag.label->aside = alpha > 0 ? mix(tag.label->aside, tag.aside, std::min(step * 2, 1.f)) : tag.aside;
    }
  }

 private:
  static constexpr float air = 4;  // space around a name
  struct Tag {
    Ref<Material> veil;
    Rect words;
    int rank;            // the lowest is the most important
    Ref<Material> name;  // for a title: it shows only with this name
    Ref<Label> label;
    float aside = 0;
    bool readable = true;
  };

  void note(const Ref<Label>& label, int rank, const Ref<Label>& name = nullptr) {
    if (!label || label->text.empty() || !label->object().active()) return;
    if (label->materials.at(0) == Material::plain()) {
      label->materials[0] = make<Material>();
      label->materials[0]->SetFloat("_Alpha", 0);
    }
    const Vec2 foot = Town_Camera::instance->mainCamera()->toScreen(label->object().position());
    const float wide = float(Func::GetLength(label->text)) * label->size * .5f;
    const Rect words{foot.x - wide / 2, foot.y - label->size, wide, label->size};
    tags.push_back({label->materials[0], words.in(-air), rank, name ? name->materials[0] : nullptr, label});
  }

  void sortOut() {
    enum { own, people, players, titles, houses };
    tags.clear();
    for (const Ref<NPCCtrl>& npc : object().allBelow<NPCCtrl>(false)) note(npc->ncpName, people);
    for (const Ref<PersonModel>& model : object().allBelow<PersonModel>(false)) {
      const bool isOwn = model->object().tag == "Player";
      note(model->nameTxt, isOwn ? own : players);
      if (model->title) note(model->title->get<Label>(), isOwn ? own : titles, model->nameTxt);
    }
    for (const Ref<Label>& label : object().allBelow<Label>(false))
      if (label->object().name == "Sign") note(label, houses);
    std::ranges::stable_sort(tags, {}, &Tag::rank);
    for (auto tag = tags.begin(); tag != tags.end(); ++tag) {
      const auto hides = [&](const Tag& other) {
        return other.veil == tag->name ? !other.readable : other.readable && overlap(other.words, tag->words);
      };
      const std::optional<float> aside = stepAside(tag->words);
      tag->aside = aside.value_or(0);
      tag->words.x += tag->aside;
      tag->readable = aside && std::none_of(tags.begin(), tag, hides);
    }
  }

  std::vector<Tag> tags;
};

DESCRIBE("NameTags", NameTags, void);

}  // namespace
}  // namespace town
