// The player's record, and the choice of the hero who walks through the town.
#include <cmath>

#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/walker.h"
#include "data/social.h"
#include "engine/core/sorting.h"
#include "features/heroes/page/widgets.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "stage/persons/HeroModel.h"
#include "ui/screens.h"

namespace record {
namespace {

// Offences that the realm has noted against the player.
class Port_violation : public Port {
 public:
  Event<> onValueChanged;
  void Load(const Json& json) {
    queue.merge(json);
    onValueChanged();
  }
  const List<User_violation>& GetDataAll() const { return queue; }

 private:
  Records<User_violation, &User_violation::id> queue;
};

class PlayerInfo : public ViewController {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txtHero, txtName, txtLv, txtExp, txtGood, txtFightNum, txtWinPer, txtScore, txtCredit, txtNote;
  Ref<Slider> imgWin, imgScore;
  Ref<SceneObject> facts, picker;
  Ref<heroes::HeroIconList> heroList;

  void OnBeforeShow() override {
    show(picker, false);
    show(facts, true);
    port<UserPort>()->onValueChanged.addOnce(this, &PlayerInfo::updataText);
    updataText();
    updataUI();
  }
  void onClickChangHero() {
    // Exactly one of the two is visible: an open picker closes and brings back the facts, a closed
    // one replaces them.
    const bool picks = !picker->activeSelf();
    show(picker, picks);
    show(facts, !picks);
  }
  // Passes no "init", so ResetName treats this as a rename and not as the naming of a new player.
  void onClickChangName() { OpenUI("ResetName", {.parent = container(Layer::FrontTop), .isAdd = true}); }

 private:
  void updataText() {
    const User& user = *loadedPlayer();
    setName(txtName, user.name);
    setText(txtLv, "Lv." + text(user.lv));
    setText(txtGood, text(user.thumbs));
    setText(txtFightNum, text(user.stagenum));
    setText(txtScore, text(user.comNum));
    setText(txtCredit, text(user.creditScore));
    // A player without fights divides by 1, so 0 wins in 0 fights give a rate of 0.
    const double rate = double(user.winNum) / std::max(user.stagenum, 1);
    // Rounds to two decimals: 2 wins in 3 fights give 6666.67, rounded to 6667 and shown as
    // 66.67%.
    setText(txtWinPer, text(std::nearbyint(rate * 10000) / 100) + "%");
    setPart(imgWin, float(rate));
    // A score of 100 fills the bar.
    setPart(imgScore, float(user.comNum) / 100);

    std::vector<std::string> notes;
    for (const Ref<User_violation> note : port<Port_violation>()->GetDataAll()) notes.push_back(note->info);
    setName(txtNote, notes.empty() ? say("Record/nothingNoted") : join(notes, "\n"));

    const auto gathered = PetPort::GetExpInfo(int(user.exp), true);
    // Without experience data, or from PET_LV_MAX on, the highest-level text takes the place of
    // the numbers.
    const bool rises = gathered && user.lv < GameConfig::PET_LV_MAX;
    setText(txtExp,
            rises ? say("Record/experience", shortNumber(gathered->exp) + "/" + shortNumber(gathered->max)) : say("Popups/atHighestLevel"));
  }
  // The list includes the leader, or the player couldn't switch back.
  void updataUI() {
    std::vector<Ref<User_pet>> all;
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
      if (canWalk(*hero)) all.push_back(hero);
    sortBy(all, [](const Ref<User_pet>& a, const Ref<User_pet>& b) { return a->BasePet()->sortId < b->BasePet()->sortId; });
    // Without a walker, the list, model and name are left as they are.
    const Ref<User_pet> currPet = walker();
    if (!currPet) return;
    heroList->setData(all, currPet, {this, &PlayerInfo::onSelect});
    heroModel->Data(currPet);
    setText(txtHero, currPet->BasePet()->name);
  }
  void onSelect(const Ref<User_pet>& hero) {
    // A choice too soon after the last accepted one is dropped without a message: after one at
    // 100, a choice at 101 is refused and one at 102 goes through. The time is noted before the
    // request, so a failed request counts too.
    if (Singleton::curServerTime() - currtime <= 1) return;
    currtime = Singleton::curServerTime();
    api(this, "Main.changeTownPid", {{"pid", hero->pid}}, [this, hero] {
      // Runs on the reply and reads walker() again, so the list's mark and the model don't change
      // ahead of the server. The figure in the town changes only if its creator exists.
      updataUI();
      if (town::LocalRoleCreater::singleton) town::LocalRoleCreater::singleton->ChangeRole(hero);
    });
  }
  int64_t currtime = 0;
};

DESCRIBE("Port_violation", Port_violation, void, Load);
PORT(Port_violation);
DESCRIBE("zelq.ui.common.PlayerInfo", PlayerInfo, ViewController, heroModel, txtHero, txtName, txtLv, txtExp, txtGood, txtFightNum,
         txtWinPer, txtScore, txtCredit, txtNote, imgWin, imgScore, facts, picker, heroList, onClickChangHero, onClickChangName);

}  // namespace
}  // namespace record
