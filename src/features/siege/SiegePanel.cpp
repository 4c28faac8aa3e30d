/*
 * Shows a building and takes the player from its panel into the battle. OnClickGoFight asks the
 * server first; on the reply, fightBegins gives a subclass its turn, and GoFight fills in the
 * battle from the building's fight row and loads the scene. ChallengePanel adds rewards, level and
 * a rest countdown, which draw sets up anew each time. The door and isle panels choose the
 * building to draw, and the isle also demands a career.
 */
#include "features/siege/SiegePanel.h"

#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/Port_Formation.h"
#include "features/siege/Port_CityFight.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTopBtn.h"

namespace siege {

DESCRIBE("SiegePanel", SiegePanel, ViewController, txt_name, txt_info, Img_house, Img_bg, OnClickFormation, OnClickGoFight, OnFightWin);

// Stores even a null building, which makes the fight button do nothing, while the texts and
// pictures keep their last content.
void SiegePanel::showBuilding(const Ref<Base_siege>& building) {
  base_siege = building;
  if (!building) return;
  setText(txt_name, building->name);
  setText(txt_info, building->info);
  setPicture(Img_house, Port_CityFight::pictureOf(*building));
  const Ref<SiegeFight> fight = Port_CityFight::fightOf(*building);
  Img_bg->picture = "backdrops/" + (fight && !fight->scenebg.empty() ? fight->scenebg : "war-plain");
}

// Opens the line-up editor. "Back" then leads to this panel, as after a battle.
void SiegePanel::OnClickFormation() {
  const Ref<Base_siege> building = base_siege;
  // If the editor doesn't open, the last building and the way back stay as they were.
  if (!OpenUI("FormationNew") || !building) return;
  sieges()->Last_Base_siege_id = building->id;
  MainTopBtn::AddVoToBackView("CityFight", std::string("CityFight"));
}

bool SiegePanel::mayFight(bool tell) const { return hasCrew(tell); }

void SiegePanel::OnClickGoFight() {
  if (!base_siege) return;
  api(this, "Siege.startfight", {{"sid", base_siege->id}}, [this](const Json&) {
    fightBegins();
    GoFight();
  });
}

void SiegePanel::GoFight() {
  // base_siege must be set by now: OnClickGoFight checks it before it sends the request.
  const Ref<SiegeFight> row = Port_CityFight::fightOf(*base_siege);
  if (!row) return;
  const Ref<FightStartCityFight> fight = make<FightStartCityFight>();
  fight->name = base_siege->name;
  fight->cityType = base_siege->siege_type == house ? 0 : 1;
  fight->conditionInfo = say(fight->cityType ? "Siege/beatAll" : "Siege/breakWagon");
  fight->battleBg = row->scenebg.empty() ? "scene_02" : row->scenebg;
  fight->battleLv = row->lv;
  fight->battleBgm = row->BGM;
  fight->cfId = sieges()->Last_Base_siege_id = base_siege->id;
  fight->LoadEnemyJsonData(row->enemyData);
  GameInfo::LoadBattleScene(fight);
}

void SiegePanel::OnFightWin() {
  // wonAtOnce is virtual, so the call through this pointer reaches the subclass's version.
  if (base_siege) api(this, "Siege.endfight", {{"sid", base_siege->id}, {"win", 1}}, &SiegePanel::wonAtOnce);
}

namespace {

// The panel of a building that can be fought again after a rest.
class ChallengePanel : public SiegePanel {
 public:
  Ref<CellItemList> cellItemList;
  Ref<SceneObject> TimeObj;
  Ref<Text> txt_time, txt_lv, txt_typeinfo;
  Ref<Image> Img_type;

 protected:
  void draw(int sid) {
    showBuilding(Base_siege::table.find(sid));
    user_challenge = sieges()->challengeOf(sid);
    challenge = user_challenge ? Base_siege_difficulty_challenge::table.find(user_challenge->difficulty_lv) : nullptr;
    cellItemList->setData(challenge ? challenge->award_win_fixed : "");
    setText(txt_lv, challenge ? say("Number/lv") + text(challenge->lv) : "");
    SetType(challenge && sid == isleId ? challenge->pet_career : 0);  // doors accept any line-up
    needs("OnClickGoFight", this, &ChallengePanel::mayFight);
    // draw runs again after a win, so the old timer must go first, or two would count down
    // together.
    cancelAll();
    every(1, &ChallengePanel::UpdateTime60, 0);
  }
  void wonAtOnce(const Json& reply) override {
    showGained(reply);
    draw(base_siege->id);
  }
  // The rest is checked first: while it lasts, the line-up isn't tested and gives no message of
  // its own.
  bool mayFight(bool tell) const override { return (restLeft() < 1 || unmet(tell, "World/siegeResting")) && SiegePanel::mayFight(tell); }
  Ref<Base_siege_difficulty_challenge> challenge;

 private:
  void SetType(int career) {
    setText(txt_typeinfo, career ? say("Siege/callsFor", Port_CityFight::GetStrByCareer(career)) : "");
    // Careers count from 1 and the pictures from 0, so career 1 takes index 0. Career 0 means no
    // demand and hides the picture.
    setPicture(Img_type, career ? GameConstData::picture("cardCareer", career - 1) : "");
    show(Img_type, career != 0);
  }
  // No record means no rest. The result is negative once cooling_time is past.
  int64_t restLeft() const { return user_challenge ? user_challenge->cooling_time - Singleton::curServerTime() : 0; }
  void UpdateTime60() {
    const int64_t left = restLeft();
    show(TimeObj, left >= 1);
    setText(txt_time, left >= 1 ? Func::dateFormatDay(left) : "");
    // The timer has no more to do after the rest; the next draw starts a new one.
    if (left < 1) cancelAll();
  }
  Ref<User_siege_challenge> user_challenge;
};

class CityFightInfoDoor : public ChallengePanel {
 public:
  void renew() override {
    take(GetPinelineData(), panelType);
    draw(panelType);
  }

 private:
  int panelType = biographyDoor;
};

// The isle's panel. It accepts only a line-up of the career that the isle asks for.
class CityFightInfoIsle : public ChallengePanel {
 public:
  void renew() override { draw(isleId); }

 private:
  bool mayFight(bool tell) const override {
    if (!ChallengePanel::mayFight(tell)) return false;
    const int career = challenge ? challenge->pet_career : 0;
    // Formation types lie 2 above the careers: career 1 needs type 3. Career 0 accepts any
    // line-up.
    return !career || port<Port_Formation>()->GetFormationByType(-1)->type == career + 2 ||
           unmet(tell, say("Siege/callsFor", Port_CityFight::GetStrByCareer(career)));
  }
};

DESCRIBE("ChallengePanel", ChallengePanel, SiegePanel, cellItemList, TimeObj, txt_time, txt_lv, txt_typeinfo, Img_type);
DESCRIBE("zelq.ui.cityfight.CityFightInfoDoor", CityFightInfoDoor, ChallengePanel);
DESCRIBE("zelq.ui.cityfight.CityFightInfoIsle", CityFightInfoIsle, ChallengePanel);

}  // namespace
}  // namespace siege
