/*
 * Holds what one NPC has learnt as a map from skill kind to a unit of base level, liking,
 * experience and ban. A unit's effective level is worked out on reading from its base and two
 * additions, so no stored level can fall out of step. The owner links the property manager through
 * Init, since construction leaves Mgr unset.
 */
#pragma once

namespace Tolvaran {

class NpcPropertyMgr;
enum class g_emNpcSkillType;

// What an NPC has learnt, and how much it likes doing it.
class NpcSkillData : public Object {
  GAME_CLASS(NpcSkillData)
 public:
  class NpcSkillUnit : public Object {
    GAME_CLASS(NpcSkillUnit, RECORD)
   public:
    g_emNpcSkillType Type = {};
    int BaseLevel = 0;
    int Love = 0;
    float Exp = 0;
    bool Ban = false;
    int Addv = 0;   // within the limit of 20 levels
    int Addv2 = 0;  // beyond it

    // Only the sum of BaseLevel and Addv is clamped. With 18, 5 and an Addv2 of 3, 23 is cut to 20
    // and the result is 23.
    UNSAVED int get_Level() const { return Addv2 + std::clamp(BaseLevel + Addv, 0, 20); }
    // Follows the effective level, so changing either addition moves this threshold too.
    UNSAVED float get_MaxExp() const { return GetMaxExp(get_Level()); }
    static float GetMaxExp(int level);
    bool AddExp(float v);  // whether a level was reached
  };

  Ref<NpcPropertyMgr> Mgr;
  SAVED Dict<g_emNpcSkillType, Ref<NpcSkillUnit>> m_mapSkills = Dict<g_emNpcSkillType, Ref<NpcSkillUnit>>::make();

  void Init(NpcPropertyMgr* mgr) { Mgr = mgr; }
  // The Ref in the map owns the unit; the caller gets a bare pointer.
  NpcSkillUnit* GetSkill(g_emNpcSkillType kind) const { return m_mapSkills.get(kind); }
  int GetSkillLevel(g_emNpcSkillType kind) const;
  int GetSkillMaxLevel(g_emNpcSkillType kind) const;
  int GetSkillLove(g_emNpcSkillType kind) const;
  bool IsBanSkill(g_emNpcSkillType kind) const;
  Vec2 GetSkillEvaluate(g_emNpcSkillType kind) const;  // ability and most possible
  void AddSkillExp(g_emNpcSkillType kind, float v);
  void AddSkillBaseLevel(g_emNpcSkillType kind, int v, bool oncreate = false);
  void AddSkillLove(g_emNpcSkillType kind, int v, bool oncreate = false);
  void AddSkillLevelAddion(g_emNpcSkillType kind, int v);
  void AddAllSkillLevelAddion(int v);
  void AddSkillLevelOverAddion(g_emNpcSkillType kind, int v);
  void BanSkill(g_emNpcSkillType kind, bool b = true);
  void CreateSkillUnitIfNotExist(g_emNpcSkillType kind);
  void RemoveSkillEvaluate(g_emNpcSkillType kind);
  void FixSkillData();
  Ref<NpcSkillData> Copy() const;

 private:
  NpcSkillUnit* unit(g_emNpcSkillType kind);
  void tell() const;
  void report(NpcSkillUnit* skill, bool levelUp) const;
};

}  // namespace Tolvaran
