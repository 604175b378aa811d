/*
 * Chooses and starts the skills of an NPC whose fight runs in stages. Entering a stage sorts its
 * skills into normal, event and check lists; events and fulfilled checks put casts into NeedCasts,
 * and OnStep takes a ready cast from there, or else draws a normal skill, whenever the fight job
 * idles. DoSkill turns the choice into a toil of that job and notes the time for the cooldown.
 * Death bypasses the queue. The part step at the end keeps a separate NPC at the place of its
 * parent and destroys it when the parent is gone.
 */
#include "fight/npc_fight_driver.h"

#include "core/containers/list_util.h"
#include "core/object/values_as.h"
#include "core/text/convert.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/skill_type.h"
#include "fight/fight_driver_mgr.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/toils/fight_toils.h"

namespace Tolvaran {

using Event = g_emFightDriverEvent;
using Skill = FightDriverStageSkill;

namespace {

// Draws by weight. Whoever has none ends the list and takes what is left.
template <class List_>
Skill* drawByRate(const List_& skills, float total) {
  // With rates 2 and 3 the total is 5: a draw of 1.5 stops at the first skill, a draw of 4 at the
  // second.
  float rest = World::RandomRange(0.f, total), sum = 0;
  for (auto& skill : skills) {
    sum += skill->Rate;
    if (skill->Rate == 0 || sum >= rest) return skill;
  }
  return nullptr;
}

}  // namespace

void NpcFightDriver::OnEnter(Npc* t, const List<Value>& objs) {
  drivername = objs.empty() ? Str() : objs[0].to<Str>();
  me = t;
  InitDriver();
}
void NpcFightDriver::OnAfterLoad(Npc* t) {
  // Only the name, the stage and the like are saved; me must be set before InitDriver, which
  // passes it on with the stage event.
  me = t;
  InitDriver();
}
void NpcFightDriver::OnLeave(Npc*, const List<Value>&) {
  // Must be the very delegate that InitDriver registered, so listener_ may not be replaced in
  // between.
  if (EventMgr::Instance) EventMgr::Instance->RemoveEvent(g_emEvent::FightDriverEvent, listener_);
}

void NpcFightDriver::InitDriver() {
  def = FightDriverMgr::Instance->GetDef(drivername);
  if (!def) def = new FightDriverDef;  // who knows no skill can still die
  // A new driver comes with stage -1, which is clamped to 0, starts the stage clock and announces
  // the change from -1. One loaded in stage 2 stays in 2, rebuilds its lists, keeps its saved
  // StageStartTime and announces nothing.
  ChangeState(stageIndex, true);
  listener_ = method(this, &NpcFightDriver::OnFightDriverEvent);
  if (EventMgr::Instance) EventMgr::Instance->RegisterEvent(g_emEvent::FightDriverEvent, listener_);
}

void NpcFightDriver::ChangeState(int index, bool load) {
  // Without stages, Count() - 1 is -1; the max keeps the upper bound from falling below 0, which
  // std::clamp does not allow.
  index = std::clamp(index, 0, std::max(def->Stages.Count() - 1, 0));
  if (index == stageIndex && !load) return;
  TempSave["_Stage"] = index;
  if (index != stageIndex) StageStartTime = World::now();
  normal_ = List<Ref<Skill>>::make();
  checks_ = List<Ref<Skill>>::make();
  events_ = Dict<Event, List<Ref<Skill>>>::make();
  weight_ = 0;
  auto onEvent = [&](Event event, Skill* skill) {
    auto& list = events_[event];
    // A new entry holds a null list, which has to be made before the first Add.
    if (!list) list = List<Ref<Skill>>::make();
    list.Add(skill);
  };
  if (index < def->Stages.Count())
    for (auto& skill : def->Stages[index]->Skills) switch (skill->Type) {
        case SkillType::Normal:
          normal_.Add(skill);
          weight_ += skill->Rate;
          break;
        case SkillType::Event: onEvent(toValue<Event>(skill->sParam1), skill); break;
        case SkillType::Check: checks_.Add(skill); break;
      }
  // Every stage gets this skill, even one without skills of its own. It is added last, so a Death
  // skill of the stage comes first. It has no place in def->Stages, which is why it is done
  // directly and never queued by number.
  Ref<Skill> die = new Skill;
  die->Name = def->DieSkill.empty() ? Str("normal_die") : def->DieSkill;
  die->Type = SkillType::Event;
  die->sParam1 = "Death";
  onEvent(Event::Death, die);

  // The new stage is in place before the event goes out, so listeners that look at stageIndex
  // already see it.
  int before = std::exchange(stageIndex, index);
  if ((!load || before == -1) && EventMgr::Instance)
    EventMgr::Instance->FightDriverEventTrigger(Event::ChangeStage, me, before, 0, {}, {}, nullptr, 0);
}

// The job of a fight idles when nothing is left to do but wait for a skill.
static bool waitsForSkill(JobBase* job) {
  if (!job || job->jobdef->Name != "JobFightDriver" || job->m_lisToils.empty()) return false;
  // The idle toil must be both current and last; a toil waiting behind it means that a skill has
  // been chosen already.
  ToilBase* last = job->m_lisToils[job->m_lisToils.Count() - 1];
  return last == job->GetCurToil() && last->Flag == "idle";
}

ThingStepRes NpcFightDriver::OnStep(Npc* t, float) {
  if (t->get_IsDeath()) return ThingStepRes::emContinue;
  // The view may appear later than the NPC, so this is tried at each step until it has been sent
  // once.
  if (!shown_ && t->view) {
    t->view->SendMessage2ViewHelper("ChangeFightState", stageIndex);
    shown_ = true;
  }
  int from, fkey;
  if (waitsForSkill(t->JobEngine ? t->JobEngine->get_CurJob() : nullptr))
    if (Skill* skill = FindSkill(from, fkey)) DoSkill(skill, from, false, fkey);
  return ThingStepRes::emContinue;
}

// --- Choosing ---

bool NpcFightDriver::partIsThere(Skill* skill) const {
  return skill->FightPart.empty() || me->CheckFightPart(skill->FightPart);
}

bool NpcFightDriver::CheckSkillCast(Skill* skill) const {
  // Without a cooldown nothing else is looked at, neither the protected time nor the fight part.
  if (skill->CoolDown == 0) return true;
  // A cooldown of 10 after a cast at 100 refuses until 110. A negative one refuses for good after
  // the first cast. Skills with the same GetCDName() share the entry.
  if (const float* last = SkillCastTime.find(skill->GetCDName()))
    if (skill->CoolDown < 0 || World::now() - *last < skill->CoolDown) return false;
  return !(skill->ProtectTime > 0 && World::now() - StageStartTime < skill->ProtectTime) && partIsThere(skill);
}

bool NpcFightDriver::conditionHolds(Skill* skill) const {
  float value;
  if (skill->sParam1 == "LingP") {
    // 30 of 120 gives 0.25, which holds for bounds 0.2 and 0.5. The lower limit of 1 avoids a
    // division by zero.
    value = me->get_LingV() / std::max(me->get_MaxLing(), 1.f);
  } else if (skill->sParam1 == "LingV") {
    value = me->get_LingV();
  } else if (skill->sParam1 == "ModifierStack") {
    ModifierBase* modifier = me->PropertyMgr->FindModifier(skill->sParam2);
    // A missing modifier counts as 0 stacks, so bounds that include 0 hold without it.
    value = modifier ? modifier->Stack : 0;
  } else {
    return false;
  }
  return value >= skill->fParam1 && value <= skill->fParam2;
}

bool NpcFightDriver::queued(Skill* skill) const {
  for (auto& cast : NeedCasts)
    if (cast->sindex == skill->stage && cast->index == skill->index) return true;
  return false;
}

void NpcFightDriver::queue(Skill* skill, int from, int fkey) {
  Ref<NeedCastData> cast = new NeedCastData;
  cast->sindex = skill->stage;
  cast->index = skill->index;
  cast->from = from;
  cast->fkey = fkey;
  // Stored as a point in time, not a duration: a Wait of 3 queued at 50 is due at 53, and 0 means
  // at once.
  cast->Wait = skill->Wait > 0 ? World::now() + skill->Wait : 0;
  NeedCasts.Add(cast);
}

void NpcFightDriver::CheckSkill() {
  std::vector<Skill*> fitting;
  float total = 0;
  for (auto& skill : checks_) {
    // A condition may hold for many steps; without the look at the queue the same skill would be
    // added at each of them.
    if (!CheckSkillCast(skill) || queued(skill) || !conditionHolds(skill)) continue;
    fitting.push_back(skill);
    total += skill->Rate;
    if (skill->Rate == 0) break;
  }
  if (fitting.empty()) return;
  if (Skill* skill = drawByRate(fitting, total)) queue(skill, 0, 0);
}

Skill* NpcFightDriver::chooseNormal() {
  float rest = World::RandomRange(0.f, weight_), sum = 0, passed = 0;
  for (auto& skill : normal_) {
    sum += skill->Rate;
    passed += skill->Rate;
    if (skill->Rate != 0 && sum < rest) continue;
    if (CheckSkillCast(skill)) return skill;
    // The skill drawn can't be cast, so the draw is repeated among those after it. With rates 2, 3
    // and 5, a failure of the first leaves 8 to draw from. Skills already passed are not tried
    // again, so the result can be null although one of them is ready.
    rest = World::RandomRange(0.f, std::max(weight_ - passed, 0.f));
    sum = 0;
  }
  return nullptr;
}

Skill* NpcFightDriver::FindSkill(Out<int> from, Out<int> fkey) {
  from = fkey = 0;
  CheckSkill();
  for (int i = 0; i < NeedCasts.Count(); ++i) {
    Ref<NeedCastData> cast = NeedCasts[i];
    // Casts are saved by number, and the definition may have fewer stages or skills than the
    // number asks for.
    if (cast->sindex >= def->Stages.Count() || cast->index >= def->Stages[cast->sindex]->Skills.Count()) continue;
    Skill* skill = def->Stages[cast->sindex]->Skills[cast->index];
    // A cast that isn't ready stays in the queue, and a later one that is ready may overtake it.
    if (cast->Wait > World::now() || !CheckSkillCast(skill)) continue;
    from = cast->from;
    fkey = cast->fkey;
    NeedCasts.RemoveAt(i);
    return skill;
  }
  return chooseNormal();
}

void NpcFightDriver::DoSkill(Skill* skill, int from, bool die, int fkey) {
  JobBase* job = me->JobEngine->get_CurJob();
  if (!job) return;
  auto toil = job->AddToil(
      new ToilSkillAction(skill->Name, skill->fParam1, skill->fParam2, skill->sParam1, skill->sParam2, from, fkey));
  if (die) toil->SetFlag("die");
  // The cooldown runs from the moment the toil is added, not from its end.
  SkillCastTime[skill->GetCDName()] = World::now();
  if (die) me->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_GODMODE);
}

void NpcFightDriver::OnFightDriverEvent(Thing* t, const List<Value>& objs) {
  // An event without a thing concerns every driver. Seven values are needed because that many are
  // unpacked next.
  if ((t && t != me) || objs.Count() < 7) return;
  auto [event, number1, number2, about, text2, source, key] = valuesAs<Event, float, float, Str, Str, Npc*, int>(objs);
  // A copy, since ChangeState replaces events_ and the loop must not depend on it.
  for (auto& skill : events_.get(event).copy()) {
    bool listed = DataTools_l::GetStringForSymbols(skill->sParam2, ",").Contains(about), fits;
    switch (event) {
      // An empty list in sParam2 stands for any part here, whereas in the default case it fits
      // nothing.
      case Event::BodyPartBroken: fits = skill->sParam2.empty() || listed; break;
      case Event::Death: fits = true; break;
      case Event::ChangeStage:
      case Event::None: fits = false; break;
      default: fits = !skill->sParam2.empty() && listed;
    }
    if (!fits || !partIsThere(skill)) continue;
    if (event == Event::Death) {
      // Dying is saved, so neither a second Death event nor a load starts the death skill again.
      if (Dying) return;
      NeedCasts.Clear();
      DoSkill(skill, 0, true, 0);
      Dying = true;
      return;
    }
    queue(skill, source ? source->ID : 0, key);
  }
}

// --- Parts ---

Npc* NpcFightPartStep::get_Parent() {
  if (!parent_ && PID >= 1) parent_ = Npc::byId(PID);
  return parent_;
}

ThingStepRes NpcFightPartStep::OnStep(Npc* t, float) {
  Npc* whole = get_Parent();
  // The reference keeps the parent's object in memory after it has left the game, so a null check
  // alone would not notice its end.
  if (!whole || !whole->IsValid) return ThingStepRes::emDestroyThing;
  t->SetPostion(whole->Key);
  // Binding needs both views, which may come at different times; bound_ isn't saved, so a loaded
  // part binds again.
  if (!bound_ && t->view && whole->get_ViewRealdy()) {
    t->view->SendViewMessage("bind", List<Value>{whole, L});
    bound_ = true;
  }
  return ThingStepRes::emContinue;
}

}  // namespace Tolvaran

#include "fight/npc_fight_driver.inc"
