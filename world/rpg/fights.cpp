// Groups that fight as one, hardships for a whole party, and its end.
#include "defs/enums/npc_specail_flag.h"
#include "defs/npc_damage_pack_unit.h"
#include "fight/damage_info.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "story/modifiers/modifier_base.h"
#include "things/thing.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

namespace {

// From the last to the first
std::vector<Ref<Npc>> living(const List<int>& ids) {
  std::vector<Ref<Npc>> npcs;
  // Ids that lead to no npc are left out, as are the dead. The Refs keep the others alive while
  // the callers work on them.
  for (int i = ids.Count() - 1; i >= 0; --i)
    if (Npc* npc = Npc::byId(ids[i]); npc && !npc->get_IsDeath()) npcs.emplace_back(npc);
  return npcs;
}

// An empty group means that the npc fights for itself: it gets no entry in groups_, and
// GroupFightWith returns at once.
Str groupOf(Npc* npc) { return npc->rpgIdentity ? npc->rpgIdentity->group : Str(); }

}  // namespace

// A copy, so that wounds and modifiers dealt out in a loop can't shift the list being walked.
List<Ref<Npc>> RPGMapMgr::party() { return World::Instance->map->Things->GetPlayerActiveNpcs().copy(); }

void RPGMapMgr::SetNpcGroupHatred(Npc* npc) {
  if (!npc) return;
  npc->GroupHatred = true;
  if (!groupOf(npc).empty()) groups_[groupOf(npc)].Add(npc->ID);
}

void RPGMapMgr::GroupFightWith(Npc* npc, Thing* from, bool kill, bool checkold) {
  if (groupOf(npc).empty()) return;
  // The fellows are those that SetNpcGroupHatred has entered under this group. The npc itself
  // needs no entry to rouse them, and is skipped if it has one.
  for (int id : groups_.get(groupOf(npc)))
    if (Npc* fellow = Npc::byId(id); fellow && fellow != npc && fellow->IsValid)
      fellow->FightWithOnly(from, kill, checkold);
}

void RPGMapMgr::AddRandomDamage2Player(int kind, const Str& damage, DamageInfo* info) {
  auto wound = make<NpcDamagePackUnit>();
  wound->Name = damage;
  wound->PartKind = g_emBodyPartKind(kind);
  for (auto& npc : party()) GameDefine::AddDamage2Npc(npc, wound, 1, nullptr, false, info);
}

// --- Modifiers ---

void RPGMapMgr::UpdateModifier(Npc* npc, const Str& modifier, int stack, ModifierBase* m) {
  if (stack != 0)
    npc->AddModifier(modifier, 1, false, std::abs(stack) - (m && m->Scale == 1 ? m->Stack : 0));
  else if (m)
    npc->RemoveModifier(modifier);
}

// Moves the npc one step along a tide that turns at both ends. With maxstack 2, minstack -2 and no
// modifier yet, the calls give 1, 2, 1, 0, -1, -2, -1 and so on. Above zero the npc has positive,
// below it negative, and at zero the modifier zero with one stack.
void RPGMapMgr::UpdateChaoXiModifier(Npc* npc, const Str& positive, const Str& zero, const Str& negative, int,
                                     int maxstack, int minstack) {
  auto& own = *npc->PropertyMgr;
  // All three are looked up before the first change, since UpdateModifier reckons from the stacks
  // that they have now.
  Ref<ModifierBase> high = own.FindModifier(positive), still = own.FindModifier(zero), low = own.FindModifier(negative);
  int direction = tides_[npc->ID].get(negative, 1);
  int level = (high ? high->Stack : low ? -low->Stack : 0) + direction;
  // The turn is stored for the next call: the step that reaches an end is still carried out below.
  tides_[npc->ID][negative] = level >= maxstack ? -1 : level <= minstack ? 1 : direction;
  UpdateModifier(npc, positive, std::max(level, 0), high);
  UpdateModifier(npc, zero, level == 0, still);
  UpdateModifier(npc, negative, std::min(level, 0), low);
}

void RPGMapMgr::UpdateChaoXiModifier(const List<int>& ids, const Str& positive, const Str& zero, const Str& negative,
                                     int startstack, int maxstack, int minstack) {
  for (auto& npc : living(ids)) UpdateChaoXiModifier(npc, positive, zero, negative, startstack, maxstack, minstack);
}

void RPGMapMgr::UpdateChaoXiModifierPlayer(const Str& positive, const Str& zero, const Str& negative, int startstack,
                                           int maxstack, int minstack) {
  for (auto& npc : party())
    if (!npc->get_IsDeath()) UpdateChaoXiModifier(npc, positive, zero, negative, startstack, maxstack, minstack);
}

void RPGMapMgr::AddModifierStack(Npc* npc, const Str& modifier, float scale, int add) {
  npc->AddModifier(modifier, scale, false, add);
}

void RPGMapMgr::AddModifierStack(const List<int>& ids, const Str& modifier, float scale, int add) {
  for (auto& npc : living(ids)) AddModifierStack(npc, modifier, scale, add);
}

void RPGMapMgr::AddModifierStackPlayer(const Str& modifier, float scale, int add) {
  for (auto& npc : party())
    if (!npc->get_IsDeath()) AddModifierStack(npc, modifier, scale, add);
}

// --- Another sect's seat ---

void RPGMapMgr::SetNpcEyeLevel(Npc* npc, int level) { FightMapMgr::SetNpcEyeLevel(npc, level); }

Npc* RPGMapMgr::GetNearest(int key, const List<Ref<Npc>>& npcs) const { return FightMapMgr::GetNearest(key, npcs); }

void RPGMapMgr::BeginSchoolAttack(Npc* npc, const List<Ref<Npc>>& enemies) {
  for (auto& enemy : enemies) enemy->FightWithOnly(npc);
}

void RPGMapMgr::FakeRighMapAutoAttackCheck(bool submission, const List<Ref<Npc>>& AllSchoolNpcInMap) {
  List<Ref<Npc>> watchers;
  for (auto& npc : AllSchoolNpcInMap)
    if (npc && npc->get_IsDisciple() && npc->get_CanDoAction()) watchers.Add(npc);
  if (submission || watchers.empty()) return;
  // Asked for once and then kept, so later checks use the same grid.
  if (!lifeArea_) lifeArea_ = World::Instance->map->GetHsLifeAreaGrid();
  for (auto& npc : party()) {
    if (!npc->get_CanDoAction()) continue;
    // Outside the life area both stay 0, so the npc can't be noticed and its eye level is cleared.
    float rate = 0;
    int eyelevel = 0;
    if (lifeArea_.Contains(npc->Key)) FightMapMgr::GetEyeLevel(npc, GetNearest(npc->Key, watchers), rate, eyelevel);
    // The level is set only for those in concealment, but the rate counts for the others too.
    SetNpcEyeLevel(npc, npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CONCEALMENT) ? eyelevel : 0);
    // The first one noticed ends the check, and all watchers turn on that npc, not just the
    // nearest.
    if (rate > 0 && World::RandomRate(rate)) return BeginSchoolAttack(npc, watchers);
  }
}

void RPGMapMgr::RPGMapPlaceSuz(const Str& place) {
  auto& schools = *SchoolGlobleMgr::Instance;
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);
  // Passes over places without a school and schools that have already submitted, so neither step
  // below is repeated for them.
  if (!def || def->School < 1 || !schools.GetSchoolData(def->School) || schools.IsSubmissionToPlayer(def->School))
    return;
  schools.GetSchoolPower(def->School)->Submission();
  FightMapMgr::acceptSurrender(def->School);
}

// --- The end of the party ---

void RPGMapMgr::NpcDown(Thing* t, const List<Value>&) {
  if (t && t->get_IsPlayerThing() && World::Instance->GameMode == g_emGameMode::RPG) CheckPlayerNpcActive();
}

void RPGMapMgr::CheckPlayerNpcActive() {
  // An empty party fails as well, since none_of is true for an empty list. While lineUps_ holds
  // something, the end is not declared.
  if (lineUps_.empty() && std::ranges::none_of(party(), [](auto& npc) { return npc->get_CanDoActionNoMagic(); }))
    DoRPGLua("CheckPlayerNpcActiveFail");
}

}  // namespace Tolvaran
