#pragma once
#include "online/arena/npc_fight_online.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_YinTian;
}  // namespace SaveLoad
namespace ThingStep {
class DayCheck;
}  // namespace ThingStep

// The platform in the arena condenses spirit stones every few weeks for those who have opened it. They are won in a
// fight there, or by a disciple whom a stranger meets there, and fall on the sect's map.
class RPGYinTian : public Object {
  GAME_CLASS(RPGYinTian)
 public:
  static constexpr int YtIntervalDay = 28;

  Ref<DayCheck> NextYinTian;
  int YtState = 0;  // above 0: the player has opened it
  int HasYt = 0;    // 1: the stones are ready; -1: they are being fought for
  int AwardFromRPGCount = 0;
  Set<int> AwardedID;  // fights of the log that have been paid

  RPGYinTian();
  bool get_IsYtOpen() const { return YtState > 0; }
  bool get_HasAwardYt() const { return HasYt > 0; }
  void SetYtOpen(int open) { YtState = open; }
  bool IsAwarded(int fightid) const { return AwardedID.Contains(fightid); }
  void GetAward(int fightid);  // once
  void YtWaitFightResult();
  void YtFightResult(bool win);
  void Step(float dt);
  void Save(Ref<SL_YinTian>& e) const;
  void Load(SL_YinTian* e);
  void OverrideFromRPGMap(SL_YinTian* e);  // at home after a stay
  void DropYinTianAward(int count);
  static void FightLogCallback(const Str& shareCode, const NpcFightOnline::Log& logs);

 private:
  void watchDefences();

  bool remoteYtFightMsg = false;  // the news of the stones is out of date
  double nextCheckT = 0;          // real seconds
};

}  // namespace Tolvaran
