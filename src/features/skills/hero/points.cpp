/*
 * Asks the server to refill the pool of skill points, and builds the labels and questions about
 * points. HeroSkillReNew ticks in real time, calls its listeners and sends a request once the time
 * in skillCountET has come. The offer functions open a dialog, and a request goes out when the
 * player accepts; the caller's callback runs on the reply. No count of points is stored here: each
 * function reads the player or hero afresh.
 */
#include "features/skills/hero/points.h"

#include "data/Base_init.h"
#include "data/GameConfig.h"
#include "data/heroes/HeroProgress.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "features/skills/raising.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroSkillReNew", HeroSkillReNew, void, UpdateTime);

// Needs both a time for the next point and room in the pool: with maxHeroSkill 20, a count of 19
// fills and one of 20 doesn't.
static bool poolFills(const User& player) { return player.skillCountET > 0 && player.skillCount < port<Base_init>()->maxHeroSkill; }

void HeroSkillReNew::AddCompAction() {
  // Panels call this each time they are enabled, so later calls must not add a second ticker.
  if (instance) return;
  const Ref<SceneObject> home = create("HeroSkillReNew");
  keep(home);
  instance = home->add<HeroSkillReNew>();
}

void HeroSkillReNew::UpdateTime() {
  // The ticker goes on independently of the panels, so it can run while the data isn't there; such
  // a tick is skipped, listeners included.
  if (!port<Base_init>() || !port<UserPort>()) return;
  timeAction();
  OnActionCall();
  const Ref<User> player = port<UserPort>()->GetUser();
  // A renewActionTime of -1 turns the automatic request off, but the listeners above have been
  // called by then.
  if (!player || !mainThere() || port<Base_init>()->renewActionTime == -1) return;
  if (poolFills(*player) && Singleton::curServerTime() >= player->skillCountET) toSeverAction();
}

void HeroSkillReNew::toSeverAction() {
  // The pool stays due until new data arrives, so without this gap each tick would send again.
  // After a request at 1000 the next can go at 1060, even if the first one failed, as the time is
  // noted before sending.
  if (Singleton::curServerTime() - toJavaTime < 60) return;
  toJavaTime = Singleton::curServerTime();
  api(
      this, "Skill.Restroe", Json::members({}), [this] { OnActionCall(); }, false);
}

std::string poolLabel() {
  const User& player = *loadedPlayer();
  // The due time can pass before the server's answer is in: due at 1000 and now 1010 shows zero,
  // not minus ten.
  const int64_t left = std::max<int64_t>(0, player.skillCountET - Singleton::curServerTime());
  return format("{0}<color=#{1}>{2}</color> ({3})", say("Skills/points"), player.skillCount > 0 ? "ffe50aFF" : "d70028FF",
                player.skillCount, poolFills(player) ? Func::dateFormat("xx:xx", left) : say("Skills/pointsFull"));
}

std::string rolePointsLabel(const User_pet& role) {
  const int points = HeroProgress::GetCurrentSkillNumByPetID(role.pid);
  return say("Skills/pointsHeld", points > 0 ? "00ff00ff" : "ffffffff", points);
}

static void askThen(const char* request, const Callback<>& then) {
  api(forever(), request, Json::members({}), [then] { then(); });
}

// Buys points, unless one has come back while the question was open.
static void fillPool(const Callback<>& then) {
  // unmet() counts as false, so the request goes out when the pool is empty; otherwise the player
  // is told that points are left.
  if (loadedPlayer()->skillCount < 1 || unmet(true, "Skills/pointsLeft")) askThen("Skill.BuyNum", then);
}

void offerPoolPoints(Callback<> bought) {
  const auto dialog = make<TipBuySkillDialogVo>();
  dialog->OnClickVIP = {tip().get(), [] { OpenUI("VIP"); }};
  dialog->OnClickBuySkill = {tip().get(), [bought] { fillPool(bought); }};
  OpenUI("TipBuySkillDialog", {container(Layer::Front), Any(dialog), true});
}

static void askPlayer(TextId title, const std::string& content, const std::string& enter, Callback<> then) {
  const auto dialog = make<TipDialogVo>();
  dialog->title = say(title);
  dialog->content = content;
  dialog->enterBtnName = enter;
  dialog->isAnswer = true;
  dialog->onEnter = std::move(then);
  tip()->ViewDialog(dialog);
}

// The "skillReset" setting holds two numbers: index 0 is the price of a point reset, index 1 the
// vip level needed here.
static int leastVipForPoints() { return Port_GameConfig::GetIntValue("skillReset", 1); }

bool mayOfferPoints(bool tell) {
  const User& player = *loadedPlayer();
  if (player.vip < leastVipForPoints()) return true;  // the question leads to the store
  if (player.skillCount > 0) return unmet(tell, "Skills/pointsLeft");
  // With skillTimes 3, a player who has bought twice may buy again, and one who has bought three
  // times is refused.
  return player.buySkillTime < Base_vip::ofPlayer()->skillTimes || unmet(tell, say("Vip/noMoreToday", player.vip));
}

void offerPointsToLeader(Component& panel) {
  const User& player = *loadedPlayer();
  if (player.vip < leastVipForPoints())
    return askPlayer("Skills/pointsTitle", say("Skills/pointsForVip", leastVipForPoints()), say("Skills/toStore"),
                     {&panel, [] { OpenUI("VIP", {.parent = container(Layer::Front), .isAdd = true}); }});
  constexpr int skillPoints = 3;
  // The price depends on how often the player has already bought. If there is no step for that
  // number, no question opens.
  const Ref<Base_cost_get> step = Base_cost_get::GetBase(skillPoints, player.buySkillTime);
  if (step)
    askPlayer("Skills/pointsTitle", say("Skills/askFillPoints", step->costSpar()), say("Skills/buyPoints"), {&panel, [] { fillPool({}); }});
}

void offerPointReset(Callback<> done) {
  // Read once and captured, so the sum tested after the answer is the one the question named. The
  // rubies are tested on acceptance, not when the dialog opens.
  const int price = Port_GameConfig::GetIntValue("skillReset", 0);
  askPlayer("Skills/resetPoints", say("Skills/askResetPoints", price), "", {tip().get(), [price, done] {
                                                                              if (hasRubies(price)) askThen("Skill.ResetSkillNum", done);
                                                                            }});
}

}  // namespace skills
