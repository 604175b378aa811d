/*
 * Creates items whose kind, material and quality are drawn at random where the caller leaves them
 * open. A request by label first picks a definition name, one by name goes straight to it, and
 * both finish the item inside guarded, which takes it away again if a step throws. Treasures are
 * built from a second item that serves as their origin and is removed afterwards. Several of these
 * methods can return null, so their results need a check.
 */
#include "things/item_random_machine.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "practice/practice_mgr.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Lable = g_emItemLable;

namespace {
ThingMgr& things() { return *ThingMgr::Instance; }

// Must hold before giveMaterial is called, which reads BeMade and draws from its categories
// without a check.
bool hasMaterial(ItemThing* item) {
  auto& made = item->def->Item->BeMade;
  return made && !made->StuffCategories.empty();
}

float anyQuality(GMathUtl::RandomType rt = {}) { return World::RandomRange(0.1f, 0.5f, rt); }

// Runs a step of making an item; if it fails, there is no item.
template <class F>
ItemThing* guarded(ItemThing* item, const Str& what, F make) {
  try {
    make();
    return item;
  } catch (const std::exception& e) {
    KLog::Err("{0}\nItemName:{1} {2}", e.what(), item->def->Name, what);
    // The item is already registered with ThingMgr, so a half-made one has to be taken out there.
    // Its name is logged before that.
    things().RemoveThing(item);
    return nullptr;
  }
}
}  // namespace

// Throws if the name is no material, so both callers run it inside guarded. An empty stuff has one
// drawn, and a missing quality becomes one between 0.1 and 0.5.
void ItemRandomMachine::giveMaterial(ItemThing* item, Str stuff, int minrate, int maxrate, std::optional<float> quality,
                                     RandomType rt) {
  if (stuff.empty()) {
    // A category is drawn first and then a material within it, limited by the two rates.
    auto kinds = item->def->Item->BeMade->StuffCategories;
    stuff =
        things().RandomStuffItemDefname(kinds[World::RandomRange(0, kinds.Count(), rt)]->name, minrate, maxrate, rt);
  }
  ThingDef* material = things().GetDef(g_emThingType::Item, stuff);
  if (!materialOf(material)) throw std::invalid_argument("not a material: " + stuff.str());
  int count = piecesOf(material, item->def->Item->BeMade->get_RealCostStuffCount());
  item->InheritDataFromMade(material, count, 0, {}, quality ? *quality : anyQuality(rt));
}

// A Q of 0 asks for a random quality. The result is null if no name fits or the material step
// fails.
ItemThing* ItemRandomMachine::RandomItem(Lable lable, int minrate, int maxrate, float Q, g_emSeason season,
                                         const Str& stuff) {
  // The labels handled here have makers of their own, which take neither season nor stuff.
  switch (lable) {
    case Lable::FightFabao:
    case Lable::TreasureFabao: return RandomFabao(lable, minrate, maxrate, Q);
    case Lable::Spell:
      return PracticeMgr::Instance->RandomSpellItem({}, {}, float(World::RandomRange(0, 99999)), -1, -1, false, 0);
    case Lable::Esoterica: return things().AddEsotericaItem(0, World::RandomRange(minrate, maxrate));
    default: break;
  }
  // With a season, clothes are chosen by that alone, and the rates then limit only the material.
  bool forSeason = (lable == Lable::Clothes || lable == Lable::Trousers) && season != g_emSeason::None;
  Str name = forSeason ? things().RandomClothDefname(lable, season)
                       : things().RandomItemDefname(lable, minrate, maxrate, RandomType::emNone);
  if (name.empty()) return nullptr;
  ItemThing* item = things().AddItemThing(0, name);
  if (!hasMaterial(item)) return item;
  return guarded(item, formatText("Lable:{0}", lable),
                 [&] { giveMaterial(item, stuff, minrate, maxrate, Q == 0 ? std::nullopt : std::optional(Q), {}); });
}

// Here a negative qadd asks for a random quality, unlike the Q of the overload above, so 0 is a
// real quality.
ItemThing* ItemRandomMachine::RandomItem(const Str& itemname, const Str& stuff, int minrate, int maxrate, float qadd,
                                         int count, RandomType rt) {
  if (itemname.empty()) return nullptr;
  ThingDef* def = things().GetDef(g_emThingType::Item, itemname);
  // One call makes at most one stack: a count of 500 with a MaxStack of 99 gives 99.
  ItemThing* item = things().AddItemThing(0, itemname, nullptr, std::min(count, def->MaxStack));
  return guarded(item, formatText("stuff:{0}", stuff), [&] {
    if (hasMaterial(item))
      giveMaterial(item, stuff, minrate, maxrate, qadd < 0 ? std::nullopt : std::optional(qadd), rt);
    else
      item->SetQuality(qadd < 0 ? anyQuality(rt) : qadd);
  });
}

ItemThing* ItemRandomMachine::RandomFabao(Lable lable, int minrate, int maxrate, float Q, const Str& oitemname,
                                          const Str& ostuff, int rate, bool keeprate, bool fabaoEmbryo) {
  // A rate of 0 means none was given, and one is drawn from the two limits.
  if (rate == 0) rate = World::RandomRange(minrate, maxrate);
  ItemThing* origin = nullptr;
  if (oitemname.empty()) {
    origin = RandomItem(FabaoOitem[World::RandomRange(0, FabaoOitem.Count())], 0, rate);
    // If the drawn label yields nothing up to this rate, Other gets one try before the method
    // gives up.
    if (!origin) origin = RandomItem(Lable::Other, 0, rate);
  } else {
    origin = RandomItem(oitemname, ostuff);
  }
  if (!origin) return nullptr;
  // The origin is still read for the treasure's name after RemoveThing, so this reference has to
  // keep it alive until then.
  Ref<ItemThing> kept = origin;
  ItemThing* fabao = things().AddItemThing(0, lable == Lable::FightFabao ? "FightFaBao" : "TreasureFabao");
  // A rate of 12 stands if keeprate is set or the 0.3 draw succeeds; otherwise the clamp below
  // makes it 11.
  int highest = keeprate || World::RandomRate(0.3f) ? 12 : 11;
  if (Q == 0) Q = World::RandomRange(0.1f, 0.8f);
  fabao->InitFabao(std::clamp(rate, 0, highest), origin->def, origin->StuffDef ? origin->StuffDef->Name : Str(),
                   origin->GetName(), lable, Q, {}, origin->get_ElementKind(), {.embryo = fabaoEmbryo});
  fabao->SetMod(origin->GetModPath());
  fabao->Fabao->OName = origin->GetName();
  things().RemoveThing(origin);
  fabao->SetName(things().RandomFabaoName(origin));
  return fabao;
}

ItemThing* ItemRandomMachine::RandomFu(const Str& name, float q) {
  auto practice = PracticeMgr::Instance;
  // A q of 0 is replaced by a draw from 0.1 to 0.7, and an empty name below by a random spell.
  if (q == 0) q = World::RandomRange(0.1f, 0.7f);
  return practice->RandomSpellItem({}, name.empty() ? practice->RandomSpellName() : name, q, -1, -1, false, 0);
}

ItemThing* ItemRandomMachine::CreateJieCloud() {
  ItemThing* cloud = things().AddItemThing(0, "JieCloud");
  // The cloud serves as its own origin, so no second item is made or removed, and its values are
  // fixed instead of drawn.
  cloud->InitFabao(12, cloud->def, {}, cloud->GetName(), Lable::FightFabao, 100, {}, {}, {.scale = -1});
  cloud->Fabao->SetProperty(g_emFaBaoP::KnockBackAddition, 100);
  cloud->AddLing(100);
  return cloud;
}

ItemThing* ItemRandomMachine::GetSuperPartItem(const Str& superpartname) {
  ItemThing* item = superpartname.empty() ? nullptr : RandomItem("Item_SuperPartItem");
  if (!item) return nullptr;
  item->SuperPart = superpartname;
  // Appended to the item's existing description, which stays in front.
  item->SetDesc(item->GetDesc() + formatText(TFMgr::Get("\n里面包含了关于[{0}]的奥义"),
                                             PracticeMgr::Instance->GetSuperPartName(superpartname)));
  return item;
}

void ItemRandomMachine::DropRPGItems(const Str& itemname, int key, int count) {
  // This lookup tolerates unknown names and has to come first, because RandomItem reads MaxStack
  // from the definition without a check.
  ThingDef* def = itemDefOrNull(itemname);
  if (!def) return;
  if (count < 0) count = World::RandomRange(1, def->MaxStack);
  // A count of 0 still drops one piece, and anything above MaxStack is cut to a single stack.
  if (auto item = RandomItem(itemname, {}, 0, 12, -1, std::clamp(count, 1, def->MaxStack)))
    World::Instance->map->DropItem(item, key, {.carry = false});
}

}  // namespace Tolvaran

#include "things/item_random_machine.inc"
