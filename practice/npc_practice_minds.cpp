// Burdens of a long cultivation: penalty for misdeeds, and what a mind clings to.
#include "core/random/grandom.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "work/enums/practice_behaviour_kind.h"

namespace Tolvaran {

// Once an obsession reaches this level, obsessionFull() says false and AddObsessionMindValue()
// returns early, so it stops growing and can't fill up again.
static constexpr int CUT = 4;  // the level at which it never comes back

// --- Penalty ---

float NpcPractice::GetPenalty() { return GodPenalty + me->GetProperty("GodPenaltyAddV"); }

// Changes the stored part only; GetPenalty() adds the property when it reads. Merit is a negative
// v and feeds Compassion by its size: -5 lowers GodPenalty by 5 and adds 5 to that obsession.
void NpcPractice::AddPenalty(float v) {
  GodPenalty += v;
  if (v < 0) AddObsessionMindValue(ObsessionId::Compassion, -v);
}

// How much guilt strengthens tribulations, or merit weakens them. Merit counts less.
float NpcPractice::GetPenaltyFix2Cloud() {
  static constexpr float TENTH = 0.099999994f;
  // Within ten points of zero the result is simply one hundredth of the penalty. Further out, the
  // first branch that applies replaces it and the later ones add to it.
  float p = GetPenalty(), a = p * 0.01f;
  if (p > 0) {
    // For 60 this gives 40 * 0.02 + 0.1 = 0.9, and the next line adds 10 * 0.01, so the result is
    // 1.0.
    if (p > 10) a = std::min(p - 10, 40.f) * 0.02f + TENTH;
    if (p > 50) a += std::min(p - 50, 450.f) * 0.01f;
    if (p > 500) a += (p - 500) * 0.005f;
  } else {
    // The merit side has the same breakpoints but flatter slopes: -60 gives -0.2 - 0.1 = -0.3,
    // then -0.005 more, against +1.0 for 60.
    if (p < -10) a = std::max(p + 10, -40.f) * 0.005f - TENTH;
    if (p < -50) a += std::max(p + 50, -450.f) * 0.0005f;
    if (p < -500) a += (p + 500) * 0.0001f;
  }
  // The floor is reached at about -3250. It keeps the factor 1 + a in thunderPenalty() at 0.2 or
  // more.
  return std::max(a, -0.8f);
}

// --- Obsessions ---

static GameDefine::ObsessionMindData* obsession(int id) { return GameDefine::sObsessionMindDatas[id]; }
static float limitOf(int id, int level) { return float(obsession(id)->Count[level]); }

// The list holds the amount first and the level second. Comparing floats exactly works because
// AddObsessionMindValue() caps the amount at this same limit. The CUT test comes first, so Count
// isn't read for that level.
bool NpcPractice::obsessionFull(int id, const List<float>& data) const {
  return !data.empty() && int(data[1]) < CUT && data[0] == limitOf(id, int(data[1]));
}

bool NpcPractice::hasObsessions() const {
  return _Gong && !me->IsGod && !me->get_IsLingShou() &&
         const_cast<NpcPractice*>(this)->get_GongStateLevel() != g_emGongStageLevel::God2;
}

void NpcPractice::AddObsessionMindValue(int id, float v) {
  // hasObsessions() has to come first: it is what proves that _Gong isn't null.
  if (!hasObsessions() || _Gong->GongKind == g_emGongKind::Body) return;
  auto& data = ObsessionMinds[id];
  if (data.empty()) data = {0, 0};
  int level = int(data[1]);
  // A full obsession waits for UpGradeObsessionMind(). Returning here also keeps its modifier and
  // message from being given a second time.
  if (level >= CUT || obsessionFull(id, data)) return;
  // With a limit of 10, an amount of 9.5 and v of 2, the amount becomes exactly 10; the surplus is
  // lost.
  data[0] = std::min(data[0] + v, limitOf(id, level));
  if (obsessionFull(id, data)) {
    me->AddModifier(obsession(id)->Modifier);
    if (me->get_IsPlayerThing())
      MessageMgr::Instance->AddMessage(MessageId::CaughtInObsession, {Ref<Thing>(me)}, obsession(id)->Name);
  }
  me->raise(g_emEvent::NpcPropertyChange);
}

void NpcPractice::RandomObsessionMind() {
  if (!ObsessionMinds.empty() || !_Gong) return;
  // The generator starts from the person's own Seed, so the draws are the same whenever this runs
  // for the same person. An id may come up twice, and its amounts then add up.
  Dwy::GRandom random{uint32_t(me->Seed)};
  for (int n = random.RandRange(0, 7); n > 0; --n) {
    int id = random.RandRange(0, 7);
    float most = limitOf(id, random.RandomPermillage(100) ? 1 : 0);
    AddObsessionMindValue(id, random.RandomPermillage(10) ? most : random.RandRange(0.f, most / 3 * 2));
  }
}

void NpcPractice::CheckObsessionMind(float dt) {
  if (!hasObsessions()) return;
  // Time is saved up to a full second and then handed on whole. Three calls with 0.4 do nothing
  // twice, and the third adds 1.2, so no time is lost between the checks.
  checkomdt += dt;
  if (checkomdt < 1) return;
  if (NpcMoodMgr* moods = me->get_MoodData()) {
    float mood = moods->get_CurMoodValue();
    if (mood > 150) {
      AddObsessionMindValue(ObsessionId::Pleasure, checkomdt);
    } else if (mood < 50) {
      AddObsessionMindValue(ObsessionId::Gloom, checkomdt);
    }
  }
  if (TouchNeck && World::Instance->get_TolSecond() - TimeEnterNeck >= 1)
    AddObsessionMindValue(ObsessionId::Anxiety, checkomdt);
  ObsessionMindSub();
  checkomdt = 0;
}

void NpcPractice::ObsessionMindSub() {
  // Calm comes only from quiet practice, and needs the Needs object to read the state of mind.
  if (PracticeMode != g_emPracticeBehaviourKind::Quiet || !me->Needs) return;
  // A need value of 90 gives 90 / 3000 / 100 = 0.0003, the share of the level's limit that is
  // taken off in one pass.
  float calm = me->Needs->GetNeedValue(g_emNeedType::MindState) / 3000 / 100;
  for (auto& [id, data] : ObsessionMinds) {
    // Full obsessions are left out: lowering one would make obsessionFull() false while its
    // modifier was still on the person.
    if (data[0] > 0 && !obsessionFull(id, data)) data[0] = std::max(0.f, data[0] - calm * limitOf(id, int(data[1])));
  }
}

// The answer is an id or -1, not a truth value. Compare it with -1, since 0 is a valid obsession.
int NpcPractice::HasObsessionMind() { return GetRandomObsessionMindCanLook(false); }

int NpcPractice::GetRandomObsessionMindCanLook(bool random) {
  std::vector<int> full;
  for (auto& [id, data] : ObsessionMinds) {
    if (obsessionFull(id, data)) full.push_back(id);
  }
  if (full.empty()) return -1;
  return full[random ? World::RandomRange(0, int(full.size())) : 0];
}

void NpcPractice::UpGradeObsessionMind(int id) {
  List<float> data = ObsessionMinds.get(id);
  if (data.empty()) return;
  me->RemoveModifier(obsession(id)->Modifier);
  data[0] = 0;
  // The amount starts again from zero under the next level's limit. Level 3 becomes 4, which is
  // CUT, and ends this obsession's growth.
  data[1] = std::min(data[1] + 1, float(CUT));
  me->raise(g_emEvent::NpcPropertyChange);
  MessageMgr::Instance->AddMessage(MessageId::ObsessionLetGo, {Ref<Thing>(me)}, obsession(id)->Name);
}

// In another body, which has none of their marks yet
void NpcPractice::showMinds() {
  LastYinyangLvl = 0;
  UpdateYinyangEffect();
  for (auto& [id, data] : ObsessionMinds)
    if (obsessionFull(id, data)) me->AddModifier(obsession(id)->Modifier);
}

void NpcPractice::ClearObsessionMind() {
  for (auto& [id, data] : ObsessionMinds) {
    // Modifiers must go before the list is cleared, because the list is the only record here of
    // which ones were given.
    if (obsessionFull(id, data)) me->RemoveModifier(obsession(id)->Modifier);
  }
  ObsessionMinds.Clear();
}

}  // namespace Tolvaran
