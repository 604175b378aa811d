#pragma once
// What an NPC feels, from what, and how content that makes it.

namespace Tolvaran {

class Npc;
class NpcMoodDef;
class NpcPropertyMgr;
namespace SaveLoad {
class SL_NpcPropertyMgr;
}  // namespace SaveLoad

class NpcMood : public Object {
  GAME_CLASS(NpcMood, RECORD)
 public:
  int ID = 0;
  bool IsVaild = true;
  Str Group;
  Ref<NpcMoodDef> def;
  float KeepTime = 0;    // seconds it has lasted
  float LastDeepen = 0;  // world time
  Str ExDesc;
  int Stack = 1;
};

class NpcMoodMgr : public Object {
  GAME_CLASS(NpcMoodMgr)
 public:
  static constexpr float Highest = 200;  // of RealMoodValue
  Ref<NpcPropertyMgr> Mgr;
  int MID = 1;
  int GetMoodLastF = -1;  // frame of the last count
  float LastRMood = 0;
  float RealMoodValue = 60;
  float m_fMoodValue = 20;
  float m_fMoodComplexity = 0;
  Dict<Str, List<Ref<NpcMood>>> MoodList = Dict<Str, List<Ref<NpcMood>>>::make();
  Dict<int, Ref<NpcMood>> m_mapId2Mood = Dict<int, Ref<NpcMood>>::make();
  Dict<Str, float> MoodValueTol = Dict<Str, float>::make();  // what each mood takes
  float randomtime = 0;
  int RuningMoodCount = 0;
  bool MeetMoodDemand = true;  // nothing weighs on it

  NpcMoodMgr() = default;
  explicit NpcMoodMgr(NpcPropertyMgr* mgr) : Mgr(mgr) {}

  float get_CurMoodValue();  // to which the felt one moves
  float get_MoodComplexity() const;
  NpcMood* AddMood(const Str& name, const Str& ex = {});
  void RemoveMood(NpcMood* mood);
  void RemoveMood(int id) { RemoveMood(m_mapId2Mood.get(id).get()); }
  void RemoveMoodByGroup(const Str& group);
  void RemoveTimeMood();
  void RemoveAllMood();
  void Reborn();
  bool UpdateMood(int id);
  bool CheckMood(const Str& group) const { return !MoodList.get(group).empty(); }
  NpcMoodDef* GetRandomMood(int t = 0);  // 0 any, 1 good, 2 bad
  void CheckMeetMoodDemand();
  void UpdateMoodComplexity();
  void BeOverride(NpcMoodMgr* from);
  HIDDEN void moveTimes(float seconds);  // on another map's clock
  void Step(float dt);
  void GetSaveData(SL_NpcPropertyMgr* data);
  void AfterLoad(SL_NpcPropertyMgr* data);

 private:
  Npc* me() const;
  void count(NpcMoodDef* def, float x);
  void apply(NpcMoodDef* def, const Str& group);
  void deepen(NpcMood* mood);
  void unApply(NpcMood* mood);
  void countAnew();
  void changed();
  void age(float dt);
  void catchUp();
  void forgetAging();
  void follow(float dt);
  float steppedMoodValue();
  void considerStrike(float before);

  List<Ref<NpcMood>> aging_;  // of m_mapId2Mood, those that pass or deepen
  bool agingKnown_ = false;
  int waited_ = 0;  // steps of the length waitedStep_ that the moods were not told of
  int mayWait_ = 0;
  float waitedStep_ = 0;
  float nextDeepening_ = 0;  // world time
  float askedSecond_ = 1, askedAt_ = 0, base_ = 0, factor_ = 0;
  bool maySulk_ = true;  // a message may tell of low spirits
};

}  // namespace Tolvaran
