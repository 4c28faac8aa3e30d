/*
 * Turns raw collider contacts into enter, stay and exit reports, and keeps the list of body parts
 * that an attack touches. An OnTriggerTest sits on a volume and reports to its IOnTriggerTest,
 * which merges the contacts of its volumes into hurtTriggerDir. Enters wait in a list while there
 * is no receiver, and exits can be put off until the next UpdateOnTriggerExit. In both cases the
 * collider stays in onTriggerList, which is what tells a new contact from a known one.
 */
#include "battle/hits/OnTriggerTest.h"

#include <bit>

#include "battle/hits/triggers.h"
#include "battle/objects/StageObject.h"
#include "framework/Extensions.h"

DESCRIBE_ENUM("OnTriggerType", OnTriggerType, Default, Hit, Blockable);
DESCRIBE("IOnTriggerTest", IOnTriggerTest, void);
DESCRIBE("OnTriggerTest", OnTriggerTest, void, owner, iOnTriggerTest, triggerType, autoSetLayer, useCustomLayer, customLayer,
         useTriggerStayFixed, useTriggerStayUpdate, useTriggerExitFixed, useTriggerExitUpdate, m_centerTransform);

// --- contacts

void Contacts::add(const Ref<HurtTrigger>& part) {
  // Clears out entries whose part or owner is gone. The queries test for this too, since either
  // can vanish between two calls of add.
  std::erase_if(touches, [](const Touch& touch) { return !touch.part || !touch.owner; });
  // Entries are counted by part, so a body touched at two parts stays listed until both have left.
  if (!std::ranges::count(touches, part, &Touch::part)) touches.push_back({part->owner, part});
}

void Contacts::remove(const Ref<HurtTrigger>& part) {
  std::erase_if(touches, [&](const Touch& touch) { return touch.part == part; });
}

bool Contacts::has(const Ref<StageObject>& owner) const {
  return owner && std::ranges::any_of(touches, [&](const Touch& touch) { return touch.owner == owner && touch.part; });
}

std::vector<Ref<StageObject>> Contacts::owners() const {
  std::vector<Ref<StageObject>> all;
  for (const Touch& touch : touches)
    if (touch.owner && touch.part && !std::ranges::count(all, touch.owner)) all.push_back(touch.owner);
  return all;
}

// --- IOnTriggerTest

static Ref<HurtTrigger> strikablePart(const OnTriggerTest& tester, const Ref<Collider>& other) {
  // Volumes of the other types add no targets, and neither do colliders without a HurtTrigger or
  // with one that has no owner.
  if (tester.triggerType != OnTriggerType::Hit || !other) return nullptr;
  const Ref<HurtTrigger> part = other->object().get<HurtTrigger>();
  return part && part->owner ? part : nullptr;
}

void IOnTriggerTest::OnTriggerTestEnter(OnTriggerTest& tester, const Ref<Collider>& other) {
  const Ref<HurtTrigger> part = strikablePart(tester, other);
  if (!part) return;
  hurtTriggerDir.add(part);
  if (auto* volume = dynamic_cast<HurtBoxTriggerController*>(&tester)) volume->hitTargetDict.add(part);
}

void IOnTriggerTest::OnTriggerTestExit(OnTriggerTest& tester, const Ref<Collider>& other) {
  const Ref<HurtTrigger> part = strikablePart(tester, other);
  if (!part) return;
  // Must come before the search below, or this volume would count as still touching the part and
  // the part would never be removed.
  if (auto* volume = dynamic_cast<HurtBoxTriggerController*>(&tester)) volume->hitTargetDict.remove(part);
  // In a combo, two volumes can overlap. The one that ends must not remove a target that the next one touches.
  const auto stillTouches = [&](const Ref<HurtBox>& box) {
    const Ref<HurtBoxTriggerController> volume = box ? box->hurtBoxTriggerController : nullptr;
    return volume && std::ranges::count(volume->hitTargetDict.all(), part, &Contacts::Touch::part);
  };
  if (std::ranges::none_of(hurtBoxes, stillTouches)) hurtTriggerDir.remove(part);
}

void IOnTriggerTest::dropHurtBoxes() {
  // The list is emptied first, so the loop runs on its own copy whatever DestroyTrigger does to
  // hurtBoxes.
  for (const Ref<HurtBox>& box : std::exchange(hurtBoxes, {}))
    if (const Ref<HurtBoxTriggerController> volume = box ? box->hurtBoxTriggerController : nullptr; volume && volume->autoDestory)
      volume->DestroyTrigger();
}

// --- OnTriggerTest

void OnTriggerTest::SetTriggerLayer(int layer) {
  if (layer >= 0 && object().layer != layer) SetLayerRecursively(&object(), layer);
}

void OnTriggerTest::AutoSetLayer() {
  if (!autoSetLayer) return;
  if (!useCustomLayer) return SetTriggerLayer(layers::index("Hit"));
  // Turns a layer mask into the index of its highest set bit: 8 is binary 1000, with a bit width
  // of 4, and gives layer 3. An empty mask gives layer 0.
  SetTriggerLayer(customLayer > 0 ? int(std::bit_width(unsigned(customLayer.bits))) - 1 : 0);
}

void OnTriggerTest::InitData() {
  // Fills in only what is still empty, so references set beforehand are kept.
  if (!iOnTriggerTest) iOnTriggerTest = object().getAbove<IOnTriggerTest>();
  if (!owner) owner = object().getAbove<StageObject>();
}

void OnTriggerTest::onCreate() {
  if (!m_centerTransform) m_centerTransform = &object();
}

void OnTriggerTest::onEnable() {
  AutoSetLayer();
  InitData();
}

// The qualified call runs just this class's version, even if a derived class overrides onEnable.
// It gives the receiver and the owner a second chance to be found.
void OnTriggerTest::onStart() { OnTriggerTest::onEnable(); }

void OnTriggerTest::onDisable() {
  // Walks a copy, because leave can erase from the list.
  for (const Ref<Collider>& other : std::vector(onTriggerList)) leave(other);
  // Exits that leave has just put off are reported now, before the lists are emptied.
  if (useTriggerExitFixed) UpdateOnTriggerExit();
  onTriggerList.clear();
  onTriggerExitList.clear();
  nullOnTriggerEnter.clear();
}

void OnTriggerTest::onTriggerEnter(const Contact& contact) {
  const Ref<Collider>& other = contact.other;
  // A collider that comes back before its put-off exit was handled cancels that exit, and the
  // receiver sees one unbroken contact.
  if (std::ranges::count(onTriggerList, other)) return void(std::erase(onTriggerExitList, other));
  if (iOnTriggerTest) iOnTriggerTest->OnTriggerTestEnter(*this, other);
  else nullOnTriggerEnter.push_back(other);
  onTriggerList.push_back(other);
}

void OnTriggerTest::leave(const Ref<Collider>& other) {
  if (!std::ranges::count(onTriggerList, other)) return;
  // Until the exit is handled the collider stays in onTriggerList, so it still gets stay reports.
  if (useTriggerExitFixed || useTriggerExitUpdate) onTriggerExitList.push_back(other);
  else endContact(other);
}

// All `Ref`s to destroyed colliders are equal, so one call removes them all.
void OnTriggerTest::endContact(const Ref<Collider>& other) {
  // A contact that ends while its enter is still waiting is never reported as an enter.
  std::erase(nullOnTriggerEnter, other);
  std::erase(onTriggerList, other);
  if (other && iOnTriggerTest) iOnTriggerTest->OnTriggerTestExit(*this, other);
}

void OnTriggerTest::report(bool stays, bool exits) {
  // Waiting enters go first, so that a receiver found late hears of a contact before its stay or
  // exit.
  UpdateNullOnTriggerEnter();
  if (stays) UpdateOnTriggerStaty();
  if (exits) UpdateOnTriggerExit();
}

void OnTriggerTest::UpdateNullOnTriggerEnter() {
  if (nullOnTriggerEnter.empty() || !iOnTriggerTest) return;
  for (const Ref<Collider>& other : std::exchange(nullOnTriggerEnter, {}))
    if (other) iOnTriggerTest->OnTriggerTestEnter(*this, other);
}

void OnTriggerTest::UpdateOnTriggerStaty() {
  // Walks a copy, so a receiver may end contacts during the report.
  for (const Ref<Collider>& other : std::vector(onTriggerList))
    if (other && iOnTriggerTest) iOnTriggerTest->OnTriggerTestStay(*this, other);
}

void OnTriggerTest::UpdateOnTriggerExit() {
  // Exits put off while these are being handled go into the emptied list and wait for the next
  // call.
  for (const Ref<Collider>& other : std::exchange(onTriggerExitList, {})) endContact(other);
}
