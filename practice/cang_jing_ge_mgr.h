#pragma once
// The library of the sect: bookshelves give it room, disciples bring secret arts and study them there.

namespace Tolvaran {

class BuildingThing;
class Npc;
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

class CangJingGeMgr : public Object {
  GAME_CLASS(CangJingGeMgr)
 public:
  static constexpr int BOOK_SHELF_MEMORY = 100;

  static inline Ref<CangJingGeMgr> Instance;  // one to a game

  List<int> bookSelfs;
  Dict<int, bool> bookSelfState = Dict<int, bool>::make();  // does its room count?
  Set<Str> allesolist = Set<Str>::make();
  Dict<Str, List<Str>> esodic = Dict<Str, List<Str>>::make();  // by gong; "None": from books
  Set<Str> waitgonglist = Set<Str>::make();                    // kept free for those to come
  Set<Str> waitesolist = Set<Str>::make();
  Set<Str> collectlist = Set<Str>::make();  // marked by the player
  int _waitMemorySize = 0;
  int _maxmemorySize = 0;
  int _usememorySize = 0;
  bool needUpdate = false;

  int get_WaitMemorySize() const { return _waitMemorySize; }
  void set_WaitMemorySize(int v);
  int get_GetMaxMemorySize() const { return _maxmemorySize; }
  int get_GetUseMemorySize() const { return _usememorySize + _waitMemorySize; }
  int get_GetFreeMemorySize() const { return _maxmemorySize - get_GetUseMemorySize(); }

  void SetWaitGong(const Str& gname);
  void RemoveWaitGong(const Str& gname);
  int SetWaitEso(const Str& name);
  void RemoveWaitEso(const Str& name);
  int GetGongEsoInfos(const Str& name, List<Str> esolist = {}, bool add = false);
  bool AddEsoterica(const Str& name, Npc* npc = nullptr);
  bool AddGong(const Str& name, Npc* npc = nullptr);
  bool AddNpcGong(Npc* npc);
  int GetNpcLearnEso(Npc* npc);
  // What an NPC knows that may be stored and isn't yet.
  List<Str> newToMe(Npc* npc);
  bool CheckEso(const Str& name) const { return allesolist.Contains(name) || waitesolist.Contains(name); }
  bool CheckGongHas(const Str& gong) const { return esodic.ContainsKey(gong) || waitgonglist.Contains(gong); }
  void AddCollectList(const Str& esoname) { collectlist.Add(esoname); }
  void RemoveCollectList(const Str& esoname) { collectlist.Remove(esoname); }
  bool CheckCollectList(const Str& esoname) const { return collectlist.Contains(esoname); }
  float GetCangJingGeLearnBuff() const { return std::min(float(_usememorySize / 1000) * 0.01f, 0.2f); }

  void SetBookSelf(BuildingThing* building);
  void RemoveBookSelf(BuildingThing* building);
  void ResetBookSelf();
  void ShowBookSelf();
  void Save(SL_GAME* data);
  void Load(SL_GAME* data);
  GAMES_OWN void Destroy() { Instance = nullptr; }

 private:
  bool fits(int size, bool reserved) const;
  void store(int size, Npc* giver);
};

}  // namespace Tolvaran
