/*
 * Moves skills between cells and slots by dragging. HeroSkillIcon keeps the skill and draws it
 * through the Cell on its own object, while SkillPutCell finds its content through the curRes of
 * its FollowObjTarget and keeps no copy. offerDrag() prepares a hidden icon that carries the skill
 * during a drag, and fillsDragged() copies the skill from there into the icon that the drop
 * creates.
 */
#include "features/skills/slots.h"

#include "data/heroes/User_skill.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroSkillIcon", HeroSkillIcon, void);
DESCRIBE("zelq.ui.hero.SkillPutCell", SkillPutCell, void);

void HeroSkillIcon::onCreate() {
  const Ref<TouchEvents> touches = object().getOrAdd<TouchEvents>();
  touches->onDown.add(this, [this] { onPointerDownIcon(this); });
  touches->onUp.add(this, [this] { onPointerUpIcon(this); });
}

void HeroSkillIcon::UserSkill(const Ref<User_skill>& skill) {
  uSkill = skill;
  // A null skill is stored too, but the cell then keeps its former picture.
  if (skill) cell().picture = iconOf(*skill->BSkill());
}

void HeroSkillIcon::SetSelect(bool visable, float alpha) {
  cell().state = visable ? Cell::chosen : Cell::normal;
  cell().alpha = alpha;
}

static Ref<HeroSkillIcon> putSkillIcon(Cell& on, const Ref<User_skill>& skill) {
  const Ref<Cell> cell = hang(put<Cell>(on, "skill"), hangAt(.5f, .5f));
  cell->side = on.side;
  const Ref<HeroSkillIcon> icon = cell->object().add<HeroSkillIcon>();
  icon->UserSkill(skill);
  return icon;
}

// --- slots

Ref<SkillPutCell> SkillPutCell::of(Cell& slot, int tag, int number) {
  // getOrAdd() lets a list prepare the same slot again without doubling its components.
  const Ref<FollowObjTarget> target = slot.object().getOrAdd<FollowObjTarget>();
  target->tag = tag;
  target->index = number;
  slot.state = Cell::empty;
  return slot.object().getOrAdd<SkillPutCell>();
}

Ref<HeroSkillIcon> SkillPutCell::addFollow(const Ref<User_skill>& skill) {
  // A slot holds one icon, so the former one goes before the new one is hung.
  removeFollow();
  const Ref<HeroSkillIcon> icon = putSkillIcon(*object().get<Cell>(), skill);
  const Ref<FollowObjRes> res = icon->object().add<FollowObjRes>();
  res->tag = target()->tag;
  res->SetTarget(target());
  return icon;
}

Ref<User_skill> SkillPutCell::skill() const { return target()->curRes ? skillIconOf(target()->curRes)->UserSkill() : nullptr; }

bool SkillPutCell::removeFollow() {
  // curRes is cleared before the icon is destroyed, so skill() reads as empty from here on and a
  // second call returns false.
  const Ref<FollowObjRes> res = std::exchange(target()->curRes, nullptr);
  if (!res) return false;
  destroy(Ref<SceneObject>(&res->object()));
  return true;
}

// --- cells to drag from

void offerDrag(Cell& from, const Ref<User_skill>& skill, int tag, bool allowed) {
  const Ref<FollowObjDrag> drag = from.object().getOrAdd<FollowObjDrag>();
  drag->tagCurr = tag;
  drag->dragEnable = allowed;
  // The hidden icon is made once per cell. Later calls only give it another skill, which matters
  // when a cell is reused for other data.
  if (!drag->newObjResources) drag->newObjResources = &putSkillIcon(from, skill)->object();
  drag->newObjResources->setActive(false);
  drag->newObjResources->get<HeroSkillIcon>()->UserSkill(skill);
}

Callback<Ref<FollowObjDrag>, Ref<FollowObjRes>> fillsDragged(Component& listener) {
  return {&listener, [](Ref<FollowObjDrag> drag, Ref<FollowObjRes> res) {
            skillIconOf(res)->UserSkill(drag->newObjResources->get<HeroSkillIcon>()->UserSkill());
          }};
}

}  // namespace skills
