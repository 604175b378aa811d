/*
 * Keeps the state of a tempered body in step with its Npc: what it hears of, what is restored
 * after loading, how qi rises and falls, and which materials and methods are stored. Some changes
 * are only noted at first and worked off later: PartIntegrityChange leaves part names for Step,
 * and changed numbers of places wait for OnFreeStep. Init and AfterLoad start the listening, and
 * OnDestroy ends it. Materials are added through one capped store, which tells the listeners.
 */
#include "practice/body_practice.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/msg_show_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// --- Its life ---

void BodyPractice::listen(bool on) {
  // Both ways build the handlers alike, so that what is removed matches what was registered.
  auto change = [&](g_emEvent event, const EventMgr::EventHandler& handler) {
    on ? EventMgr::Instance->RegisterEvent(event, handler) : EventMgr::Instance->RemoveEvent(event, handler);
  };
  change(g_emEvent::BodyPartBeCut, method(this, &BodyPractice::OnBodyPartBeCut));
  change(g_emEvent::NpcPropertyChange, method(this, &BodyPractice::OnNpcPropertyModifier));
  change(g_emEvent::FreeStep, method(this, &BodyPractice::OnFreeStep));
}

void BodyPractice::told(g_emEvent event, const List<Value>& objs) const {
  EventMgr::Instance->EventTrigger(event, me, objs);
}

void BodyPractice::Init(Npc* npc) {
  me = npc;
  CareColor = {1, 1, 1, 1, 1};
  listen(true);
  InitEquptSuperPartCell();
}

void BodyPractice::AfterLoad() {
  // Each open choice goes back among the results waiting for its part, with its seeds and offer
  // kept; the exchange leaves Choosing empty.
  for (auto& choice : std::exchange(Choosing, nullptr)) {  // the game was left before the player had chosen
    auto result = make<DidQuenchingData>();
    result->i = choice->item;
    result->m = choice->method;
    result->left = choice->seeds;
    result->offered = choice->offered;
    auto& waiting = DidQueching[choice->part];
    if (waiting.isNull()) waiting = List<Ref<DidQuenchingData>>::make();
    waiting.Add(result);
  }
  const auto isGone = [](auto& label) { return !PracticeMgr::s_mapBodyQuenchingLabelDefs.ContainsKey(label->Label); };
  for (auto& [part, results] : DidQueching)
    for (auto& result : results)  // where a mod's qualities are gone, others are drawn
      if (std::ranges::any_of(result->offered, isGone)) result->offered = nullptr;
  if (CareColor.isNull()) CareColor = {1, 1, 1, 1, 1};
  // Zero means that no seed was drawn yet.
  if (NextSeed == 0) NextSeed = World::RandomRange(-99999999, 99999999);
  for (auto& name : SuperParts.Keys()) UpdateSuperPartPartLinkAndInfo(name, true);
  if (Attitudes.isNull()) {
    UnLockAttitude("SYS_NORMAL");
    UnLockAttitude("SYS_ATK");
  }
  if (!CurAttitude.empty()) CurAttitudeDef = PracticeMgr::Instance->GetBodyAttitudeDef(CurAttitude);
  // The loop below adds each working weapon to the totals, so they must start from zero.
  EquptRecoverQi = 0;
  EquptCostQi = {0, 0, 0, 0};
  for (auto& [name, part] : SuperParts)
    if (works(part)) countQi(part->EKind, part, 1);
  InitEquptSuperPartCell();
  for (auto& part : SuperParts.Values()) renewGrants(part);
  for (auto& name : SuperParts.Keys()) UpdateSuperPartBaseValue(SuperParts[name], true);
  listen(true);
}

void BodyPractice::OnDestroy() { listen(false); }

void BodyPractice::Step(float dt) {
  if (!NeedCheckActSuperPart.empty()) {
    // A weapon linked to several changed parts is checked only once.
    std::vector<Str> checked;
    for (auto& part : NeedCheckActSuperPart.copy()) {
      ForeachPartLinkSuperPart(part, [&](const Str& name) {
        if (std::ranges::find(checked, name) != checked.end()) return;
        if (SuperPart* data = GetSuperPartData(name)) UpdateSuperPartActive(data, false);
        checked.push_back(name);
      });
    }
    NeedCheckActSuperPart.Clear();
  }
  // Recovery less cost may be negative, and then qi is taken away.
  AddZhenQi((get_RecoverZhenQi() - GetZhenQiCost()) * dt);
  if (GameMain::Instance && GameMain::Instance->FullZhenqi) AddZhenQi(get_MaxZhenQi());
  if (!CatchFabao.empty()) {
    float held = 0;
    // Walks the keys rather than the dictionary, since entries are removed on the way. Treasures
    // that are gone or have no owner now are let go and cost nothing.
    for (int id : CatchFabao.Keys()) {
      FabaoBase* fabao = FightMgr::Instance->FabaoMgr->GetFaBao(id);
      if (fabao && fabao->OwnerNpc) {
        held += CatchFabao[id];
      } else {
        CatchFabao.Remove(id);
      }
    }
    // Levels of 10 and 5 with a property of 0.2 drain 3 qi a second.
    AddZhenQi(-held * me->GetPropertySecond(u"BodyPratice_CatchFaboValue"_hash) * dt);
  }
  // The rate is renewed once at least a second has gathered, and divided by the time really
  // passed: 6 over 1.2 seconds gives 5 a second.
  QiOffsetClear += dt;
  if (QiOffsetClear < 1) return;
  QiOffsetS = QiOffsetTempS / QiOffsetClear;
  QiOffsetClear = QiOffsetTempS = 0;
}

// --- What happens to the body ---

void BodyPractice::OnBodyPartBeCut(Thing* t, const List<Value>& objs) {
  // The event may concern another thing, so t is compared first; the first value names the part
  // that was cut.
  if (t == me && !objs.empty()) CancelBodyQuenching(objs[0].toText());
}

void BodyPractice::OnNpcPropertyModifier(Thing* t, const List<Value>& objs) {
  if (t != me || objs.empty()) return;
  const Str name = objs[0].toText();
  // Turns other properties away before the three comparisons, each of which concerns one slot.
  if (!name.sv().ends_with("_EquptMaxCount")) return;
  if (name == "BodyPractice_SuperPartAtk_EquptMaxCount") OnSuperPartEquptMaxCountChanged(Slot::Attack);
  if (name == "BodyPractice_SuperPartDef_EquptMaxCount") OnSuperPartEquptMaxCountChanged(Slot::Defense);
  if (name == "BodyPractice_SuperPartBuff_EquptMaxCount") OnSuperPartEquptMaxCountChanged(Slot::Effect);
}

void BodyPractice::OnFreeStep(Thing*, const List<Value>&) {
  if (NeedUpdateLabelNum.empty()) return;
  // Kinds noted since the last time are worked off together, so several changes cost one update.
  _OnBaseLabelNumChanged(NeedUpdateLabelNum.copy());
  NeedUpdateLabelNum.Clear();
}

void BodyPractice::PartIntegrityChange(const Str& name) {
  // Noted once for each part; the next Step checks the weapons linked to it.
  if (!NeedCheckActSuperPart.Contains(name)) NeedCheckActSuperPart.Add(name);
}

// Makes the record if the part has none, so the result is never null. Methods that only read use
// GetQuenchingData instead and leave no empty record behind.
BodyQuenchingData* BodyPractice::dataOf(const Str& part) {
  Ref<BodyQuenchingData>& data = QuenchingDatas[part];
  if (!data) data = make<BodyQuenchingData>();
  return data;
}

int BodyPractice::GetPartQuenchingCount(const Str& part) const {
  BodyQuenchingData* data = GetQuenchingData(part);
  return data ? data->c : 0;
}
int BodyPractice::AddPartQuenchingCount(const Str& part, int count) { return dataOf(part)->c += count; }

int BodyPractice::GetPartMaxLabelCount(const Str& partn) const {
  NpcBodyPart* part = me->get_BodyData()->GetPart(partn);
  return part ? GetPartMaxLabelCount(part) : 0;
}
int BodyPractice::GetPartMaxLabelCount(NpcBodyPart* part) const {
  // With 1 from the part and 3 from its kind, 6 + 1 + 3 = 10 is cut to 9.
  return std::min(6 + part->def->BodyPracticeLabelAddV + GetLabelNumAddtion(part->def->Kind), 9);
}

// --- Materials ---

// Rises over his head.
void BodyPractice::showGain(const Str& text, const Str& item) const {
  Stage::Get().Changed("gain", List<Value>{Value(me), Value(text), Value(item)});
}

void BodyPractice::store(const Str& name, int count) {
  constexpr int most = 999999999;
  int& stored = QuenchingMaterial[name];
  // Summed in 64 bits, as two large ints could overflow before the cap is applied.
  stored = int(std::min<int64_t>(int64_t(stored) + count, most));
  AchievementMgr::check(g_emAchievementCountKind::QuenchingMaterial, float(stored), name);
  told(g_emEvent::QuenchingItemChanged);
}

void BodyPractice::AddQuenchingItem(const Str& name, int count) {
  if (ThingDef* material = ThingMgr::Instance->GetDef(g_emThingType::Item, name))
    showGain(formatText("{0}×{1}", material->get_ThingName(), count), name);
  store(name, count);
}

// Stored without showing the gain, unlike the version that takes a name.
void BodyPractice::AddQuenchingItem(ItemThing* item, int count) { store(item->def->Name, count); }

// All or nothing: with 3 stored, asking for 5 takes none and gives false. Spending the last
// removes the entry, so no zero is left behind.
bool BodyPractice::CostQuenchingItem(const Str& name, int count) {
  int stored = GetQuenchingItemCount(name);
  if (stored < count) return false;
  if (stored == count) {
    QuenchingMaterial.Remove(name);
  } else {
    QuenchingMaterial[name] = stored - count;
  }
  told(g_emEvent::QuenchingItemChanged);
  return true;
}

void BodyPractice::DeleteQuenchingItem(const Str& name) {
  QuenchingMaterial.Remove(name);
  told(g_emEvent::QuenchingItemChanged);
}

bool BodyPractice::AddQuenchingMethod(const Str& name, bool msg) {
  // A method already at hand is neither added nor announced again.
  if (CheckQuenchingMethod(name)) return false;
  QuenchingMethod.Add(name);
  BPQuenchingMethodDef* def = msg ? PracticeMgr::Instance->GetBodyQuenchingMethodDef(name) : nullptr;
  if (def)
    MsgShowMgr::Instance->tellOfOurs(
        me, formatText(TFMgr::Get("{0}获得淬体之法：[{1}]\n{2}"), me->GetName(), def->DisplayName, def->Desc));
  return true;
}

}  // namespace Tolvaran

#include "practice/body_practice.inc"
