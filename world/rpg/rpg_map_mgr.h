#pragma once
// A party leaves the mountain for an adventure: hand-made maps with talks, traps and fights.
//
// Each map is a world of its own, with managers of its own. The sect's game is saved and put aside, the party travels
// as text, and RPGNow outlives it all. What happens in an adventure is up to the script table GMod.RPG
// (data/Scripts/adventures). Each section below has its file.
#include "game/loop_manager.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_world_info_def.h"
#include "world/rpg/sl_rpg.h"

namespace Tolvaran {

class AreaBase;
class AreaTrap;
class DamageInfo;
class EsotericaData;
class FightSkillDef;
class GLuaTable;
class ItemThing;
class LuaFunction;
class LuaTable;
class ModifierBase;
class Npc;
class PackNpcEsoAndSkillAnalysis;
class PackNpcEsoAndSkillR;
class RPGEventDef;
class RPGMapPack;
class RPGOnlineFightNpc;
class RPGOptDef;
class RPGThingDef;
class RPGYinTian;
class SL_NpcPack;
class Thing;
class Zhen;
enum class g_emElementKind;
enum class g_emRPG_Element_Type;
namespace SaveLoad {
class SL_RPGInfo;
class SL_RPGLoadExtra;
class SL_RPGMap;
class SL_RPGSettingInfo;
}  // namespace SaveLoad

// Special rules of one adventure map.
class RPGSpeicalRuntime : public Object {
  GAME_CLASS(RPGSpeicalRuntime, RECORD)
 public:
  Set<g_emElementKind> EnemyElementImmunity;
  bool NoRecoveryLing = false;
  bool NoFabao = false;
  bool NoSkill = false;
  bool NoRecovery = false;
  bool NoNpcDrop = false;
  float LingSubp = 0;  // share of their ling that the party loses each second
  int Back2LifeC = 0;
  int LimitDamage = 0;  // a hit of the party takes at most a hundredth of a shield
  int NpcPickItemNotify = 0;

  void AddImmunity(g_emElementKind kind) { EnemyElementImmunity.Add(kind); }
};

class RPGMapMgr : public LoopManager<RPGMapMgr> {
  GAME_CLASS(RPGMapMgr)
 public:
  class RPGWaitOpt : public Object {
    GAME_CLASS(RPGWaitOpt)
   public:
    int thingid = 0;
    Ref<RPG_InteractiveOpt> opt;
  };
  class TimeData : public Object {
    GAME_CLASS(TimeData)
   public:
    int Day = 0;
    int Hour = 0;
    int Minute = 0;
    float Second = 0;
  };
  using Rename = Fn<Str(Str)>;
  using Record = Action<Str, Str>;

  static constexpr int BAG_COUNT = 15;
  static constexpr const char* DIALOG_OPT = "Dialog";
  static constexpr const char* DIALOG_OPT_NOTNPC = "Interact";
  static constexpr const char* PICKUP_OPT = "Pickup";
  static constexpr const char* EQUIP_OPT = "Equip";
  static constexpr const char* ATTACK_OPT = "Attack";
  static constexpr const char* ModReplace = "SLFE@&%";                // stands for the mod of the running world
  static constexpr const char* BornPointMarker = "NPCBornPoint_RPG";  // buildings that only the editor shows
  static constexpr const char* PointMarker = "NormalPoint_RPG";
  static constexpr const char* MapFileName = "map.txt";
  static constexpr const char* SizeFileName = "size.txt";
  static constexpr std::array FilesOfMap{SizeFileName, MapFileName};

  static inline Ref<RPGMapMgr> Instance;
  static inline Ref<SL_RPG> RPGNow;            // null: nobody is away
  static inline Str MapDirPath;                // where the editors work
  HIDDEN static inline Ref<RPGMapPack> tried;  // the edited map, while it is tried out
  // Complete, in the order in which they were read
  static inline Dict<Str, Ref<RPGOptDef>> Opts;
  static inline Dict<Str, Ref<RPGThingDef>> ThingExtras;
  static inline Dict<Str, Ref<RPGEventDef>> Events;
  static inline Dict<Str, Ref<RPGWorldInfoDef>> WorldInfos;

  Ref<SL_RPGInfo> RPGInfo;     // of this map
  Ref<SL_RPGLoadExtra> LoadE;  // the sect's progress
  Ref<RPGSpeicalRuntime> SpecRunVar = new RPGSpeicalRuntime;
  Ref<RPGOnlineFightNpc> OnlineFightNpc;
  Ref<RPGYinTian> YinTian;
  Ref<Npc> Leader;  // whom the player steers
  Str MapName;      // in the editor
  Str EditFolder;
  Str WorldFromMod;
  double EnterMapSec = 0;  // by the map's clock, for scripts
  bool noswitchmap = false;
  bool ForbidOpt = false;
  bool ForbidSerialize = false;
  bool JumpMove = false;  // body cultivators leap instead of walking
  // BAG_COUNT slots; empty ones are null. Behind them lies what found no room, and only comes home.
  List<Ref<ItemThing>> bags = List<Ref<ItemThing>>::make();
  List<int> removeitem = List<int>::make();

  // --- The manager and its worlds (rpg_map_mgr.cpp) ---
  RPGMapMgr();
  bool get_PreInit() const override { return true; }
  float get_LoopInterval() const override { return 1; }
  void LoadSetting() override;
  void OnStep(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void Destroy() override;
  HIDDEN static Npc* leader() { return Instance ? Instance->Leader.get() : nullptr; }
  HIDDEN static const RPGSpeicalRuntime& rules();  // none outside adventures
  bool IsWorldUnlock(const Str& world);
  void UnlockWorld(const Str& world);
  void LockWorld(const Str& world);
  List<Str> GetWorldsInPlace(const Str& place);
  bool HasUnlockWorldInPlace(const Str& place);
  void SetWorldFromMod(const Str& fromMod) { WorldFromMod = fromMod; }
  HIDDEN SL_RPGInfo& info();  // of this map, made if there is none
  GLuaTable* GetRPGLuaTable();
  void DoRPGLua(const Str& func, const List<Value>& objects = {});
  // The function that a text answers with, compiled once for this map. Null, and logged, if it is none.
  HIDDEN LuaFunction* functionOf(const Str& script);
  HIDDEN Value run(const Str& script, std::initializer_list<Value> arguments);

  // --- Setting out, changing maps, coming home (journey.cpp) ---
  void EnterRPGWorld(const List<Ref<Npc>>& npcs, const Str& world, const Str& p = {});
  void SwitchMap(const Str& map, const Str& mod = {});
  void LeaveRPGWorld();
  void OnBack2School();
  static void EditorRPGMap(const Str& map);
  void DebugEnterWorld(const Str& world, const Str& map, const Dict<int, Str>& npcpacks, int size, const Str& sltxt,
                       bool allgod);
  void DebugBackEdit(const Str& map, int size, const Str& sltxt);
  HIDDEN static void endTrial();  // back to the editor
  GAMES_OWN void SaveMustSave();
  GAMES_OWN void WriteBackMustSave();
  void BeforeSwitch();
  void FinishCurMap();
  void DeletePlayerNpc(int id);

  // --- Maps as files (map_files.cpp) ---
  static Str GetSizeFile(const Str& map, const Str& fromMod = {});
  static Str GetInfoFile(const Str& map, const Str& fromMod = {});
  static Str GetSizeFileInFolder(const Str& folder);
  static Str GetInfoFileInFolder(const Str& folder);
  HIDDEN static void finishSaving(const Str& folder);
  HIDDEN static void finishSaving(const Str& map, const Str& fromMod);
  HIDDEN static bool holdsMap(const Str& folder);
  HIDDEN static std::string deleteMap(const Str& folder);  // what went wrong
  Str TxtSave(const Str& mapname);  // a folder in the player's, which is replaced; answers its full path
  // Keeps the map that is edited or tried out, beside the one that was saved last: only its player knows which he
  // wants.
  GAMES_OWN static void KeepUnsaved();
  Ref<SL_RPGMap> GetEditRPG(SL_GAME* data);
  void CheckBornPoint();
  void CheckPoint();

  // --- Setting a map up (map_setup.cpp) ---
  GAMES_OWN Task<> _SetupMap();  // the application's RPGPack, for play
  GAMES_OWN Task<> _SetupBuildMap();
  void RPGMapLoadFinish();
  void SwitchFinish();
  void SetMapSetting(SL_RPGSettingInfo* setting = nullptr);
  HIDDEN static void useBiome(const Str& name);  // of the whole map; an empty name changes nothing
  void _DoInitRPGThing(Thing* thing);
  HIDDEN static void addUsualOptions(Thing* thing, RPG_Element_InteractiveObject* object);  // if it has none yet
  void RemoveBuildHelpThing();
  Ref<Zhen> CreateZhen(const Str& zhenname, const Str& zhen, const List<Ref<Npc>>& npcs);
  bool CheckChangeFlyState(Npc* npc, bool tofly);

  // --- Things and what can be done with them (options.cpp) ---
  RPG_Element_InteractiveObject* GetInteractiveObjectForThingID(int thingid, bool create = false);
  RPG_Element_InteractiveObject* AddInteractiveObjectForThingID(int thingid);
  void RemoveInteractiveObjectForThingID(int thingid);
  void AddMapThing(Thing* t, RPG_Element_InteractiveObject* object);  // binds it
  RPG_Element_InteractiveObject* AddRPGObjByThingID(Thing* thing, RPG_Element_InteractiveObject* object);
  RPG_Element_InteractiveObject* GetRPGObjByThingID(int id) const { return bound_.get(id); }
  static g_emRPG_Element_Type GetThingRPGType(Thing* t = nullptr);
  static g_emRPG_Element_Type GetThingRPGTypeByID(int id);
  void SetMapThing(OrNull<Thing> t, const List<Str>& templates, RPG_Talk_ID* talk = nullptr);
  void SetMapThingTemplates(OrNull<Thing> t, const List<Str>& templates);
  void SetMapThingPickAndEQUIP(OrNull<Thing> t) { SetMapThingTemplates(t, {PICKUP_OPT, EQUIP_OPT}); }
  void SetMapNpcAttck(OrNull<Thing> t) { SetMapThingTemplates(t, {ATTACK_OPT}); }
  bool CheckOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt);
  void DoRPGOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt);  // at once, or when its turn comes
  bool SimpleDoOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt);
  RPGWaitOpt* FindRPGOpt(Npc* worker);
  void RollbackDoingOpt();
  bool IsDoingOpt() const { return doOpt_; }
  void GiveupDoingOpt() { doOpt_ = nullptr; }
  void SetForbidOpt(bool forbid) { ForbidOpt = forbid; }
  GLuaTable* GetOptTable(const Str& scripttemplate);
  void DestoryOptTable();
  bool IsOptScriptTemplateValid(Thing* t, const Str& scripttemplate, Npc* worker);
  Str GetOptScriptTemplateAni(Thing* t, const Str& scripttemplate, Npc* worker);
  float GetOptScriptTemplateNeedt(Thing* t, const Str& scripttemplate, Npc* worker);
  Str GetOptScriptTemplateIcon(Thing* t, const Str& scripttemplate, Npc* worker);
  Str GetOptScriptTemplateDisplayName(Thing* t, const Str& scripttemplate, Npc* worker);
  void DoOpt_ScriptTemplate(Thing* t, const Str& scripttemplate, Npc* worker);

  // --- Events, areas and points (events.cpp) ---
  void _ParseAndSetState(OrNull<SL_RPGInfo> info);
  void _SetArea(AreaTrap* trap, RPG_Element_Area* rpgArea);
  void EventInitialize(SL_RPGInfo* info);
  // p narrows the event; its handler gets p1, p2 and p3.
  void DoRPGEvent(const Str& e, OrNull<Thing> p1, const Str& p = {}, const Value& p2 = {}, const Value& p3 = {});
  void DoRPGEvent(const Str& e, AreaBase* p1, const Str& p = {}, const Value& p2 = {}, const Value& p3 = {});
  RPG_Element_Area* GetElementAreaForID(int areaid);  // made if there is none
  RPG_Element_Area* AddElementAreaForID(int areaid);
  void RemoveElementAreaForID(int areaid);
  RPG_Element_Point* GetPointForKey(int key);
  RPG_Element_Point* GetBornPointForKey(int key);
  void AddPoint(RPG_Element_Point* point);
  void AddBornPoint(RPG_Element_Point* point);
  void RemovePointForKey(int key);
  void RemoveBornPointForKey(int key);
  HIDDEN bool addMarked(Thing* marker);  // the point that a marker building stands for; false: it is none
  HIDDEN void removeMarked(Thing* marker);

  // --- The party's bag (party_bag.cpp) ---
  void AddBagThing(OrNull<ItemThing> thing, int idx);
  bool PickBagThing(ItemThing* thing);  // false: it is full
  void KeepThing(ItemThing* thing);     // if it is full, the thing lies where it is, and comes along when they leave
  bool DeleBagThing(int idx, bool Drop, bool Destroy);
  void NpcPickItem(Npc* npc, ItemThing* item, int key);
  void SetMapNpcEquip(Npc* npc = nullptr);
  void BagUpdate();
  void ItemUpdate(Thing* sender, const List<Value>& objects);
  void SerializeBag();
  void DeserializeBag();
  void MarkCarryOutItem(Npc* npc);
  void WriteCarryOutItem2Table(LuaTable* tb = nullptr);  // 1 under the id of each thing that was taken from this map

  // --- Fights (fights.cpp) ---
  void SetNpcGroupHatred(Npc* npc = nullptr);
  void GroupFightWith(Npc* npc, OrNull<Thing> from, bool kill = false, bool checkold = true);
  void AddRandomDamage2Player(int kind, const Str& damage, DamageInfo* info = nullptr);
  void UpdateModifier(Npc* npc, const Str& modifier, int stack, ModifierBase* m = nullptr);
  // A level that swings to and fro, a step with each call.
  void UpdateChaoXiModifier(Npc* npc, const Str& positive, const Str& zero, const Str& negative, int startstack,
                            int maxstack, int minstack);
  void UpdateChaoXiModifier(const List<int>& ids, const Str& positive, const Str& zero, const Str& negative,
                            int startstack, int maxstack, int minstack);
  void UpdateChaoXiModifierPlayer(const Str& positive, const Str& zero, const Str& negative, int startstack,
                                  int maxstack, int minstack);
  void AddModifierStack(Npc* npc, const Str& modifier, float scale, int add);
  void AddModifierStack(const List<int>& ids, const Str& modifier, float scale, int add);
  void AddModifierStackPlayer(const Str& modifier, float scale, int add);
  void FakeRighMapAutoAttackCheck(bool submission, const List<Ref<Npc>>& AllSchoolNpcInMap);
  void SetNpcEyeLevel(Npc* npc, int level);
  Npc* GetNearest(int key, const List<Ref<Npc>>& npcs) const;
  void BeginSchoolAttack(OrNull<Npc> npc, const List<Ref<Npc>>& enemies);
  void RPGMapPlaceSuz(const Str& place);
  void NpcDown(Thing* t, const List<Value>& objs);
  void CheckPlayerNpcActive();

  // --- What scripts show (adventure_screen.cpp) ---
  void ShowMapTitle(const Str& title, const Str& desc, float showtime);
  Str AddMapSkillBtn();
  void RemoveMapSkillBtn(const Str& uid);
  void SetName(const Str& uid, const Str& skillname);
  void SetTip(const Str& uid, const Str& skilltip);
  void SetIcon(const Str& uid, const Str& skillicon);
  void SetCanUse(const Str& uid, bool skilluse);
  void SetPercent(const Str& uid, float percent);
  void SetSkillCD(const Str& uid, float cd);
  void UseMapSkill(const Str& uid);
  void SetCountDown(double timer, const Str& title, const Str& tips, const Str& endtips);
  void HideCountDown();
  static Ref<TimeData> GetTimeData(float Second);
  void HideRPGThingInfo();
  void ShowRPGThingInfo(OrNull<Thing> thing);

  // --- The party on a map (party.cpp) ---
  Str GetNpcPackString(Npc* npc);
  void ReserializePlayerNpc();
  void CacheAndResetBodyFireTo(Npc* npc);
  void RevertCacheBodyFireTo(Npc* npc);
  void SaveNpcShareCode();
  void WriteBackShareCode();
  Npc* MakeNpc(const Str& txt, int key, PackNpcEsoAndSkillR* r, bool makeCopy);  // a copy gets ids of its own
  List<Ref<Npc>> PlaceRPGRole(int akey, SL_RPG* sL_RPG);
  Npc* MakeEnterNpcCopy(int akey, int npcid);
  int FindOriIdByCopyId(int id) const { return originals_.get(id); }
  Npc* ImportNpc(int akey, const Str& npctxt);  // another player's; throws, and leaves nothing, if it can't be
  HIDDEN void takeIn(const Str& npctxt);        // at home: somebody who has joined the sect on a journey
  void MakeNpcOverrideControl(Npc* npc);        // the player has it alone
  void BackLastControl();

  // --- Laying what happened over those at home (write_back.cpp) ---
  HIDDEN void ReimportNpcSkill(const List<Ref<FightSkillDef>>& skills, const Rename& known, const Record& addrecord);
  HIDDEN void ReimportNpcEso(const List<Ref<EsotericaData>>& arts, const Rename& knownArt, const Rename& knownSkill,
                             const Record& addrecord);
  HIDDEN void OverrideNpcEsoAndSkill(Npc* npc, const Rename& art, const Rename& skill);
  Ref<PackNpcEsoAndSkillAnalysis> GetPackAnalysis(const Dict<int, Str>& enterV);
  void DeserializeAndOverrideNpcByPackString(const Str& packdata, PackNpcEsoAndSkillR* r,
                                             PackNpcEsoAndSkillAnalysis* ana);
  void DoOverrideNpc(bool bag, bool overridenpc);

 private:
  static List<Ref<Npc>> party();    // the player's people on this map
  static List<Ref<Npc>> members();  // those who set out, as far as they exist here
  Value askTemplate(const Str& scripttemplate, const char* fun, Thing* t, Npc* worker);
  void dispatch(RPG_Event_Callbacks* listeners, const Str& e, const Value& p1, const Str& p, const Value& p2,
                const Value& p3);
  Task<> setOut(Dict<int, Str> packs, Str world, Str place);
  void leaveFor(RPGMapPack* next);  // null: home
  void loadMap(RPGMapPack& pack, bool forPlay);
  Npc* settle(SL_NpcPack* pack, int key, PackNpcEsoAndSkillR* r, bool makeCopy);
  void lead(const List<Ref<Npc>>& all);
  static void renameArts(ItemThing* item, const Rename& art);

  Ref<GLuaTable> luarpg_;
  Dict<Str, Ref<LuaFunction>> functions_;
  Dict<Str, Ref<GLuaTable>> optTables_;
  Dict<int, Ref<RPG_Element_InteractiveObject>> bound_;  // by thing
  Dict<int, Ref<RPG_Event_Callbacks>> traps_;            // by area
  List<Ref<RPGWaitOpt>> waitOpt_;
  Ref<RPGWaitOpt> doOpt_;
  Dict<Str, List<int>> groups_;      // who fight together
  Dict<int, Dict<Str, int>> tides_;  // by NPC and modifier: 1 rising, -1 falling
  List<Ref<ItemThing>> toTakeAlong_;
  Set<int> carriedOut_;           // items of the map that the party has on it
  Set<int> lifeArea_;             // where a sect lives
  Dict<int, int> originals_;      // of copies
  List<List<Ref<Npc>>> lineUps_;  // put aside while somebody else is played
  std::map<std::pair<int, std::string>, std::pair<float, float>> waitsAtHome_;  // by NPC and part of its body
  bool leaving_ = false;
};

}  // namespace Tolvaran
