// Which weapons of the body are in use, and the essence that they live on.
#include "core/json/json.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/body_practice.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/made_items/copies.h"

namespace Tolvaran {

using Slot = g_emSuperPartEquptKind;
using Property = g_emBodyPractice_Property;

// Keeps the slots for weapons and the essence that these live on. Each kind of slot has a row of
// cells, holding a weapon's name or nothing, with a lock mark in front if closed; a weapon's EKind
// and EIndex mirror its cell and must change with it. When a weapon comes into use, doSlot applies
// what its levels grant and adds its essence figures to running sums; the opposite sign takes both
// back. The sums feed recovery and cost, while AddZhenQi moves the essence itself and special
// casts spend it.
static const Str LOCKED = "_L_";
static bool isLocked(const Str& entry) { return entry.sv().starts_with("_L_"); }
// Needs a locked entry: _L_abc gives abc, and the bare mark gives an empty name.
static Str behindLock(const Str& entry) { return Str(entry.sv().substr(3)); }

// --- Slots ---

int BodyPractice::GetSuperPartEquptMaxCount(Slot kind) const {
  const char* name = kind == Slot::Attack    ? "BodyPractice_SuperPartAtk_EquptMaxCount"
                     : kind == Slot::Defense ? "BodyPractice_SuperPartDef_EquptMaxCount"
                     : kind == Slot::Effect  ? "BodyPractice_SuperPartBuff_EquptMaxCount"
                                             : nullptr;
  return name ? std::min(int(me->GetProperty(name)), SUPERPART_EQUPTCELLMAX) : 0;
}

void BodyPractice::InitEquptSuperPartCell() {
  // Only the first call builds the rows. They get their full length at once: with 2 slots open,
  // two empty cells and four locked ones.
  if (!EquptSuperParts.isNull()) return;
  EquptSuperParts = Dict<Slot, List<Str>>::make();
  for (Slot kind : {Slot::Attack, Slot::Defense, Slot::Effect}) {
    auto cells = List<Str>::make();
    for (int i = 0; i < SUPERPART_EQUPTCELLMAX; ++i) cells.Add(i < GetSuperPartEquptMaxCount(kind) ? Str() : LOCKED);
    EquptSuperParts[kind] = cells;
  }
}

void BodyPractice::OnSuperPartEquptMaxCountChanged(Slot kind) {
  if (EquptSuperParts.isNull()) return;
  // A shared list, not a copy: writing to cells changes the row itself.
  auto cells = EquptSuperParts.get(kind);
  for (int i = 0; i < cells.Count(); ++i) {
    const int open = GetSuperPartEquptMaxCount(kind);  // what takes effect here may grant slots, too
    const Str entry = cells[i];
    if (i < open && isLocked(entry)) {
      cells[i] = entry == LOCKED ? Str() : behindLock(entry);
      // The name has to be back in the cell by now, because works compares the two.
      if (SuperPart* weapon = GetSuperPartData(cells[i]); weapon && works(weapon)) DoEquptSuperPart(kind, weapon);
    } else if (i >= open && !isLocked(entry)) {
      SuperPart* weapon = GetSuperPartData(entry);
      // Asked before the lock goes on: afterwards works says no, and the effects would never be
      // taken back.
      const bool used = weapon && works(weapon);
      cells[i] = LOCKED + entry;  // before its effects end: that may close slots in turn
      if (used) DoUnEquptSuperPart(kind, weapon);
    }
  }
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
}

Str BodyPractice::GetEquptSuperPart(Slot kind, int index) const {
  // Gives the entry as it stands, lock mark included, and an empty one for an index out of range.
  auto cells = EquptSuperParts.get(kind);
  return index >= 0 && index < cells.Count() ? cells[index] : Str();
}

bool BodyPractice::EquptSuperPart(Slot kind, const Str& name, int index) {
  SuperPart* weapon = GetSuperPartData(name);
  InitEquptSuperPartCell();
  auto cells = EquptSuperParts.get(kind);
  if (!weapon || index < 0 || index >= cells.Count()) return false;
  // Ends the effects of the weapon that was here, while its name can still be read from the cell.
  UnEquptSuperPart(kind, index);
  // Cell, kind and index must all agree before works is asked, or the weapon would count as
  // unused.
  cells[index] = name;
  weapon->EKind = kind;
  weapon->EIndex = index;
  if (works(weapon)) DoEquptSuperPart(kind, weapon);
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
  if (me->get_IsPlayerThing()) AchievementMgr::check(g_emAchievementCountKind::EquptSuperPart, 1, name);
  return true;
}

bool BodyPractice::UnEquptSuperPart(Slot kind, int index, bool dontdo) {
  const Str entry = GetEquptSuperPart(kind, index);
  bool locked = isLocked(entry);
  SuperPart* weapon = GetSuperPartData(locked ? behindLock(entry) : entry);
  if (!weapon) return false;
  EquptSuperParts[kind][index] = locked ? LOCKED : Str();
  weapon->EKind = Slot::None;
  weapon->EIndex = 0;
  // Asks get_IsRuning because works already says no, now that the place is cleared. A weapon
  // behind a lock lost its effects when the lock came. With dontdo they are left in force.
  if (!locked && !dontdo && weapon->get_IsRuning()) DoUnEquptSuperPart(kind, weapon);
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
  return true;
}

void BodyPractice::EquptSuperPartMove(Slot kind, int index, bool left) {
  auto cells = EquptSuperParts.get(kind);
  int other = left ? index - 1 : index + 1;
  if (index < 0 || index >= cells.Count() || other < 0 || other >= cells.Count()) return;
  auto weaponAt = [&](int i) { return GetSuperPartData(isLocked(cells[i]) ? behindLock(cells[i]) : cells[i]); };
  // Both indices are set before the cells are swapped, since weaponAt reads the cells. Kinds don't
  // change, so grants and sums can stay.
  if (SuperPart* weapon = weaponAt(other)) weapon->EIndex = index;
  if (SuperPart* weapon = weaponAt(index)) weapon->EIndex = other;
  Str moved = cells[index];
  cells[index] = cells[other];
  cells[other] = moved;
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
}

void BodyPractice::SwapSuperPartCell(Slot fkind, int findex, Slot tkind, int tindex) {
  // Both entries are read before either cell is written. The target must be an open slot, but may
  // be empty.
  const Str from = GetEquptSuperPart(fkind, findex), to = GetEquptSuperPart(tkind, tindex);
  if (from.empty() || tindex < 0 || tindex >= GetSuperPartEquptMaxCount(tkind)) return;
  EquptSuperParts[fkind][findex] = to;
  EquptSuperParts[tkind][tindex] = from;
  auto put = [&](const Str& name, Slot kind, int index) {
    SuperPart* weapon = GetSuperPartData(name);
    if (!weapon) return;
    weapon->EKind = kind;
    weapon->EIndex = index;
  };
  put(from, tkind, tindex);
  put(to, fkind, findex);
}

// Whether the weapon is in use: only then does it grant its effects.
bool BodyPractice::works(SuperPart* part) const {
  // A locked entry carries its mark and so differs from the name: the lock alone puts a weapon out
  // of use.
  return part->EKind != Slot::None && part->get_IsRuning() &&
         GetEquptSuperPart(part->EKind, part->EIndex) == part->Name;
}

static bool teaches(const BPLevelData& level) {
  return !level.UnLockMagic.empty() || !level.QuenchingMethods.empty() || !level.UnLockAttitude.empty();
}

static bool isOfAbsentMod(const Str& modifier) {
  return !modifier.empty() && !ModifierMgr::m_mapModifierDefs.ContainsKey(modifier);
}

List<Ref<BPLevelData>> BodyPractice::grantsOf(SuperPart* part) const {
  using Level = BPLevelData;
  auto grants = List<Ref<Level>>::make();
  auto& levels = PracticeMgr::Instance->GetBPSuperPartDef(part->Name)->Levels;
  // Level 3 gives entries 0 to 2; a level beyond the end of the list gives what there is.
  for (int i = 0; i < std::min(part->Level, levels.Count()); ++i) {
    Level* level = levels[i];
    // A copy, since the modifier may be blanked below and the definition has to keep it.
    auto grant = copyOf(level, &Level::Modifier, &Level::UnLockMagic, &Level::QuenchingMethods, &Level::UnLockAttitude);
    if (isOfAbsentMod(grant->Modifier)) grant->Modifier = nullptr;  // gives nothing until its mod is back
    if (!grant->Modifier.empty() || teaches(*grant)) grants.Add(grant);
  }
  return grants;
}

void BodyPractice::grantLevels(SuperPart* part, float sign) {
  if (sign > 0) {
    // Noted before it is applied, and added to the list, which may still hold modifiers that wait
    // for their mod.
    const auto present = grantsOf(part);
    if (!part->Granted) part->Granted = List<Ref<BPLevelData>>::make();
    part->Granted.AddRange(present);
    for (auto& grant : present) DoSuperPartLevelData(grant, 1);
    return;
  }
  // The record is emptied first, so that the loop can put back what has to wait. If there was no
  // record, the present definition stands in for it.
  const auto granted = std::exchange(part->Granted, List<Ref<BPLevelData>>::make());
  for (auto& grant : granted ? granted : grantsOf(part)) {
    // Nobody knows what it has done until the mod is back.
    if (isOfAbsentMod(grant->Modifier)) {
      // Only the modifier is kept: what the level taught is taken back below and must not be taken
      // a second time.
      part->Granted.Add(copyOf(grant, &BPLevelData::Modifier));
      grant->Modifier = nullptr;
    }
    DoSuperPartLevelData(grant, -1);
  }
}

void BodyPractice::renewGrants(SuperPart* part) {
  const bool isUsed = works(part);
  const auto present = isUsed ? grantsOf(part) : List<Ref<BPLevelData>>::make();
  if (!part->Granted) {
    // With no record, the present grants count as already in force: they are noted, not applied
    // again.
    if (isUsed) part->Granted = present;
    return;
  }
  auto known = part->Granted.copy();
  // grantsOf gives no such entries, so they would look like a change at every load.
  known.RemoveAll([](auto& grant) { return isOfAbsentMod(grant->Modifier) && !teaches(*grant); });
  if (sayTheSame(known, present)) return;
  grantLevels(part, -1);
  if (isUsed) grantLevels(part, 1);
}

void BodyPractice::countQi(Slot kind, SuperPart* part, float sign) {
  // The sums keep no note of single shares. They come out even only if GetValue still gives what
  // it gave when the weapon was added, so its values may change only between a subtraction and a
  // new addition.
  EquptRecoverQi += sign * part->GetValue(Property::RecoverQi);
  EquptCostQi[int(kind)] += sign * part->GetValue(Property::FightCost);
}

void BodyPractice::doSlot(Slot kind, SuperPart* data, float sign) {
  grantLevels(data, sign);
  countQi(kind, data, sign);
}

void BodyPractice::DoSuperPartLevelData(BPLevelData* leveldata, float Scale) {
  // Also to the dead: they may come back to life.
  if (!leveldata->Modifier.empty()) me->PropertyMgr->AddModifier(leveldata->Modifier, Scale, false, 1, true);
  NpcPractice* practice = me->get_Practice();
  // The modifier is scaled, but teachings know only the sign, and a Scale of 0 takes them away.
  bool gain = Scale > 0;
  for (auto& name : leveldata->UnLockMagic) {
    if (gain) {
      practice->AddMagic(name);
    } else {
      practice->RemoveMagic(name);
    }
  }
  for (auto& name : leveldata->QuenchingMethods) {
    if (gain) {
      AddQuenchingMethod(name);
    } else {
      RemoveQuenchingMethod(name);
    }
  }
  for (auto& name : leveldata->UnLockAttitude) {
    if (gain) {
      UnLockAttitude(name);
    } else {
      RemoveAttitude(name);
    }
  }
}

bool BodyPractice::IsNeedEquptSuperPart() const {
  if (EquptSuperParts.isNull()) return true;
  // A cost other than 0 shows that a weapon is already in use.
  for (float cost : EquptCostQi)
    if (cost != 0) return false;
  for (auto& [name, weapon] : SuperParts)
    if (weapon->Level >= 1) return true;
  return false;
}

// --- Essence of the body ---

float BodyPractice::get_MaxZhenQi() const { return me->GetProperty("BodyPratice_MaxZhenQi"); }
float BodyPractice::get_RecoverZhenQi() const {
  // With a base of 2, weapons adding 3 and a bonus of 0.2 this is (2 + 3) * 1.2 = 6.
  return (me->GetPropertySecond(u"BodyPratice_RecoverZhenQi"_hash) + EquptRecoverQi) *
         (1 + me->GetPropertySecond(u"BodyPratice_SuperPartRecoverAddP"_hash));
}
float BodyPractice::GetZhenQiCost() const {
  float cost = 0;
  for (float part : EquptCostQi) cost += part;
  return cost * (1 + me->GetPropertySecond(u"BodyPratice_SuperPartCostAddP"_hash));
}

void BodyPractice::AddZhenQi(float v) {
  float most = get_MaxZhenQi();
  // Kept between 0 and the maximum, and only the real change is recorded: at 90 of 100, adding 20
  // counts as 10.
  float old = std::exchange(QiValue, QiValue + v < 0 ? 0 : std::min(most, QiValue + v));
  QiOffsetTempS += QiValue - old;
  if (QiValue == old) return;
  // Reached only by the change that uses up the last essence, as a value that stays at 0 returned
  // above. WaitFull then holds until the essence is full again; a partial recovery doesn't end it.
  if (QiValue == 0 && v < 0) {
    FreeAllCatch();
    WaitFull = true;
  } else if (v > 0 && QiValue == most) {
    WaitFull = false;
  }
}

// --- Special casts ---

void BodyPractice::RecordSpecialCastCD(const Str& name) {
  if (SuperPart* weapon = GetSuperPartData(name)) weapon->LastCast = World::Instance->get_TolSecond();
}

void BodyPractice::DoSpecialCast() {
  // Taken out at once, so a request is handled a single time, even if its weapon isn't found.
  const Str name = std::exchange(SpecialCast, Str());
  SuperPart* weapon = GetSuperPartData(name);
  if (!weapon) return;
  float cost = weapon->GetCastCost(me);
  // Has to come before DoAtkFireState, which may set LastCast back to 0; the other way round this
  // weapon would lose that.
  RecordSpecialCastCD(name);
  // During its free moment a cast costs nothing and can't bring on another such moment.
  if (weapon->GetFireTime() > 0) return;
  AddZhenQi(-cost);
  DoAtkFireState(name, cost);
}

// With luck all weapons strike freely for a moment.
void BodyPractice::DoAtkFireState(const Str&, float scale) {
  bool angry = me->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_BODYATTACK_ANGERFIRE);
  // The dearer the cast, the better the odds: a cost of a tenth of ATTACKSUPERFIRE_RATE gives 10%,
  // or 20% with the flag.
  if (!World::RandomRate(scale / GameDefine::ATTACKSUPERFIRE_RATE * (angry ? 2 : 1))) return;
  float keep = angry ? GameDefine::ATTACKSUPERPARTFIREKEEP_ANGER : GameDefine::ATTACKSUPERPARTFIREKEEP;
  for (auto& [kind, cells] : EquptSuperParts) {
    for (auto& name : cells) {
      SuperPart* weapon = GetSuperPartData(name);
      if (!weapon) continue;
      weapon->FireTo = World::Instance->get_TolSecond() + keep;
      weapon->LastCast = 0;
    }
  }
  if (me->get_IsSelectByPlayer()) Stage::Get().PlaySound("Sound/UI/bodyspc");
}

}  // namespace Tolvaran
