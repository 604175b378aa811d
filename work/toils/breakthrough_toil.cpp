/*
 * Takes a cultivator through a bottleneck or a heavenly trial and settles the result. Entering
 * pays the cost and starts either the quiet breakthrough or the thunder, and each step then goes
 * to the one or the other. Leaving first undoes what entering did to the figure, then uses m_bDid
 * to choose between fail(), succeed() for a bottleneck and survive() for a trial. ToilThunder
 * shares the beginning and the steps, but leaves without any such result.
 */
#include "work/toils/breakthrough_toil.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/ascension/ascension_ids.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/orders/place_commands.h"

namespace Tolvaran {

using NpcFlag = g_emNpcSpecailFlag;
using Trial = BrokenNeckType;
using Count = g_emAchievementCountKind;

GongStageNeck* ToilBrokenNeck::neck() const { return npc->get_Practice()->get_CurNeck(); }
// Trials other than Normal, and a practice without a current neck, give None, so callers can
// compare the kind without checking for null.
g_emGongBottleNeckType ToilBrokenNeck::neckKind() const {
  return kind() == Trial::Normal && neck() ? neck()->Kind : Neck::None;
}
// Each trial other than Normal comes with thunder; among the bottlenecks only Thunder and God do.
bool ToilBrokenNeck::underThunder() const {
  return kind() != Trial::Normal || neckKind() == Neck::Thunder || neckKind() == Neck::God;
}

// --- Beginning ---

void ToilBrokenNeck::showEffect() {
  if ((get_IsSimpleThunder() && !standsAlone()) || neckKind() == Neck::GodCity) return;
  // The pointer is kept because standUp() has to kill the effect.
  effectobj = npc->BindEffect(neckKind() == Neck::Gold ? EffectId::CoreForms : EffectId::PillarOfLight, "RotHandle", 0);
}

void ToilBrokenNeck::withdraw(bool on) {
  if (on) {
    npc->AddSpecialFlag(NpcFlag::FLAG_CANNOT_UNEQUPT);
    npc->AddSpecialFlag(NpcFlag::FLAG_NOCOMMUNICATE);
    // The 2 added here has to match the 2 taken away below, or the sight would stay changed
    // afterwards.
    npc->AddSpecialFlag(NpcFlag::LostEye, 2);
  } else {
    npc->RemoveSpecialFlag(NpcFlag::FLAG_CANNOT_UNEQUPT);
    npc->SubSpecialFlag(NpcFlag::FLAG_NOCOMMUNICATE);
    npc->SubSpecialFlag(NpcFlag::LostEye, 2);
  }
  npc->IsBrokenNeck = on;
}

void ToilBrokenNeck::OnEnterToil(KStateQUnit*) {
  npc->PropertyMgr->ClearFightModifier();
  // Must come before kind() is asked below. A simple thunder keeps the kind it was made with,
  // whatever order the job has.
  if (auto order = as<CommandBrokenNeck>(Job->CMD.get()); order && !get_IsSimpleThunder())
    brokenkind = order->brokenkind;
  if (kind() == Trial::Normal)
    beginNeck();
  else if (get_IsSimpleThunder())
    EnterThunderToil(basethunder, thunderElement, maxwaitt);
  else
    EnterThunderToil(heavenlyThunder(), heavenlyElement(), GatheringSeconds);
  showEffect();
  withdraw(true);
}

void ToilBrokenNeck::beginNeck() {
  auto practice = npc->get_Practice();
  practice->BrokenNeckCost();
  if (underThunder()) {
    // Each earlier god neck doubles the thunder: a GodCount of 3 makes it 8 times as strong. Other
    // necks keep the plain value.
    const float doubled = neckKind() == Neck::God ? std::exp2(float(practice->GodCount)) : 1;
    // Thunder necks leave here, so BeginBroken() is only for the quiet ones.
    return EnterThunderToil(neck()->ThunderValue * doubled, g_emElementKind::None, GatheringSeconds);
  }
  practice->BeginBroken();
  // Takes away all the ling he has, so this neck starts from an empty store.
  if (neckKind() == Neck::Chance) npc->AddLing(-npc->get_LingV());
  // Lasts until OnLeaveToil() takes it off again.
  if (neckKind() == Neck::Gold) npc->AddSpecialFlag(NpcFlag::FLAG_NOLING);
}

void ToilBrokenNeck::OnAfterLoad(SL_Toil*) {
  if (State != g_emJobToilState::Runing) return;
  if (underThunder()) ThunderAfterLoad();
  // The effect is bound anew after loading, but the cost is not paid again and the flags are not
  // added a second time.
  showEffect();
}

// --- Going on ---

void ToilBrokenNeck::OnStepToil(float dt, KStateQUnit* unit) {
  constexpr float LessonSeconds = 50;
  if (!npc->get_CanDoAction()) return end(unit, false);
  underThunder() ? ThunderStep(dt, unit) : stepNeck(dt, unit);
  // Only a running lesson with QuickWork on gets past this line. The bar then covers 50 seconds,
  // so 25 show as half, and the toil is ended after that.
  if (GameWatch::Instance()->LoadTeachKey.empty() || !GameMain::Instance->QuickWork) return;
  SetProgress(unit->keeptime / LessonSeconds);
  if (unit->keeptime > LessonSeconds) end(unit, false);
}

// --- What comes of it ---

void ToilBrokenNeck::standUp() {
  // Shared by both ways of leaving, so it may only undo things and must not judge the result.
  watchDefence(false);
  lift(0);
  if (leaper()) npc->RemoveModifier("BodyPractice_DefenseDebuff");
  npc->SubSpecialFlag(NpcFlag::FLAG_THUNDERING);
  withdraw(false);
  npc->FightBody->WaitCast = npc->FightBody->Casting = nullptr;
  npc->FightBody->RecallFaBao(get_IsSimpleThunder());
  // Each pointer is cleared before its effect is killed, so a second call finds nothing to kill.
  for (auto effect : {&effectobj, &GodCity})
    if (auto shown = std::exchange(*effect, nullptr)) shown->Kill();
  if (underThunder()) World::Instance->Weather->StopWeather("Overcast");
}

void ToilBrokenNeck::OnLeaveToil(KStateQUnit*) {
  if (MainManager::Instance->Destroying) return;  // to leave the game is no failure
  const Neck was = neckKind();
  auto practice = npc->get_Practice();
  standUp();
  // These two cannot fail, even if they are broken off. For the core, the gathered amounts decide
  // how good it gets.
  if (was == Neck::Gold || was == Neck::GodCity) m_bDid = true;
  const bool formsCore = was == Neck::Gold || gold != 0 || yingold != 0;  // a mod may have changed the neck since
  if (formsCore) npc->SubSpecialFlag(NpcFlag::FLAG_NOLING);
  // The city of a god shows no closing effect; it is built instead, if there is a god practice.
  if (was != Neck::GodCity)
    npc->BindEffect(was == Neck::Gold ? EffectId::CoreIsFormed
                    : m_bDid          ? EffectId::BreakthroughSucceeds
                                      : EffectId::BreakthroughFails,
                    "RotHandle", 5);
  else if (practice->GodPracticeData)
    practice->GodPracticeData->BuildGodCity();
  if (kind() != Trial::Normal) {
    practice->KillCloud();
    practice->AddJieCloud();
  }
  PlayerNews::learn(LessonId::Bottleneck);
  if (!m_bDid)
    fail();
  else if (kind() == Trial::Normal)
    succeed();
  else
    survive();
  EventMgr::Instance->EventTrigger(g_emEvent::BrokenNeckFinish, npc, {kind(), m_bDid ? 1 : 0});
  // Goes last, after success and failure alike. It is looked up by id because it may be gone by
  // now.
  if (Thing* talisman = ThingMgr::Instance->FindThingByID(fubrokenfuid)) ThingMgr::Instance->RemoveThing(talisman);
}

void ToilBrokenNeck::succeed() {
  using Realm = g_emGongStageLevel;
  auto practice = npc->get_Practice();
  // Neck, realm and gong are noted before the breakthrough, since it can change them and the steps
  // after it still ask what they were.
  const Neck was = neckKind();
  const Realm realm = practice->get_GongStateLevel();
  const Ref<GongDef> gong = practice->get_Gong();
  // Beyond Dan2 the element belongs to the cultivator's godhood; up to there it is that of his
  // gong.
  const g_emElementKind element = realm > Realm::Dan2 ? practice->GodElement : gong->ElementKind;
  if (underThunder() && leaper() && !inAdventure()) leaper()->ClearAttitude();
  if (was == Neck::FuPractice) burnTalismanIn();
  // Gathered gold decides the core and the god city simply breaks through, while the other necks
  // go through TryBrokenNeck().
  if (was == Neck::Gold)
    practice->MakeGold(gold, yingold);
  else if (was == Neck::GodCity)
    practice->BrokenNeck();
  else
    practice->TryBrokenNeck(1);
  if (was == Neck::Gold && npc->get_IsRealPlayerThing()) {
    const float grade = float(practice->GetGoldLevel());
    GameWatch::Instance()->Achievement->CheckAchievement(Count::GoldDan, grade, gong->Name, true);
    // The same grade is checked a second time with less set, so that a low grade can count as
    // well.
    GameWatch::Instance()->Achievement->CheckAchievement(Count::GoldDan2, grade, gong->Name, false, /*less=*/true);
  }
  if (was == Neck::God) {
    AchievementMgr::unlock(AchievementId::UnderHeavensLightning);
    AchievementMgr::count(Count::GodNeck);
  }
  KLog::Dbg("境界突破属性{0}", practice->GodElement);
  // Treasures hear of it when the realm has changed, or when it was God2 already. The deed with an
  // element is left out if there is none.
  if (realm == Realm::God2 || realm != practice->get_GongStateLevel())
    for (auto deed : {FabaoEvenType::BrokenNeck, FabaoEvenType::BrokenNeckElement})
      if (deed == FabaoEvenType::BrokenNeck || element != g_emElementKind::None)
        FabaoEventMgr::SetNpcFabaoActive(npc, deed, 1, int(npc->get_Sex()), npc->get_Age(), npc->get_Race()->Name,
                                         practice->get_GongStateLevel(), float(practice->GetGoldLevel()), 0,
                                         formatText("{0}", element));
  // While the practice still touches a neck, the step upwards is not counted.
  if (practice->TouchNeck) return;
  AchievementMgr::unlock(AchievementId::OneStepHigher);
  AchievementMgr::count(Count::BrokenNeck);
}

static void cutObsession(Npc& npc, GodPractice& godhood) {
  // A negative number means that there is no obsession to cut; then no will is added and no story
  // shown.
  if (int obsession = npc.get_Practice()->GetRandomObsessionMindCanLook(true); obsession >= 0) {
    npc.get_Practice()->UpGradeObsessionMind(obsession);
    godhood.AddCellWill();
    Stage::Get().ShowStory(TFMgr::Get("斩念天劫"),
                           TFMgr::Get("{0}成功通过斩念天劫斩掉执念，神国扩大一境。", {npc.GetName()}));
  }
  // Counted whether or not an obsession was cut. The count goes up first, so a fifth trial is
  // checked as 5.
  AchievementMgr::check(Count::BreakFaithJie, float(++godhood.FaithJieCount));
}

void ToilBrokenNeck::survive() {
  auto practice = npc->get_Practice();
  if (kind() == Trial::Age) practice->AgeTianJieSuc();
  if (kind() == Trial::DaoHang) practice->DaoHangTianJieSuc();
  // Faith trials change the godhood only, so without one they leave nothing behind here.
  if (GodPractice* godhood = practice->GodPracticeData) {
    if (kind() == Trial::Faith) godhood->FaithJieSuc();
    if (kind() == Trial::BreakFaith) cutObsession(*npc, *godhood);
    if (kind() == Trial::GodPracticeFeisheng) {
      godhood->NeedFeisheng = true;
      ++godhood->FaithJieCount;
    }
  }
  if (fromHeaven()) PlayerNews::message(MessageId::ThunderOver, npc, {}, 0, 0);
}

void ToilBrokenNeck::fail() {
  auto practice = npc->get_Practice();
  practice->AddObsessionMindValue(ObsessionId::Despair, 1);
  // Failed faith trials are settled by the godhood. Without one they fall under the common
  // failure, which is told the kind of trial.
  if (ofFaith() && practice->GodPracticeData)
    practice->GodPracticeData->FaithJieFailed();
  else
    practice->BrokenNeckFailed(brokenkind);
}

// --- Words ---

void ToilBrokenNeck::OnNpcStoryTrigger() {
  // Building the god city sets off no story. Thunder is asked first, so a thunder neck counts as
  // Thundering and not as Brokening.
  if (neckKind() != Neck::GodCity)
    NpcMgr::Instance->TriggerNpcStory(underThunder()             ? "Thundering"
                                      : neckKind() == Neck::Gold ? "Golding"
                                                                 : "Brokening",
                                      npc);
}

Str ToilBrokenNeck::GetDesc() {
  static const char* const thunders[] = {"渡劫", "金劫", "木劫", "水劫", "火劫", "土劫"};
  size_t element = size_t(thunderElement);
  // Element 3 picks the fourth name. A number outside the table, a negative one included, becomes
  // the plain first name.
  if (get_IsSimpleThunder()) return TFMgr::Get(thunders[element < std::size(thunders) ? element : 0]);
  if (kind() != Trial::Normal) return TFMgr::Get("渡劫");
  auto at = npc ? neckKind() : Neck::None;
  return TFMgr::Get(at == Neck::GodCity ? "建立神国" : at == Neck::Gold ? "结丹" : "突破瓶颈");
}

// --- Single thunders ---

ToilBase* ToilThunder::AddThunder(float thunderv, g_emElementKind element, float waitSec) {
  // Makes a ToilBrokenNeck and not a ToilThunder, so leaving it does settle success or failure.
  // ToHuman is not Normal, which puts it under thunder.
  auto toil = new ToilBrokenNeck;
  toil->thunderElement = element;
  toil->basethunder = thunderv;
  toil->maxwaitt = waitSec;
  toil->brokenkind = int(Trial::ToHuman);
  return toil;
}

void ToilThunder::OnEnterToil(KStateQUnit* unit) {
  // The toil's own values have to be copied before the common beginning, which starts the thunder
  // from these three fields.
  basethunder = basethunderv;
  thunderElement = thunderKind;
  maxwaitt = waitcloudMax;
  ToilBrokenNeck::OnEnterToil(unit);
}

void ToilThunder::OnLeaveToil(KStateQUnit*) {
  if (MainManager::Instance->Destroying) return;
  // Does not call the common leaving: no neck is broken, no failure is booked and no event is
  // sent. Only the figure is freed and the cloud removed.
  standUp();
  npc->get_Practice()->KillCloud();
}

}  // namespace Tolvaran

#include "work/toils/breakthrough_toil.inc"
