/*
 * Declares the manager that holds the treasures by id, with a second index of ids by camp and a
 * queue of mirror calls. Create and Step change both indexes together; the save methods carry the
 * id counter and the treasures over to the next session.
 */
#pragma once
// All treasures that are out, stepped 15 times a second of the game.

namespace Tolvaran {

class FabaoBase;
class ItemThing;
class Npc;
class Thing;
enum class g_emFaBaoMode;
enum class g_emFightCamp;
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

class FabaoMgr : public Object {
  GAME_CLASS(FabaoMgr)
 public:
  // A wish for count mirrors of an item, each living for t, kept until the end of a step.
  class CallMirrorData : public Object {
    GAME_CLASS(CallMirrorData)
   public:
    Ref<Npc> npc;
    Ref<ItemThing> item;
    int count = 0;
    float t = 0;
    Vec3 pos;
  };

  // The next id to give out; it is saved so that new ids don't meet loaded ones.
  int MID = 1;
  Dict<int, Ref<FabaoBase>> m_mapFabaos = Dict<int, Ref<FabaoBase>>::make();
  Dict<g_emFightCamp, List<int>> m_mapCamp2Fabaos = Dict<g_emFightCamp, List<int>>::make();

  void Init() {}
  GAMES_OWN void Destroy() {}
  FabaoBase* CreateFaBao(ItemThing* item, Thing* owner, int ID = 0, g_emFaBaoMode mode = {}, Vec3 beginpos = {});
  FabaoBase* CreateJieCloud(ItemThing* item, Npc* owner, int ID = 0);
  FabaoBase* GetFaBao(int id) const { return m_mapFabaos.get(id); }
  List<int> GetFabaosByCamp(g_emFightCamp camp) const { return m_mapCamp2Fabaos.get(camp); }
  void CallMirror(Npc* npc, ItemThing* item, int count, float t, Vec3 pos);
  void Step(float dt);
  void Save(SL_GAME* data);
  void Load(SL_GAME* data);
  void AfterLoad(SL_GAME* data);

 private:
  FabaoBase* add(FabaoBase* fb, int id, ItemThing* item, Thing* owner, g_emFaBaoMode mode, Vec3 begin,
                 g_emFightCamp camp);
  void removeEnded(const std::vector<int>& ended);
  void makeMirrors();

  List<Ref<CallMirrorData>> mirrors_ = List<Ref<CallMirrorData>>::make();
  // Time not yet spent on steps; less than one step remains between calls.
  float time_ = 0;
  // Starts at the limit, so the first step forward in time already asks for a clearing.
  float cacheAge_ = 1;
};

}  // namespace Tolvaran
