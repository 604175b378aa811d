#include "lua/closed_members.h"

#include <span>
#include <unordered_set>

#include "defs/command_type_def.h"
#include "defs/def_base.h"
#include "defs/job_def.h"
#include "defs/thing_def.h"
#include "engine/scene/component.h"
#include "game/i_manager_module.h"
#include "things/thing.h"

namespace Tolvaran {

namespace {

// A class that outlives the running game, or decides what becomes of it. Scripts may read everything in it, but write
// only the members in `written`, and call only the operations in `called`. Its lists are given to them as copies. The
// same holds for a class derived from it that has no line of its own.
struct Keeper {
  std::string_view className;
  std::vector<std::string_view> written = {}, called = {};
};
constexpr std::string_view All = "*";

const Keeper Keepers[] = {
    // The running game, and where it is saved
    {"GameMain",
     {"NoEvent", "NoFog", "NoNeed", "QuickBuild", "ShowAllBuff", "ShowDebug", "ShowDebugKey"},
     {"GetFPS", "HashText"}},
    {"GameWatch",
     {"Seed", "CoroutineTip", "TipTitle", "MiniTips"},
     {"Back2Menu",       "BuryingPoint",        "CallGCManually", "ChangeMusicVolume", "ChangeVoiceVolume",
      "GetAutoSaveTime", "GetBGMPlayTime",      "GetVersionV",    "IsFinaleReady",     "IsLoadingBGM",
      "IsPlayingBGM",    "LoadMiniTip",         "PlayBGM",        "PlayBossVoice",     "PlayFinale",
      "PlaySound",       "PlayUIAudio",         "PlayUnder",      "PlayUnder2",        "PlayVoice",
      "QuitApplication", "SetAudioMute",        "SetBGMPlayTime", "SetVoiceVolume",    "StartMonoCoroutine",
      "StopBGM",         "PlayOrPauseBossVoice"}},
    {"GridMgr", {}, {All}},  // the size of the map
    {"MainManager", {}, {"Pause", "Play", "ChangeSpeed", "NeedSave", "FastSave"}},
    {"NpcBiographyMgr", {}, {"AddNpcBiography", "AddTeachNpc", "DoLoad"}},
    {"ReplayData"},  // input in the player's name
    {"Root",         // all that the player sees, also in the main menu
     {"focus", "keepsTips"},
     {"addChild",     "addChildAt",     "fromGlobal",    "fromScreen",  "getChild",
      "getChildAt",   "getChildByPath", "getChildIndex", "hidePopup",   "hideTooltips",
      "hideWindow",   "instance",       "listens",       "on",          "onClick",
      "onRightClick", "onTouchBegin",   "onTouchEnd",    "onTouchMove", "popupPosition",
      "removeChild",  "setChildIndex",  "showPopup",     "showTooltip", "showTooltipWindow",
      "showWindow",   "toGlobal",       "toObject",      "togglePopup"}},
    {"ReplayMgr", {}, {"StartRecord"}},
    {"UI_WorldLayer", {}, {"get_Instance", "DoUpdateKey"}},  // clicks on the map and Escape come through it
    {"CloudSlotHead"},  // by which the game tells whether the save here or the one in the cloud goes on
    {"SaveFileData", {}, {All}},
    {"SaveHead", {}, {All}},
    {"SaveMapHelper", {}, {"BuildSaveMap", "ReadSlot"}},
    {"SaveMgr",
     {},
     {"BuildSaveFile", "GetLoadFileInfo", "GetLoadFileSaveDir", "GetSaveCacheDir", "GetSaveHead", "fileOf", "mainSave",
      "slotFolder"}},
    {"SaveSlotData", {}, {All}},
    {"WorldDebugValue",
     {"NoPlant", "NoMine", "WitherV", "NoTeacher", "QuickEnter", "ReplaceSpeed3", "AttachInit", "TestUpdate"},
     {All}},

    // What the player has set, reached and made
    {"BackStoriesMgr"},
    {"BlueprintEditor"},
    {"CustomItemEditor"},
    {"CustomLingZhiMgr"},
    {"ReincarnationMgr"},
    {"TFMgr", {}, {All}},  // his language
    {"LanguageDef"},
    {"LabelData"},
    {"AchievementData"},
    {"ImmortalAchievementC", {}, {"CheckCondition", "CheckStateV", "GetStateV"}},  // how far he has come with them
    {"ImmortalAchievementDef"},
    {"ImmortalAchieventCondition", {}, {"GetACType"}},
    {"AchievementMgr", {}, {"GetAchievementData", "GetCount", "GetFromMode", "IsUnLockAchievement"}},
    {"BlueprintBuildData"},
    {"BlueprintData", {}, {All}},
    {"BlueprintMgr", {}, {All}},
    {"CustomItemMgr", {}, {"CheakExist", "GetCustData", "GetCustModifier", "GetDanFormulaCopy", "GetModifierCopy"}},
    {"GlobleDataMgr",
     {},
     {"CheckMiniHelp", "DeleteKey", "GetAutoSaveIndexNoAdd", "GetFloat", "GetFuValue", "GetInt", "GetPlatformLanguage",
      "GetString", "GetUserKey", "GetUserName", "SetFloat", "SetInt", "SetString"}},
    {"CosmeticsData"},  // they outlive the game
    {"CosmeticsDef", {}, {All}},
    {"IllHandMapData"},  // what he has caught
    {"InputKeyData", {}, {All}},
    {"InputMgr",
     {"BlackNames", "DisUsed", "LockInput", "NoBlackName", "OnlyMove", "SpecialPermission"},
     {"AddNewInputKeyData", "CheckSame", "GetInputKey", "GetInputKeyData", "GetInputKeyDown", "GetInputKeyUp",
      "KeyToCaption", "LoadInputKeys", "RemoveInputKeyData"}},
    {"MyPlayerPrefs",
     {},
     {"DeleteKey", "GetFloat", "GetInt", "GetSaveFolder", "GetString", "HasKey", "Save", "SetFloat", "SetInt",
      "SetString"}},
    {"PlayerCosmeticsMgr",
     {},
     {"CheckConfig", "ForeachCos", "GetAllOriginDefByType", "GetConsmeticsData", "GetInUsingCosmetics",
      "GetOriginCosmeticsDef", "GetUnLockConsmeticsCount", "GetUnLockCosmetics", "IsOriginBuildingUnLockByCostume",
      "LoadInUsingCosmetics"}},
    {"PlayerDataMgr", {}, {"GetItemCopy"}},
    {"RPGMapPack"},  // the map that he draws, on its way back from a trial
    {"RPGDebug"},    // which begins the trial
    {"PlayerSyncObject", {}, {"GetFloat", "GetInt", "GetString"}},

    // Accounts, services and mods
    {"CommentMgr",
     {},
     {"ConstructCommentUI",
      "DeconstructCommentUI",
      "GenCommentUIDef",
      "GetCommentData",
      "GetCommentNameInJiangHuStoryInfo",
      "GetCommentNameInNpcInfo",
      "GetCommentNameInOutspreadInfo",
      "GetCommentNameInSchoolInfo",
      "GetCommentNameInZhenInfo",
      "GetCommentUIDefFromArea",
      "GetCommentUIDefFromNpc",
      "GetCommentUIDefInGongInfo",
      "GetCommentUIDefInThingInfo",
      "GetCommentUIDefInZhenSuitInfo",
      "GetCommentUploadNpcDay",
      "GetCommentUploadSchoolName",
      "GetCommentUploadWorldSaveID",
      "GetDLCString",
      "GetNpcNetKey",
      "LaunchCommentNetworkForGet",
      "LaunchCommentNetworkForGetNpcFightData",
      "LaunchCommentNetworkForGetNpcFightDataRandom",
      "LaunchCommentNetworkForGetNpcFightLog",
      "ShowCommentUI",
      "UpdateCommentTips",
      "WaitRequest"}},
    {"CommentNetworkDataForGet"},
    {"CommentUIDef"},  // what the window of comments says
    {"DwyDataMgrBase"},
    {"DwyDataMgrCenter"},
    {"DwyEventMgr", {}, {"EventTrigger", "RegisterEvent", "RemoveEvent"}},
    {"DwyNoticeMgr"},
    {"GEnv",
     {"AmbientLight", "LightScale", "LightScale_Build", "LightScale_Item", "LightScale_Npc", "LightScale_Plant",
      "LodCountPerUpdate", "NoItemLightRay", "NoLightObj", "WhiteSkyLight"}},
    {"IWebRequest", {}, {"GetLastResponseV"}},
    {"ModData", {}, {"needs"}},
    {"ModUpload"},
    {"ModsMgr",
     {},
     {"CheckMods", "DoXmlDefsLanguage", "FindMod", "GetAllExistPath", "GetFileExist", "GetFilePathExiset",
      "GetModDataFromPath", "GetModForID", "GetPath", "LoadTable", "LoadTableLanguage", "LoadTableLanguageOveride",
      "LoadTxts", "NameNow", "OpenTable", "OpenTableLanguageOveride", "OpenTextLanguageOveride"}},
    {"NetMgr", {}, {"CheckNetErrWnd", "GetLocalDateStrByUtcTicks", "GetUtcDateStrByUtcTicks", "getTimeStamp"}},
    {"UserMgr", {}, {All}},
    {"WeGameDataDeal"}};

// Single ones of other classes
constexpr std::pair<std::string_view, std::string_view> Closed[] = {
    {"Tolvaran.FightMapMgr", "MainMap"},  // the sect's game while people are away
    {"Tolvaran.MainMapData", "SaveDataFrom"},
    {"Tolvaran.MainMapData", "Mode"},  // in which it goes on, and is saved
    {"Tolvaran.MainMapData", "GameSpeed"},
    {"Tolvaran.SL_RPG", "Mode"},
    {"Tolvaran.SL_RPG", "GameSpeed"},
    {"Tolvaran.RPGMapMgr", "RPGNow"},
    {"Tolvaran.RPGMapMgr", "MapDirPath"},  // where the player's editors write
    {"Tolvaran.RPGMapMgr", "EditFolder"},
    {"Tolvaran.RPGMapMgr", "MapName"},
    {"Tolvaran.RPGMapMgr", "EditorRPGMap"},  // what he draws there is his alone
    {"Tolvaran.RPGMapMgr", "DebugEnterWorld"},
    {"Tolvaran.RPGMapMgr", "DebugBackEdit"},
    {"Tolvaran.SL_RPG", "LastSaveWorld"},
    {"Tolvaran.Stage", "Set"},  // the program's screen, set up once
    {"Tolvaran.Stage", "SetUp"},
    {"Tolvaran.Stage", "SetDesignSize"},
    {"Tolvaran.Stage", "CloseWindows"},  // the menu and questions to the player, too
    {"Tolvaran.GameUlt", "DisposeAllWindows"},
    {"Tolvaran.AdventureScreen", "Set"},
    {"Tolvaran.UILogicMgr", "SetTopGraph"},  // how finely the program draws
    {"Tolvaran.UILogicMgr", "Windows"},      // without these, no Escape leads to the menu
    {"Tolvaran.UILogicMgr", "RemoveWindow"},
    {"Tolvaran.UILogicMgr", "BasicMode"},
    {"Tolvaran.UILogicMgr", "m_Global"},
    {"Tolvaran.UILogicMgr", "m_mapModes"},
    {"Tolvaran.UILineAndWordWrapper", "SetWrapMode"},
    {"Tolvaran.UILineAndWordWrapper", "Term"},
    {"Tolvaran.LuaMgr", "Load"},  // what all mods have kept
    {"Tolvaran.LuaMgr", "ModSyncLoad"},
    {"Tolvaran.AllIllustratedHandMgr", "m_IllDatas"},  // still being filled while scripts are read
    {"Tolvaran.Map", "Size"},
    {"Tolvaran.Zhen", "shape"},     // a formation without its nodes can be neither saved nor loaded
    {"Tolvaran.Misc", "AddCount"},  // to the player's achievements
    {"Tolvaran.WorldLuaHelper", "AddAchievementCount"},
    {"Tolvaran.WorldLuaHelper", "UnLockAchievement"},
    {"Tolvaran.DifficultyMgr", "MarkUnlock"},
    {"Tolvaran.DifficultyMgr", "ac"},
    {"Tolvaran.DifficultyMgr", "Constraints"},  // the rules that he has chosen, by which they are earned
    {"Tolvaran.DifficultyMgr", "ImmortalPoint"},
    {"Tolvaran.DifficultyMgr", "ParseDriverImmortalConstraints"},
    {"Tolvaran.Misc", "CheckAchievement"},
    {"Tolvaran.Misc", "UnLockAchievement"},
    {"Tolvaran.NpcLuaHelper", "npcObj"},    // whose helper it is
    {"Tolvaran.UI.Button", "lockAll"},      // the player's way to the menu
    {"Tolvaran.ChallengeHelper", "Enter"},  // which ends automatic saves
    {"Tolvaran.ChallengeHelper", "Finished"},
    {"Tolvaran.Engine.SceneObject", "persist"},  // beyond the running game
    {"Tolvaran.Wnd_GameMain", "Dispose"},
    {"Tolvaran.Wnd_MainMenu", "_SaveAndQuit"},  // in the game's own steps, which it stops
    {"Tolvaran.World", "GameMode"},             // which the player has chosen, and his saves tell
    {"Tolvaran.World", "SaveID"},               // by which his records know the game
    {"Tolvaran.World", "BeginEvent"},           // which waits for the first save's name
    {"Tolvaran.World", "SaveFuValue"}};         // to the player's best talismans

// Where the game finds what it has. What is missing there is missing in the game, and soon in its saves.
struct Registry {
  std::string_view className;
  std::vector<std::string_view> names;  // members, and operations that give a list of theirs
};

const Registry Registries[] = {
    {"AreaBase", {"m_lisFreeSpace", "m_lisGrids", "m_lisSpace", "GetFreeSpaces"}},
    {"AreaMgr", {"m_lisAreas"}},
    {"CommandMgr", {"m_mapCommands", "m_mapThingCommands", "CheckCommand", "GetCommandsAtThing"}},
    {"EsotericaMgr", {"m_mapEsoterica"}},
    {"FabaoMgr", {"GetFabaosByCamp"}},
    {"FightMgr", {"m_mapFightBodyList", "GetFightBodys"}},
    {"GridMgr", {"GetAroundGrid", "GetFourWay", "GetNeighbor"}},
    {"JobMgr", {"m_mapJobs"}},
    {"LingMapData", {"GetAllLing"}},
    {"LingShouMgr", {"LsNpcs", "GetKnowFood"}},
    {"Map", {"BornSpace", "LifeAreaGrids", "GetActivityScope", "GetAroundKey"}},
    {"ModifierMgr", {"m_mapModifiers"}},
    {"NpcMgr", {"WorkNpcList", "m_lisNpc"}},
    {"NpcRelation", {"GetRelationShip", "GetRelationShipNpcs"}},
    {"OutspreadMgr", {"Regions"}},
    {"RemoteStorage", {"ItemLabel2Name", "Storage", "StorageItem", "StorageWanted", "TagItem"}},
    {"SL_Outspread", {"Regions"}},
    {"SchoolGlobleMgr", {"JianghuNpcIndex", "JianghuNpcs"}},
    {"Thing", {"m_lisObstacles", "CheckCommand", "GetObstacleKeys"}},
    {"ThingMgr", {"NpcList", "m_mapThingbyID", "sortthings", "GetBuildNamesByTag", "GetItemFrom", "GetThingList"}},
    {"ThingsData",
     {"Name2Items", "TagsItems", "m_TypeThings", "m_VirtualBuildings", "m_lisNpcs", "GetItems", "GetNameItemList",
      "GetNpcByKey", "GetThingsAtGrid", "GetTypeThing", "GetVirtualBuildings"}},
    {"ThingsBag", {"AllLingShouFabaoItem"}},
    {"TongLingMgr", {"Tonglingdatas", "m_tonglingdatas"}},
    {"TreasureBookMgr", {"GetTasksByChapter"}},
    {"WorldWarehouse",
     {"m_mapExsitBuilding", "m_mapExsitBuildingTag", "m_mapItemsAtGround", "m_mapitemLableAtGround", "GetItemData",
      "GetItemLableData"}},
    {"ZhenMgr", {"m_mapZhen"}},
    {"ZhenShape", {"nodes"}}};

const Keeper* keeperOf(const Class& owner) {
  for (auto c = &owner; c; c = c->base)
    if (auto keeper = std::ranges::find(Keepers, c->shortName(), &Keeper::className); keeper != std::end(Keepers))
      return keeper;
  return nullptr;
}

// Also for whatever is derived from the class.
bool isSingleClosed(const Class& owner, std::string_view member) {
  for (auto c = &owner; c; c = c->base)
    if (std::ranges::count(Closed, std::pair(std::string_view(c->name), member)) > 0) return true;
  return false;
}

bool isKept(const Class& owner, std::string_view member) {
  const Keeper* keeper = member == "new" ? nullptr : keeperOf(owner);
  if (!keeper) return false;
  if (member == "Init" || member == "Clear") return true;
  const bool isOperation = owner.findMethod(member);
  if (isOperation && member.starts_with("get_")) return false;
  auto& open = isOperation ? keeper->called : keeper->written;
  return std::ranges::none_of(open, [&](auto name) { return name == member || name == All; });
}

// What shows a thing: the map would go on drawing it when it is gone.
bool isPicture(const Class& owner, std::string_view member) {
  const auto field = std::ranges::find(owner.fields, member, [](auto& other) { return std::string_view(other.name); });
  const Class* held = field == owner.fields.end() ? nullptr : field->type->getClass();
  return held && held->shortName().ends_with("Picture") && !held->name.starts_with("Tolvaran.UI.");
}

}  // namespace

bool holdsAllThereIs(const Class& owner, std::string_view name) {
  if (constexpr std::string_view Getter = "get_"; name.starts_with(Getter)) name.remove_prefix(Getter.size());
  return std::ranges::any_of(Registries, [&](const Registry& registry) {
    if (std::ranges::count(registry.names, name) == 0) return false;
    for (auto c = &owner; c; c = c->base)
      if (c->shortName() == registry.className) return true;
    return false;
  });
}

// Classes keep lists of what was read from tables, and it stays as it is until definitions are read anew.
static std::unordered_set<const Class*> kindsInListsOfClasses() {
  const Class* const ofGame[] = {Thing::classInfo(), findClassByShortName("Window")};
  std::unordered_set<const Class*> kinds;
  for (auto owner : allClasses())
    for (auto& member : std::span(owner->def->statics, owner->def->staticCount)) {
      const Type* held = member.type;
      while (isContainer(held->kind)) held = held->element;
      const Class* kind = held != member.type && held->kind == Kind::Object ? held->getClass() : nullptr;
      if (kind && std::ranges::none_of(ofGame, [&](auto one) { return one && kind->isA(one); })) kinds.insert(kind);
    }
  return kinds;
}

static bool isMadeOnce(const Class& kind) {
  // By themselves, or in a list that a function keeps
  constexpr std::string_view InNoList[] = {
      "ThingUIActionBntBase", "ThingRPGUIActionBntBase", "SelectHelper",      "TradePrice_Base",
      "ElixirGsaConfig",      "BiomeReplaceInfos",       "SpecialNamesDatas", "ArtItemDatas"};
  static const auto& inLists = *new std::unordered_set(kindsInListsOfClasses());
  for (auto c = &kind; c; c = c->base)
    if (c == DefBase::classInfo() || inLists.contains(c) || std::ranges::count(InNoList, c->shortName()) > 0)
      return true;
  return false;
}

bool outlivesGame(const Class& kind) {
  static auto& known = *new std::unordered_map<const Class*, bool>;
  const auto [entry, isNew] = known.try_emplace(&kind);
  if (isNew) entry->second = isMadeOnce(kind);
  return entry->second;
}

bool findsDefinition(const Class& kind, std::string_view member) {
  if (member == "Type") return kind.isA(ThingDef::classInfo());
  const Class* const Named[] = {NameDefBase::classInfo(), IntDefBase::classInfo(), ThingDef::classInfo(),
                                JobDef::classInfo(), CommandTypeDef::classInfo()};  // of others it is a text
  return member == "Name" && std::ranges::any_of(Named, [&](auto one) { return kind.isA(one); });
}

bool isOutsideOfGame(const Class& owner, std::string_view member) {
  if (owner.name.starts_with("Tolvaran.RemoteDebugger.")) return true;  // it opens connections
  if (owner.shortName() == "CloudSaveMgr") return true;
  if (isKept(owner, member) || isSingleClosed(owner, member) || isPicture(owner, member)) return true;
  if (member == "ThingType" && owner.isA(Thing::classInfo())) return true;  // by which the game tells what it is
  if (member != "new") return false;
  // What the game stands on, and what is made as a part of something, without which it can't do anything
  constexpr std::string_view MadeByGame[] = {
      "World",       "Map",        "LuaEnv",      "GlobleEvent", "FogOfWar",           "NpcEvent",   "SpreadMapData",
      "MainManager", "ScrollPane", "LingMapData", "TerrainData", "ThingLuaHelperBase", "Controller", "Transition"};
  return owner.isA(IManagerModule::classInfo()) || owner.isA(Engine::Component::classInfo()) ||
         owner.name.ends_with("Mgr") || std::ranges::count(MadeByGame, owner.shortName()) > 0;
}

}  // namespace Tolvaran
