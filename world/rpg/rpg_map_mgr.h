#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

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

class RPGMapMgr : public IManagerModule {
  GAME_CLASS(RPGMapMgr)
 public:
  static inline Ref<RPGMapMgr> Instance;

  Ref<RPGSpeicalRuntime> SpecRunVar;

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
};

}  // namespace Tolvaran
