// Effects that need the manager, and what the player is told of all effects.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/mutations/lasting_effects.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_ids.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/world_effects.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {
namespace {

// Several may come in one step: each waits for the one before.
void queueTip(const Str& text) { Stage::Get().Changed("queued tip", text); }

}  // namespace

// Goes through the events that cards have set to recur and fires those due today.
void MutationMgr::OnDayChangeEventTrigger(Thing*, const List<Value>&) {
  if (!running()) return;
  int today = World::Instance->DayCount;
  auto& events = RuntimeVar::get_Var()->EventIds;
  // The ids are taken first and each event is looked up only when its turn comes, since an event
  // fired earlier in the loop can make another card leave.
  for (int id : events.Keys()) {
    Ref<Effect_EventTrigger> event = events.get(id);
    if (!event) continue;  // its card has just left
    int days = today - event->StartDay;
    // An event with StartDay 10 and IntervalDay 3 fires on days 13 and 16 but not on day 10
    // itself. LastDay keeps it from firing twice on one day, and the interval is tested before the
    // remainder is taken, so 0 never divides.
    if (days < 1 || event->LastDay >= today || event->IntervalDay < 1 || days % event->IntervalDay != 0) continue;
    GameEventMgr::Instance->TriggerEvent(event->EventId);
    event->LastDay = today;
    AddCardWorkCount(g_emMutationEffectKind::EventTrigger, id);
  }
}

// The script module is fetched at the first call and the table is then kept for all later ones.
GLuaTable* MutationMgr::GetLuaEffectTable() {
  if (!_effectTable) _effectTable = new GLuaTable(LuaMgr::Instance->GetModule("MutationHelper"));
  return _effectTable;
}

void MutationMgr::DoApplyLuaEffect(Npc* npc, int cardID, MutationEffectDef* def, MutationEffectInfo* effectInfo) {
  // The guard lasts until the method returns, so it spans settleMods as well as the script.
  const Meanwhile runs(scriptedEffect, effectInfo);
  try {
    GetLuaEffectTable()->CallFunctionNoRs("ApplyEffect", npc, cardID, effectInfo);
  } catch (const std::exception& e) { KLog::Err("The script of the mutation {0}: {1}", def->Name, e.what()); }
  // Stands after the catch, so modifiers are settled even when the script stopped halfway with an
  // error.
  RuntimeVar::get_Var()->settleMods();
}

// Mirrors DoApplyLuaEffect, but no NPC is passed: the script gets the card's ID and the number of
// uses instead.
void MutationMgr::DoLeaveLuaEffect(int cardID, MutationEffectDef* def, MutationEffectInfo* effectInfo, int useTimes) {
  const Meanwhile runs(scriptedEffect, effectInfo);
  try {
    GetLuaEffectTable()->CallFunctionNoRs("LeaveEffect", cardID, effectInfo, useTimes);
  } catch (const std::exception& e) { KLog::Err("The script of the mutation {0}: {1}", def->Name, e.what()); }
  RuntimeVar::get_Var()->settleMods();
}

void MutationMgr::ShowMutationCardEffect(Npc* target, Card* cardData) {
  if (!cardData || cardData->dicDescTargets.empty()) return;
  Str school = SchoolMgr::Instance->Created ? SchoolMgr::Instance->get_Name() : TFMgr::Get("本门");
  Str blank = TFMgr::Instance->get_SpaceConnectStr(), news;
  Set<Str> failed;
  // The texts are moved out of the card, which is left with none, so a second call for the same
  // card does not repeat them.
  for (auto& [text, reached] : std::exchange(cardData->dicDescTargets, nullptr)) {
    if (reached->IsMissTarget()) {
      // Failures are kept apart as a set, so the same text is told only once, however many effects
      // missed their target with it.
      failed.Add(reached->MissTargetDesc);
      continue;
    }
    // The opening words are added with the first effect that reached its target. If none did, news
    // stays empty and no message is sent.
    if (news.empty()) news = TFMgr::Get("受到天道异动影响，") + blank;
    news += replaceAll(replaceAll(text.str(), "[SCHOOL]", school), "[TARGET]", reached->GetStrTarget()) + blank;
  }
  if (!news.empty()) {
    auto about = target ? List<Ref<Thing>>{Ref<Thing>(target)} : nullptr;
    MessageMgr::Instance->AddMessage(MessageId::MutationActs, about, {}, -1, 0, 0, {}, news, false, {}, news);
  }
  for (auto& effect : failed) queueTip(formatText(TFMgr::Get("{0}（生效失败，未找到目标！）"), effect));
}

void MutationMgr::OnMutationEffectDisappear(Thing*, const List<Value>& objs) {
  auto card = objs.empty() ? nullptr : as<Card>(objs[0].toObject());
  // Without a card, or with an extent the catalog does not know, the player gets the general text
  // below.
  MutationExtentDef* extent = card ? MutationCatalog::extentByDepth.get(card->get_Extent()).get() : nullptr;
  queueTip(extent ? Str(formatText(TFMgr::Get("一种{0}的天道异动消散了……"), extent->DisplayName))
                  : TFMgr::Get("异变消散"));
}

bool MutationMgr::MakeMutationBuffCollection(const List<Ref<ModifierBase>>& modifiers, InOut<Str> name,
                                             InOut<List<Str>> descList, int maxtips) {
  // Both results are emptied first, so a caller who gets false finds nothing left from an earlier
  // call.
  name = nullptr;
  descList.Clear();
  for (auto& modifier : modifiers) {
    if (!modifier->IsVaild || modifier->def->MutationShow <= 0) continue;
    // The first modifier that is shown names the whole collection, with Name standing in when
    // GetName is empty.
    if (descList.empty()) name = modifier->GetName().empty() ? modifier->Name : modifier->GetName();
    // With maxtips 2 and three modifiers to show, the list holds two descriptions and then "...",
    // so it can be one longer than maxtips.
    bool full = descList.Count() >= maxtips;
    descList.Add(full ? Str("...") : modifier->GetDesc());
    if (full) break;
  }
  return !descList.empty();
}

bool MutationMgr::MakeMutationBuffCollection(const List<Ref<ModifierBase>>& modifiers, Out<Str> name, Out<Str> desc,
                                             int maxtips) {
  List<Str> lines;
  // Here a maxtips below 1 means no limit. Passed on as it is, 0 would leave nothing but "...".
  bool any = MakeMutationBuffCollection(modifiers, name, lines, maxtips >= 1 ? maxtips : INT32_MAX);
  desc = any ? name + "\n" + joinText("\n", lines) : Str();
  return any;
}

}  // namespace Tolvaran
