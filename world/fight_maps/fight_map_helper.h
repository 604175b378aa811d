#pragma once
#include "core/script/g_lua_table.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Npc;
class PlantThing;

// The script of a fight map, and what it may do. What it places without `reborn` stays away once taken or killed.
class FightMapHelper : public GLuaTable {
  GAME_CLASS(FightMapHelper)
 public:
  Str MapName;

  void Init(const Str& name, const Str& clasname);
  // A script need not have every hook. When one fails, the visit goes on.
  HIDDEN void tell(const char* hook, std::initializer_list<Value> arguments = {});

  int GetFlag(int key) const;
  void SetFlag(int key, int value);
  ItemThing* AddItem(int key, ItemThing* item, bool reborn);  // one that the script has placed itself
  ItemThing* AddItem(int key, const Str& name, const Str& stuff, int count, float q, bool reborn, bool needclick);
  PlantThing* AddPlant(int key, const Str& name, float grow, bool reborn);
  Npc* AddMonster(const Str& race, int key, bool reborn, bool jy, int powerlevel, float scale);
  bool IsSubmission() const;
  void BeginSchoolAttack(OrNull<Npc> npc, bool warning);
  void RobWonderBuilding(BuildingThing* thing);
  void SetWonderItem(ItemThing* item);

  HIDDEN static void makeGuardian(Npc* beast, int powerlevel, float scale);  // an elite that keeps to its place

 private:
  Str className_;
};

}  // namespace Tolvaran
