// A fighter's treasures, and what happens when it is struck.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/item_data.h"
#include "defs/physical_lable_def.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/kinds_of_game.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using Mode = g_emFaBaoMode;

// Sends out and calls back a fighter's treasures, then handles the blows that treasures and others
// deal to it. FabaoIDs holds the ids of treasures that are out: CastFaboFromBag adds them and
// RemoveFabaoID takes them off, while the treasures themselves are looked up in FabaoMgr.
// JointFabaoLing belongs to a joint cast and returns to 0 when that ends. On a hit, FB_BeHit takes
// the damage to BindThing, and woundByTreasure adds wounds if it lands on an Npc. OnBeReduceDamage
// counts blows and lets the victim fight back or run.
static FabaoBase* treasure(int id) { return FightMgr::Instance->FabaoMgr->GetFaBao(id); }

ItemThing* FightBody::GetWeapon() const {
  if (!Npc) return nullptr;
  // An attack treasure goes before the item in the weapon slot.
  ItemThing* first = Npc->GetFirstAtkFabao();
  return first ? first : Npc->GetEquip(g_emEquipType::Weapon);
}

void FightBody::Step_CastFabao() {
  if (Npc->IsForbidFabao()) return;
  int out = FabaoIDs.Count();
  if (Npc->get_IsEliteEnemy()) {
    if (out < Npc->get_EliteEnemyFabaoCount()) CastFaboFromBagAll({});
  } else if (Npc->LsInfo) {
    if (out < Npc->Bag->AllLingShouFabaoItem().Count()) CastFaboFromBagAll({});
  } else if (Npc->HasSpecialFlag(Flag::RunningAreaId)) {
    if (out == 0) return;
    // Each recall handles one mode, so two calls are needed to bring in ordinary and joint
    // treasures.
    RecallFaBao(true);
    RecallFaBao(true, Mode::JointFabao);
  } else if (out != Npc->Equip->AtkFabaoCount) {
    FabaoBase* first = treasure(get_FabaoID());
    // A joint cast has many copies out, so the count differs from the equipment on purpose;
    // casting again would disturb it.
    if (!first || first->Mode != Mode::JointFabao) CastFabao();
  }
}

void FightBody::CastUnexistFabao(Vec3 beginpos, Mode fabaoMode) {
  if (!Npc || !Npc->get_CanDoMagic()) return;
  auto waiting = Dict<int, Ref<ItemThing>>::make();
  for (auto slot : GameDefine::get_AtkFabaoEquipTypes())
    if (ItemThing* item = Npc->GetEquip(slot); item && item->Fabao && item->get_LingV() != 0) waiting[item->ID] = item;
  // Strikes off the equipped treasures that are already out and drops ids that lead to no treasure
  // or to one without an item. The copy is needed because Remove changes the list during the loop.
  for (int id : FabaoIDs.copy()) {
    FabaoBase* out = treasure(id);
    if (out && out->FromItem)
      waiting.Remove(out->FromItem->ID);
    else
      FabaoIDs.Remove(id);
  }
  GongDef* gong = Npc->get_Practice()->get_Gong();
  // The flag sends each treasure out a second time as yin, unless the practised gong has YinYang
  // 0. Without a gong the flag is enough.
  bool twice = !(gong && gong->YinYang == 0) && Npc->HasSpecialFlag(Flag::FLAG_YINYANGSPILT);
  for (auto& [id, item] : waiting) {
    _CastFabao(item, fabaoMode, beginpos);
    if (twice) _CastFabao(item, fabaoMode, beginpos, false, /*isyin=*/true);
  }
}

FabaoBase* FightBody::_CastFabao(ItemThing* fabao, Mode mode, Vec3 beginpos, bool isMirror, bool isyin) {
  FabaoBase* fb = CastFaboFromBag(fabao, mode, beginpos);
  // Joined with or, so a mark already set when the treasure was created is not cleared by a false
  // argument.
  fb->IsMirror |= isMirror;
  fb->IsYin |= isyin;
  if (Thing* t = get_Target(); t && t->FightBody) fb->SetTarget(t->FightBody);
  return fb;
}
FabaoBase* FightBody::CastFaboFromBag(ItemThing* item, Mode mode, Vec3 beginpos) {
  FabaoBase* fb = FightMgr::Instance->FabaoMgr->CreateFaBao(item, BindThing, 0, mode, beginpos);
  FabaoIDs.Add(fb->ID);
  return fb;
}
List<Ref<FabaoBase>> FightBody::CastFaboFromBagAll(Mode mode, Vec3 beginpos, Vec3 offset) {
  auto sent = List<Ref<FabaoBase>>::make();
  for (auto& item : Npc->Bag->m_lisItems.copy()) {
    // Treasures that are already fighting stay out of this round.
    if (!item->Fabao || item->Fabao->get_IsFighting()) continue;
    if (beginpos != Vec3{} && offset != Vec3{})
      for (auto [place, spread] : {std::pair{&beginpos.x, offset.x}, {&beginpos.y, offset.y}, {&beginpos.z, offset.z}})
        *place += World::RandomRange(-spread, spread);
    sent.Add(CastFaboFromBag(item, mode, beginpos));
  }
  return sent;
}

List<Ref<FabaoBase>> FightBody::RecallFaBao(bool kill, Mode mode) {
  auto recalled = List<Ref<FabaoBase>>::make();
  for (int id : FabaoIDs.copy()) {
    // The Ref keeps the treasure alive for the returned list, even if the recall removes it from
    // the manager.
    Ref<FabaoBase> fb = treasure(id);
    if (!fb || fb->Mode != mode) continue;
    recalled.Add(fb);
    fb->Recall(kill);
  }
  return recalled;
}

void FightBody::RemoveFabaoID(int id, FabaoBase* fabao) {
  FabaoIDs.Remove(id);
  // Goes on only when the last id has left the list and it was a joint treasure; then the extra
  // ling ends and the formation is told.
  if (!fabao || fabao->Mode != Mode::JointFabao || !FabaoIDs.empty()) return;
  JointFabaoLing = 0;
  if (Npc && Npc->get_InZhen())
    ZhenMgr::Instance->BoardcastToZhenNode(ZhenMgr::Instance->GetZhen(Npc), "leavejointjian", {});
}

// A formation puts its strength into one treasure, which then has many copies.
void FightBody::CastJointFabao(float powerupk, float addling) {
  // Clears the field before JointFabaoLing is set. Recalling the last joint treasure can reach
  // RemoveFabaoID, which would put the new value back to 0.
  RecallFaBao(true);
  RecallFaBao(true, Mode::JointFabao);
  Ref<ItemThing> item = Npc->GetFirstAtkFabao();
  if (!item) return;
  FabaoBase* main = _CastFabao(item, Mode::JointFabao);
  JointFabaoLing = addling;
  // The factor becomes an added share: 1.5 is stored as 0.5.
  main->FabaoPowerupAddp = powerupk - 1;
  main->AddLing(item->get_MaxLing());
  // The number of copies is twice the power, held between 3 and 12 and rounded up: power 1 gives
  // 3, 2.2 gives 5, and 10 gives 12.
  for (int n = int(std::ceil(std::clamp(2 * powerupk, 3.f, 12.f))); n > 0; --n) {
    FabaoBase* copy = _CastFabao(item, Mode::JointFabao, {}, true);
    // Copies on the enemy side carry the added power too; for other owners only the main treasure
    // does.
    if (BindThing->get_IsEnemyThing()) copy->FabaoPowerupAddp = powerupk - 1;
  }
}
void FightBody::DeleteJointFabao() {
  RecallFaBao(true, Mode::JointFabao);
  JointFabaoLing = 0;
}
float FightBody::GetFirstFabaoRawMaxLing() const {
  ItemThing* item = Npc->GetFirstAtkFabao();
  // JointFabaoLing is taken off the item's maximum; after a joint cast has ended it is 0 and
  // changes nothing.
  return item ? item->get_MaxLing() - JointFabaoLing : 0;
}

// --- Struck ---

bool FightBody::get_RandomizeTargetPos() { return Npc && Npc->get_InZhen() && Npc->HasSpecialFlag(Flag::Is_ZhenCore); }
int FightBody::get_FB_Key() { return BindThing ? BindThing->Key : 0; }
Vec3 FightBody::get_FB_TargetPos() { return BindThing ? BindThing->get_ViewHitPos() : Vec3{}; }
int FightBody::get_FB_ID() { return BindThing ? BindThing->ID : 0; }
void FightBody::AddFB_Lock(int id) {
  if (!FBLockList) FBLockList = List<int>::make();
  if (!FBLockList.Contains(id)) FBLockList.Add(id);
}

bool FightBody::FB_BeHit(FabaoBase* fabao) {
  AttackWait = 0;
  if (!Npc) Stage::Get().ShowEffect(EffectId::Sparks, BindThing->get_ViewPos(), 2);
  // Any health state besides Demon means the blow kills outright. The mask removes the Demon bit
  // first, so a fighter with that state alone takes ordinary damage below. This path skips the
  // striker's hooks and the event.
  if (Npc && !Npc->get_IsDeath() && (int(Npc->HealthState) & ~int(g_emNpcHealthState::Demon))) {
    SetLastHit(fabao->OwnerNpc);
    Npc->get_BodyData()->Kill();
    return true;
  }
  // Holds the treasure until the end, since the hooks and the damage may cause it to be removed.
  Ref<FabaoBase> striker = fabao;
  // Runs before the power is read, so what the hook changes can still count for this hit.
  striker->OnBeforeHitFightBody(this);
  float damage = striker->GetAtkPower(1, Npc);
  if (Npc) {
    auto shield = [&](const char* kind, int id) {
      // Only notes which shield was met, with a random strength from 0.1 to 1; the damage is not
      // lowered here.
      striker->SetHitInfo(kind, std::to_string(id), World::RandomRange(0.1f, 1.f));
    };
    if (Npc->get_InZhen()) shield("Zhen", Npc->CheckSpecialFlag(Flag::In_ZhenId));
    if (AreaBase* area = AreaMgr::Instance->CheckArea(Npc->Key, "Sheild")) shield("Area", area->ID);
  }
  ItemThing* item = striker->FromItem;
  Str desc = formatText(TFMgr::Get("{0}的{1}"), striker->Owner ? striker->Owner->GetName() : Str(), item->GetName());
  // ReduceDamage runs first, so a body without an Npc is damaged too, but the hit is reported as
  // not landed and brings no wounds.
  bool landed = BindThing->ReduceDamage(damage, striker->OwnerNpc, item->get_ElementKind(),
                                        g_emDamageSource::FabaoAttack, {}, 0, desc) &&
                Npc;
  if (landed) {
    woundByTreasure(striker, desc);
    SetLastHit(striker->OwnerNpc);
  }
  striker->OnHitFightBody(this, damage);
  striker->OnAfterHitFightBody(this);
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::FabaoHitThing, BindThing, {striker, landed});
  return landed;
}

void FightBody::woundByTreasure(FabaoBase* fabao, const Str& desc) {
  ItemThing* item = fabao->FromItem;
  g_emElementKind element = item->get_ElementKind();
  Ref<DamageInfo> info = new DamageInfo(fabao->OwnerNpc, element, g_emDamageSource::FabaoAttack);
  auto wound = [&](const List<Ref<NpcDamagePackUnit>>& pack, DamageInfo* from) {
    GameDefine::RandomDamage(Npc, pack, 1, desc, true, 1, from);
  };
  // Disciples get one round of wounds and others five, the same numbers that FightBody::apply uses
  // as its rounds.
  for (int n = Npc->get_IsDisciple() ? 1 : 5; n > 0; --n) wound(FightMgr::Instance->GetFightDamages_Fabao(), info);
  wound(FightMgr::Instance->GetFightDamages_Element(element), info);

  ThingDef* origin = item->Fabao ? item->Fabao->get_OitemDef() : nullptr;
  if (!origin || !origin->Item) return;
  std::vector<PhysicalLableDef*> harmful;
  for (auto& name : origin->Item->PhysicalLables)
    if (PhysicalLableDef* label = ThingMgr::Instance->GetPhysicalLable(name); label && !label->Damages.empty())
      harmful.push_back(label);
  if (harmful.empty()) return;
  // A separate info without the item's element, because these wounds come from the material of the
  // thing and not from its element.
  Ref<DamageInfo> blunt = new DamageInfo(fabao->OwnerNpc, {}, g_emDamageSource::FabaoAttack);
  // One label is drawn from those that have damages, so an item with several harmful labels still
  // wounds by one at a time.
  wound(harmful[World::RandomRange(0, int(harmful.size()))]->Damages, blunt);
}

void FightBody::SetLastHit(Thing* from) {
  // Sources that are not an Npc leave the earlier LastHit in place.
  if (as<Tolvaran::Npc>(from)) LastHit = from->ID;
}

void FightBody::OnBeReduceDamage(Tolvaran::Npc* from) {
  // Blows are counted before the type is tested, so buildings count theirs as well.
  ++blows;
  if (BodyType != g_emFightBodyType::Npc) return;
  if (Npc->get_IsRPGObject() && RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("BeenAttack", Npc.get(), {}, from);
  // The Ref keeps the job alive while it reacts, as BeenHit may end it.
  if (Ref<JobBase> job = Npc->JobEngine ? Npc->JobEngine->get_CurJob() : nullptr) job->BeenHit(from);
  if (!Npc->get_IsPart() && !(Npc->get_IsRPGObject() && Npc->RPGNoFightBack > 0) && !Npc->get_IsPuppet() &&
      !Npc->HasSpecialFlag(Flag::RunningAreaId))
    fleeOrStrikeBack(from);
  SetLastHit(from);
}

void FightBody::fleeOrStrikeBack(Tolvaran::Npc* from) {
  bool steadfast = Npc->HasSpecialFlag(Flag::FLAG_NOTRUNAWAY), coward = Npc->HasSpecialFlag(Flag::FLAG_RUNAWAY);
  if (!Npc->get_IsPlayerThing() && RunAway <= 0) {
    // An attacker that is struck stays for at least 30 more; a longer AttackTime is kept.
    if (IsAttacker) AttackTime = std::max(AttackTime, 30.f);
    auto opponent = as<Tolvaran::Npc>(get_Target());
    bool engaged = opponent && opponent->FightBody && opponent->FightBody->RunAway <= 0 &&
                   !opponent->HasSpecialFlag(Flag::FLAG_RUNAWAY);
    // A fighter busy with an opponent that is not running away does not turn to a new attacker.
    if (!from || (engaged && IsFighting)) return;
    // A flying attacker can only be answered by one who flies or can fly. After that the race's
    // StrikeBack chance decides.
    if ((!from->IsFlying || Npc->IsFlying || Npc->get_CanFly()) && World::RandomRate(Npc->get_Race()->StrikeBack))
      return Npc->FightWith(from);
    if (!get_Target() && !steadfast) runAway();
    return;
  }
  // Once flight has begun it goes on, unless the flag against running holds the Npc.
  if (RunAway > 0 && !steadfast) return runAway();
  if (!from) return;
  // In an adventure the fighter counts as armed, whatever it wears.
  bool armed = inAdventure() || !Npc->Equip->NoWeapon();
  // Cowards do not fight back, except for an idle disciple able to do magic; that rule also lets
  // an unarmed disciple answer.
  if ((!coward && armed) || (Npc->get_IsDisciple() && !IsFighting && Npc->get_CanDoMagic()))
    return Npc->FightWith(from, false, /*checkold=*/true);
  if (Npc->HealthState == g_emNpcHealthState::Normal && !IsFighting && !steadfast) runAway();
}

void FightBody::runAway() {
  // A run already under way is left alone, so repeated blows do not start it afresh.
  if (!Npc->JobEngine->IsInJob("JobRunAway"))
    Npc->JobEngine->BeginJobImmediately(newJobAs<JobFree>("JobRunAway", nullptr, true));
}

}  // namespace Tolvaran
