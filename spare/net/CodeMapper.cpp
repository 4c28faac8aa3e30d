/*
 * Shortens JSON by exchanging frequent fragments for codes between two carets, and turns them
 * back. The word lists and codesInOrder run in parallel: mapStringCode pairs the n-th fragment
 * with the n-th code, once, and both directions use that one table. A word that is put in, taken
 * out or moved therefore shifts the codes of all that follow, and both ends of a connection must
 * agree on them. DebugDic stands apart and logs a message.
 */
#include "spare/net/CodeMapper.h"

#include "engine/core/log.h"

// The order is the protocol's: a word's place gives its code.
static constexpr std::string_view abbreviatedResources = "gold spar action see power honor expU exp numCha consume energy";
// The pieces are joined into one string, so the space at the end of each line matters: without it
// two words would merge into one, and every later word would get its neighbour's code.
static constexpr std::string_view abbreviatedKeys =
    "id iid lv num vip star uid group status type award embed ext isEquip info time isShow sort friend min max isHot price costtype "
    "serverTime data notabletime reds activity box mail signin mission firstcharge userMailTime name point gold honor canUseTime equips "
    "gType1 isGet delTime starlv career avatar exp starrate powerstatus sex quality isFollow slv inForm trainDT trainET card anum pid "
    "isUse ranking fight spar dif awards list resetTime reason dayGold dayHonor seasonGold seasonHonor items config rtime boughtVIP "
    "refreshSpar addCards key value mid now scene platform action result timeAction copystar stars todayNum prized urlLogo raids "
    "prizedtime players addAction sys isComplete time_s time_e fighttoken needNum pets subAction ladderNum cd_time consume addNum "
    "countTime playersId seasonInfo season beginDate endDate seasonAward hitNum hitType rounds gg_data isFeed endTime gg_missions ok "
    "slPrtET step isRide evolve timeLv blessingNum u_iid u_num u_spar userBox luckyNum limitScore pet formation rides superEquip "
    "userInfo award_group SeasonUpdate isSeasonGift award_point DayUpdate max_num playersInfo isTime allAward fightRuslut costtime red "
    "power eIndex addGold str eid promoteFlag fightResult totalPoint playerInfo rank pkNum aid numGet buyNum property pTime prizeTime "
    "day_mid action_buy active active_mid me subGold user_equip idsArr addExp err item newUser user stage isNpc cspar timeLogin "
    "timeCreate timeCha loginTimes dayLogin trainSeat lastPayTime payTime payTimes belssTimes waterTimes arrestTimes saveTimes master "
    "endlessnum towers towersP towersReset towersRTime monthcard monthcardEndT cardPrizeT signins signTime charges boxes mealTime "
    "giftNum isBlack newMail actionMax missions isSee isGetNew isGetDate isGetYearDate sound skinSkill expBless scenes resetEliteT "
    "reactTimes slPrtDT isElRset arrest_buy giftLv gaTime guildDT guildET graded_gflag challenge isHead isGetMidAutumnAction "
    "NationalBuyNum charmW charmM switchs chestLv isShowFashion chestExp chestUpgradeEndTime inviteGetPrizeN shareGetPrizeN "
    "inviteSucNum getInvitePrize getJoinGroupPrize compsIid compsNum user_day_mission userList starTime weekPet weekItems openTimeShop "
    "timeShopName base_day_mission userPK maxAddNum isFail baseAward lvUp lvDown gg_addActive gg_s_missions rates costs costItems "
    "userData maxNum holenum addPower addHonor highLv moreWin ranGold sameSex magic addFormExp ids ride oppositeSex hunter btn mission2 "
    "user_worldbossC myRank user_worldboss opened hurt resettime startTime freenum payspar openTimes period avatar2 urlLogo2 stage2 "
    "dayLogin2 channel version download openid sessionkey dsessionkey month prizes monthNow dayNow openname channelid channelname sids "
    "zonegroup servers serverURL accounts kestruneSessionKey todayNum1 todayNum2 todayNum3 refreshTime1 refreshTime2 refreshTime3 sid "
    "sname savatar scareer title content time1 time2 time3 time4 rtimes1 rtimes2 rtimes3 rtimes4 maxTimes1 maxTimes2 maxTimes3 "
    "maxTimes4 ";
// Each of these has a dot, by which mapStringCode tells a request from a key.
static constexpr std::string_view abbreviatedRequests =
    "Main.login Fight.fightStart Main.updateTimeAction Fight.fightEnd Me.setStep Me.myExtra Game.gameConfig Me.update_fight "
    "WeaponLib.loadEquip_pet_ok EquipShop.strongPet Main.register Box.getData Box.sparBox Me.setFormation TrainHall.beginTrain "
    "Activity.getTypes Activity.getData Activity.getPrize Me.myRides Box.goldBox Fight.getStars Mission.getAward MissionDaily.get_data "
    "MissionDaily.getMissionAward Signin.getData Signin.getPrize Friend.myFriends Ride.ride Ride.addEvolve Ride.lvUp Ride.timeOff "
    "Ride.evolve Fight.getScenePrizes Mail.myMails Mail.getPrize Star2.strength Star2.activate TimeShop.getData EquipShop.composeConfig "
    "MissionDaily.get_award Fight.raid Ranking.getData Friend.fightInfo Friend.fightStart Friend.fightEnd Star2.upStar "
    "WeaponLib.loadEquip_pet EquipShop.composeEquip Star2.upQuality Me.add_action WeaponLib.unloadEquip_pet Item.open "
    "Ladder.getLadderInfo EquipShop.composeSpar Ladder.fightEnd EquipShop.handlerSpar Fight.refresh Mine.getConfig Mine.fightStart "
    "Mine.fightEnd TimeShop.buy TimeShop.refresh Ladder.speedup Ladder.getLadderRanking Charge.getData Box.goldBox2 Friend.random "
    "Star2.addExp Consume.getData Pk.getDayMission Pk.fightEnd Power.add Me.myElites Gift.myGifts Cdkey.getPrize Friend.request "
    "Mail.delete Consume.getVipDayAward Friend.reject DigGold.getConfig DigGold.dig Me.setAvatar EquipShop.strong Friend.accept "
    "Friend.sendGift Bag.sellEquip Friend.get_fm Gift.getPrize Friend.delete_friends Tower.fightStart Tower.fightEnd "
    "TrainHall.trainAddSpeed TrainHall.openSeat EquipShop.upStar Defend.getConfig Defend.fightStart Defend.fightEnd Tower.reset "
    "Ladder.getDayOrSeasonAward Tower.Raid Endless.fightStart Endless.fightEnd Box.sparBox2 Pk.speedup Pk.getMissionAward "
    "Worship.setUserData Pk.selectPlayer Me.setName Ladder.add_pkNum Me.setAvatar2 Pk.add_pkNum Chance.fightEnd Chance.resetElite "
    "Chance.mopupElite SuperEquip.setUseSE SuperEquip.upItem SuperEquip.downUseSE Box.vipBox Box.luckyBox Me.addExp Adventure.getConfig "
    "Adventure.restart Adventure.fightStart Adventure.fightEnd WorldBoss.getRank WorldBoss.getData WorldBoss.addNum "
    "WorldBoss.fightStart WorldBoss.fightEnd Fight.fightEnd2 ";
// Keys and requests are mixed here. They stand at the end so that the earlier words keep their
// codes.
static constexpr std::string_view abbreviatedLater =
    "func servertime debug Identity RandomURL CheckCode sData zoneid platid deviceid SystemHardware SystemSoftware resolution network "
    "TelecomOper Note.getNotables fid cid Note.getNotes tsig";

using Codes = std::vector<std::string>;

// Each of the letters with the first digit, then with the next one; without digits each alone.
static void addCodes(Codes& codes, std::string_view letters, std::string_view digits = "") {
  // Without digits there is still one round, in which substr gives an empty string and the letters
  // stand alone. "ab" with "12" gives a1, b1, a2, b2.
  for (size_t round = 0; round < std::max<size_t>(1, digits.size()); ++round)
    for (const char letter : letters) codes.push_back(letter + std::string(digits.substr(round, 1)));
}

// The codes must differ from each other, since decoding takes the first one that fits. The groups
// keep apart by letter case, by digit, or by whether the digit comes first, as in 0A.
static Codes codesInOrder() {
  constexpr std::string_view small = "abcdefghijklmnopqrstuvwxyz", capital = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  Codes codes;
  // V0 to Z0 go to gold, spar, action, see and power. The next line's 0A to 0F serve the other six
  // resources, and 0G the fragment for items.
  addCodes(codes, "VWXYZ", "0");  // resources
  addCodes(codes, "0", "ABCDEFG");
  // The keys begin here: id is 0, iid is 1, type is 9, and award goes on with a.
  addCodes(codes, "0123456789");  // keys
  addCodes(codes, small);
  addCodes(codes, capital);
  addCodes(codes, small, "12345678");
  // Stops at y9; z9 isn't used.
  addCodes(codes, small.substr(0, 25), "9");
  addCodes(codes, capital, "12");
  addCodes(codes, "A", "3");
  // 26 letters with five digits give 130 codes, as many as there are requests.
  addCodes(codes, capital, "56789");             // requests
  // J is left out, so K0 follows I0. V0 to Z0 are taken by the resources.
  addCodes(codes, "ABCDEFGHIKLMNOPQRSTU", "0");  // what came later
  return codes;
}

const CodeMapper::Abbreviations& CodeMapper::mapStringCode() {
  static const Abbreviations all = [] {
    Abbreviations made;
    const Codes codes = codesInOrder();
    // The number of pairs made so far is the place of the new one. at() throws if there are more
    // fragments than codes.
    const auto add = [&](std::string fragment) { made.emplace_back(std::move(fragment), "^" + codes.at(made.size()) + "^"); };
    // These long fragments must come before the keys. They contain "gType":, "iid": and "num":
    // themselves, and if those were replaced first, the long ones would never be found.
    for (const std::string& resource : split(abbreviatedResources, ' ')) add(R"("gType":"sys","iid":")" + resource + R"(","num":)");
    add(R"("gType":"item","iid":)");
    for (const std::string_view words : {abbreviatedKeys, abbreviatedRequests, abbreviatedLater})
      for (const std::string& word : split(words, ' ')) {
        const bool isRequest = word.find('.') != std::string::npos;
        // The opening quote keeps id from matching inside iid. A key takes its colon along, while
        // a request is a value and ends at its quote, which also tells Fight.fightEnd from
        // Fight.fightEnd2.
        add('"' + word + (isRequest ? "\"" : "\":"));
      }
    return made;
  }();
  return all;
}

// Goes through the table in order, each time over the whole text: "lv":3 becomes ^2^3, and
// "gType":"sys","iid":"gold","num":5 becomes ^V0^5. The long fragments need JSON without spaces
// and with these keys in this order; otherwise the keys are shortened singly. Codes hold no
// quotes, so later fragments can't match inside them.
std::string CodeMapper::EnMacthStringMap(std::string text) {
  for (const auto& [fragment, code] : mapStringCode()) text = replaced(std::move(text), fragment, code);
  return text;
}

// From left to right, so that a digit between two codes, ^a^1^b^, isn't taken for a third.
std::string CodeMapper::MacthStringMap(std::string text) {
  // After a replacement the search goes on inside the inserted fragment; fragments hold no caret,
  // so the next hit lies behind it. In ^2^1^3^ the first code becomes "lv":, the 1 is passed over,
  // and ^3^ becomes "num":. A caret that begins no code stays as it is.
  for (size_t begin = text.find('^'); begin != std::string::npos; begin = text.find('^', begin + 1))
    for (const auto& [fragment, code] : mapStringCode())
      if (text.compare(begin, code.size(), code) == 0) {
        text.replace(begin, code.size(), fragment);
        // The text has changed at this place, so the remaining codes mustn't be tried on it.
        break;
      }
  return text;
}

// Logs each member and then goes down into it, so a nested object appears first as a whole and
// then piece by piece.
void CodeMapper::DebugDic(const Json& message) {
  const auto tell = [](const std::string& key, const Json& value) {
    logInfo(key + "    " + (value.plain() ? value.text() : value.dump()));
  };
  for (const auto& [key, value] : message.members()) {
    tell(key, value);
    DebugDic(value);
    // Objects in a list are opened up; other items are logged under the key of their list.
    for (const Json& item : value.items()) item.isObject() ? DebugDic(item) : tell(key, item);
  }
}
