// The power of a treasure, and what its strikes do to others and to itself.
#include "defs/enums/element_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/fabao_state.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/sine_vfx_mgr.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Target = g_emFaBaoTargetType;
using P = g_emFaBaoP;

namespace {

float random(float a, float b) { return World::RandomRange(a, b); }

// Gives d the length 1 and turns it, dropping z: {3, 4} by 0 degrees is {0.6, 0.8}, and {2, 0} by
// 90 is {0, 1}. A vector of almost no length gives zero, as it has no direction and would be
// divided by nearly nothing.
Vec3 turned(Vec3 d, float degrees) {
  float length = std::hypot(d.x, d.y);
  if (length < 1e-5f) return {};
  float a = degrees / 57.29578f, x = d.x / length, y = d.y / length;
  return {x * std::cos(a) - y * std::sin(a), x * std::sin(a) + y * std::cos(a), 0};
}

}  // namespace

// Special bonuses are added to each other, the other factors multiply. Specials of 0.2 and 0.3, an
// AttackPower of 100 and a FabaoPowerupAddp of 0.5 make 1.5 * 100 * 1.5 = 225 when the rest is
// neutral. The result never falls below 0.
float FabaoBase::GetPower() {
  float special = 1, formation = 1;
  for (auto& [key, v] : FabaooSpecialPowerAddp) special += v;
  if (OwnerNpc && OwnerNpc->get_InZhen())
    if (Zhen* zhen = ZhenMgr::Instance->GetZhen(OwnerNpc)) formation = zhen->get_FabaoPowerK_Normal();
  return std::max(0.f, special * formation * GetProperty(P::AttackPower) *
                           (1 + GetOwnerProperty("NpcFight_FabaoPowerAddP")) * (1 + FabaoPowerupAddp));
}

// Goes through the extra attack entries: one counts if its kind is 0 or fits, its roll succeeds
// and its element, if set, is that of the npc's gong or of the item of fb. Special 0 raises the
// share of GetPower; 1 and 2 add a part of the current or greatest Ling of npc, or else of fb.
// Power 200 with a share of 0.5, and 0.1 of a Ling of 1000, give 300 + 100 = 400.
float FabaoBase::GetAtkPower(int kind, Npc* npc, FabaoBase* fb) {
  float share = 1, more = 0;
  for (auto& e : AtkRateAddData) {
    // Without npc and fb only special 0 may pass, since the others read Ling from one of them.
    if ((e->kind != 0 && e->kind != kind) || (!npc && !fb && e->special != 0) || !World::RandomRate(e->rate)) continue;
    if (e->element != g_emElementKind::None) {
      GongDef* gong = npc && npc->get_Practice() ? npc->get_Practice()->get_Gong() : nullptr;
      if (!(gong && gong->ElementKind == e->element) && !(fb && fb->FromItem->get_ElementKind() == e->element))
        continue;
    }
    if (e->special == 0) share += e->addp;
    if (e->special == 1) more = e->addp * (npc ? npc->get_LingV() : fb->get_Ling());
    if (e->special == 2) more = e->addp * (npc ? npc->get_MaxLing() : fb->get_MaxLing());
  }
  return more + share * GetPower();
}

void FabaoBase::HitTarget() {
  // The wait is set before the practice check, so a practising treasure pauses between strikes
  // too, though it hits nothing.
  waitcd = random(0.8f, 1.2f) * GetProperty(P::AttackRate) * (1 + GetOwnerProperty("NpcFight_FabaoCoolDownAddP"));
  if (get_IsPractice()) return;
  // The strike may clear or change the target, so the object is kept alive and both pointer and
  // aim are taken beforehand.
  Ref<Object> keep = keptTarget_;
  IFaBaoTarget* target = target_;
  Vec3 aim = GetTargetPos(target);
  bool landed = target->FB_BeHit(this);
  // In a clash landed is not looked at: the target has taken its blow already, now this treasure
  // takes the answer, and FB_BeHit does the pushing for each.
  if (auto treasure = dynamic_cast<FabaoBase*>(target)) {
    Stage::Get().ShowEffect(EffectId::TreasureStrikes, Pos, 2);
    FB_BeHit(treasure);
  } else if (landed) {
    // Turning by 0 degrees only brings the direction to length 1.
    KnockBack(turned(aim - Pos, 0), 2, 0, 5);
  } else {
    KnockBack(turned(aim - Pos, random(-5, 5)), 5, 500, 7);
  }
  FristHit = false;
}

// Both sides of a clash come here: first the one that is attacked, then the attacker.
bool FabaoBase::FB_BeHit(FabaoBase* fabao) {
  MoveSpeed = 0;
  GameWatch::Instance()->PlaySound(Pos, "Sound/Fight/fabao" + std::to_string(World::RandomRange(1, 4)));
  // One, plus what the other side adds, less what this one resists: 1 + 0.5 + 0.2 - 0.4 - 0.3 = 1.
  // At 0 or below there is no push, and above 3 it counts as 3.
  float push = fabao->GetProperty(P::KnockBackAddition) + 1 +
               fabao->GetOwnerProperty("NpcFight_FabaoRepelDistanceAddV") - GetProperty(P::KnockBackResistance) -
               GetOwnerProperty("NpcFight_FabaoRepelResistanceAddV");
  Vec3 away = turned(Pos - fabao->get_FB_TargetPos(), random(-10, 10));
  if (push > 0) {
    push = std::min(push, 3.f);
    KnockBack(away, 5 * push, 2000 * push, 7 * push);
  }
  // Counts hits in a row from the same treasure; a hit from another starts again at 1.
  HitSameFbCount = fabao->ID == lastHitFb ? HitSameFbCount + 1 : 1;
  lastHitFb = fabao->ID;

  // The state of the other side picks the damage. An attacker deals its full attack power, a cloud
  // 2 percent of CloudDamage (1000 gives 20), and a treasure that only answers half its power (300
  // gives 150).
  bool attacked = fabao->get_State() == g_emFaBaoState::Atk;
  float damage = attacked                  ? fabao->GetAtkPower(2, nullptr, fabao)
                 : fabao->get_IsJieCloud() ? fabao->CloudDamage * 0.02f
                                           : fabao->GetPower() * 0.5f;
  AddLing(-damage);
  // Turns against the attacker, unless it is already after something other than a body.
  if (attacked && (!target_ || target_->get_FB_Type() == Target::FightBody)) SetTarget(fabao);
  // Sent for each side of a clash. An attacking fabao comes first in the list, otherwise this
  // treasure does.
  if (EventMgr::Instance)
    EventMgr::Instance->EventTrigger(g_emEvent::FabaoHitFabao, nullptr,
                                     attacked ? List<Value>{fabao, this} : List<Value>{this, fabao});
  onHitFabao(fabao, !attacked, damage);
  return true;
}

// Shields light up a moment later.
void FabaoBase::SetHitInfo(const Str& type, const Str& key, float lastTime) {
  Ref<HitInfo> info = new HitInfo;
  info->type = type;
  info->key = key;
  // A point in game time, not a duration, so UpdateHitInfo can compare it with the clock directly.
  info->stoptime = World::Instance->get_TolSecond() + lastTime;
  hitinfo.Add(info);
}
void FabaoBase::UpdateHitInfo() {
  if (hitinfo.empty()) return;
  float now = World::Instance->get_TolSecond();
  hitinfo.RemoveAll([&](auto& info) {
    // The entry is shown and dropped in the same visit, so each lights up once, at the place the
    // treasure has reached by then.
    if (info->stoptime >= now) return false;
    if (SineVFXMgr::Instance) SineVFXMgr::Instance->HitVFX(info->type, info->key, Pos);
    return true;
  });
}

// Low treasures may cut a tree or a rock.
void FabaoBase::HitGround(int k) {
  Map* map = Owner ? Owner->get_map() : nullptr;
  if (!map || !GridMgr::Inst->KeyVaild(k)) return;
  Ref<PlantThing> plant = as<PlantThing>(map->Things->GetThingAtGrid(get_FB_Key(), g_emThingType::Plant));
  if (!plant || plant->bLingPlant || !plant->def || !plant->def->Plant) return;
  bool tree = plant->def->Plant->Kind == g_emPlantKind::HighPlant;
  // Of all plants only HighPlant and Mine can be cut; others, and those with bLingPlant, are left
  // alone.
  if (!tree && plant->def->Plant->Kind != g_emPlantKind::Mine) return;
  Stage::Get().ShowEffect(EffectId::TreasureStrikes, Pos, 2);
  // At most 299 a blow, and at least 1 Hp is left. If taken in full, 500 Hp goes to 201 and
  // stands, and the next blow of 200 leaves 1, which is low enough to fall.
  const float blow = std::clamp(plant->Hp - 1, 0.f, 299.f);  // felled, not destroyed: it drops what it holds
  static_cast<Thing*>(plant)->ReduceDamage(blow, OwnerNpc, FromItem->get_ElementKind(), g_emDamageSource::FabaoAttack);
  if (plant->Hp > 10 || !plant->IsValid) return;
  if (tree) plant->showFall();
  // Harvest and drop come before the removal below, while the plant is still in its place.
  plant->DoHarvest(nullptr, false);  // nobody runs into a fight for it
  plant->DoDrop(nullptr, false);
  tree ? plant->CutRemove() : ThingMgr::Instance->RemoveThing(plant);
}

}  // namespace Tolvaran
