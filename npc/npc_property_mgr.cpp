/*
 * Holds what makes up one NPC: name, age, body, skills, mood, relations and the numbers of its
 * properties. Init has to run before the rest, as it ties these parts to the NPC; Step then ages
 * it, moves the parts and modifiers on, and empties the caches of numbers. A property is read
 * through the race's replacement, then the cache, then an entry with this NPC's additions or
 * overwrite, from which PropertyMgr works out the value. Changes go into the same entries and make
 * the cache forget the number. Growing older ends in growOld, which kills through the body once
 * the greatest age is reached.
 */
#include "npc/npc_property_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/main_manager.h"
#include "game/stepping.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_skill_data.h"
#include "npc/population/face.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/property_mgr.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "things/crowd.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using BaseKind = g_emNpcBasePropertyType;

namespace {

// Step adds this much whenever a thousandth of a year has passed. With a YearLength of 100 that is
// every tenth of a day.
constexpr float AgeStep = 0.001f;  // years

// Stories may take back what they do to people.
void unlessRecording(const Action<>& act) {
  // With a story manager, the act is handed over and may wait, so callers should not count on its
  // being done when this returns.
  if (MapStoryMgr::Instance)
    MapStoryMgr::Instance->TryRecordWait(act);
  else
    act();
}

}  // namespace

NpcPropertyMgr::~NpcPropertyMgr() = default;
NpcPropertyMgr::NpcPropertyMgr() : BackStory{nullptr, nullptr, nullptr}, BackStoryDesc{Str(), Str(), Str()} {}
NpcPropertyMgr::NpcPropertyMgr(Npc* npc, RaceDef* race) : NpcPropertyMgr() { Init(npc, race); }

void NpcPropertyMgr::Init(Npc* npc, RaceDef* race) {
  me = npc;
  racedef = race;
  Crowd::changed();
  Race = race->Name;
  BodyData = new NpcBodyData(this, race->Body);
  // During a load these three are not made here. BaseData and SkillData must already be in place,
  // as they are used below without a check; Practice may be missing.
  if (!WorldMgr::Instance->IsLoading) {
    SkillData = new NpcSkillData;
    BaseData = new NpcBaseProperty;
    Practice = new NpcPractice;
  }
  if (Practice) Practice->Init(me, false);
  BaseData->Init(me);
  SkillData->Init(this);
  SkillData->CreateSkillUnitIfNotExist(g_emNpcSkillType::Zhen);
  MoodData = new NpcMoodMgr(this);
  RelationData = new NpcRelation(this);
  if (!npc->RealClone) InitLua();
  BaseData->SetBaseValue(BaseKind::Pain, 0);
  // Walks through the enum by number, so the kinds from Consciousness to Feeling have to stay in
  // one row. All of them start at 1, while Pain starts at 0.
  for (int kind = int(BaseKind::Consciousness); kind <= int(BaseKind::Feeling); ++kind)
    BaseData->SetBaseValue(BaseKind(kind), 1);
}

void NpcPropertyMgr::InitLua() { table_ = nullptr; }

// The table is made when first asked for, and again after InitLua or OnDestroy has dropped it.
Ref<Object> NpcPropertyMgr::get_PropertyTable() {
  if (!table_) {
    auto table = LuaMgr::Instance->get_Env()->NewTable();
    table->Set("self", Value(this));
    table_ = table;
  }
  return table_;
}

void NpcPropertyMgr::OnDestroy() {
  if (Practice && Practice->me == me) Practice->OnDestroy();  // else another soul has taken it over
  table_ = nullptr;
}

void NpcPropertyMgr::Step(float dt) {
  bool lifeless = me->get_IsPuppet() || me->get_IsZombie();
  if (!lifeless && !me->IsGod) {
    Ageadd += dt;
    if (Ageadd >= World::Instance->Weather->YearLength * DaySeconds * AgeStep) {
      Ageadd = 0;
      AddAge(AgeStep);
    }
  }
  // Mood, relations and practice go on only in the living of smart races. The body and the
  // modifiers below are stepped for everybody.
  if (me->get_IsSmartRace() && !me->get_IsDeath() && !lifeless) {
    MoodData->Step(dt);
    RelationData->Step(dt);
    Practice->Step(dt);
  }
  BodyData->Step(dt);
  RemoveNotVaild(dt);
  // Emptied last, after the modifiers have had their step, so later reads are worked out anew.
  functions_ = {};
  properties_.clear();
}

// --- Identity ---

Str NpcPropertyMgr::get_Name() const { return TFMgr::Instance->GetNpcFullName(PrefixName, SuffixName); }

// An empty name leaves that half as it is. Only a new prefix is told to the relations.
void NpcPropertyMgr::ChangeName(const Str& pname, const Str& sname) {
  if (!pname.empty()) {
    PrefixName = pname;
    RelationData->ChangePName();
  }
  if (!sname.empty()) SuffixName = sname;
}

float NpcPropertyMgr::fiveBase(int kind) const { return BaseData->GetValue(BaseKind(kind)); }

Str NpcPropertyMgr::raceName() const {
  const Str& sexName = Sex == g_emNpcSex::Male ? racedef->MaleName : racedef->FemaleName;
  return sexName.empty() ? racedef->DisplayName
                         : join({sexName, TFMgr::Instance->get_SpaceConnectStr(), racedef->DisplayName});
}

void NpcPropertyMgr::RandomAgeSexAndName(g_emNpcSex sex, bool randomname) {
  float youngest = racedef->GenerateMinAge, oldest = racedef->GenerateMaxAge;
  // An age already within the race's range is kept. Otherwise it is drawn: a greatest age of 100
  // gives a mean of 37 with a spread of 15. After 100 draws the last one stands, even out of
  // range.
  for (int tries = 0; tries < 100 && (Age < youngest || Age > oldest); ++tries) {
    Age = std::trunc(World::RandomNumberInNormalDistribution(0.37f * oldest, 0.15f * oldest));
    // One draw in ten makes a child of a Wisdom race. If that is younger than the race allows, the
    // loop draws again.
    if (racedef->RaceType == g_emNpcRaceType::Wisdom && World::RandomRate(0.1f)) Age = World::RandomRange(1, 10);
  }
  // Takes off part of a year so that birthdays do not fall together: 37 becomes something from
  // 36.1 to 36.9.
  Age -= World::RandomRange(0.1f, 0.9f);
  Sex = sex != g_emNpcSex::None ? sex : g_emNpcSex(World::RandomRange(1, 3));

  bool male = Sex == g_emNpcSex::Male;
  me->HairID = World::RandomRange(1, male ? 11 : 6);
  if (Race != "Human") me->HairID = World::RandomRange(1, male ? 5 : 6);
  me->ScaleAdd = World::RandomRange(-0.1f, 0.1f);
  if (randomname) {
    PrefixName = NpcMgr::Instance->GetRandomPrefixName(Race, Sex);
    SuffixName = NpcMgr::Instance->GetRandomSuffixName(Race, Sex);
  }
  if (male && Age > 30 && World::RandomRate(0.4f)) me->HuziID = World::RandomRange(1, 6);
  if (PrefixName.empty() || SuffixName.empty()) me->set_Nick(raceName());
  // Age and sex must be settled by now, for the values depend on both. Their order in the list is
  // that of the enum.
  List<int> values = racedef->GetBaseProperties(Sex, int(Age));
  for (int i = 0; i < values.Count(); ++i) BaseData->SetBaseValue(BaseKind(i), values[i]);
}

void NpcPropertyMgr::AddAge(float v, bool costspeed) {
  // Only growing older is scaled. Years taken away, and the 0 from AddMaxAge, go through
  // unchanged.
  if (v > 0 && costspeed) v *= me->GetProperty("AgeCostSpeed");
  // The act may run later, so it holds a reference to keep this object alive until then.
  Ref<NpcPropertyMgr> self = this;
  unlessRecording([self, v] { self->grow(v); });
}

void NpcPropertyMgr::grow(float years) {
  // Whole years are compared, so the small steps raise the event only on a birthday: 29.9995 plus
  // 0.001 makes 30. A leap from 28 to 32 counts as one change and passes over the chance of a
  // beard at 30.
  int before = int(Age);
  Age += years;
  if (int(Age) > before) {
    bool male = Sex == g_emNpcSex::Male;
    if (int(Age) == 30 && male && World::RandomRate(0.4f)) me->HuziID = World::RandomRange(1, 6);
    if (int(Age) == 40 && male && me->HuziID == 0 && World::RandomRate(0.7f)) me->HuziID = World::RandomRange(1, 6);
    if (me->get_IsSmartRace()) Face::settle(*me);  // grown-ups have another face than children
    me->raise(g_emEvent::NpcPropertyChange, {"Age"});
  }
  // Stands outside the birthday branch because negative years do not get in there.
  if (me->get_IsSmartRace() && Age < NpcRelation::GrownUp) RelationData->endLoveOfTheYoung();  // some grow younger
  growOld();
}

void NpcPropertyMgr::growOld() {
  float most = me->get_MaxAge();
  bool cares = me->Rank == g_emNpcRank::Disciple || me->HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken);
  // The mood belongs to the last year of life. With a greatest age of 80 it comes at 79, and at 80
  // the NPC dies. If the limit rises again, the mood is taken away. A LingShou returns here and
  // does not die of age.
  if (most - Age > 1 || me->get_IsLingShou()) {
    if (cares) MoodData->RemoveMoodByGroup("Iamdying");
    return;
  }
  if (cares) me->AddMood("Iamdying");
  if (Age < most) return;
  Str cause = TFMgr::Get("阳寿已尽");
  KLog::Dbg("{0}{1}", cause, me->GetName());
  BodyData->Kill(cause);
}

void NpcPropertyMgr::AddMaxAge(float v) {
  if (v == 0) return;
  ModifierProperty("MaxAge", v);
  // Adds no years, but lets growOld compare the age with the new limit.
  AddAge(0);
}

// Bans are counted, as several causes may ban the same job: two bans need two releases. A release
// too many leaves no entry behind, so it does not weaken the next ban. True is returned only if
// the job's state has changed.
bool NpcPropertyMgr::BanJob(g_emBehaviourWorkKind job, bool ban) {
  bool before = IsJobBan(job);
  int count = BanJobMap.get(job) + (ban ? 1 : -1);
  if (count > 0) {
    BanJobMap[job] = count;
  } else {
    BanJobMap.Remove(job);
  }
  if (IsJobBan(job) == before) return false;
  if (me->JobEngine && me->JobEngine->Inited) me->JobEngine->ChangeBehaviourBan(job, IsJobBan(job));
  return true;
}

// --- Properties ---

// Some races have a property of their own in place of the usual one.
int NpcPropertyMgr::replaced(int hash) const {
  // Before Init has set the NPC, the manager's own race is asked. A hash without a replacement
  // stands for itself.
  RaceDef* race = me ? me->get_Race() : racedef.get();
  return race ? race->ReplaceHashProperties.get(hash, hash) : hash;
}

float NpcPropertyMgr::GetProperty(const Str& name, bool noow, bool noadd, bool real) {
  return GetProperty(nameHash(name), noow, noadd, real);
}
float NpcPropertyMgr::GetProperty(int hash, bool noow, bool noadd, bool real) {
  const float v = GetProperty_NoOverride(replaced(hash), noow, noadd, real);
  // Added after the cache, so the kept number is without these years. The hash asked for is
  // compared, so a race's replacement for MaxAge gets them too.
  return hash == u"MaxAge"_hash && !noadd ? v + keptYears_ : v;
}

float NpcPropertyMgr::GetProperty_NoOverride(int hash, bool noow, bool noadd, bool real) {
  bool usual = !noow && !noadd && !real;
  // The cache knows only the plain question. Any of the three switches may give another number, so
  // those reads neither use it nor fill it.
  if (usual) {
    if (auto known = properties_.find(hash)) return *known;
  }
  PropertyExData* data = GetGetPropertyData(hash);
  float v;
  if (!data) {
    v = PropertyMgr::Instance->GetProperty(hash, me, 0, 0, 0, 0, real);
  } else if (!noow && !data->ow.isNull()) {
    v = float(data->ow.toDouble());
  } else {
    // noadd leaves out addv and addp, but basev and basep still count.
    v = PropertyMgr::Instance->GetProperty(hash, me, noadd ? 0 : data->addv, noadd ? 0 : data->addp, data->basev,
                                           data->basep, real);
  }
  // Numbers are kept only during a step; outside one, each read is worked out anew.
  if (usual && Stepping::now()) properties_.keep(hash, v);
  return v;
}

float NpcPropertyMgr::GetBaseProperty(const Str& kind) {
  Str name = racedef->BaseProperties.get(kind);
  if (!name.empty()) return GetProperty(name);
  KLog::Err("Cant find BaseProperty:{0}", kind);
  return 0;
}

float NpcPropertyMgr::GetBodyFunction(BaseKind kind) {
  // A kind beyond the array is worked out every time and not kept.
  auto known = size_t(kind) < functions_.size() ? &functions_[size_t(kind)] : nullptr;
  if (known && *known) return **known;
  float v = BaseData->GetValue(kind);
  // Body practitioners keep at least half their movement: 0.2 counts as 0.5. This comes before
  // keeping, so the cache holds the raised value.
  if (kind == BaseKind::Movement && me->get_GongKind() == g_emGongKind::Body) v = std::max(v, 0.5f);
  if (known && Stepping::now()) *known = v;
  return v;
}

// Uses neither the race's replacement nor the cache. An overwrite comes back as it is, without
// PropertyMgr.
float NpcPropertyMgr::GetFlagProperty(const Str& name, int noCalcProperty) {
  int hash = nameHash(name);
  PropertyExData* data = GetGetPropertyData(hash);
  if (!data) return PropertyMgr::Instance->GetFlagProperty(hash, me, 0, 0, 0, 0, true, noCalcProperty);
  if (!data->ow.isNull()) return float(data->ow.toDouble());
  return PropertyMgr::Instance->GetFlagProperty(hash, me, data->addv, data->addp, data->basev, data->basep, true,
                                                noCalcProperty);
}

PropertyExData* NpcPropertyMgr::GetGetPropertyData(const Str& name) const { return GetGetPropertyData(nameHash(name)); }

// Older saves tell a `float` of 0.1 as "0.1". Read as a `double`, that is another number, and a trace of it stays.
bool PropertyExData::idle() const {
  // 0.1 as a float is about 0.1000000015 as a double, so taking off 0.1 leaves some 1.5e-9, which
  // counts as nothing. The sizes are summed without their signs, so +5 and -5 in two fields do not
  // cancel out.
  constexpr double Least = 1e-7;
  return std::abs(addv) + std::abs(addp) + std::abs(basev) + std::abs(basep) < Least && ow.isNull();
}

// Infinity minus infinity is not a number, and the sum could not recover from that. As 1e9, an
// endless bonus can be added and taken back to 0.
double PropertyExData::withEnd(double added) {
  constexpr double Most = 1e9;
  return std::isnan(added) ? 0 : std::isinf(added) ? std::copysign(Most, added) : added;
}

// Makes the entry if there is none. Whoever may leave it empty calls dropIfIdle afterwards.
PropertyExData* NpcPropertyMgr::entry(int hash) {
  auto& data = m_mapPropertyExDatas_Int[hash];
  if (!data) data = new PropertyExData;
  return data;
}
void NpcPropertyMgr::dropIfIdle(int hash, PropertyExData* data) {
  // This may free the data, so callers must not touch it afterwards.
  if (data->idle()) m_mapPropertyExDatas_Int.Remove(hash);
}

void NpcPropertyMgr::ModifierProperty(const Str& name, float addv, float addp, float basev, float basep) {
  Ref<NpcPropertyMgr> self = this;
  int hash = nameHash(name);
  unlessRecording([=] { self->ModifierProperty(hash, addv, addp, basev, basep); });
}

// The amounts add up, so a change is undone by giving the same amounts with opposite signs.
void NpcPropertyMgr::ModifierProperty(int hash, float addv, float addp, float basev, float basep) {
  PropertyExData* data = entry(hash);
  data->addv += data->withEnd(addv);
  data->addp += data->withEnd(addp);
  data->basev += data->withEnd(basev);
  data->basep += data->withEnd(basep);
  dropIfIdle(hash, data);
  // Forgotten before the event is raised, so that listeners who read the property get the new
  // number.
  properties_.forget(hash);
  me->raise(g_emEvent::NpcPropertyChange, {PropertyMgr::Instance->HashCode2PName(hash)});
  if (me->Equip) me->Equip->OnPropertyModify(hash);
}

void NpcPropertyMgr::CleanModifierProperty(const Str& name) { CleanModifierProperty(nameHash(name)); }

void NpcPropertyMgr::SetPropertyOverwrite(const Str& name, float v) { SetPropertyOverwrite(nameHash(name), v); }
void NpcPropertyMgr::SetPropertyOverwrite(int hash, float v) {
  // The overwrite must lie where GetProperty looks, which is under the replaced hash.
  hash = replaced(hash);
  entry(hash)->ow = v;
  properties_.forget(hash);
}
void NpcPropertyMgr::RemovePropertyOverwrite(const Str& name) { RemovePropertyOverwrite(nameHash(name)); }
void NpcPropertyMgr::RemovePropertyOverwrite(int hash) {
  hash = replaced(hash);
  // Without an entry, this makes one just to clear it, and dropIfIdle removes it again. An entry
  // that still has additions stays.
  PropertyExData* data = entry(hash);
  data->ow = {};
  properties_.forget(hash);
  dropIfIdle(hash, data);
}

}  // namespace Tolvaran

#include "npc/npc_property_mgr.inc"
