// The camp between two layers: hurt heroes are healed, fallen ones and spent mounts revived, for rubies.
#include "data/heroes/PetPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/towers/climbing.h"
#include "net/api.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace {

class TowerCellPet : public UIDataController<User_pet> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_power, txt_btnLabe;
  Ref<Slider> slide;
  Ref<Button> btnAdd;
  Ref<SceneObject> isOutImg;

  void UpdateUI() override;
  void OnClickAddHP_Revive();

 private:
  bool hasFallen() const { return Data()->blood <= 0; }
  bool mayBeHelped() const { return (hasFallen() ? Data()->revival : Data()->addBloodNum) > 0; }
};

class TowerCellRide : public UIDataController<User_ride> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_lv;
  Ref<Button> btn_again;

  void UpdateUI() override;
  void onClickAgain();
};

class TowerViewPets : public UIViewController<> {
 public:
  Ref<TableView> heroes, mounts;

  void onStart() override { port<PetPort>()->onValueChanged.add(this, &TowerViewPets::fill); }
  void OnBeforeShow() override { fill(); }
  void onClickIndex(int index) { selectIndex = index, fill(); }
  void fill();

 private:
  int selectIndex = 0;  // a career; 0: all
};

// question: the text that names the price of this row of Base_tower.
void payForCare(Component& cell, int priceRow, int question, Callback<> send) {
  const int price = Base_tower::table.find(priceRow)->price;
  tip()->ViewAnswer(say(question, price), {&cell, [price, send] {
                                             if (loadedPlayer()->spar >= price) return send();
                                             tip()->ViewAnswerGo(say(8), say(4), {tip().get(), [] { OpenUI("Charge"); }});
                                           }});
}

}  // namespace

DESCRIBE("TowerUI.TowerCellPet", TowerCellPet, UIDataController<User_pet>, cell, txt_name, txt_power, txt_btnLabe, slide, btnAdd, isOutImg,
         OnClickAddHP_Revive);
DESCRIBE("TowerUI.TowerCellRide", TowerCellRide, UIDataController<User_ride>, cell, txt_name, txt_lv, btn_again, onClickAgain);
DESCRIBE("TowerUI.TowerViewPets", TowerViewPets, ViewController, heroes, mounts, onClickIndex);

void TowerViewPets::fill() {
  std::vector<Ref<User_pet>> listed;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
    if (hero->lv > 0 && hero->base_Property()->card_type == 1 && (!selectIndex || hero->base_Property()->career == selectIndex))
      listed.push_back(hero);
  std::ranges::stable_sort(listed, std::greater(),
                           [](const Ref<User_pet>& hero) { return std::pair(hero->blood > 0, hero->FightPower()); });
  showList<TowerCellPet>(heroes, listed);

  std::vector<Ref<User_ride>> hatched;
  for (const Ref<User_ride> mount : playerRides())
    if (!mount->IsHatching() && mount->BaseRide()) hatched.push_back(mount);
  showList<TowerCellRide>(mounts, hatched);
}

void TowerCellPet::UpdateUI() {
  cell->Data(make<CommonCellData>(Any(Data())));
  cell->setGrey(hasFallen());
  setText(txt_name, Data()->base_Property()->name);
  setText(txt_power, say(45) + shortNumber(Data()->FightPower()));
  setPart(slide, Data()->blood / 100, text(toInt(Data()->blood)) + "%");
  show(isOutImg, PetPort::InFormationBuyPID(Data()->pid, FormationType::TOWER));
  show(btnAdd, Data()->blood < 100);
  setText(txt_btnLabe, say(hasFallen() ? 21003 : 21004));
  setGrey(btnAdd, !mayBeHelped());
}

void TowerCellPet::OnClickAddHP_Revive() {
  if (!mayBeHelped()) return tip()->ViewSys(say(hasFallen() ? 21006 : 21007));
  const Json hero{{"pid", Data()->pid}};
  if (hasFallen()) payForCare(*this, Base_tower::ID_REVIVE, 21005, {this, [hero] { api("Tower.RivivalPet", hero, {}); }});
  else payForCare(*this, Base_tower::ID_SPAR, 21001, {this, [hero] { api("Tower.AddPetBlood", hero, {}); }});
}

void TowerCellRide::UpdateUI() {
  cell->Data(make<CommonCellData>(Any(Ref<Object>(Data()->BaseRide()))));
  cell->setGrey(Data()->isUsed);
  setText(txt_name, Data()->BaseRide()->name);
  setText(txt_lv, say(68, Data()->lv));
  show(btn_again, Data()->isUsed);
  setGrey(btn_again, Data()->revival == 0);
}

void TowerCellRide::onClickAgain() {
  if (Data()->revival == 0) return tip()->ViewSys(say(21006));
  const Json mount{{"rid", Data()->rid}};
  payForCare(*this, Base_tower::ID_RIDE, 21005, {this, [this, mount] { api(this, "Tower.RivivalRide", mount, &TowerCellRide::UpdateUI); }});
}
