// An older panel before a fight with the boss of the day. It tells the server, and starts no battle.
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "features/stages/enemies.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "net/api.h"
#include "net/ports.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

using worldboss::bosses;

namespace {

struct WorldBossReadyFightData : Object {
  int fid = 0;  // whose fight it is
};

class WorldBossReadyFight : public UIViewController<WorldBossReadyFightData> {
 public:
  Ref<Figure> imgBg;
  Ref<Text> txtBossName, txtBossInfo, txt_power, txtNum;
  Ref<CellItemList> cellItemList, cellHeroList;
  int superRoleNum = 0;  // favoured heroes who stand in his line-up

  void OnBeforeShow() override;
  void FormatCB();
  void OnClickFight();

 private:
  void init();
  void updataUI();
  void SuperHero();
  // Without data the fight counts as the player's own. OnClickFight relies on this when it reads
  // Data()->fid for somebody else's fight.
  bool isOwn() const { return !Data() || Data()->fid == loadedPlayer()->uid; }
};

std::vector<int> GetSuperPets() { return listOf<int>(bosses()->baseWorldbossToday->pet); }

// Writes the favoured heroes in the form of a prize list, so that showPrizes can draw them. Hero
// 12 becomes "p_12:1".
std::string GetPetStr() {
  std::vector<std::string> entries;
  for (const int pid : GetSuperPets()) entries.push_back(format("p_{0}:1", pid));
  return join(entries);
}

}  // namespace

DESCRIBE("zelq.ui.worldboss.WorldBossReadyFightData", WorldBossReadyFightData, void, fid);
DESCRIBE("zelq.ui.worldboss.WorldBossReadyFight", WorldBossReadyFight, UIViewController<WorldBossReadyFightData>, imgBg, txtBossName,
         txtBossInfo, txt_power, cellItemList, cellHeroList, txtNum, superRoleNum, FormatCB, OnClickFight);

void WorldBossReadyFight::OnBeforeShow() {
  UIViewController::OnBeforeShow();
  needs("OnClickFight", this, [this](bool tell) {
    const bool mayTry = !isOwn() || !bosses()->knowsToday() || bosses()->fightsLeft() > 0;
    return (mayTry || unmet(tell, "WorldBoss/noFightsToday")) && hasCrew(tell);
  });
  // init needs today's boss. If it is known the panel is filled at once, otherwise when the server
  // has answered.
  if (bosses()->knowsToday()) init();
  else api(this, "WorldBoss.init", {}, &WorldBossReadyFight::init);
}

void WorldBossReadyFight::init() {
  // The answer may not have brought a boss, and everything below reads baseWorldbossToday without
  // another check.
  if (!bosses()->knowsToday()) return;
  const Base_worldboss& today = *bosses()->baseWorldbossToday;
  tellPort("NotePort.View", {false});
  setText(txtBossName, today.name);
  setText(txtBossInfo, today.info);
  imgBg->who = "icon/worldboss/type" + text(today.type);
  FormatCB();
}

void WorldBossReadyFight::FormatCB() {
  SuperHero();
  updataUI();
}

// Also runs after the server has accepted a fight, to show the new counts. The favoured heroes
// aren't checked again then.
void WorldBossReadyFight::updataUI() {
  const Base_worldboss& today = *bosses()->baseWorldbossToday;
  setText(txt_power, shortNumber(User_pet::UserFightPower()));
  story::showPrizes(cellItemList, isOwn() ? today.award2 : today.award);
  const int left = isOwn() ? bosses()->invitationsLeft() : bosses()->fightsLeft();
  setText(txtNum, say("WorldBoss/leftToday") + format("{0}/{1}", left, isOwn() ? today.invite : today.times));
}

// Greys out each favoured hero who isn't in the line-up and counts the others. With three
// favoured, one placed, one owned at position 0 and one not owned, superRoleNum becomes 1 and two
// cells are grey.
void WorldBossReadyFight::SuperHero() {
  const std::vector<int> favoured = GetSuperPets();
  cellHeroList->isShowStar = false;
  story::showPrizes(cellHeroList, GetPetStr());
  // FormatCB may run more than once, so the count starts afresh.
  superRoleNum = 0;
  for (size_t i = 0; i < favoured.size(); ++i) {
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(favoured[i]);
    const bool isPlaced = hero && hero->lv >= 1 && hero->position >= 1;
    // Cell i must belong to favoured[i]. This holds as long as showPrizes makes one cell per entry
    // in the order of GetPetStr, which reads the same list.
    cellHeroList->commList[i]->setGrey(!isPlaced);
    superRoleNum += isPlaced;
  }
}

void WorldBossReadyFight::OnClickFight() {
  // Somebody else's fight is named by its owner's fid. The player's own needs no argument.
  if (!isOwn()) return api(this, "WorldBoss.accept", {{"fid", Data()->fid}}, &WorldBossReadyFight::updataUI);
  api(this, "WorldBoss.accept_self", {}, &WorldBossReadyFight::updataUI);
}
