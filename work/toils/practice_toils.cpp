/*
 * Runs the steps in which people practise: meditation, fighting arts, tempering the body, serving
 * gods and plain exercise. The seated ones share sit and rise, which take and give back the same
 * flags and so must be called in pairs. As a step goes on, elapsed time is handed to the person's
 * practice data, until the allotted time is over or a condition such as a filled need ends it.
 * Effects and event handlers are set up again by OnAfterLoad when a running step is loaded.
 */
#include "work/toils/practice_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/building_data.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/skill_shape.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/body_part_kind.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_effects.h"
#include "story/mutations/mutation_mgr.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;
using Kind_ = g_emPracticeBehaviourKind;

// --- Sitting ---

SittingToil::SittingToil() : keeptime(World::RandomRange(0.8f, 1.2f) * DaySeconds) {}

// Others may hold some of these flags as well, so rise subtracts the amounts added here instead of
// clearing them. A change to one method needs the same change in the other.
void SittingToil::sit() {
  npc->get_Practice()->SetBehavourKind(Kind_::Practice);
  npc->SetSpecialFlag(Flag_::FLAG_PRACTIVING, 1);
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
}

// With practisesOn the behaviour kind stays as it is, for a caller whose practice continues. The
// effect is let go in either case, and clearing the pointer keeps a second call from killing it
// twice.
void SittingToil::rise(bool practisesOn) {
  npc->SubSpecialFlag(Flag_::FLAG_PRACTIVING);
  npc->SubSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->SubSpecialFlag(Flag_::LostEye, 2);
  if (!practisesOn) npc->get_Practice()->SetBehavourKind(Kind_::None);
  if (effectobj) effectobj->Kill();
  effectobj = nullptr;
}

// Effect ids run on from a common base by the number of the element, so both orders must agree. A
// person whose element is not one of the five gets no effect.
void SittingToil::AddEffect() {
  const auto element = npc->get_Practice()->gongElement();
  if (element >= g_emElementKind::Jin && element <= g_emElementKind::Tu)
    effectobj = npc->BindEffect(EffectId::SittingBeforeElements + int(element), "RotHandle");
}

// At night bad rooms spill their ling into the meridians.
void SittingToil::hauntedRoom(float dt) {
  // Rolls only when more than a second has gathered, then starts again from 0. ToilPractice reads
  // the same counter before it calls this.
  if ((damagecheck += dt) <= 1) return;
  damagecheck = 0;
  if (!npc->AtRoom || !World::Instance->IsNight()) return;
  // A chance of 0.0005 comes true once in 2000 rolls on average; rooms of better rank leave
  // through the default.
  float chance = 0;
  switch (npc->AtRoom->get_FengShui()) {
    case g_emFengshuiRank::Bad: chance = 0.0001f; break;
    case g_emFengshuiRank::VeryBad: chance = 0.0002f; break;
    case g_emFengshuiRank::Worst: chance = 0.0005f; break;
    default: return;
  }
  if (!World::RandomRate(chance) || !npc->get_BodyData()) return;
  npc->get_BodyData()->RandomDamage(1, "LingSpillsInjury", g_emBodyPartKind::Meridian, {.from = TFMgr::Get("凶宅")});
}

// --- Meditation ---

void ToilPractice::OnAfterLoad(SL_Toil*) {
  if (State == g_emJobToilState::Runing) AddEffect();
}

void ToilPractice::OnEnterToil(KStateQUnit*) {
  beginTime = World::Instance->get_TolSecond();
  sit();
  // Holds for as long as the sitting lasts; OnLeaveToil takes it away again.
  npc->PropertyMgr->SetPropertyOverwrite("LingAbsorbSpeed", 1);
  if (npc->get_Practice()->GodCount > 0) npc->AddModifier("SysGodPractice");
  AddEffect();
}

void ToilPractice::OnStepToil(float dt, KStateQUnit* unit) {
  // A filled need ends the sitting early, and as a success.
  if (npc->Needs->GetNeedLevel(Need_::Practice) == 3) return end(unit, true);
  // Must come before hauntedRoom, which adds dt and resets the counter. With 0.98 gathered and a
  // dt of 0.05, this passes on 1.03, and the call below then starts again from 0.
  if (damagecheck + dt > 1) MutationMgr::Instance->TryCheckMutationDaZuoSpecial(npc, damagecheck + dt);
  hauntedRoom(dt);
  npc->get_Practice()->spendNeed(dt);
  npc->get_Practice()->DoPractice(dt);
  npc->get_Practice()->AddTreeExp(dt);
  spend(unit, keeptime);
}

void ToilPractice::OnLeaveToil(KStateQUnit*) {
  rise();
  npc->PropertyMgr->RemovePropertyOverwrite("LingAbsorbSpeed");
  // Moods that belong to sitting must not outlast it.
  if (auto moods = npc->get_MoodData())
    for (auto group : {"SitCrosslegged", "PracticeLing", "PracticeElement"}) moods->RemoveMoodByGroup(group);
  if (npc->get_Practice()->GodCount > 0) npc->RemoveModifier("SysGodPractice");
  if (beginTime > 0 && MutationMgr::Instance)
    MutationMgr::Instance->TryCheckMutationDaZuo(npc, float(World::Instance->TolSecondD - beginTime));
}

void ToilPractice::OnNpcStoryTrigger() { NpcMgr::Instance->TriggerNpcStory("Practice", npc); }
Str ToilPractice::GetDesc() { return TFMgr::Get("打坐修行"); }

// --- Fighting arts ---

void ToilPracticeSkill::OnEnterToil(KStateQUnit*) {
  keeptime = World::RandomRange(0.8f, 1.2f) * DaySeconds;
  npc->get_Practice()->SetBehavourKind(Kind_::Skill);
  if (kind == Shield) npc->PlayAnimation("chuangong1");
  if (kind == Treasures) launch();
  npc->get_map()->AddHotFreePoint(npc->Key);
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
}

// Sends out a treasure for each attack slot that yields one. In 30 of 100 cases it looks for a
// practice dummy; without one that can be fought, the treasure is aimed at its owner. Ids are kept
// instead of pointers, so that leaving can recall those that still exist.
void ToilPracticeSkill::launch() {
  for (auto slot : Npc::get_AtkFabaoEquipTypes()) {
    ItemThing* item = npc->GetEquip(slot);
    auto treasure = item ? FightMgr::Instance->FabaoMgr->CreateFaBao(item, npc, 0, g_emFaBaoMode::Practice) : nullptr;
    if (!treasure) continue;
    BuildingThing* dummy =
        World::RandomRate(0.3f) ? npc->get_map()->Things->FindBuilding(npc, 30, "AtkPractice") : nullptr;
    treasure->SetTarget(dummy && dummy->FightBody ? dummy->FightBody : npc->FightBody);
    fabaoIds.Add(treasure->ID);
  }
  npc->PlayAnimation("Fabao");
}

void ToilPracticeSkill::OnStepToil(float dt, KStateQUnit* unit) {
  if (npc->Needs->GetNeedLevel(Need_::Practice) >= 3) return end(unit, true);
  // Fighting arts count for a quarter of the time in practice: 4 seconds here are worth 1.
  npc->get_Practice()->DoPractice(dt * 0.25f, true);
  npc->get_Practice()->AddTreeExp(dt * GameDefine::TREEEXP_PRACTICESKILL);
  npc->get_Practice()->spendNeed(dt);
  // The kind is tested first, so each timer runs down only for the art it belongs to.
  if (kind == Spells && (castskill -= dt) <= 0) showSpell();
  if (kind == Shield && (hit -= dt) <= 0) {
    // The pause is drawn even if there is no view to show the blow, so the timer keeps its pace.
    hit = World::RandomRange(0.2f, 1.f);
    if (npc->view) {
      npc->view->OpenShield();
      npc->view->ShieldHit(npc->Pos, false);
    }
  }
  spend(unit, keeptime);
}

void ToilPracticeSkill::showSpell() {
  static const char* const CastAni[] = {"LJjineng7", "LJjineng8", "LJjineng9", "LJjineng10", "LJjineng11"};
  Str name = CastAni[World::RandomRange(0, 5)];
  npc->PlayAnimation(name);
  auto movement = NpcMgr::Instance ? NpcMgr::Instance->AniData->GetAnimationData(name) : nullptr;
  // The next spell waits for the movement to end, but at least 6 seconds: a movement of 4 seconds
  // or one with no data gives 6, one of 8 gives 8.
  castskill = std::max(movement ? movement->length : 0, 6.f);
  GongDef* gong = npc->get_Practice()->get_Gong();
  // Without a gong there is no element to choose an effect by, so only the movement is shown.
  if (!gong) return;
  // One spell in a hundred is shown as striking an area.
  auto shape = World::RandomRate(0.01f) ? g_emSkillShape::Aoe : g_emSkillShape::Single;
  int effect = Stage::Get().PickEffect(shape, {}, gong->ElementKind, World::RandomRange(0.f, 1.f));
  if (effect > 0) Stage::Get().BindEffect(effect, npc, "RotHandle", 5);
}

void ToilPracticeSkill::OnLeaveToil(KStateQUnit*) {
  for (int id : fabaoIds)
    if (auto treasure = FightMgr::Instance->FabaoMgr->GetFaBao(id)) treasure->Recall();
  fabaoIds.Clear();
  if (kind == Shield && npc->view) npc->view->CloseShield();
  npc->get_map()->RemoveHotFreePoint(npc->Key);
  npc->get_Practice()->SetBehavourKind(Kind_::None);
  npc->SubSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->SubSpecialFlag(Flag_::LostEye, 2);
}

Str ToilPracticeSkill::GetDesc() {
  static const char* const names[] = {"", "御物", "术法", "护体"};
  // The kind is the index, so kinds outside 1 to 3 must be kept from the array.
  return kind > 0 && kind < 4 ? TFMgr::Get(names[kind]) : Str();
}
// The numbers in the keys do not follow those of the kinds, so they cannot be worked out from
// them; whatever is neither treasures nor shield gets the first key.
Str ToilPracticeSkill::GetToilKey() {
  return kind == Treasures ? "practiceskill3" : kind == Shield ? "practiceskill2" : "practiceskill1";
}

// --- Bodies ---

void ToilBodyPractice::listen(bool on) {
  // Registering and removing go through the same handler expression, so that the removal finds
  // what was registered.
  auto handler = method(this, &ToilBodyPractice::OnCancel);
  if (on)
    EventMgr::Instance->RegisterEvent(g_emEvent::BodyPracticeCancel, handler);
  else
    EventMgr::Instance->RemoveEvent(g_emEvent::BodyPracticeCancel, handler);
}
// Counts only if it names this person and the key being worked on. It merely leaves a mark, as
// ending needs the unit that OnStepToil is given.
void ToilBodyPractice::OnCancel(Thing* who, const List<Value>& objs) {
  if (who == npc && !objs.empty() && objs[0].to<Str>() == doingkey) waitfinish = true;
}
void ToilBodyPractice::OnAfterLoad(SL_Toil*) {
  if (State == g_emJobToilState::Runing) listen(true);
}
void ToilBodyPractice::OnEnterToil(KStateQUnit*) {
  BodyPractice* body = npc->get_Practice()->BodyPracticeData;
  // One key is chosen for the whole step. A person without body data gets none, and the first step
  // then ends it.
  doingkey = body ? body->RandomDoingKey() : Str();
  sit();
  listen(true);
}
void ToilBodyPractice::OnStepToil(float dt, KStateQUnit* unit) {
  BodyPractice* body = npc->get_Practice()->BodyPracticeData;
  // The order matters: temper does work, so it is reached only if the step was not cancelled, it
  // is not time for tuna and there is a body to work on.
  bool done = waitfinish || BodyPractice::isTunaTime(npc) || !body || !body->temper(doingkey, dt);
  spend(unit, keeptime);
  if (done) end(unit, true);
}
void ToilBodyPractice::OnLeaveToil(KStateQUnit*) {
  // Cleared so that no part counts as being worked on once the step is over.
  if (auto body = npc->get_Practice()->BodyPracticeData.get()) body->DoingPart = nullptr;
  listen(false);
  rise();
}
Str ToilBodyPractice::GetDesc() { return TFMgr::Get("修行"); }

void ToilBodyPracticeTuna::OnStepToil(float dt, KStateQUnit* unit) {
  if (auto body = npc->get_Practice()->BodyPracticeData.get()) {
    body->SaveTunaGrid(npc->Key);
    body->AddTunaKeep(dt);
  }
  // An order keeps it going past the proper time; without one it ends when that time does.
  if (!Job->CMD && !BodyPractice::isTunaTime(npc)) end(unit, true);
}
Str ToilBodyPracticeTuna::GetDesc() { return TFMgr::Get("吐纳天地"); }

// --- Gods ---

void ToilGodPractice::OnAfterLoad(SL_Toil*) {
  if (State == g_emJobToilState::Runing) AddEffect();
}
void ToilGodPractice::OnEnterToil(KStateQUnit*) {
  sit();
  AddEffect();
}
// Adds no practice of its own; the sitter serves the time and runs the risk of a bad room.
void ToilGodPractice::OnStepToil(float dt, KStateQUnit* unit) {
  hauntedRoom(dt);
  spend(unit, keeptime);
}
Str ToilGodPractice::GetDesc() { return TFMgr::Get("修行"); }
Str ToilGodPractice_Renunciation::GetDesc() { return TFMgr::Get("修行"); }

// --- Exercise ---

ToilBasePractice::ToilBasePractice(bool free)
    : keeptime((free ? World::RandomRange(0.4f, 0.6f) : World::RandomRange(0.8f, 1.2f)) * GameDefine::HOUR_SECOND) {}

// Whether the movement with a weapon can be shown: a person with LostHand at 2 or more cannot, and
// only sword, spear and bow qualify.
bool ToilBasePractice::armed() const {
  ItemThing* weapon = npc->CheckSpecialFlag(Flag_::LostHand) < 2 && npc->Equip ? npc->Equip->GetWeapon() : nullptr;
  auto equip = weapon && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
  if (!equip) return false;
  auto kind = equip->WeaponKind;
  return kind == g_emWeaponKind::Sword || kind == g_emWeaponKind::Spear || kind == g_emWeaponKind::Bow;
}

// Someone armed gets the weapon movement in 40 of 100 cases and each of the four others in 15;
// someone unarmed gets each of those in 25.
Str ToilBasePractice::GetAni() const {
  static const char* const anis[] = {"lianquan1", "lianquan2", "lianquan3", "lianquan4"};
  if (World::RandomRate(0.4f) && armed()) return "LJwujian";
  return anis[World::RandomRange(0, 4)];
}

// Remembers the weapon in wujian, so that OnLeaveToil knows whether there is one to put away.
void ToilBasePractice::hold(bool weapon) {
  wujian = weapon;
  if (npc->view) npc->view->HandWeapon(weapon);
}

// Joins the movement shared by those on the practice ground. The first to come while none is set
// chooses it, and the others take it over.
void ToilBasePractice::PlayBdAni() {
  using Ground = BuildingHelperBasePractice;
  if (Ground::ani.empty()) Ground::ani = GetAni();
  Str name = Ground::ani;
  hold(false);
  if (name == "LJwujian") {
    // Who cannot follow a weapon movement does one of their own and leaves the common beat
    // untouched.
    if (!armed()) return npc->PlayAnimation(GetAni());
    hold(true);
  }
  auto movement = NpcMgr::Instance ? NpcMgr::Instance->AniData->GetAnimationData(name) : nullptr;
  // Tells newcomers when they may join: if a movement of 4 seconds starts at 100, someone arriving
  // at 102 waits until 104. Without data it counts as 5 seconds.
  Ground::nextbegin = World::Instance->get_TolSecond() + (movement ? movement->length : 5);
  npc->PlayAnimation("Idle");  // who has exercised alone begins anew, in step with the others
  npc->PlayAnimation(name);
}

void ToilBasePractice::OnEnterToil(KStateQUnit*) {
  npc->AddModifier("SysDoBasePractice");
  npc->SetSpecialFlag(Flag_::FLAG_BASEPRACTICE, 1);
  Str name = GetAni();
  // On a practice ground the movement chosen above only fills the wait for the shared one. In
  // another building the first entry of its own list decides whether that list is used instead.
  if (auto building = npc->InBuilding.get()) {
    if (as<BuildingHelperBasePractice>(building->Helper.get()))
      waitplay = std::max(BuildingHelperBasePractice::nextbegin, 1.f);
    else if (auto own = splitText(building->def->Building->WorkAnimation, ","); !own.empty() && !own[0].empty())
      name = Str(own[size_t(World::RandomRange(0, int(own.size())))]);
  }
  npc->PlayAnimation(name);
  if (name == "LJwujian") hold(true);
}

void ToilBasePractice::OnStepToil(float dt, KStateQUnit* unit) {
  // OnEnterToil sets this to at least 1, so 0 can mean that there is nothing to wait for. It is
  // cleared before joining, which therefore happens once.
  if (waitplay > 0 && World::Instance->get_TolSecond() >= waitplay) {
    waitplay = 0;
    PlayBdAni();
  }
  auto practice = npc->get_Practice();
  TerrainDef* ground = npc->get_map()->Terrain->GetTerrain(npc->Key);
  // The building goes before the ground under it, and 1 serves where neither is known.
  float place = npc->InBuilding ? npc->InBuilding->def->Building->BasePracticeEffectiveness
                : ground        ? ground->BasePracticeEffectiveness
                                : 1;
  practice->AddZhuJi(practice->foundationEachSecond(place) * dt);
  spend(unit, keeptime);
}

void ToilBasePractice::OnLeaveToil(KStateQUnit*) {
  npc->RemoveModifier("SysDoBasePractice");
  // Only a weapon that was taken up is put away.
  if (wujian) hold(false);
}
Str ToilBasePractice::GetDesc() { return TFMgr::Get("练功"); }

}  // namespace Tolvaran

#include "work/toils/practice_toils.inc"
