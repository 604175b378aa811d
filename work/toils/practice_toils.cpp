#include "work/toils/practice_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/building_data.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/around.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;
using Kind_ = g_emPracticeBehaviourKind;

// --- Meditation ---

ToilPractice::ToilPractice() : keeptime(World::RandomRange(0.8f, 1.2f) * 600) {}

// A circle in the colour of its element.
void ToilPractice::AddEffect() {
  static constexpr int Fazhen[] = {0, 90020, 90021, 90022, 90023, 90024, 0};
  GongDef* gong = npc->get_Practice()->get_Gong();
  size_t element = gong ? size_t(gong->ElementKind) : 0;
  if (element < std::size(Fazhen) && Fazhen[element]) effectobj = npc->BindEffect(Fazhen[element], "RotHandle");
}

void ToilPractice::OnAfterLoad(SL_Toil*) {
  if (State == g_emJobToilState::Runing) AddEffect();
}

void ToilPractice::OnEnterToil(KStateQUnit*) {
  beginTime = World::Instance->get_TolSecond();
  Around::practising(npc, Kind_::Practice);
  npc->SetSpecialFlag(Flag_::FLAG_PRACTIVING, 1);
  npc->PropertyMgr->SetPropertyOverwrite("LingAbsorbSpeed", 1);
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
  if (Around::godCount(npc) > 0) npc->AddModifier("SysGodPractice");
  AddEffect();
}

void ToilPractice::OnStepToil(float dt, KStateQUnit* unit) {
  if (Around::needLevel(npc, Need_::Practice) == 3) return end(unit, true);
  if ((damagecheck += dt) > 1) {
    damagecheck = 0;
    hauntedRoom();
  }
  auto practice = npc->get_Practice();
  float depth = npc->GetPropertySecond("DeepPracticeSpeedSpecialCoefficient") +
                World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient);
  Around::needChanged(npc, Need_::Practice, -practice->GetPracticeCost() * depth * dt);
  practice->DoPractice(dt);
  practice->AddTreeExp(dt);
  spend(unit, keeptime);
}

// At night bad rooms spill their ling into the meridians.
void ToilPractice::hauntedRoom() {
  if (!npc->AtRoom || !World::Instance->IsNight()) return;
  float chance = 0;
  switch (npc->AtRoom->get_FengShui()) {
    case g_emFengshuiRank::Bad: chance = 0.0001f; break;
    case g_emFengshuiRank::VeryBad: chance = 0.0002f; break;
    case g_emFengshuiRank::Worst: chance = 0.0005f; break;
    default: return;
  }
  if (!World::RandomRate(chance) || !npc->get_BodyData()) return;
  auto wound = npc->get_BodyData()->RandomDamage(1, "LingSpillsInjury", g_emBodyPartKind::Meridian);
  if (wound) wound->From = TFMgr::Get("凶宅");
}

void ToilPractice::OnLeaveToil(KStateQUnit*) {
  npc->SubSpecialFlag(Flag_::FLAG_PRACTIVING);
  npc->SubSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->SubSpecialFlag(Flag_::LostEye, 2);
  npc->PropertyMgr->RemovePropertyOverwrite("LingAbsorbSpeed");
  if (auto moods = npc->get_MoodData())
    for (auto group : {"SitCrosslegged", "PracticeLing", "PracticeElement"}) moods->RemoveMoodByGroup(group);
  Around::practising(npc, Kind_::None);
  if (Around::godCount(npc) > 0) npc->RemoveModifier("SysGodPractice");
  if (effectobj) effectobj->Kill();
  effectobj = nullptr;
}

void ToilPractice::OnNpcStoryTrigger() { Around::npcStory("Practice", npc); }
Str ToilPractice::GetDesc() { return TFMgr::Get("打坐修行"); }

// --- Exercise ---

ToilBasePractice::ToilBasePractice(bool free)
    : keeptime((free ? World::RandomRange(0.4f, 0.6f) : World::RandomRange(0.8f, 1.2f)) * 600 / 24) {}

bool ToilBasePractice::armed() const {
  ItemThing* weapon = npc->CheckSpecialFlag(Flag_::LostHand) < 2 && npc->Equip ? npc->Equip->GetWeapon() : nullptr;
  auto equip = weapon && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
  if (!equip) return false;
  auto kind = equip->WeaponKind;
  return kind == g_emWeaponKind::Sword || kind == g_emWeaponKind::Spear || kind == g_emWeaponKind::Bow;
}

Str ToilBasePractice::GetAni() const {
  static const char* const anis[] = {"lianquan1", "lianquan2", "lianquan3", "lianquan4"};
  if (World::RandomRate(0.4f) && armed()) return "LJwujian";
  return anis[World::RandomRange(0, 4)];
}

void ToilBasePractice::hold(bool weapon) {
  wujian = weapon;
  if (npc->view) npc->view->HandWeapon(weapon);
}

void ToilBasePractice::PlayBdAni() {
  using Ground = BuildingHelperBasePractice;
  if (Ground::ani.empty()) Ground::ani = GetAni();
  Str name = Ground::ani;
  hold(false);
  if (name == "LJwujian") {
    if (!armed()) return npc->PlayAnimation(GetAni());
    hold(true);
  }
  auto movement = NpcMgr::Instance ? NpcMgr::Instance->AniData->GetAnimationData(name) : nullptr;
  Ground::nextbegin = World::Instance->get_TolSecond() + (movement ? movement->length : 5);
  npc->PlayAnimation(name);
}

void ToilBasePractice::OnEnterToil(KStateQUnit*) {
  npc->AddModifier("SysDoBasePractice");
  npc->SetSpecialFlag(Flag_::FLAG_BASEPRACTICE, 1);
  Str name = GetAni();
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
  if (waitplay > 0 && World::Instance->get_TolSecond() >= waitplay) {
    waitplay = 0;
    PlayBdAni();
  }
  auto practice = npc->get_Practice();
  float potential = practice->get_Potential();
  float speed = npc->GetPropertySecond("BasepracticeSpeedCoefficient") +
                World::SafeGetWeatherProperty(g_emMapProperty::BasepracticeSpeedCoefficient);
  TerrainDef* ground = npc->get_map()->Terrain->GetTerrain(npc->Key);
  float place = npc->InBuilding ? npc->InBuilding->def->Building->BasePracticeEffectiveness
                : ground        ? ground->BasePracticeEffectiveness
                                : 1;
  practice->AddZhuJi(0.4f * potential * potential * speed * place * dt);
  spend(unit, keeptime);
}

void ToilBasePractice::OnLeaveToil(KStateQUnit*) {
  npc->RemoveModifier("SysDoBasePractice");
  if (wujian) hold(false);
}
Str ToilBasePractice::GetDesc() { return TFMgr::Get("练功"); }

}  // namespace Tolvaran

#include "work/toils/practice_toils.inc"
