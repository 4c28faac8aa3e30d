// What the old badges' rules ask of the game. Whatever lacks its record is not so.
#pragma once

namespace oldbadges::facts {

// --- the lord, his heroes and their things
bool heroCanBeCalled(), cardCanBeCalled(), firstCallWaits(), fightLevelIsReached(), materialSuffices();
bool lordCanLearn(), lordCanRise(), lordCanStrengthen(), lordCanRefine(), lordCanSetGem();
bool lineupCanStrengthen(), lineupCanWearBetter(), lineupHasAdvice();
bool mountCanRise(), mountHasHatched();
bool artifactCanUpgrade(), artifactCanActivate(), artifactCanTakeSoul(), soulIsHalfFull(), soulIsSaved(), wishWaits();

// --- maids
bool hasMaid(), maidCanRise(), superGiftIsFree(), highGiftIsFree(), maidIsUnknown(), maidCanTravel(), travelBroughtAward();

// --- things to collect and to do
bool mailWaits(), missionIsDone(), dailyMissionIsDone(), vipAwardWaits(), firstChargeWaits(), signWaits(), bankIsDue();
bool limitedActivityRuns(), mealWaits(), puzzleWaits(), rankListRuns(), rankPrizeWaits();
bool chestsAreLeft(), towerCanBeSwept(), towerBoxWaits(), ladderHasAttempts(), bossInvitationWaits();

// --- company
bool isInGuild(), guildBossCalls(), chatHasNews(), friendsHaveNews(), flowerAwardWaits();

}  // namespace oldbadges::facts
