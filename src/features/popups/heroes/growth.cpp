// Popups for a new hero, for a hero's new level or grade, and for what a phase of stars changes.
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/towers/Base_wartower.h"
#include "engine/interface/screen.h"
#include "engine/motion/tween.h"
#include "features/heroes/pieces.h"
#include "features/popups/cards.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/blocks/CountingBar.h"
#include "ui/func/GameConstData.h"
#include "ui/panels/skillTips.h"
#include "ui/popups/heroes.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/chain.h"

namespace popups {
namespace {

// The default, an empty text and 0 cards, stands for a level that has no row.
struct LevelPrice {
  std::string cost;
  int cards = 0;
};
// Car parts have a price table of their own, in which quality plays no part. A level's row holds
// the price of reaching it: showLevel asks for the level just gained, cardsOfNextStep for lv + 1.
// Without a row the result is nullopt, which both callers turn into an empty LevelPrice.
std::optional<LevelPrice> priceOfLevel(int lv, int quality, bool isCarPart) {
  if (isCarPart) {
    const Ref<Base_exp_part> row = HeroTables::GetBaseExpPart(lv);
    return row ? std::optional(LevelPrice{row->cost, row->cost_card}) : std::nullopt;
  }
  const Ref<Base_exp> row = HeroTables::GetBaseExp(lv, quality);
  return row ? std::optional(LevelPrice{row->cost, row->cost_card}) : std::nullopt;
}

// A celebration that calls back when it closes.
template <class Vo> class Celebration : public UIViewController<Vo> {
 public:
  void onCreate() override {
    UIViewController<Vo>::onCreate();
    holdBack(*this);
    playKeySound("MissionOK");
  }
  void OnClickClose() {
    tip()->ViewUnblock();
    CloseDialog(this->view);  // first, as the callback may open the next hero's popup
    // The exchange empties closeCallback before the call, so a second click can't run it again.
    if (this->Data()) std::exchange(this->Data()->closeCallback, {})();
  }
};

class TipHeroGet : public Celebration<TipHeroGetVo> {
 public:
  Ref<HeroCard> card;
  Ref<Text> txtName, txtLv, txtInfo;
  Ref<CountingBar> slideCard_blue;
  void UpdateUI() override;
};

// Returns the number of cards that fills the bar. A holy tower takes the price of star 1 in its
// group, anything else that of the next level: a hero at level 1 reads the row of level 2. A
// missing row gives 0, and UpdateUI then hides the bar.
int cardsOfNextStep(const TipHeroGetVo& vo) {
  if (vo.type == TipHeroGetVo::holyTower) {
    const Ref<Base_wartower_star> star = Base_wartower_star::of(1, vo.starTowerGroup);
    return star ? star->costCard : 0;
  }
  return priceOfLevel(vo.lv + 1, vo.quality, vo.lvup_type != 0).value_or(LevelPrice()).cards;
}

void TipHeroGet::UpdateUI() {
  const TipHeroGetVo& vo = *Data();
  card->portrait = "icon/head/" + vo.urlPic;
  card->name = vo.name;
  card->level = text(vo.lv);
  // Qualities count from 1 here and from 0 on the card. The clamp catches values outside the
  // range: 0 gives 0 instead of -1, and 8 gives 5 instead of 7.
  card->quality = theme::Quality(std::clamp(vo.quality - 1, 0, 5));
  const bool hasRole = vo.type == TipHeroGetVo::hero && vo.career > 0;
  card->role = hasRole ? replaced(GameConstData::picture("cardCareer", vo.career - 1), "symbols/", "") : "";
  showName(txtName, vo.name, vo.quality - 1);
  setText(txtLv, say("Number/lv") + text(vo.lv));
  setText(txtInfo, vo.info);
  const int need = cardsOfNextStep(vo);
  show(slideCard_blue, need > 0);
  slideCard_blue->SetSlider(vo.cardHas, need);
  popIn(card, .1);
  sparkle(card);
}

class TipHeroUpGrade : public Celebration<TipHeroUpGradeVo> {
 public:
  Ref<HeroCard> card;
  Ref<Text> txtName, txtSlide;
  Ref<StatLine> lineGrade, lineLv, lineAttack, lineHp;
  Ref<CountingBar> cards;
  Ref<SceneObject> skillbuffTip;
  Ref<Image> imgIcon;
  Ref<Text> txtskillName, txtskillInfo, txtGiftInfo;
  void UpdateUI() override;

 private:
  void showLevel(const User_pet& hero, const Base_pet& row);
  void showStats(const User_pet& hero, const Base_pet& row);
  void showGrade(const Base_pet& row, int grade);
  void showUnlocked(const Base_pet& row, int grade);
  // Calls `left` with the part that remains, from 1 down to 0 within a second, after a wait of .4.
  // Unscaled time keeps it going while the game is slowed or paused. The tween is returned so that
  // callers can add what follows at its end.
  Ref<Tween> runDown(Callback<float> left) {
    return tween(1.f, 0.f, 1, {this, [left](float part) { left(part); }}, {.delay = .4, .unscaled = true});
  }
};

// The hero must already have its new level or grade, as the lines compare that value with the one
// before it. The buff panel is hidden first because showUnlocked shows it only if it finds a
// match.
void TipHeroUpGrade::UpdateUI() {
  const Ref<User_pet> hero = Data()->userPet;
  const Base_pet& row = Data()->basePet ? *Data()->basePet : *hero->BasePet();
  const bool isGrade = Data()->Type == TipHeroUpGradeVo::grade;
  showHero(card, hero);
  showName(txtName, row.name, row.quality - 1);
  show(cards, isGrade);
  show(skillbuffTip, false);
  setText(txtGiftInfo, Data()->gift);
  show(txtGiftInfo, !Data()->gift.empty());
  isGrade ? showGrade(row, hero->pet_upgrade) : showLevel(*hero, row);
  popIn(card, .1);
}

void TipHeroUpGrade::showLevel(const User_pet& hero, const Base_pet& row) {
  lineLv->set(say("Popups/level"), text(hero.lv - 1), text(hero.lv));
  showStats(hero, row);
  // The first entry before any '|' is split at ':' into a kind and an amount. "2:500" becomes
  // {"2", "500"}, and at left = .5 the text is made from "2:250".
  const std::vector<std::string> cost = split(priceOfLevel(hero.lv, row.quality, row.lvup_type != 0).value_or(LevelPrice()).cost, '|');
  const std::vector<std::string> spent = cost.empty() ? cost : split(split(cost[0])[0], ':');
  // Without both a kind and an amount nothing counts down, and the card doesn't burst either.
  if (spent.size() < 2) return;
  runDown({this,
           [this, spent](float left) {
             setText(txtSlide, Func::MoneyItemToIcon(spent[0] + ":" + text(toInt(as<double>(Json(spent[1])) * left)), 30, " "));
           }})
      ->onComplete.add(this, [this] { burst(card); });
}

// Shows attack and life, and what the new level adds to them.
void TipHeroUpGrade::showStats(const User_pet& hero, const Base_pet& row) {
  // The order matters: facts[0] goes to the attack line and facts[1] to the life line. A fact
  // without a next value leaves its line untouched.
  const std::vector<heroes::Fact> facts = heroes::mainStats(hero.Property(), row, heroes::gainOfLevel(hero));
  for (const auto& [line, fact] : {std::pair(lineAttack, facts[0]), {lineHp, facts[1]}})
    if (!fact.next.empty()) line->set(fact.caption, fact.now, fact.next);
}

// `grade` is the one just reached: for 3, the lines compare grades 2 and 3. The highest levels
// need both rows, so that line is skipped if either is missing.
void TipHeroUpGrade::showGrade(const Base_pet& row, int grade) {
  const Ref<Base_pet_grade> before = gradeRow(grade - 1, row.quality), now = gradeRow(grade, row.quality);
  lineGrade->set(say("Popups/grade"), text(grade - 1), text(grade));
  if (before && now) lineLv->set(say("Popups/highestLevel"), text(before->lv), text(now->lv));
  showUnlocked(row, grade);
  // `spent` is the price of this grade, `next` that of the one after it. The bar starts full and
  // empties: of 40 cards, a quarter left shows as 10 of 40.
  const int spent = cardsOfGrade(grade, row.quality), next = cardsOfGrade(grade + 1, row.quality);
  cards->SetSlider(spent, spent);
  runDown({this, [this, spent](float left) { cards->SetSlider(toInt(float(spent) * left), spent); }})->onComplete.add(this, [this, next] {
    // Once empty, the bar turns to the next grade. If there is none, cardsOfGrade gives 0 and the
    // bar disappears.
    show(cards, next > 0);
    heroes::showShards(cards, Data()->userPet->card, next, "Heroes/shardsForGrade");
    burst(card);
  });
}

// Stops at the first listed buff whose grade is exactly the one reached, so a second buff of that
// grade isn't shown. Ids without a row are passed over.
void TipHeroUpGrade::showUnlocked(const Base_pet& row, int grade) {
  for (const int id : listOf<int>(row.uiShowBuffs)) {
    const Ref<Base_skill_buff> buff = HeroTables::ListBaseSkillBuffs.find(id);
    if (!buff || buff->grade != grade) continue;
    setPicture(imgIcon, "icon/skillbuff/" + buff->urlPic);
    setText(txtskillName, buff->name);
    setText(txtskillInfo, User_skill_buff(Data()->userPet->lv, id).Info());
    return show(skillbuffTip, true);
  }
}

class TipGrowChangeInfoController : public UIViewController<TipGrowChangeInfoVo> {
 public:
  Ref<Box> trans_bg;
  Ref<Text> txt_phase, txt_active, txt_info;
  void UpdateUI() override;
  void OnClickClose() { view->Close(); }

 private:
  // Built by the first UpdateUI, which is why DESCRIBE doesn't list it.
  Ref<Button> obj_close;
};

void TipGrowChangeInfoController::UpdateUI() {
  const TipGrowChangeInfoVo& vo = *Data();
  const List<Base_grow_change_info>& changes = vo.bgc->ListBaseGrowChangeInfo();
  // The cast turns a negative index into a huge number, so one comparison catches both ends. Out
  // of range, an empty row stands in.
  const Ref<Base_grow_change_info> change = size_t(vo.index) < changes.size() ? changes[size_t(vo.index)] : make<Base_grow_change_info>();
  // A hero in phase 3 has reached phase 3 and those below it. Without a hero or its phase row, the
  // phase counts as ahead.
  const bool reached = vo.up && vo.up->BGrow() && vo.up->BGrow()->phase >= vo.bgc->phase;
  setText(txt_phase, say("Heroes/phaseAndLooks", vo.bgc->phase, change->name));
  setText(txt_active, vo.type == 0 ? say(reached ? "Heroes/phaseReached" : "Heroes/phaseAhead") : "");
  txt_active->look.colour = reached ? theme::good : theme::ash;
  setText(txt_info, change->info);
  // UpdateUI can run again, so the button and its handler are added once; a second handler would
  // close the view twice for one click.
  if (!obj_close) {
    obj_close = hang(put<Button>(*object().box, "close"), hangFull());
    obj_close->bare = true;
    trans_bg->object().setParent(&object());
    obj_close->onClick.add(this, &TipGrowChangeInfoController::OnClickClose);
  }
  show(obj_close, vo.isShowBg);
  // Without the background, touches pass through to what lies below, and the full-size close
  // button is hidden as well.
  object().box->blocksTouches = vo.isShowBg;
  hang(trans_bg, hangAt(.5f, .5f));
  // The layout is brought up to date before positions are read. Without `at`, the panel stays in
  // the centre.
  screen.layout();
  if (vo.at && vo.at->box) hangAbove(trans_bg, seenAt(*vo.at->box).middle());
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipHeroGet", TipHeroGet, ViewController, card, txtName, txtLv, txtInfo, slideCard_blue, OnClickClose);
DESCRIBE("zelq.ui.tip.TipHeroUpGrade", TipHeroUpGrade, ViewController, card, txtName, lineGrade, lineLv, lineAttack, lineHp, txtSlide,
         cards, skillbuffTip, imgIcon, txtskillName, txtskillInfo, txtGiftInfo, OnClickClose);
DESCRIBE("zelq.ui.tip.TipGrowChangeInfoController", TipGrowChangeInfoController, ViewController, trans_bg, txt_phase, txt_active, txt_info,
         OnClickClose);

}  // namespace popups
