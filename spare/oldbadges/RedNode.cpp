/*
 * Shows a badge's state as dots on a button and reports clicks on that button back to the badge
 * service. On creation a node hooks up the click, signs on under noteName and only then, with
 * firstEnterSet, asks for the state, so that the answer finds it listening. States arrive in
 * OnNewUpdate, which makes a dot if there is none and leaves the showing to SetRedActive. On
 * destruction the node signs off and destroys the dots it made, but not those in red.
 */
#include "spare/oldbadges/RedNode.h"

#include "spare/oldbadges/Port_RedMessage.h"

namespace oldbadges {

DESCRIBE("RedNode", RedNode, void, noteName, red, ckeckFirstEnter, firstEnterSet, clickOnce, privot, data, needRed, clickAfterUpdate,
         UpdateNew);
DESCRIBE("TitleRedNode", TitleRedNode, RedNode);

void RedNode::OnAwake() {
  if (const Ref<Button> button = object().get<Button>()) button->onClick.add(this, &RedNode::OnPointerClick);
  else object().getOrAdd<TouchEvents>()->onClick.add(this, [this] { OnPointerClick(); });
  redMessage()->HandlerNodeListener(noteName, *this, 1);
  if (!firstEnterSet) return;
  Request();
  redMessage()->SetDicOneHasRed(noteName, -1);
}

void RedNode::onDestroy() {
  if (redMessage()) redMessage()->HandlerNodeListener(noteName, *this, -1);
  for (const Ref<SceneObject>& dot : std::exchange(loadRed, {})) destroy(dot);
}

void RedNode::OnPointerClick() {
  if (ckeckFirstEnter) redMessage()->SetPointerDownActive(noteName, false);
  if (clickOnce) redMessage()->SetPointerDownOneActive(noteName, false);
  if (clickAfterUpdate) redMessage()->OnRedNodeClick(noteName, data);
}

void RedNode::Request() { redMessage()->UpdateMessageByName(noteName, {}); }

void RedNode::OnNewUpdate(bool value, int index) {
  if (!needRed || !enabled()) return;
  if (red.empty() && loadRed.empty() && object().box) {
    const Ref<Badge> dot = putBadge(*object().box);
    dot->news = true;
    dot->wish.hang = hangAt(.5f, .5f, privot.x, -privot.y);
    loadRed.push_back(&dot->object());
  }
  SetRedActive(index, value);
}

// Dots stay active; one that is hidden has no size.
void RedNode::SetRedActive(int index, bool isActive) {
  for (const auto* dots : {&red, &loadRed})
    for (int i = 0; i < std::ssize(*dots); ++i)
      if (const Ref<SceneObject> dot = (*dots)[size_t(i)]; dot && (index == -1 || index == i)) {
        dot->setActive(true);
        dot->local.scale = isActive ? Vec3{1, 1, 1} : Vec3{};
      }
}

// Hiding comes before enable(false), since OnNewUpdate does nothing on a disabled node and the
// dots would stay lit.
void RedNode::UpdateNew(bool value) {
  if (value) Request();
  else OnNewUpdate(false, -1);
  enable(value);
}

}  // namespace oldbadges
