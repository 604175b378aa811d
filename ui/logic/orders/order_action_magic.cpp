/*
 * Gives the orders for magic aimed at a target and carries out the favours of an ancestor's
 * shrine. The type of the action picks the path: tempering is tried first, then the magic with
 * rules of its own, and a range of remaining types goes straight to a plain order. Dangerous magic
 * asks first and looks at the caster again once the player agrees. Most orders pass through
 * cast(), which records them and attaches the magic's name, whereas the shrine's favours take
 * effect at once and are paid from its incense.
 */
#include "assets/tf_mgr.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/gods/bestow_guardian.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/orders/ancestor.h"
#include "ui/logic/orders/order_action.h"
#include "ui/windows/school/end_of_sect.h"
#include "work/job_npc_engine.h"
#include "work/jobs/body_arts_jobs.h"
#include "work/jobs/lecture_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/magic_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Orders {

using namespace Ancestor;

// Works by the order's name, unlike order(), which takes a type. The result is null if no order
// was added, so a caller that sets more on it must test it first.
Command* OrderAction::cast(const Str& order, const List<Value>& values) const {
  auto command = actor->AddCommand(order, values);
  if (!command) return nullptr;
  made.Add(command);
  command->set(Param::Magic, magicname);
  return command;
}

void OrderAction::magic() const {
  if (auto tempering = temperingOf(type)) return temper(*tempering);
  switch (type) {
    case Type::RobBodyLow:
    case Type::RobBodyHigh: return robBody();
    case Type::CloseDoor: return CloseDoor();
    case Type::BuildPuppet:
    case Type::MakePuppet: return makePuppet();
    case Type::MakeSoulCrystal: return takeSoulCrystal();
    case Type::AbsorbLing: cast("AbsorbLing", {key, buildingAt(key)}); return;
    case Type::AbsorbLing_Live:
    case Type::AbsorbLing_Body:
    case Type::AbsorbLing_Thing:
    case Type::AbsorbLing_Item:
    // The enum value's own name serves as the order's name here, so renaming one of these values
    // changes which order is given.
    case Type::RebornSelf: cast(enumOf<Type>()->nameOf(int(type)), {t}); return;
    default:
      // This relies on the order of the enum: a value placed between these two is cast by szParam,
      // and one outside them does nothing.
      if (type >= Type::NpcWithSelf && type <= Type::DieStay) cast(szParam, {t});
  }
}

void OrderAction::robBody() const {
  Str question = TFMgr::Get("确定要夺舍{0}吗？", {t->GetName()});
  if (!as<Npc>(t)->get_IsSmartRace()) question = withEndOfSect(question, {actor->ID});  // no animal is a member
  ask(question, "夺舍", [](const OrderAction& a) {
    bool high = a.type == Type::RobBodyHigh;
    // Death is checked after the answer. A living caster gets an order, while a dead one takes the
    // body at once, without any order.
    if (!a.actor->get_IsDeath()) return void(a.cast(high ? "RobBodyHigh" : "RobBodyLow", {a.t->ID}));
    sendPower(a.actor, a.t);  // a soul needn't walk there
    JobRobBody::RobBody(a.me(), as<Npc>(a.t), high);
  });
}

void OrderAction::makePuppet() const {
  auto begin = [](const OrderAction& a) { a.cast(a.szParam, {a.t}); };
  // The flag holds the ID of the puppet bound so far. If that puppet is dead or gone, nothing is
  // lost and no question is asked.
  auto old = Npc::byId(actor->CheckSpecialFlag(g_emNpcSpecailFlag::NpcBindPuppet));
  old && !old->get_IsDeath() ? ask(TFMgr::Get("旧的傀儡将会被替换掉，确定要继续吗？"), nullptr, begin) : begin(*this);
}

void OrderAction::takeSoulCrystal() const {
  bool person = as<Npc>(t);
  ask(TFMgr::Get(person ? "确定要对{0}施展吗？这将会导致死亡。" : "确定要对{0}施展吗？这将会导致它永远失去灵性。",
                 {t->GetName()}),
      "凝珀之术", [person](const OrderAction& a) {
        // The order expects a person as its first value and any other target as its third, so the
        // first two are filled with empty values.
        if (!a.actor->get_IsDeath()) a.cast(a.szParam, person ? List<Value>{a.t} : List<Value>{Value(), Value(), a.t});
      });
}

void OrderAction::temper(const Tempering& tempering) const {
  // The material is looked up before the order is given, so that without any no order is left
  // waiting with nothing to use.
  auto cost = findCost(tempering);
  auto command = cost.empty() ? nullptr : as<CommandAbsorbLing>(cast(szParam, {t}));
  if (!command) return;
  command->youtomax = type == Type::DaoCuiPowerUp && t->get_Rate() > 11;
  command->AddCostItem(cost, CommandAbsorbLing::get_cuiCostCount());
  // The repeats are a count within one order, not several orders.
  command->count = repeats;
}

// --- What an ancestor's shrine gives for its incense ---

void OrderAction::bless() const {
  // A reference, so that the subtractions below change the shrine's own store.
  auto& incense = as<BuildingThing>(actor)->Incense;
  switch (type) {
    case Type::JiangDao: return descend(*as<BuildingThing>(actor), key, "Sys_Jianglingjiangdao", newJob<JobJiangdao>());
    case Type::Guanding:
      incense -= SmallFavour;
      as<Npc>(t)->get_Practice()->AddTreeExp(50000);
      return sendPower(actor, t, Insight);
    case Type::KaiGuang:
      incense -= GreatFavour;
      as<ItemThing>(t)->SoulCrystalYouPowerUp(0, 1, World::RandomRange(1, 5), 1);
      return;
    case Type::CuiTi:
      incense -= GreatFavour;
      hardenBody();
      return sendPower(actor, t, Radiance);
    default:
      incense -= GreatFavour;
      bestowGuardian(*as<Npc>(t));
      return sendPower(actor, t, Radiance);
  }
}

void OrderAction::hardenBody() const {
  using enum g_emNpcBasePropertyType;
  auto npc = as<Npc>(t);
  npc->PropertyMgr->BodyData->BuildBody();
  Ref<ItemThing> pill = ThingMgr::Instance->AddItemThing(0, "Item_Dan_ExtremeLofty", npc->get_map());
  npc->EatItem(pill);
  ThingMgr::Instance->RemoveThing(pill);
  auto& base = *npc->PropertyMgr->BaseData;
  for (auto kind : {Perception, Physique, Charisma, Intelligence, Luck}) {
    // Raises a value part of the way to a random goal. A value of 3 with a goal of 8 lacks 5, and
    // 70% of that rounded down adds 3. A value of 0 with a goal of 9 would get 6 but is held to 4,
    // and a value above its goal gets nothing.
    float lacking = std::max(float(World::RandomRange(6, 10)) - base.GetValue(kind), 0.f);
    base.AddAddion(kind, std::min(std::floor(lacking * 0.7f), 4.f));
  }
  npc->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_ZHUSHI_CUITI);
}

}  // namespace Tolvaran::Orders
