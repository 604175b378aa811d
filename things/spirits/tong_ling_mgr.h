#pragma once
// Things that come alive: they talk, wander, swallow others, and can take human shape.
#include <map>

#include "game/i_manager_module.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Npc;
class PlantThing;
class Thing;
enum class g_emElementKind;
enum class g_emNpcSex;
class NpcMemery;

// What woke a spirit.
enum class TongLingType { None, Active, Weather, NpcLingPower };

class TongLingData : public Object {
  GAME_CLASS(TongLingData, RECORD)
 public:
  int CameToLife = 0;  // 0 waiting, 1 alive, 2 took human shape, -1 dormant
  float LifeTime = 0;  // world time at which it may wake, or woke
  float AfterLifeTime = 0;
  int ThingID = 0;
  List<Ref<NpcMemery>> MemeriesList;
  List<float> Property{0, 0, 0, 0, 0};  // power of the five elements
  TongLingType tonglingtype = {};
  float chance = 0;
  int hide = 0;
  Str sParam;
  float nextmovetime = 0;
  float nexttalk = 0;
  int nomove = 0;

  void AddMemery(const Str& txt, int about = 0);
};

// A thing on its way to human shape, or back.
class TongLingToHuman : public Object {
  GAME_CLASS(TongLingToHuman, RECORD)
 public:
  Str f;
  Str l;
  g_emNpcSex sex = {};
  List<Str> Features;
  List<Str> Experiences;
  List<Str> Relations;
  float keeptime = 0;  // seconds since it began; below 0 while the player is asked for the name
  int thingid = 0;
  float showline = 0;
  int showtype = 0;  // 1: back to a thing
};

class TongLingMgr : public IManagerModule {
  GAME_CLASS(TongLingMgr)
 public:
  static inline Ref<TongLingMgr> Instance;

  Dict<int, Ref<TongLingData>> m_tonglingdatas = Dict<int, Ref<TongLingData>>::make();
  Dict<int, Ref<TongLingToHuman>> tonglingtohumandic;
  List<Str> tonglingweather{"LightningStorm", "Miasma", "Rainstorm", "Fohn", "DustStorm", "LingUpWave"};
  float start = 0;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  bool get_NotPauseRender() const override { return true; }
  void Step(float dt) override;
  void Save(SL_GAME* game) override;
  void AfterLoad(SL_GAME* game) override;

  Dict<int, Ref<TongLingData>> get_Tonglingdatas() const { return m_tonglingdatas; }
  TongLingData* GetTongLingData(int id) const { return m_tonglingdatas.get(id); }
  bool HasTongLingData(int id) const { return m_tonglingdatas.ContainsKey(id); }
  bool IsJingGuai(int id) const;
  void RemoveTongLingData(int id) { m_tonglingdatas.Remove(id); }
  Thing* GetThing(int id);  // one piece that a spirit can live in
  TongLingData* SetItemTongLing(int id, float lifetime, TongLingType type, float r = 1, int hide = 0,
                                const Str& sParam = {});
  TongLingData* SetItemLife(int id, bool showmsg = true);
  void TriggerJingGuaiStory(const Str& name, OrNull<Thing> me, bool runaway = false, Thing* other = nullptr,
                            const Value& obj = {}, bool noeffect = false, bool test = false);
  void DoTongLingMove(OrNull<Thing> me, int mcount = 0);
  bool JGTunShi(int id, ItemThing* item);
  void ZaoHuaSuTi(int thingid);
  void SetName(Thing* thing, TongLingData* data);
  Npc* CreatTongLingNpc(int tid, g_emNpcSex sex, const Str& fname, const Str& lname, int seed = 0);
  void ThongToHumanDeath(Npc* npc);
  static int GetPutDownKeyForRuin(int key, BuildingThing* building);

  HIDDEN static bool isSpirit(Thing* thing);
  HIDDEN static void storyIfSpirit(const Str& kind, Thing* thing, Npc* npc, bool runaway = false);

 private:
  struct Moving {
    int hops;  // still to come
    float time;
  };

  void giveReason(TongLingData* data);
  void fallAsleep(int id);
  void talk(TongLingData* data);
  void say(TongLingData* data, Thing* thing, bool night, bool canMove);
  void announce(TongLingData* data, Thing* thing);
  void stepToHuman(float dt);
  void stepMoves(float dt);
  bool hop(Thing* me);
  int moveTarget(Thing* me);
  void moveThere(Thing* me, int key);
  int awakeningStory(TongLingData* data) const;
  Thing* seedInstead(PlantThing* plant, int key);
  Thing* putBuildingBack(BuildingThing* building, int at);

  std::map<int, Moving> moves_;
};

// On an NPC that was a thing.
class ThingToHumanData : public Object {
  GAME_CLASS(ThingToHumanData, RECORD)
 public:
  int thingid = 0;
  int rate = 0;
  Str item;
  Str tname;
  float time = 0;
  g_emElementKind ppmax = {};
};

}  // namespace Tolvaran
