#pragma once
// The people of the outer world: who they are, what the sect knows of them, and the secrets among them.
// A person is a number (jianghu_npc_seed.h); who lives, is dead or away is the matter of SchoolGlobleMgr.
#include "core/random/math_util.h"
#include "core/state/puts_back.h"
#include "game/i_manager_module.h"
#include "npc/population/noted_lists.h"
#include "world/people/jh_npc_data.h"
#include "world/people/jianghu_npc_def.h"
#include "world/people/jianghu_npc_seed.h"
#include "world/people/jianghu_tables.h"

namespace Tolvaran {

class GLuaTable;
class Npc;
enum class g_emItemLable;

class JianghuSecretUnlockData : public Object {
  GAME_CLASS(JianghuSecretUnlockData, RECORD)
 public:
  int id = 0;
  int point = 0;  // of the branch that was chosen
};

class JianghuMgr : public IManagerModule {
  GAME_CLASS(JianghuMgr)
 public:
  static inline Ref<JianghuMgr> Instance;
  static const List<g_emItemLable> sItemLables;  // what people like, hate and carry
  static inline Dict<Str, Ref<JianghuNpcDef>> sJHNpcs;
  static inline Dict<int, List<Str>> sSchool2JHNpcs;
  static inline Dict<int, Ref<HobbyData>> sHabbies;
  static inline Dict<Str, List<Ref<JianghuTalkData>>> sTalkDatas;
  static inline Dict<int, Ref<JianghuClueData>> sClues;
  static inline Dict<int, Ref<JianghuSecretData>> sSecrets;
  static inline Dict<int, List<int>> sEvidenceLink;  // clues that call for a piece of evidence

  Dict<int, Ref<JHNpcData>> KnowNpcData = Dict<int, Ref<JHNpcData>>::make();
  List<int> UnLockClues = List<int>::make();
  List<Ref<JianghuSecretUnlockData>> UnLockSecrets = List<Ref<JianghuSecretUnlockData>>::make();
  bool NewStory = false;  // the player has not seen all of this yet

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;  // jianghu_tables.cpp
  void Init() override { Instance = this; }
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  JianghuNpcDef* GetJianghuNpcDef(const Str& name) const;
  HobbyData* GetHobby(int id) const { return sHabbies.get(id); }
  JianghuClueData* GetClueData(int id) const { return sClues.get(id); }
  JianghuSecretData* GetSecretData(int id) const { return sSecrets.get(id); }

  // --- People by number (jianghu_people.cpp) ---
  static int JHNpcData2LocaltionSeed(int school, int rlevel, int index);
  static Ref<JianghuNpcSeedParts> JHNpcLocaltionSeed2Data(int seed);
  static int JHNpcLocaltionSeed2School(int seed) { return JianghuNpcSeed::split(seed).s; }
  Ref<JianghuNpcDef> GetJHNpcDataByRandomSeed(int lseed) const;
  Ref<JianghuNpcDef> GetJHNpcDataBySeed(int seed) const { return GetJHNpcDataByRandomSeed(seed); }
  HIDDEN void keepLists(const JianghuMgr& home);  // in another world of the same game
  HIDDEN Meanwhile<const NotedLists*> asNoted() const { return {NotedLists::inUse, &noted_}; }
  HIDDEN Str drawName(const Str& race, g_emNpcSex sex, bool family, GMathUtl::RandomType t) const;
  Str GetJHNpcName(int lseed, bool school = false, bool noschooljustname = false) const;
  // Made anew, and not placed. A script that only wants to look at somebody gets the same person again.
  Npc* GetNpc(int lseed);
  Npc* GetNpc(int school, int rlevel, int index) { return GetNpc(JHNpcData2LocaltionSeed(school, rlevel, index)); }
  List<int> GetRandomSchoolNpcLSeeds(int school, int count, int min, int max, const Fn<bool(int)>& Con = {},
                                     int startindex = 0, bool checkleave = false, bool norandom = false);
  int GetRandomHobby(GMathUtl::RandomType rt = {}) const;  // 0: there is none

  // --- What they know and think of each other (jianghu_people.cpp) ---
  bool CheckNpcKnowOther(int who, int other, g_emJHNpcDataType t) const;
  // The first fact that they know and we don't, or None.
  g_emJHNpcDataType CheckNpcKnowOtherOnly(int who, int other, g_emJHNpcDataType from, g_emJHNpcDataType to) const;
  g_emJHNpcDataType GetNpcKnowByOtherMainType(int who, int target, g_emJHNpcDataType type) const;
  bool CheckNpcInterestOther(int who, int other) const;
  float GetFateBetween(Npc* npc1, Npc* npc2) const;

  // --- What the sect knows of them (jianghu_knowledge.cpp) ---
  JHNpcData* GetKnowNpcData(int lseed) const { return KnowNpcData.get(lseed); }
  JHNpcData* meet(int lseed);  // their record, begun if need be
  bool IsKnowNpc(int lseed, g_emJHNpcDataType t = {}) const;
  int GetKnowNpcDataCount(int lseed) const;
  void AddKnowNpcData(int lseed, g_emJHNpcDataType t = {}, float f = 0, const Str& p = {});  // f: more favour
  int UnLockJiangHuNpc(const Str& name);                                                     // 0: no such person lives
  int introduce(const Str& name);                                             // the same, and 0 if known already
  bool UnLockNpcDataKnow(int seed, g_emJHNpcDataType t, bool check = false);  // false: they have no such thing
  bool learn(int seed, g_emJHNpcDataType t);  // the same; to be tracked, those who are at home set out
  void KnowNpcAllData(int seed, bool msg = true);
  void KnowNpcAllData(Npc* npc, bool msg = true);
  Str GetNpcKnowDataDesc(int seed, g_emJHNpcDataType t, int index = 0) const;
  void noteWhereabouts(int seed, const Str& place);  // null: at home
  void noteRobbery(Npc* victim);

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
  Str whatIsAmiss(int id, const List<int>& Motivation, const List<int>& Participant, const List<int>& Evidence) const;
  void SecretChange2Branch(int id, JianghuSecretData::Branch* branch);
  bool CheckRelationEvidence(int Eid, int to) const;

  // --- Lines and actions of talks (jianghu_talks.cpp). Null only if there is not even a "Missing" line. ---
  bool TalkTagExist(const Str& tag) const { return sTalkDatas.ContainsKey(tag); }
  JianghuTalkData* GetRandomTalk(const Str& tag) const;
  JianghuTalkData* GetRandomTalk(const Str& tag, Npc* player, Npc* target) const;
  JianghuTalkData* GetRandomTalk(const List<Str>& tags, Npc* player, Npc* target) const;
  JianghuTalkData* GetRandomTalk(const List<Str>& tags, int type, const Str& bannpc) const;
  Str TalkFinish(JianghuTalkData* data, Npc* target, Npc* player);  // what came of it; "_Close" ends the talk
  GLuaTable* GetTalkActionClass(const Str& name);
  List<Str> GetTalkActionList(Npc* player, OrNull<Npc> target);

 private:
  JianghuNpcDef* templateOf(int lseed) const;
  Ref<JianghuNpcDef> identityOf(int lseed) const;
  const List<Str>& namesFor(const Str& race, g_emNpcSex sex, bool family, bool withoutMods = false) const;
  void noteLists(bool withoutMods) const;
  Str drawItem(int leastRate, int mostRate) const;
  List<Str> drawItems(int leastRate, int mostRate, const List<Str>& but) const;
  List<Ref<DropItemData>> drawTreasures(int count, int stage) const;
  JianghuSecretUnlockData* recordOf(int id) const;
  void tell(JianghuSecretData* secret);

  Npc* makeNpc(int lseed);

  std::map<int, Ref<Npc>> shownToScripts_;
  mutable NotedLists noted_;
  bool recheckSecretAchievent = false;
  Dict<Str, Ref<GLuaTable>> mapTalkActions;
  Fn<Value(Npc*, Npc*)> CheckJianghuTalkAction;
};

}  // namespace Tolvaran
