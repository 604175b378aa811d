/*
 * Treats one damage of a patient with a medicine. Entering turns the worker and makes sure of the
 * medicine, the steps spend the working time, and leaving uses up one piece and draws for success.
 * The damage belongs to the patient's body and is saved as two ids; it may be missing after
 * loading, so the methods that read it test it first.
 */
#include "work/toils/treat_toil.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/thing_def.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/things_bag.h"
#include "work/gone.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

// A medicine whose mod is off heals nobody, and would be used up.
bool ToilTreat::lacksItsTarget() const { return isGoneForNow(target); }

Str ToilTreat::GetDesc() {
  if (!damage) return TFMgr::Get("治疗");
  return formatText(TFMgr::Get("治疗:{0}上的{1}"), damage->Part->def->DisplayName, damage->def->DisplayName);
}
void ToilTreat::OnNpcStoryTrigger() {
  if (!damage) return;
  Npc* patient = damage->Part->Owner;
  NpcMgr::Instance->TriggerNpcStory(
      "Treat", npc, patient, formatText(TFMgr::Get("{0}的{1}"), patient->GetName(), damage->Part->def->DisplayName));
}

void ToilTreat::OnGetSaveData(SL_Toil* data) {
  // The base writes the medicine to nP1, so patient and damage take nP2 and nP3. OnAfterLoad must
  // read the same places.
  ToilOn::OnGetSaveData(data);
  if (!damage) return KLog::Err("OnGetSaveData errr");
  data->nP2 = idOf(damage->Part->Owner);
  data->nP3 = damage->ID;
}
void ToilTreat::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  // The patient has to be found first, as the damage is looked up in his body by its id. Without
  // him it stays unset.
  if (auto patient = data ? thingOf<Npc>(data->nP2) : nullptr)
    damage = patient->PropertyMgr->BodyData->m_DamageID.get(data->nP3);
}

void ToilTreat::OnEnterToil(KStateQUnit*) {
  if (Job->CMD) npc->Face2Pos(Job->CMD->get_OwnerThing()->get_ViewPos());
  // Falls back on what the worker holds if no medicine was given or found again.
  if (!target) target = npc->get_ItemInHand();
  GException::G_Assert(target, "there is no medicine");
}

void ToilTreat::OnStepToil(float, KStateQUnit* unit) {
  // An efficiency of 1.5 and a TreatSpeed of 2 turn 24 into 24 / 3 = 8.
  spend(unit, 24 / (npc->GetWorkEfficiency(Job) * npc->GetPropertySecond(u"TreatSpeed"_hash)));
}

void ToilTreat::OnLeaveToil(KStateQUnit*) {
  // Held here, and its name and medicine are read, before SubCount may take the last piece.
  Ref<ItemThing> drug = target;
  auto medicine = drug && drug->def->Item ? drug->def->Item->Drug.get() : nullptr;
  Str name = drug ? drug->GetName() : Str();
  // One piece is used up even if the toil was broken off or the damage is missing.
  if (drug) drug->SubCount(1);
  if (!damage) return;
  Npc* patient = damage->Part->Owner;
  if (m_bDid && World::RandomRate(npc->GetProperty("TreatSuccessChance"))) {
    if (medicine) {
      float quality = npc->GetProperty("TreatmentExpectQuality") +
                      World::SafeGetWeatherProperty(g_emMapProperty::TreatmentExpectQuality);
      damage->TreatDuration = medicine->Duration * DaySeconds;
      // With value 0.5, quality 0.4 and a range from 0.5 to 1, the treatment lies between 0.7 and
      // 0.9.
      damage->Treat =
          medicine->Value + quality * World::RandomRange(npc->GetProperty("TreatmentRealQualityPercentMin"),
                                                         npc->GetProperty("TreatmentRealQualityPercentMax"));
      patient->PropertyMgr->BodyData->showMedicine(name, damage->TreatDuration);
    }
    patient->AddFavour(npc, "ThankTreat");
  } else if (World::RandomRate(0.6f)) {
    // Reached after a failed draw or a broken-off toil, in 6 of 10 cases. Progress grows by up to
    // 40%: 0.5 becomes at most 0.7, and 0.8 stops at 0.9.
    damage->Progress = std::clamp(damage->Progress * (1 + World::RandomRange(0.f, 0.4f)), 0.f, 0.9f);
  }
  // Experience is given for failures too, but not without a damage.
  npc->PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Medicine,
                                           npc->GetProperty("WorkKindEXPContent_Treat") * 24);
  Job->DoLoveJob();
}

}  // namespace Tolvaran

#include "work/toils/treat_toil.inc"
