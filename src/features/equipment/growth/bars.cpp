/*
 * Moves three kinds of experience bar. The stepped bar advances once per frame and needs its owner
 * to supply the span of a new level during OnLevelUp. The timed bar for equipment tweens one
 * running total and looks up the level that it falls into, so SetData() has to prepare that total
 * before Play(). The bar of enchanting works with totals too: UpdateUI() sets tarExp, and steps()
 * brings curExp up to it.
 */
#include "features/equipment/growth/bars.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipExpProg", EquipExpProg, void, tween);
DESCRIBE("zelq.ui.exp.ExpProgController", ExpProgController, void, time);
DESCRIBE("zelq.ui.exp.ExpProgEquipController", ExpProgEquipController, ExpProgController);
DESCRIBE("zelq.ui.equip.EnchantUpProg", EnchantUpProg, void, txtLv, img_Fill);

// The row of a level holds the experience that leads to it, so the span at lv comes from row lv +
// 1. At the highest level its own row stands in; without either row the span is 0, which showExp()
// draws as an empty bar.
int spanOf(const Base_equip& row, int lv) {
  const Ref<Base_equip_exp> next = EquipPort::expRow(row, lv + 1), level = next ? next : EquipPort::expRow(row, lv);
  return level ? level->exp : 0;
}

void showExp(const Ref<Slider>& bar, int exp, int span) {
  setPart(bar, span > 0 ? std::min(1.f, float(exp) / float(span)) : 0, span > 0 ? format("{0}/{1}", std::min(exp, span), span) : "");
}

// --- the stepped bar

void EquipExpProg::SetData(int curLv, int curExp, int curExpTotal, int targetExp, int targetLv) {
  _curLv = curLv;
  _curExp = curExp;
  _curExpTotal = curExpTotal;
  _targetExp = targetExp;
  _targetLv = targetLv;
}

Routine EquipExpProg::steps() {
  while (_curLv <= _targetLv) {
    // Adds at least 1, so the loop moves on even when _curExpTotal is 0. With a tween of .1 and a
    // span of 95, a frame adds 10.
    const int reached = _curExp + std::max(1, toInt(std::ceil(tween * float(_curExpTotal))));
    if (_curLv == _targetLv && reached >= _targetExp) break;
    if (_curLv < _targetLv && reached >= _curExpTotal) {
      // Passes the span of the level just filled, because the owner replaces _curExpTotal in
      // OnLevelUp. Experience beyond that span is dropped; the last OnProgress sets the exact
      // target.
      OnProgress(++_curLv, reached, _curExpTotal);
      OnLevelUp(_curLv);
      _curExp = 0;
    } else {
      OnProgress(_curLv, _curExp = reached, _curExpTotal);
    }
    co_await frame();
  }
  OnProgress(_curLv, _curExp = _targetExp, _curExpTotal);
  OnLevelComplete();
}

void EquipExpProg::ToDebug() const {
  logInfo(format("_curExp:{0}     _curExpTotal{1}_targetLv{2}     _curLv{3}     _targetExp{4}     ", _curExp, _curExpTotal, _targetLv,
                 _curLv, _targetExp));
}

// --- the timed bar

void ExpProgController::Play() {
  isAnimation = true;
  OnExpStart(progressVo);
  OnExpProg(progressVo);
  after(time, [this] { complete(); });
}

void ExpProgEquipController::CheckForAddExpData() {
  tAddExp = 0;
  progressVo = {.curExp = _curVo.startExp, .curLv = _curVo.startLv, .curTotalExp = spanOf(*_curVo.row, _curVo.startLv)};
  const Ref<Base_equip_exp> from = EquipPort::expRow(*_curVo.row, _curVo.startLv), to = EquipPort::expRow(*_curVo.row, _curVo.endLv);
  if (from) progressVo.curIndexExp = from->exp2 + _curVo.startExp;
  // exp2 is the total at which a level begins. A start at 300 + 40 and an end at 700 + 10 give a
  // curIndexExp of 340 and a tAddExp of 370. If a row is missing, tAddExp stays 0.
  if (from && to) tAddExp = to->exp2 + _curVo.endExp - progressVo.curIndexExp;
}

void ExpProgEquipController::Play() {
  Stop();
  isAnimation = true;
  OnExpStart(progressVo);
  ::tween(time, {this, &ExpProgEquipController::reach})->onComplete.add(this, [this] { complete(); });
}

void ExpProgEquipController::Stop() {
  killTweens(this);
  isAnimation = false;
}

void ExpProgEquipController::reach(float part) {
  const int total = progressVo.curIndexExp + toInt(std::floor(float(tAddExp) * part));
  // Finds the highest level that begins below the total. A total exactly on a level's start still
  // belongs to the level before, which then shows as full; complete() sets the end values.
  for (int lv = _curVo.endLv; lv > 0; --lv)
    if (const Ref<Base_equip_exp> level = EquipPort::expRow(*_curVo.row, lv); level && level->exp2 < total) {
      progressVo.curLv = lv;
      progressVo.curExp = total - level->exp2;
      progressVo.curTotalExp = spanOf(*_curVo.row, lv);
      return OnExpProg(progressVo);
    }
}

void ExpProgEquipController::complete() {
  progressVo.curExp = _curVo.endExp;
  progressVo.curLv = _curVo.endLv;
  progressVo.curTotalExp = spanOf(*_curVo.row, _curVo.endLv);
  ExpProgController::complete();
}

// --- the bar of enchanting

void EnchantUpProg::UpdateUI() {
  const Ref<Base_enchant> level = EquipPort::enchantRow(*Data()->BaseEquip(), Data()->enchant_lv);
  tarExp = (level ? level->exp2 : 0) + Data()->enchant_exp;
  // Reading IsAddExp also sets it, so updates after this one move the bar until the owner clears
  // the flag again.
  const bool jumps = !std::exchange(IsAddExp, true) || curExp == -1;
  if (jumps) {
    curExp = tarExp;
    stopRoutines();
    end();
  }
  showLevel();
  // A run that is under way needs no second one, as steps() compares with the current tarExp in
  // each round.
  if (jumps || isAnimating || !running()) return;
  isAnimating = true;
  sparkle(img_Fill);
  run(steps());
}

void EnchantUpProg::showLevel() {
  const Base_equip& row = *Data()->BaseEquip();
  bExpNext = EquipPort::ListBase_enchant.first(
      [&](const Base_enchant& level) { return level.quality_solve == row.quality_solve && level.exp2 > curExp; });
  bExp = bExpNext ? EquipPort::enchantRow(row, bExpNext->lv - 1) : nullptr;
  // Here the span is in the row of the current level, unlike in spanOf(). With a span of 100, the
  // next level at 350 and curExp at 290, this gives 40.
  expcurr = bExp ? bExp->exp + curExp - bExpNext->exp2 : 0;
  setText(txtLv, text(bExp ? bExp->lv : EquipPort::EquipEnchantMaxLV(row.quality_solve)));
  bExp ? showExp(img_Fill, expcurr, bExp->exp) : setPart(img_Fill, 1, say("Popups/atHighestLevel"));
}

Routine EnchantUpProg::steps() {
  for (; bExp && curExp < tarExp; showLevel()) {
    curExp = std::min(tarExp, curExp + std::max(1, bExp->exp / 10));
    if (curExp >= bExpNext->exp2) {
      burst(txtLv);
      UpLvCallBack(bExpNext->lv);
    }
    co_await frame();
  }
  // Clears isAnimating before the callback, since the panel's settle() would otherwise take the
  // bar for still moving.
  end();
  UpLvComplete(expcurr);
}

void EnchantUpProg::end() {
  if (std::exchange(isAnimating, false)) sparkle(img_Fill, false);
}

}  // namespace equipment
