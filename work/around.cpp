#include "work/around.h"

#include "things/spirits/tong_ling_mgr.h"
#include "things/thing.h"
#include "work/jobs/job_base.h"

namespace Tolvaran::Around {

void record(Record, const List<Value>&, int) { LATER("the record book"); }
void countAchievement(int, int) { LATER("counting towards achievements"); }
void unlockAchievement(int) { LATER("unlocking achievements"); }
void lightHandbook(Thing*) { LATER("the handbook: what was found"); }
float dropBonus() { return LATER("the fate's bonus on what is gained"), 1.f; }

void npcStory(const Str&, Npc*, Npc*, const Str&) { LATER("small stories of NPCs"); }

bool isSpirit(Thing* thing) {
  return thing && TongLingMgr::Instance && TongLingMgr::Instance->IsJingGuai(thing->ID);
}
void spiritStory(const Str& kind, Thing* thing, Npc* npc, bool runaway) {
  if (isSpirit(thing)) TongLingMgr::Instance->TriggerJingGuaiStory(kind, thing, runaway, as<Thing>(npc));
}

void runScript(const Str& script, Npc*, const Dict<Str, Value>&) {
  if (!script.empty()) LATER("scripts of orders");
}

void showMessage(int, Npc*, const Str&, int, int) { LATER("messages about work"); }
void removeMessage(int, Npc*) { LATER("messages about work"); }

bool canSee(int, int) { return LATER("lines of sight"), true; }
int canShareBed(BuildingThing*, Npc*) { return LATER("who shares a bed"), 1; }
void injure(Npc*, const List<Ref<NpcDamagePackUnit>>&, float, const Str&) { LATER("injuries at work"); }
void runningLook(Npc*, Out<float>, Out<float>) { LATER("how races run"); }
void countFreeWorkers() { LATER("counting who is free for which work"); }
bool hasNextTarget(Npc*) { return LATER("whom an NPC fights next"); }
bool isFighting(Npc*) { return LATER("whether an NPC is fighting"); }
void needChanged(Npc*, g_emNeedType, float) { LATER("the needs of NPCs"); }
float needValue(Npc*, g_emNeedType) { return LATER("the needs of NPCs"); }
int needLevel(Npc*, g_emNeedType) { return LATER("the needs of NPCs"); }
float mostNeed(Npc*, g_emNeedType) { return LATER("the needs of NPCs"), 100.f; }
float tiredOf(Npc*, const Str&) { return LATER("being tired of one's fun"); }
void tire(Npc*, const Str&, float) { LATER("being tired of one's fun"); }
FunBase* funOf(Npc*, int) { return LATER("the fun of NPCs"); }
void practising(Npc*, g_emPracticeBehaviourKind) { LATER("how an NPC practises"); }
void learnSecrets(Npc*, float) { LATER("experience in a method"); }
void underMedicine(Npc*, const Str&, float) { LATER("medicine that works"); }
bool treatable(NpcDamage*) { return LATER("which wounds can be treated"); }
g_emBodyPartKind kindOf(NpcBodyPart*) { return LATER("kinds of body parts"); }
Str extraFoodTag(Npc*) { return LATER("what races eat besides"); }
void expectMembers(int) { LATER("the sect's expected members"); }
void talk(Npc*, Npc*, int) { LATER("talks among people"); }
bool related(Npc*, Npc*) { return LATER("relations among people"); }
Str freeMovement(RaceDef*, Out<float>, Out<Str>) { return LATER("what animals do when they rest"), "Idle"; }
float thunderPenalty(Npc*) { return LATER("what makes a tribulation harder"); }
bool isAdult(Npc*) { return LATER("when animals are grown up"); }
float attackWait(Npc*) { return LATER("when an enemy attacks"); }
int godCount(Npc*) { return LATER("ascensions"); }
g_emPracticeBehaviourKind practiceMode(Npc*) { return LATER("how an NPC practises"); }
void changePracticeMode(Npc*, g_emPracticeBehaviourKind) { LATER("how an NPC practises"); }
bool isTunaTime(Npc*) { return LATER("the hours of breathing practice"); }
bool hasApprentices(Npc*) { return LATER("apprentices"); }
bool isApprentice(Npc*, int) { return LATER("apprentices"); }
g_emGongBottleNeckType neckOf(Npc*) { return LATER("bottlenecks"); }
Ref<JobBase> chooseFun(Npc*, Out<int>, bool) { return LATER("choosing one's fun"); }
bool schoolPractises() { return LATER("whether the sect practises"); }
g_emTimePlanning timePlan() { return LATER("the sect's plan of the day"); }

}  // namespace Tolvaran::Around
