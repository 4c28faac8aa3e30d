// The gem pit: any square can be dug from the start, and the digs count towards one great prize.
#include "data/columns.h"
#include "data/stages/experience.h"
#include "features/sidemodes/dig/Dig_MapCell.h"
#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/field/scenery.h"
#include "framework/PortLine.h"
#include "ui/popups/awards.h"
#include "ui/screens.h"
#include "ui/top/MainTop.h"

namespace sidemodes {
namespace {

class Port_Dig : public Port {
 public:
  Ref<User_experience_dig> userDig;
  Event<> onValueChanged;

  static Ref<Base_experience_dig_init> BaseInit() { return Base_experience_dig_init::table.all()[0]; }
  void Load(const Json& json) {
    // The object is made once and refilled by later loads, so references to it keep showing the
    // current state.
    if (!userDig) userDig = make<User_experience_dig>();
    fill(*userDig, json);
    onValueChanged();
  }
  void ToApi_Open(Reply then) { api("ExperienceDig.open", {}, then); }
  void ToApi_Dig(int index, Reply then) { api("ExperienceDig.dig", {{"index", index}}, then); }
  void ToApi_GetAward(int index, Reply then) { api("ExperienceDig.selectItem", {{"index", index}}, then); }
};
DESCRIBE("zelq.ui.port.dig.Port_Dig", Port_Dig, void, Load);
PORT(Port_Dig, {41, "user_experience_dig", "Load"});

// Load must have run before this is used, as userDig is empty until then.
const User_experience_dig& gemPit() { return *port<Port_Dig>()->userDig; }

// A square holds only its index and reads status and content from the shared pit each time. After
// a load, UpdateUI is therefore enough to bring it up to date.
class DigGem_cellMap : public DigSquare {
 public:
  // The order matters, because these values are compared with the numbers in the pit's status:
  // covered is 0 and done is 3.
  enum Status { covered, uncovered, inviting, done };
  int index = 0;
  Callback<Ref<DigGem_cellMap>> pressed;

  int status() const { return numberOf(gemPit().status, index); }
  std::string icon() const { return pieceOf(gemPit().content, index); }
  bool isEmpty() const { return icon() == "0" || icon().empty(); }
  // The part before the underscore gives the kind, so "3_1" is a door; UpdateUI tests for a chest
  // with "2" in the same way.
  bool isDoor() const { return pieceOf(icon(), 0, '_') == "3"; }
  void OnClick() override { pressed(this); }
  void UpdateUI() override;
};
DESCRIBE("zelq.ui.diggem.DigGem_cellMap", DigGem_cellMap, DigSquare);

void DigGem_cellMap::UpdateUI() {
  showBare(status() == covered);
  if (status() == covered || isEmpty()) return;
  // Returning here keeps the invitation to take something off a door, even when its status is
  // inviting.
  if (isDoor()) return setPicture(imgType, "icon/field/hatch-open");
  if (status() == inviting) setText(txtGet, say("Dig/take"));
  if (pieceOf(icon(), 0, '_') == "2") setPicture(imgType, "items/chest");
  else showItem(icon());
}

class DigGems : public UIViewController<> {
 public:
  Ref<Box> pit;
  Ref<DigGem_cellMap> resMap;
  Ref<Text> txtNum;
  Ref<Slider> slideImg;
  Ref<CellItemList> itemList;

  void onCreate() override;
  void OnBeforeShow() override;
  void renew() override { port<Port_Dig>()->ToApi_Open({this, &DigGems::ResetAll}); }
  void OnClickBox() { showBoxContents(Port_Dig::BaseInit()->digMaxAward, say("Dig/boxAfter", Port_Dig::BaseInit()->digMaxNum)); }
  void OnClickBuyShovel() { digs()->TipBuySholvel(); }
  void onEnable() override { MainTop::SetMoneyTypeDic(40, true); }
  void onDisable() override { MainTop::SetMoneyTypeDic(40, false); }

 private:
  void ResetAll();
  void showProgress();
  void OnClickCell(const Ref<DigGem_cellMap>& cell);
  Reply outcomeFor(const Ref<DigGem_cellMap>& cell);
  void stopWaiting() { isPlayAnim = false; }
  Ref<Diggings> ground;
  bool isPlayAnim = false;  // a dig waits for its reply
};
DESCRIBE("zelq.ui.diggem.DigGems", DigGems, ViewController, pit, resMap, txtNum, slideImg, itemList, OnClickBox, OnClickBuyShovel);

void DigGems::onCreate() {
  ViewController::onCreate();
  ground = underlay<Diggings>(*pit);
  ground->earth = 0xB8B4E0;
  ground->hasGems = true;
}

void DigGems::OnBeforeShow() {
  // This cell is only the pattern that ResetAll copies, so it stays hidden itself.
  show(resMap, false);
  itemList->setData(Port_Dig::BaseInit()->digMaxAward);
  // Subscribed before the request, so that the first load already redraws the progress.
  port<Port_Dig>()->onValueChanged.addOnce(this, &DigGems::showProgress);
  renew();
  weakNext("OpenDig");
}

void DigGems::ResetAll() {
  showCopies(resMap, split(gemPit().content), [this](DigGem_cellMap& cell, const std::string&, int index) {
    // The index has to be set before UpdateUI, which looks up the square's state by it.
    cell.index = index;
    cell.pressed = {this, &DigGems::OnClickCell};
    cell.lieIn(ground, index);
    cell.UpdateUI();
  });
  showProgress();
}

void DigGems::showProgress() {
  // Digs beyond the goal don't overfill the bar: 130 of 100 shows as 100/100.
  const int most = Port_Dig::BaseInit()->digMaxNum, made = std::min(gemPit().num, most);
  setText(txtNum, digsLeftLine(gemPit().free));
  setPart(slideImg, float(made) / float(most), text(made) + "/" + text(most));
}

void DigGems::OnClickCell(const Ref<DigGem_cellMap>& cell) {
  if (isPlayAnim) return;
  weakNext("ClickDigMap");
  if (tapComesTooSoon("digmap", .5f)) return;
  const auto take = [this, cell] { port<Port_Dig>()->ToApi_GetAward(cell->index, outcomeFor(cell)); };
  // Being covered is tested before the content, because a covered square may hold a door and must
  // be dug open first.
  if (cell->status() == cell->covered) {
    if (!hasDigOrTell(gemPit().free)) return;
    isPlayAnim = true;
    // If the reply fails to come, the pit accepts taps again after three seconds.
    after(3, &DigGems::stopWaiting);
    port<Port_Dig>()->ToApi_Dig(cell->index, outcomeFor(cell));
  } else if (cell->isDoor()) {
    // Taking the door uses the same request as taking an item, but the player is asked first
    // because a fresh pit replaces this one.
    tip()->ViewAnswer(say("Dig/askFreshPit"), {this, take});
  } else if (cell->status() != cell->done && !cell->isEmpty()) {
    // Uncovered and inviting squares are both claimed at once, while done or empty ones ignore the
    // tap.
    take();
  }
}

Reply DigGems::outcomeFor(const Ref<DigGem_cellMap>& cell) {
  return {this, [this, cell](const Json& reply) {
            // Reads the flag and lowers it in one step. Only a dig raises it, so it tells a dig's
            // reply from that of a claim, which gets no digging animation.
            const bool wasDug = std::exchange(isPlayAnim, false);
            cancel(&DigGems::stopWaiting);
            // A new pit changes the whole board, so all squares are laid out again and the tapped
            // one gets no update of its own.
            if (reply.has("new")) return ResetAll();
            showGains(reply);
            if (wasDug) cell->PlayDigingAnim();
            else cell->UpdateUI();
          }};
}

}  // namespace
}  // namespace sidemodes
