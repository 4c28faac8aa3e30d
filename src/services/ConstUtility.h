// Names that code, scenes and content share.
#pragma once
#include <string_view>

// Fixed texts that are compared letter by letter with names in scenes, bundles and messages, so
// changing one here means changing the content too. Some constants share a value, such as LayerHit
// and LayerProjectile ("Hit") or BUNDLE_ICON and ASSETURL_ICON ("icon/"); changing one of a pair
// separates them. The message numbers aren't in order, as "m_36" stands after "m_45", so search
// the whole list before using a new one. "m_1" and "m_001" are different messages. Some paths end
// in a slash and others don't, which matters when a name is appended.
struct ConstUtility {
  // Pool names
  static constexpr std::string_view POOLINGAMEPOOL = "InGamePool", POOLENEMYPOOL = "SpawnEnemy", AI_POOL = "AI_Pool", UI_POOL = "UI_Pool";
  // Object tags
  static constexpr std::string_view TagUntagged = "Untagged", TagPlayer = "Player", TagFriend = "Friend", TagEnemy = "Enemy",
                                    TagBoss = "Boss", TagTrap = "Trap", TagOppSObject = "OppSObject", TagPlayerSObject = "PlayerSObject",
                                    ThirdPartSObject = "ThirdSObject", TagGround = "Ground", TagGameController = "GameController",
                                    TagCameraInitializeTr = "CameraInitializeTr", TagPlayerInitializeTr = "PlayerInitializeTr",
                                    TagBattleSceneCenter = "BattleSceneCenter", TagDialogueParent = "DialogueParent",
                                    TagEnvironment = "Environment", TagNPCParent = "NPCParent", TagPlayerParent = "PlayerParent",
                                    TagRemoteParent = "RemoteParent", TagHideObj = "HideObj", TagMiniAnchor = "MiniAnchor",
                                    TagArea = "TagArea", TagSceneRoot = "SceneRoot";
  // Physics and render layers
  static constexpr std::string_view LayerGround = "Ground", LayerWall = "Wall", LayerCharacterController = "CharacterController",
                                    LayerHurtCollider = "LayerHurtCollider", LayerBlockAreaCollider = "LayerBlockAreaCollider",
                                    LayerHitCollider = "LayerHitCollider", LayerBodyCollider = "LayerBodyCollider", LayerTopFX = "TopFX",
                                    LayerHit = "Hit", LayerProjectile = "Hit", LayerHurt = "Hurt", LayerTargetTrigger = "TargetTrigger",
                                    LayerStageObject = "StageObject", LayerTownStageObject = "TownStageObject",
                                    LayerGameEventTrigger = "GameEventTrigger", LayerTrapObject = "TrapObject",
                                    LayerObstacleObject = "ObstacleObject", LayerBossIgnore = "BossIgnore";
  // Battle bundle groups
  static constexpr std::string_view BUNDLEKEY_BATTLE1 = "Group_Battle1", BUNDLEKEY_BATTLE2 = "Group_Battle2";
  // Moves, markers on the minimap, and AIs
  static constexpr std::string_view MOVEROLL = "Roll", MOVEFORCE = "Force", CLONEENDSTR = "(Clone)", MINMAP_PLAYER = "player",
                                    MINMAP_FRIEND = "friend", AI_PLAYERAUTOHEAD = "Player", AI_FRIEND = "500", AI_ARENAAUTO = "900",
                                    AI_DefTower = "AIDefTower";
  // A number, while the AI names above are texts, even "500" and "900". It has to be turned into
  // text before it can be joined to one of them.
  static constexpr int AI_PLAYERAUTOMAX = 2;
  // Battle and application messages
  static constexpr std::string_view MESSAGESPAWNITEM = "m_0", MESSAGECHARACTERENDDIED = "m_1", MESSAGEALARM = "m_2", MESSAGEHITINFO = "m_3",
                                    MESSAGEBLOODCREATE = "m_4", MESSAGEINGAMEEVENT = "m_5", MESSAGETCINEMAUI = "m_6",
                                    MESSAGEGAMEEVENT = "m_7", MESSAGECHARACTERDIED = "m_8", MESSAGECHARACTERSTARTDIED = "m_9",
                                    MESSAGEAIEVENT = "m_10", MESSAGEEXTERMINATE = "m_11", MESSAGEONCHARACTERDESTROY = "m_12",
                                    MESSAGEPLAYSCENEBG = "m_13", MESSAGEEEVENTLIGHT = "m_15", MESSAGECHARACTERHIT = "m_16",
                                    MESSAGESHOWKILLERINFO = "m_17", MESSAGESHOWRESURRECTIONTIME = "m_18", MESSAGECOMBO = "m_19",
                                    MESSAGERESETCOMBO = "m_20", MESSAGEHITSCORE = "m_21", MESSAGEGAUGETIPTIP = "m_22",
                                    MESSAGESHOWMAINUI = "m_23", MESSAGEWARNINGIP = "m_24", MESSAGENEWENEMY = "m_25",
                                    MESSAGENETWORKSETTING = "m_26", MESSAGEDBINIT = "db_init", MESSAGESCENEOPENING = "m_27",
                                    MESSAGEPRELOADBATTLEASSET = "m_28", MESSAGEPRELOADAI = "m_29", MESSAGESSHOWTARTGAMEINFO = "m_30",
                                    MESSAGESTARTGAME = "m_31", MESSAGEGAMEUIBARK = "m_32", MESSAGEATTACROTATE = "m_33",
                                    MESSAGEFIGHTEND = "m_34", MESSAGESKILLSCALLEFFECT = "m_37", MESSAGEUPDATEUIONSKILLUSE = "m_38",
                                    MESSAGESFORMATION = "m_40", MESSAGEINGAMEACTION = "m_41", MESSAGECDCREATE = "m_42",
                                    MESSAGEMOJI = "m_43", MESSAGEONSPAWNOPEN = "m_44", MESSAGEONSPAWNEND = "m_45",
                                    MESSAGECAMERAOPTION = "m_36", MESSAGEAPPLICATIONRESET = "m_001", MESSAGELOADERSTARTED = "m_002",
                                    MESSAGESETTINGCHANGED = "m_003", MESSAGEBGSOUND = "m_004", MESSAGELAUNCHUPDATED = "m_005",
                                    MESSAGERELOADPATCHES = "m_006";
  // Camera, barks and dialogue
  static constexpr std::string_view OVERRIDEORBITRIGANCHOR = "overrideOrbitRigAnchor", BARKGROUP_BARK_INGAME_UI = "Bark_Ingame_UI",
                                    MILITARYRANKZHONGJIANG = "中将", MILITARYRANKFUJIANG = "副将",
                                    CONVERSATIONBASEDIALOGUE = "Base_Dialogue", CONVERSATIONJZ = "进军", CONVERSATIONSZJ = "杀中将",
                                    CONVERSATIONGXMJ = "感谢盟军", SKILLAOYIREADY = "AoYiReady", SKILLAOYI = "AoYi", MCGRAVITYWEIGHT = "GW",
                                    MCSPEED = "Speed";
  // Built-in resources
  static constexpr std::string_view RESOURCES_TIMER_GLOBAL = "Prefabs/TimerGlobal",
                                    RESOURCES_FUNCMODULE_TIPPANEL = "Prefabs/FuncModule/tipPanel", RESOURCES_LOADER = "Prefabs/Loader",
                                    RESOURCES_LOADER_UI = "Prefabs/LoaderUI", RESOURCES_TIPSIMPLE = "Prefabs/Tips/TipSimple",
                                    RESOURCES_TIPDIALOGTOP = "Prefabs/Tips/TipDialogTop", RESOURCES_TIPDIALOG = "Prefabs/Tips/TipDialog";
  // Bundle groups and bundles
  static constexpr std::string_view BUNDLEPATHNAMES = "bundlePathNames", BUNDLEKWY_SPRITE = "BundleKey_Sprite",
                                    BUNDLEKEY_BATTLEASSET = "BundleKey_BattleAsset", BUNDLEKEYUNUNLOAD = "BundleKeyUNUnload",
                                    BUNDLEKEYBATTLEPRELOAD = "BundleKeyBattlePreload", BUNDLEICONSKILL = "icon/skill",
                                    BUNDLEKWY_BEFORKEEP = "BundleKey_BeforKeep", BUNDLEJQNORMALFX = "battle/fx/jvqi/normal",
                                    BUNDLEJQFX = "battle/fx/jvqi/", BUNDLEINGAMEUI = "battle/ingameui_new",
                                    BUNDLEINGAMEUINET = "battle/ingameui_net", BUNDLESCENEAUDIOS = "battle/sounds/bg",
                                    BUNDLEBUFFOBJECT = "battle/scene/buffobject", BUNDLEBUFF = "battle/buff",
                                    BUNDLEUISTART = "battle/ui/start", BUNDLEUIEND = "battle/ui/end", BUNDLEUIWORD = "battle/ui/word",
                                    BUNDLEUITEAMBOSS = "battle/ui/teamboss", BUNDLESCENEOPENING = "battle/scenes/opening",
                                    BUNDLEICONBUFF = "icon/buff", BUNDLE_AUDIOS_BARKDIALOGUE = "dialogue/audios/bark",
                                    BUNDLE_AUDIOS_TUTORIALIALOGUE = "dialogue/audios/tutorial", BUNDLE_PRELOADNAME = "~",
                                    BUNDLE_ICON_HEAD = "icon/head", BUNDLE_ICON_PVPHEAD = "icon/pvphead", BUNDLE_ICON_ITEM = "icon/item",
                                    BUNDLE_ICON_MONEY = "icon/money", BUNDLE_ICON_HERO = "icon/hero",
                                    BUNDLE_ICON_HEROBATTLE = "icon/herobattle", BUNDLE_ICON_HEADAV = "icon/heroav",
                                    BUNDLE_ICON_HEROBIGHEAD = "icon/herobighead", BUNDLE_ICON_HANDBUY = "icon/handbuy",
                                    BUNDLE_ICON_HANDBUY_LANGUAGE = "icon/handbuylanguage", BUNDLE_ICON_SHOPITEM = "icon/shopitem",
                                    BUNDLE_ACTIVITYYY = "icon/activityyy", BUNDLE_UI_VIEWS = "ui/views",
                                    BUNDLE_REDMESSAGE = "ui/redmessage", BUNDLE_SPINE_DRESS = "spine/dress", BUNDLE_SCENE_REF = "town",
                                    BUNDLE_ICON = "icon/", BUNDLE_AUDIO_SCENE = "town/audio", BUNDLE_NOTICEACT_PIC = "icon/notice",
                                    BUNDLE_UI_HANDBUY = "ui/handbuy", BUNDLE_UI_PERSON = "ui/person", BUNDLE_UI_PERSONENEMY = "ui/person",
                                    BUNDLE_UI_SOLDIER_MODEL = "ui/soldiermodel", BUNDLE_UI_JIAYUAN_MODEL = "ui/jiayuan",
                                    BUNDLE_EFFECT_TITLE = "ui/effects/titles", ASSETURL_ICON = "icon/", BUNDLE_COPY_CHAPTER = "ui/copymap",
                                    ASSETURL_PERSONWALK = "town/personwalk", ASSETURL_TALKNPC = "ui/talknpc", ASSETURL_RIDING = "mounts/",
                                    AUDIO_HERO = "audio/role", AUDIO_TEACH = "audio/teach", AUDIO_WEAKTIP = "audio/weaktip",
                                    BATTLE_ROLE = "battle/roles", BATTLE_ROLEDATA = "battle/datas/players", BATTLE_ENEMY = "battle/enemys",
                                    BATTLE_NEWENEMYTIP = "battle/newenemytip", BATTLE_AI = "battle/ai", BATTLE_SCENE = "battle/scenes",
                                    BATTLE_DATA = "battle/chapters", BATTLE_SKILLDATA = "battle/skills",
                                    BATTLE_MINIMAPS = "sprites/minimaps", MOVIES = "skillmovies";
  // More bundles and bundle groups, then assets
  static constexpr std::string_view BATTLE_PROPS = "battle/props", BATTLE_HOUSTPET = "battle/mounts", ASSETRE_MOUNT = "mount",
                                    ASSETRE_DRESS = "dress", ASSETRE_MAINUI = "main_ui", ASSETRE_PLOT = "plot", ASSETRE_SPRITES = "sprites",
                                    ASSETRE_SERVER_QUEST0 = "server_0", ASSETRE_SERVER_QUESTDRESS = "server_dress",
                                    ASSETRE_SERVER_QUESTINIT = "server_initAsset", ASSETRE_SERVER_QUESTBATTLEASSET = "server_battleasset",
                                    ASSETRE_SERVER_QUESTMOUNT = "server_mount", ASSETRE_SERVER_QUESTUNUNLOAD = "server_ununload",
                                    ASSETRE_NET_BATTLEASSET = "net_battleasset", ASSET_SCENEOPENING = "Stage_Opening",
                                    ASSET_TIPAWARDBOX = "TipAwardBox", ASSET_OPENFUNCLOCK = "openfunclock",
                                    ASSET_GUILDSETTING = "GuildSetting", ASSET_TIPSUPEREQUIP = "TipSuperEquip", ASSET_ITEMCELL = "ItemCell",
                                    ASSET_TIPRIDEEGG = "TipRideEgg", ASSET_CHOOSEROLE = "ChooseRole", ASSET_MAIN = "Main",
                                    ASSET_TIPLANGUAGE = "TipLanguage", ASSETINGAMEUI = "InGameUI_New", ASSETINGAMEUINET = "InGameUI_Net",
                                    ASSETINGAMEUIARENA = "InGameUI_Arena", ASSETINGAMEUIARENASUPER = "InGameUI_ArenaSuper",
                                    ASSETINGAMEUITEAMRANK = "TeamRank", ASSETINGAMEUIMANOR = "InGameUI_Manor",
                                    ASSETINGAMEUIHUNTING = "InGameUI_Hunting", ASSETINGAMEUIESCORT = "InGameUI_Escort",
                                    ASSETINGAMEUI_TEAM = "InGameUI_Team", ASSETINGAMEUIGUILDENEMY = "InGameUI_GuildEnemy",
                                    ASSETINGAMEUICITYFIGHT = "InGameUI_CityFight", ASSETINGAMEUISANTA = "InGameUI_Santa",
                                    ASSETINGAMEUIPETS = "InGameUI_Pets", ASSETINGAMEUICOPYARENA = "InGameUI_CopyArena",
                                    ASSETINGAMEUIGOLDDOWN = "InGameUI_Gold", ASSETINGAMEUIENDLESS = "InGameUI_Endless",
                                    ASSETGAMESETTING = "GameSetting", ASSETGAMESETTINGCOMMON = "GameSetting_Common",
                                    ASSETGAMESETTINGTEAM = "GameSetting_Team", ASSETGAMESETTINGFREE = "GameSetting_Free",
                                    ASSETGAMESETTINGNETPVE = "GameSetting_NetPve", ASSETGAMESETTINGDAILYCOPY = "GameSetting_DailyCopy",
                                    ASSETGAMESETTINGBIOGRAPHY = "GameSetting_Biography";
  // Music, kinds of moves and units, game speeds
  static constexpr std::string_view MainBtnBackMSG = "MainBtnBack", BGSTYPEBATTLE = "BGSType_Battle", BGSTYPETOWN = "BGSType_Town",
                                    MoveAttackStartsWith = "Attack", MoveSkillStartsWith = "Skill", MOVEWSKILLSTARTSWITH = "W_Skill",
                                    MOVEWEAPONSKILL = "W_Skill", MoveRollStartsWith = "Roll", MoveWeaponSkillStartsWith = "Weapon",
                                    DefensiveTowers = "DefensiveTower", Idol = "Idol", Enemy = "Enemy", Role = "Role",
                                    SiegeCar = "SiegeCar", Soldier = "Soldier", Building = "Building", SKILL1 = "Skill1", SKILL2 = "Skill2",
                                    SKILL3 = "Skill3", SKILL4 = "Skill4", SKILL5 = "Skill5", SKILL6 = "Skill6", SKILL7 = "Skill7",
                                    SKILL8 = "Skill8", SKILL9 = "Skill9", SKILL10 = "Skill10", SKILL20 = "Skill20", SKILL30 = "Skill30",
                                    AO_YI = "Aoyi", RUSH = "Rush";
  // The digit in the name is a step and not the factor: step 2 is 1.5 and step 3 is 2.5. A float
  // holds these three values exactly, so comparing a stored speed with them by == works; a value
  // such as 1.1 would differ between float and double.
  static constexpr float GAMESPEED_1 = 1.0f, GAMESPEED_2 = 1.5f, GAMESPEED_3 = 2.5f;
  // Networked battle
  static constexpr std::string_view NET_DIEDHELPERCONTROLLER = "battle/pve_diedhelpercontroller|PVE_DiedHelperController",
                                    NET_NETCHARACTER_AUTOSETCHARACTERINFO = "p1", TEAMBOSSCHANGEHEROTIME = "TeamBossChangeTime",
                                    NETROOMWAYTYPE_PVE = "PvE", NETROOMWAYTYPE_PVP = "PvP", NETROOMWAYTYPE_1V1 = "1v1",
                                    NETROOMWAYTYPE_1V1_3P = "1v1_3P", NETROOMWAYTYPE_3V3 = "3v3", NETROOMWAYTYPE_5V5 = "5v5",
                                    NETROOMWAYTYPE_GUILDFIGHT = "GuildFight", NETPLAYERICON = "np8", NETPLAYERLV = "np9",
                                    NETPLAYERPOWER = "np10", NETPLAYERPID = "np11", NETPLAYERGROW = "np12", NETPLAYERUPGRADE = "np13",
                                    NETPLAYERGUILDID = "np14", NETPLAYERGUILDINFO = "np15", NETPLAYERREADYTOBEGINTEAMBOSS = "np16",
                                    NETPLAYERISINITREADY = "np17", NETPLAYERPOSITION = "np19", NETPLAYERCURRENTPLAYERVIEWID = "np21",
                                    NETPLAYERISPLAYERENDMOVE = "np24", NETPLAYERORDER = "np25", NETPLAYER_WAITSERVERINITPLAYER = "np29",
                                    NETPLAYERFREERELIVETIMES = "np31", NETPLAYERNOFREERELIVETIMES = "np32", C0 = "C0", C1 = "C1", C2 = "C2",
                                    C3 = "C3", NetRPC_SynchronizationProperties = "NetRPC_SynchronizationProperties",
                                    NetRPC_OnEventCall = "NetRPC_OnEventCall", SCENEPVP = "Stage_PVP", SCENEPVPGUILD = "Scene_Fight_pk",
                                    REWARDCHAPTER = "Chapter_Reward";
  // Formula ids
  static constexpr int FORMULABATTLECRIT = 12, FORMULABATTLEDAMAGE1 = 13, FORMULABATTLEDAMAGE2 = 14, FORMULABATTLEHIT = 15;
};
