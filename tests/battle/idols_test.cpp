/*
 * Puts idols, a keg and a helper on a battlefield, waits for their effect on moves, places and
 * life points, and then checks a network room's lists, ids and message bytes without any field.
 * Both sides' idols come from idolOf: one is handed to fightFollowers before the field is built,
 * the other is turned into a fight record and set up as an opponent. A negated until means that
 * nothing happened for the whole time given. Each subcase starts on a new Battlefield, as doctest
 * runs the test again for it.
 */
#include "battle/hits/IHit.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "battle/units/SkillObject.h"
#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "engine/motion/animator.h"
#include "spare/battle/NetworkMessage.h"
#include "spare/battle/room.h"
#include "tests/battle/battlefield.h"

// Makes a pet from a mount of level 1 and gives it the skill of its row. The row must exist in
// Base_ride, as the result of find is used at once.
static Ref<User_pet> idolOf(int row) {
  const Ref<User_pet> idol = makeFrom<User_ride>({{"rid", row}, {"lv", 1}})->UserRide2UserPet();
  List<User_skill> skills;
  skills.add(make<User_skill>(1, 0, Base_ride::table.find(row)->skillId(), 0));  // a mount that isn't shown brings no skill by itself
  idol->Skills(skills);
  return idol;
}
// Compares with full life, so it tells something only of a unit that began unhurt.
static bool isHurt(const Ref<Character>& unit) { return unit->currentLifePoints() < unit->LifePoints(); }

TEST_CASE("an idol rides on the wagon beside eight heroes, and casts when its button is pressed or, on auto, by itself") {
  const Kept followers{fightFollowers};
  fightFollowers = [] {
    List<User_pet> idols;
    idols.add(idolOf(1));
    return idols;
  };
  Battlefield field({.heroes = "1001,1002,1003,1004,1005,1006,1007,1008", .player = {.level = 60, .veteran = true}});
  const Ref<SkillObject> idol = cast<SkillObject>(BattleGame::unit("flame-idol"));
  REQUIRE(idol);
  CHECK(idol->object().below(Battlefield::car()->object()));
  CHECK(idol->IsTag(StageObjectTag::IgnoreAISearch));
  idol->ResetAI();
  const Ref<Character> target = Battlefield::toughen(field.foe(20003, "", {-0.5f, 0, 0}));
  // Off auto, the idol stays idle for 16 seconds. It isn't cooling down, as the click below makes
  // it cast within one.
  CHECK(!field.until([&] { return bool(idol->currentMove()); }, 16));

  CHECK(!idol->InvokeAttack(30));
  field.play("click PetSkill");
  REQUIRE(field.until([&] { return bool(idol->currentMove()); }, 1));
  CHECK(idol->currentMoveName() == "Skill1");
  field.run(0.9);
  field.shot("idol");
  CHECK(field.until([&] { return isHurt(target) && !idol->currentMove(); }, 3));

  GameSetting::AutoAiMode(true);
  // The two waits bracket the cool-down: the next cast comes between 10 and 16 seconds from here.
  CHECK(!field.until([&] { return bool(idol->currentMove()); }, 10));  // the idol's skill has to cool down first
  CHECK(field.until([&] { return bool(idol->currentMove()); }, 6));
  CHECK(!isHurt(idol));
}

TEST_CASE("idols, kegs and helpers act on the field") {
  Battlefield field;
  SUBCASE("the opponent's idol always casts by itself") {
    const Ref<FightDataVo> record = GetFightData(idolOf(2), false, false, false);
    const Ref<Character> idol = instantiate(field.templateOf(*record))->get<Character>();
    const Ref<Character> target = Battlefield::toughen(field.ally(20003, "", {3, 0, 0}));
    idol->SetPositionAndRotation({6, 0, 0}, Quat::euler({0, 270, 0}));
    Battlefield::manager().InitOpponent(idol, record, LoadManager::GetBundleAsset<SceneObject>("battle/ai", "IdolEnemy"), false, false);
    idol->ResetAI();
    REQUIRE(field.until([&] { return bool(idol->currentMove()); }, 18));
    const Ref<Animator> figure = idol->object().allBelow<Animator>()[0];
    CHECK(figure->HasState(figure->state()));  // the idol has an animation for this skill
    // Taken when the move has begun, so only a loss after the cast counts.
    const float before = target->currentLifePoints();
    CHECK(field.until([&] { return target->currentLifePoints() < before; }, 3));
  }

  SUBCASE("a keg rolls, explodes at the first blow, and hurts the foes around it") {
    const Ref<Character> keg = field.foe(29001, "", {5, 0, 1.1f});
    field.run(1);
    // The keg started at 5, so in one second it has rolled more than half a unit towards the
    // player's side.
    CHECK(keg->position().x < 4.5f);
    const Ref<Character> bystander = Battlefield::toughen(field.foe(20003, "", keg->position() - Vec3(1, 0, 0)));
    field.shot("keg");
    // A blow without an attacker or any damage is enough to set it off.
    keg->GetHit(nullptr, {});
    CHECK(field.until([&] { return !keg; }, 3));
    CHECK(isHurt(bystander));
  }

  SUBCASE("a helper that has left the screen is put back beside its own side") {
    const Ref<Character> aid = field.ally(29002, "", {-10, 0, 0});
    CHECK(field.until([&] { return aid->position().x > -6.5f; }, 3));
  }
}

TEST_CASE("a room lists its real players, and shortens its assets' names to ids") {
  NetRoomPlayers room;
  for (const char* uid : {"42", "7", "-99999", "9"}) room.players.emplace_back(make<NetRoomPlayerInfo>())->uid = uid;
  // Left out are the player who asks, 42, and the negative uid.
  CHECK(room.GetAllPlayerUIDList("42") == "7,9");
  CHECK(room.GetPlayerCamp(5) == -1);

  // Ids are places in the lists, counted from 0: pool "b" is 1, and the added "w" follows x, y and
  // z as 3. An unknown name gives -1.
  const auto ids = makeFrom<RoomNetStringID>({{"roomNetPoolName", "a,b"}, {"roomNetStrings", "x,y,z"}});
  ids->AddNewKey("w");
  CHECK(ids->GetKey(3) == "w");
  CHECK(ids->GetKey(-1) == "");
  CHECK(ids->GetRoomNetAssetID("b", "w", false) == "1|3");
  CHECK(ids->GetRoomNetAssetID("b", "w", true) == "-|3|1");
  CHECK(ids->GetRoomNetAssetID("unknown", false) == "-|-1");
}

TEST_CASE("a room's message is read as it was written, and an incomplete one is refused") {
  struct Seed : NetworkMessage<int> {
    using NetworkMessage::NetworkMessage;
    std::string typeName() const override { return "Seed"; }
    // Four bytes are enough for a negative number: -7 is cut to its low 32 bits, and the
    // conversion back to int restores it.
    void AddToStream(std::string& bytes, const int& seed) const override { bytes += bytesOf(uint64_t(seed), 4); }
    int ReadFromStream(std::string_view bytes) const override { return int(numberOf(bytes)); }
  };
  const std::string bytes = Seed(NetworkMessageType::Syncronization, 2, 300, -7).Serialize();
  // The header has 13 bytes, low byte first: one for the type, four for the player, 2, and eight
  // for the frame, 300 = 0x12C, hence 2C and 1. The length is given because the text contains
  // zeros.
  CHECK(bytes.substr(0, 13) == std::string("\3\2\0\0\0\x2C\1\0\0\0\0\0\0", 13));
  Seed received;
  // One byte short of the header.
  CHECK(!received.Deserialize(bytes.substr(0, 12)));
  REQUIRE(received.Deserialize(bytes));
  CHECK(received.ToString() == "[Seed | messageType = Syncronization | playerIndex = 2 | currentFrame = 300 | data = -7]");
}
