#include "framework/DataPort.h"

#include <string>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

// In the order in which they are made: some look for others that come before them.
constexpr std::string_view madeAtStart =
    "UserPort PetPort EquipPort Port_EquipMaster Port_PlanBetting ItemPort DressPort RidePort Port_RidePet Port_copy Port_copyActivity "
    "Port_copyActivity_dig Port_copySwordsman Port_copyCampaign Port_mission Port_missionDrama Port_missionDaily Port_sign Port_SignWeek AchievePort "
    "Port_Dig Port_MissionTypeInfo NotePort GiftPort MailBLL OptionBLL VipPort FuncPort GoldPointingPort CompositeBLL NoticePort TipPort RaidsPort "
    "Port_chat SocialBLL Port_Exchange GetWayPortV2 ChargeCardPort FarmPort StarBoxPort Port_Maid Port_Tower Port_TowerBuild Port_Formation Base_init "
    "CopyActivNumProt Port_Chest Port_Guild Manito_port NoticeAct_port Port_Activity Port_ActivitySnatch Port_ActivitySnatchLog Port_ActivityTreasure "
    "Port_ActivityTreasureLog PuzzlePort Port_RewardOrder Port_GuildFight Port_ActivityYY Port_SciencePerson GM_DataPort Port_GuessGame FightProperty "
    "Port_actionGet Port_LimitGift LadderCompetitionPort HeroContentsPort RankingCompetitionPort Port_Ladder PortBiography Port_Title Port_TitleRecevie "
    "Port_Maze Port_Loader Port_RedMessage Port_RedMessageV2 Port_gem Port_guideStrengthen Port_Artifact Port_Charge Port_Gear Port_GameConfig Port_Seven "
    "Port_newRank Port_Fetter Port_Number2String Port_WorldBoss Port_violation Port_experience Port_towerEquip Port_phalanx Port_GoldSnatch Port_Hunt "
    "Port_CityFight Port_Manor Port_TipModule Port_HandBuy Port_DailyGift HeroBookPort Port_loadScene DailyCopyPort PortSkillBuff Port_dart "
    "TargetRewardPort ManorScienceHousePort Port_AD HeroCostsPort";

// At re-entry, in this order; "-" ends the old one first. PortFirstChargeAward and RankingCompetitionPort stay, Base_init is cleared.
constexpr std::string_view madeAnew =
    "CopyActivNumProt UserPort PetPort -EquipPort -ItemPort -Port_AD -DressPort -RidePort Port_RidePet Port_copy Port_mission Port_missionDrama "
    "Port_missionDaily Port_sign Port_SignWeek AchievePort Port_Dig NotePort Port_MissionTypeInfo GiftPort MailBLL OptionBLL VipPort FuncPort "
    "GoldPointingPort CompositeBLL NoticePort TipPort Port_Ladder Port_Title Port_TitleRecevie RaidsPort Port_chat SocialBLL Port_Exchange GetWayPortV2 "
    "ChargeCardPort Port_Gear FarmPort StarBoxPort Port_Loader -Port_EquipMaster Port_Chest -Port_Guild Manito_port NoticeAct_port Port_Maid -Port_Tower "
    "Port_TowerBuild Port_Formation Port_copyActivity Port_copySwordsman Port_copyCampaign Port_Activity Port_ActivitySnatch Port_ActivitySnatchLog "
    "Port_ActivityTreasure Port_ActivityTreasureLog PuzzlePort Port_RewardOrder Port_PlanBetting Port_GuildFight -Port_LimitGift -Port_experience "
    "LadderCompetitionPort HeroContentsPort Port_phalanx Port_ActivityYY Port_Artifact Port_Charge Port_Seven Port_Fetter Port_WorldBoss Port_violation "
    "GM_DataPort -Port_gem -Port_copyActivity_dig -Port_GuessGame -Port_SciencePerson -FightProperty Port_guideStrengthen -Port_actionGet -Port_GameConfig "
    "-Port_newRank Port_RedMessage Port_RedMessageV2 -Port_Number2String -Port_towerEquip -Port_GoldSnatch -Port_Hunt -Port_CityFight -Port_Manor "
    "-Port_TipModule -Port_HandBuy -Port_DailyGift HeroBookPort Port_loadScene DailyCopyPort PortBiography Port_Maze -PortSkillBuff Port_dart "
    "TargetRewardPort ManorScienceHousePort HeroCostsPort";

// These stay for the whole run; those that can are emptied, before all others.
constexpr std::string_view lasting =
    "Port_Endless Port_Share Port_Fight_Vip Port_TowerWar Port_LadderSuper Port_DigAStar Port_HangupCopy Port_ActivitySecondCharge PushMessage OpenFunc Port_SocketKey";

static Port* presentPort(std::string_view name) {
  const Type* type = Type::find(name);
  return type && type->port ? static_cast<Port*>(type->port) : nullptr;
}

static void endPort(std::string_view name) {
  if (Port* port = presentPort(name)) guarded("port", [&] { port->Destroy(); });
}

Ref<Port> DataPort::New(std::string_view name) {
  const Type* type = Type::find(name);
  if (!type || !type->make) return nullptr;
  if (Object* before = std::exchange(type->port, nullptr)) loop.end(static_cast<Owned*>(before));
  Ref<Port> made;
  guarded("port", [&] { made = dynamic_cast<Port*>(type->make()); });
  if (!made) {
    logError(std::string(name) + " is no port, or can't be made");
    return nullptr;
  }
  type->port = made.get();
  return made;
}

void DataPort::CreatPort_DataPort() {
  for (const std::string_view names : {madeAtStart, lasting})
    for (const std::string& name : split(names, ' '))
      if (!presentPort(name)) New(name);
}

void DataPort::End() {
  for (const std::string_view names : {madeAtStart, lasting})
    for (const std::string& name : split(names, ' '))
      if (const Type* type = Type::find(name))
        if (Object* port = std::exchange(type->port, nullptr)) loop.end(static_cast<Owned*>(port));
}

static const AtReentry* atReentry = nullptr;
AtReentry::AtReentry(void (*run)(), When when) : run(run), when(when), next(std::exchange(atReentry, this)) {}

static void runAtReentry(AtReentry::When when) {
  for (const AtReentry* entry = atReentry; entry; entry = entry->next)
    if (entry->when == when) guarded("re-entry", entry->run);
}

void DataPort::Reset() {
  for (const std::string& name : split(lasting, ' '))
    if (auto* port = dynamic_cast<ClassDataBind*>(presentPort(name))) guarded("port", [&] { port->Reset(); });
  runAtReentry(AtReentry::before);
  isFirstLogin = false;
  isFirstLoginImpulse = true;
  for (const char* name : {"Port_RedMessage", "Port_RedMessageV2"}) endPort(name);  // they listen to the player's record, which goes next
  if (auto* rows = dynamic_cast<ClassDataBind*>(presentPort("Base_init"))) rows->reactiveData({});
  for (const std::string& entry : split(madeAnew, ' ')) {
    const bool first = entry[0] == '-';
    const std::string_view name = std::string_view(entry).substr(first);
    if (first) endPort(name);
    New(name);
  }
  runAtReentry(AtReentry::after);
}
