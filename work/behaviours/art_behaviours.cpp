/*
 * Turns the arts ordered of an NPC into jobs. Where many orders share one job, firstOf goes
 * through their names; the rest pair an order with its job through jobForOwn. No order means null,
 * and the next behaviour gets its turn.
 */
#include "work/behaviours/art_behaviours.h"

#include "practice/npc_practice.h"
#include "work/behaviours/find.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

// The place in the list is the rank: with both AbsorbGong_9 and AbsorbGong_1 ordered, the one
// named earlier wins. The job receives the order that was found.
static Ref<JobBase> firstOf(Npc* npc, const char* job, std::initializer_list<const char*> orders) {
  for (auto order : orders)
    if (Command* cmd = ownOrder(npc, order)) return newJob(job, cmd);
  return nullptr;
}

Ref<JobBase> BehaviourAbsorbGong::Check(Npc* npc, int, bool) {
  // BuildBody is served by BehaviourBuildBody too, with another job, so whichever of the two is
  // asked first takes it. Moving a name in this list changes what is done first.
  return firstOf(npc, "JobAbsorbGong",
                 {"AbsorbGong_9",     "BuildBody",          "SeachSoul",        "MakePuppet",
                  "AbsorbGong_16",    "Healing_Damage",     "Healing_Physique", "Healing_Intelligence",
                  "Healing_Charisma", "Healing_Perception", "AbsorbGong_8",     "AbsorbGong_1",
                  "AbsorbGong_2",     "AbsorbGong_3",       "AbsorbGong_4",     "AbsorbGong_5",
                  "AbsorbGong_6",     "AbsorbGong_7",       "AbsorbGong_10",    "AbsorbGong_11",
                  "AbsorbGong_12",    "AbsorbGong_13",      "AbsorbGong_14",    "AbsorbGong_15",
                  "MakeSoulCrystal",  "LiuRenShensuan",     "Linhunwenzhong"});
}

Ref<JobBase> BehaviourAbsorbLing::Check(Npc* npc, int, bool) {
  auto job = firstOf(
      npc, "JobAbsorbLing",
      {"AbsorbLing_Live", "RebornSelf", "AbsorbLing_Body", "AbsorbLing_Thing", "AbsorbLing_Item", "AbsorbLing",
       "PlantGrowUp", "BuildPuppet", "SoulCrystalYouPowerUp", "SoulCrystalLingPowerUp", "ClosedDoor", "DaoCuiPowerUp"});
  // MagicNormal gets its turn only when none of the orders above is there.
  return job ? job : jobForOwn(npc, {{"MagicNormal", "JobMagicNormal"}});
}

Ref<JobBase> BehaviourBrokenNeck::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"BrokenNeck", "JobBrokenNeck"}});
}
Ref<JobBase> BehaviourBuildBody::Check(Npc* npc, int, bool) { return jobForOwn(npc, {{"BuildBody", "JobBuildBody"}}); }

Ref<JobBase> BehaviourRefiningFabao::Check(Npc* npc, int, bool) {
  // Health is required for refining and for painting charms alike.
  if (!healthy(npc)) return nullptr;
  return jobForOwn(npc, {{"RefiningFabao", "JobRefiningFabao"}, {"PaintCharm", "JobPaintCharm"}});
}
Ref<JobBase> BehaviourRobBody::Check(Npc* npc, int, bool) {
  // High and low differ in the order only; the job is the same.
  return jobForOwn(npc, {{"RobBodyHigh", "JobRobBody"}, {"RobBodyLow", "JobRobBody"}});
}

}  // namespace Tolvaran

#include "work/behaviours/art_behaviours.inc"
