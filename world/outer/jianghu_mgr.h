#pragma once
// The people of the outer world: who they are, what the sect knows of them, and the secrets among them. Each is a
// number: sect, stage of cultivation and index.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class DropItemData;
class Npc;
enum class g_emEsotericaType;
enum class g_emGongStageLevel;
enum class g_emJHNpcDataType;
enum class g_emJHNpc_Feature;
enum class g_emNpcSex;

// Somebody of whom more is laid down than their number.
class JianghuNpcDef : public InheritDefBase {
  GAME_CLASS(JianghuNpcDef)
 public:
  class EsotericaData : public Object {
    GAME_CLASS(EsotericaData)
   public:
    g_emEsotericaType Type = {};
    Str Name;
  };

  XML("@School") DEFAULT(0) int School = UNSET;
  Str LastName;
  Str FristName;
  Str Race;
  g_emNpcSex Sex = {};
  g_emGongStageLevel GongLevel = {};
  Str Titles;
  g_emJHNpc_Feature Feature = {};
  List<Str> LikeItems;
  List<Str> HateItems;
  List<Ref<DropItemData>> Carry;
  Ref<EsotericaData> Esoterica;
  List<int> Hobby;
  List<int> Secret;
  DEFAULT(0) float Fame = UNSET;
  DEFAULT(0) int CNOnly = UNSET;
  XML("") Str Title;

  bool DataExits(g_emJHNpcDataType t) const;
};
class JianghuNpcDefs : public Object {
  GAME_CLASS(JianghuNpcDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<JianghuNpcDef>> Defs;
};

class JianghuClueData : public DefBase {
  GAME_CLASS(JianghuClueData)
 public:
  int Id = 0;
  int Secret = 0;
  Str Title;
  Str Txt;
  int Type = 0;  // 0 motive, 1 person, 2 evidence
  Str Source;
  List<int> RelationEvidence;
  List<int> RelationMotivation;
};

class JianghuSecretData : public DefBase {
  GAME_CLASS(JianghuSecretData)
 public:
  // "1,2|3|4"
  class BranchUnit : public Object {
    GAME_CLASS(BranchUnit)
   public:
    List<int> IntList1;
    List<int> IntList2;
    List<int> IntList3;
    List<Str> StrList;
  };
  class Branch : public Object {
    GAME_CLASS(Branch)
   public:
    Ref<BranchUnit> Condition;  // motives, evidence, people
    int Point = 0;              // the secret it leads to
    Ref<BranchUnit> UnLock;     // secrets, clues, people by name
  };

  int Id = 0;
  Str Name;
  Str Desc;
  Str MapStory;
  Str DoLua;
  Ref<BranchUnit> Default;
  List<Ref<Branch>> Branchs;
};

class JianghuSecretUnlockData : public Object {
  GAME_CLASS(JianghuSecretUnlockData, RECORD)
 public:
  int id = 0;
  int point = 0;  // of the branch that was chosen
};

// What the sect knows of one person.
class JHNpcData : public Object {
  GAME_CLASS(JHNpcData, RECORD)
 public:
  float favour = 0;
  int hlock = 0;  // 1: has opened their heart
  Dict<int, Str> datas = Dict<int, Str>::make();
  List<Str> KnowOther;
  Str place;
  Str knowplace;
  int Vigilance = -1;  // the day on which they are wary

  bool IsKnowInfo(g_emJHNpcDataType t) const;
  void UnlockType(g_emJHNpcDataType t, const Str& p);
  bool get_IsVigilance() const;
  void EnterVigilance();
  bool get_HeartIsLock() const { return hlock == 0; }
  void UnlockHeart();
  void AddKnowKey(const Str& key, const Str& removehead = {});
  bool CheckKnowKey(const Str& key) const { return KnowOther.Contains(key); }
};

class JianghuMgr : public IManagerModule {
  GAME_CLASS(JianghuMgr)
 public:
  static inline Ref<JianghuMgr> Instance;
  static inline Dict<Str, Ref<JianghuNpcDef>> sJHNpcs;
  static inline Dict<int, Ref<JianghuClueData>> sClues;
  static inline Dict<int, Ref<JianghuSecretData>> sSecrets;
  static inline Dict<int, List<int>> sEvidenceLink;  // clues that refer to a piece of evidence

  Dict<int, Ref<JHNpcData>> KnowNpcData = Dict<int, Ref<JHNpcData>>::make();
  List<int> UnLockClues = List<int>::make();
  List<Ref<JianghuSecretUnlockData>> UnLockSecrets = List<Ref<JianghuSecretUnlockData>>::make();
  bool NewStory = false;
  bool recheckSecretAchievent = false;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  JianghuNpcDef* GetJianghuNpcDef(const Str& name) const;
  JianghuClueData* GetClueData(int id) const { return sClues.get(id); }
  JianghuSecretData* GetSecretData(int id) const { return sSecrets.get(id); }

  // --- People by number ---
  static int JHNpcData2LocaltionSeed(int school, int rlevel, int index);
  static int JHNpcLocaltionSeed2School(int seed) { return seed / 100000; }
  void KnowNpcAllData(int /*lseed*/, bool /*msg*/ = true) { LATER("people of the outer world"); }
  Npc* GetNpc(int /*lseed*/) { return LATER("people of the outer world"), nullptr; }
  Str GetJHNpcName(int /*lseed*/, bool /*school*/, bool /*noschooljustname*/ = false) {
    return LATER("people of the outer world"), Str();
  }

  // --- What is known of them ---
  JHNpcData* GetKnowNpcData(int lseed) const { return KnowNpcData.get(lseed); }
  bool IsKnowNpc(int lseed, g_emJHNpcDataType t = {}) const;
  int GetKnowNpcDataCount(int lseed) const;
  void AddKnowNpcData(int lseed, g_emJHNpcDataType t, float f, const Str& p);

  // --- Clues and secrets (jianghu_secrets.cpp) ---
  void UnLockClue(int id, bool msg);
  bool IsClueUnLocked(int id) const { return UnLockClues.Contains(id); }
  Str GetClueTitle(int id) const;
  Str GetClueTypeName(int id) const;
  void UnlockSecrect(int id, bool msg);
  bool IsSecretUnLocked(int id) const { return recordOf(id); }
  JianghuSecretData::Branch* CheckSecretTruth(int id, const List<int>& Motivation, const List<int>& Participant,
                                              const List<int>& Evidence) const;
  JianghuSecretData::Branch* FindNearlBranch(int id, const List<int>& Participant) const;
  void SecretChange2Branch(int id, JianghuSecretData::Branch* branch);
  bool CheckRelationEvidence(int Eid, int to) const;

 private:
  JianghuSecretUnlockData* recordOf(int id) const;
  void tell(JianghuSecretData* secret);
};

}  // namespace Tolvaran
