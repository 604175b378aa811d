#pragma once
// Five goals that take a whole game: all sects submit, the three great demons are dead, somebody has a perfect golden
// core, the finale is understood, five kinds of great masters are beaten. Others count what happens:
//   ChallengeMgr::Instance->AddCount("KillZhulong", 1, true)
#include "defs/data_factory.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class SchoolData;
class SchoolPower;
namespace SaveLoad {
class SL_ChallengeDra;
}  // namespace SaveLoad

class ChallengeMgr : public IManagerModule {
  GAME_CLASS(ChallengeMgr)
 public:
  static inline Ref<ChallengeMgr> Instance;
  static inline Dict<Str, int> DataFromSave;  // of a save that the player looks at; null: the running game
  static inline List<int> ClosDlc;            // packs switched off in the game that is shown
  static const List<Str> SpModifier;          // marks of the kinds of great masters

  Ref<DataFactory> _DataFactory = new DataFactory;
  bool dirty = false;
  bool needPop = false;
  float inSceneTime = 0;
  Dict<Str, float> BossDamageByGong = Dict<Str, float>::make();
  Dict<Str, int> EliteKillByGong = Dict<Str, int>::make();

  bool get_PreInit() const override { return true; }
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void OnBeginRun() override { ReLoad(); }

  void AddCount(const Str& key, int v, bool needCheck = false);
  int GetCount(const Str& key) const;
  void ClearCount(const Str& key);
  static Str unknownKey(SchoolData* sect);  // counts while its home is still to be found
  void ClearAll();
  void Kown() { AddCount("KnowFinale", 1, true); }
  void AddAllExcludeKown();
  void AddAll();

  static bool DlcInstall(const Str& dlc);
  bool AllPowerSubmission() const;
  bool AllBossKill() const;
  bool SuperDan() const { return GetCount("SuperJinDan") > 0; }
  bool HasKownledge() const { return GetCount("KnowFinale") > 0; }
  bool KillOld(Out<int> killCount, Out<int> totalCount) const;
  bool KillOld() const;
  bool AllFinish() const;
  void CheckAllFinish();
  Dict<Str, int> GetSaveHead() const;

  void RecordBossDamage(const Str& gong, float v);
  void RecordeEliteKill(const Str& gong, int v = 1);
  int GetEliteKillData(Out<Str> mostGong) const;
  float GetBossDamageData(Out<Str> mostGong) const;

  // The tables themselves, not copies: the map of a fight goes on counting in them.
  void SaveChallengeDatas(SL_ChallengeDra* record);
  void LoadChallengeDatas(SL_ChallengeDra* record);

  void ReLoad();  // once for a game that began before anybody counted
  void CheckPopup();
  List<Ref<SchoolPower>> CheckPowerSubmission() const;
  HIDDEN static List<Ref<SchoolData>> sects();  // those that could submit
};

}  // namespace Tolvaran
