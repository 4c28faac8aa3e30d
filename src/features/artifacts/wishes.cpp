// A wish takes hours and brings materials. One runs at a time, for all artifacts together.
#include "features/artifacts/panels.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"

namespace superequip {

// Shows the wishes of the chosen artifact and the progress of the one wish that is open. Each cell
// works out its status from the shared artifact data whenever it is drawn or tapped, and passes
// taps to the controller. The controller sends the request and redraws with SetData when the
// answer comes. A timer that fires each second updates the countdown and redraws the panel when
// the running wish has changed.
DESCRIBE("zelq.ui.superequip.SuperEquipWishCell", SuperEquipWishCell, void, txtTime, cellMust, txtMust, cellRate, txtFree, cost, objClosed,
         imgArt, txtOpen, btnConfirm, OnClickBtnConfirm);
DESCRIBE("zelq.ui.superequip.SuperEquipWishController", SuperEquipWishController, void, txtLv, sliderLv, txtNext, wishCell, objTime,
         txtTimeGain, sliderTime, btnGain, OnClickGetGain);

// A finished wish counts as open until it is collected, so it blocks new wishes just like a
// running one. In these logs aid is the id of the wish; the artifact's id is in BaseData()->aid.
static Ref<User_artifact_wish_log> openWish() {
  const Ref<User_artifact_wish_log> over = artifacts()->GetUserArtifactWishOnWished();
  return over ? over : artifacts()->GetUserArtifactWishOnWishing();
}

// --- one wish

SuperEquipWishCell::Status SuperEquipWishCell::curStatus() const {
  // The grade is checked first, so locked wins over every other status.
  if (artifacts()->GetUserAritfact(Data()->aid)->lv < Data()->open) return locked;
  const Ref<User_artifact_wish_log> over = artifacts()->GetUserArtifactWishOnWished();
  if (over && over->aid == Data()->id) return finished;
  // blocked covers this wish while it runs as well as any other open wish. UpdateUI and ready tell
  // the two apart.
  return openWish() ? blocked : mayStart;
}

void SuperEquipWishCell::UpdateUI() {
  const Base_artifact_wish& wish = *Data();
  const Status status = curStatus();
  setText(txtTime, say("Artifact/wishHours", wish.time));
  setGrey(txtTime, status == locked);
  const Ref<CommonCellData> sure = make<CommonCellData>(Any(wish.mustOP));
  // The amount is shown in txtMust instead.
  sure->hideNum = true;
  cellMust->Data(sure);
  setText(txtMust, "+" + text(sure->num));
  cellRate->Data(make<CommonCellData>(Any(split(wish.rateOP, '|').at(0))));

  show(objClosed, status == locked);
  show(btnConfirm, status != locked);
  setPicture(imgArt, artifactPicture(wish.aid, wish.open));
  setText(txtOpen, say("Artifact/wishOpens", Base_artifact::table.find(wish.aid)->name, wish.open - 1));

  const int free = artifacts()->FreeWishesLeft(wish);
  // isMade holds for this wish both while it runs and when it is finished; the status separates
  // the two.
  const bool isMade = openWish() && openWish()->aid == wish.id, isRunning = isMade && status == blocked;
  const bool hasPrice = status != locked && !isMade;
  setText(txtFree, hasPrice && free > 0 ? say("Artifact/wishFree", free, wish.free) : "");
  // The price appears only when no free wish is left, so it never stands beside the free count.
  cost->set(hasPrice && free < 1 ? wish.cost : "");
  setText(btnConfirm->label, status == finished ? say("Artifact/collectWish")
                             : isRunning        ? say("Artifact/wishUnderWay")
                                                : say("Artifact/wish"));
  // Only the running wish is switched off here. One that is blocked by another is left to ready,
  // which has a reason to give.
  setInteractable(btnConfirm, !isRunning);
  needs(btnConfirm, this, &SuperEquipWishCell::ready);
}

bool SuperEquipWishCell::ready(bool tell) const {
  const Base_artifact_wish& wish = *Data();
  const Status status = curStatus();
  // blocked implies that openWish() isn't null. The reason depends on whether the open wish
  // belongs to this artifact or to another.
  if (status == blocked) return unmet(tell, openWish()->BaseData()->aid == wish.aid ? "Artifact/oneWish" : "Artifact/otherWish");
  // Collecting a finished wish costs nothing. A locked one passes too, but its button is hidden.
  return status != mayStart || artifacts()->FreeWishesLeft(wish) > 0 || canPay(wish.cost, tell);
}

void SuperEquipWishCell::OnClickBtnConfirm() { curStatus() == finished ? OnClickGain(Data()->id) : OnClickBtnAction(Data()->id); }

// --- the panel

void SuperEquipWishController::SetData(const Ref<User_artifact>& ua) {
  curArt = ua;
  // Remembered so that UpdateTimeGain can notice when the running wish ends or another begins.
  wishing = artifacts()->GetUserArtifactWishOnWishing();
  showCopies(wishCell, Port_Artifact::WishesOf(ua->aid), [this](SuperEquipWishCell& cell, const Ref<Base_artifact_wish>& wish, int) {
    cell.OnClickBtnAction = {this, &SuperEquipWishController::OnStartWish};
    cell.OnClickGain = {this, &SuperEquipWishController::OnClickGain};
    cell.Data(wish);
  });
  drawLevel();
  UpdateTimeGain();
  onChanged();
}

void SuperEquipWishController::drawLevel() {
  const Ref<User_artifact_wish> mine = artifacts()->userWish;
  if (!mine) return;
  // No row for the next level means the highest level, where the bar is full. Otherwise 30 of 40
  // wishes fill it to .75.
  const Ref<Base_artifact_wish_upgrade> next =
      Base_artifact_wish_upgrade::table.first([&](const Base_artifact_wish_upgrade& row) { return row.lv == mine->lv + 1; });
  setText(txtLv, say("Artifact/wishLevel", mine->lv));
  setText(txtNext, next ? say("Artifact/nextYield", Func::ToFloat2(next->up * 100)) : "");
  if (next) setPart(sliderLv, float(mine->time) / float(next->time), say("Artifact/wishesMade", mine->time, next->time));
  else setPart(sliderLv, 1, say("Artifact/wishHighest"));
}

void SuperEquipWishController::UpdateTimeGain() {
  if (!curArt) return;
  // SetData stores the new running wish before it calls this method again, so the second call
  // passes the comparison and the two don't loop.
  if (wishing != artifacts()->GetUserArtifactWishOnWishing()) return SetData(curArt);
  // The time and the collect button appear only on the artifact that the open wish belongs to.
  const bool isHere = openWish() && openWish()->BaseData()->aid == curArt->aid;
  show(objTime, isHere && wishing);
  show(btnGain, isHere && !wishing);
  sparkle(btnGain, isHere && !wishing);
  if (!wishing) return;
  const int left = wishing->endTime - Singleton::curServerTime();
  setText(txtTimeGain, say("Artifact/wishLeft", Func::dateFormat("xx:xx:xx", left)));
  // The wish's time is in hours, the rest in seconds: with 1800 seconds left of 2 hours the bar is
  // at 1 - 1800 / 7200 = .75.
  setPart(sliderTime, 1 - float(left) / float(wishing->BaseData()->time * 3600));
}

void SuperEquipWishController::OnStartWish(int id) {
  // The request's aid carries the id of the wish, not of the artifact.
  api(this, "Artifact.artifact_wish", {{"aid", id}}, [this] { SetData(curArt); });
}

void SuperEquipWishController::OnClickGetGain() {
  // The log's aid is already the wish's id, as OnClickGain expects.
  if (const Ref<User_artifact_wish_log> over = artifacts()->GetUserArtifactWishOnWished()) OnClickGain(over->aid);
}

void SuperEquipWishController::OnClickGain(int id) {
  api(this, "Artifact.artifact_wish_award", {{"aid", id}}, [this](const Json& reply) {
    if (reply.has("addWards")) OpenUI("TipEggAwards", {container(Layer::Front), Any(reply["addWards"].text()), true});
    burst(sliderLv);
    // Redraws after the answer, so that the collected wish no longer blocks the others.
    SetData(curArt);
  });
}

}  // namespace superequip
