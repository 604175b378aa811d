// What equipment does for its wearer, and how all of that is undone when it is taken off.
#include <set>

#include "core/json/json.h"
#include "core/state/raised.h"
#include "core/text/convert.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_data.h"
#include "fight/fabao_he_lian_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "npc/enums/helian_kind.h"
#include "npc/enums/modifier_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Slot = g_emEquipType;
using Flag = g_emNpcSpecailFlag;

namespace {

// Gives a wearer the effects of the pieces he puts on and takes them back later. ActiveItemThing
// sends a piece through giveGifts, ActiveAllDefEquipData and giveOwn, and CloseItemthing undoes
// the three in the same order. Gifts and EquptDatas note by item ID what was given, so undoing it
// doesn't depend on a definition that may have changed; followDefinition compares these notes with
// the present definition. Effects that several pieces share end through endEffect, which asks
// strengthsOf what is still worn. Merged items are switched separately, by CheckHelianActive.
bool isBagCell(Slot type) { return type > Slot::_BagCellBegin && type < Slot::_BagCellEnd; }
// The markers at both ends are left out, so a new talisman slot must be declared between _FuBegin
// and _FuEnd to count as one.
bool isTalisman(Slot type) { return type > Slot::_FuBegin && type < Slot::_FuEnd; }
// Null when the item has no definition or its definition has no item or equipment part. The item
// itself must not be null, and the definition keeps ownership of the result.
EquipData* equipOf(ItemThing* item) { return item->def && item->def->Item ? item->def->Item->Equip.get() : nullptr; }
bool isFishingRod(ItemThing* item) { return item->TagData && item->TagData->CheckTag("FishStick") > 0; }

template <class E>
E named(const Str& name) {
  return toValue<E>(name);
}

// How strong each piece that is worn makes an effect
std::vector<float> strengthsOf(const Str& effect, const NpcEquipData& equipment) {
  // Equal strengths stay in the list more than once, because endEffect also uses its length as the
  // number of sources left.
  std::vector<float> all;
  const int better = equipment.me->CheckSpecialFlag(Flag::UpgradeEquipModifier);
  for (auto& item : equipment.GetEquipAll(/*onlyActive=*/true, /*nobagitem=*/true)) {
    // CloseItemthing sets EquipVision to 0 before it takes anything back, which keeps the leaving
    // piece out of this list.
    if (item->EquipVision == 0) continue;  // it is being taken off
    if (const Ref<SL_WornGifts> gifts = equipment.Gifts.get(item->ID)) {
      if (gifts->ToolModifier == effect) all.push_back(NpcEquipData::scaleOfTool(item) + better);
      if (gifts->Modifier == effect) all.push_back(item->GetQualityEquipValue(item->EquipVision) + better);
    }
    // Must use the formula of ActiveDefEquipData, as endEffect looks for an exactly equal number:
    // scale 1.2 with one UpgradeEquipModifier gives 1.2 * 2 = 2.4.
    for (auto& given : equipment.EquptDatas.get(item->ID))
      if (given->data->modifier == effect) all.push_back(given->scale * (better + 1));
    for (auto& data : item->EquptData)
      if (data->Type == 0 && data->modifier == effect) all.push_back(better + 1);
  }
  return all;
}

// Several pieces may give one effect, which the last one put on makes as strong as it is. It lasts as long as one of
// them is worn.
void endEffect(const Str& name, const NpcEquipData& equipment, bool atOnce = false) {
  // Callers pass on names without looking at them, and many entries have no modifier.
  if (name.empty()) return;
  NpcPropertyMgr& mgr = *equipment.me->PropertyMgr;
  const auto others = strengthsOf(name, equipment);
  ModifierBase* effect = mgr.FindModifier(name, [](ModifierBase* one) { return one->IsVaild; });
  const bool isShared = effect && effect->def->Type == g_emModifierType::Normal;  // else each piece has one of its own
  // If a piece still worn gives exactly the present strength, the effect may stay as it is and at
  // most loses a stack. With Stack 3 and two sources left it drops to 2; with Stack 2 and two
  // sources left it is not touched.
  if (isShared && std::ranges::find(others, effect->Scale) != others.end()) {
    if (effect->Stack > int(others.size())) effect->UpdateStack(-1);
    return;
  }
  mgr.RemoveModifier(name, atOnce);
  // Without a valid effect beforehand nothing is given again, so one that has already ended
  // doesn't come back because a piece was taken off.
  if (!effect) return;
  // The remaining strengths are added in the order strengthsOf found them, so a shared effect ends
  // up as strong as the last of them.
  for (float strength : others) equipment.me->AddModifier(name, strength);
}

}  // namespace

int NpcEquipData::mostTalismans() const {
  int more = me->get_IsRealPlayerThing() ? RuntimeVar::get_Var()->ExtraFuActive : 0;
  // Three is the base. An AddActiveFuCount of 2 and an extra of 2 make 7, which is cut to 6; an
  // AddActiveFuCount of -4 without extra makes -1, which becomes 0.
  return std::clamp(3 + me->AddActiveFuCount + more, 0, 6);
}

bool NpcEquipData::CheckActive(Slot type) const {
  // Bag cells don't count as active, a talisman does while its slot is in the active list, and
  // other slots do without a further condition.
  return !isBagCell(type) && (!isTalisman(type) || CheackFuThingActive(type));
}
bool NpcEquipData::CheckFuActiveMax(Slot et) const {
  // A slot that is already active passes even when the limit is reached, since it needs no new
  // place.
  return _FuThingActiveList.Count() < mostTalismans() || CheackFuThingActive(et);
}

void NpcEquipData::RefreshFu() {
  // Closes from the end of the list, so the talismans activated last go first. With five active
  // and a limit of 3 the rounds for i = 5 and i = 4 close two. The limit is asked again each round
  // because closing a talisman may change it.
  for (int i = _FuThingActiveList.Count(); i > mostTalismans() && !_FuThingActiveList.empty(); --i) {
    int slot = _FuThingActiveList.last();
    if (ItemThing* talisman = GetEquip(Slot(slot))) CloseItemthing(talisman, Slot(slot));
    // CloseItemthing has already removed the slot if a talisman was in it. This line is for an
    // empty slot, which would otherwise stay in the list and use up a place.
    _FuThingActiveList.Remove(slot);
  }
}

// What the item itself gives; sign -1 takes it away.
void NpcEquipData::giveOwn(ItemThing* item, float q, int sign) {
  NpcPropertyMgr* mgr = me->PropertyMgr;
  // The sign is folded into the factor, so putting on and taking off run through the same lines.
  // They cancel out if both calls get the same q.
  float k = q * sign;
  if (item->TempMaxAdd != 0)
    for (const char* name : {"ComfyTMax", "ToleranceTMax"}) mgr->ModifierProperty(name, k * item->TempMaxAdd);
  if (item->TempMinAdd != 0)
    for (const char* name : {"ComfyTMin", "ToleranceTMin"}) mgr->ModifierProperty(name, k * item->TempMinAdd);
  if (item->LingShield != 0) mgr->ModifierProperty("NpcFight_ShieldConversionEquipAdd", k * item->LingShield);

  for (auto& data : item->EquptData) switch (data->Type) {
      case 0:
        // An entry may carry just a flag or a modifier and no property name.
        if (!data->name.empty())
          mgr->ModifierProperty(data->name, k * data->addv, k * data->addp, k * data->baddv, k * data->baddp);
        // The cast to void gives both branches of the conditional the same type.
        if (data->flag != Flag{}) sign > 0 ? (void)me->AddSpecialFlag(data->flag) : me->SubSpecialFlag(data->flag);
        if (data->modifier.empty()) break;
        if (sign > 0)
          me->AddModifier(data->modifier, me->CheckSpecialFlag(Flag::UpgradeEquipModifier) + 1);
        else
          endEffect(data->modifier, *this);
        break;
      case 1: {
        auto skill = named<g_emNpcSkillType>(data->name);
        // Skill levels are whole numbers: q = 1.5 and addv = 3 give int(4.5) = 4, and with sign -1
        // the same 4 is taken away.
        int within = int(q * data->addv) * sign, beyond = int(q * data->baddv) * sign;
        if (within != 0) mgr->SkillData->AddSkillLevelAddion(skill, within);
        if (beyond != 0) mgr->SkillData->AddSkillLevelOverAddion(skill, beyond);
        break;
      }
      case 2:
        // Entry i belongs to the property i places after Perception, so the list must follow the
        // order of the enum. Values are in tenths: k = 1.5 and an entry of 20 add 3.
        for (int i = 0; i < data->basefive.Count(); ++i)
          mgr->BaseData->AddAddion(g_emNpcBasePropertyType(i + int(g_emNpcBasePropertyType::Perception)), 0,
                                   k * data->basefive[i] / 10);
        break;
    }
}

// Before it is taken off its definition may have changed, or be gone with a mod.
void NpcEquipData::noteGifts(ItemThing* item) {
  EquipData* equip = equipOf(item);
  // A piece that names no gift gets no record, and takeGifts then has nothing to do for it.
  if (!equip || (equip->ToolModifier.empty() && equip->Modifier.empty() && equip->NpcMod.empty())) return;
  if (!Gifts) Gifts = Dict<int, Ref<SL_WornGifts>>::make();
  // A record already there for this ID is replaced.
  auto& gifts = Gifts[item->ID] = new SL_WornGifts;
  gifts->ToolModifier = equip->ToolModifier;
  gifts->Modifier = equip->Modifier;
  gifts->NpcMod = equip->NpcMod;
}

// Its kind may have had none when it was put on.
void NpcEquipData::giveLateEffect(ItemThing* item) {
  EquipData* equip = equipOf(item);
  ModifierDef* def = equip && !equip->Modifier.empty() ? ModifierMgr::Instance->GetDef(equip->Modifier) : nullptr;
  // Who has had such an effect may no longer show it.
  const bool leavesNoTrace = def && (def->Duration >= 0 || def->Sync != 1 || def->MaxStack < 1);
  // Goes on just for an effect with a Duration below 0, Sync 1 and a MaxStack of at least 1. With
  // these, not finding it is taken to mean that it was not given, so nothing is given twice.
  if (!def || leavesNoTrace || me->PropertyMgr->FindModifier(def->Name)) return;
  me->AddModifier(def->Name,
                  item->GetQualityEquipValue(item->EquipVision) + me->CheckSpecialFlag(Flag::UpgradeEquipModifier));
}

void NpcEquipData::giveGifts(ItemThing* item, float q) {
  EquipData* equip = equipOf(item);
  if (!equip) return;
  const int better = me->CheckSpecialFlag(Flag::UpgradeEquipModifier);
  // The tool effect takes its strength from scaleOfTool and not from q. The flag count is added to
  // both gifts, so q = 1.2 with one flag makes 2.2, whereas for the entries of a definition it
  // multiplies.
  if (!equip->ToolModifier.empty()) me->AddModifier(equip->ToolModifier, scaleOfTool(item) + better);
  if (!equip->Modifier.empty()) me->AddModifier(equip->Modifier, q + better);
  if (!equip->NpcMod.empty()) me->AddNpcModPath(equip->NpcMod);
  noteGifts(item);
}

void NpcEquipData::takeGifts(ItemThing* item) {
  // Held by a counted reference so that the record outlives its removal from Gifts.
  const Ref<SL_WornGifts> gifts = Gifts.get(item->ID);
  if (!gifts) return;
  // Must come before endEffect. When followDefinition calls, the piece still has its EquipVision,
  // and strengthsOf would find its own record and keep the effect alive.
  Gifts.Remove(item->ID);
  endEffect(gifts->ToolModifier, *this);
  endEffect(gifts->Modifier, *this);
  if (!gifts->NpcMod.empty()) me->RemoveNpcModPath(gifts->NpcMod);
}

// What he was too low for when he put it on comes with his stages.
static bool isOutdated(const List<Ref<SL_EquipData>>& records, const List<Ref<ItemEquptData>>& now) {
  // Entries are compared as JSON text in sets, so neither their order nor repeated entries count
  // as a change.
  std::set<std::string> given, defined;
  for (auto& record : records) given.insert(toJson(record->data));
  // An entry with a required stage that was not given is left out. If A was given and the
  // definition has A and a B he was too low for, both sets hold just A and nothing is renewed.
  for (auto& data : now)
    if (const std::string text = toJson(data); data->NeedLogicLevel <= 0 || given.contains(text)) defined.insert(text);
  return given != defined;
}

// After a load its definition may say something else. What a piece gave whose mod is off for now stays, and so do the
// years of a piece that is the game's own again: without them its wearer might be dead before the mod is back.
void NpcEquipData::followDefinition(ItemThing* item) {
  EquipData* equip = equipOf(item);
  // Without an equipment definition there is nothing to compare with, so what the piece gave stays
  // and its records stay with it.
  if (!equip) return;
  const float q = item->GetQualityEquipValue(item->EquipVision);
  const bool isOurs = item->def->FromMod.empty();
  if (const Ref<SL_WornGifts> gifts = Gifts.get(item->ID)) {
    // Holds when the game's own item no longer names a modifier and the noted one has no
    // definition at the moment; the difference is then not treated as a change.
    const bool rests =
        isOurs && equip->Modifier.empty() && !ModifierMgr::m_mapModifierDefs.ContainsKey(gifts->Modifier);
    const bool isSame = (gifts->Modifier == equip->Modifier || rests) && gifts->ToolModifier == equip->ToolModifier &&
                        gifts->NpcMod == equip->NpcMod;
    if (!isSame) {
      // The old gifts go by their noted names first; giveGifts then writes the new names into a
      // fresh record.
      takeGifts(item);
      giveGifts(item, q);
    }
  }
  const List<Ref<SL_EquipData>> records = EquptDatas.get(item->ID);
  // A list of its own, because the kept entries are added to it below and must not end up in the
  // shared definition.
  auto now = List<Ref<ItemEquptData>>::make();
  now.AddRange(equip->EquptData);
  for (auto& record : records)
    if (isOurs && record->data->name == "MaxAge") now.Add(record->data);
  if (!isOutdated(records, now)) return;
  DeactiveAllDefEquipData(item, q);
  ActiveDefEquipData(now, q, item);
}

float NpcEquipData::scaleOfTool(ItemThing* item) {
  // A piece with a material takes the material's work speed, another one its quality value.
  // giveGifts and strengthsOf both ask here, so that their numbers agree.
  ItemDataBeMaterial* material = materialOf(item->StuffDef);
  return material ? material->WorkSpeedCoefficientWhenBeMain : item->GetQualityEquipValue(false);
}

bool NpcEquipData::ActiveItemThing(ItemThing* item, Slot type, bool normal, bool noevent) {
  if (isBagCell(type)) return false;
  if (isTalisman(type)) {
    // False tells the caller that the limit is reached; nothing has been changed by then.
    if (!CheckFuActiveMax(type)) return false;
    _FuThingActiveList.Add(int(type));
  }
  CheckHelianActive(item);
  if (isFishingRod(item)) ++FishStick;
  // With normal set, the effects are not given and EquipVision stays as it is. The talisman list,
  // the merged items and the rod count are still brought up to date.
  if (!normal) {
    float q = item->GetQualityEquipValue(false);
    item->EquipVision = GameWatch::get_AppVersion();  // by this version's rule it is taken off again
    giveGifts(item, q);
    ActiveAllDefEquipData(item, q);
    giveOwn(item, q, 1);
  }
  if (!noevent) {
    me->raise(g_emEvent::EquipUpdate, {item, 2});
    if (type == Slot::Horse) me->raise(g_emEvent::NpcChangeHorse);
  }
  return true;
}

void NpcEquipData::CloseItemthing(ItemThing* item, Slot type, bool noevent, bool nocheck) {
  // Remove also serves as the test: a talisman that wasn't in the active list had no effects here,
  // so nothing is taken back for it.
  if (isBagCell(type) || (isTalisman(type) && !_FuThingActiveList.Remove(int(type)))) return;
  if (FishStick > 0 && isFishingRod(item)) {
    // Fishing is ended while the rod still counts.
    if (Command* fishing = me->CheckCommandSingle("GoFishing")) fishing->FinishCommand(true);
    --FishStick;
  }
  // Read before the next line clears EquipVision, which decides by which rule the quality is
  // valued. Afterwards giveOwn could take away a different amount than was given.
  float q = item->GetQualityEquipValue(item->EquipVision);
  // Has to be 0 before the three calls below, or strengthsOf would count this piece among those
  // still worn.
  item->EquipVision = 0;
  takeGifts(item);
  DeactiveAllDefEquipData(item, q);  // also of one that nobody knows any more
  giveOwn(item, q, -1);
  if (!nocheck) CheckHelianActive(item, true);
  if (noevent) return;
  me->raise(g_emEvent::EquipUpdate, {item, 4});
  if (type == Slot::Horse) me->raise(g_emEvent::NpcChangeHorse);
}

// --- What the definition gives ---

float NpcEquipData::GetDefEquipDataScale(ItemEquptData* data, ItemThing* item) {
  // Other scale types are not scaled. For type 1 a rate of 1 gives 1.0 and a rate of 6 gives 2.0;
  // a horse's own rate is used if it is at least 1.
  if (data->ValueScaleType != 1) return 1;
  Tolvaran::HorseData* horse = item->GetHorseData();
  int rate = horse && horse->HRate >= 1 ? horse->HRate : item->get_Rate();
  return rate * 0.2f + 0.8f;
}

void NpcEquipData::ActiveAllDefEquipData(ItemThing* item, float QualityValue) {
  if (EquipData* equip = equipOf(item)) ActiveDefEquipData(equip->EquptData, QualityValue, item);
}

void NpcEquipData::ActiveDefEquipData(const List<Ref<ItemEquptData>>& list, float q, ItemThing* item) {
  NpcPractice* practice = me->get_Practice();
  // Who is no disciple counts as stage 0 and gets the entries that require no stage, unless his
  // GodCount is 1 or more, which lifts the requirement.
  int stage = me->get_IsDisciple() ? me->get_LogicStage() : 0;
  for (auto& data : list) {
    if (!(practice && practice->GodCount >= 1) && stage < data->NeedLogicLevel) continue;
    float s = GetDefEquipDataScale(data, item), k = s * q;
    if (!data->name.empty())
      me->PropertyMgr->ModifierProperty(data->name, k * data->addv, k * data->addp, k * data->baddv, k * data->baddp);
    if (data->flag != Flag{}) me->AddSpecialFlag(data->flag);
    // The modifier gets the scale without the quality, unlike the property values above.
    if (!data->modifier.empty())
      me->AddModifier(data->modifier, s * (me->CheckSpecialFlag(Flag::UpgradeEquipModifier) + 1));
    if (!EquptDatas) EquptDatas = Dict<int, List<Ref<SL_EquipData>>>::make();
    auto& given = EquptDatas[item->ID];
    if (!given) given = List<Ref<SL_EquipData>>::make();
    // Keeps the quality and scale used now, so that taking off reverses these very numbers even if
    // the item's rate has changed since.
    Ref<SL_EquipData> record = new SL_EquipData;
    record->data = data;
    record->qualityvalue = q;
    record->scale = s;
    given.Add(record);
  }
}

// The quality argument is not read, since each record carries its own.
void NpcEquipData::DeactiveAllDefEquipData(ItemThing* item, float) {
  List<Ref<SL_EquipData>> given = EquptDatas.get(item->ID);
  if (!given) return;
  // Removed before the loop because endEffect reads EquptDatas. During ReactiveAllDefEquipData the
  // piece still counts as worn and would find its own records.
  EquptDatas.Remove(item->ID);
  for (auto& record : given) DeactiveDefEquipData(record->data, record->qualityvalue, record->scale);
}

void NpcEquipData::DeactiveDefEquipData(ItemEquptData* data, float QualityValue, float scale) {
  // Quality 1.5 and scale 1.2 make k = -1.8, so an addv of 10 takes away 18.
  float k = -QualityValue * scale;
  if (!data->name.empty())
    me->PropertyMgr->ModifierProperty(data->name, k * data->addv, k * data->addp, k * data->baddv, k * data->baddp);
  if (data->flag != Flag{}) me->SubSpecialFlag(data->flag);
  endEffect(data->modifier, *this, /*atOnce=*/true);
}

void NpcEquipData::ReactiveAllDefEquipData() {
  List<Ref<ItemThing>> items = GetEquipAll(true, /*nobagitem=*/true);
  for (int i = items.Count() - 1; i >= 0; --i) {
    const Raised uncounted(me->OnRealClone);  // else a treasure falls that he may wear again at once
    float q = items[i]->GetQualityEquipValue(items[i]->EquipVision);
    DeactiveAllDefEquipData(items[i], q);
    ActiveAllDefEquipData(items[i], q);
  }
  // Done after the loop, when the entries of the pieces are back, and not while some of them are
  // missing.
  OnPropertyModify("NpcFight_FabaoNum");
}

// --- Merged items: they work once enough of them come from the same cultivator ---

List<Ref<ItemThing>> NpcEquipData::GetHelianThings(int npcid) const {
  // The list is made with the first match, so the result is a null list when nothing matches. An
  // npcid of -1 accepts merged items of any cultivator.
  List<Ref<ItemThing>> merged;
  for (auto& item : GetEquipAll(true)) {
    if (!item->HelianValue || (npcid != -1 && item->HelianValue->npcid != npcid)) continue;
    if (!merged) merged = List<Ref<ItemThing>>::make();
    merged.Add(item);
  }
  return merged;
}

void NpcEquipData::switchHelian(ItemThing* item, bool on) {
  Tolvaran::HelianValue* value = item->HelianValue;
  // Switching off prefers the effect noted when it was switched on, so a changed definition
  // doesn't alter what is taken back.
  const Ref<FabaoHelianData> effect =
      !on && value->given ? value->given : Ref(FabaoHeLianMgr::GetFabaoHelianData(value->defid));
  if (!effect) return;
  NpcPractice* practice = me->get_Practice();
  int sign = on ? 1 : -1, whole = int(effect->fParam);
  auto change = [&](const Str& name) {
    me->PropertyMgr->ModifierProperty(name, effect->fParam * sign, effect->fParam2 * sign);
  };
  switch (effect->kind) {
    case HelianKind::SkillLevel:
      me->PropertyMgr->SkillData->AddSkillLevelOverAddion(named<g_emNpcSkillType>(effect->name), whole * sign);
      break;
    case HelianKind::Esoterica: {
      int count = HelianEsoterica.get(value->sparam);
      bool known = practice && practice->CheckIsLearnedEsoteric(value->sparam);
      if (on) {
        // Returns instead of breaking, so the item stays inactive when the art is already lent or
        // he has learned it himself. It then has nothing to take back later.
        if (count != 0 || known) return;
        EsotericaMgr::Instance->LearnEsotericaHeLian(me, value->sparam, value->Version);
        value->art = EsotericaMgr::Instance->lending(value->sparam);
        HelianEsoterica[value->sparam] = 1;
      } else if (count > 1) {
        HelianEsoterica[value->sparam] = count - 1;
      } else if (count == 1) {
        HelianEsoterica.Remove(value->sparam);
        // The last lender takes the art back, unless he has learned it himself in the meantime.
        if (!known) EsotericaMgr::Instance->takeBack(me, value->sparam, value->Version, value->art);
        value->art = nullptr;
      }
      break;
    }
    case HelianKind::Property: change(effect->name); break;
    case HelianKind::Special:
      if (effect->name == "Fly")
        on ? (void)me->AddSpecialFlag(Flag::FLAG_ADDTIONFLY) : me->SubSpecialFlag(Flag::FLAG_ADDTIONFLY);
      else if (effect->name == "LingDun")
        on ? (void)me->AddSpecialFlag(Flag::FLAG_ADDTIONLINGMAX, whole)
           : me->SubSpecialFlag(Flag::FLAG_ADDTIONLINGMAX, whole);
      else if (effect->name == "Property")
        change(effect->sParam);
      break;
    default: break;
  }
  // Reached by each path that didn't return, also by a kind that changes nothing, so such an item
  // isn't tried again on the next check.
  value->isactive = on;
  value->given = on ? effect : nullptr;
}

// After a load its definition may say something else, or that of its art. One whose mod is gone goes on as it was.
void NpcEquipData::renewHelian(ItemThing* item) {
  Tolvaran::HelianValue* value = item->HelianValue;
  FabaoHelianData* now = value && value->isactive ? FabaoHeLianMgr::m_fabaoHelians.get(value->defid).get() : nullptr;
  if (!now) return;
  if (!value->given) value->given = now;  // older saves didn't note it
  EsotericaDef* art = now->kind == HelianKind::Esoterica ? EsotericaMgr::Instance->lending(value->sparam) : nullptr;
  if (!value->art) value->art = art;
  if (toJson(now) == toJson(value->given) && (!art || toJson(art) == toJson(value->art))) return;
  // Off uses the noted effect and on reads the present definition, so this order exchanges the old
  // one for the new.
  switchHelian(item, false);
  switchHelian(item, true);
}

void NpcEquipData::CheckHelianActive(ItemThing* item, bool CloseItem, bool MustClose, const Str& CleanEsoName) {
  g_emGongKind way = me->get_GongKind();
  // These two ways don't take part in merging, but a forced closing still goes through.
  if (!MustClose && (way == g_emGongKind::God || way == g_emGongKind::Body)) return;
  if (item && !item->HelianValue) return;
  List<Ref<ItemThing>> merged = GetHelianThings(item ? item->HelianValue->npcid : -1);
  // Taken before the leaving item is added below, so that the addition doesn't raise it. With an
  // active count of 3, three pieces found are enough; two are not, and the others are switched off
  // as well.
  int limit = MustClose ? 0 : merged.Count();
  if (item && CloseItem) {
    if (!merged) merged = List<Ref<ItemThing>>::make();
    merged.Add(item);
  }
  for (auto& h : merged) {
    Tolvaran::HelianValue* value = h->HelianValue;
    // Items merged from himself work whatever their number.
    bool enough = value->npcid == me->ID || FabaoHeLianMgr::GetActiveCount(value->defid) <= limit;
    if (!value->isactive) {
      // Switching on is left to plain calls. One that closes an item or clears an art may just
      // switch off.
      if (!MustClose && CleanEsoName.empty() && !CloseItem && enough) switchHelian(h, true);
      continue;
    }
    auto learnedNow = [&] {
      FabaoHelianData* effect = FabaoHeLianMgr::GetFabaoHelianData(value->defid);
      return effect && effect->kind == HelianKind::Esoterica &&
             (value->sparam == CleanEsoName ||
              (me->get_Practice() && me->get_Practice()->CheckIsLearnedEsoteric(value->sparam)));
    };
    // Four reasons end an effect: the item itself leaves, closing is forced, too few pieces are
    // left, or an art is being cleared that he was named for or knows by himself.
    if ((h.get() == item && CloseItem) || MustClose || !enough || (!CleanEsoName.empty() && learnedNow()))
      switchHelian(h, false);
  }
}

// A treasure whose element suits its owner's way serves better.
void NpcEquipData::AddFabaoModifier(ItemThing* item) {
  if (!item->Fabao) return;
  NpcPractice* practice = me->get_Practice();
  g_emElementKind own = practice ? practice->gongElement() : g_emElementKind::None;
  Str name;
  switch (GameDefine::CheckElementRelation(item->get_ElementKind(), own)) {
    case g_emElementRelation::Same: name = "SysFabao_Same"; break;
    case g_emElementRelation::Born: name = "SysFabao_Positive"; break;
    case g_emElementRelation::Contrary: name = "SysFabao_Negative"; break;
    default: break;
  }
  // Without a fitting relation null is set, which also clears a modifier chosen earlier.
  item->Fabao->set_PSModifierDef(name.empty() ? nullptr : ModifierMgr::Instance->GetDef(name));
}

}  // namespace Tolvaran
