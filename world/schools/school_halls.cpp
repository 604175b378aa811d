// Halls with their masters, and the master of the sect.
#include "assets/tf_mgr.h"
#include "core/json/players_record.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/on_fight_map.h"
#include "game/world.h"
#include "lua/scripting.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_tang.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"
#include "world/schools/leadership.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Scripting::existing;

namespace {

// Keeps the halls and the seat of the sect's master in step with what their people feel and gain.
// A hall hands its members the modifier of its mastery, with a strength drawn from its own master
// and the sect's master; UpdateTangPower takes back what was given before it gives anew, so
// changes to members, master or mastery end there. Tang::Effect remembers what was handed out.
// SetMaster refreshes every hall, since a hall is active only while the sect has a master. Too
// many halls or members burden those in charge.
constexpr int HallWithoutMaster = 45;  // message
constexpr int MastersTitle = -1;       // its text stays in the language in which it was given
// Indexed by the stage clamped to 0 to 5: stage 2 adds 1, stage 3 adds 3, and stages 4 and 5 both
// add 5.
constexpr int PowerByStage[] = {0, 0, 1, 3, 5, 5};
constexpr const char* NoGuidance = "Modifier_Sys_NoAllBuff";
constexpr const char* LikesMaster = "Favour_School_TangZhu";
constexpr const char* DespisesMaster = "Favour_School_FiveTangZhu";
constexpr const char* LikesSectMaster = "Favour_School_ZhangMen";
constexpr const char* Disappointed = "Mood_Sys_School_Disappointment";

AreaTang* findArea(int id) { return id > 0 ? as<AreaTang>(AreaMgr::Instance->FindAreaByID(id)) : nullptr; }
Str effectOf(Tang* tang) { return tang->mastery() ? tang->mastery()->Modifier : Str(); }
// Prefers the modifier recorded when it was handed out, so it can be taken back even if the
// mastery's definition is gone; with nothing recorded it falls back to the present one.
Str givenBy(Tang* tang) { return tang->Effect.empty() ? effectOf(tang) : tang->Effect; }
// Takes away both opinions, since a member may hold either, depending on how strong the hall was
// at its last update.
void forget(Npc* npc, Npc* master) {
  npc->get_RelationData()->RemoveFavour(master, LikesMaster);
  npc->get_RelationData()->RemoveFavour(master, DespisesMaster);
}

}  // namespace

// --- Powers and pressures ---
bool Tang::IsActive() const { return !close && Master > 0 && mastery() && SchoolMgr::Instance->MasterID > 0; }

// The mod that it came from may be gone.
TangMasteryDef* Tang::mastery() const {
  // The name is looked up in the table first; an unknown one yields null, which makes the hall
  // inactive and its master's power 0.
  const bool known = !Mastery.empty() && SchoolGlobleMgr::m_mapTangMasteryDefs.ContainsKey(Mastery);
  return known ? SchoolGlobleMgr::GetTangMasteryDef(Mastery) : nullptr;
}

int Tang::GetTangMasterPower() const {
  Npc* master = Npc::byId(Master);
  return master && mastery() ? mastery()->GetLevel(master) : 0;
}

// Each member weighs 4, and the power of the sect's master, not of the hall's, is taken off: 5
// members against a power of 12 leave 8. It never falls below 0.
int Tang::GetTangMasterPressure() const {
  return Npcs.empty() ? 0 : std::max(0, 4 * int(Npcs.Count()) - SchoolMgr::Instance->GetMasterPower());
}

// Charisma 5 and a social skill of 15 are neutral, and each counts for at most 5 either way.
// Charisma 8, skill 18 and stage 3 give the parts 3, 3 and 3.
Leadership::Leadership(Npc& npc) {
  auto& own = *npc.PropertyMgr;
  const int social = own.SkillData->GetSkillLevel(g_emNpcSkillType::SocialContact);
  charisma = std::clamp(own.get_Charisma() - 5, -5.f, 5.f);
  socializing = float(std::clamp(social - 15, -5, 5));
  realm = float(PowerByStage[std::clamp(int(npc.get_Practice()->get_GongStateLevel()), 0, 5)]);
}

// Without an argument it takes the reigning master; an empty seat counts as 0.
int SchoolMgr::GetMasterPower(Npc* masternpc) const {
  Npc* npc = masternpc ? masternpc : Npc::byId(MasterID);
  return npc ? Leadership(*npc).sum() : 0;
}

// Each active hall weighs 6: three of them against a power of 10 leave 8. Closed halls and those
// without a master or a known mastery weigh nothing.
int SchoolMgr::GetMasterPressure() const {
  int active = 0;
  for (auto& tang : Tangs) active += tang->IsActive();
  return active ? std::max(0, 6 * active - GetMasterPower()) : 0;
}

// On a fight map those who stayed at home aren't there to be counted; home does it anew when the party is back.
void SchoolMgr::UpdateMasterPower() {
  if (onFightMap()) return;
  Npc* master = Npc::byId(MasterID);
  if (!master) return;
  // Removed before the new pressure is known, so that one which has fallen to 0 leaves no burden
  // behind.
  master->RemoveModifier(SectMasterOverburdened);
  if (int pressure = GetMasterPressure(); pressure > 0) {
    // Keeps the highest pressure of his term, which SetMaster turns into the after-effect when he
    // steps down.
    master->MasterData[1] = std::max(master->MasterData[1], pressure);
    master->AddModifier(SectMasterOverburdened, 1, false, pressure);
  }
}

void SchoolMgr::UpdateTangPower(Tang* tang, bool clear) {
  if (onFightMap()) return;
  Npc* master = Npc::byId(tang->Master);
  // Both are read before Effect is emptied below: the first is what members carry now, the second
  // what they are to get.
  const Str given = givenBy(tang), effect = effectOf(tang);
  if (master) master->RemoveModifier(HallMasterOverburdened);
  if (!tang->Mastery.empty())
    for (int id : tang->Npcs)
      if (Npc* npc = Npc::byId(id)) {
        npc->get_MoodData()->RemoveMoodByGroup(Disappointed);
        npc->RemoveModifier(given);
        npc->RemoveModifier(NoGuidance);
      }
  tang->Effect = {};
  // With `clear`, or for an inactive hall, the work ends once everything has been taken back.
  if (clear || !tang->IsActive()) return;
  tang->Effect = effect;
  if (int pressure = tang->GetTangMasterPressure(); master && pressure > 0) {
    master->SetMaxTangPressure(pressure);
    master->AddModifier(HallMasterOverburdened, 1, false, pressure);
  }
  int power = tang->GetTangMasterPower();
  // A tenth of both powers, rounded: 12 and 14 make 2.6, so 3. If the hall's master has less than
  // 1, the power of the sect's master isn't added, and the result stays below 1: members then get
  // NoGuidance instead of the effect.
  int stack = int(float(power + (power < 1 ? 0 : GetMasterPower())) / 10 + 0.5f);
  for (int id : tang->Npcs) {
    Npc* npc = Npc::byId(id);
    if (!npc) continue;
    stack < 1 ? npc->AddModifier(NoGuidance) : npc->AddModifier(effect, 1, false, stack);
    if (!master) continue;
    // Both opinions go first, so that a member doesn't keep liking a master whose guidance has
    // since become too weak, or the reverse.
    forget(npc, master);
    if (stack < 1) npc->AddMood(Disappointed);
    npc->get_RelationData()->AddFavour(master, stack < 1 ? DespisesMaster : LikesMaster);
  }
}

void SchoolMgr::UpdateSchoolPower() {
  UpdateMasterPower();
  for (auto& tang : Tangs) UpdateTangPower(tang);
}

// --- Halls ---
Tang* SchoolMgr::GetTang(int id) const {
  for (auto& tang : Tangs)
    if (tang->Id == id) return tang;
  return nullptr;
}

void SchoolMgr::CreateTang(const Str& name) {
  Ref tang = new Tang;
  tang->Id = ++TangMID;
  tang->Name = name;
  Tangs.Add(tang);
}

void SchoolMgr::RemoveTang(int id) {
  Ref tang = &existing(GetTang(id), id);
  // Members and master are dismissed while the hall is still in Tangs, because both calls look it
  // up by id. The Ref above keeps it alive past its removal from the list.
  SetTangNpcs(id, List<int>::make());
  ChangeTangMaster(id, nullptr);
  if (auto area = findArea(tang->Area)) area->SetTang(nullptr);
  tang->Area = 0;
  Tangs.Remove(tang);
  UpdateMasterPower();
  changed();
}

void SchoolMgr::ChangeTangName(int id, const Str& name) {
  Tang& tang = existing(GetTang(id), id);
  const Str before = std::exchange(tang.Name, name);
  // The area follows only if it still bears the hall's old name; one that is named otherwise keeps
  // its name.
  if (auto area = findArea(tang.Area); area && area->Name == before) area->ChangeName(name);
  changed();
}

void SchoolMgr::ChangeTangMastery(int id, const Str& mastery) {
  Tang* tang = &existing(GetTang(id), id);
  if (tang->Mastery == mastery) return;
  // Must run while the old mastery is still set: UpdateTangPower takes nothing from the members
  // once Mastery is empty.
  if (!tang->Mastery.empty()) UpdateTangPower(tang, true);
  tang->Mastery = mastery;
  UpdateTangPower(tang);
  changed();
}

void SchoolMgr::leaveHall(Tang* tang, Npc* npc) {
  npc->TangJoined = 0;
  if (!tang->Mastery.empty()) npc->RemoveModifier(givenBy(tang));
  npc->RemoveModifier(NoGuidance);
}

void SchoolMgr::SetTangNpcs(int id, const List<int>& npcs) {
  Tang* tang = &existing(GetTang(id), id);
  if (npcs == tang->Npcs) return;
  Npc* master = Npc::byId(tang->Master);
  for (int old : tang->Npcs)
    if (Npc* npc = npcs.Contains(old) ? nullptr : Npc::byId(old)) {
      leaveHall(tang, npc);
      if (master) forget(npc, master);
    }
  // Emptied before people join, so that a call of TangRemoveNpc for this hall in the meantime
  // finds nobody and returns.
  tang->Npcs.Clear();
  for (int now : npcs)
    if (Npc* npc = Npc::byId(now)) {
      npc->LevelTang();
      npc->SetJoinedTang(id);
    }
  tang->Npcs = npcs;
  UpdateTangPower(tang);
  changed();
}

void SchoolMgr::TangRemoveNpc(int id, Npc* npc) {
  Tang* tang = GetTang(id);
  // Does nothing for somebody who isn't a member, which lets UpdateNpcRemove call it for each hall
  // in turn.
  if (!tang || !tang->Npcs.Remove(npc->ID)) return;
  // He is off the list by now, so UpdateTangPower no longer reaches him; his modifiers have to go
  // here, while Effect still tells which one he carries.
  leaveHall(tang, npc);
  UpdateTangPower(tang);
  changed();
}

void SchoolMgr::ChangeTangMaster(int id, Npc* master) {
  Tang* tang = &existing(GetTang(id), id);
  if (master && tang->Master == master->ID) return;
  if (Npc* old = Npc::byId(tang->Master)) {
    old->AddMood("Mood_Sys_School_TangZhu3");
    UpdateNpcMood(old, "Mood_Sys_School_TangZhu4", "Mood_Sys_School_TangZhu5", id);
    old->RemoveTangMaster(id);
    old->RemoveModifier(HallMasterOverburdened);
    // Has to happen here, since UpdateTangPower below only knows the new master.
    for (int member : tang->Npcs)
      if (Npc* npc = Npc::byId(member)) forget(npc, old);
  }
  tang->Master = master ? master->ID : 0;
  if (master) {
    master->AddMood("Mood_Sys_School_TangZhu0");
    UpdateNpcMood(master, "Mood_Sys_School_TangZhu1", "Mood_Sys_School_TangZhu2", id);
    master->LevelTang();
    master->AddTangMaster(id);
    MessageMgr::Instance->RemoveMessageByOther(HallWithoutMaster, id);
  }
  // Both need the new Master: the hall may have become active or inactive, which changes its
  // effect and then the number of halls that weigh on the sect's master.
  UpdateTangPower(tang);
  UpdateMasterPower();
  changed();
}

void SchoolMgr::BingTangArea(int id, AreaTang* area) {
  Tang* tang = GetTang(id);
  if (!tang || (area && area->ID == tang->Area)) return;
  if (auto old = findArea(tang->Area)) old->SetTang(nullptr);
  // An area serves one hall. Its former hall is released before the new one is set, as the release
  // clears the area. If hall 1 moves from area 7 to area 9 of hall 2, area 7 becomes free and hall
  // 2 is left without one. With a null area the inner call goes no deeper.
  if (area && area->BindTang > 0) BingTangArea(area->BindTang, nullptr);
  if (area) area->SetTang(tang);
  tang->Area = area ? area->ID : 0;
}

// --- The master of the sect ---
void SchoolMgr::UpdateNpcMood(Npc* npc, const Str& good, const Str& bad, int tang) {
  for (Ref other : World::Instance->map->Things->GetPlayerActiveNpcs()) {  // moods are told, and the list may change
    // Hall 0 asks the whole sect; any other number asks only the members of that hall.
    if (other->get_IsVistor() || other->IsGod || !other->AtG || (tang != 0 && other->TangJoined != tang)) continue;
    if (!other->get_RelationData()->GetRelationData(npc)) continue;
    float favour = other->get_RelationData()->GetCurFavour(npc);
    // Only strong feelings count: 70 leaves him unmoved, 71 brings the good mood and -71 the bad
    // one.
    if (std::abs(favour) <= 70) continue;
    const Str& mood = favour > 0 ? good : bad;
    other->get_MoodData()->RemoveMoodByGroup(mood);
    other->AddMood(mood, npc->GetName());
  }
}

// A sect can rise before it has a master. The player's record knows it by its founder from now on, as its saves do.
static void nameFounder(SchoolMgr& sect, const Str& name) {
  SchoolData* record = GlobleDataMgr::Instance ? GlobleDataMgr::Instance->recordOfSect() : nullptr;
  sect.GrandMaster = name;
  if (!record || !PlayersRecord::hasRoom(name)) return;
  record->GMaster = name;
  GlobleDataMgr::Instance->modifier = true;
}

void SchoolMgr::SetMaster(Npc* master) {
  if ((master ? master->ID : 0) == MasterID) return;
  int today = World::Instance->DayCount;
  Str title = TFMgr::Get("掌门");
  if (Npc* old = Npc::byId(MasterID)) {
    old->RemoveTitleByType(g_emNpcTitleType::Normal, MastersTitle);
    for (const Str& name : {title, Str("掌门")}) old->RemoveTitleByName(name);  // older saves don't mark it
    World::Instance->AddFavour2AllPlayerNpc(LikesSectMaster, old, true);
    old->AddMood("Mood_Sys_School_ZhangMen3");
    old->RemoveModifier(SectMasterOverburdened);
    auto& served = old->MasterData;
    // MasterData holds the day he took office and his highest pressure. The after-effect lasts as
    // many days as he served, within 14 to 84: 30 days give 30, 100 give 84, and an unknown first
    // day gives 14. Who steps down on the day he began, or never was under pressure, is spared.
    if (served[0] != today && served[1] > 0) {
      int days = served[0] == 0 ? 0 : today - served[0];
      old->AddModifier("Modifier_Sys_ZangMenDebuff_Old", 1, false, served[1],
                       float(std::clamp(days, 14, 84)) * DaySeconds);
      served[0] = served[1] = 0;
    }
    UpdateNpcMood(old, "Mood_Sys_School_ZhangMen4", "Mood_Sys_School_ZhangMen5", 0);
  }
  MasterID = master ? master->ID : 0;
  if (!master) {
    GameEventMgr::Instance->TriggerEvent(EventId::EmptySeat);
  } else {
    GameEventMgr::Instance->withdrawNews(EventId::EmptySeat);
    master->AddTitle(title, MastersTitle);
    World::Instance->AddFavour2AllPlayerNpc(LikesSectMaster, master);
    master->LevelTang();
    master->AddMood("BeSchoolMaster");
    master->MasterData[0] = today;
    UpdateNpcMood(master, "Mood_Sys_School_ZhangMen1", "Mood_Sys_School_ZhangMen2", 0);
    if (!GameMain::Instance->TeachMode) GameEventMgr::Instance->TriggerEvent(EventId::NewMaster, master);
    if (GrandMaster.empty()) nameFounder(*this, master->GetName());
  }
  // Comes after MasterID has changed, because IsActive reads it: an empty seat takes the effects
  // from all halls, a filled one brings them back.
  UpdateSchoolPower();
  changed();
}

void SchoolMgr::UpdateMaster() {
  auto fit = [](Npc* npc) {
    return npc && npc->get_IsAlive() && !npc->get_IsDeath() && npc->IsValid && !npc->get_IsVistor() && !npc->IsGod &&
           npc->AtG;
  };
  // A fit disciple keeps the seat even if others have outgrown him.
  if (Npc* now = Npc::byId(MasterID); fit(now) && now->get_IsDisciple()) return;
  Npc* best = nullptr;
  float highest = 0;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs()) {
    if (!fit(npc) || (!npc->get_IsDisciple() && !npc->HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken))) continue;
    auto& practice = *npc->get_Practice();
    int whole = practice.get_CurStageValue();
    // The share of the current stage is added as a fraction: stage 3 with 40 of 100 gives 3.4. A
    // stage without a size adds nothing, which avoids a division by zero.
    float level = float(npc->get_LogicStage()) + (whole > 0 ? practice.StageValue / float(whole) : 0);
    // The first of equals wins, and a level of 0 is never enough, so the seat may end up empty.
    if (level > highest) {
      highest = level;
      best = npc;
    }
  }
  SetMaster(best);
}

void SchoolMgr::UpdateNpcRemove(Npc* npc, bool justmaster) {
  if (npc->ID == MasterID) SetMaster(nullptr);
  for (Ref tang : Tangs) {  // who hears of it may change the list
    if (tang->Master == npc->ID) {
      ChangeTangMaster(tang->Id, nullptr);
      // Carries the hall's id, by which ChangeTangMaster withdraws it once there is a successor.
      MessageMgr::Instance->AddMessage(HallWithoutMaster, nullptr, tang->Name, -1, 0, tang->Id);
    }
    if (!justmaster) TangRemoveNpc(tang->Id, npc);
  }
}

}  // namespace Tolvaran
