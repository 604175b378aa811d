/*
 * Gives the code of work small free functions with which it asks and changes other systems:
 * stories, messages, needs, fights, cultivation and the sect. Many of them first look for a
 * manager's Instance or a part of the NPC and, where it is missing, do nothing or return a neutral
 * value, so that callers needn't check. Some go straight through: releaseSkill needs a FightMgr,
 * and spendPractice an NPC that has practice. Nothing is stored here; the state lives in the
 * managers and in the NPC's own parts.
 */
#include "work/around.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "fight/fight_toils.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/achievement_mgr.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Around {

void countAchievement(int kind, int count) { AchievementMgr::count(g_emAchievementCountKind(kind), float(count)); }
void unlockAchievement(int id) { AchievementMgr::unlock(id); }
void lightHandbook(Thing* found) {
  PlayerNews::light(IllHandType::Environmental, IllHandLabel::Plant, found->def->Name);
}
static SchoolMgr* sect() { return SchoolMgr::Instance; }
static EventDriverDef* fate() { return GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr; }
// Turns the addition into a factor: a DropAddp of 0.25 gives 1.25, and without a fate drops stay
// at 1.
float dropBonus() { return fate() ? 1 + fate()->DropAddp : 1; }

void npcStory(const Str& kind, Npc* npc, Npc* other, const Str& text) {
  if (NpcMgr::Instance) NpcMgr::Instance->TriggerNpcStory(kind, npc, other, text);
}

void mapStory(const Str& name, Npc* npc, Object* about) {
  // An empty name means that there is no story to start, so an optional name can be passed as it
  // is.
  if (!name.empty() && MapStoryMgr::Instance)
    MapStoryMgr::Instance->TriggerStorySelection(name, npc, {}, nullptr, {}, about);
}
void worldEvent(int id, Npc* npc) {
  // Ids of 0 or less stand for no event.
  if (id > 0 && GameEventMgr::Instance) GameEventMgr::Instance->TriggerEvent(id, npc);
}
void visitorsEvent(int id, Npc* visitor) {
  if (id > 0 && GameEventMgr::Instance) GameEventMgr::Instance->PopEvent(id, visitor, {}, "t_vistor");
}

bool isSpirit(Thing* thing) { return thing && TongLingMgr::Instance && TongLingMgr::Instance->IsJingGuai(thing->ID); }
void spiritStory(const Str& kind, Thing* thing, Npc* npc, bool runaway) {
  // isSpirit has already made sure that the thing and the manager exist, so Instance can be used
  // here without another check.
  if (isSpirit(thing)) TongLingMgr::Instance->TriggerJingGuaiStory(kind, thing, runaway, as<Thing>(npc));
}

void runScript(const Str& script, Npc* npc, const Dict<Str, Value>& names) {
  if (!script.empty() && LuaMgr::Instance) LuaMgr::Instance->NpcDoLua(npc, script, names);
}

void showMessage(int id, Npc* npc, const Str& text, int branch, int key) {
  if (MessageMgr::Instance) MessageMgr::Instance->AddMessage(id, {npc}, text, branch, key);
}
void removeMessage(int id, Npc* npc) {
  if (MessageMgr::Instance) MessageMgr::Instance->RemoveMessage(id, {npc});
}

bool canSee(int from, int to) { return GameDefine::CanSee(from, to); }
int canShareBed(BuildingThing* bed, Npc* npc) { return GameDefine::CanShareThisBed(bed, npc); }
void injure(Npc* npc, const List<Ref<NpcDamagePackUnit>>& damages, float strength, const Str& cause) {
  GameDefine::RandomDamage(npc, damages, strength, cause, true, 1);
}
void runningLook(Npc* npc, Out<float> scale, Out<float> run) {
  RaceDef* race = npc->get_Race();
  // Without a race neither out value is assigned, so the caller has to set both beforehand.
  if (!race) return;
  scale = race->AutoSpeedScale;
  run = float(race->MonsterRun);
}
void countFreeWorkers() {
  if (NpcMgr::Instance) NpcMgr::Instance->CheckWorkFree();
}

// --- Fighting ---

ToilBase* castSkill(SkillCastData*) { return new ToilSkillCast; }
void releaseSkill(Npc* npc, SkillCastData* cast, int cloud) {
  FightSkillDef* skill = FightMgr::Instance->GetSkillDef(cast->Skill);
  // Only a skill aimed at enemies is sent to the cloud. For others, and for a skill without a
  // definition, 0 is passed instead.
  ToilSkillCast::Cast(npc, skill && skill->TargetCamp == g_emFightSkillTargetTeam::Enemy ? cloud : 0);
}
bool isFighting(Npc* npc) { return npc->FightBody && npc->FightBody->IsFighting; }
bool hasNextTarget(Npc* npc) { return npc->FightBody && npc->FightBody->FindNextTarget(); }
float attackWait(Npc* npc) { return npc->FightBody ? npc->FightBody->AttackWait : 0; }

// --- Needs and fun ---

void needChanged(Npc* npc, g_emNeedType need, float change) {
  if (npc->Needs) npc->Needs->AddNeedValue(need, change);
}
// An NPC without needs reads as 100 here and in mostNeed, so value against maximum comes out as
// full, and needLevel gives it 0, the least urgent.
float needValue(Npc* npc, g_emNeedType need) { return npc->Needs ? npc->Needs->GetNeedValue(need) : 100; }
int needLevel(Npc* npc, g_emNeedType need) { return npc->Needs ? npc->Needs->GetNeedLevel(need) : 0; }
float mostNeed(Npc* npc, g_emNeedType need) {
  NeedBase* it = npc->Needs ? npc->Needs->GetNeed(need) : nullptr;
  return it ? it->get_MaxValue() : 100;
}
float tiredOf(Npc* npc, const Str& fun) { return npc->Fun ? npc->Fun->GetTired(fun) : 0; }
void tire(Npc* npc, const Str& fun, float more) {
  if (npc->Fun) npc->Fun->AddTired(fun, more);
}
FunBase* funOf(Npc* npc, int id) { return npc->Fun ? npc->Fun->GetFunBase(id) : nullptr; }
Ref<JobBase> chooseFun(Npc* npc, Out<int> fun, bool nobuilding) {
  if (!npc->Fun) return nullptr;
  Ref<FunBase> chosen;
  auto job = npc->Fun->GetFun(chosen, nobuilding);
  // GetFun fills in the chosen fun beside the job; 0 tells the caller that none was chosen. An NPC
  // without Fun has left before this, with the out value unassigned.
  fun = chosen ? chosen->ID : 0;
  return job;
}

// --- Bodies, races, relations ---

void nameModifier(ModifierBase* modifier, const Str& name) {
  if (modifier) modifier->Name = name;
}
void underMedicine(Npc* patient, const Str& medicine, float seconds) {
  // The modifier carries the name of the medicine instead of its own. nameModifier accepts null,
  // so the result of AddModifier can go straight in.
  nameModifier(patient->AddModifier("Sys_DrugTime", 1, false, 1, seconds), medicine);
}
bool treatable(NpcDamage* damage) {
  // A damage can be treated only if its definition has a TreatConstant other than 0 and carries no
  // special label.
  return damage->def && damage->def->TreatConstant != 0 && damage->def->Lable == g_emDamageLable::None;
}
g_emBodyPartKind kindOf(NpcBodyPart* part) { return part->def ? part->def->Kind : g_emBodyPartKind{}; }
Str extraFoodTag(Npc* npc) { return npc->get_Race() ? npc->get_Race()->ExtraFoodTag : Str(); }
bool isAdult(Npc* animal) { return animal->get_Race() && animal->get_Age() >= animal->get_Race()->AdultAge; }
void talk(Npc* one, Npc* other, int times) {
  // Recorded in the relations of the other, with the first as partner; nothing is written on the
  // first one's side here.
  if (auto relations = other->get_RelationData()) relations->InteractiveToNpc(one, times);
}
bool related(Npc* one, Npc* other) {
  // Looks from one side only: what the other's own data says about the first isn't asked.
  return one->get_RelationData() && !one->get_RelationData()->GetRelationShip(other).empty();
}
Str freeMovement(RaceDef* race, Out<float> length, Out<Str> last) {
  // Animations with data of their own come before the plain FreeAni names and carry a length each.
  if (race && !race->FreeAnis.empty()) {
    List<Ref<FreeAniData>> others;
    // Leaves out the last one shown so that an animal doesn't repeat itself: of A, B and C after
    // B, the choice is between A and C.
    for (auto& it : race->FreeAnis)
      if (it->Name != last) others.Add(it);
    // If the race has nothing but the last animation, the whole list is used again, so there is
    // always one to choose from.
    auto& from = others.empty() ? race->FreeAnis : others;
    FreeAniData* chosen = from[World::RandomRange(0, from.Count())];
    length = chosen->Length;
    last = chosen->Name;
    return chosen->Name;
  }
  // For "Idle" neither length nor last is assigned; the caller's values stay.
  if (!race || race->FreeAni.empty()) return "Idle";
  // One length serves all of these names. Since last is neither read nor set on this path, the
  // same movement may come twice in a row.
  length = race->FreeLength;
  return race->FreeAni[World::RandomRange(0, race->FreeAni.Count())];
}
void expectMembers(int more) {
  if (sect()) sect()->AddSchoolData(g_emSchoolData::WaitAccept, more);
}

// --- Cultivation ---

static NpcPractice* practice(Npc* npc) { return npc->get_Practice(); }
float thunderPenalty(Npc* npc) {
  float own = practice(npc) ? practice(npc)->GetPenaltyFix2Cloud() : 0;
  // Both additions become factors, are multiplied, and the 1 is taken off again: 0.2 of its own
  // and 0.5 from the fate give 1.2 * 1.5 - 1 = 0.8. With neither the result is 0.
  return (1 + own) * (fate() ? 1 + fate()->ThunderAddion : 1) - 1;
}
void practising(Npc* npc, g_emPracticeBehaviourKind kind) {
  if (practice(npc)) practice(npc)->SetBehavourKind(kind);
}
void learnSecrets(Npc* npc, float amount) {
  if (practice(npc)) practice(npc)->AddEsotericaExp(amount, npc);
}
int godCount(Npc* npc) { return practice(npc) ? practice(npc)->GodCount : 0; }
g_emPracticeBehaviourKind practiceMode(Npc* npc) {
  return practice(npc) ? practice(npc)->PracticeMode : g_emPracticeBehaviourKind{};
}
void changePracticeMode(Npc* npc, g_emPracticeBehaviourKind mode) {
  if (practice(npc)) practice(npc)->ChangeMode(mode);
}
bool hasApprentices(Npc* npc) { return practice(npc) && !practice(npc)->ApprenticeList.empty(); }
bool isApprentice(Npc* master, int id) { return practice(master) && practice(master)->ApprenticeList.Contains(id); }
g_emGongBottleNeckType neckOf(Npc* npc) {
  GongStageNeck* neck = practice(npc) ? practice(npc)->get_CurNeck() : nullptr;
  return neck ? neck->Kind : g_emGongBottleNeckType{};
}
// Null if the NPC has no practice or its practice has no body data, so callers need a single check
// for both.
static BodyPractice* body(Npc* npc) { return practice(npc) ? practice(npc)->BodyPracticeData.get() : nullptr; }
Str partToTemper(Npc* npc) { return body(npc) ? body(npc)->RandomDoingKey() : Str(); }
bool temper(Npc* npc, const Str& part, float dt) {
  BodyPractice* his = body(npc);
  if (!his || !his->GetDoQuenchingData(part)) return his && his->DoQuenchingMap.empty();
  // Both are set before the step. DoingPart is cleared once the step reports anything but 0, while
  // LastDoingPart keeps the part.
  his->DoingPart = his->LastDoingPart = part;
  int result = his->DoQuenchingStep(dt, part);
  // 0 means that this round is still going on, so the job may call again with the next dt.
  if (result == 0) return true;
  his->DoingPart = nullptr;
  // A positive result earns labels, chosen from the data of this round. The data is then looked up
  // again, and checked for null, before its seeds are replaced by an empty list for the next
  // round.
  if (result > 0) {
    his->chooseLabels(his->GetDoQuenchingData(part));
    if (DoQuenchingData* run = his->GetDoQuenchingData(part)) run->seeds = List<int>::make();
  }
  // Tries to start the next round on the same part at once. An empty answer means that it has
  // begun; otherwise the text is the reason, which the player is told for his own NPCs only, and
  // the tempering of this part is cancelled.
  if (Str why = his->ReBeginDoQuenching(part, true); !why.empty()) {
    if (npc->get_IsRealPlayerThing())
      Stage::Get().ShowMessage(formatText(TFMgr::Get("位于{0}的淬炼已经停止。\n[color=#990000]{1}[/color]"),
                                          npc->get_BodyData()->GetPart(part)->def->DisplayName, why));
    his->CancelBodyQuenching(part);
  }
  // Reached whenever a round has ended, even if the next one has just begun, so the caller stops
  // here either way.
  return false;
}
void breathe(Npc* npc, float dt) {
  BodyPractice* his = body(npc);
  if (!his) return;
  // The present cell is noted before the time is added.
  his->SaveTunaGrid(npc->Key);
  his->AddTunaKeep(dt);
}
bool isTunaTime(Npc* npc) {
  // The hour of the day is converted to Chinese time first, because CheckTunaTime is asked in
  // those units.
  return body(npc) && body(npc)->CheckTunaTime(GameDefine::Time2ChineseTime(World::Instance->get_DayHour()));
}
// Without a sect there is no limit; otherwise the limit grows out of the sect's level.
bool roomForMembers() { return !sect() || sect()->GetNpcCount() < GameDefine::GetSchoolMaxNpc(sect()->Level); }
float neededForArt(Npc* student, const Str& art) {
  auto data = EsotericaMgr::Instance ? EsotericaMgr::Instance->GetSysEsoterica(art, true) : nullptr;
  GongDef* gong = practice(student) ? practice(student)->get_Gong() : nullptr;
  // Having a gong implies having practice, so the next line can use practice without a check. An
  // unknown art or a student without a gong costs 0.
  if (!data || !gong) return 0;
  return practice(student)->GetTreeExpNeed(data->GetRealDifficulty(gong->ElementKind), data->GetYinyang());
}
void spendPractice(Npc* npc, float dt) {
  // The NPC's own coefficient and that of the weather are added, not multiplied, so either one
  // alone is enough to use up the need.
  float depth = npc->GetPropertySecond("DeepPracticeSpeedSpecialCoefficient") +
                World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient);
  // Negative because the need is spent: a cost of 2 at a depth of 1.5 for 0.5 takes away 1.5.
  needChanged(npc, g_emNeedType::Practice, -practice(npc)->GetPracticeCost() * depth * dt);
}
void score(g_emSchoolScoreType kind, float more) {
  if (sect()) sect()->AddScore(kind, more);
}
bool schoolPractises() { return sect() && sect()->Practice; }
g_emTimePlanning timePlan() { return sect() ? sect()->GetTimePlanning() : g_emTimePlanning::None; }

}  // namespace Tolvaran::Around
