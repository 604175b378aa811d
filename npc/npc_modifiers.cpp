// Modifiers on one NPC: adding, joining, running out, undoing.
#include "core/log/assert.h"
#include "core/script/piles.h"
#include "npc/enums/modifier_type.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "world/fight_maps/travellers.h"

namespace Tolvaran {

namespace {

// Joining compares versions, so a trait's modifier does not merge with one of the same def that
// was added by name under the usual version 1.
constexpr int TraitVersion = 99999;

bool isOfTrait(ModifierBase* m) { return !m->def->FromFeature.empty() || !m->def->FromExperience.empty(); }

}  // namespace

ModifierBase* NpcPropertyMgr::AddModifier(const Str& name, float scale, bool makedesc, int stack, bool once,
                                          int version) {
  if (name.empty()) return nullptr;
  Ref<ModifierBase> m = ModifierMgr::Instance->NewModifier(name);
  if (!m) return nullptr;
  // A negative version means the caller named none.
  m->Version = version < 0 ? 1 : version;
  return AddModifier(m, scale, makedesc, stack, once);
}

// The result is the modifier now in force, which may be an older one that m was joined to. Callers
// must go on with the returned pointer and not with m.
ModifierBase* NpcPropertyMgr::AddModifier(ModifierBase* m, float scale, bool makedesc, int stack, bool once) {
  if (!m) return nullptr;
  if (!m->IsAdditional && m->def->Type == g_emModifierType::Normal) {
    // Joining needs the same def, the same Version and an equal Scale. Scale 1 meeting scale 1
    // adds to the old one or renews its time. Scale 2 meeting scale 1 kills the old one, and the
    // new one enters below.
    ModifierBase* old = m_lisModifiers.Find(
        [&](auto& other) { return other->IsVaild && other->def == m->def && other->Version == m->Version; });
    if (old && old->Scale == scale) {
      ModifierBase::noteGiver(old);
      if (m->Stack < m->def->MaxStack) {
        old->UpdateStack(stack);
      } else {
        old->UpdateTime();
      }
      return old;
    }
    if (old) old->Kill();
  }
  // A modifier that is not kept enters and is handed back, but is neither listed nor registered,
  // so RemoveModifier cannot undo it later.
  const bool isKept = m->def->MaxStack > 0 && !once;  // else what it does stays for good
  constexpr size_t Most = 10'000;                     // some dozens on everybody
  if (isKept) ScriptPiles::add(m, "effects", Most);
  // Enter is given no scale, so it has to stand on the modifier beforehand.
  m->Scale = scale;
  m->Enter(this, makedesc);
  // Entering counts as the first stack: a stack of 3 enters once and then adds 2.
  if (stack > 1) m->UpdateStack(stack - 1);
  if (!isKept) return m;
  ModifierBase::noteGiver(m);
  m_lisModifiers.Add(m);
  ModifierMgr::Instance->RegisterModifier(m, true);
  return m;
}

// Version is set before adding because joining compares it. IsAdditional comes after, on whichever
// modifier was returned, so this mark does not itself keep a trait from joining its like.
static ModifierBase* addTrait(NpcPropertyMgr& to, const Ref<ModifierBase>& m) {
  if (!m) return nullptr;
  m->Version = TraitVersion;
  ModifierBase* added = to.AddModifier(m);
  added->IsAdditional = true;
  return added;
}
ModifierBase* NpcPropertyMgr::AddModifier(NpcFeatureDef* feature) {
  return addTrait(*this, ModifierMgr::Instance->NewModifier(feature));
}
ModifierBase* NpcPropertyMgr::AddModifier(NpcExperienceDef* experience) {
  return addTrait(*this, ModifierMgr::Instance->NewModifier(experience));
}

// Ended modifiers still waiting for RemoveNotVaild are found too, unless the predicate sorts them
// out.
ModifierBase* NpcPropertyMgr::FindModifier(const Str& name, const Fn<bool(ModifierBase*)>& predicate) const {
  return m_lisModifiers.Find([&](auto& m) { return m->def && m->def->Name == name && (!predicate || predicate(m)); });
}

void NpcPropertyMgr::RemoveModifier(ModifierBase* m) {
  // The list may hold the last reference, and m is still needed for leaving and unregistering.
  Ref<ModifierBase> kept = m;
  GException::G_Assert(m_lisModifiers.Remove(m), "this NPC hasn't got the modifier");
  m->Leave(nullptr, false);
  ModifierMgr::Instance->UnRegisterModifier(m);
}

// Applies to every modifier of that name. With im they are undone at once; otherwise they are
// killed, and RemoveNotVaild clears away those no longer valid. The loop runs over a copy because
// removing changes the list.
void NpcPropertyMgr::RemoveModifier(const Str& name, bool im) {
  if (name.empty()) return;
  for (auto& m : m_lisModifiers.copy()) {
    if (!m->def || m->def->Name != name) continue;
    if (im) {
      RemoveModifier(m);
    } else {
      m->Kill();
    }
  }
}
void NpcPropertyMgr::RemoveModifier(int id, bool im) {
  ModifierBase* m = m_lisModifiers.Find([&](auto& other) { return other->ID == id; });
  if (!m) return;
  if (im) {
    RemoveModifier(m);
  } else {
    m->Kill();
  }
}
void NpcPropertyMgr::RemoveModifier(NpcFeatureDef* feature, bool im) { RemoveModifier("_F_" + feature->Name, im); }
void NpcPropertyMgr::RemoveModifier(NpcExperienceDef* experience, bool im) {
  RemoveModifier("_E_" + experience->Name, im);
}

// Empties the list without calling Leave, so the caller decides what becomes of the effects.
List<Ref<ModifierBase>> NpcPropertyMgr::dropModifiers() {
  auto dropped = m_lisModifiers.copy();
  for (auto& m : dropped) ModifierMgr::Instance->UnRegisterModifier(m);
  m_lisModifiers.Clear();
  return dropped;
}
void NpcPropertyMgr::RemoveAllModifier() {
  for (auto& m : dropModifiers()) {
    m->takeFromWorld();
    if (!isAtHomeToo(*me)) m->endScript();
  }
}

// Undoing one modifier may take others with it. Hence the copy, and the second look at the list
// before RemoveModifier, which asserts that the modifier is there.
void NpcPropertyMgr::clearModifiers(const Fn<bool(ModifierBase*)>& which) {
  for (auto& m : m_lisModifiers.copy()) {
    if (m->IsVaild && which(m) && m_lisModifiers.Contains(m)) RemoveModifier(m);
  }
}
void NpcPropertyMgr::ClearFightModifier(bool im) {
  if (im) return clearModifiers([](ModifierBase* m) { return m->FightModifier; });
  for (auto& m : m_lisModifiers) {
    if (m->IsVaild && m->FightModifier) m->Kill();
  }
}
void NpcPropertyMgr::ClearNoSyncModifier() {
  clearModifiers([](ModifierBase* m) { return m->def->Sync == 0 && !isOfTrait(m); });
}
void NpcPropertyMgr::ClearNormalTimeModifier(bool) {
  clearModifiers([](ModifierBase* m) { return !isOfTrait(m) && m->GetDuration() > 0; });
}
void NpcPropertyMgr::ClearNormalModifier(bool) {
  clearModifiers([](ModifierBase* m) { return !isOfTrait(m); });
}
// Calls Leave on the passing modifiers but keeps them listed and registered. A trait with a
// duration counts as passing here, unlike in ClearNormalTimeModifier.
void NpcPropertyMgr::RemoveModifierEffect() {
  for (auto& m : m_lisModifiers) {
    bool passing = m->GetDuration() > 0 || (m->def->Sync == 0 && !isOfTrait(m));
    if (m->IsVaild && passing) m->Leave(nullptr, true);
  }
}

// Steps the modifiers first and removes the ended ones afterwards. A dt of 0 only clears away.
void NpcPropertyMgr::RemoveNotVaild(float dt) {
  std::vector<Ref<ModifierBase>> ended;
  const int before = m_lisModifiers.Count();
  for (int i = 0; i < m_lisModifiers.Count(); ++i) {
    Ref<ModifierBase> m = m_lisModifiers[i];  // its step may take it off the list
    // What comes meanwhile has its step, too, but not beside its like: an effect that renews itself would never end.
    const auto isLike = [&](auto& other) { return other != m && other->def == m->def; };
    // With 3 modifiers at the start, one added at index 3 is stepped in this round unless another
    // of its def is listed.
    const bool renews = i >= before && std::ranges::any_of(m_lisModifiers, isLike);
    if (dt > 0 && !renews) m->Step(dt);
    if (!m->IsVaild) ended.push_back(m);
  }
  // Removal waits until the loop by index is over. One that ended may have left the list by then,
  // so it is looked for again.
  for (auto& m : ended) {
    if (m_lisModifiers.Contains(m)) RemoveModifier(m);
  }
}

void NpcPropertyMgr::stepGifts(float dt) {
  // Spares copying the list when nothing on it is shared.
  if (std::ranges::none_of(m_lisModifiers, [](auto& m) { return m->isShared(); })) return;
  for (auto& m : m_lisModifiers.copy()) {
    if (!m->isShared()) continue;
    if (m->IsVaild) m->Step(dt);
    if (!m->IsVaild && m_lisModifiers.Contains(m)) RemoveModifier(m);
  }
}

void NpcPropertyMgr::OnNpcPickUp() {
  for (auto& m : m_lisModifiers) {
    if (m->IsVaild) m->OnNpcPickUp();
  }
}
void NpcPropertyMgr::OnNpcPutDown() {
  for (auto& m : m_lisModifiers) {
    if (m->IsVaild) m->OnNpcPutDown();
  }
}

}  // namespace Tolvaran
