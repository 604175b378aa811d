/*
 * Puts the lasting effects of a card into the shared RuntimeVar and takes them out again. Simple
 * rules are numbers that changeRules adds to and later subtracts from, while effects with several
 * parameters become objects in the collections of RuntimeVar, whose ids the card keeps in
 * CardWorldEffect. beginLastingEffect enters both sorts; endLastingEffect reverses the numbers,
 * and withdrawWorldEffects removes most of the objects by their ids. exchangeEffects swaps one set
 * of effects for another, kind by kind. Whatever alters the thunder scale also has to convert the
 * countdowns that are already running.
 */
#include "story/mutations/lasting_effects.h"

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/equip_data.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/effects.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/world_effects.h"
#include "things/thing_mgr.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {
namespace {

using EffectKind = g_emMutationEffectKind;

// Also those who are away: nothing tells them of the change when they return.
List<Ref<Npc>> sectMembers() {
  // A list of its own, so what callers do to these persons happens outside the loop over NpcList.
  auto members = List<Ref<Npc>>::make();
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->get_IsRealPlayerThing() && npc->get_IsSmartRace()) members.Add(npc);
  return members;
}

void UpdateAllRoom() {
  for (auto& area : AreaMgr::Instance->GetAreas("Room"))
    if (auto room = as<AreaRoom>(area)) room->UpdateData(1);
}

void RefreshAllPlayerFu() {
  for (auto& npc : sectMembers())
    if (npc->Equip) npc->Equip->RefreshFu();
}

// Countdowns to a thunder that have begun go on at the new pace.
void RecalcNpcThunderComingValue(float prevScale) {
  RuntimeVar& rules = *RuntimeVar::get_Var();
  // The new scale is read here, so callers must take prevScale before the change and call this
  // after it.
  float nowScale = rules.get_ThunderComingScale();
  if (prevScale == nowScale) return;
  // Dividing by the old scale gives the plain delay, which the new one then stretches: 10 days at
  // scale 1 become 5 at scale 0.5. prevScale must not be 0.
  rules.ToHumanThunderDelay = rules.ToHumanThunderDelay / prevScale * nowScale;
  for (auto& npc : sectMembers()) npc->UpdateThunderComingScale(prevScale, nowScale);
}

}  // namespace

// `times` is signed: positive enters the effect that often, negative takes it back. With nParam1
// 3, times 2 adds 6 and times -2 subtracts the same 6, so an effect must be ended with the same
// parameters it began with. Kinds that aren't listed are passed over silently, as they are handled
// elsewhere.
void changeRules(const MutationEffectInfo& effect, int times) {
  RuntimeVar& rules = *RuntimeVar::get_Var();
  const int whole = effect.nParam1 * times;
  const float amount = effect.fParam1 * float(times);
  switch (effect.Kind) {
    // Switches are counts rather than flags, because several cards may hold the same one. Two
    // cards make 2, and when one ends the remaining 1 keeps the rule in force.
    case EffectKind::ElixirGas: rules.OpenElixirGas += times; break;
    case EffectKind::Sacrific: rules.OpenSacrific += times; break;
    case EffectKind::FiveElementsRelationChange: rules.OpenInverseFiveElement += times; break;
    case EffectKind::CantInviteNpc: rules.NoInviteNpc += times; break;
    case EffectKind::DiscipleCompleteCommandRandom: rules.FreeWorker += times; break;
    case EffectKind::CantConfineTongling: rules.FreeJG += times; break;
    case EffectKind::SoulPetCanNotControl: rules.FreePet += times; break;
    case EffectKind::OuterDiscipleRoomDemand: rules.WorkerDiscipleRoomNeed += times; break;
    case EffectKind::OuterDiscipleFlyAbility: rules.WorkerFlyable += times; break;
    case EffectKind::PuppetDropHPStop: rules.GodPuppet += times; break;
    case EffectKind::CantDrawFuAndRandomFu: rules.CantDrawFuAndRandomFu += times; break;
    case EffectKind::PlantIgnoreTemp: rules.PlantIgnoreTemp += times; break;
    case EffectKind::NpcAvoidDangerAutomatically: rules.OpenNpcLeaveDanger += times; break;
    case EffectKind::DiscipleGoOutRealTime: rules.OpenRealFightMapTime += times; break;
    case EffectKind::DisableBuildingFunction: rules.DisableBuildingFunction += times; break;
    case EffectKind::VainWork: rules.WorkInVain += times; break;
    case EffectKind::SchoolFengShuiChange: rules.OpenSchoolFengShuiChange += times; break;
    case EffectKind::EasyHeartlock: rules.EasyHeartLock += times; break;
    case EffectKind::RefineCostChange: rules.RefineCostAddv += whole; break;
    case EffectKind::OuterWorkHoursLimit: rules.WorkTimeLimit += whole; break;
    case EffectKind::DrugResistance: rules.DrugFesistanceAddp += amount; break;
    case EffectKind::Persuasion: rules.PersuasionAddv += amount; break;
    case EffectKind::OuterDiscipleEfficiencyBoost: rules.WorkEfficiencyAddP += amount; break;
    case EffectKind::RefineMustSuccess: rules.RefineSuccessRateAdd += amount; break;
    case EffectKind::PlantGrowth: rules.PlantGrowthAddP += amount; break;
    case EffectKind::MapSecretTriggerTimeChange: rules.MapSecretTriggerTimeFactorAddp += amount; break;
    case EffectKind::NpcFavourChange: rules.NpcFavourAddp += amount; break;
    case EffectKind::ZhuJiBaseValueChange: rules.ZhuJiValueAddP += amount; break;
    case EffectKind::StageValueChange: rules.StageValueAddP += amount; break;
    case EffectKind::LinQiSurge:
      rules.OpenLingQiSurge += times;
      rules.KillIfChangeWeather += times;
      break;
    case EffectKind::GoodsExpensiveButSuppliesCheaper:
      rules.Trader_BuyAddp += amount;
      // `amount` covers only fParam1, so the further parameters have to be multiplied by times on
      // their own, or ending the effect wouldn't cancel its beginning.
      rules.Trader_SellAddp += effect.fParam2 * float(times);
      rules.Trader_BuyScaleUp += effect.fParam3 * float(times);
      rules.Trader_SellScaleUp += effect.fParam4 * float(times);
      break;
    case EffectKind::AncientStoneChest:
      rules.KillWhenGetAncientStoneChest += times;
      rules.GetAncientStoneChestRate += amount;
      break;
    case EffectKind::GetGoodBadScoreRandom:
      rules.OpenGetGoodBadScoreRandom += times;
      rules.GoodBadScoreScaleMin += amount;
      rules.GoodBadScoreScaleMax += effect.fParam2 * float(times);
      break;
    case EffectKind::FengShuiChange:
      rules.ForceBadZhenWu += times;
      // The rooms are recalculated when the rule comes into force and at each removal. From 0,
      // adding 1 gives 1, which equals times, so they are updated; from 1 it gives 2 and nothing
      // changes for them.
      if (times < 0 || (times > 0 && rules.ForceBadZhenWu == times)) UpdateAllRoom();
      break;
    case EffectKind::SpellActivation:
      rules.ExtraFuActive += whole;
      // Comes after the sum, and each time, since this is an amount and not a switch: every
      // further step matters to the equipment.
      RefreshAllPlayerFu();
      break;
    default: break;
  }
}

namespace {

void delayThunder(const MutationEffectDef& def, const MutationEffectInfo& effect, int sign) {
  RuntimeVar& rules = *RuntimeVar::get_Var();
  // Only for effects on the sect; one that concerns a single person doesn't touch the common
  // delay. The days are scaled at the moment of the call, and this still cancels out later because
  // RecalcNpcThunderComingValue converts the stored delay. 3 days added at scale 1 shrink to 1.5
  // at scale 0.5, and taking back 3 * 0.5 leaves 0.
  if (effect.Kind == EffectKind::DelayToHumanThunder && def.OneOnly < 1)
    rules.ToHumanThunderDelay += float(sign * effect.nParam1) * DaySeconds * rules.get_ThunderComingScale();
}

// An unknown name is logged and left out, and the others still count. If none is valid the list is
// empty, which the caller has to check.
List<g_emBehaviourWorkKind> workKindsOf(const MutationEffectDef& def, const Str& names) {
  List<g_emBehaviourWorkKind> kinds;
  for (std::string_view name : splitText(names, ",")) {
    if (auto kind = parseValue<g_emBehaviourWorkKind>(name))
      kinds.Add(*kind);
    else
      KLog::Err("{0}, {1}: {2}", def.Name, name, TFMgr::Get("数据格式有问题,解析失败，请检查配置数据!"));
  }
  return kinds;
}

using Owned = MutationCardWorldEffect;

// `ids` picks the list in CardWorldEffect that belongs to the collection `all`. The two must
// match, since withdraw later looks up the ids of that list in the same collection.
template <class T>
void AddEffect(MutationCardSaveData& card, List<int> Owned::*ids, RuntimeVarMultiEffectCollect<T>& all, Ref<T> data) {
  if (!card.CardWorldEffect) card.CardWorldEffect = make<Owned>();
  (card.CardWorldEffect.get()->*ids).Add(all.Add(data));
}

template <class T>
void RemoveEffect(List<int>& ids, RuntimeVarMultiEffectCollect<T>& all) {
  // The card's list is emptied before the first removal, so withdrawing a second time finds no ids
  // and does nothing.
  for (int id : std::exchange(ids, nullptr)) all.Remove(id);
}

// Enters the effects that need more than one number.
void registerWorldEffect(MutationCardSaveData& card, const MutationEffectDef& def, const MutationEffectInfo& effect) {
  // Parameters are checked first: an effect whose interval, rate or name is missing enters
  // nothing, and the card then has no id to withdraw. A kind that is added here needs its case in
  // withdraw too.
  RuntimeVar& rules = *RuntimeVar::get_Var();
  const EffectKind kind = effect.Kind;
  if (kind == EffectKind::AnimalToMonster && effect.fParam1 > 0 && effect.nParam1 >= 1 && effect.fParam2 > 0) {
    auto rising = make<Effect_AnimalToMonster>();
    rising->BaseRate = effect.fParam1;
    rising->Interval = effect.nParam1;
    rising->LevelAddRate = effect.fParam2;
    AddEffect(card, &Owned::AnimalToMonster, rules.AnimalToMonster, rising);
  } else if (kind == EffectKind::FaBaoSpecialAbility && !effect.SpecialAbilities.empty()) {
    auto gift = make<Effect_SpecialAbility>();
    // The list is copied, so the registered effect doesn't share it with the definition.
    gift->SpecialAbilities = effect.SpecialAbilities.copy();
    AddEffect(card, &Owned::SpecialAbilities, rules.SpecialAbilities, gift);
  } else if (kind == EffectKind::FoodsDropCoin && !effect.sParam1.empty()) {
    auto drop = make<Effect_EatFoodDrop>();
    drop->rate = effect.fParam1;
    for (std::string_view item : splitText(effect.sParam1, ",")) drop->items.Add(trimmed(item));
    AddEffect(card, &Owned::FoodsDropItem, rules.EatFoodDrops, drop);
  } else if (kind == EffectKind::EventTrigger && effect.nParam1 >= 1 && effect.nParam2 > 0) {
    auto event = make<Effect_EventTrigger>();
    event->EventId = effect.nParam1;
    event->IntervalDay = effect.nParam2;
    // Counted from the day of registration. Effect_AnimalToMonster sets its StartDay itself, in
    // EffectAddToData.
    event->StartDay = World::Instance->DayCount;
    AddEffect(card, &Owned::EventIds, rules.EventIds, event);
  } else if (kind == EffectKind::ModifierChange && def.OneOnly < 1 && !effect.sParam1.empty()) {
    auto modifier = make<Effect_SchoolNpcModifier>();
    modifier->name = effect.sParam1;
    AddEffect(card, &Owned::NpcModifiers, rules.SchoolNpcModifier, modifier);
  } else if (kind == EffectKind::BanFightmapItem && effect.nParam1 >= 1) {
    auto ban = make<Effect_BanFightmapItem>();
    ban->MaxBanRate = effect.nParam1;
    AddEffect(card, &Owned::FightMapBanItem, rules.BanFightmapItem, ban);
  } else if (kind == EffectKind::BanNpcJob) {
    auto ban = make<Effect_NpcBanJob>();
    ban->lstBanKind = workKindsOf(def, effect.sParam1);
    if (!ban->lstBanKind.empty()) AddEffect(card, &Owned::NpcBanJob, rules.BanNpcJob, ban);
  } else if (kind == EffectKind::ThunderComingIncreasePercent) {
    // Has to be read before AddEffect; afterwards the old scale is lost and the running countdowns
    // couldn't be converted.
    float before = rules.get_ThunderComingScale();
    auto increase = make<Effect_ThunderComingIncrease>();
    increase->Increase = effect.fParam1;
    AddEffect(card, &Owned::ThunderComingIncreasePercent, rules.ThunderComingIncrease, increase);
    RecalcNpcThunderComingValue(before);
  }
}

// The kinds that withdrawWorldEffects clears. ThunderComingIncreasePercent is registered as well
// but isn't listed, because endLastingEffect withdraws it directly.
constexpr std::array WorldEffects{
    EffectKind::EventTrigger,        EffectKind::ModifierChange,  EffectKind::FoodsDropCoin,
    EffectKind::FaBaoSpecialAbility, EffectKind::BanFightmapItem, EffectKind::BanNpcJob,
    EffectKind::AnimalToMonster,
};

// Expects CardWorldEffect to exist, which withdraw has checked. As with registering, the old scale
// is read before the removal and the countdowns are converted after it.
void withdrawThunderIncrease(MutationCardSaveData& card) {
  RuntimeVar& rules = *RuntimeVar::get_Var();
  float before = rules.get_ThunderComingScale();
  RemoveEffect(card.CardWorldEffect->ThunderComingIncreasePercent, rules.ThunderComingIncrease);
  RecalcNpcThunderComingValue(before);
}

// Removes everything of this kind that the card has registered, not one single effect: a card with
// two event triggers loses both. Whoever wants to keep one must register it again.
void withdraw(MutationCardSaveData& card, EffectKind kind) {
  if (!card.CardWorldEffect) return;
  Owned& owned = *card.CardWorldEffect;
  RuntimeVar& rules = *RuntimeVar::get_Var();
  switch (kind) {
    case EffectKind::EventTrigger: return RemoveEffect(owned.EventIds, rules.EventIds);
    case EffectKind::ModifierChange: return RemoveEffect(owned.NpcModifiers, rules.SchoolNpcModifier);
    case EffectKind::FoodsDropCoin: return RemoveEffect(owned.FoodsDropItem, rules.EatFoodDrops);
    case EffectKind::FaBaoSpecialAbility: return RemoveEffect(owned.SpecialAbilities, rules.SpecialAbilities);
    case EffectKind::BanFightmapItem: return RemoveEffect(owned.FightMapBanItem, rules.BanFightmapItem);
    case EffectKind::BanNpcJob: return RemoveEffect(owned.NpcBanJob, rules.BanNpcJob);
    case EffectKind::AnimalToMonster: return RemoveEffect(owned.AnimalToMonster, rules.AnimalToMonster);
    case EffectKind::ThunderComingIncreasePercent: return withdrawThunderIncrease(card);
    default: return;
  }
}

}  // namespace

// The three steps respond to different kinds, so an effect is taken up by one of them at most and
// nothing is counted twice.
void beginLastingEffect(MutationCardSaveData& card, const MutationEffectDef& def, const MutationEffectInfo& effect) {
  changeRules(effect, 1);
  delayThunder(def, effect, 1);
  registerWorldEffect(card, def, effect);
}

void endLastingEffect(MutationCardSaveData& card, const MutationEffectDef& def, const MutationEffectInfo& effect,
                      int times) {
  // `times` says how many beginnings to undo in the rule numbers. With 0 the sums stay as they are
  // and the thunder delay isn't taken back.
  changeRules(effect, -times);
  if (times > 0) delayThunder(def, effect, -1);
  // Other registered kinds remain in force here, until withdrawWorldEffects is called for the
  // card.
  if (effect.Kind == EffectKind::ThunderComingIncreasePercent) withdraw(card, effect.Kind);
}

void withdrawWorldEffects(MutationCardSaveData& card) {
  for (EffectKind kind : WorldEffects) withdraw(card, kind);
}

// Tells apart effects with a standing of their own, as a registered object or within the thunder
// delay, from the kinds that changeRules merely counts, which give false.
bool goesOnByItself(const MutationEffectDef& def, const MutationEffectInfo& effect) {
  switch (effect.Kind) {
    case EffectKind::ModifierChange:
    // ModifierChange is in WorldEffects too, so it must be caught before the default, which would
    // say true even for a modifier on one person.
    case EffectKind::DelayToHumanThunder: return def.OneOnly < 1;
    case EffectKind::ThunderComingIncreasePercent: return true;
    case EffectKind::Lua: return effect.LuaClass == "Tuning";  // a mod's own scripts are gone together with it
    default: return std::ranges::find(WorldEffects, effect.Kind) != WorldEffects.end();
  }
}

// Compares the two lists kind by kind and touches only what differs. If former holds a food drop
// and a job ban, and now holds the same ban with another drop, the ban stays untouched while the
// drop is withdrawn and registered anew. The rule numbers of changeRules aren't altered here.
void exchangeEffects(MutationCardSaveData& card, const List<Ref<MutationEffectInfo>>& former,
                     const List<Ref<MutationEffectInfo>>& now) {
  const auto ofKind = [](const List<Ref<MutationEffectInfo>>& effects, EffectKind kind) {
    auto some = List<Ref<MutationEffectInfo>>::make();
    for (auto& effect : effects)
      if (effect->Kind == kind) some.Add(effect);
    return some;
  };
  auto kinds = Set<EffectKind>::make();
  for (auto& effects : {former, now})
    for (auto& effect : effects) kinds.Add(effect->Kind);
  // The helpers below expect a definition. OneOnly 0 makes them treat the effects as the sect's,
  // so delays and modifiers aren't skipped, and the name appears in the messages of workKindsOf.
  const Ref def = make<MutationEffectDef>();
  def->Name = card.CardName;
  def->OneOnly = 0;
  for (EffectKind kind : kinds) {
    const auto ended = ofKind(former, kind), begun = ofKind(now, kind);
    // A kind is kept or replaced as a whole, since withdraw can't pick out one effect among
    // several of a kind.
    if (sayTheSame(ended, begun)) continue;
    for (auto& effect : ended) {
      // What ends is left before anything of the same kind begins, so the new effects start from a
      // state without the old ones.
      if (kind == EffectKind::Lua) MutationMgr::Instance->DoLeaveLuaEffect(card.ID, def, effect, 1);
      delayThunder(*def, *effect, -1);
    }
    // What a fulfilled condition has brought stays, and stands among these.
    const bool ownsAll = card.get_NeedRevertEffect();
    // Otherwise the ids of this kind may include those a fulfilled condition has brought, and
    // withdrawing would take them too.
    if (ownsAll) withdraw(card, kind);
    for (auto& effect : begun) {
      if (kind == EffectKind::Lua) MutationMgr::Instance->DoApplyLuaEffect(nullptr, card.ID, def, effect);
      delayThunder(*def, *effect, 1);
      // Tied to the same flag as the withdrawal: registering without having withdrawn would leave
      // old and new in force together.
      if (ownsAll) registerWorldEffect(card, *def, *effect);
    }
  }
}

}  // namespace Tolvaran
