#pragma once
#include "game/loop_manager.h"
#include "world/rpg/rpg_world_info_def.h"

namespace Tolvaran {

class AreaBase;
class FightSkillDef;
class ItemThing;
class Npc;
class RPG_Element_Point;
class Thing;
enum class g_emElementKind;
namespace SaveLoad {
class SL_RPG;
class SL_RPGInfo;
}  // namespace SaveLoad

// Whose part a thing plays in an adventure.
class RPG_Element_Identity : public Object {
  GAME_CLASS(RPG_Element_Identity, RECORD)
 public:
  Str nick;
  Str group;

  RPG_Element_Identity() = default;
  RPG_Element_Identity(const Str& group, const Str& nick) : nick(nick), group(group) {}
};

// Whom an area of an adventure heeds: the player's people, or those with this part.
class RPG_Element_Area_Condition : public Object {
  GAME_CLASS(RPG_Element_Area_Condition, RECORD)
 public:
  bool player = false;
  Str matchIdentityGroup;
  Str matchIdentityNick;
};

// What is different in an adventure.
class RPGSpeicalRuntime : public Object {
  GAME_CLASS(RPGSpeicalRuntime, RECORD)
 public:
  Set<g_emElementKind> EnemyElementImmunity;
  bool NoRecoveryLing = false;
  bool NoFabao = false;
  bool NoSkill = false;
  bool NoRecovery = false;
  bool NoNpcDrop = false;
};

class RPGMapMgr : public LoopManager<RPGMapMgr> {
  GAME_CLASS(RPGMapMgr)
 public:
  static inline Ref<RPGMapMgr> Instance;

  static inline Dict<Str, Ref<RPGWorldInfoDef>> WorldInfos;
  HIDDEN static inline Action<> endTrial;  // set while a map is tried out: back to its editor

  Ref<SL_RPGInfo> _RPGInfo;  // of the map that is being edited
  Str MapName;
  Str WorldFromMod;
  bool ForbidOpt = false;
  bool GroupHatred = false;
  int EnemyEyeLevel = 0;
  Ref<RPGSpeicalRuntime> SpecRunVar;

  float get_LoopInterval() const override { return 1; }
  void OnStep(float) override {}

  void DoRPGEvent(Thing*, const Str& /*name*/, const List<Value>& /*args*/ = {}) { LATER("events of an adventure"); }
  void DoRPGEvent(const Str& /*name*/, const List<Value>& /*args*/ = {}) { LATER("events of an adventure"); }
  void DoRPGEvent(const Str& /*name*/, AreaBase*, const Str& /*parameter*/, Thing*, const Value& = {}) {
    LATER("events of an adventure");
  }
  void RemoveInteractiveObjectForThingID(int) { LATER("things of an adventure"); }
  float GetSpecialValue(const Str&) { return 0; }
  void GroupFightWith(Npc*, Thing* /*from*/, bool /*kill*/ = false, bool /*checkold*/ = true) {
    LATER("groups in an adventure");
  }
  void SetMapThingTemplates(Thing*, const List<Str>&) { LATER("templates of an adventure"); }
  void MakeItemPickEquip(ItemThing*) { LATER("loot of an adventure"); }

  // --- Worlds, maps and their people ---
  bool IsWorldUnlock(const Str& /*world*/) { return LATER("worlds of adventures"), false; }
  void UnlockWorld(const Str& /*world*/) { LATER("worlds of adventures"); }
  void LockWorld(const Str& /*world*/) { LATER("worlds of adventures"); }
  List<Str> GetWorldsInPlace(const Str& place) {
    List<Str> worlds;
    for (auto& [name, world] : WorldInfos)
      if (world->Places.Contains(place)) worlds.Add(name);
    return worlds;
  }
  bool HasUnlockWorldInPlace(const Str& place) {
    return std::ranges::any_of(GetWorldsInPlace(place), [this](auto& world) { return IsWorldUnlock(world); });
  }
  void TxtSave(const Str& /*mapname*/) { LATER("adventures"); }
  void EnterRPGWorld(const List<Ref<Npc>>& /*npcs*/, const Str& /*world*/, const Str& /*p*/) {
    LATER("worlds of adventures");
  }
  void SwitchMap(const Str& /*map*/, const Str& /*mod*/) { LATER("maps of adventures"); }
  void LeaveRPGWorld() { LATER("worlds of adventures"); }
  void OnBack2School() { LATER("adventures"); }
  void EditorRPGMap(const Str& /*map*/) { LATER("maps of adventures"); }
  void DebugEnterWorld(const Str& /*world*/, const Str& /*map*/, const Dict<int, Str>& /*npcpacks*/, int /*size*/,
                       const Str& /*sltxt*/, bool /*allgod*/) {
    LATER("worlds of adventures");
  }
  void DebugBackEdit(const Str& /*map*/, int /*size*/, const Str& /*sltxt*/) { LATER("adventures"); }
  void DoRPGLua(const Str& /*func*/, const List<Value>& /*objects*/) { LATER("adventures"); }
  void SaveMustSave() { LATER("adventures"); }
  void WriteBackMustSave() { LATER("adventures"); }
  void BeforeSwitch() { LATER("adventures"); }
  void FinishCurMap() { LATER("maps of adventures"); }
  void DeletePlayerNpc(int /*id*/) { LATER("people in an adventure"); }
  void RPGMapLoadFinish() { LATER("maps of adventures"); }
  void SwitchFinish() { LATER("adventures"); }
  void RemoveBuildHelpThing() { LATER("adventures"); }
  void ShowMapTitle(const Str& /*title*/, const Str& /*desc*/, float /*showtime*/) { LATER("maps of adventures"); }
  bool CheckChangeFlyState(Npc* /*npc*/, bool /*tofly*/) { return LATER("adventures"), false; }
  Value GetInteractiveObjectForThingID(int /*thingid*/, bool /*create*/) { return LATER("adventures"), Value(); }
  Value AddInteractiveObjectForThingID(int /*thingid*/) { return LATER("adventures"), Value(); }
  void AddMapThing(Thing* /*t*/, Value /*object*/) { LATER("maps of adventures"); }
  Value GetRPGObjByThingID(int /*id*/) { return LATER("adventures"), Value(); }
  void FindRPGOpt(Npc* /*worker*/) { LATER("what can be done in an adventure"); }
  void RollbackDoingOpt() { LATER("what can be done in an adventure"); }
  bool IsDoingOpt() { return LATER("what can be done in an adventure"), false; }
  void GiveupDoingOpt() { LATER("what can be done in an adventure"); }
  void SetForbidOpt(bool /*forbid*/) { LATER("what can be done in an adventure"); }
  void DestoryOptTable() { LATER("what can be done in an adventure"); }
  void SetWorldFromMod(const Str& /*fromMod*/) { LATER("worlds of adventures"); }
  void EventInitialize(SL_RPGInfo* /*info*/) { LATER("adventures"); }
  void RemovePointForKey(int /*key*/) { LATER("points of an adventure"); }
  void RemoveBornPointForKey(int /*key*/) { LATER("points of an adventure"); }
  void SetMapThingPickAndEQUIP(Thing* /*t*/) { LATER("maps of adventures"); }
  void SetMapNpcAttck(Thing* /*t*/) { LATER("maps of adventures"); }
  void SetMapNpcEquip(Npc* /*npc*/) { LATER("maps of adventures"); }
  void AddBagThing(ItemThing* /*thing*/, int /*idx*/) { LATER("loot of an adventure"); }
  bool PickBagThing(ItemThing* /*thing*/) { return LATER("loot of an adventure"), false; }
  bool DeleBagThing(int /*idx*/, bool /*Drop*/, bool /*Destroy*/) { return LATER("loot of an adventure"), false; }
  void NpcPickItem(Npc* /*npc*/, ItemThing* /*item*/, int /*key*/) { LATER("people in an adventure"); }
  void SetNpcGroupHatred(Npc* /*npc*/) { LATER("people in an adventure"); }
  void SetNpcEyeLevel(Npc* /*npc*/, int /*level*/) { LATER("people in an adventure"); }
  void CheckPlayerNpcActive() { LATER("people in an adventure"); }
  Str AddMapSkillBtn() { return LATER("maps of adventures"), Str(); }
  void SetName(const Str& /*uid*/, const Str& /*skillname*/) { LATER("adventures"); }
  void SetTip(const Str& /*uid*/, const Str& /*skilltip*/) { LATER("adventures"); }
  void SetIcon(const Str& /*uid*/, const Str& /*skillicon*/) { LATER("adventures"); }
  void SetCanUse(const Str& /*uid*/, bool /*skilluse*/) { LATER("adventures"); }
  void SetPercent(const Str& /*uid*/, float /*percent*/) { LATER("adventures"); }
  void SetSkillCD(const Str& /*uid*/, float /*cd*/) { LATER("skills in an adventure"); }
  void UseMapSkill(const Str& /*uid*/) { LATER("maps of adventures"); }
  void SetCountDown(double /*timer*/, const Str& /*title*/, const Str& /*tips*/, const Str& /*endtips*/) {
    LATER("adventures");
  }
  void HideCountDown() { LATER("adventures"); }
  void HideRPGThingInfo() { LATER("adventures"); }
  void ShowRPGThingInfo(Thing* /*thing*/) { LATER("adventures"); }
  Str GetNpcPackString(Npc* /*npc*/) { return LATER("people in an adventure"), Str(); }
  void ReserializePlayerNpc() { LATER("people in an adventure"); }
  void SerializeBag() { LATER("loot of an adventure"); }
  void DeserializeBag() { LATER("loot of an adventure"); }
  void CacheAndResetBodyFireTo(Npc* /*npc*/) { LATER("adventures"); }
  void RevertCacheBodyFireTo(Npc* /*npc*/) { LATER("adventures"); }
  void MarkCarryOutItem(Npc* /*npc*/) { LATER("adventures"); }
  void SaveNpcShareCode() { LATER("people in an adventure"); }
  void WriteBackShareCode() { LATER("adventures"); }
  List<Ref<Npc>> PlaceRPGRole(int /*akey*/, SL_RPG* /*sL_RPG*/) { return LATER("adventures"), List<Ref<Npc>>(); }
  Ref<Npc> MakeEnterNpcCopy(int /*akey*/, int /*npcid*/) { return LATER("people in an adventure"), Ref<Npc>(); }
  int FindOriIdByCopyId(int /*id*/) { return LATER("adventures"), 0; }
  Npc* ImportNpc(int /*akey*/, const Str& /*npctxt*/) { return LATER("people in an adventure"), nullptr; }
  static inline Str MapDirPath;  // where the editors work
  RPG_Element_Point* GetBornPointForKey(int /*key*/) { return LATER("points of an adventure"); }
  void BackLastControl() { LATER("adventures"); }
  Str ReimportNpcSkill(const List<Ref<FightSkillDef>>& /*skills*/, const Str& /*getImportedSkillName*/) {
    return LATER("people in an adventure"), Str();
  }
  void AddNewLearnEsoAndSkill(Npc* /*npc*/, Npc* /*fromnpc*/) { LATER("secret arts in an adventure"); }
  void AddMatchEso(const Str& /*oldv*/, const Str& /*newv*/) { LATER("secret arts in an adventure"); }
  void AddMatchSkill(const Str& /*oldv*/, const Str& /*newv*/) { LATER("skills in an adventure"); }
  Str GetNewEso(const Str& /*oldv*/, bool /*cannull*/) { return LATER("secret arts in an adventure"), Str(); }
  Str GetNewSkill(const Str& /*oldv*/, bool /*cannull*/) { return LATER("skills in an adventure"), Str(); }
  Str GetOldEso(const Str& /*newv*/, bool /*cannull*/) { return LATER("secret arts in an adventure"), Str(); }
  Str GetOldSkill(const Str& /*newv*/, bool /*cannull*/) { return LATER("skills in an adventure"), Str(); }
  void MatchFinish() { LATER("adventures"); }
};

}  // namespace Tolvaran
