#pragma once
// Makes people out of a seed: looks, names, stories, traits, skills, clothes, and how those made together know each
// other. One object holds the slots of a new game's first disciples; everybody else who needs somebody new uses the
// statics.
#include "core/random/math_util.h"

namespace Tolvaran {

class Npc;
class NpcSkillData;
class RaceDef;
class ReincarnateData;
enum class g_emNpcSex;
enum class g_emNpcSkillType;

class NpcRandomMechine : public Object {
  GAME_CLASS(NpcRandomMechine)
 public:
  List<Ref<Npc>> npcs;

  explicit NpcRandomMechine(int count, bool frist = true);
  Npc* RandomNpc(int index, bool makerelation = false, g_emNpcSex sex = {}, int seed = 0, bool experience = false,
                 Str pname = {}, Str sname = {}, bool comenpc = false, bool NoG3 = false, Str race = {},
                 int prefabNpcID = 0, int reincarnateId = 0, bool allowRandomEx = true);
  void AddNpcSlot();
  void RemoveNpcSlot();
  void PutDownAllNpc();

  static void MakeRelation(int index, const List<Ref<Npc>>& list, bool begin);
  static bool CheckFeatureRelation(Npc* npc, const Str& relation);
  // Null when nobody of that age could be made. A seed of 0 is drawn. age: from x to y.
  static Npc* RandomNpc(const Str& race, g_emNpcSex sex = {}, int seed = 0, std::optional<Vec2> age = {},
                        const Str& pname = {}, const Str& sname = {}, bool comenpc = false, int school = 0,
                        ReincarnateData* reincarnate = nullptr, int thinkFinalCount = 0);
  static List<Ref<Npc>> RandomBestNpcs(const Str& race, int count, int level, float reincarnate = 0,
                                       int needReincarnateCount = 0);
  static Npc* MakeReincarnateNpc(int id);
  HIDDEN static void Dress(Npc* npc, ReincarnateData* person);  // of the stuff that its record names
  static Npc* RandomNpcA2H(const Str& race, float age, g_emNpcSex sex, int seed, const Str& pname, const Str& sname);
  static void RandomParent(Npc* npc);

  // --- Skills and base values (npc_random_skills.cpp) ---
  using Skills = List<g_emNpcSkillType>;
  using SkillCounts = Dict<g_emNpcSkillType, int>;
  static Skills _PremakeSkill(Npc* npc);  // those it may have
  static SkillCounts _RandomSkillLoveAdd(NpcSkillData* data, const Skills& list);
  static void _AddSkillLevelByLove(NpcSkillData* data, const Skills& list, const SkillCounts& increments);
  static void _AddFiveBaseRandomly(Npc* npc, bool skipSetValue);
  static void _PresetFiveBase(Npc* npc, int value);
  static void _AddSkillRandomly(Npc* npc, RaceDef* race, const Skills& list, const SkillCounts& increments,
                                int forceSkillLevel);
  static void MakeA2HNpcFiveBase(Npc* npc, Npc* from);
  static void MakeA2HNpcSkill(Npc* npc, int skillcount);
};

}  // namespace Tolvaran
