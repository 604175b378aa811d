// Animals that begin to think, and the people they become.
#include "defs/enums/npc_specail_flag.h"
#include "defs/item_data.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/ascension/ascension_ids.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "things/player_news.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/jobs/breakthrough_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

using enum AToHFrom::Trial;
using enum AToHFrom::Form;

// Leads an animal from its first thought to a human shape and back into its animal one. QiZhi
// creates A2H, which DoThinkData needs before it passes on thoughts; AnimalHumanFrom holds the
// state of the trial and the present shape. HEStep counts ThunderComing down while the state is
// AwaitsThunder, then starts the trial job or fails the trial at once. ToHumanThunderSuccess sets
// HasPassed, without which SetAnimalHumanBodyType changes nothing.
bool Npc::get_CanChangeBodyType() const { return AnimalHumanFrom && AnimalHumanFrom->state == HasPassed; }
// Without AnimalHumanFrom the race decides. A Human body counts once the trial is passed, a
// HalfHuman one doesn't, and AnimalForm does.
bool Npc::get_LikeHuman() const {
  if (!AnimalHumanFrom) return get_IsSmartRace();
  if (AnimalHumanFrom->bodyType == Human) return AnimalHumanFrom->state == HasPassed;
  return AnimalHumanFrom->bodyType != HalfHuman;
}

void Npc::QiZhi(const List<Ref<ThinkFrag>>& withThink) {
  if (get_ThinkableAnimal()) return;
  PlayerNews::achieve(AchievementId::FirstThought);
  A2H = new AnimalToHuman;
  // Copied, so that later thoughts don't end up in the caller's list.
  if (withThink) A2H->thinkFrags = withThink.copy();
  HumanoidEvolutionMgr::Instance->AddThinkableAnimal(this);
  if (get_IsRealPlayerThing()) PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"AnimalQiZhi"});
  PlayerNews::message(MessageId::BeganToThink, this);
}
void Npc::DoThinkData(const List<Ref<ThinkData>>& thinkDatas) {
  for (auto& data : thinkDatas) DoThinkData(data);
}
void Npc::DoThinkData(ThinkData* data) {
  // Comes first because QiZhi creates A2H: the same data can wake the animal and then give it its
  // first fragments below.
  if (data->OpenMind > 0 && !A2H && !get_Race()->YGRace.empty()) QiZhi();
  if (A2H && !data->Frags.empty()) HumanoidEvolutionMgr::Instance->AddThink(this, data, true);
}
void Npc::RefreshPerferLevel() {
  PerferEnviroment = HumanoidEvolutionMgr::Instance->GetPerferEnviroment(this);
  int level = HumanoidEvolutionMgr::Instance->GetPerferLevel(PerferEnviroment);
  if (level == PerferLevel) return;
  PerferLevel = level;
  if (level >= 2) PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"ThinkableAnimPerferEnv"});
}

// --- Heaven tries who has become human ---

void Npc::HEStep(float dt) {
  if (!AnimalHumanFrom || AnimalHumanFrom->state != AwaitsThunder || HasSpecialFlag(Flag::BrokenNeck) ||
      get_IsDeath() || get_IsPuppet())
    return;
  auto mode = GameWatch::Instance()->Mode;
  // The countdown rests in these modes.
  if (mode == g_emGameMode::Fight || mode == g_emGameMode::RPG) return;
  AnimalHumanFrom->ThunderComing -= dt;
  float delay = get_IsRealPlayerThing() ? RuntimeVar::get_Var()->ToHumanThunderDelay : 0;
  // The delay lets the counter run below zero: with a delay of 10 the trial starts once
  // ThunderComing has reached -10.
  if (AnimalHumanFrom->ThunderComing + delay > 0) return;
  if (get_IsDisciple() && !get_InZhen()) {
    JobEngine->ClearJob();
    JobEngine->BeginJob(newJob<JobToHumanThunder>(AnimalHumanFrom->ThunderValue));
    return;
  }
  // He is taken out of the Zhen before the failure destroys him.
  if (get_InZhen()) ZhenMgr::Instance->BrokenNpcNode(this);
  ToHumanThunderFail();
}

void Npc::ToHumanThunderSuccess() {
  if (!AnimalHumanFrom) return;
  PlayerNews::message(MessageId::ThunderOver, this, {}, 0, 0);
  // Must be set before the next line, since the change of shape is refused until the trial is
  // passed.
  AnimalHumanFrom->state = HasPassed;
  SetAnimalHumanBodyType(Human);
  AddMood("Jingguai_HappyHuman");
  if (get_IsPlayerThing() && !AnimalHumanFrom->thinkFinals.empty())
    PlayerNews::check(g_emAchievementCountKind::ThinkAggYaoToHuman, AnimalHumanFrom->thinkFinals.Count(), RaceDefName);
}

void Npc::ToHumanThunderFail() {
  // The flag keeps a being that is already being destroyed from dropping its things and failing
  // again.
  if (!AnimalHumanFrom || SelfDestroyFlag) return;
  DropBagCell();
  if (Bag) Bag->DropAll();
  Stage::Get().ShowEffect(EffectId::BreakthroughFails, Pos, 5);
  if (!get_IsDisciple()) {
    PlayerNews::message(MessageId::SpiritLostToThunder, this, GetName());
    return DestroySelf();
  }
  FightBody->RecallFaBao();
  DestroySelf();
  // Race, stage, name and sex are still read from this object after DestroySelf, so it has to
  // outlive that call. A race without a JYRace leaves no monster; otherwise a stage of 5 passes 4
  // on to it.
  RaceDef* origin = NpcMgr::Instance->GetRaceDef(AnimalHumanFrom->FromRace);
  if (!origin || origin->JYRace.empty()) return;
  Npc* monster = AddEliteEnemy(origin->JYRace, get_LogicStage() - 1);
  monster->PropertyMgr->ChangeName(PropertyMgr->PrefixName, PropertyMgr->SuffixName);
  monster->PropertyMgr->SetSex(get_Sex());
  PlayerNews::message(MessageId::TurnedBackByThunder, monster);
}

// What it has studied stays with it in any shape.
static bool hasStudied(NpcPractice& practice, const Str& magic) {
  if (GongDef* gong = practice.get_Gong(); gong && gong->Magic.Contains(magic)) return true;
  for (auto& name : EsotericaMgr::m_mapSysEsoterica.Keys()) {
    EsotericaDef* art = EsotericaMgr::Instance->GetEsotericaDef(name);  // completed from its parents
    if (art->Magics.Contains(magic) && practice.CheckIsLearnedEsoteric(name)) return true;
  }
  return false;
}

// A thinking animal in the shape of a person can take its animal shape, which has powers of its own.
void Npc::SetAnimalHumanBodyType(int bodyType) {
  if (bodyType < AnimalForm || bodyType > Human || !get_CanChangeBodyType() || AnimalHumanFrom->bodyType == bodyType ||
      !get_CanDoAction())
    return;
  if (Command* fishing = CheckCommandSingle("GoFishing")) fishing->FinishCommand(true);
  // The exchange stores the new shape and returns the old one, so both flags come from one step.
  // Between HalfHuman and Human both are false, and skills and magics stay as they are.
  bool becomes = bodyType == AnimalForm, was = std::exchange(AnimalHumanFrom->bodyType, bodyType) == AnimalForm;
  RaceDef* race = get_Race();
  // Mods may change the race while it is an animal.
  AToHFrom& from = *AnimalHumanFrom;
  // Noted on entering the animal shape, so that leaving it takes away the skills and magics given
  // then, even if the race has changed since. The second condition fills the lists when none were
  // noted.
  if (becomes || !(from.shapeSkills || from.shapeMagics || from.shapeModifiers)) {
    from.shapeSkills = race->BornSkill.copy();
    from.shapeMagics = race->BornMagic.copy();
    from.shapeModifiers = race->AnimalModifierRemove.copy();
  }
  if (get_IsDisciple() && (becomes || was)) {
    for (auto& skill : from.shapeSkills) {
      becomes ? FightBody->AddSkill(skill) : FightBody->RemoveSkill(skill);
      if (becomes) FightBody->RecoverCD(skill);
    }
    for (auto& magic : from.shapeMagics)
      if (becomes)
        get_Practice()->AddMagic(magic);
      else if (!hasStudied(*get_Practice(), magic))
        get_Practice()->RemoveMagic(magic);
  }
  if (becomes)
    for (auto& modifier : race->AnimalModifier) AddModifier(modifier);
  if (was)
    for (auto& modifier : from.shapeModifiers) PropertyMgr->RemoveModifier(modifier, true);
  if (view) view->UpdateModel();
  raise(g_emEvent::UpdateNpcView);  // for portraits
  raise(g_emEvent::NpcPracticeChange);
}

static void applyThoughts(Npc* npc, bool remove) {
  if (npc->AnimalHumanFrom && !npc->AnimalHumanFrom->thinkFinals.empty())
    HumanoidEvolutionMgr::Instance->ModifyNpcPropertyByThinkFinals(npc, npc->AnimalHumanFrom->thinkFinals, remove);
}
// Takes the properties from his thoughts out before a rebirth sets new ones; the next method puts
// them back. The two belong together, or the thoughts would count twice or not at all.
void Npc::HERebornBeforeSetProperty() { applyThoughts(this, true); }
void Npc::HERebornAfterSetProperty() { applyThoughts(this, false); }

void Npc::OnAfterLoad_A2H() {
  if (A2H) {
    A2H->AfterLoad();
    // Considering needs its running job. If the job isn't there after loading, the state goes back
    // to Waiting so that it doesn't hang.
    if (A2H->ConsiderS == AnimalToHuman::Considering && !(JobEngine && JobEngine->IsInJob("JobYsThink")))
      A2H->SetConsiderS(AnimalToHuman::Waiting, this);
  }
  if (AnimalHumanFrom) AnimalHumanFrom->AfterLoad();
}

}  // namespace Tolvaran
