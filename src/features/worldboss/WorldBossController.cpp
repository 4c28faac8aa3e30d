// The boss of the day: the ranking by damage, its prizes, and the ways into the fight.
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/search.h"
#include "features/chat/Port_chat.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/blocks/ranks.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"

using namespace worldboss;

namespace {

// One line of damage, used both for the rows of the ranking and for the player's own entry beside
// it.
class WorldBossCell : public UIDataController<WorldBossRank> {
 public:
  Ref<Medal> img_Rank1;
  Ref<Text> txt_Rank, txtHurtAll;
  std::vector<Ref<Text>> txtName, txtHurt;  // the player's own first, then the helpers'
  Ref<SceneObject> objOwn;
  void UpdateUI() override;
};

// The prizes for each place in the ranking.
class WorldBossPrize : public Component {
 public:
  Ref<Text> txt_boss_name, txtInfo;
  Ref<TableView> tbView;
  void Show();
  void OnClickClose() { object().setActive(false); }

 private:
  void UpdateUI();
};

class WorldBossPrizeCell : public Component {
 public:
  Ref<Medal> medal;
  Ref<Text> txtName;
  Ref<CellItemList> cellList;
  void SetContent(const Base_worldboss_award& tier, int index) {
    // The medal follows the tier's position in the list, not the ranks it covers: the second tier
    // gets medal 2 even if it starts at rank 5.
    medal->rank = index + 1;
    setText(txtName, ranksInWords(tier.start, tier.end));
    cellList->setData(tier.award);
  }
};

// The page draws only from the port: renew asks the server, and UpdateUI then reads what the port
// holds. The boss, the prizes, the help count and the ranking are redrawn together, while the
// fight button has its own step, buyCallBack.
class WorldBossController : public DataListController<WorldBossCell> {
 public:
  Ref<HeroModelEnemy> heroModelEnemy;
  Ref<Text> txtBossName, txt_summary, txtHelp, txt_btn_fight;
  Ref<CellItemList> awards;
  Ref<WorldBossCell> worldBossCell;
  Ref<WorldBossPrize> obj_rank_award;
  Ref<SceneObject> obj_btnFront;
  Ref<Button> btnHelp, btnFight;

  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "WorldBossHelp");
  }
  void renew() override;
  // Takes back the listener that renew adds, so that a hidden page doesn't react to the chat.
  void OnBeforeHide() override { chat::chats()->onOpenChat.removeAll(this); }
  void OnClickPrize() { obj_rank_award->Show(); }
  void OnClickFriends();
  void OnClickFight();
  void OnClickExplain() { tip()->ViewExplain(21); }
  void buyCallBack();

 private:
  void UpdateUI();
  void showAwards();
  void showRanking();
  // The boss's model and the front buttons give way while the chat is open.
  void OnOpenChatCallBack(bool isOpen) {
    show(heroModelEnemy, !isOpen);
    show(obj_btnFront, !isOpen);
  }
};

// The allowance is the num of the "WorldBoss" row in the activity table, less the own fights of
// today: 5 allowed and 2 used leave 3. It is 0 until that row, the boss and the player's entry are
// all known.
int ownFightsLeft() {
  const Ref<Base_copyactivity_num> baseNum = port<story::CopyActivNumProt>()->GetBaseByType("WorldBoss");
  return baseNum && bosses()->knowsToday() ? baseNum->num - bosses()->userWorldBossRank->times : 0;
}

}  // namespace

DESCRIBE("zelq.ui.worldboss.WorldBossCell", WorldBossCell, UIDataController<WorldBossRank>, img_Rank1, txt_Rank, txtName, txtHurt,
         txtHurtAll, objOwn);
DESCRIBE("zelq.ui.worldboss.WorldBossPrizeCell", WorldBossPrizeCell, void, medal, txtName, cellList);
DESCRIBE("zelq.ui.worldboss.WorldBossPrize", WorldBossPrize, void, txt_boss_name, txtInfo, tbView, OnClickClose);
DESCRIBE("zelq.ui.worldboss.WorldBossController", WorldBossController, DataListController<WorldBossCell>, txtBossName, heroModelEnemy,
         txt_summary, awards, worldBossCell, obj_rank_award, obj_btnFront, btnHelp, txtHelp, btnFight, txt_btn_fight, OnClickPrize,
         OnClickFriends, OnClickFight, OnClickExplain, buyCallBack);

void WorldBossCell::UpdateUI() {
  const WorldBossRank& entry = *Data();
  // Damage below 1 shows as dashes, which also covers missing helpers and placeholder rows.
  const auto damage = [](int dealt) { return dealt < 1 ? "---" : Func::NumAddUint(dealt); };
  img_Rank1->rank = entry.rankNum;
  show(img_Rank1, entry.rankNum > 0);
  // Ranks above 0 are left to the medal, so the text stays empty for them.
  setText(txt_Rank, entry.rankNum == 0 ? say("Ranking/unranked") : entry.rankNum == WorldBossRank::placeholder ? "----" : "");
  for (size_t i = 0; i < txtName.size(); ++i) {
    // An entry has three names, so there can be at most three name fields, and each needs a damage
    // field at the same index.
    const bool isThere = !entry.name[i].empty();
    setName(txtName[i], isThere ? entry.name[i] : "---");
    // hurt is empty when the server sent no split, and it may be shorter than the names.
    setText(txtHurt[i], damage(isThere && i < entry.hurt.size() ? entry.hurt[i] : 0));
  }
  setText(txtHurtAll, damage(entry.total));
  show(objOwn, entry.uid == loadedPlayer()->uid);
}

void WorldBossPrize::Show() {
  if (!bosses()->knowsToday()) return;
  // A renewal asks the server again and redraws the prizes when it answers. Until then, the call
  // below shows what is already known.
  renewBy(*this, {this, [this] { api(this, "WorldBoss.init", {}, &WorldBossPrize::UpdateUI); }});
  object().setActive(true);
  UpdateUI();
}

void WorldBossPrize::UpdateUI() {
  if (!bosses()->knowsToday()) return;
  const Base_worldboss& today = *bosses()->baseWorldbossToday;
  const int rank = bosses()->userWorldBossRank->rankNum;
  setText(txt_boss_name, today.name);
  setText(txtInfo, say("WorldBoss/yourRank") + (rank == 0 ? say("Ranking/unranked") : text(rank)));
  // Only the tiers for the type of today's boss apply.
  const auto tiers = allWhere(bosses()->ListBaseWorldbossAward, [&](const Base_worldboss_award& tier) { return tier.type == today.type; });
  showList<WorldBossPrizeCell>(tbView, tiers, [](WorldBossPrizeCell& cell, const auto& tier, int index) { cell.SetContent(*tier, index); });
}

// --- the screen

void WorldBossController::renew() {
  // The fights left are checked before the crew, so a player who lacks both is told about the
  // fights.
  needs(btnFight, this, [](bool tell) { return (ownFightsLeft() > 0 || unmet(tell, "WorldBoss/noFightsToday")) && hasCrew(tell); });
  // The chat may have hidden the model and buttons earlier; this brings them back.
  OnOpenChatCallBack(false);
  story::backLeadsToHome("CityFight");
  story::SetBackName(*this);
  chat::chats()->onOpenChat.addOnce(this, &WorldBossController::OnOpenChatCallBack);
  api(this, "WorldBoss.init", {}, &WorldBossController::UpdateUI);
}

void WorldBossController::UpdateUI() {
  if (!bosses()->knowsToday()) return;
  const Base_worldboss& today = *bosses()->baseWorldbossToday;
  setText(txtBossName, today.name);
  setText(txt_summary, today.info);
  setText(txtHelp, say("WorldBoss/help", bosses()->invitationsLeft()));
  buyCallBack();
  heroModelEnemy->UpdateUI(today.urlSwf);
  showAwards();
  showRanking();
}

void WorldBossController::showAwards() {
  // Collects the prizes of every boss that shares today's type, not just those of today's boss.
  std::vector<std::string> shown;
  for (const Ref<Base_worldboss> boss : bosses()->ListBaseWorldboss)
    if (boss->type == bosses()->baseWorldbossToday->type) shown.push_back(boss->awardShow);
  story::showPrizes(awards, join(shown));
}

void WorldBossController::showRanking() {
  // The list is filled up to this length: 12 real entries are followed by 38 placeholders, which
  // show dashes and no medal. A longer list isn't cut.
  constexpr size_t places = 50;
  worldBossCell->Data(bosses()->userWorldBossRank);
  SetList(bosses()->queueNotSort);
  while (dataList.size() < places) dataList.push_back(WorldBossRank::from(Json::members({}), WorldBossRank::placeholder));
  Reload();
}

void WorldBossController::buyCallBack() {
  // UpdateUI uses this too, so the count on the button is the same after a purchase as after a
  // reply.
  setText(txt_btn_fight, ownFightsLeft() < 1 ? say("WorldBoss/noFights") : say("WorldBoss/fight", ownFightsLeft()));
}

// Opens the popup about helpers. When it closes, this page is drawn again with what has changed.
void WorldBossController::OnClickFriends() {
  const auto opened = [this](const Ref<SceneObject>& help) {
    // The popup may not have opened, in which case there is nothing to wait for.
    if (help) help->get<UIView>()->stateTransform(ViewState::Hide).callBeforeEnterState.addOnce(this, &WorldBossController::UpdateUI);
  };
  if (bosses()->knowsToday()) OpenUI("WorldBossHelp", {.parent = container(Layer::Top), .isAdd = true, .callBack = {this, opened}});
}

void WorldBossController::OnClickFight() {
  // The fight starts only in the answer to the request. Passing the player's own uid makes
  // fightToday treat it as an own fight.
  api(this, "WorldBoss.accept_self", {}, [] { bosses()->fightToday(loadedPlayer()->uid); });
}
