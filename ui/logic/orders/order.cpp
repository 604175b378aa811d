/*
 * Holds what orders need to know before they are given: the question and the kind of target for
 * each type, the cost of tempering, and checks on things, cells and reservations. A picker starts
 * with formOf or targetKind, finds what lies at a cell with thingAt, and can then ask canReach or
 * isFree about it. Lookups by cell go through the map of World::Instance, so they need a loaded
 * world.
 */
#include "ui/logic/orders/order.h"
#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/job_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/magic_commands.h"

namespace Tolvaran::Orders {

using Kind = g_emThingType;

// Both statics are built at the first call and stay, so the reference can be kept. Fields that an
// entry leaves out take the defaults of Form: MoveTo gives only its question and so asks for one
// pick of no special kind, without the search panel. A type that isn't in the table gets the plain
// form, never an error.
const Form& formOf(Type type) {
  static const Form plain;
  static const std::unordered_map<Type, Form> forms = {
      {Type::BrokenNeck, {"请选择一个合适的突破地点"}},
      {Type::EatItem, {"请选择要吃掉的道具", Kind::Item, Picks::Counted}},
      {Type::EquipItem, {"请选择要装备的物品", Kind::Item, Picks::Counted}},
      {Type::Attack, {"请选择攻击目标", Kind::None, Picks::One, true}},
      {Type::CastSkill, {"请选择一个释放的目标"}},
      {Type::RefiningFabao, {"请选择要炼制的道具", Kind::Item}},
      {Type::Teach, {"请选择一个要传授的对象", Kind::Npc}},
      {Type::RefiningDan, {"请选择一个空闲的丹炉", Kind::Building, Picks::One, true}},
      {Type::Bury, {"请选择一个空的墓地", Kind::Building, Picks::One, true}},
      {Type::MoveNpc, {"请选择合适的摆放地点"}},
      {Type::PaintCharm, {"请选择一张符纸", Kind::Item}},
      {Type::ItemShelf, {"请选择一个道具", Kind::Item}},
      {Type::ItemShelfFabo, {"请选择一个法宝", Kind::Item}},
      {Type::BrokenGodNeck, {"请选择一个合适的飞升地点"}},
      {Type::MulAttack, {"请选择攻击目标", Kind::None, Picks::One, true}},
      {Type::JiangDao, {"请选择一个合适的讲道地点"}},
      {Type::Guanding, {"请选择需要灌顶的内门弟子", Kind::Npc}},
      {Type::KaiGuang, {"请选择一个物品", Kind::Item}},
      {Type::CuiTi, {"请选择一个角色", Kind::Npc}},
      {Type::ShelfMove, {"请选择一个置物台", Kind::Building, Picks::One, true}},
      {Type::YunYang, {"请选择一个物品或者实体"}},
      {Type::MoveTo, {"请选择移动目的地"}},
      {Type::MulMoveTo, {"请选择移动目的地"}},
      {Type::RobItem, {"请选择要夺取的道具", Kind::None, Picks::OneByOne, true}},
      {Type::SYS_MoveItem, {"请选择合适的摆放地点"}},
      {Type::RefiningFabao2, {"请选择一个空闲的炼宝炉", Kind::Building, Picks::One, true}},
      {Type::DaoHangTianJie, {"请选择一个合适的渡劫地点"}},
      {Type::AgeTianJie, {"请选择一个合适的渡劫地点"}},
      {Type::ShelfMoveMul, {"请选择一个置物台", Kind::Building, Picks::OneByOne, true}},
      {Type::FaithTianJIe, {"请选择一个合适的渡劫地点"}},
      {Type::BoodShelf, {"请选择秘籍", Kind::Item, Picks::Counted}},
      {Type::RefiningGodFabao, {"请选择要炼制的道具", Kind::Item}},
      {Type::HuFaCiYu, {"请选择神国期及以上境界的神道修行者", Kind::Npc}},
      {Type::JGTunShi, {"请选择一个要被吞噬的物体", Kind::Item}},
      {Type::DevourItem, {"请选择要吞噬的道具", Kind::Item, Picks::Counted}},
      {Type::BodyTuna, {"请选择一个进行吐纳的地点"}},
      {Type::EatMatItem, {"请选择要吃掉的材料", Kind::Item}},
      {Type::ToHumanTianJie, {"请选择一个合适的渡劫地点"}},
      {Type::EatBlockItem, {"请选择要吃掉的建材", Kind::Item}},
      {Type::RPG_MoveNPC, {"请选择合适的摆放地点"}},
      {Type::RPG_Bury, {"请选择一个要埋葬的角色", Kind::Npc}},
      {Type::RPG_QuickAtkNpc, {"请选择攻击目标"}},
      {Type::GoFishing, {"请选择一处水域"}},
      {Type::FollowTarget, {"选择一个目标", Kind::Npc}},
      {Type::RobBodyLow, {"请选择一个无修为的角色", Kind::Npc}},
      {Type::RobBodyHigh, {"请选择一个无修为的角色", Kind::Npc}},
      {Type::NpcWithSelf, {"请选择一个角色", Kind::Npc}},
      {Type::Npc, {"请选择一个角色", Kind::Npc}},
      {Type::NormalNpc, {"请选择一个无修为的角色", Kind::Npc}},
      {Type::NormalNpcRace, {"请选择一个无修为的同种族角色", Kind::Npc}},
      {Type::NormalRaceSexNpc, {"请选择一个无修为的异性同种族角色", Kind::Npc}},
      {Type::Plant, {"请选择一株植物", Kind::Plant}},
      {Type::DieStay, {"请选择一个弥留的角色", Kind::Npc}},
      {Type::CloseDoor, {"请选择一个合适的入定地点"}},
      {Type::AbsorbLing, {"请选择一个合适的吸灵地点"}},
      {Type::AbsorbLing_Live, {"请选择一个无修为的生物", Kind::Npc}},
      {Type::AbsorbLing_Body, {"请选择一具死去的身体", Kind::Npc}},
      {Type::AbsorbLing_Thing, {"请选择一个物体(植物、矿物、建筑)"}},
      {Type::AbsorbLing_Item, {"请选择一个物品", Kind::Item}},
      {Type::BuildPuppet, {"请选择一个可以赋灵的物品", Kind::Item}},
      {Type::MakePuppet, {"请选择一具死去的身体", Kind::Npc}},
      {Type::MakeSoulCrystal, {"请选择一个无修为的角色/弥留中的角色/精怪", Kind::None, Picks::One, true}},
      {Type::SoulCrystalYouPowerUp, {"请选择一个可以幽淬的物品", Kind::Item}},
      {Type::SoulCrystalLingPowerUp, {"请选择一个可以灵淬的物品", Kind::Item}},
      {Type::RebornSelf, {"请选择一个玄牝珠", Kind::Item}},
      {Type::DaoCuiPowerUp, {"请选择一个可以道淬的物品", Kind::Item}},
  };
  auto found = forms.find(type);
  return found == forms.end() ? plain : found->second;
}

// Narrower than a form without a kind: MoveTo and GoFishing ask for a cell too, but give false
// here.
bool seeksPlace(Type type) {
  switch (type) {
    case Type::BrokenNeck:
    case Type::BrokenGodNeck:
    case Type::JiangDao:
    case Type::DaoHangTianJie:
    case Type::AgeTianJie:
    case Type::FaithTianJIe:
    case Type::ToHumanTianJie:
    case Type::BodyTuna:
    case Type::CloseDoor:
    case Type::AbsorbLing: return true;
    default: return false;
  }
}

// The table can't know what a skill is aimed at, so CastSkill goes by the skill's definition: a
// selection of type Thing asks for an Npc, while any other one, or an unknown skill, gives None.
// For other orders the skill is ignored.
Kind targetKind(Type type, const Str& skill) {
  if (type != Type::CastSkill) return formOf(type).kind;
  auto def = FightMgr::Instance->GetSkillDef(skill);
  auto selection = def ? FightDefine::selection(def) : nullptr;
  return selection && selection->Type == g_emFightSkillTargetType::Thing ? Kind::Npc : Kind::None;
}

// The three are static, so the pointer stays valid. The chanceText of You has places for {1} and
// {2} besides {0}; whoever fills it in needs three values, where the others need one.
const Tempering* temperingOf(Type type) {
  static constexpr Tempering You{"Item_SoulCrystalYou", "物品[幽珀]数量不足!", "当前品阶：{1} 幽淬成功率：{0} {2}",
                                 "多次幽淬"};
  static constexpr Tempering Ling{"Item_SoulCrystalLing", "物品[灵珀]数量不足!", "灵淬成功率：{0}", "多次灵淬"};
  static constexpr Tempering Dao{"Item_God_JieHui", "物品[劫灰]数量不足!", "道淬成功率：{0}", "多次道淬"};
  switch (type) {
    case Type::SoulCrystalYouPowerUp: return &You;
    case Type::SoulCrystalLingPowerUp: return &Ling;
    case Type::DaoCuiPowerUp: return &Dao;
    default: return nullptr;
  }
}

// The count comes from CommandAbsorbLing for all three temperings; only the item that is looked
// for differs.
List<Ref<ItemThing>> findCost(const Tempering& tempering) {
  constexpr int Anywhere = 9999;
  return World::Instance->map->Things->FindItems(nullptr, Anywhere, CommandAbsorbLing::get_cuiCostCount(),
                                                 tempering.costItem, 0, {}, 0, 9999, {}, true);
}

// True only if the building has a BeMade that asks for neither stuff nor items. Without a BeMade
// the answer is false, since nothing is known of the cost.
bool costsNothing(Thing& building) {
  auto made = building.def->Building ? building.def->Building->BeMade.get() : nullptr;
  return made && made->get_RealCostStuffCount() <= 0 && made->CostItems.empty();
}

// The hand goes before the bag, and ids of 0 or less stand for nobody: hand 7 and bag 12 look up
// thing 7, hand 0 and bag 12 look up thing 12. What isn't an item has no carrier.
Thing* carrierOf(Thing* thing) {
  auto item = as<ItemThing>(thing);
  int id = !item ? 0 : item->InWhoseHand > 0 ? item->InWhoseHand : item->InWhoseBag;
  return id > 0 ? ThingMgr::Instance->FindThingByID(id) : nullptr;
}

// For something in the remote store, the first working thing of SpaceRing stands in. That one may
// be carried too, so carrierOf is asked about the place and not about the item itself.
Thing* holderOf(Thing* thing) {
  Thing* place = thing->get_IsInRemote() ? World::Instance->map->SpaceRing->GetFirstWorkThing() : thing;
  Thing* carrier = carrierOf(place);
  return carrier ? carrier : place;
}

// The key is checked before any lookup, so a cell beyond the edge of the map gives null. Where
// several Npcs share the cell, the first in the list is taken.
Thing* thingAt(int key, Kind type) {
  auto& map = *World::Instance->map;
  if (!map.CheckKeyVaild(key)) return nullptr;
  if (type != Kind::Npc) return map.Things->GetThingAtGrid(key, type);
  auto npcs = map.Things->GetNpcByKey(key);
  return npcs.empty() ? nullptr : npcs[0].get();
}

BuildingThing* buildingAt(int key) { return as<BuildingThing>(thingAt(key, Kind::Building)); }

// The key is tested first, so CheckPath isn't asked about a cell outside the map; from its answer,
// 1 and more count as a way.
bool canReach(Thing* who, int key, bool throughFog) {
  auto& map = *World::Instance->map;
  return map.CheckKeyVaild(key) && map.CheckPath(who, key, g_emPathEndMode::OnPos, false, throughFog) >= 1;
}

// Somebody without a current job is at none.
bool isAt(Npc* npc, const char* job) {
  auto current = npc->JobEngine->get_CurJob();
  return current && current->jobdef->Name == job;
}

// No Lock at all counts as free. With one, a FreeCount above 0 is enough, so a stack that is
// reserved in part still passes.
bool isFree(Thing* t) { return !t->Lock || t->Lock->get_FreeCount() > 0; }

// Takes the orders to carry it away from its free count: 10 free with orders for 3 and 4 leave 3.
// Nothing stops the result at 0, so test it with > 0. The thing has to be an item.
int notYetOnShelves(Thing* item) {
  int left = as<ItemThing>(item)->get_FreeCount();
  for (auto& command : item->CheckCommand("PutCarry", true))
    if (auto carry = as<CommandMulCount>(command)) left -= carry->TotalCount;
  return left;
}

// An empty text means that nothing speaks against it. Null gives an empty text too, so the caller
// has to tell that case apart.
Str CheckNpcSoulCrystal(Npc* npc, Thing* caster) {
  using enum g_emNpcSpecailFlag;
  if (!npc) return {};
  // This comes first, so somebody under magic gets this reason even if one of the later ones holds
  // as well.
  if (npc->HasSpecialFlag(FLAG_MAGIC)) return TFMgr::Get("该角色正在被施展神通");
  // A disciple passes only while he is lingering; the other conditions hold for him then as for
  // everybody.
  if (npc == caster || npc->HasSpecialFlag(FLAG_CANTBEMAGIC) || !npc->IsValid || npc->IsCorpse || !isFree(npc) ||
      npc->get_IsPuppet() || npc->get_IsZombie() || (npc->get_IsDisciple() && !npc->get_IsLingering()))
    return TFMgr::Get("该角色不能作为目标");
  return npc->HasSpecialFlag(FLAG_DROPSOULCRYSTAL) ? TFMgr::Get("该角色已经失去珀了") : Str();
}

}  // namespace Tolvaran::Orders
