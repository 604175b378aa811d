#pragma once
// Records that some items carry.

namespace Tolvaran {

class EsotericaDef;
class FabaoActiveData;
class FabaoHelianData;
class ItemThing;

class ItemCarryTime : public Object {
  GAME_CLASS(ItemCarryTime, RECORD)
 public:
  float closeDoorTime = 0;
  float normalTime = 0;
};

class ItemUnit : public Object {
  GAME_CLASS(ItemUnit, RECORD)
 public:
  Str name;
  int count = 0;

  ItemUnit() = default;
  ItemUnit(const Str& name, int count) : name(name), count(count) {}
};

// How far one condition is met that awakens a treasure.
class NpcFabaoActiveData : public Object {
  GAME_CLASS(NpcFabaoActiveData)
 public:
  Ref<FabaoActiveData> def;
  SAVED float Count = 0;
  SAVED float CurdayCount = 0;
  SAVED int Lastday = 0;
  SAVED float CarryTime = 0;
  SAVED List<Str> ElementKinds = List<Str>::make();

  float get_GetActiveMax() const;
  float get_MaxCount();
  float get_GetCount() const { return Count; }
};

// An item that becomes a fighting treasure once all conditions are met.
class FabaoEmbryo : public Object {
  GAME_CLASS(FabaoEmbryo)
 public:
  SAVED List<Ref<NpcFabaoActiveData>> Actives = List<Ref<NpcFabaoActiveData>>::make();

  bool CanActive() const;
  void DoActice();
};

// Ready-made items of the settings, each with an id of its own.
class SpecialGameThings : public Object {
  GAME_CLASS(SpecialGameThings, RECORD)
 public:
  Dict<Str, Ref<ItemThing>> Items;
};

// The link of a fused item to its NPC.
class HelianValue : public Object {
  GAME_CLASS(HelianValue, RECORD)
 public:
  int npcid = 0;
  Str npcname;
  int defid = 0;
  Str sparam;
  bool isactive = false;
  Ref<FabaoHelianData> given;  // while it is active
  Ref<EsotericaDef> art;       // likewise, if that is an art
  int Version = 0;
};

}  // namespace Tolvaran
