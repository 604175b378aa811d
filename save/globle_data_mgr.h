#pragma once

namespace Tolvaran {

class InputKeyData;
class Npc;
class SchoolData;

// What the game remembers of the player across all games. Written at save points when something has changed.
class GlobleDataMgr : public Object {
  GAME_CLASS(GlobleDataMgr, MARKED)
 public:
  enum class NpcDataEvent { None, Kill, Help };
  class NpcData : public Object {
    GAME_CLASS(NpcData, RECORD)
   public:
    Str name;
    float age = 0;
    NpcDataEvent type = NpcDataEvent::None;
  };
  class ModData : public Object {
    GAME_CLASS(ModData, RECORD)
   public:
    bool enble = false;
    bool first = false;
    int sort = 0;
    Str path;
    bool local = false;
  };

  static Ref<GlobleDataMgr> Instance;  // null until LoadData
  static constexpr const char* Chinese = "zh-CN";
  static constexpr const char* English = "en-US";

  static Str get_path();
  static void LoadData();
  static void SaveData();

  // Values that windows keep under keys of their own
  void SetInt(const Str& k, int v, bool changed = true);
  int GetInt(const Str& k, int d = 0) const { return int(Datas.get(k, float(d))); }
  void SetFloat(const Str& k, float v);
  float GetFloat(const Str& k, float d = 0) const { return Datas.get(k, d); }
  void SetString(const Str& k, const Str& v);
  Str GetString(const Str& k, const Str& d = {}) const { return Datas_S.get(k, d); }
  Set<Str> GetStringS(const Str& k) const { return Datas_Ss.get(k); }
  Set<Str> AddStringS(const Str& k, const Str& v);
  void DeleteKey(const Str& k);
  GAMES_OWN void RemoveAll(const Str& = {});

  bool AddNewFood(const Str& name) { return addNew(NewFood, name); }
  void CleanFood();
  bool AddNewMiBao(const Str& name) { return addNew(NewMiBao, name); }
  void SetMiniHelp(int id);
  void ClearMiniHelp();
  bool CheckMiniHelp(int id) const { return MiniHelp.Contains(id); }
  void AddNpcData(Npc* npc, NpcDataEvent kind);
  HIDDEN void noteFounding();  // of the sect that is played, by the player
  void AddPlayerSchool();
  HIDDEN SchoolData* recordOfSect() const;  // of the one that is played, or null
  void SetInputKey(const Str& k, InputKeyData* data);
  GAMES_OWN void ClearInputKeys();
  void AddWorkShopInfo(int k, ModData* data);
  void RemoveWorkShopInfo(int k);
  void ClearWorkShopInfo();
  int GetAutoSaveIndex();
  int GetAutoSaveIndexNoAdd() const { return AutoSave < 0 || AutoSave >= 5 ? 1 : AutoSave + 1; }
  int GetSaveID() const;  // from the clock
  void SetSaveTime(int id, float tol);
  // The best painting of a talisman
  float GetFuValue(const Str& name) const;
  void SaveFuValue(const Str& name, float v);
  Str GetUserKey() const { return "OTHER"; }
  Str GetUserName() const;
  Str GetPlatformLanguage() const;
  static bool get_Is32Bits() { return false; }

  bool modifier = false;  // has changes that aren't written yet
  SAVED Dict<Str, Ref<SchoolData>> PlayerSchools = Dict<Str, Ref<SchoolData>>::make();
  SAVED List<Ref<NpcData>> NpcDatas = List<Ref<NpcData>>::make();
  SAVED int AutoSave = 0;
  SAVED List<Str> NewFood = List<Str>::make();
  SAVED List<Str> NewMiBao = List<Str>::make();
  SAVED bool RebornSave = false;
  SAVED int NewCount = 0;
  SAVED Str UserKey;
  SAVED Dict<Str, float> Datas = Dict<Str, float>::make();
  SAVED Dict<Str, Str> Datas_S = Dict<Str, Str>::make();
  SAVED Dict<Str, Str> Keepers = Dict<Str, Str>::make();  // mods that have written some of these values
  SAVED Dict<int, float> SaveT = Dict<int, float>::make();
  SAVED Dict<Str, Set<Str>> Datas_Ss = Dict<Str, Set<Str>>::make();
  SAVED int SaveID = 0;
  SAVED bool FixSteamA = false;
  SAVED Dict<Str, Ref<InputKeyData>> InputKeyDatas = Dict<Str, Ref<InputKeyData>>::make();
  SAVED bool WegameBug = false;
  SAVED Dict<int, Ref<ModData>> WorkShopInfos = Dict<int, Ref<ModData>>::make();
  SAVED Dict<Str, List<int>> BlueprintLabel = Dict<Str, List<int>>::make();

 private:
  bool addNew(List<Str>& list, const Str& name);

  SAVED List<int> MiniHelp = List<int>::make();
};

}  // namespace Tolvaran
