#include "work/jobs/fun_define.h"

#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/former_defs.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "things/buildings/building_thing.h"
#include "work/behaviours/find.h"
#include "work/jobs/fun_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using Look = g_emFunLookSkyType;

static const Class* classOf(const FunDef& def) { return findClassIgnoringCase("Tolvaran." + def.Class.str()); }

static std::string faultOf(const FunDef& def) {
  const Class* kind = classOf(def);
  if (!kind || !kind->isA(FunBase::classInfo())) return formatText("{0}: \"{1}\" is no pastime", def.Name, def.Class);
  const bool lacksBuilding = kind == FunPlayWithBuilding::classInfo() && def.NeedBuilding.empty();
  return lacksBuilding ? formatText("{0} has no NeedBuilding", def.Name) : "";
}

void FunDefine::Init() {
  Instance = this;
  if (sFunDefs && !GameWatch::Instance()->ReloadSettings) return;
  KLog::Dbg("Load FunDef");
  FormerDefs<FunDef> formers;
  DefsLoader::LoadXmlInheritDefs<FunDefs>(
      "Settings/Fun", sFunDefs,
      {.list = &FunDefs::Funs, .each = [&](FunDef* def, FunDef* former) { formers.note(def, former); }});
  // Everybody has all of them: with one that can't be, nobody could be made, or nobody would enjoy himself.
  formers.dropFaulty(sFunDefs, [](FunDef* def) {
    const std::string fault = faultOf(*def);
    if (!fault.empty()) ModFaults::tellOf(def->FromMod, fault, "Fun", def->Name);
    return !fault.empty();
  });
  KLog::Dbg("Load FunDef Count:{0}", sFunDefs.Count());
}

FunDef* FunDefine::GetDef(const Str& name) {
  FunDef* def = DefsLoader::GetDef(name, sFunDefs);
  GException::G_Assert(def, name);
  return def;
}

Ref<FunBase> FunDefine::CreateFun(const Str& name) {
  auto def = GetDef(name);
  Ref fun = makeNamed<FunBase>(classOf(*def));
  GException::G_Assert(fun, "no such fun: " + def->Class);
  fun->InitDef(def);
  return fun;
}

Ref<JobBase> FunLookAtSky::TryGetJob(Npc* npc, const Value&) {
  auto look = World::Instance->Weather->GetFunLookSkyType();
  bool canRead = npc->CheckSpecialFlag(g_emNpcSpecailFlag::LostHand) <= 1 &&
                 npc->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Feeling) > 0.3f;
  if (canRead && World::RandomRate(0.3f)) look = Look::ReadBook;
  return newJob<JobLookAtSky>(look);
}

Ref<JobBase> FunDance::TryGetJob(Npc* npc, const Value&) {
  return npc->PropertyMgr->get_Charisma() < 3 ? nullptr : newJob<JobLookAtSky>(Look::Dance);
}

Ref<JobBase> FunPlayWithBuilding::TryGetJob(Npc* npc, const Value&) {
  GException::G_Assert(!FunDef->NeedBuilding.empty(), "which building?");
  auto building =
      npc->get_map()->Things->FindBuilding(npc, 99999, {}, {.free = true, .best = true, .name = FunDef->NeedBuilding});
  return building ? newJob<JobPlayWithBuilding>(building) : nullptr;
}

}  // namespace Tolvaran

#include "work/jobs/fun_define.inc"
