/*
 * Brings characters up to date when definitions give other powers or effects than they did when
 * the game was saved. A snapshot of what arts and methods give now is set against the saved one.
 * For each living practitioner the gifts of all that he knows are pooled from both, and the
 * difference between the pools is taken away or added. The work waits in OnceBegun, and without a
 * saved snapshot nothing is done.
 */
#include "practice/taught.h"

#include "defs/stand_ins.h"
#include "game/once_begun.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_taught.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran::Taught {

using SaveLoad::SL_Gifts;
using SaveLoad::SL_Taught;

namespace {

// Of all that somebody knows: what one art gives no more he may have from another, or from an effect.
struct Gifts {
  // Names may occur more than once here; the comparison asks just whether a name is in the other
  // list.
  List<Str> powers = List<Str>::make(), effects = List<Str>::make();

  void add(const SL_Gifts& of) {
    powers.AddRange(of.Magics);
    if (!of.Modifier.empty()) effects.Add(of.Modifier);
  }
};

template <class Act>
void eachBeyond(const List<Str>& all, const List<Str>& others, Act act) {
  // With {A, B} against {B, C} this acts on A alone; swapping the lists acts on C.
  for (auto& name : all)
    if (!others.Contains(name)) act(name);
}

ModifierBase* inForce(Npc& npc, const Str& effect) {
  return npc.PropertyMgr->FindModifier(effect, [](ModifierBase* m) { return m->IsVaild && m->Scale > 0; });
}

// One that passes comes only with the learning.
bool isLasting(const Str& effect) {
  // Unknown effects count as passing, so they aren't given afterwards.
  ModifierDef* def = ModifierMgr::Instance->GetDef(effect);
  return def && def->MaxStack > 0 && def->isEndless();
}

void catchUp(Npc& npc, const SL_Taught& before, const SL_Taught& now) {
  NpcPractice& practice = *npc.get_Practice();
  Gifts had, has;
  const auto add = [&](auto& then, auto& today, const Str& name) {
    SL_Gifts *former = then.get(name), *present = today.get(name);
    // Something that just one snapshot knows can't be compared and changes nothing.
    if (!former || !present) return;
    had.add(*former);
    has.add(*present);
  };
  // Both pools are filled before anything is changed. If one art has lost a power that another
  // still gives, the name is in both pools and he keeps it.
  for (auto& art : practice.get_LearnedEsotericaList()) add(before.Arts, now.Arts, art);
  for (auto& name : practice.get_LearnedTreeList())
    if (NpcSkillTreeDef* node = PracticeMgr::Instance->SkillTree->GetDef(name))
      add(before.Arts, now.Arts, node->Esoterica);
  if (GongDef* gong = practice.get_Gong()) add(before.Gongs, now.Gongs, gong->Name);
  // Powers that an effect in force unlocks go into both pools, so they are neither removed nor
  // added.
  for (auto& effect : npc.PropertyMgr->m_lisModifiers)
    if (effect->IsVaild && effect->Scale > 0)
      for (Gifts* gifts : {&had, &has}) gifts->powers.AddRange(effect->def->UnLockMagic);

  eachBeyond(had.powers, has.powers, [&](auto& power) { practice.RemoveMagic(power); });
  eachBeyond(has.powers, had.powers, [&](auto& power) { practice.AddMagic(power); });
  eachBeyond(had.effects, has.effects, [&](auto& effect) {
    if (ModifierBase* given = inForce(npc, effect)) npc.PropertyMgr->RemoveModifier(given);
  });
  eachBeyond(has.effects, had.effects, [&](auto& effect) {
    // An effect that he already has in force isn't added a second time.
    if (isLasting(effect) && !inForce(npc, effect)) npc.AddModifier(effect, 1, true);
  });
}

}  // namespace

Ref<SL_Taught> now(SL_Taught* before) {
  auto all = make<SL_Taught>();
  if (before) {
    // Copies, because the notes below overwrite entries and the saved snapshot must stay as it was
    // for the comparison.
    all->Arts = before->Arts.copy();
    all->Gongs = before->Gongs.copy();
  }
  const auto note = [](auto& of, const Str& name, const List<Str>& powers, const Str& effect) {
    auto gifts = make<SL_Gifts>();
    gifts->Magics = powers.copy();
    gifts->Modifier = effect;
    of[name] = gifts;
  };
  // What a definition has from its parent is unknown while that is gone.
  for (auto& [name, art] : EsotericaMgr::Instance->m_mapEsoterica) {
    EsotericaDef* def = art->IsSys ? EsotericaMgr::Instance->GetEsotericaDef(name) : nullptr;
    if (def && def->Parent != StandIn::Art) note(all->Arts, name, def->Magics, def->Modifier);
  }
  for (auto& name : PracticeMgr::m_mapGongDefs.Keys()) {
    GongDef* def = PracticeMgr::Instance->GetGongDef(name);
    if (def->Parent != StandIn::Gong) note(all->Gongs, name, def->Magic, {});
  }
  return all;
}

void catchUp(SL_Taught* before) {
  if (!before) return;  // an older save
  // The Ref keeps the saved snapshot alive until the action runs, which may be after this call has
  // returned.
  OnceBegun::act([before = Ref(before)] {
    const auto today = now(before);
    // A copy of the list, in case giving or removing effects alters it.
    for (auto& npc : ThingMgr::Instance->NpcList.copy())
      if (npc->get_Practice() && !npc->get_IsDeath() && !npc->IsCorpse) catchUp(*npc, *before, *today);
  });
}

}  // namespace Tolvaran::Taught
