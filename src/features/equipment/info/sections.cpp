/*
 * Fills the panel that describes one piece of equipment. PieceSheet::SetData draws the head and
 * then hands the same piece and hero to the sections found below it. Each section stores both and
 * runs its own draw(), whose result switches its object on or off. The skill section and the popup
 * opened from its icon share showSkill, so both show the same facts.
 */
#include "features/equipment/info/sections.h"

#include "data/equipment/Port_gem.h"
#include "features/equipment/growth/bars.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.PieceSheet", PieceSheet, void, head, txt_type, obj_equip, progress, stats, growth, gems, skill, secondSkill, suit,
         info);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Strengthen", EquipMainInfoCell_Strengthen, void, txt_lv, slide);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Base", EquipMainInfoCell_Base, void, txt_prop);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Grow", EquipMainInfoCell_Grow, void, txt_info);
DESCRIBE("zelq.ui.equip.EquipTipGemCell", EquipTipGemCell, void, icon, txtInfo);
DESCRIBE("zelq.ui.equip.EquipTipGemMain", EquipTipGemMain, void, cells);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Skill", EquipMainInfoCell_Skill, void, rimg_skill, txt_name, txt_info, OnClickBtnSkillIcon);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Add", EquipMainInfoCell_Add, void, txt_info);
DESCRIBE("zelq.ui.equip.EquipTipSuit", EquipTipSuit, void, txt_info);
DESCRIBE("zelq.ui.equip.EquipMainInfoCell_Info", EquipMainInfoCell_Info, void, txt_info);

// The null test comes before draw(), so draw() may use piece without a check. hero can still be
// null, and a section that needs it must test it.
void EquipMainInfoCell::SetData(const Ref<User_equip>& shown, const Ref<User_pet>& wearer) {
  piece = shown;
  hero = wearer;
  object().setActive(piece && draw());
}

// The sections are found by searching the view, not through the fields such as progress or stats.
// The piece must not be null here, because the head reads its row at once.
void PieceSheet::SetData(const Ref<User_equip>& piece, const Ref<User_pet>& hero, std::string kind, bool isWorn) {
  head->currUI(piece);
  setText(txt_type, std::move(kind));
  show(obj_equip, isWorn);
  for (const Ref<EquipMainInfoCell>& section : object().allBelow<EquipMainInfoCell>()) section->SetData(piece, hero);
}

bool EquipMainInfoCell_Strengthen::draw() {
  const Base_equip& row = *piece->BaseEquip();
  setText(txt_lv, say("Number/levelInFull", format("({0}/<color=#FFE50AFF>{1}</color>)", piece->lv, row.maxlv)));
  // At the level cap the slider is full and carries a text; below it, it shows the exp within the
  // span of the current level.
  isAtCap(*piece) ? setPart(slide, 1, say("Popups/atHighestLevel")) : showExp(slide, piece->exp, spanOf(row, piece->lv));
  return true;
}

bool EquipMainInfoCell_Base::draw() {
  showStatRows(txt_prop, gainRows(piece->BaseProperty(), piece->Only_En_Property()));
  return true;
}

// Writes one line for each growth roll. A piece without rolls leaves no lines, which hides the
// section.
bool EquipMainInfoCell_Grow::draw() {
  std::vector<std::string> lines;
  for (const User_equip_grow& roll : piece->DicUserEquipGrow()) {
    const GrowthFacts facts(*piece, roll);
    lines.push_back(format("{0} {1}  ({2})", facts.name, facts.value, say("Equipment/best", facts.best)));
  }
  setText(txt_info, join(lines, "\n"));
  return !lines.empty();
}

void EquipTipGemCell::UpdateUI() {
  // An id that isn't in the gem table gives null, and the cell is drawn without a gem. 0 then
  // shows the padlock and the closed text, while another such value shows the text for an empty
  // hole.
  const Ref<Base_gem> gem = Port_gem::ListBaseGem.find(Data());
  Cell& look = *icon->object().get<Cell>();
  icon->Data(gem ? make<CommonCellData>(Any(gem)) : nullptr);
  look.symbol = Data() == 0 ? "padlock" : "cut-diamond";
  if (gem) setText(txtInfo, join(gem->BaseStats().ToStringArray(" +", false), "\n"));
  else setText(txtInfo, Data() == 0 ? say("Equipment/closed") : "<color=#EF5C3A>" + say("Gem/notInlaid") + "</color>");
}

bool EquipTipGemMain::draw() {
  std::vector<int> holes = listOf<int>(piece->gem);
  // Closes holes that the player's level doesn't open yet, whatever the piece itself says. With
  // open_lv 40, a player of level 39 sees 0 there, and one of level 40 sees the stored value. Only
  // the local copy changes. A negative hole number turns into a huge size_t and fails the range
  // test.
  Port_gem::ListGemHole.each([&](const Base_gem_hole& row) {
    if (size_t(row.hole) < holes.size() && player()->lv < row.open_lv) holes[size_t(row.hole)] = 0;
  });
  showCopies(cells, holes);
  return OpenFunc::IsOpen(Function::b宝石) && !holes.empty();
}

// --- skills

Ref<Base_skill> skillOf(const Ref<User_equip>& piece) {
  // The first skill counts as the main one; EquipMainInfoCell_Add shows the second. The result is
  // null for no piece or no skills, so callers must test it.
  return piece && !piece->BaseEquip()->ListSkillID().empty() ? piece->BaseEquip()->ListSkillID()[0] : nullptr;
}

// Returns false before touching a widget if the piece has no skill. The section then hides, and
// the popup closes.
static bool showSkill(const Ref<User_equip>& piece, const Ref<Image>& icon, const Ref<Text>& name, const Ref<Text>& info) {
  static const Table<Base_wskill_lvup> levels{"base_wskill_lvup"};
  const Ref<Base_skill> skill = skillOf(piece);
  if (!skill) return false;
  int highest = 0;
  // Finds the top level among the rows of this skill: rows for levels 1, 2 and 3 give 3. Without
  // rows it stays 0, and the text names the current level alone.
  levels.each([&](const Base_wskill_lvup& level) { highest = level.id == skill->id ? std::max(highest, level.lv) : highest; });
  setPicture(icon, skill->urlPic.empty() ? "" : "icon/skill/" + skill->urlPic);
  setText(name, format("{0} <color=#B1FE00>{1}</color>", skill->name,
                       highest > 0 ? say("Equipment/skillLevel", piece->skillLv, highest) : say("Number/level", piece->skillLv)));
  // This User_skill is temporary, made only to word the description for the piece's skill level.
  setText(info, make<User_skill>(piece->skillLv, player()->roleId, skill->id, 0)->Info());
  return true;
}

bool EquipMainInfoCell_Skill::draw() { return showSkill(piece, rimg_skill, txt_name, txt_info); }
void EquipMainInfoCell_Skill::OnClickBtnSkillIcon() { openOver("HeroEquipSkillInfo", Any(make<HeroEquipSkillInfoVo>(piece))); }

bool EquipMainInfoCell_Add::draw() {
  const List<Base_skill>& skills = piece->BaseEquip()->ListSkillID();
  setText(txt_info, skills.size() > 1 ? skills[1]->info : "");
  return skills.size() > 1;
}

namespace {
class HeroEquipSkillInfo : public UIViewController<HeroEquipSkillInfoVo> {
 public:
  Ref<Image> rimg_skill;
  Ref<Text> txt_name, txt_info;
  void UpdateUI() override {
    // Closing is scheduled instead of called directly, so that the view doesn't close inside its
    // own UpdateUI.
    if (!showSkill(Data()->ue, rimg_skill, txt_name, txt_info)) after(0, [this] { view->Close(); });
  }
};
}  // namespace
DESCRIBE("zelq.ui.hero.HeroEquipSkillInfo", HeroEquipSkillInfo, ViewController, rimg_skill, txt_name, txt_info);

// --- set and story

bool EquipTipSuit::draw() {
  const Ref<Base_equip_suit> baseSuit = EquipPort::GetSuit(piece->eid);
  // The list is a local copy that lives until SuitInfo has returned. Without a hero SuitInfo gets
  // null, not an empty list.
  const List<User_equip> worn = hero ? hero->Equips() : List<User_equip>();
  if (baseSuit) setText(txt_info, std::string(trimmed(baseSuit->SuitInfo(hero ? &worn : nullptr, "#5261D1", "#6A6A6A"))));
  return bool(baseSuit);
}

bool EquipMainInfoCell_Info::draw() {
  setText(txt_info, piece->BaseEquip()->info);
  return true;
}

}  // namespace equipment
