/*
 * Puts fighters into a small Duel scene and moves time on by counted steps, so that damage,
 * cooldowns and delays can be compared with exact numbers. Apart from the first and last cases, a
 * move is set directly, given enough steps to end, and measured by the life that the target has
 * lost. The sums rest on an attack of 100 and, for the targets, a life of 1000. Cases that try
 * many fighters destroy them after each round, so that they can't disturb the next one.
 */
#include "tests/battle/duel.h"

#include "battle/hits/HitBoxAttackTrigger.h"
#include "battle/hits/Projectile.h"
#include "battle/records/CharacterBattleData.h"

TEST_CASE_FIXTURE(Duel, "two fighters walk up to each other and fight to the death") {
  const Ref<Character> bandit = ally("bandit", -3, {200061}), goblin = foe("goblin-spearman", 3, {200011});
  bandit->AddlockTarget(goblin);
  goblin->AddlockTarget(bandit);
  // Walks towards the other fighter until they are 0.8 apart, then strikes. With the bandit at -3
  // and the goblin at 3, way is 6 for the bandit and -6 for the goblin, so they walk in opposite
  // directions. The key is down on odd frames alone, which makes repeated presses instead of one
  // long one.
  const auto steer = [](Character& fighter, const Character& other) {
    const float way = other.position().x - fighter.position().x;
    fighter.HorizontaDirection.z = std::abs(way) > 0.8f ? std::copysign(1.f, way) : 0;
    fighter.SetKeyState(10, std::abs(way) <= 0.8f && loop.frame % 2);
  };
  int step = 0;
  // Ends at the first message, or after 1800 steps if nobody falls. Both messages must come within
  // the same step, since the loop stops right after it.
  for (; step < 1800 && heard.empty(); ++step) {
    steer(*bandit, *goblin);
    steer(*goblin, *bandit);
    steps(1);
  }
  REQUIRE(heard == "m_8 m_9 ");
  CHECK(bandit->IsDied);  // the goblin strikes twice as often
  CHECK(bandit->currentLifePoints() == 0);
  CHECK(bandit->characterInfo->characterBattleData->countHurt == 10);
  CHECK(goblin->currentLifePoints() < 1000);
  CHECK(!goblin->IsDied);

  // The last call of steer may have left a direction or a key set; without this the goblin could
  // go on walking or striking and wouldn't be idle below.
  goblin->ResetInput();
  steps(20);
  CHECK(bandit->moveSetScript()->IsAnimationPlaying("diedFromStanding"));
  steps(40);
  CHECK(heard == "m_8 m_9 m_1 m_12 ");
  CHECK(!bandit->isActivated);
  CHECK(goblin->moveSetScript()->IsAnimationPlaying("idle"));
}

TEST_CASE_FIXTURE(Duel, "a boss's skill beats its plain attack, and keeps its cooldown and buffs in a rage") {
  const auto bosses = Base_enemy::table.where([](const Base_enemy& row) { return row.isBoss(); });
  // Shows that the filter finds the bosses at all; a changed number of bosses in the table has to
  // be changed here, too.
  CHECK(bosses.size() == 9);
  for (const Ref<Base_enemy> row : bosses) {
    const Ref<Character> boss = foe(row->urlSwf, 0, listOf<int>(row->attacks + "," + row->skill)), car = ally("SiegeCar_1", -2.7f);
    boss->stageObjectTag(StageObjectTag::Opponent);
    // Measures one move as a multiple of the boss's attack: a wagon that loses 240 points gives
    // 2.4. Place, buffs and life are reset first, so that an earlier move can't affect the result.
    const auto shareOf = [&](const char* move) {
      boss->SetPosition({0, 0, 0});
      car->buff->RemoveBuff(false);
      car->currentLifePoints(car->LifePoints());
      REQUIRE(boss->SetMove(move));
      steps(70);
      return (car->LifePoints() - car->currentLifePoints()) / 100;
    };
    for (const bool rages : {false, true}) {
      if (rages && !boss->GetMove("Rage")) continue;
      // Called for its effect, not its result: the move brings on the rage, and the moves measured
      // below are those of the new stance.
      if (rages) shareOf("Rage");
      // The order matters, because the cooldown is read right after the 70 steps of the skill. At
      // 30 steps a second that is about 2.3 seconds, so a cooldown of 12 has about 9.7 left, which
      // is above the limit of 9 below.
      const float plain = shareOf("Attack1"), great = shareOf("Skill1"), left = boss->characterInfo->GetLaveCD("Skill1");
      const Ref<MoveInfo> move = boss->GetMove("Skill1");
      const Ref<User_skill> skill = boss->FightRoleVo()->skills.find(move->CurrentDataID1())->us;
      // A move without hits of its own strikes by a projectile, so the damage is taken from there.
      const DamageValue& blow = move->hits.empty() ? move->projectiles[0]->damageValue : move->hits[0]->damageValue;
      INFO(format("{0}{1}: {2} by a blow, {3} by the great move, every {4} s; it leaves {5}", row->name, rages ? " in his rage" : "", plain,
                  great, move->cdOnUsage, blow.buffIds));
      CHECK(great > plain * 1.3f);
      CHECK(left > float(skill->CD()) - 3);
      CHECK(blow.BuffIds() == skill->DamageList()[0]->BuffIds());
    }
    for (const Ref<Character>& unit : {boss, car}) destroy(Ref<SceneObject>(&unit->object()));
  }
}

TEST_CASE_FIXTURE(Duel, "an area skill strikes everybody in its area once") {
  for (const auto& [model, skill] :
       {std::pair("elvish-lady", 10022), {"mage", 10142}, {"elvish-sorceress", 10262}, {"drake-arbiter", 10252}}) {
    CAPTURE(model);
    const Ref<Character> caster = ally(model, -4.6f, {skill});
    caster->stageObjectTag(StageObjectTag::Friend);
    std::vector<Ref<Character>> crowd;
    for (const float x : {0.f, 0.65f, 1.3f}) crowd.push_back(foe("goblin-spearman", x));
    steps(2);
    REQUIRE(caster->SetMove("Skill1"));
    steps(70);
    // One strike takes 100 times the skill's factor: a factor of 1.5 takes 150 points. A second
    // strike on the same foe would take 300 and fail, as would a missed foe.
    for (const Ref<Character>& struck : crowd)
      CHECK(1000 - struck->currentLifePoints() == doctest::Approx(100 * caster->FightRoleVo()->skills[0].second->us->Data()).epsilon(0.01));
    // Lets one loop remove the caster as well.
    crowd.push_back(caster);
    for (const Ref<Character>& unit : crowd) destroy(Ref<SceneObject>(&unit->object()));
  }
}

TEST_CASE("every move of every fighter deals its stated damage, to either side") {
  const std::vector<CsvLine> sheet = parseCsv(readFile("content/battle/moves.csv"));
  // Finds a column by its heading, so the order of columns in the sheet doesn't matter.
  const auto column = [&](const char* name) { return size_t(std::ranges::find(sheet[0].cells, name) - sheet[0].cells.begin()); };
  // How much of its damage a move in several parts deals to one foe.
  const std::map<std::string, float> reaching = {{"naga-warrior Attack1", 1.2f},      {"naga-warrior Attack1_2", .55f},
                                                 {"orcish-slayer Attack1", 1.2f},     {"orcish-slayer Attack1_2", .55f},
                                                 {"orcish-grunt Attack1_2", .45f},    {"naga-myrmidon Attack1_2", .45f},
                                                 {"militia Attack1", .65f},           {"yeti Skill1", .5f},
                                                 {"giant-ant Attack_Trigger", .5f},   {"sworn-grunt Attack1_2", .45f},
                                                 {"naga-guard Attack1", 1.2f},        {"naga-guard Attack1_2", .55f},
                                                 {"merman-warrior Attack1", 1.2f},    {"merman-warrior Attack1_2", .55f},
                                                 {"giant-mudcrawler Attack1", 1.2f},  {"giant-mudcrawler Attack1_2", .55f},
                                                 {"drake-fighter Attack1_2", .45f},   {"soulless-dwarf Attack1_2", .45f},
                                                 {"swamp-lizard Attack1_2", .45f},    {"thug Attack1_2", .45f},
                                                 {"orcish-nightblade Attack1", 1.2f}, {"orcish-nightblade Attack1_2", .55f},
                                                 {"shock-trooper Attack1", 1.2f},     {"shock-trooper Attack1_2", .55f},
                                                 {"drake-clasher Attack1", 1.2f},     {"drake-clasher Attack1_2", .55f},
                                                 {"iron-mauler Attack1", 1.2f},       {"iron-mauler Attack1_2", .55f}};
  // One scene serves the whole sheet, so each way out of the loop body has to destroy the fighters
  // it has entered.
  Duel duel;
  for (size_t row = 1; row < sheet.size(); ++row) {
    const std::vector<std::string>& cells = sheet[row].cells;
    const std::string &model = cells[column("model")], &name = cells[column("move")];
    CAPTURE(model);
    CAPTURE(name);
    // Every third row is played from the right: row 3 puts the caster at 4.6 as an opponent, rows
    // 1 and 2 put it at -4.6 as a friend.
    const float way = row % 3 ? 1 : -1;
    const auto own = way > 0 ? StageObjectTag::Friend : StageObjectTag::Opponent,
               other = way > 0 ? StageObjectTag::Opponent : StageObjectTag::Friend;
    const Ref<Character> caster = duel.enter(model, {way * -4.6f, 0, 0}, own, {as<int>(cells[column("skill")])});
    caster->stageObjectTag(own);  // an orb has no side before it is triggered
    // The stance has to change before the move is looked up, because GetMove goes by the current
    // stance.
    if (!cells[column("stance")].empty()) {
      REQUIRE(caster->SetMove("Rage"));
      duel.steps(70);
    }
    const Ref<MoveInfo> move = caster->GetMove(name);
    REQUIRE(move);
    if (!move->buffOptions.empty()) {  // this move helps the wagon, and here is none
      CHECK(caster->FightRoleVo()->skills[0].second->bs()->BuffOptionIdList() == std::vector(1, move->buffOptions[0].buffIds()));
      destroy(Ref<SceneObject>(&caster->object()));
      continue;
    }
    if (move->attackDistance > 6) {  // fighters with such a range usually stand on a wagon, as here
      caster->isFixed(true);
      caster->SetPosition({way * -4.6f, 1.6f, 0.4f});
    }
    // Stands exactly at the move's stated range. For a range of 3, a caster at -4.6 gets a target
    // at -1.6, and one at 4.6 gets it at 1.6.
    const Ref<Character> target = duel.enter("goblin-spearman", {way * (move->attackDistance - 4.6f), 0, -0.3f}, other);
    duel.steps(2);
    REQUIRE(caster->SetMove(name));
    duel.steps(2);
    if (!caster->currentMove()->skillData) {  // this move only changes the stance
      duel.steps(70);
      CHECK(!caster->currentMove());
      destroy(Ref<SceneObject>(&caster->object()));
      destroy(Ref<SceneObject>(&target->object()));
      continue;
    }
    const auto part = reaching.find(model + " " + name);
    const User_skill& skill = *caster->currentMove()->skillData->us;
    const Ref<User_skill_damage> damage = skill.DamageList().empty() ? nullptr : skill.DamageList()[0];
    const bool isOfLife = damage && damage->damageType() == 0;
    // Damage of type 0 is a percentage of the target's life: 20 takes 200 of 1000. Otherwise the
    // attack of 100 is multiplied by both factors, so 1.5 and 2 promise 300. A listed share comes
    // last: .45 of 300 leaves 135.
    const float promised = (isOfLife ? damage->Data() / 100 * 1000 : 100 * skill.Data() * (damage ? damage->Data() : 1)) *
                           (part == reaching.end() ? 1 : part->second);
    bool wounds = false;  // whether the move causes wounds, which go on hurting
    // The division drops the last digit, so the types 6060 to 6069 count as wounds.
    for (const Ref<User_skill_buff> buff : caster->currentMove()->skillData->us->UserSkillBuffs()) wounds |= buff->Type() / 10 == 606;
    for (int step = 0; step < 100; ++step) {
      duel.steps(1);
      // Pictures are taken on request alone, and just for skills, at steps 5, 11, 17 and so on.
      if (std::getenv("WALLMARCH_SHOTS") && move->isSkill() && step % 6 == 5) duel.shot(format("{0}-{1}", model, step));
    }
    CHECK(!caster->currentMove());
    // Wounds add an amount that isn't worked out here, so there is just a lower limit: 200
    // promised points must become more than 210. Without wounds the loss must match within about
    // 1%.
    if (wounds) CHECK(1000 - target->currentLifePoints() > promised * 1.05f);
    else CHECK(1000 - target->currentLifePoints() == doctest::Approx(promised).epsilon(0.01));
    destroy(Ref<SceneObject>(&caster->object()));
    destroy(Ref<SceneObject>(&target->object()));
  }
}

TEST_CASE_FIXTURE(Duel, "an enemy that attacks on touch waits a second, and ignores its own side") {
  const Ref<Character> goblin = foe("goblin-spearman", 0, {200011}), comrade = foe("bandit", 0.7f), bandit = ally("bandit", -5);
  // Lends the goblin a move for touch by storing its plain attack under that name.
  goblin->moveSetScript()->moveDict[nameHash("Attack_Trigger")] = goblin->GetMove("Attack1");
  const Ref<SceneObject> sensor = build(Json::parse(R"({"layer": "Hit", "components": {"HitBoxAttackTrigger": {},
                                                        "SphereCollider": {"radius": 1, "isTrigger": true}}})"));
  sensor->get<HitBoxAttackTrigger>()->SetData(goblin, nullptr);
  // The comrade at 0.7 is inside the sensor's radius of 1, and the bandit at -5 is outside. 45
  // steps are more than the wait of a second, so a comrade that counted would have set off the
  // attack by now.
  steps(45);
  CHECK(!goblin->currentMove());
  bandit->SetPosition({-0.8f, 0, 0});
  // At 30 steps a second the wait ends between these 28 steps and the 33 reached below.
  steps(28);
  CHECK(!goblin->currentMove());
  steps(5);
  CHECK(goblin->currentMove());
}
