/*
 * Keeps a fighter's icons in step with the buff list and shows a tip for the one tapped. SetData
 * marks the shown icons as ended, unmarks those whose buff still runs, takes an icon from the
 * spares or makes one for a new buff, and sends the rest back to the spares. A tap just records
 * the icon and the time: the tip is filled, shown and hidden in SetData, so its countdown and its
 * closing depend on further calls. want and place both use inLine, so the size asked for and the
 * layout agree.
 */
#include "battle/hud/panels/BuffUIController.h"

#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/BuffController.h"
#include "battle/hud/widgets.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_skill.h"
#include "engine/scene/loop.h"
#include "services/Language.h"

DESCRIBE("BuffUIItem", BuffUIItem, Cell);
DESCRIBE("BuffUITip", BuffUITip, Flow);
DESCRIBE("BuffUIController", BuffUIController, Flow, tipDuration);

static constexpr float tipWidth = 300;

// Returns the type that gives a buff its icon. An aura's buff has the icon of its effect, not of the aura.
static Ref<Base_skill_bufftype> typeOf(const BaseBuff& buff) { return HeroTables::ListBaseSkillBuffTypes.find(buff.id1()); }

// Returns true for a buff without effect, such as the morale in a mine before the player has raised it.
static bool givesNothing(const BaseBuff& buff) {
  // A buff without values counts as one with an effect. Two values 0 and 0 hide the icon, 0 and 5
  // don't.
  const std::vector<Json::Pair>& values = buff.valueDict.members();
  return !values.empty() && std::ranges::all_of(values, [](const Json::Pair& each) { return each.second == 0; });
}

// An item that has had no data yet gives -1. A spare item keeps its last row, which does no harm
// because ContainsItem looks through useItemList alone.
int BuffUIItem::BuffId() const { return buff ? buff->id : -1; }

void BuffUIItem::SetData(const Ref<Base_skill_buff>& row, const Base_skill_bufftype& type) {
  buff = row;
  picture = "skills/" + type.urlPic;
  quality = type.state ? theme::Quality::green : theme::Quality::red;
}

void BuffUITip::onCreate() {
  down = true;
  ground = "tip";
  blocksTouches = false;
  pad(16, 10, 16, 12);
  const Ref<Flow> head = putRow(*this, "head", 10);
  icon = put<BuffUIItem>(*head, "icon");
  icon->side = 40;
  buffName = putText(*head, "buffName", theme::strong(24, 28, theme::brassLight));
  buffInfo = putText(*this, "buffInfo", theme::text(22, 26), 0);
}

void BuffUITip::SetData(const BaseBuff& buff) {
  const User_skill_buff described(buff.lv, buff.sId);
  // A buff that lasts forever is recognised by at least half of that time being left, so it still
  // counts as endless after its time has begun to run down.
  const bool ends = buff.lessTime() < BuffDataInfo::forever / 2;
  const std::string left = ends ? " " + say("Hud/secondsLeft", toInt(buff.lessTime())) : "";
  // The icon changes only with the buff, while the texts below are set at each call because the
  // seconds left go down.
  if (icon->BuffId() != buff.sId) icon->SetData(described.BaseSkillBuff(), *typeOf(buff));
  setText(buffName, described.BaseSkillBuff()->name);
  setText(buffInfo, std::string(trimmed(described.Info() + left)));
}

void BuffUIController::onCreate() {
  gap = 4;
  tip = hang(put<BuffUITip>(*this, "tip"), hangAt(0, 0), tipWidth);
  show(tip, false);
}

int BuffUIController::inLine(float width) const {
  // The last icon needs no gap after it, so one gap is added to the width before dividing. With
  // icons of 34 and a gap of 4, a width of 186 gives 190 / 38 = 5.
  const int count = int(useItemList.size()), fit = toInt((width + gap) / (signSize + gap));
  // The last term is the number of columns needed to stay within mostLines, rounded up. Eight
  // buffs on one line give 8 even where 5 fit, and place then shrinks them. The 1 keeps callers
  // from dividing by zero when there are no buffs.
  return std::max({1, std::min(count, fit), (count + mostLines - 1) / mostLines});
}

Vec2 BuffUIController::want(float width) {
  const int count = int(useItemList.size()), columns = inLine(width), lines = (count + columns - 1) / columns;
  return {std::min(width, float(columns) * (signSize + gap) - gap), float(lines) * (signSize + gap) - gap};
}

void BuffUIController::place(Rect rect) {
  at = rect;
  const int columns = inLine(rect.w);
  // Solves the same sum for the size: 8 columns in a width of 186 give 190 / 8 - 4 = 19.75. The
  // minimum keeps a few icons from growing beyond signSize.
  const float size = std::min(signSize, (rect.w + gap) / float(columns) - gap), step = size + gap;
  int next = 0;
  eachInFlow([&](Box& sign) {
    sign.place({rect.x + float(next % columns) * step, rect.y + float(next / columns) * step, size, size});
    ++next;
  });
  placeHung();
}

Ref<BuffUIItem> BuffUIController::ContainsItem(int buffId) const {
  const auto found = std::ranges::find(useItemList, buffId, [](const Ref<BuffUIItem>& item) { return item->BuffId(); });
  return found == useItemList.end() ? nullptr : *found;
}

Ref<BuffUIItem> BuffUIController::CreateItem(const BaseBuff& buff) {
  const Ref<Base_skill_buff> row = HeroTables::ListBaseSkillBuffs.find(buff.sId);
  const Ref<Base_skill_bufftype> type = typeOf(buff);
  // Null tells SetData to leave the buff out: without a row, a type or a picture there is nothing
  // to draw.
  if (!row || !type || type->urlPic.empty()) return nullptr;
  if (spareItemList.empty()) {
    const Ref<BuffUIItem> made = spareItemList.emplace_back(put<BuffUIItem>(*this, "item"));
    // Added once, when the item is made. Items are reused, so adding it further down would stack
    // up handlers.
    made->onClick.add(this, [this, made] { ShowTip(made); });
  }
  const Ref<BuffUIItem> item = useItemList.emplace_back(spareItemList.back());
  spareItemList.pop_back();
  item->SetData(row, *type);
  item->side = signSize;
  // Moves the item behind the other children. A reused one would otherwise keep the place of its
  // former buff.
  item->object().setIndex(int(object().children().size()) - 1);
  show(item, true);
  return item;
}

void BuffUIController::RemoveItem(const Ref<BuffUIItem>& item) {
  // The argument must not refer to an element of useItemList, because erasing shifts the elements
  // before item is used again. SetData passes references into its own copy.
  std::erase(useItemList, item);
  spareItemList.push_back(item);
  show(item, false);
  if (item == tipItem) tipItem = nullptr;
}

// Sets state only, and a tap on another icon restarts the time. The next SetData fills and shows
// the tip.
void BuffUIController::ShowTip(const Ref<BuffUIItem>& item) {
  tipItem = item;
  tipStartTime = loop.time;
}

// Puts the tip below its icon, or further left if the screen ends there.
void BuffUIController::showTip(const BaseBuff& buff) {
  // The furthest left edge, counted from this panel, at which the tip still ends 12 before the
  // canvas does. With the canvas ending at 1280 and the panel at 900, room is 1280 - 12 - 900 -
  // 300 = 68, so an icon at 120 gets its tip at 68.
  const float room = object().getAbove<Canvas>()->at.right() - 12 - at.x - tipWidth;
  tip->wish.hang = hangAt(0, 0, std::min(tipItem->at.x - at.x, room), tipItem->at.bottom() - at.y + 8);
  tip->SetData(buff);
}

void BuffUIController::SetData(const Ref<BuffController>& buffs) {
  // A copy, so that RemoveItem can change useItemList while the loop at the end runs. A null buffs
  // leaves it whole and so removes all icons.
  std::vector<Ref<BuffUIItem>> ended = useItemList;
  for (size_t i = 0; buffs && i < buffs->buffs.size(); ++i) {
    const Ref<BaseBuff> buff = buffs->buffs[i];
    if (!buff || buff->lessTime() < .001f || givesNothing(*buff)) continue;
    // Buffs with the same sId share one icon, since the second finds the item of the first.
    Ref<BuffUIItem> item = ContainsItem(buff->sId);
    if (!item) item = CreateItem(*buff);
    std::erase(ended, item);
    if (item && item == tipItem) showTip(*buff);
  }
  for (const Ref<BuffUIItem>& item : ended) RemoveItem(item);
  // Comes after the removals, which may have cleared tipItem already. Either way the tip is hidden
  // in this same call.
  if (loop.time - tipStartTime >= tipDuration) tipItem = nullptr;
  show(tip, bool(tipItem));
}
