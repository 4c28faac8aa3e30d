/*
 * Draws a CommonCellData record on the Cell of the same object, and takes such cells from a shared
 * pool. Create fetches a cell and sizes it for its parent, Data stores a record and redraws
 * through UpdateUI, and Clear resets the cell and hands it back. Touches go to callbacks that the
 * owner sets, and a tap can fall back to a tip. showCells uses the cells already in a place before
 * it creates more.
 */
#include "ui/cells/CommonCell.h"

#include "data/heroes/User_pet.h"
#include "engine/scene/loop.h"
#include "engine/scene/pool.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"

DESCRIBE("CommonCell", CommonCell, void);
DESCRIBE("CommonCellContainer", CommonCellContainer, void, commonCell);

static Ref<TemplatePool> cellPool() {
  static Ref<TemplatePool> pool;
  // The pool is built on first use, and again if its original is gone.
  if (pool && pool->original) return pool;
  const Ref<SceneObject> shelf = create("cells", nullptr, false);
  keep(shelf);
  pool = make<TemplatePool>();
  pool->shelf = shelf;
  pool->original = create("CommonCell", shelf);
  pool->original->add<Cell>();
  pool->original->add<CommonCell>();
  return pool;
}

// Inside a row or grid, the cell gets a place there. Inside any other box, it fills that.
Ref<CommonCell> CommonCell::Create(const Ref<SceneObject>& parent) {
  const Ref<SceneObject> object = cellPool()->take(parent);
  // A pooled object can still have the position and wishes of its last place, so these are reset
  // before a new size is chosen.
  object->local = {};
  object->setIndex(int(parent ? parent->children().size() : loop.roots().size()) - 1);
  const Ref<CommonCell> made = object->get<CommonCell>();
  Cell& cell = made->cell();
  cell.wish = {};
  const Ref<Box> around = parent ? parent->get<Box>() : nullptr;
  // In a Flow, a wished height below 96 becomes the side, so 80 gives 80. Without one, a gap
  // between 0 and 16 gives 72, and anything else 96.
  if (const Ref<Flow> flow = cast<Flow>(around))
    cell.side = flow->wish.h > 0 && flow->wish.h < 96 ? flow->wish.h : flow->gap > 0 && flow->gap < 16 ? 72 : 96;
  else if (const Ref<Wrap> wrap = cast<Wrap>(around)) cell.side = wrap->cells;
  else if (cast<Grid>(around)) cell.side = 96;
  else hang(Ref<Cell>(&cell), hangFull());
  return made;
}
Ref<CommonCell> CommonCell::Create(const Ref<SceneObject>& parent, const Any& data) {
  const Ref<CommonCell> made = Create(parent);
  // A finished record is used as it is; any other source is first turned into one.
  const Ref<CommonCellData> own = data.as<CommonCellData>();
  made->Data(own ? own : make<CommonCellData>(data));
  return made;
}

void CommonCell::onCreate() {
  object().getOrAdd<SoundCell>()->soundCellName = "ClickItem";
  const Ref<Cell> beside = object().getOrAdd<Cell>();
  beside->onClick.addOnce(this, &CommonCell::click);
  const Ref<TouchEvents> touches = object().getOrAdd<TouchEvents>();
  // These listeners look up the callback at the time of the touch, so an owner can set it later
  // and Clear can empty it without removing the listener.
  touches->onDown.add(this, [this](const Touch&) { onPointerDown(this); });
  touches->onUp.add(this, [this](const Touch&) { onPointerUp(this); });
  touches->onExit.add(this, [this](const Touch&) { onPointerExit(this); });
}

void CommonCell::Data(Ref<CommonCellData> to) {
  data = std::move(to);
  UpdateUI();
}

static theme::Quality qualityOf(int quality) { return theme::Quality(std::clamp(quality, 0, 5)); }

// Returns the quality for the crown: that of a hero, whatever their growth, of a holy tower or a wagon's skin. Main roles have none.
static theme::Quality rankOf(const CommonCellData& shown) {
  const Ref<User_pet> owned = shown.originData.as<User_pet>();
  const Ref<Base_pet> hero = owned ? owned->BasePet() : shown.originData.as<Base_pet>();
  // The code before the first "_": "wt_5" gives "wt".
  const std::string kind = shown.award.substr(0, shown.award.find('_'));
  // A hero's quality is read from the row, where it counts from 1, hence the -1. Towers and skins
  // use the record's quality, which SetDataFromBaseData has already lowered.
  if (hero) return (owned ? owned->IsRole() : hero->lead == 1) ? theme::Quality::none : qualityOf(hero->quality - 1);
  return kind == "wt" || kind == "sk" ? qualityOf(shown.quality) : theme::Quality::none;
}

void CommonCell::UpdateUI() {
  if (!data) return setNormal();
  Cell& cell = this->cell();
  const CommonCellData& shown = *data;
  cell.state = Cell::normal;
  cell.picture = shown.picture();
  cell.quality = qualityOf(shown.quality);
  cell.corner = shown.fragment || shown.isWTF ? "jigsaw-piece" : shown.isWuhun ? "ghost" : "";
  cell.count = shown.num < 1 || shown.hideNum ? "" : Func::NumAddUint(shown.num, false);
  const bool owned = bool(shown.originData.as<User_equip>());
  // Only one number fits here, so phase wins over rune level, and that over level. Equipment with
  // phase 2 and level 30 shows "+2"; with phase 0 it shows "+30", while a hero shows "30".
  if (shown.phase > 0) cell.level = "+" + text(shown.phase);
  else if (shown.equipGodRuneLv > 0) cell.level = text(shown.equipGodRuneLv);
  else if (shown.lv > 0 && !shown.hideLv) cell.level = (owned ? "+" : "") + text(shown.lv);
  else cell.level.clear();
  cell.stars = shown.isShowEquipGodStar ? shown.equipgodStar : shown.isHideStar ? 0 : shown.star;
  cell.places = 0;
  // "3/5" becomes 3 stars on 5 places and replaces the stars set above, even if isHideStar is set.
  // A text with fewer than two numbers changes nothing.
  if (const std::vector<int> evo = listOf<int>(replaced(shown.evo, "/", ",")); evo.size() > 1 && !shown.isHideEvo) {
    cell.stars = evo[0];
    cell.places = evo[1];
  }
  cell.rank = shown.hideQulaity ? theme::Quality::none : rankOf(shown);
  CB_LoadIconComplete();
}

void CommonCell::setNormal() {
  Cell& cell = this->cell();
  cell.picture = cell.count = cell.level = cell.corner = "";
  cell.stars = cell.places = 0;
  cell.quality = cell.rank = theme::Quality::none;
  cell.state = Cell::empty;
}

void CommonCell::SetOnlyIcon(bool value) {
  Cell& cell = this->cell();
  cell.plain = !value;
  // This strips the marks once. The next UpdateUI writes them again, but leaves `plain` alone; a
  // call with true brings back the frame, not the marks.
  if (!value) {
    cell.count = cell.level = cell.corner = "";
    cell.stars = cell.places = 0;
    cell.rank = theme::Quality::none;
  }
}

void CommonCell::setGrey(bool grey, bool direct) {
  // direct writes the look even if the flag is unchanged.
  if (!direct && grey == isGrey) return;
  isGrey = grey;
  cell().grey = grey;
  cell().alpha = grey ? .6f : 1;
}
void CommonCell::SetBorder(float width) { cell().side = cell().wish.w = cell().wish.h = width; }
void CommonCell::SetDirIcon(int dir) { cell().flip = dir < 0; }

void CommonCell::OpenTip(Callback<const Ref<SceneObject>&> then) {
  // Goes through originDataGet, so that the tip can tell shards from the whole thing.
  if (data) port<TipPort>()->ViewData(data->originDataGet(), std::move(then));
}

void CommonCell::click() {
  if (onPointerClick) onPointerClick(this);
  else if (!onPointerDown && !onPointerUp && data) OpenTip();
}

// Undoes what an owner may have set, since the next owner can get the same object. Anything new
// that can be set on a cell needs its reset here, or it turns up in another view.
void CommonCell::Clear(bool isSetDataNull) {
  setGrey(false, true);
  SetDirIcon(1);
  cell().plain = false;
  cell().interactable = true;
  onPointerDown = onPointerUp = onPointerExit = onPointerClick = {};
  CB_LoadIconComplete = {};
  if (isSetDataNull) data = nullptr;
  if (!cellPool()->giveBack(&object())) show(Ref<SceneObject>(&object()), false);  // it belongs to its view, not to the pool
}

void CommonCellContainer::SetContent(const Ref<CommonCellData>& content) {
  if (!commonCell) commonCell = CommonCell::Create(&object());
  commonCell->Data(content);
}
void CommonCellContainer::onDestroy() {
  // Hands the cell back when its container goes.
  if (commonCell) commonCell->Clear();
}

std::vector<Ref<CommonCell>> showCells(const Ref<SceneObject>& place, const std::vector<Ref<CommonCellData>>& cells) {
  std::vector<Ref<CommonCell>> shown;
  if (!place) return shown;
  // Walks a copy of the children, as Clear can take a cell out of this place during the loop.
  for (SceneObject* child : std::vector(place->children()))
    if (const Ref<CommonCell> cell = child->get<CommonCell>()) {
      // Reused cells keep their callbacks, frame and grey; only the record changes. Cells beyond
      // the number needed are cleared.
      if (shown.size() < cells.size()) shown.push_back(cell);
      else cell->Clear();
    }
  while (shown.size() < cells.size()) shown.push_back(CommonCell::Create(place));
  for (size_t i = 0; i < cells.size(); ++i) shown[i]->Data(cells[i]);
  return shown;
}
std::vector<Ref<CommonCell>> showAwards(const Ref<SceneObject>& place, const std::string& awards) {
  return showCells(place, cellsOf(awards));
}
