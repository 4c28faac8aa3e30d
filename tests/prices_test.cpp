// A request takes exactly its price, and gives what it should, whether the player has plenty or exactly enough. With one too little it is
// refused.
#include <functional>
#include <set>

#include "tests/guest.h"
#include "tests/left.h"
#include "ui/func/Func.h"
#include "world/rules.h"

namespace {

struct Price {
  std::string request;
  const char* costs;                     // an expression of the rules
  const char* gives;                     // as the lever "try" writes it; empty: the request brings something else
  std::vector<const char*> before = {};  // levers
};
const char* const byChance = nullptr;  // the gains depend on chance or on the hour
const char* const gratis = R"("")";    // the request costs nothing, and "gives" is the whole answer of "try"
const char* const saleBrings = "gold +50000, i_1003 +2, i_2002 +1, i_2004 +1";
const std::vector<Price> prices{
    {"Item.UseOne {id = user_item[1203].id}", R"("i_1203:1")", "i_1001 +3, i_1110 +1, pf_1003 +4"},
    {R"(Item.sell {ids = "i_1000:3"})", R"("i_1000:3")", "gold +60"},
    {"Item.BuyItem {iid = 1101, num = 2}", "times(base_item[1101].cost, 2)", "i_1101 +2"},
    {"Item.BuyItem {tableType = 2, iid = 1, num = 2}", R"(concat(shop_rows[1].payType, ":", 2 * shop_rows[1].price))", "i_1002 +2"},
    {"Item.buyOrUsePropsAddNum {isbuy = 1, type = 11, num = 2}", R"("spar:40")", "i_2090 +2", {"call ExperienceHunt.init"}},
    {"Item.openBox {id = 2004, num = 2}", R"("i_2004:2")", byChance},
    {"Item.choose {iid = 1202, index = 0, num = 1}", R"("i_1202:1")", "gold +15000"},
    {"Main.addAction", "base_cost_get[1].cost", "food +60"},
    {"Main.addAction", "base_cost_get[2].cost", "food +60", {"set user.numAddAction = 1"}},
    {R"(Main.ResetName {rename = "Cuthred"})", "constants.name_reset_cost", "", {"set user_first.replaceName = 1"}},
    {"ShopMall.buy {id = 4, num = 1}", R"("spar:" + mall_offers[4].price)", "gold +10000, i_1010 +5"},
    {"ShopMall.buy {id = 21, num = 3}", R"("spar:" + 3 * mall_offers[21].price)", "i_1002 +9"},
    {"ShopMall.buy {id = 41, num = 1}", "base_pet[1022].price", "pf_1022 +40"},
    {"Matching.BuyFromShop {id = 104, num = 2}", R"("rankingIcon:" + 2 * shop_rows[104].price)", "i_1010 +2"},
    {"Point.BuyGoods {gid = 202, num = 2}", R"("point:" + 2 * shop_rows[202].price)", "i_1010 +2"},
    {R"(Exchange.open {type = "silver", refresh = 1})", R"("spar:20")", "", {"add shop_visits with id = 1, until = now + 1000"}},
    {R"(Exchange.open {type = "silver", refresh = 1})", R"("spar:30")", "", {"set visit = shop_visits[1], visit.refreshed = 1"}},
    {"Composite.Composite {type = 0, sub = join(list(user_pet[1002].id, user_pet[1002].id, user_pet[1002].id, user_pet[1002].id))}",
     R"("gold:16000,pf_1002:4")", byChance},
    {R"(Composite.Decomposite {sub = "i_1001:1"})", R"("i_1001:1")", "gold +100"},
    {"Composite.SynthesisEquip {eid = 110103}", R"("ef_110103:" + base_equip[110103].need)", "e_110103 +1"},
    {"Composite.SynthesisPet {pid = 1020}", R"("pf_1020:" + base_pet[1020].need)", "p_1020 +1"},
    {R"(Equip.UpdateLv {id = sum(user_equip, "id"), num = 2, useid = "i_1051:1"})",
     R"("i_1051:2")",
     "",
     {"delete user_equip where id > 0", "give e_110101:1"}},
    {R"(Equip.Punch {id = sum(user_equip, "id")})", "base_gem_punching[10].cost", ""},
    {R"(Equip.Recast {id = sum(user_equip, "id"), lock = "0,0,0,0"})",
     "constants.growthcost",
     "",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.growth = "0,138,0|1,200,0")"}},
    {R"(Equip.Recast {id = sum(user_equip, "id"), lock = "1,0,0,0"})", R"(constants.growthcost + "," + constants.growthlock)", ""},
    {R"(Equip.RiseLv {id = sum(user_equip, "id")})",
     "base_equip[110101].cost",
     "e_110102 +1",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.lv = 12)"}},
    {R"(Gem.Mosaic {equipid = sum(user_equip, "id"), gid = 101})",
     R"("g_101:1")",
     "",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.gem = "1,0,0,0")"}},
    {"Gem.singleComposite {gid = 101}", R"("g_101:3")", "g_102 +1"},
    {"Gem.Composite {gid = 101}", R"("g_101:3")", "g_102 +1"},
    {R"(Gem.Fusion {gid = "101,201"})", R"("g_101:1,g_201:1,i_1220:1")", "g_202 +1"},
    {"Gem.mosaic {tid = 3101, gid = 101, index = 1}", R"("g_101:1")", ""},
    {"Gem.takeOff {tid = 3101, index = 0}",
     gratis,
     "g_201 +1",
     {R"(set tower = user_wartower[3101], tower.gem = "101,201,1,1")", "call Gem.change with ask = {tid = 3101, index0 = 0, index1 = 1}"}},
    {R"(Equip.RiseLv {id = split(join(user_equip, "id"))[0]})",
     R"("gold:60000,i_2201:35,i_2202:2")",
     "e_110104 +1",
     {"delete user_equip where id > 0", "give e_110103:1,e_110102:1",
      R"(set piece = user_equip[split(join(user_equip, "id"))[0]], piece.lv = base_equip[110103].maxlv, piece.growthnew = "0,138,0|1,200,0")"}},
    {"Pet.buyPet {pid = 1008}", "base_pet[1008].price", "p_1008 +1"},
    {"Pet.UpPetLv {id = user_pet[1003].id, iid = 1001, num = 2}", R"("i_1001:2")", ""},
    {"Pet.UpPetLv {id = user_pet[1003].id}", "base_exp[user_pet[1003].lv + 1].cost", ""},
    {"Pet.petUpGrade {id = user_pet[1003].id}",
     R"("pf_1003:30")",
     "i_2120 +5, i_2128 +1, wh_1003 +30",
     {"set hero = user_pet[1003], hero.lv = 60"}},
    {"Pet.Upgrow {pid = 1003}", R"("gold:22800,pf_1003:14,i_1010:8")", ""},
    {"Pet.rebirth {pid = 1003}", R"(json(base_rebirth_init[1].cost)["4"])", "pf_1003 +28"},
    {"Pet.convert {pid = 1003, num = 2}", "times(base_pet[1003].convert_card, 2)", "pf_1003 +2"},
    {"Pet.convertOrSynthesisPetChips {type = 0, pid = 1003, num = 3}", R"("i_2104:3")", "pf_1003 +3"},
    {"Pet.bringUp {pid = 1003, num = 10}", R"("i_1011:10")", ""},
    {"PetBook.upgrade {pid = 1003}", R"("i_2107:4")", "", {"set entry = book_entry[1003], entry.lv = 1"}},
    {R"(FurnaceNew.ordinaryFuse {cardlist = "1012:1,1012:1", num = 2, assignation = 0})", R"("gold:800,pf_1012:4")", byChance},
    {"Skill.UpdateSkillLv {pid = 1003, skillid = 10031}", R"("gold:500")", ""},
    {"Skill.BuyNum", "base_cost_get[5].cost", "", {"set user.skillCount = 0, user.vip = 4"}},
    {"Skill.ResetSkillNum", R"("spar:50")", "", {"add skill_points_spent with skillid = 10011, pid = 1001, num = 3"}},
    {"Artifact.buyback_soul", R"("spar:2")", "soul +47", {"set user.saveSoul = 47"}},
    {"Artifact.artifact_wish {aid = 10}", "base_artifact_wish[10].cost", "", {R"(set user_artifact_wish.free = "0,0,0")"}},
    {"Artifact.artifact_star_upgrade {aid = 1}",
     R"("i_2251:30")",
     "",
     {R"(set artifact = user_artifact[1], artifact.spec = "2,2,2,2,2,2,2,2")"}},
    {"Artifact.artifact_star_lvup {aid = 1}",
     R"("i_2251:10")",
     "",
     {R"(set artifact = user_artifact[1], artifact.lv = 2, artifact.spec = "0,0,0,0,0,0,0,0")"}},
    {"Dress.buy {did = 3}", "base_dress[3].gain_buy", "d_3 +1"},
    {"Dress.merge {did = 8}", R"("df_8:" + base_dress[8].gain_merge)", "d_8 +1"},
    {"Dress.resolve_pieces {did = 8}", R"("df_8:1")", "chip +5"},
    {"Dress.buydress {id = 1}", R"("spar:150")", "d_2 +1", {"add user_dress_discount with id = 1, discount = 1, limittime = now + 1000"}},
    {"Ride.Buy {rid = 5001}", "base_ride[5001].cost", "r_5001 +1"},
    {"Ride.rideSynthetic {rid = 5003}", R"("rf_5003:" + base_ride[5003].synnum)", "r_5003 +1"},
    {"Ride.updataLv {rid = 5101}", R"("food:10,rf_5101:4")", ""},
    {"Ride.updataLv {rid = 5001}", R"("gold:60000")", "r_5001 +1"},
    {"Ride.updataLv {rid = 5001}", R"("gold:2000,i_2501:2")", "", {"give r_5001:1"}},
    {"TowerBuilding.lvup", "base_tower_building[2].cost", "", {"set tower_building.lv = 1"}},
    {"Skin.buy {sid = 2}", "base_tower_building_skin[2].price", ""},
    {"Copy.goFight {cid = 101, frenzy = 1}", "base_copy[101].frenzy", ""},
    {"Copy.goFight {cid = 101, frenzy = 0}", R"("food:" + base_copy[101].needAction)", ""},
    {"Copy.AddChallengeNum {cid = 101}", R"("spar:40")", "", {"set stage = user_copy[101], stage.num = 0"}},
    {"Raids.AddRaidsNum", R"("spar:20")", ""},
    {"Raids.AddRaidsNum", R"("spar:50")", "", {"set user_raids.addRaidsNum = 2"}},
    {"CopyActivityCombat.resetChallenge {cid = 101}", R"("spar:40")", "", {"set mine = user_copyactivity_outcast[101], mine.num = 3"}},
    {R"(CopyActivityCombat.buy {type = "Campaign"})", R"("spar:20")", "ticket +1"},
    {"Biography.buyReset {bioid = 101}",
     "base_biography_reset[1].buyResetCost",
     "",
     {"set biography = user_biography[101], biography.num = 3"}},
    {"Biography.buyReset {bioid = 101}",
     "base_biography_reset[2].buyResetCost",
     "",
     {"set biography = user_biography[101], biography.reset_num = 1"}},
    {"HangupCopy.getAwardsQuick", R"("spar:10")", "gold +2640, stone +48"},
    {"Experience.sweep {exid = 101}", "base_experience_type[1].sweep_cost", "gold +1200"},
    {"Ladder.ReadyFight {puid = ladder_places[1].uid}",
     "base_ladder[1].cost",
     "",
     {"call Ladder.enter", "set spot = ladder_places[me], spot.count = 0"}},
    {"SuperSport.match", "base_ladder[1].cost", ""},
    {"Tower.AddPetBlood {pid = 1003}",
     R"("spar:" + base_tower[1].price)",
     "",
     {"set hero = user_pet[1003], hero.blood = 50, hero.addBloodNum = 1"}},
    {"Tower.RivivalPet {pid = 1003}",
     R"("spar:" + base_tower[2].price)",
     "",
     {"set hero = user_pet[1003], hero.blood = 0, hero.revival = 1"}},
    {"EquipTower.buy {tsid = 1, index = 0}",
     R"("spar:40")",
     "i_1052 +10",
     {R"(add user_equip_tower_shop with tsid = 1, end_time = now + 1000, isbuy = "0,0,0,0")"}},
    {"EquipTower.buy {tsid = 1, index = 1}", R"("spar:48")", "i_1053 +5"},
    {"EquipTower.endFight {etid = 110, win = 1}",
     gratis,
     "equipcoin +20, i_1051 +1, e_110104 +1",
     {"call EquipTower.init", "set tower = user_equip_tower[1], tower.challenge = 1, tower.ispass = 0, tower.layers = 10",
      "call EquipTower.startFight with ask = {etid = 110}"}},
    {"Tower.EndFight {isWin = 1}",
     gratis,
     "gold +1400, spar +80, i_2401 +3, i_2402 +2, r_5004 +1, wtf_3105 +14",
     {"call Tower.Open", "set user_tower.ispass = false, user_tower.layer = 24", "call Tower.StartFight"}},
    {"Dart.endFightRobber {ouid = 4, win = 0}",
     gratis,
     "nothing",
     {"call Dart.init", "delete caravans where owner == 4", "add caravans with owner = 4, kind = 1, start_time = now",
      "call Dart.startFightRobber with ask = {ouid = 4}"}},
    {"WarTower.lvUp {tid = 3101}", R"("gold:10200,i_2401:2")", ""},
    {"WarTower.convertShards {tid = 3101, num = 3}", R"("i_2103:3")", "wtf_3101 +3"},
    {"Dig.buyShovel {num = 3}", "times(base_dig_init[1].shovelCost, 3)", "shovel +3"},
    {"Dig.dig {sortId = 15, idCur = 14}", R"("shovel:1")", "", {"call Dig.open", "call Dig.enter", "set user_dig.free = 0"}},
    {"ExperienceDig.dig {index = 3}", R"("shovel:1")", "", {"call ExperienceDig.open", "set user_experience_dig.free = 0"}},
    {"ExperienceDig.dig {index = 3}",
     R"("shovel:1")",
     "i_1206 +1, g_103 +1, g_203 +1",
     {"set user_experience_dig.num = base_experience_dig_init[1].digMaxNum - 1"}},
    {"GoldPointing.SparExchangeGold {num = 2}", R"("spar:35")", byChance, {"set user.goldenNum = 3"}},
    {R"(Guild.changeIconAndName {name = "Oakenshield"})", "base_guild_init[1].costRename", ""},
    {"Guild.sign {type = 0}", R"(split(base_guild_sign[1].cost, "|")[0])", "consCoin +50, i_1048 +3"},
    {"Guild.sign {type = 1}", R"(split(base_guild_sign[1].cost, "|")[1])", "consCoin +150, i_1048 +10"},
    {"Guild.devote {type = 0}", R"(split(base_guild_devote[1].cost, "|")[0])", "consCoin +30"},
    {"Guild.devote {type = 1}", R"(split(base_guild_devote[1].cost, "|")[1])", "consCoin +80, i_1048 +2"},
    // one of the ten chosen blows completes the part, as others may have struck meanwhile
    {"GuildStatue.build {type = 1, num = 10, add_num = 100}",
     R"("i_1048:1")",
     "gold +300, consCoin +5",
     {R"(set guild = guilds[user.gid], guild.castEnds = now + 60, guild.statueFill = "999,0,0,0,0")"}},
    {"Guild.donation {id = 2}", "base_guild_science[2].cost", ""},
    {"Guild.updateSplvMain", "base_guild_science_person_main_lv[2].cost", ""},
    {"Guild_craps.addCropsNum", "base_guild_craps[2].value", ""},
    {"Guild_manito.manitoGod {manito = me, type = 1}", R"("spar:" + base_guild_manito[1].value)", byChance},
    {"Guild_manito.manitoGod {manito = me, type = 2}", R"("gold:" + base_guild_manito[2].value)", byChance},
    {"GuildBoss.refresh", R"("spar:" + base_guild_boss[1].cost)", ""},
    {"Embrave.embrave", R"("spar:" + base_embrave[1].cost)", ""},
    {"Embrave.embrave", R"("spar:" + base_embrave[2].cost)", "", {R"(set guild = guilds[user.gid], guild.embrave = "4")"}},
    {"Social.giveFlower {id = 2, fid = 4}", R"("spar:" + base_flower[2].price)", "social +20, food +5"},
    {"Homeland.getQuickReward", R"("spar:5")",
     "gold +600, wood +24, jade +4, ironore +24, stone +24, technology +16, i_3101 +2, i_3102 +1"},
    {"Homeland.upBuildingStart {hid = 4, update_type = 1}", "base_homeland_lv[403].cost", "", {"set hall = user_homeland[1], hall.lv = 4"}},
    {"Homeland.upBuildingStart {hid = 4, update_type = 2}", "base_homeland_lv[403].cost2", ""},
    {"Homeland.defenseUpgrade {did = 30001}", "base_homeland_defense_lv[3000103].cost", ""},
    {"Homeland.openBox {htid = 11}", "base_homeland_treasure[11].cost", "", {"add homeland_box with htid = 11"}},
    {"Homeland.technologyUpdateLv {tid = 1}", "base_homeland_technology_lv[100].cost", ""},
    {"Homeland.technologyReset",
     "base_homeland_init[1].technology_reset_cost",
     "technology +10",
     {"set known = user_homeland_technology[1], known.lv = 1"}},
    {"HomelandEquip.make {type = 1, star = 1}", R"("gold:1400,i_3101:8")", "", {"set user_homeland_first.createEquip = 1"}},
    {"Siege.setOccupyType {sid = 1}", "base_siege_occupy_lv[100].cost", "", {"set held = user_siege_occupy[1], held.lv = 0"}},
    {"Siege.upBuildingStart {sid = 3, update_type = 2}", "base_siege_occupy_lv[301].cost2", byChance},
    {"Siege.openChest {type = 1}",
     "base_siege_chest[1].cost",
     "gold +900, spar +5, i_1001 +1",
     {"add user_siege_chest with type = 1, lv = 1"}},
    {"Sign.signMonthDays {addSign = 1}",
     R"("spar:" + base_sign_price[1].spar)",
     "gold +2200",
     {"set user_sign.daysTime = dateNumber(now)"}},
    {"Vip.giftBuy {vipgift = 0}", "base_vip_power[1].price", "gold +6000, i_1002 +2, i_1053 +3"},
    {"FightVip.choose {type = 1}", "base_fight_vip[1].cost", ""},
    {"FightVip.choose {type = 2}", "base_fight_vip[2].cost", ""},
    {"Plan.refreshBetting", R"("spar:20")", ""},
    {"Plan.lottery {index = 3}", R"(game_terms["disc"].cost)", byChance, {"set user_plan_betting.free = 0"}},
    {"Plan.lottery {index = 3}", R"(times(game_terms["disc"].cost, 2))", byChance, {R"(set user_plan_betting.area = "1")"}},
    {"Plan.getWheelPrize {pid = 408, type = 0}", R"(game_terms["wheel"].cost)", byChance, {"set user_games.freeSpins = 1"}},
    {"Plan.breakEgg {pid = 412, id = 2}", "eggs[2].cost2", byChance, {"set user_plan_egg.num = 2"}},
    {"Plan.Buy {pid = 404, snid = 1}", R"("spar:" + snatch_prizes[1].price)", "point +10"},
    {"Plan.buyShop {pid = 501, aid = 1}", R"("spar:" + event_wares[1].price)", "i_2004 +1"},
    {"PlanExchange.getAward {pid = 427, index = 3}", "stall_trades[3].gives", "i_1111 +2"},
    {"PlanTurntable.getAward", R"("i_3150:1")", byChance},
    {"PlanSevenAct.getAward {id = 13, index = 0}", R"("spar:" + carnival_lines[130].price)", "i_1010 +10"},
    {"PlanFund.buy {pid = 3201}", R"("spar:" + event_wares[3201].price)", "", {"set user.vip = 9"}},
    {"RechargePack.buy {id = 1}",
     R"("spar:" + packs[1].price)",
     "gold +30000, i_1002 +5, i_1010 +10, i_2003 +2",
     {"add user_packs with id = 1, ends = now + 1000"}},
    {"RechargePack.buy {id = 3}",
     R"("spar:" + packs[3].price)",
     "gold +200000, i_1205 +2",
     {"set user.createtime = now - 7200", "call RechargePack.useMaterial"}},
    {"ADS.adEnd {typeAd = 3}", R"("i_1046:1")", "gold +21000", {"call Homeland.open", "set user_homeland_warehouse.total_gold = 999999"}},
    {"ADS.adEnd {typeAd = 5, sid = 1}",
     R"("i_1046:1")",
     "gold +1920",
     {"set site = user_siege_occupy[1], site.lv = 2, clock = user_siege_occupy_produce[10], clock.harvest_time = 0"}},
    {"ADS.adEnd {typeAd = 7, pid = 1003}", R"("i_1046:1")", "spar +80", {"set entry = book_entry[1003], entry.gets = 0"}},
    {"ADS.adEnd {typeAd = 12}", R"("i_1046:1")", "", {"delete homeland_box where htid > 0", "call Homeland.treasure"}},
    {R"(ADS.adEnd {oid = join(ad_orders, "id")})",
     gratis,
     "gold +7",
     {"set user_charge_card.isBuy = true", "call ADS.testSdk", R"(add fight_share with awards = "gold:7")"}},
    {"Sign.signWeek", gratis, "spar +40", {R"(set user.vip = 9, user_sign.weekTime = 0, user_sign.statusWeek = "1,1,0,0,0,0,0")"}},
    {"Phone.getPhoneAward", gratis, "spar +100", {R"(call World.bind with ask = {openid_channel = "guest"})"}},
    {"Activity_snatch.Buy {snid = 1}", R"("spar:" + base_activity_snatch[1].price)", ""},
    {"Activity_bank.Desposit {type = 1, addSpar = 200}", R"("spar:200")", ""},
    {"Activity.repick {id = 0}", "json(constants.actionPro).cost", "food +60", {"time +18000"}},
    {"ActionGet.repick {id = 0}", "json(constants.actionPro).cost", "food +60"},
    {"ActionGet.getActionAwards {id = 1}", gratis, "food +60", {"time +10000"}},
    {"Activity.getActionAwards {id = 1}", gratis, "food +60"},
    // learning in the guild, swapping shards with its members, and building in the manor
    {"Guild.updateSplv {spid = 1}", R"("gold:2000,strength:10")", ""},
    {"Guild.updatePlv {index = 1}", R"("gold:2000,strength:10")", ""},
    {R"(ExchangeCard.donateCard {id = sum(guild_cards, "id")})",
     R"("pf_1011:1")",
     "consCoin +20",
     {"delete guild_cards where gid > 0", "add guild_cards with gid = user.gid, uid = 4, type = 2, pid = 1011, num = 5, got = 4"}},
    {R"(ExchangeCard.exchangeCard {id = sum(guild_cards, "id"), pid = 1012})",
     R"("pf_1011:5")",
     "pf_1012 +5",
     {"delete guild_cards where gid > 0",
      R"(add guild_cards with gid = user.gid, uid = 4, type = 1, pid = 1011, num = 5, expend_pid = "1012,1013")"}},
    {"Homeland.upBuilding {hid = 1}", R"("gold:8000,wood:720,ironore:360,stone:720")", "", {"set hall = user_homeland[1], hall.lv = 3"}},
    // a finished task of the camp costs nothing, an unfinished one three rubies for each started ten minutes
    {"Homeland.getCampAward {id = 11, isfinish = 1}",
     R"("spar:6")",
     byChance,
     {"call Homeland.initCampTask",
      R"(set task = user_homeland_camp_task[11], task.tid = 18, task.status = 1, task.endtimes = now + 700, task.pets = "1003")"}},
    // fights that are swept or won
    {"Raids.StartRaids {cid = 101, modifiedNum = 2}",
     R"("food:" + 2 * base_copy[101].needAction)",
     byChance,
     {"set stage = user_copy[101], stage.num = 2, user.actionTime = now"}},
    {"Biography.raids {bioid = 101, modifiedNum = 1}",
     R"("food:8,i_1045:1")",
     byChance,
     {"set biography = user_biography[101], biography.num = 0"}},
    {"CopyActivityCombat.outCcastSwept {cid = 101, modifiedNum = 1}",
     R"("food:8,i_1045:1")",
     byChance,
     {"set story = user_copyactivity_outcast[101], story.num = 0"}},
    {"Biography.endfight {bioid = 101, win = 1}", R"("food:8")", byChance, {"call Biography.startFight with ask = {bioid = 101}"}},
    {"CopyActivity.endFight {cid = 9011, win = 1}",
     R"("food:" + base_copyActivity[9011].needAction)",
     byChance,
     {"call CopyActivity.goFight with ask = {cid = 9011}"}},
    {"CopyActivityCombat.start {type = 2, cid = 101}", R"("ticket:" + base_copyactivity_campaign[101].need)", ""},
    {"Ride.endfight {ouid = 4, win = 1}", gratis, "rf_5003 +2", {"call Ride.init", "add snatch with ouid = 4, rfid = 5003"}},
    {"Ride.endfight {ouid = 4, win = 0}", gratis, "nothing"},
    {"Ride.useFightNum {iid = 2521}", R"("i_2521:1")", "", {"set user_ride_challenge.fight_num = 1"}},
    // gems, skill books and clothes
    {"Gem.composite", gratis, "g_101 −6, g_102 +2", {"delete user_gem where num > 0", "give g_101:8"}},
    {R"(Gem.onekeyMosaic {equipid = sum(user_equip, "id")})",
     R"("g_101:1")",
     "",
     {"delete user_equip where id > 0", "give e_110103:1", R"(set piece = user_equip[sum(user_equip, "id")], piece.gem = "1,0,0,0")"}},
    {R"(Gem.Lvup {equipid = sum(user_equip, "id"), index = 0, gid = 101})",
     R"("g_102:1")",
     "g_101 +1",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.gem = "101,0,0,0")"}},
    {"Skill.setSkillAwake {pid = 1003, item_id = 1301, index = 0}", R"("i_1301:1")", ""},
    {R"(Dress.EquipDressAndRide {did = "3"})", R"("spar:" + shop_rows[base_dress[3].shopId].price)", "d_3 +1"},
    {R"(Dress.EquipDressAndRide {rid = "5001"})", "base_ride[5001].cost", "r_5001 +1", {"delete user_ride where rid == 5001"}},
    {R"(FurnaceNew.fastFuse {cardlist = "1012", assignation = 1011})",
     R"("gold:2000,pf_1012:6")",
     "pf_1011 +1",
     {"set user.ChoFurnNum = rights.melting_num - 1"}},
    {"Item.oneClick {iid = 1203, num = 2}", R"("i_1203:2")", "i_1001 +6, i_1110 +2, pf_1003 +8"},
    {R"(Item.decomposition {items = "i_1001:2"})", R"("i_1001:2")", "factor +100"},
    // a call to the whole realm, and a rain of chests
    {R"(Chat.worldChat {name = concat(user.name, ",", user.lv, ",0,", me, ",1,1,", user.name), msg = "Hello", isWorldTalk = 1})",
     R"("i_1043:1")", ""},
    {"Chest.Rain", R"("spar:" + constants.rainCost)", "", {"add gulf_tides with id = 1"}},
    // the first purchase of a kind brings twice as much, and an unpaid one nothing
    {"Recharge.execute",
     gratis,
     "spar +660",
     {R"(set user.chargenum = "0,0,0,0,0")", R"(add orders with id = "a", fpid = "wallmarch.ruby.300", paid = 1)"}},
    {"Recharge.execute", gratis, "spar +330", {R"(set user.chargenum = "0,1,0,0,0")"}},
    {"Recharge.execute", gratis, "nothing", {"set order = orders[\"a\"], order.paid = 0"}},
    {"Exchange.buy {type = 0, id = 1, num = 2}", R"("spar:40")", "i_1002 +2"},
    {"Guild.exitGuild",
     gratis,
     "pf_1011 +3",
     {"add guild_cards with gid = user.gid, uid = me, type = 2, pid = 1011, num = 5, got = 4, collected = 1"}},
    {R"(Guild.createGuild {name = "Oakenshield", note = "", iconid = 1, lvclaim = 0})",
     "constants.guildCreate",
     "",
     {"set own = guild_members[me], own.gid = 0, own.exitTime = 0, user.gid = 0"}},
    // requests that are free a few times: the last free one, and the next
    {"Homeland.updateCampTask",
     gratis,
     "nothing",
     {"call Homeland.initCampTask",
      "set user_homeland_camp.task_num = json(base_homeland_lv[700 + user_homeland[7].lv].property).updateNum - 1"}},
    {"Homeland.updateCampTask",
     "json(base_homeland_lv[701].property).updateCost",
     "",
     {"set user_homeland_camp.task_num = json(base_homeland_lv[700 + user_homeland[7].lv].property).updateNum"}},
    {"ExperienceOre.updateOre", gratis, "nothing", {"call ExperienceOre.init", "set user_experience_ore_num.ore_refresh = 1"}},
    {"ExperienceOre.updateOre", R"("spar:5")", "", {"set user_experience_ore_num.ore_refresh = 0"}},
    {"Dig.dig {sortId = 15, idCur = 14}", gratis, "nothing", {"set user_dig.free = 1"}},
    {"Plan.lottery {index = 3}", gratis, "nothing", {"set user_plan_betting.free = 1", "seed 3"}},
    {"Artifact.artifact_wish {aid = 10}", gratis, "nothing", {R"(set user_artifact_wish.free = "1,0,0")"}},
    // the login sale's price falls until the seventh day
    {"PlanGoodsPriceFall.getAward {pid = 901}", R"("spar:360")", saleBrings, {"set user_events.priceTold = 900, user_events.days = 6"}},
    {"PlanGoodsPriceFall.getAward {pid = 901}", R"("spar:270")", saleBrings, {"set user_events.days = 7"}},
    {"PlanGoodsPriceFall.getAward {pid = 901}", R"("spar:270")", saleBrings, {"set user_events.days = 8"}},
    {"PlanCyclePack.buy {pid = 4401, id = 32}", R"("spar:" + event_wares[32].price)", "i_1013 +20, i_1053 +10"},
    {"PlanDailyRecharge.buy {pid = 3301, index = 1}", R"("spar:" + event_wares[22].price)", "gold +5000, i_1045 +5, i_1205 +2"},
    {"Activity_shop.buy {aid = 12}", R"("spar:" + event_wares[12].price)", "i_1045 +10"},
    {"Plan.Add {pid = 411}", gratis, "spar +6", {"give spar:500"}},
    {"Activity_treasure.Add", gratis, "spar +4"},
    {"Ride.useWarFree {iid = 2511}", R"("i_2511:1")", ""},
    {"Dig.proUp {sortId = 1}",
     "base_dig_init[1].proUpCost",
     "",
     {"set cell = user_dig_map[1], cell.state = 1, cell.type = 2, cell.content2 = base_dig_init[1].proUpMax - 1"}},
    // a day of the month that brings a VIP twice as much: at the VIP level for it, and just below
    {"Sign.signMonthDays {addSign = 0}",
     gratis,
     "spar +60",
     {R"(set user.vip = 2, user_sign.daysTime = 0, user_sign.statusMonth = "1,1,1,1,1,1,1,1,1,1,1")"}},
    {"Sign.signMonthDays {addSign = 0}", gratis, "spar +30", {"set user.vip = 1"}},
    // takes only the stones that the piece still needs
    {R"(Equip.enchant {eid = sum(user_equip, "id"), items = "i_2181:3"})",
     R"("i_2181:1")",
     "",
     {"delete user_equip where id > 0", "give e_110101:1",
      R"(set piece = user_equip[sum(user_equip, "id")], piece.enchant_lv = 9, piece.enchant_exp = 990)"}},
};
const std::vector<std::string> sayItThemselves{"Copy.goFight", "Exchange.buy", "Exchange.open", "Plan.breakEgg",
                                               "Plan.getWheelPrize"};          // their own pages say that rubies are missing
const std::string_view paidAtTheEnd = "Copy.goFight {cid = 101, frenzy = 0}";  // a stage takes its provisions only after a victory

struct Purse {
  Guest player{{.level = 60, .veteran = true}};

  std::string get(const std::string& what) { return Json::parse(player.world.command("get " + what)).text(); }
  void have(const std::string& code, int64_t count) {
    const int64_t more = count - as<int64_t>(Json(get(format("owned(\"{0}\")", code))));
    if (more > 0) player.world.command(format("give {0}:{1}", code, more));
    if (more < 0) player.world.command(format("pay \"{0}:{1}\"", code, -more));
    CHECK(get(format("owned(\"{0}\")", code)) == text(count));
  }
};

}  // namespace

static std::string gainsIn(const std::string& said) {
  std::vector<std::string> gains;
  for (const std::string& change : split(said, ','))
    if (change.find(" +") != std::string::npos) gains.emplace_back(trimmed(change));
  return join(gains, ", ");
}

TEST_CASE("a request takes exactly its price, gives what it should, and is refused if the player is one short") {
  Left left("prices");
  Purse purse;
  for (const Price& price : prices) {
    CAPTURE(price.request);
    for (const char* lever : price.before) CHECK(purse.player.world.command(lever) == "ok");
    std::vector<std::pair<std::string, int64_t>> costs;
    for (const std::string& cost : split(purse.get(price.costs), ',')) {
      const std::vector<std::string> parts = split(cost, ':');
      REQUIRE(parts.size() == 2);
      costs.emplace_back(parts[0], as<int64_t>(Json(parts[1])));
      purse.have(parts[0], 10 * costs.back().second);
    }
    left.by(purse.player, price.request);
    const auto answer = [&] { return ", " + purse.player.world.command("try " + price.request) + ","; };
    REQUIRE(costs.empty() == (price.costs == gratis));
    if (costs.empty()) CHECK(answer() == ", " + std::string(price.gives) + ",");
    const auto takes = [&](const std::string& code, int64_t count) {
      const std::string said = answer();
      CAPTURE(said);
      if (price.gives) CHECK(gainsIn(said) == std::string(price.gives));
      if (price.request == paidAtTheEnd) CHECK(said == ", nothing,");
      else CHECK(said.find(format(", {0} −{1},", code, count)) != std::string::npos);
    };
    for (const auto& [code, count] : costs) {
      CAPTURE(code);
      takes(code, count);
      purse.have(code, count);
      takes(code, count);
      purse.have(code, count - 1);
      const std::string refusal = answer();
      CAPTURE(refusal);
      CHECK(refusal.starts_with(", refused"));
      if (code == "spar" && !std::ranges::count(sayItThemselves, price.request.substr(0, price.request.find(' '))))
        CHECK(refusal == ", refused: World/noSpar,");  // this refusal makes the game lead the player to the store
      purse.have(code, 10 * count);
    }
  }
}

namespace {

// A request that could bring the player nothing more, and why it is refused.
struct Full {
  std::string request, why;
  std::vector<const char*> before = {};  // levers
};
const std::vector<Full> full{
    {"Copy.AddChallengeNum {cid = 101}", "World/fightsLeft"},
    {"CopyActivityCombat.resetChallenge {cid = 101}", "World/fightsLeft"},
    {"Biography.buyReset {bioid = 101}", "World/fightsLeft"},
    {R"(Main.ResetName {rename = user.name + " "})", "Record/sameName"},
    {"Main.addAction", "Events/noMorePurchases", {"set user.numAddAction = 99"}},
    {"Action.buy", "Events/noMorePurchases"},
    {"Activity.repick {id = 0}", "Events/nothingYet", {"call Events.mine", R"(set user_events.mealsTaken = "0,1")"}},
    {"Sign.signMonthDays {addSign = 1}", "Offer/signFirst"},
    {"Maze.backCtiy {isConvoy = 1}", "Maze/emptyBag", {"call Maze.open", "set user_maze.dead = 1"}},
    {"Maze.buy {index = 0}",
     "World/refused",
     {R"(set user_maze.dead = 0, user_maze.event_open = "2,0,0,0,0", user_maze.event_type = "5,0,0,0,0", user_maze.event_content = "1,0,0,0,0")"}},
    {"EquipTower.buy {tsid = 1, index = 0}",
     "World/prizeTaken",
     {R"(add user_equip_tower_shop with tsid = 1, end_time = now + 1000, isbuy = "1,0,0,0")"}},
    {"Tower.AddPetBlood {pid = 1003}", "Tower/allClimbed", {"set user_tower.ispass = true, hero = user_pet[1003], hero.blood = 50"}},
    {"Tower.RivivalPet {pid = 1003}", "Tower/allClimbed", {"set hero = user_pet[1003], hero.blood = 0"}},
    {"Tower.RivivalRide {rid = 5001}", "Tower/allClimbed"},
    {"Embrave.embrave", "Guild/bossFallen", {R"(set guild = guilds[user.gid], guild.bosshp = "0,0,0,0,0,0")"}},
    {"GuildBoss.refresh", "Guild/bossFallen"},
    {"Chest.Rain", "Gulf/chestsSpent", {R"(set user_chest.num = promises["chests"].num)"}},
    {"GuildBoss.remind {fid = 17}", "Guild/bossFallen", {"set mine = guild_members[me], mine.duty = 2"}},
    {"GuildStatue.build {type = 1, num = 1, add_num = 1}",
     "Guild/partDone",
     {"call GuildStatue.open", R"(set guild = guilds[user.gid], guild.statueFill = "1000,0,0,0,0")"}},
    {"Guild.changeIconAndName {name = guilds[user.gid].name}", "Guild/nameTaken"},
    {"Guild.inviteOther {msg = 1}", "Guild/full", {"set guild = guilds[user.gid], guild.num = base_guild[guild.lv].max"}},
    {"Guild.sign {type = 0}", "Popups/signedInToday", {"set mine = guild_members[me], mine.signTime = now"}},
    {"Guild.donation {id = 2}", "Guild/nothingToLearn", {R"(set guild = guilds[user.gid], guild.slv = "99,99,99")"}},
    {"Guild.updateSplvMain", "Popups/noHigherLevel", {"set mine = guild_members[me], mine.splvMain = 999"}},
    {"Pet.bringUp {pid = 1003, num = 1}",
     "Heroes/completeFirst",
     {"set hero = user_pet[1003], hero.lv = 60, hero.bringup_attributes = base_pet_bringup[31].base_attributes"}},
    {"Pet.bringUp {pid = 1003, num = 10}", "Heroes/completeFirst"},
    {"Pet.UpPetLv {id = user_pet[1003].id}", "World/heroHighest", {"give i_1001:2"}},
    {"Pet.UpPetLv {id = user_pet[1003].id, iid = 1001, num = 2}", "World/heroHighest"},
    {"Pet.UpPetLvMax {id = user_pet[1003].id}", "World/heroHighest"},
    {"Pet.petUpGrade {id = user_pet[1003].id}", "World/heroHighest", {"set hero = user_pet[1003], hero.pet_upgrade = 99, hero.grow = 99"}},
    {"Pet.Upgrow {pid = 1003}", "World/heroHighest"},
    {"Pet.convertOrSynthesisPetChips {type = 0, pid = 1003, num = 3}", "World/heroHighest"},
    {"Pet.rebirth {pid = 1003}", "World/refused", {"set hero = user_pet[1003], hero.lv = 1"}},
    {"Skill.ResetAwakeSkillNum {pid = 1003}", "Skills/noneAwakened"},
    {"Skill.forgotten {pid = 1003}", "Skills/noneAwakened"},
    {"Skill.ResetSkillNum", "Skills/noneSpent", {"delete skill_points_spent where num > 0"}},
    {"Skill.BuyNum", "World/skillClosed"},
    {"Skill.UpdateSkillLv {pid = 1003, skillid = 10031}",
     "World/skillClosed",
     {"set hero = user_pet[1003], hero.lv = 60, hero.skillnormal = levels(base_pet[1003].skillProperty, 99)"}},
    {"Artifact.buyback_soul", "Artifact/noSoul", {"set user.saveSoul = 0"}},
    {"Artifact.buyback_soul",
     "Artifact/soulHighest",
     {"set user.saveSoul = 47", "delete user_artifact where aid > 1", "set artifact = user_artifact[1], artifact.slv = 99"}},
    {"Artifact.artifact_star_upgrade {aid = 1}",
     "Artifact/highestGrade",
     {R"(set artifact = user_artifact[1], artifact.lv = 99, artifact.spec = "2,2,2,2,2,2,2,2")"}},
    {R"(Equip.UpdateLv {id = sum(user_equip, "id"), num = 2, useid = "i_1051:1"})",
     "World/gearHighest",
     {"delete user_equip where id > 0", "give e_110104:1",
      R"(set piece = user_equip[sum(user_equip, "id")], piece.lv = 48, piece.enchant_lv = 10, piece.skillLv = 10, piece.gem = "1,1,1,1")"}},
    {R"(Equip.enchant {eid = sum(user_equip, "id"), items = "i_2181:1"})", "World/gearHighest"},
    {R"(Equip.Punch {id = sum(user_equip, "id")})", "World/gemAllDrilled"},
    {R"(Equip.Recast {id = sum(user_equip, "id"), lock = "1,1,1,1"})", "Equipment/oneUnlocked"},
    {R"(Skill.UpdateWeapenSkillLv {id = sum(user_equip, "id"), esid = 951})", "World/skillClosed"},
    {R"(Equip.RiseLv {id = sum(user_equip, "id")})",
     "World/gearHighest",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.eid = 110105)"}},
    {"TowerBuilding.lvup", "Popups/noHigherLevel", {"set tower_building.lv = 60"}},
    {"Skin.buy {sid = 2}", "Offer/owned", {"add user_tower_building_skin with sid = 2"}},
    {"WarTower.lvUp {tid = 3101}", "Popups/noHigherLevel", {"set tower = user_wartower[3101], tower.star = 99, tower.lv = 99"}},
    {"WarTower.convertShards {tid = 3101, num = 3}", "Tower/allStars"},
    {"Dress.buydress {id = 1}",
     "Town/clothesOwned",
     {"give d_2:1", "add user_dress_discount with id = 1, uid = me, discount = 1, limittime = now + 1000"}},
    {"Dress.buy {did = 2}", "Dress/owned"},
    {"Dress.merge {did = 2}", "Dress/owned"},
    {"Dress.exchange {did = 2}", "Dress/owned"},
    {"Ride.Buy {rid = 5001}", "Ride/owned", {"give r_5001:1"}},
    {"Ride.rideSynthetic {rid = 5001}", "Ride/owned"},
    {"Vip.giftBuy {vipgift = 0}", "World/prizeTaken", {R"(set user_vip.buy_gift = "1,1,1")"}},
    {"PlanFund.buy {pid = 3201}", "Offer/owned", {R"(set user_events.funds = "3201")"}},
    {"RechargePack.buy {id = 1}", "Events/nothingOffered", {"add user_packs with id = 1, ends = now + 1000, bought = 1"}},
    {"Homeland.technologyReset", "World/manorUnlearnt", {"call Homeland.open"}},
    {"Homeland.technologyUpdateLv {tid = 1}", "World/manorTop", {"set known = user_homeland_technology[1], known.lv = 99"}},
    {"HomelandEquip.speedUp {type = 1}", "World/noWork"},
    {"Siege.speedUp {type = 0, id = 1}", "World/noWork"},
    {"Siege.setOccupyType {sid = 1}", "World/siegeHeld"},
    {"ShopMall.buy {id = 51, num = 1}", "Shop/adsSpared", {"set user_charge_card.isBuy = true"}},
    {"Exchange.buy {type = 0, id = 8, num = 1}", "Shop/adsSpared"},
    {"ShopMall.buy {id = 41, num = 1}", "Shop/needless", {"call Start.full"}},
    {"Exchange.buy {type = 0, id = 265, num = 1}", "Shop/needless"},
    {"Exchange.buy {type = 0, id = 263, num = 1}", "Shop/needless", {"add user_ride with rid = 5005, lv = 11"}},
    {"EquipTower.buy {tsid = 1, index = 2}",
     "Shop/needless",
     {"add user_equip_tower_shop with tsid = 1, end_time = now + 1000, isbuy = \"0,0,0,0\"",
      "set tower = user_wartower[3102], tower.lv = 1, tower.star = 99"}},
};

// These sell goods, attempts or chances, of which players can always have more, or they are refused for another reason first.
const std::vector<std::string> alwaysBring = split(
    "ADS.adEnd ActionGet.getActionAwards ActionGet.repick Activity.getActionAwards Activity_bank.Desposit Activity_shop.buy "
    "Activity_snatch.Buy Activity_treasure.Add Artifact.artifact_star_lvup Artifact.artifact_wish Biography.endfight Biography.raids "
    "Chat.worldChat Composite.Composite Composite.Decomposite Composite.SynthesisEquip Composite.SynthesisPet "
    "CopyActivity.endFight CopyActivityCombat.buy CopyActivityCombat.outCcastSwept CopyActivityCombat.start Dig.buyShovel Dig.dig "
    "Dig.proUp Dress.EquipDressAndRide Dress.resolve_pieces Exchange.open ExchangeCard.donateCard "
    "ExchangeCard.exchangeCard Experience.sweep ExperienceDig.dig ExperienceOre.updateOre FightVip.choose FurnaceNew.fastFuse "
    "FurnaceNew.ordinaryFuse Gem.Composite Gem.Fusion Gem.Lvup Gem.Mosaic Gem.composite Gem.mosaic Gem.onekeyMosaic "
    "GoldPointing.SparExchangeGold Guild.createGuild Guild.devote Guild.updatePlv Guild.updateSplv Guild_craps.addCropsNum "
    "Guild_manito.manitoGod HangupCopy.getAwardsQuick Homeland.defenseUpgrade Homeland.getCampAward Homeland.getQuickReward "
    "Homeland.openBox Homeland.upBuilding Homeland.upBuildingStart Homeland.updateCampTask HomelandEquip.make Item.BuyItem Item.UseMax "
    "Item.UseOne Item.buyOrUsePropsAddNum Item.decomposition Item.oneClick Item.openBox Item.sell Ladder.ReadyFight Main.test "
    "Matching.BuyFromShop Pet.buyPet Pet.convert PetBook.upgrade Plan.Add Plan.Buy Plan.breakEgg Plan.buyShop Plan.getWheelPrize "
    "Plan.lottery Plan.refreshBetting PlanCyclePack.buy PlanDailyRecharge.buy PlanExchange.getAward PlanGoodsPriceFall.getAward "
    "PlanSevenAct.getAward PlanTurntable.getAward Point.BuyGoods Raids.AddRaidsNum Raids.StartRaids Recharge.execute Ride.endfight "
    "Ride.updataLv Ride.useFightNum Ride.useWarFree Siege.openChest Siege.upBuildingStart Skill.setSkillAwake "
    "Social.giveFlower SuperSport.match Teach.skip ",
    ' ');

// Returns all requests whose rule takes something, itself or by calling another. A rule that no other calls is a request.
std::set<std::string> pricedRequests() {
  world::Rules rules;
  rules.read("content/world/rules");
  std::map<std::string, std::set<std::string>> calls;
  std::set<std::string> priced;
  const std::function<void(const std::string&, const std::vector<world::Step>&)> look = [&](const std::string& rule, const auto& steps) {
    for (const world::Step& step : steps) {
      if (step.verb == "pay") priced.insert(rule);
      if (step.verb == "call") calls[step.name].insert(rule);
      look(rule, step.steps);
      look(rule, step.otherwise);
    }
  };
  for (const auto& [name, rule] : rules.all())
    for (const world::Part& part : rule) look(name, part.steps);
  std::vector<std::string> more(priced.begin(), priced.end());
  while (!more.empty()) {
    const std::string next = more.back();
    more.pop_back();
    for (const std::string& caller : calls[next])
      if (priced.insert(caller).second) more.push_back(caller);
  }
  std::erase_if(priced, [&](const std::string& name) { return !calls[name].empty(); });
  return priced;
}

}  // namespace

TEST_CASE("a purchase that would change nothing is refused") {
  Purse purse;
  std::set<std::string> asked;
  for (const Full& one : full) {
    CAPTURE(one.request);
    for (const char* lever : one.before) CHECK(purse.player.world.command(lever) == "ok");
    CHECK(purse.player.world.command("try " + one.request) == "refused: " + one.why);
    asked.insert(one.request.substr(0, one.request.find(' ')));
  }
  for (const std::string& request : pricedRequests()) {
    CAPTURE(request);
    CHECK_MESSAGE(asked.contains(request) != (std::ranges::count(alwaysBring, request) > 0),
                  "this request takes a price: add a row to \"full\" that shows when it refuses, or its name to \"alwaysBring\"");
  }
}

TEST_CASE("a purchase is refused if the same comes free in a few minutes") {
  Purse purse;
  const auto lever = [&](const std::string& line) { return purse.player.world.command(line); };
  const struct {
    std::string request, why, turns;  // turns: when the same comes for free
    const char* before;
  } sales[] = {
      {R"(Exchange.open {type = "silver", refresh = 1})", "Shop/newSoon", "shop_visits[1].until",
       R"(call Exchange.open with ask = {type = "silver"})"},
      {"Plan.refreshBetting", "Games/discSoon", "tomorrow", "set user.spar = 1000"},
      {"Tower.AddPetBlood {pid = 1003}", "Tower/healSoon", "tomorrow + 86400", "set hero = user_pet[1003], hero.blood = 50"},
      {"GuildBoss.refresh", "Guild/bossCounts", "tomorrow + 86400", "set mine = guild_members[me], mine.attempts = 1"},
      // a player without attempts can't get more on a Sunday, from its first minute on
      {"GuildBoss.refresh", "Popups/noAttemptsToday", "nextMonday + 6 * 86400 + 900", "set mine = guild_members[me], mine.attempts = 0"},
  };
  for (const auto& sale : sales)
    for (const bool isSoon : {false, true}) {
      const int left = Func::worthwhile + (isSoon ? -30 : 30);  // the pages use this limit, too
      CAPTURE(sale.request);
      CHECK(lever(sale.before) == "ok");
      CHECK(lever("time +" + purse.get(format("{0} - now - {1}", sale.turns, left))) == "ok");
      CHECK(lever(sale.before) == "ok");
      const std::string answer = lever("try " + sale.request);
      CAPTURE(answer);
      CHECK((answer == "refused: " + sale.why) == isSoon);
    }
}

namespace {

// The value of goods in rubies: their regular price in the market and the mall, else the cost in their own rows, or the number here.
struct Worth {
  std::function<Json(const std::string&)> get;
  std::map<std::string, double> known{{"spar", 1},     {"gold", 1 / 200.}, {"food", .5},      {"stone", .01}, {"i_2001", 60},
                                      {"i_2002", 150}, {"e_110104", 360},  {"equipcoin", .4}, {"i_2402", 50}};

  double of(const std::string& awards) const {
    double sum = 0;
    for (const std::string& entry : split(awards, ',')) sum += as<double>(Json(split(entry, ':').at(1))) * one(split(entry, ':')[0]);
    return sum;
  }
  double one(const std::string& code) const {
    if (const auto found = known.find(code); found != known.end()) return found->second;
    const std::string kind = split(code, '_').at(0), id = split(code, '_').at(1);
    if (kind == "pf") return 10 + 5 * as<double>(get("base_pet[" + id + "].quality"));
    if (kind == "wtf") return 10 + 5 * as<double>(get("base_wartower[" + id + "].quality"));
    if (kind == "g") return 3 * one("g_" + get("base_gem[" + id + "].prevStoneID").text());  // the market sells the first of each kind
    if (kind == "p") return as<double>(get("base_pet[" + id + "].need")) * one("pf_" + id);
    const Json cost = get("base_item[" + id + "].cost");
    return of(cost.text().empty() ? get("json(base_item[" + id + "].property).award").text() : cost.text());
  }
};

// What a thing costs by playing, in rubies: the price of another attempt, divided by how many of the thing it brings.
struct Toil {
  const Worth& worth;
  std::map<std::string, double> least = {};

  explicit Toil(const Worth& worth) : worth(worth) {
    const auto get = worth.get;
    const Json lassos = get("base_item[2522]");  // they give more attempts, each of which wins two tokens
    for (const Json& mount : get("base_ride_chip").items())
      costs("rf_" + mount["rfid"].text(), worth.of(lassos["cost"].text()) / (2 * as<double>(get("json(base_item[2522].property).time"))));

    std::map<std::string, double> mean;
    double weights = 0;
    for (const Json& find : get("gem_finds").items()) weights += as<double>(find["weight"]);
    for (const Json& find : get("gem_finds").items()) gather(mean, find["award"].text(), as<double>(find["weight"]) / weights);
    gather(mean, get("base_experience_dig_init[1].digMaxAward").text(), 1 / as<double>(get("base_experience_dig_init[1].digMaxNum")));
    for (const auto& [code, count] : mean) costs(code, worth.one("shovel") / count);

    for (const Json& stage : get("base_copy").items()) {
      if (stage["num"] != 10) continue;
      std::map<std::string, double> swept;
      gather(swept, stage["awardShow"].text(), .6);  // the chance of each thing
      const double provisions =
          as<double>(stage["needAction"]) * worth.of(get("base_cost_get[1].cost").text()) / as<double>(get("base_cost_get[1].get"));
      for (const auto& [code, count] : swept) costs(code, (worth.one("i_1045") + provisions) / count);
    }
  }

  // Returns the cost of awards. Things that no attempt brings count with their worth.
  double of(const std::string& awards) const {
    std::map<std::string, double> things;
    gather(things, awards, 1);
    double sum = 0;
    for (const auto& [code, count] : things) sum += count * (least.contains(code) ? least.at(code) : worth.one(code));
    return sum;
  }

 private:
  void costs(const std::string& code, double rubies) {
    const auto [known, isNew] = least.emplace(code, rubies);
    if (!isNew) known->second = std::min(known->second, rubies);
  }

  // A gem counts as gems of the first level, whatever its colour, a pouch as its gems, and a mount as its tokens.
  void gather(std::map<std::string, double>& things, const std::string& awards, double share) const {
    for (const std::string& entry : split(awards)) {
      const std::vector<std::string> parts = split(entry, ':');
      const std::string& code = parts[0];
      const std::string kind = split(code, '_')[0], id = split(code, '_').back();
      const double count = share * (parts.size() > 1 ? as<double>(Json(parts[1])) : 1);
      if (kind == "g") things["g_101"] += count * std::pow(3, as<int>(Json(id)) % 100 - 1);
      else if (kind == "r") things["rf_" + id] += count * as<double>(worth.get("base_ride[" + id + "].synnum"));
      else if (code == "i_1206") gather(things, worth.get("json(base_item[1206].property).award").text(), count);
      else things[code] += count;
    }
  }
};

}  // namespace

TEST_CASE("goods are worth their price, nearly as much as their page says, and cost at most five times as much as by playing") {
  Guest player;
  const auto get = [&](const std::string& term) { return Json::parse(player.world.command("get " + term)); };
  Worth worth{get};
  const auto rubies = [&](const Json& cell) {
    return cell.text().find(':') == std::string::npos ? as<double>(cell) : worth.of(cell.text());
  };
  for (const Json& ware : get("shop_rows").items())
    if (ware["shop"] == "common") worth.known[ware["award"].text()] = as<double>(ware["price"]) * worth.one(ware["payType"].text());
  for (const int chest : {11, 12}) {
    const Json offer = get(format("mall_offers[{0}]", chest));
    worth.known[split(offer["awards"].text(), ':')[0]] = as<double>(offer["price"]);
  }
  worth.known["shovel"] = worth.of(get("base_dig_init[1].shovelCost").text());
  const Toil toil(worth);
  const auto checkToil = [&](const std::string& what, const std::string& awards, double price) {
    const double played = toil.of(awards);
    CHECK_MESSAGE(price <= 5 * played, what, " costs ", price, " rubies, and ", played, " by playing");
  };
  const auto check = [&](const std::string& what, const std::string& awards, double price, double told) {
    checkToil(what, awards, price);
    const double real = worth.of(awards);
    CHECK_MESSAGE(real >= price, what, " costs ", price, " rubies and is worth ", real);
    CHECK_MESSAGE(real >= .9 * told, what, " is said to be worth ", told, " rubies, and is ", real);
  };

  for (const Json& product : get("products").items()) check(product["fpid"].text(), product["award"].text(), rubies(product["spar"]), 0);
  for (const Json& wagon : get("mall_steps").items())
    check("wagon " + wagon["nth"].text(), wagon["awards"].text(), rubies(get(format("mall_offers[{0}].price", wagon["lot"].text()))), 0);
  const struct {
    const char *table, *awards, *told;
  } shelves[] = {{"event_wares", "award", "old"}, {"mall_offers", "awards", "old"},    {"carnival_lines", "award", "old"},
                 {"packs", "award", "worth"},     {"limited_gifts", "award", "worth"}, {"base_vip_power", "gift", "origprice"},
                 {"shop_goods", "award", ""}};
  for (const auto& shelf : shelves)
    for (const Json& ware : get(shelf.table).items()) {
      if (ware["money"] == "gold")
        checkToil(format("{0} {1}", shelf.table, ware["id"].text()), ware[shelf.awards].text(),
                  worth.one("gold") * as<double>(ware["price"]));
      if (ware.has("money") && ware["money"] != "spar") continue;
      const Json product = get(format("products[{0}]", as<int>(ware["product"])));
      std::string awards = (product.isNull() ? ware[shelf.awards] : product["award"]).text();
      if (awards.empty() && ware.has("tab")) continue;  // the wagons, checked above
      if (awards.find(':') == std::string::npos && !awards.empty()) awards += ":1";
      for (const Json& goal : get("event_goals").items())  // a fund also pays its goals
        if (ware.has("plan") && goal["plan"] == as<int>(ware["id"])) awards += "," + goal["award"].text();
      check(format("{0} {1}", shelf.table, ware["id"].text()), awards, rubies(product.isNull() ? ware["price"] : product["spar"]),
            rubies(ware[shelf.told]));
    }
  for (const Json& ware : get("shop_rows").items())
    if (ware["shop"] == "common") checkToil("the market's " + ware["award"].text(), ware["award"].text(), worth.one(ware["award"].text()));
  for (const Json& mount : get("base_ride").items())
    if (!mount["cost"].text().empty()) checkToil("the mount " + mount["id"].text(), "r_" + mount["id"].text(), rubies(mount["cost"]));
  for (const Json& step : get("base_ride_exp").items())
    if (step["lv"] == 0) checkToil("the stables' " + step["rid"].text(), "r_" + step["rid"].text(), rubies(step["cost"]));
  for (const Json& item : get("base_item").items())  // offered where the player lacks it
    if (!item["cost"].text().empty()) checkToil("item " + item["id"].text(), "i_" + item["id"].text(), rubies(item["cost"]));
  for (const Json& price : get("base_cost_get").items())
    if (price["type"] == 1) check("provisions", "food:" + price["get"].text(), rubies(price["cost"]), 0);
  const std::string finds =
      get("times(base_hangupcopy[1].awardsMinute, base_hangupcopy_init[1].time4awardsQuick * 60 / base_hangupcopy_init[1].ratetime)")
          .text();
  for (const Json& purchase : get("base_hangupcopy_awardsquick").items())
    check("star relics after " + purchase["num"].text(), finds, rubies(purchase["cost"]), 0);
  for (const Json& ware : get("base_maze_shop").items())
    check("the maze's " + ware["items"].text(), ware["items"].text(), rubies(ware["price"]), rubies(ware["original_price"]));
  for (const Json& offer : get("pedlar_offers").items())
    for (const std::string& each : split(offer["items"].text(), '|')) {
      const Json ware = Json::parse(each);
      const double full = rubies(ware["cost"]), share = ware["discount"].text().empty() ? 1 : as<double>(ware["discount"]);
      check("the pedlar's " + ware["item"].text(), ware["item"].text(), full * share, full);
    }
}

TEST_CASE("a hero for hire has a text about how the hero comes free") {
  Guest player;
  const auto get = [&](const std::string& term) { return Json::parse(player.world.command("get " + term)); };
  std::vector<std::string> brought;
  for (const char* table : {"day_prizes", "carnival_boxes", "base_mission"})
    for (const Json& row : get(table).items())
      for (const std::string& entry : split(row["award"].text())) brought.push_back(entry);
  std::set<std::string> ofShards;  // texts about heroes that come by shards alone
  const auto sources = [](const Json& hero) { return std::vector{hero["source_lang_en"].text(), hero["source_lang_hans"].text()}; };
  std::vector<Json> comeFree;
  for (const Json& hero : get("base_pet").items()) {
    if (hero["price"].text().empty()) continue;
    if (std::ranges::count(brought, format("p_{0}:1", hero["id"].text()))) comeFree.push_back(hero);
    else
      for (const std::string& source : sources(hero)) ofShards.insert(source);
  }
  CHECK(comeFree.size() > 4);
  for (const Json& hero : comeFree)
    for (const std::string& source : sources(hero)) CHECK_MESSAGE((!source.empty() && !ofShards.contains(source)), hero["id"].text());
}

TEST_CASE("a mount for sale has a text about how it comes free, and the text is true") {
  Guest player{{.level = 28}};
  int brought = 0;
  for (const Json& floor : Json::parse(player.world.command("get base_copyactivity_tower")).items())
    for (const std::string& mount : split(floor["openRide"].text())) {
      const Json row = Json::parse(player.world.command(format("get base_ride[{0}]", split(mount.substr(2), ':')[0])));
      for (const char* way : {"getway_lang_en", "getway_lang_hans"})
        CHECK_MESSAGE(row[way].text().find(floor["layer"].text()) != std::string::npos, mount);
      ++brought;
    }
  CHECK(brought > 0);

  // The story's egg is also for players who have hatched another.
  for (const char* lever : {"give r_5005:1", "time +700", "call Ride.hatchEnd with ask = {rid = 5005}", "call Start.mission with to = 612",
                            "call Mission.ReceiveMission with ask = {mid = 612}"})
    player.world.command(lever);
  CHECK(player.world.command("get user_mission[612].status") == "1");
  CHECK(player.world.command(R"(get owned("r_5006"))") == "1");
}

TEST_CASE("the gear of a pack can be worn at the level that opens it") {
  Guest player;
  const auto get = [&](const std::string& term) { return Json::parse(player.world.command("get " + term)); };
  for (const Json& pack : get("packs").items())
    for (const std::string& entry : split(pack["award"].text()))
      if (entry.starts_with("e_") && pack["lv"] != 0) {
        CAPTURE(entry);
        CHECK(as<int>(get("base_equip[" + split(entry.substr(2), ':')[0] + "].putLv")) <= as<int>(pack["lv"]));
      }
}

TEST_CASE("a newcomer without anything gets the expected answer to each purchase") { askAsNewcomer("prices", prices); }
