/*
 * Loads the job definitions, makes jobs from them by name and keeps the registered ones by ID for
 * saving and loading. CreateJob takes a retired object from a cache or builds a new one, then
 * initialises it; RemoveJob puts a registered job back into that cache. After a load, the jobs are
 * first all registered and only then tied to their workers. The second half keeps the lines drawn
 * between pairs of things, in static tables that JobMgr's Step and Destroy drive.
 */
#include "work/jobs/job_mgr.h"

#include <map>

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_jobs.h"
#include "things/thing_mgr.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"
#include "work/jobs/lua_job.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

static Ref<JobDef> readDef(JsonReader& in) {
  Str name = in.text();
  Ref def = JobMgr::JobDefs.get(name);
  if (!def) LostNames::note("JobDef", name);
  return def;
}
// A save holds only the name of a definition, so JobDefs must be loaded before any job is read. An
// unknown name is noted and gives null.
static const JsonConverter<JobDef> byName([](JsonWriter& out, const JobDef* def) { out.text(def->Name); }, readDef);

Str JobMgr::get_Desc() const { return TFMgr::Get("工作与劳动"); }

static const Class* classOf(const JobDef& def) { return findClassIgnoringCase("Tolvaran." + def.DriverClass); }

static bool isJob(const JobDef& def) {
  const Class* kind = classOf(def);
  if (kind && kind->isA(JobBase::classInfo())) return true;
  ModFaults::tellOf(def.FromMod, formatText("{0}: {1} is no job", def.Name, def.DriverClass), "JobDef", def.Name);
  return false;
}

void JobMgr::InitConfig() {
  fundefine = make<FunDefine>();
  fundefine->Init();
  // Definitions outlive a new JobMgr and are read again only when the settings are to be reloaded.
  if (JobDefs && !GameWatch::Instance()->ReloadSettings) return;
  KLog::Dbg("Load JobDef");
  JobDefs = JobDefs.make();
  ModsMgr::Instance->LoadXmlDefs<Tolvaran::JobDefs>("Settings/JobDef", [](auto* file, const Str& flag) {
    for (auto& def : file->Defs) {
      def->FromMod = flag;
      // Only definitions that carry a flag are tested; one whose class is no job is reported and
      // left out.
      if (!flag.isNull() && !isJob(*def)) continue;
      // A repeated name is logged, and the later definition replaces the earlier one.
      if (JobDefs.ContainsKey(def->Name)) KLog::Err(def->Name);
      JobDefs[def->Name] = def;
    }
  });
  ModsMgr::Instance->DoXmlDefsLanguage("Settings/JobDef", JobDefs);
  KLog::Dbg("Load JobDef Count:{0}", JobDefs.Count());
}

void JobMgr::Destroy() {
  Instance = nullptr;
  Line4Job::ClearAll();
}

void JobMgr::Step(float) { Line4Job::Step(); }

JobDef* JobMgr::GetDef(const Str& name) {
  if (auto def = JobDefs.get(name)) return def;
  throw std::out_of_range("no such job: " + name.str());
}

Ref<JobBase> JobMgr::GetJobClass(const Str& name) {
  if (auto& kept = m_mapJobCache[name]; !kept.empty()) {
    Ref<JobBase> job = kept.last();
    kept.RemoveAt(kept.Count() - 1);
    return job;
  }
  auto def = GetDef(name);
  if (Ref job = makeNamed<JobBase>(classOf(*def))) return job;
  throw std::out_of_range("no such job class: " + def->DriverClass.str());
}

// An unknown name throws to the caller, since GetDef stands outside the try. Later failures are
// logged instead: the result is null if there is no object or its order is lacking, and a job in
// State Interrupt if Init failed, which Step then ignores.
Ref<JobBase> JobMgr::CreateJob(const Str& name, Command* cmd, const List<Value>& param) {
  auto def = GetDef(name);
  Ref<JobBase> job;
  try {
    job = GetJobClass(name);
    // Set before the check below and before Init, which both ask whether the job lacks its order.
    job->CMD = cmd;
    if (OrderedJob::lacksItsOrder(job)) {
      KLog::Err("{0}: it can't be done without its order", name);
      return nullptr;
    }
    job->Init(def, sID++, param ? param : List<Value>::make());
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", name, e.what());
    if (job) job->State = g_emJobToilState::Interrupt;  // half set up, it must not begin
    if (cmd) cmd->takenInVain();
  }
  return job;
}

void JobMgr::RegisterJob(JobBase* job) {
  if (!m_mapJobs.ContainsKey(job->ID)) m_mapJobs[job->ID] = job;
}

void JobMgr::RemoveJob(JobBase* job) {
  Ref<JobBase> keep = job;
  // Only a job that was still registered goes into the cache. Removing it twice would otherwise
  // store it twice, and two later jobs would share one object.
  if (m_mapJobs.Remove(job->ID) && job->jobdef) m_mapJobCache[job->jobdef->Name].Add(job);
}

void JobMgr::Save(SL_GAME* data) {
  data->Jobs = make<SL_JOBS>();
  data->Jobs->JobID = sID;
  // Finished jobs are dropped from the save, and so are those without a worker, unless a scripted
  // job still awaits its end.
  for (auto& [id, job] : m_mapJobs)
    if (!job->get_IsFinished() && (job->Worker || JobLua::awaitsEnd(job))) data->Jobs->jobs.Add(job);
}

void JobMgr::Load(SL_GAME* data) {
  if (!data->Jobs) return;
  for (auto& job : data->Jobs->jobs) m_mapJobs[job->ID] = job;
  // Numbering goes on where the save left off, so new jobs don't take the IDs of loaded ones.
  sID = data->Jobs->JobID;
}

void JobMgr::AfterLoad(SL_GAME* data) {
  if (!data->Jobs) return;
  // Walks the saved list and not the register, from which entries are removed on the way.
  for (auto& job : data->Jobs->jobs) {
    if (Npc::byId(job->WorkerId) || JobLua::awaitsEnd(job))
      job->AfterLoad();
    else
      m_mapJobs.Remove(job->ID);  // its worker wasn't saved, or can't go on
  }
}

// Only now do the rules hold again what scripts had made of them.
void JobMgr::OnBeginRun() {
  // A copy is walked, so that a job which ends here may leave the register meanwhile.
  for (auto& [id, job] : m_mapJobs.copy())
    if (auto scripted = as<JobLua>(job)) scripted->endIfMissed();
}

// --- Lines ---

struct Link {
  Ref<Thing> a, b;
};
static std::map<int, Link> links;
static std::vector<int> freeLinks;
static int nextLink = Line4Job::LinkStart;

int Line4Job::Show(Thing* a, Thing* b) {
  if (!a || !b) return 0;
  // IDs of hidden lines are used again, the latest first, before a new number is taken.
  int id = freeLinks.empty() ? nextLink++ : freeLinks.back();
  if (!freeLinks.empty()) freeLinks.pop_back();
  links[id] = {a, b};
  return id;
}

int Line4Job::Show(int idA, int idB) {
  return Show(ThingMgr::Instance->FindThingByID(idA), ThingMgr::Instance->FindThingByID(idB));
}

void Line4Job::Hide(InOut<int> id) {
  if (id < 1) return;
  Stage::Get().HideLink(id);
  // An ID is freed only if its line existed; freed twice, it would be given to two lines at once.
  if (links.erase(id)) freeLinks.push_back(id);
  id = 0;
}

void Line4Job::Step() {
  // Both ends are read anew at each step, so the line follows things that move.
  for (auto& [id, link] : links) Stage::Get().ShowLink(id, link.a->get_ViewPos(), link.b->get_ViewPos());
}

void Line4Job::ClearAll() {
  for (auto& [id, link] : links) Stage::Get().HideLink(id);
  links.clear();
  freeLinks.clear();
  // Numbering starts over, so an ID kept from before may now belong to another line and must not
  // be passed to Hide.
  nextLink = LinkStart;
}

}  // namespace Tolvaran

#include "work/jobs/job_mgr.inc"
