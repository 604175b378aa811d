/*
 * Decides who can bury, treat, move or approach whom, and notes what the search found. CouldBeFind
 * is more than a test here: for burying, treating, going to bed and CommandCloseTo, success also
 * puts the tomb, the wound and drug, the bed or the person into the order's work parameters, as
 * found for the NPC that asked last. A tomb is locked for its order from given until OnFinished.
 * For treatment, treatableBy narrows the orders down by drug and body part before CouldBeFind
 * looks at single wounds and paths.
 */
#include "work/orders/care_commands.h"

#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/damage_lable.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "practice/enums/body_part_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/orders/command_mgr.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag = g_emNpcSpecailFlag;

// --- Burying, treating, carrying to bed ---

BuildingThing* CommandBuryMe::get_Building() const { return thingOf<BuildingThing>(BuildingID); }

// The order counts as lying at the tomb, not at the dead; without a tomb it falls back to the
// usual place.
int CommandBuryMe::get_GridKey() {
  auto tomb = get_Building();
  return tomb ? tomb->Key : Command::get_GridKey();
}

void CommandBuryMe::given(BuildingThing* tomb) {
  BuildingID = idOf(tomb);
  // The lock is held by the order itself, not by an NPC. The negative ID keeps the two apart:
  // order 12 locks as -12, and OnFinished must release under the same number.
  if (tomb) tomb->Lock->Lock(-ID, 1);
}

bool CommandBuryMe::CheckRemoveAble() {
  auto dead = as<Npc>(get_OwnerThing());
  return !dead || !dead->IsCorpse || !dead->AtG;  // he may live again, or have turned to dust
}

bool CommandBuryMe::CouldBeFind(Npc* npc) {
  auto tomb = get_Building();
  if (!tomb || !canReach(npc, get_OwnerThing()->Key, Mode_::Touch)) return false;
  // The result is a cell to stand on, so 0 or less means that the tomb can't be reached from where
  // the NPC is.
  if (tomb->GetWalkAbleTouchGrid(npc->Key, {.beside = true, .any = true, .seen = true}) <= 0) return false;
  set(Param::Tomb, tomb);
  return true;
}

void CommandBuryMe::OnFinished(bool did) {
  Command::OnFinished(did);
  // Cancelling must free the tomb too, so this doesn't look at did.
  if (auto tomb = get_Building()) tomb->Lock->UnLockAllByOwner(-ID);
}

static DrugData* drugOf(ItemThing* item) { return item->def->Item ? item->def->Item->Drug.get() : nullptr; }
// A drug that names no parts fits every part, just as one that names Any.
static bool isFor(const DrugData* drug, g_emBodyPartKind part) {
  return drug->Parts.empty() || drug->Parts.Contains(g_emBodyPartKind::Any) || drug->Parts.Contains(part);
}
static const Str& drugTag() {
  static const Str tag = "Drug";
  return tag;
}

std::vector<Command*> CommandTreatHim::treatableBy(Npc* healer) {
  std::vector<DrugData*> drugs;
  // Serves as a visitor: since it accepts no item, both searches below go through all they would
  // offer, and their results don't matter. Each kind of drug is noted once, however many items
  // there are of it.
  auto note = [&drugs](ItemThing* item) {
    DrugData* drug = drugOf(item);
    if (drug && std::ranges::find(drugs, drug) == drugs.end()) drugs.push_back(drug);
    return false;  // go on
  };
  healer->Bag->FindItemByTag(drugTag(), true, 0, 9999, note);
  healer->get_map()->Things->FindItem(healer, 9999, {}, 0, true, drugTag(), 0, 9999, note, true);
  if (drugs.empty()) return {};
  // Compares only kinds of body parts. Whether a wound is still untreated and the drug can be
  // reached is left to CouldBeFind, so an order listed here may still be refused there.
  auto treatable = [&drugs](auto& part) {
    return std::ranges::any_of(drugs, [&part](DrugData* drug) { return isFor(drug, part->def->Kind); });
  };
  std::vector<Command*> orders;
  for (auto& order : CommandMgr::Instance->m_mapCommands.get("TreatHim")) {
    auto patient = as<Npc>(order->get_OwnerThing());
    if (patient && patient->Camp == healer->Camp &&
        std::ranges::any_of(patient->PropertyMgr->BodyData->DamageParts, treatable))
      orders.push_back(order);
  }
  return orders;
}

// The bag comes first, as nothing in it needs a path. On the map an item must be in remote storage
// or have a path from the NPC's cell; null means that no such drug was found.
ItemThing* CommandTreatHim::findDrug(Npc* npc, g_emBodyPartKind part) const {
  auto fits = [part](ItemThing* item) {
    DrugData* drug = drugOf(item);
    return drug && isFor(drug, part);
  };
  if (auto drug = npc->Bag->FindItemByTag(drugTag(), true, 0, 9999, fits)) return drug;
  auto map = npc->get_map();
  auto reachable = [&](ItemThing* item) {
    return fits(item) && (item->get_IsInRemote() || map->CheckPath(npc->Key, item->Key) > 0);
  };
  return map->Things->FindItem(npc, 9999, {}, 0, true, drugTag(), 0, 9999, reachable, true);
}

bool CommandTreatHim::CouldBeFind(Npc* npc) {
  auto patient = as<Npc>(get_OwnerThing());
  if (!patient || patient->IsCorpse || patient->CorpseTime > 0 || patient->isFighting()) return false;
  if (patient->HasSpecialFlag(Flag::FLAG_MAGIC) || patient->HasSpecialFlag(Flag::BrokenNeck)) return false;
  if (!canReach(npc, patient->Key, Mode_::Touch)) return false;
  if (patient->get_map()->CheckPath(npc->Key, patient->Key) <= 0) return false;  // on foot, too
  // The parameter outlives a search, so without this a failed one would leave the drug of an
  // earlier NPC in the order.
  clear(Param::Drug);
  for (auto& part : patient->PropertyMgr->BodyData->DamageParts) {
    // Each match replaces the one before, so the last untreated wound of the part wins: of three
    // wounds with the second already treated, the third is taken. A part without Integrity yields
    // none, and the search goes on with the next part.
    NpcDamage* last = nullptr;
    for (auto& damage : part->Damages)
      if (part->Integrity > 0 && damage->TreatDuration <= 0 && damage->def && damage->def->TreatConstant != 0 &&
          damage->def->Lable == g_emDamageLable::None)
        last = damage;
    ItemThing* drug = last ? findDrug(npc, part->def->Kind) : nullptr;
    if (!drug) continue;
    set(Param::Wound, last->ID);
    set(Param::Drug, drug);
    return true;
  }
  return false;
}

// The patient's own bed wins if it is still valid, without asking whether it can be reached;
// CommandMoveToBed::CouldBeFind does that. Otherwise a bed to share must have room for another
// owner and pass CanShareThisBed.
BuildingThing* CommandMoveToBed::findBed(Npc* patient) const {
  if (auto bed = patient->MyBed.get(); bed && bed->IsValid) {
    bed->FixBed();
    return bed;
  }
  auto shared = [patient](BuildingThing* bed) {
    return bed->HaveFreeOwner() && GameDefine::CanShareThisBed(bed, patient) > 0;
  };
  return patient->get_map()->Things->FindBuilding(patient, 1000, "Sleep",
                                                  {.free = true, .best = true, .test = shared, .anyOwner = true});
}

bool CommandMoveToBed::CouldBeFind(Npc* npc) {
  auto patient = as<Npc>(get_OwnerThing());
  if (!patient || patient->IsCorpse || patient->HasSpecialFlag(Flag::FLAG_MAGIC) ||
      patient->get_RaceType() == g_emNpcRaceType::Animal || patient->HasSpecialFlag(Flag::FLAG_BEPICK))
    return false;
  // Who can act goes to bed himself, and who can't must be brought by another. An able patient is
  // thus refused to all others, and a helpless one to himself.
  if (patient->get_CanDoAction() != (npc == patient)) return false;
  // He lies in his own bed already. The null check matters, since without a bed and outside any
  // building both sides would be equal.
  if (patient->MyBed && patient->InBuilding == patient->MyBed) return false;
  if (!canReach(npc, patient->Key, Mode_::Touch)) return false;
  auto bed = findBed(patient);
  if (!bed || bed->CheckWorkSpace(true) < 1 || !canTouch(npc, bed)) return false;
  set(Param::Bed, bed);
  return true;
}

// Only an owner that has become a puppet makes this removable; one that is no NPC or is missing
// doesn't.
bool CommandMoveNpc::CheckRemoveAble() {
  auto owner = as<Npc>(get_OwnerThing());
  return owner && owner->get_IsPuppet();
}

bool CommandMoveNpc::CouldBeFind(Npc* npc) { return npc != get_OwnerThing() && CheckTouchPath(npc) > 0; }
void CommandCloseTo::given(Thing* target) { targetID = idOf(target); }

bool CommandCloseTo::CouldBeFind(Npc* npc) {
  // Looked up anew at each search, so a target that no longer exists just makes the order
  // unfindable.
  auto target = thingOf<Thing>(targetID);
  if (!target || !canReach(npc, target->Key, Mode_::Touch)) return false;
  set(Param::Person, target);
  return true;
}

}  // namespace Tolvaran

#include "work/orders/care_commands.inc"
