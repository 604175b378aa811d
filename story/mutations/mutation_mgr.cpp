/*
 * Carries the mutation system through a game: set-up and tear-down, the check made about once a
 * second, the rule merged from the chosen triggers, saves, and the way back from a fight map. Step
 * clears out dead cards before it turns to new offers. Load remakes the rule first, then refills
 * the lists, and last rebuilds the two card indexes, which are not saved because the cards
 * themselves hold all that is needed. GetModeType decides how much of this runs.
 */
#include "story/mutations/mutation_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "save/records/sl_eventdriver.h"
#include "save/records/sl_game.h"
#include "save/records/sl_mutation.h"
#include "story/enums/mutation_state.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_offers.h"
#include "things/item_thing.h"
#include "world/people/jh_npc_data.h"

namespace Tolvaran {
namespace {

template <class T>
List<Ref<T>> withoutNulls(const List<Ref<T>>& saved) {
  // Assigning a list shares its contents, so a new one is built here and the saved object keeps
  // its own entries.
  List<Ref<T>> kept(saved.begin(), saved.end());
  kept.RemoveAll([](auto& entry) { return !entry; });
  return kept;
}

}  // namespace

MutationMgr::MutationMgr()
    : Rule(make<TriggerRule>()),
      CVar(make<MutationCVar>()),
      RecordData(make<MutataionRecordData>()),
      m_TriggerStartPhaseDatas(List<Ref<TriggerStartPhaseData>>::make()),
      m_TriggerPreparePhaseDatas(List<Ref<MutationData>>::make()),
      m_MutationCards(List<Ref<Card>>::make()) {
  using enum g_emMutationTriggerType;
  TriggerTypes = {TaiShi, TaiZhong, TaiXu, TaiZhen, TaiXuan, Haldorn, TaiJi};
  WorkCountEffectCheckList = MutationCatalog::countedKinds();
  DieReasonIfGetAncientStoneChest = TFMgr::Get("深岩邪咒");
  DieReasonIfChangeWeather = TFMgr::Get("天象圣威");
}

void MutationMgr::Init() {
  Instance = this;
  listen(true);
  RemakeRules(GameWatch::Instance()->DifPack);
}

void MutationMgr::Destroy() {
  // The field is null before the table's own clean-up runs, and the returned reference keeps the
  // table alive until that call ends.
  if (_effectTable) std::exchange(_effectTable, nullptr)->Destory();
  listen(false);
  m_MutationCards.Clear();
  Instance = nullptr;
}

// One table of handlers serves both directions, so whatever is registered is also removed.
// DayChange stands in it twice, with two handlers.
void MutationMgr::listen(bool on) {
  EventMgr* events = EventMgr::Instance;
  if (!events) return;
  auto hear = [&](g_emEvent event, auto handler) {
    on ? events->RegisterEvent(event, method(this, handler)) : events->RemoveEvent(event, method(this, handler));
  };
  hear(g_emEvent::OnMutationEffectDisappear, &MutationMgr::OnMutationEffectDisappear);
  hear(g_emEvent::OnGameStart, &MutationMgr::OnGameStart);
  hear(g_emEvent::DayChange, &MutationMgr::OnDayChange);
  hear(g_emEvent::NpcGod, &MutationMgr::OnNpcFly);
  hear(g_emEvent::NpcEatItem, &MutationMgr::OnNpcEatItem);
  hear(g_emEvent::DayChange, &MutationMgr::OnDayChangeEventTrigger);
}

void MutationMgr::OnBeginRun() {
  // A copy, so that the loop is not disturbed if applying an effect changes the list.
  for (auto& card : m_MutationCards.copy()) {
    if (GetModeType() != emMutationState::CheckConditionOnly) card->ApplyWaitEffect();
    card->ActivateNewOpenDlcEffect(DifficultyMgr::Instance->readOpenDLC);
  }
}

void MutationMgr::Step(float dt) {
  // Time adds up only in Normal mode, as the left test ends the line first. With steps of 0.4 the
  // sum goes 0.4, 0.8, 1.2, so the third step does the work, and the extra 0.2 is dropped.
  if (GetModeType() != emMutationState::Normal || (mutationCheckStartTime += dt) < 1) return;
  mutationCheckStartTime = 0;
  try {
    // Backwards, because a removal moves the later cards down one place. An exception leaves the
    // remaining cards to the next check, but the offers below are still handled.
    for (int i = m_MutationCards.Count() - 1; i >= 0; --i)
      if (!m_MutationCards[i]->get_IsCardLive()) _RemoveCard(m_MutationCards[i]);
  } catch (const std::exception& e) { KLog::Err("OnProcessMutationCard————e==>{0}", e.what()); }
  OnPrepareSecondPhaseData(false);
  if (!m_TriggerPreparePhaseDatas.empty()) OnTryShowTriggerUi(nullptr);
}

bool MutationMgr::IsStarted() const { return CVar->Started; }
bool MutationMgr::running() const { return IsStarted() && GetModeType() == emMutationState::Normal; }

emMutationState MutationMgr::GetModeType() const {
  // Without a world there is no mode to read, so this test must come before the switch.
  if (!World::Instance || inLesson()) return emMutationState::Stop;
  switch (World::Instance->GameMode) {
    case g_emGameMode::Build:
    case g_emGameMode::Create:
    case g_emGameMode::RPG:
    case g_emGameMode::EditorRPG: return emMutationState::Stop;
    case g_emGameMode::Fight: return emMutationState::CheckConditionOnly;
    default: return emMutationState::Normal;
  }
}

void MutationMgr::RemakeRules(DifficultyPack* dp) {
  // Null leaves the present rule in force, while an empty selection goes on to replace it with a
  // fresh one.
  if (!dp || !dp->MutationSelect) return;
  Rule = make<TriggerRule>();
  HasChosenTriggerType = !dp->MutationSelect.empty();
  // Names that give no definition, or one without a trigger, add nothing to the rule; the others
  // are merged one after another.
  for (auto& name : dp->MutationSelect)
    if (MutationTriggerDef* def = GetTriggerDef(name); def && def->Trigger) Rule->takeOver(*def->Trigger);
}

int MutationMgr::GetMutationRandomExpandRange() const { return Rule->ExpandRandomRange; }

// --- Saves ---

void MutationMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_Mutation>();
  saved->CVar = CVar;
  saved->Record = RecordData;
  saved->TriggerStartPhaseDatas = m_TriggerStartPhaseDatas.copy();
  saved->TriggerPreparePhaseDatas = m_TriggerPreparePhaseDatas.copy();
  saved->MutationCardDatas = m_MutationCards.copy();
  // The copied list holds the same card objects, so what is noted here still reaches the save.
  for (auto& card : m_MutationCards) card->noteChanges();
  data->Mutation = saved;
}

void MutationMgr::AfterLoad(SL_GAME*) {
  for (auto& card : m_MutationCards) card->renewChanges();
}

// No effect is applied here: what the cards have changed is saved where they changed it.
void MutationMgr::Load(SL_GAME* data) {
  RemakeRules(make<DifficultyPack>());  // Init saw the set-up of the last new game
  RemakeRules(data->EventDriver ? data->EventDriver->DifPack.get() : nullptr);
  SaveLoad::SL_Mutation* saved = data->Mutation;
  if (!saved) return;
  CVar = saved->CVar ? saved->CVar : make<MutationCVar>();
  RecordData = saved->Record ? saved->Record : make<MutataionRecordData>();
  RecordData->Load();
  m_TriggerStartPhaseDatas = withoutNulls(saved->TriggerStartPhaseDatas);
  m_TriggerPreparePhaseDatas = withoutNulls(saved->TriggerPreparePhaseDatas);
  // Picking an answer by chance reads every group without a null test, so null groups must go
  // here.
  for (auto& offer : m_TriggerPreparePhaseDatas) offer->lstEffects.RemoveAll([](auto& group) { return !group; });
  m_MutationCards = withoutNulls(saved->MutationCardDatas);
  // Both must be empty first: indexCard adds to the condition lists without looking for
  // duplicates.
  m_ConditionTypeCards.Clear();
  WorkCountCardDic.Clear();
  for (auto& card : m_MutationCards) {
    // The statistic may not lie below the real count: 2 against 5 becomes 5, while 7 against 5
    // stays 7.
    card->StatsUseTimes = std::max(card->StatsUseTimes, card->UsedTimes);
    if (card->Stats)
      for (auto& [id, own] : card->Stats->dicNpc)
        if (!own) card->Stats->dicNpc.Remove(id);
    indexCard(card);
  }
}

Ref<MutationFightMapBackData> MutationMgr::SaveMutationBackData() const {
  auto back = make<MutationFightMapBackData>();
  for (auto& card : m_MutationCards) {
    Ref<MutationFightMapBackData::Back> entry;
    if (!card->ConditionName.empty()) {
      entry = make<MutationFightMapBackData::Back>();
      entry->Condition = card->ConditionName;
      entry->WaitEffectId = card->WaitEffectNpcId;
      entry->Stats = card->Stats;
    }
    // A card without a condition adds null, so that places match the card list. Cards with,
    // without and with a condition give entry, null, entry.
    back->lstCardBack.Add(entry);
  }
  return back;
}

void MutationMgr::LoadMutationBackData(MutationFightMapBackData* back) {
  // Entries are paired by place alone, so with another number of cards nothing is taken over. The
  // comparison of conditions below then skips single cards that do not match.
  if (!back || back->lstCardBack.Count() != m_MutationCards.Count()) return;
  for (int i = 0; auto& card : m_MutationCards) {
    MutationFightMapBackData::Back* entry = back->lstCardBack[i++];
    if (!entry || entry->Condition != card->ConditionName) continue;
    card->WaitEffectNpcId = entry->WaitEffectId;
    card->Stats = entry->Stats;
  }
}

}  // namespace Tolvaran

#include "story/mutations/mutation_mgr.inc"
