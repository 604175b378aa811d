// What happens when two meet: greetings, talks, quarrels, fights, love.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_interactive_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "story/messages/message_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/talk_jobs.h"

namespace Tolvaran {

namespace {

using Talk = g_emNpcInteractiveKind;
using Race = g_emNpcRaceType;

// What remains of a talk: a favour, a mood and some experience.
struct Trace {
  // Null means that the talk leaves no trace of this sort.
  const char* favour = nullptr;
  const char* mood = nullptr;
  const char* experience = nullptr;
};

// Both sides get the same trace except for Amuse, where only the receiving one gains a favour.
// FightToNpc builds its own names from the favours given here.
Trace traceOf(Talk kind, bool receiving) {
  switch (kind) {
    case Talk::SayHello: return {"SayHi", "SayHi", "WorkKindEXPValue_SayHi"};
    case Talk::Talk: return {"AfterTalk", "AfterTalk", "WorkKindEXPValue_Talk"};
    case Talk::DeepTalk: return {"DeepTalk", "DeepTalk", "WorkKindEXPValue_DeepTalk"};
    case Talk::Neglect: return {"Neglect", "Neglect"};
    case Talk::Quarrel: return {"Quarrel", "Quarrel"};
    case Talk::Insult: return {"Insult", "Insult"};
    case Talk::Declaration: return {nullptr, nullptr, "WorkKindEXPValue_Love"};
    case Talk::Amuse: return {receiving ? "AmuseME" : nullptr};
    case Talk::BeDeclaration: return {"BeDeclaration"};
    case Talk::Intimacy:
    case Talk::Tenderness: return {nullptr, "SocialContact9"};
    default: return {};
  }
}

// Draws by percent; what is missing to a hundred is nothing.
Talk drawKind(const Dict<int, List<float>>& table, int level, std::initializer_list<Talk> kinds) {
  // Weights belong to kinds by position, so the order in the caller's list must match the table.
  // With weights 50, 30 and 10, a draw of 65 passes 50 and stops at 80, the second kind; a draw of
  // 95 lies beyond the sum of 90 and gives None.
  auto& weights = table.at(level);
  float drawn = World::RandomRange(0.f, 100.f), sum = 0;
  int i = 0;
  for (Talk kind : kinds) {
    sum += weights[i++];
    if (sum >= drawn) return kind;
  }
  return Talk::None;
}

void tellStory(const Str& name, Npc* who, Npc* other, bool noEffect = true) {
  NpcMgr::Instance->TriggerNpcStory(name, who, other, {}, noEffect);
}

void post(int id, Npc* me, Npc* him, int branch = -1) {
  MessageMgr::Instance->AddMessage(id, {Ref<Thing>(me)}, him->GetName(), branch);
}

// A job without a definition counts as busy, and so does someone without a job engine. That lets
// talk() use the engine unchecked after this test.
bool idle(Npc* npc) {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  return npc->JobEngine && (!job || (job->jobdef && job->jobdef->Name == "JobFree"));
}

void talk(Npc* who, Npc* to, bool fought) {
  if (Ref<JobBase> job = newJob<JobTalk>(to, fought)) who->JobEngine->BeginJob(job);
}

}  // namespace

// Sorts a meeting by race. The direction counts: an animal may approach a person, but a person who
// approaches an animal gets false, like other pairs not listed here.
bool NpcRelation::InteractiveToNpc(Npc* him, int happenLevel) {
  Race mine = me()->get_RaceType(), his = him->get_RaceType();
  if (mine == Race::Animal && his == Race::Animal) return InteractiveToNpc_AnimalToAnimal(him, happenLevel);
  if (mine == Race::Animal && his == Race::Wisdom) {
    InteractiveToNpc_AnimalToWisdom(him, happenLevel);
    return true;
  }
  if (mine != Race::Wisdom || his != Race::Wisdom) return false;
  InteractiveToNpc_WisdomToWisdom(him, happenLevel);
  return true;
}

// One meeting between two people: love first if there is a bond for it, then an ordinary talk,
// perhaps a fight, perhaps a new love. An exception is logged and ends the meeting, but what was
// done before it stays done.
void NpcRelation::InteractiveToNpc_WisdomToWisdom(Npc* him, int happenLevel) try {
  if (!him) return;
  // Only a meeting with happenLevel 0 waits for the pair's next time. Any other value skips the
  // wait and picks the row of the ordinary talk table itself.
  if (happenLevel == 0 && World::Instance->get_TolSecond() < interaction(him)->nexttime) return;
  NpcRelation* his = him->get_RelationData();
  int level = GetSocialContactLevel(him);
  auto names = GetRelationShip(him);
  bool open = true;
  if (names.Contains("Fancy")) {
    if (LikeInteractive(level, him)) return;
    // Nothing came of the love part, so the ordinary talk goes on, but closed to falling in love
    // anew in considerLove.
    open = false;
  }
  if (names.Contains("Lover") || names.Contains("Spouse")) {
    if (LoverInteractive(level, him)) return;
    open = false;
  }

  Talk kind = drawKind(GameDefine::SocialContactRate, happenLevel ? happenLevel : level,
                       {Talk::SayHello, Talk::Talk, Talk::DeepTalk, Talk::Neglect, Talk::Quarrel, Talk::Insult});
  if (kind == Talk::None) return;
  // Each side keeps its own record, so the talk is entered twice, with him as the receiving one.
  InteractiveToNpc(him, kind, {}, false);
  his->InteractiveToNpc(me(), kind, {}, true);

  // The higher of the two properties is added to the base. A quarrel with 0.05 and 0.02 gives
  // 0.003 + 0.05 = 0.053. The property can thus turn even a greeting into a fight.
  float chance = kind == Talk::Quarrel ? 0.003f : kind == Talk::Insult ? 0.01f : 0;
  chance += std::max(me()->GetPropertySecond(u"FightingProbabilityAddValue"_hash),
                     him->GetPropertySecond(u"FightingProbabilityAddValue"_hash));
  bool fought = World::RandomRate(chance);
  if (fought) {
    FightToNpc(him, kind);
    his->FightToNpc(me(), kind);
  }
  // The talk has already had its effects. If either is busy, just the jobs that show it are left
  // out.
  if (idle(me()) && idle(him) && me()->Key != him->Key) {
    talk(me(), him, fought);
    talk(him, me(), fought);
  }
  considerLove(him, level, names, open);
} catch (const std::exception& e) { KLog::Err("{0}", e.what()); }

void NpcRelation::considerLove(Npc* him, int level, const List<Str>& names, bool open) {
  if (!open || (me()->get_Sex() == him->get_Sex() && World::RandomRate(0.99f))) return;
  if (!mayLove(*me(), *him)) return;
  for (auto& name : names) {
    // One existing bond that forbids falling in love is enough to stop it.
    if (NpcMgr::Instance->GetRelationDef(name)->FailInLove < 1) return;
  }
  // A level of 0 or less adds nothing. Level 2, no rate on the map and a charisma of 5 give about
  // 0.00033 + 0.005 = 0.0053.
  float chance = std::clamp(float(level) / 3, 0.f, 1.f) * 0.0005f +
                 me()->get_map()->GetMapProperty(g_emMapProperty::LoveRate) + him->PropertyMgr->get_Charisma() * 0.001f;
  for (const char* bond : {"Fancy", "Spouse", "Lover"}) {
    if (!m_mapRelationShips.ContainsKey(bond)) continue;
    // Cut once, however many of the three bonds are found, hence the break. The 0.0053 from above
    // becomes 0.0000053.
    chance /= 1000;
    break;
  }
  if (!World::RandomRate(chance)) return;
  FailinLove(him);
  me()->AddMood("FailInLove", him->GetName());
  AchievementMgr::unlock(AchievementId::Unrequited);
  post(15, me(), him);
}

// True means that the meeting is used up. On false the caller goes on to an ordinary talk.
bool NpcRelation::LikeInteractive(int level, Npc* him) {
  if (!mayLove(*me(), *him)) return false;
  Talk kind = drawKind(GameDefine::LikeSocialContactRate, level, {Talk::Declaration, Talk::Amuse, Talk::BeDeclaration});
  if (kind == Talk::Amuse) {
    InteractiveToNpc(him, kind, {}, false);
    him->get_RelationData()->InteractiveToNpc(me(), kind, "1", true);
  } else if (kind == Talk::Declaration) {
    declareLove(him, level);
  }
  return kind != Talk::None;
}

// Settles the answer first, then changes moods and bonds, tells both sides' stories and enters the
// talk for each.
void NpcRelation::declareLove(Npc* him, int level) {
  NpcRelation* his = him->get_RelationData();
  float chance = 0;
  // If the check finds a "Lover" relation for either of them, the chance stays 0 and the answer is
  // a refusal.
  if (!NpcRandomMechine::CheckFeatureRelation(me(), "Lover") && !NpcRandomMechine::CheckFeatureRelation(him, "Lover")) {
    // Someone who already fancies me accepts for certain. Otherwise both levels count: 2 and 1
    // give 3 / 6 * 0.1 = 0.05, plus the map's rate.
    chance = his->GetRelationShip(me()).Contains("Fancy")
                 ? 1
                 : std::clamp(float(level + his->GetSocialContactLevel(me())) / 6, 0.f, 1.f) * 0.1f +
                       me()->get_map()->GetMapProperty(g_emMapProperty::LoveRate);
  }
  AchievementMgr::unlock(AchievementId::CompanionsOnTheWay);
  bool accepted = World::RandomRate(chance);
  const Str answer = accepted ? "Succeed" : "Failed";
  if (accepted) {
    me()->AddMood("SocialContact15", him->GetName());
    him->AddMood("SocialContact15", me()->GetName());
    RemoveRelationShip(him, "Fancy");
    his->RemoveRelationShip(me(), "Fancy");
    // Added from my side only; his side can gain the bond through the links of its definition.
    AddRelationShip(him, "Lover");
  } else {
    me()->AddMood("SocialContact14", him->GetName());
  }
  tellStory("Social_Declaration" + answer, me(), him);
  tellStory("Social_BeDeclaration" + answer, him, me());
  AchievementMgr::unlock(accepted ? AchievementId::OfOneHeart : AchievementId::NotForMe);
  post(17, me(), him, accepted ? 0 : 1);
  if (!accepted && World::RandomRate(0.2f)) {
    RemoveRelationShip(him, "Fancy");
    post(16, me(), him);
  }
  MutationMgr::Instance->MutationDeclaration(me(), him, accepted);
  Str reply = TFMgr::Get(accepted ? "同意" : "拒绝");
  InteractiveToNpc(him, Talk::Declaration, reply, false);
  his->InteractiveToNpc(me(), Talk::BeDeclaration, reply, true);
}

// False, when love isn't allowed or nothing is drawn, sends the caller on to an ordinary talk.
bool NpcRelation::LoverInteractive(int level, Npc* him) {
  if (!mayLove(*me(), *him)) return false;
  Talk kind = drawKind(GameDefine::LoverSocialContactRate, level, {Talk::Intimacy, Talk::Tenderness});
  if (kind == Talk::None) return false;
  InteractiveToNpc(him, kind, {}, false);
  him->get_RelationData()->InteractiveToNpc(me(), kind, {}, true);
  return true;
}

// One side's part in a talk. The first talk of a pair only decides when they talk again.
void NpcRelation::InteractiveToNpc(Npc* him, Talk kind, const Str&, bool receiving) {
  // Relies on the order of the enum: a kind placed after Fight is checked by mayLove, one placed
  // before it is not.
  if (kind == Talk::None || (kind > Talk::Fight && !mayLove(*me(), *him))) return;  // after it come those of love
  NpcInteractiveData* data = interaction(him);
  float now = World::Instance->get_TolSecond();
  // Zero marks a pair without a time yet. No favour, mood or experience comes of this call; the
  // next may follow within 100 seconds.
  if (data->nexttime == 0) {
    data->nexttime = now + World::RandomRange(0.f, 100.f);
    return;
  }
  // The better two fit, the sooner they talk again. K of 1 gives 0.02 of a day and K of 0 gives
  // 0.1867, each times 0.5 to 1.5.
  data->nexttime = World::RandomRange(0.5f, 1.5f) * ((1 - GetRelationK(him)) * 0.1667f + 0.02f) * DaySeconds + now;
  // declareLove has already told the stories of these two kinds, with the answer in their names.
  if (kind != Talk::Declaration && kind != Talk::BeDeclaration)
    tellStory(Str("Social_") + enumOf<Talk>()->nameOf(int(kind)), me(), him);
  Trace trace = traceOf(kind, receiving);
  if (trace.favour) AddFavour(him, trace.favour);
  if (trace.mood) Mgr->MoodData->AddMood(trace.mood, him->GetName());
  if (trace.experience)
    Mgr->SkillData->AddSkillExp(g_emNpcSkillType::SocialContact, Mgr->GetProperty(trace.experience));
  if (me()->view) me()->view->AddTalk();
}

// One side's part in a fight, so the caller runs it for both. The story is told for each kind, but
// favour and mood need a talk up to Insult, whose favour name is extended: Quarrel gives
// "QuarrelFight".
void NpcRelation::FightToNpc(Npc* him, Talk kind) {
  tellStory("Social_Fight", me(), him, false);
  if (kind == Talk::None || kind > Talk::Insult) return;
  Str name = Str(traceOf(kind, false).favour) + "Fight";
  AddFavour(him, name);
  Mgr->MoodData->AddMood(name, him->GetName());
}

// --- Animals ---

bool NpcRelation::CheckInteractiveCD(Npc* him) const {
  // Only looks and makes no record, so someone not met before is ready at once.
  NpcInteractiveData* data = GetInteractiveData(him->ID);
  return !data || World::Instance->get_TolSecond() >= data->nexttime;
}

void NpcRelation::AddInteractiveCD(Npc* him) {
  // Between 3600 and 3700 seconds from now.
  interaction(him)->nexttime = World::Instance->get_TolSecond() + 3600 + World::RandomRange(0.f, 100.f);
}

// The wait is kept in the person's record under the animal's ID, so each animal has its own.
void NpcRelation::InteractiveToNpc_AnimalToWisdom(Npc* him, int) {
  NpcRelation* his = him->get_RelationData();
  if (!his->CheckInteractiveCD(me())) return;
  NpcMgr& mgr = *NpcMgr::Instance;
  Str story = "WisdomWithAnimal_Story", own = story + "_" + me()->RaceDefName;
  if (mgr.HasNpcStoryDef(own)) {
    float general = mgr.GetNpcStoryDef(story)->Rate, special = mgr.GetNpcStoryDef(own)->Rate;
    // Draws between the general story and the one for this race by their rates. With 1 and 3, a
    // draw up to 3 out of 4 picks the race's own.
    if (World::RandomRange(0.f, general + special) <= special) story = own;
  }
  mgr.TriggerNpcStory(story, him, me(), {}, false, /*test=*/true);
  his->AddInteractiveCD(me());
}

// False says that this partner doesn't suit: another race, too young, the same sex or a female who
// can't conceive now. True comes when the hindrance lies with me or the race, when the roll fails,
// or when a pregnancy begins.
bool NpcRelation::InteractiveToNpc_AnimalToAnimal(Npc* him, int) {
  if (me()->get_IsBrPregnant()) return true;
  if (me()->RaceDefName != him->RaceDefName) return false;
  RacePregnant* breeding = him->get_Race()->racePregnant;
  if (!breeding || breeding->PregnantTime <= 0) return true;
  float adult = float(me()->get_Race()->AdultAge);
  if (me()->get_Age() < adult) return true;
  if (him->get_Age() < adult || me()->get_Sex() == him->get_Sex()) return false;
  Npc* female = me()->get_Sex() == g_emNpcSex::Female ? me() : him;
  double now = World::Instance->TolSecondD;
  if (female->get_IsBrPregnant() || (female->npcPregnant && female->npcPregnant->NextCanPregnantTime > now))
    return female == me();
  float rate = breeding->PregnantRate + me()->get_map()->GetMapProperty(g_emMapProperty::AnimalPregnantRate);
  // A rate of 0.3 ends here in 70 of 100 tries. From 1 upwards there is no roll and it succeeds
  // for sure.
  if (rate < 1 && World::RandomRate(1 - rate)) return true;
  // The record may be there from before, as it also holds the time of the next possible pregnancy,
  // so it is made only if missing.
  if (!female->npcPregnant) female->npcPregnant = new Pregnant;
  female->npcPregnant->IsPregnant = true;
  female->npcPregnant->PregnantTime = now;
  female->raise(g_emEvent::ThingUpdate);
  return true;
}

}  // namespace Tolvaran
