// A card goes through its effects. What each kind does: lasting_effects.cpp and one_time_effect.cpp.
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "defs/dl_control.h"
#include "defs/most_made.h"
#include "game/difficulty_mgr.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "npc/npc.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/mutations/lasting_effects.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/one_time_effect.h"
#include "things/made_items/copies.h"

namespace Tolvaran {
namespace {

// The definitions from the last to the first, without what needs a content pack that is switched off.
void forEachEntry(const List<Str>& names, const std::function<void(MutationEffectDef&, MutationEffectInfo&)>& act) {
  // Applying, undoing and copying all walk this way. The copies therefore come in a fixed order,
  // which renewChanges relies on when it compares them with the saved ones.
  for (int i = names.Count() - 1; i >= 0; --i) {
    MutationEffectDef* def = MutationCatalog::effects.GetDef(names[i]);
    // A pack that is off hides the whole definition; with the pack on, an entry can still be left
    // out for a pack of its own.
    if (!def || !def->IsDlcInstalled()) continue;
    for (auto& entry : def->Effects)
      if (entry->IsDlcInstalled()) act(*def, *entry);
  }
}

// Applying and leaving must build the same text, such as "card 7" for ID 7, or endBearer wouldn't
// find what the scripts began.
Str bearerOf(const MutationCardSaveData& card) { return "card " + std::to_string(card.ID); }

}  // namespace

void MutationCardSaveData::applyAll(Npc* npc, const List<Str>& names) {
  forEachEntry(names, [&](MutationEffectDef& def, MutationEffectInfo& effect) {
    KLog::Dbg(npc ? "ApplyEffect [{0}] on {1}" : "ApplyEffect [{0}] ", def.Name, npc ? npc->ID : 0);
    InternalApplyEffectInfo(npc, def, effect);
  });
}

void MutationCardSaveData::InternalApplyEffectInfo(Npc* npc, MutationEffectDef& def, MutationEffectInfo& effect) {
  Str pattern = effect.Desc.isNull() ? def.news() : effect.Desc;
  // The name is put in only for definitions meant for one npc; otherwise the mark is simply
  // removed.
  std::string text = replaceAll(pattern.str(), "[NPC]", npc && def.OneOnly >= 1 ? npc->GetName() : Str());
  // Entries with the same text share one record, so their targets are told together; the first of
  // them sets needTarget and MissTargetDesc.
  Ref<CardDescTarget> reached = dicDescTargets.get(text);
  if (!reached) {
    dicDescTargets[text] = reached = make<CardDescTarget>();
    reached->needTarget = text.find("[TARGET]") != std::string::npos;
    reached->MissTargetDesc = def.Desc;
  }

  // A faulty entry must not keep the others from being applied: all of them are undone later.
  try {
    if (effect.Kind == g_emMutationEffectKind::Lua) {
      // What a card with a condition did stays after it leaves, so its scripts run without a
      // bearer; cover effects end with the card in either case.
      const bool endsWithCard = get_NeedRevertEffect() || CoverEffects.Contains(def.Name);
      const Meanwhile its(scriptBearer, endsWithCard ? bearerOf(*this) : Str());
      MutationMgr::Instance->DoApplyLuaEffect(npc, ID, &def, &effect);
    }
    beginLastingEffect(*this, def, effect);
    OneTimeEffect{*this, def, effect, npc, *reached}.happen();
  } catch (const std::exception& e) {
    KLog::Err("Settings/Mutation/MutationEffect, {0}, {1}: {2}", def.Name, effect.Kind, e.what());
  }
}

// Undoes the cover effects once and, for a card without a condition, its effects as often as
// UsedTimes says. The bearer ends last, after the leaving scripts have run under its name.
void MutationCardSaveData::LeaveEffect() {
  const Meanwhile its(scriptBearer, bearerOf(*this));
  if (!CoverEffects.empty()) _LeaveEffect(CoverEffects, 1);
  if (get_NeedRevertEffect()) _LeaveEffect(EffectNames, UsedTimes);
  RuntimeVar::get_Var()->endBearer(bearerOf(*this));
}

void MutationCardSaveData::_LeaveEffect(const List<Str>& names, int times) {
  forEachEntry(names, [&](MutationEffectDef& def, MutationEffectInfo& effect) {
    KLog::Dbg("_LeaveEffect[{0}]", def.Name);
    if (effect.Kind == g_emMutationEffectKind::Lua) MutationMgr::Instance->DoLeaveLuaEffect(ID, &def, &effect, times);
    endLastingEffect(*this, def, effect, times);
  });
  // Works on the whole card and not on the names given, so it runs twice when both lists are
  // undone.
  withdrawWorldEffects(*this);
}

static Fn<bool(DLC)> wasClosedBefore(const List<DLC>& opened) {
  // A pack opened just now counts as still closed, though it is installed by this time. This lets
  // callers tell what was in force before from what is new.
  return [opened](DLC pack) { return opened.Contains(pack) || DLControl::DefaultCheckClosedDLC(pack); };
}

using Copy = std::function<Ref<MutationEffectInfo>(MutationEffectDef& def, MutationEffectInfo& effect)>;

// Of all that ends with the card, without what needs one of the packs that have just been opened
static List<Ref<MutationEffectInfo>> copiesOfEffects(const MutationCardSaveData& card, const List<DLC>& opened,
                                                     const Copy& copy) {
  // Made even if nothing gets in: an empty list says that there are no changes, while null tells
  // renewChanges that the save has none noted.
  auto copies = List<Ref<MutationEffectInfo>>::make();
  const auto wasClosed = wasClosedBefore(opened);
  const auto add = [&](const List<Str>& names, int times) {
    forEachEntry(names, [&](MutationEffectDef& def, MutationEffectInfo& effect) {
      // forEachEntry has dropped what is off now; this also drops what was off until the packs
      // were opened.
      if (!def.IsDlcInstalled(wasClosed) || !effect.IsDlcInstalled(wasClosed)) return;
      const Ref copied = copy(def, effect);
      // One entry for each application: an effect used three times is listed three times, all
      // pointing to the same copy. MostMade caps the list, and a null copy adds nothing.
      for (int i = 0; copied && i < std::min(times, MostMade); ++i) copies.Add(copied);
    });
  };
  add(card.CoverEffects, 1);
  if (card.get_NeedRevertEffect()) add(card.EffectNames, card.UsedTimes);
  return copies;
}

static List<Ref<MutationEffectInfo>> changesOf(const MutationCardSaveData& card, const List<DLC>& opened) {
  return copiesOfEffects(card, opened, [](auto&, MutationEffectInfo& effect) {
    using Info = MutationEffectInfo;
    // These fields are all that renewChanges can compare and give to changeRules. A further number
    // that changeRules comes to use must be copied here too, or its old value couldn't be taken
    // back.
    return copyOf(&effect, &Info::Kind, &Info::nParam1, &Info::fParam1, &Info::fParam2, &Info::fParam3, &Info::fParam4);
  });
}

static List<Ref<MutationEffectInfo>> goingOnOf(const MutationCardSaveData& card, const List<DLC>& opened) {
  return copiesOfEffects(card, opened, [](MutationEffectDef& def, MutationEffectInfo& effect) {
    using Info = MutationEffectInfo;
    if (!goesOnByItself(def, effect)) return Ref<Info>();
    return copyOf(&effect, &Info::Kind, &Info::sParam1, &Info::nParam1, &Info::nParam2, &Info::fParam1, &Info::fParam2,
                  &Info::SpecialAbilities, &Info::LuaClass);
  });
}

void MutationCardSaveData::noteChanges() {
  Changes = changesOf(*this, {});
  // What an older save has of a mod that is off goes on, and must not begin once more with the mod.
  const auto isKnown = [](auto& name) { return MutationCatalog::effects.GetDef(name) != nullptr; };
  // Once GoingOn exists it is written anew each time. While it is null it stays so until every
  // name of the card has a definition.
  if (GoingOn || (std::ranges::all_of(EffectNames, isKnown) && std::ranges::all_of(CoverEffects, isKnown)))
    GoingOn = goingOnOf(*this, {});
}

void MutationCardSaveData::renewChanges() {
  // What belongs to packs that are opened with this load begins with the game.
  const List<DLC> opened = DifficultyMgr::Instance->readOpenDLC;
  // A null GoingOn leaves what goes on alone, as there is nothing to compare it with.
  if (GoingOn) exchangeEffects(*this, GoingOn, goingOnOf(*this, opened));
  if (!Changes) return;  // saves didn't have them once
  const auto now = changesOf(*this, opened);
  if (sayTheSame(Changes, now)) return;
  // Takes the saved numbers out before adding today's. An effect applied twice is listed twice, so
  // it goes out twice with its old numbers and comes back twice with the new ones.
  for (auto& former : Changes) changeRules(*former, -1);
  for (auto& effect : now) changeRules(*effect, 1);
}

// Applies what was skipped while a pack was switched off, since it will be undone with the rest.
void MutationCardSaveData::ActivateNewOpenDlcEffect(const List<DLC>& newOpenDlcs) {
  if (newOpenDlcs.empty()) return;
  // The same times as in LeaveEffect, so that undoing matches. UsedTimes itself isn't raised,
  // since these applications were counted when the pack was still off.
  InternalActivateEffects(CoverEffects, 1, newOpenDlcs);
  if (ConditionName.empty()) InternalActivateEffects(EffectNames, UsedTimes, newOpenDlcs);
}

void MutationCardSaveData::InternalActivateEffects(const List<Str>& names, int usedTimes,
                                                   const List<DLC>& newOpenDlcs) {
  const auto wasClosed = wasClosedBefore(newOpenDlcs);
  forEachEntry(names, [&](MutationEffectDef& def, MutationEffectInfo& effect) {
    // An entry that could be applied before is already in force; applying it again would double
    // it.
    if (def.IsDlcInstalled(wasClosed) && effect.IsDlcInstalled(wasClosed)) return;
    // No npc is given, because only cover effects and cards without a condition get here.
    for (int i = 0; i < std::min(usedTimes, MostMade); ++i) InternalApplyEffectInfo(nullptr, def, effect);
  });
}

}  // namespace Tolvaran
