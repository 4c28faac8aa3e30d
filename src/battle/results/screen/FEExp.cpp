/*
 * Animates the experience gained in a battle, in rows for the fighters and one for the player.
 * Prepare stores where a row starts and where it ends and resets two clocks; UpdateUI then moves
 * the gain text and the bar, each by its own clock. FEExp drives its rows and sets IsEnd once they
 * have finished, while FEMainExp drives itself. The data must be set before StartRun, because
 * nothing moves until isRunning is true.
 */
#include "battle/results/screen/FEExp.h"

#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "engine/scene/loop.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "stage/sound/SoundManager.h"
#include "ui/cells/CommonCell.h"

DESCRIBE("FEExpItem", FEExpItem, void, goHasState, goNoHasState, expObj, lvEff, headIcon, playerIcon, m_hero, expBar, txtName, lvText,
         txtExp, expText, txtMoveHeight, txtMoveTime, txtStayTime, txtAlpTime, expTime, clipExp, clipLvUp, IsExp);
DESCRIBE("FEMainExp", FEMainExp, FEExpItem, pExpText, addExpText, addCoinText);
DESCRIBE("FEExp", FEExp, void, itemlist);

static std::string outOf(float have, float need) { return shortNumber(toInt(have)) + "/" + shortNumber(toInt(need)); }
// A need of zero gives a full bar instead of a division by zero.
static float shareOf(float have, float need) { return need > 0 ? have / need : 1; }

// The player's own hero comes first, as its level and experience serve as the state after the
// battle. The record's hero is the fallback, and the result may be null.
static Ref<User_pet> heroOf(const FightDataVo& vo) {
  const Ref<User_pet> own = port<PetPort>()->GetUserPetPID(vo.eid);
  return own ? own : vo.userPet;
}

// --- one row

void FEExpItem::Prepare(Level before, Level now) {
  currentExp = float(before.exp);
  currentExpMax = float(before.max);
  nextExp = float(now.exp);
  nextExpMax = float(now.max);
  nextLv = now.lv;
  updateLv = before.lv < now.lv;
  txtDeltaTime = expDeltaTime = 0;
  isTxtEnd = isExpEnd = false;
  setPart(expBar, shareOf(currentExp, currentExpMax));
  setText(lvText, text(before.lv));
}

void FEExpItem::Init(const Ref<FightDataVo>& vo, int exp, bool isexp) {
  if (!vo) return;
  const bool inTeam = GameInfo::kind().isTeam();
  if (m_hero && m_hero->petID != vo->eid) m_hero->Data(heroOf(*vo));
  setName(txtName, inTeam && vo->userPet ? vo->userPet->userName : vo->nameInfo);
  IsExp = isexp;
  if (!isexp) return HideExpLv();

  setText(expText, "+" + shortNumber(exp));
  const Ref<User_pet> hero = heroOf(*vo);
  // Without a hero there is nothing to count up to. A false IsExp makes IsEnd true, so the row
  // doesn't hold up the others.
  IsExp = bool(hero);
  if (!hero) return;
  Prepare({vo->lv, vo->exp, vo->expMax}, {hero->lv, hero->LvExp(), hero->LvExpMax()});
  setText(txtExp, outOf(currentExp, currentExpMax));
  if (inTeam) setText(lvText, shortNumber(vo->maxHurt));
  if (playerIcon && playerIcon->object().activeSelf()) setPicture(playerIcon, "icon/herobattle/" + vo->urlPic);
  if (!headIcon || !headIcon->object().activeSelf()) return;
  const auto head = make<CommonCellData>(Any(hero));
  // Takes one level off for a level-up, which PassLevel adds again. From level 10 to 13 the icon
  // shows 12 and then 13, while the text goes straight from 10 to 13.
  head->lv -= updateLv;
  headIcon->Data(head);
}

void FEExpItem::SetNobody(bool isHas) {
  hasHero = isHas;
  show(goHasState, isHas);
  show(goNoHasState, !isHas);
}

void FEExpItem::SetShadow(bool isShow, bool isPerson) {
  if (isShow && m_hero && m_hero->person) m_hero->person->SetShadow(true);
  if (isPerson) show(m_hero, isShow);
}

void FEExpItem::UpdateUI(float deltaTime) {
  if (!IsExp || IsMaxLv) return;
  txtDeltaTime += deltaTime;
  expDeltaTime += deltaTime;
  if (!isTxtEnd) MoveText();
  if (!isExpEnd) FillBar();
}

// With the default times, the text is at 45 and half visible after 0.5 seconds, stands at 90 from
// second 1 to 2, and is gone at 2.5. isTxtEnd is set before expText is checked, so a row without
// that text can end too.
void FEExpItem::MoveText() {
  const float risen = std::min(1.f, txtDeltaTime / txtMoveTime);
  const float faded = std::clamp((txtDeltaTime - txtMoveTime - txtStayTime) / txtAlpTime, 0.f, 1.f);
  isTxtEnd = faded >= 1;
  if (!expText) return;
  expText->object().local.position.y = risen * txtMoveHeight;
  expText->alpha = risen - faded;
}

// With a level-up the bar fills twice, each time in expTime. From 80 of 100 to 30 of 120, it first
// runs to 100 of 100; PassLevel then sets it to 0 of 120, and the second run stops at 30, a
// quarter of the bar.
void FEExpItem::FillBar() {
  const float part = std::min(1.f, expDeltaTime / expTime);
  setPart(expBar, shareOf(mix(currentExp, updateLv ? currentExpMax : nextExp, part), currentExpMax));
  if (part < 1) return;
  if (updateLv) return PassLevel();
  isExpEnd = true;
  setText(txtExp, outOf(nextExp, currentExpMax));
  SoundManager::PlayKeySound2D(clipExp);
}

// Shows a single level-up, even if there were several.
void FEExpItem::PassLevel() {
  // Once this is false, the next run of FillBar aims at nextExp and ends there instead of passing
  // another level.
  updateLv = false;
  expDeltaTime = currentExp = 0;
  currentExpMax = nextExpMax;
  setText(lvText, text(nextLv));
  show(lvEff, true);
  if (lvText) burst(lvText);
  if (headIcon && headIcon->Data()) {
    ++headIcon->Data()->lv;
    headIcon->UpdateUI();
  }
  SoundManager::PlayKeySound2D(clipLvUp);
}

// --- the player's row

void FEMainExp::SetExp(int exp, int lastExp, int lv, int coin) {
  const User& player = *loadedPlayer();
  const auto before = PetPort::GetExpInfo(lastExp, true), now = PetPort::GetExpInfo(int(player.exp), true);
  IsMaxLv = !before || !now || player.lv >= GameConfig::PET_LV_MAX;
  if (IsMaxLv) Prepare({player.lv, 1, 1}, {player.lv, 1, 1});
  else Prepare({lv, before->exp, before->max}, {player.lv, now->exp, now->max});
  setText(pExpText, IsMaxLv ? say("Popups/atHighestLevel") : outOf(currentExp, currentExpMax));
  setText(expText, say("Popups/expGained", shortNumber(exp)));
  setText(addExpText, "+" + shortNumber(exp));
  setText(addCoinText, "+" + shortNumber(coin));
  if (playerIcon && playerIcon->object().activeSelf()) setPicture(playerIcon, "icon/head/" + port<UserPort>()->GetHeadIcon(nullptr));
  isRunning = false;
}

void FEMainExp::onUpdate() {
  if (!isRunning) return;
  UpdateUI(loop.delta);
  // Waits for the bar, because pExpText isn't updated while it fills. With IsExp false, the final
  // values appear on the first frame.
  if (IsExp && !isExpEnd) return;
  setText(pExpText, outOf(nextExp, nextExpMax));
  setText(lvText, text(nextLv));
  setPart(expBar, shareOf(nextExp, nextExpMax));
  isRunning = !IsEnd();
}

// --- all rows

void FEExp::SetData(const std::vector<Ref<FightDataVo>>& roles, int expRole, int expPet, bool isExp) {
  // Rows and roles are matched by position, up to the end of the shorter list; further rows are
  // left as they are. onUpdate doesn't wait for a row whose role is null.
  for (size_t i = 0; i < std::min(roles.size(), itemlist.size()); ++i) {
    show(itemlist[i], true);
    itemlist[i]->SetNobody(bool(roles[i]));
    if (roles[i]) itemlist[i]->Init(roles[i], roles[i]->mainRole ? expRole : expPet, isExp);
  }
  IsEnd = false;
}

void FEExp::HideAllExp(bool isClean) {
  for (const Ref<FEExpItem>& row : itemlist) row->HideExpLv();
  if (isClean) itemlist.clear();
}

void FEExp::SetAllShadow(bool isShow, bool isPerson) {
  for (const Ref<FEExpItem>& row : itemlist) row->SetShadow(isShow, isPerson);
}

void FEExp::onUpdate() {
  if (!isRunning) return;
  for (const Ref<FEExpItem>& row : itemlist) row->UpdateUI(loop.delta);
  IsEnd = std::ranges::all_of(itemlist, [](const Ref<FEExpItem>& row) { return !row->HasHero() || row->IsEnd(); });
  isRunning = !IsEnd;
}
