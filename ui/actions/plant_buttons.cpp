// Buttons of plants and rocks.
#include "defs/enums/harvest_tag.h"
#include "defs/enums/plant_kind.h"
#include "defs/plant_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "things/enums/plant_state.h"
#include "things/plants/plant_thing.h"
#include "ui/actions/button_list.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran::Actions {

namespace {

using P = PlantThing;

// Takes a plant it doesn't look at, so that it can be passed to when like the other tests.
bool atHome(P&) { return outsideFights(); }
// A def without plant data counts as None, and grows then says yes, since it only rules out Mine
// and Object.
g_emPlantKind kindOf(P& plant) { return plant.def->Plant ? plant.def->Plant->Kind : g_emPlantKind::None; }
bool grows(P& plant) { return kindOf(plant) != g_emPlantKind::Mine && kindOf(plant) != g_emPlantKind::Object; }
bool spent(P& plant) { return plant.get_PlantState() == g_emPlantState::HarvestedDie; }
// False for a plant whose def has no harvest data.
bool gives(P& plant, g_emHarvestTag tag) { return plant.def->Harvest && plant.def->Harvest->CheckHarvestTag(tag); }

}  // namespace

Buttons plantButtons() {
  using enum g_emHarvestTag;
  ButtonList<P> list(12);
  addSpiritButtons(list, AllOrders);
  list.addCommand(4, "Mine", {}, "开采", "开采这个矿石", "kaicai02")
      .forHero()
      .several(All)
      .work(Work::Mine)
      .when(atHome)
      .when([](P& p) { return kindOf(p) == g_emPlantKind::Mine && p.GrowProgress > 0 && gives(p, Dig); });
  list.addCommand(5, "Harvest", {"Cutoff"}, "收获", "收获这个植物", "shouhuo02")
      .forHero()
      .several(All)
      .work(Work::Plant)
      .when(atHome)
      .when([](P& p) {
        // Progress has to be above 50: at exactly 50 there is no button yet. One of the three tags
        // is enough.
        return p.get_IsAlive() && p.HarvestProgress > 50 &&
               (gives(p, Harvest) || gives(p, SquatCollection) || gives(p, StandCollection));
      });
  list.addCommand(6, "Log", {"Harvest"}, "砍伐", "砍伐这棵树木", "kanfa02")
      .forHero()
      .several(All)
      .work(Work::Cutoff)
      .when(atHome)
      .when([](P& p) { return !spent(p) && p.GrowProgress > 0 && gives(p, Cut); });
  // Takes what Log doesn't: a growing plant without the Cut tag, or one that is spent. A tree with
  // Cut and GrowProgress 30 gets Log; once it is HarvestedDie, Log goes and this one comes. At 0
  // and not spent, it gets neither.
  list.addCommand(7, "Cutoff", {"Harvest"}, "移除", "移除这个植物", "gechu02")
      .forHero()
      .several(All)
      .work(Work::Cutoff)
      .when(atHome)
      .when([](P& p) { return grows(p) && (spent(p) || (p.GrowProgress > 0 && !gives(p, Cut))); });
  list.add(8, "蕴养", "蕴养这株灵植，调整灵植的养成趋势，并借此收获一些珍稀材料。", "shiyong01")
      .when(atHome)
      .when([](P& p) { return grows(p) && p.bLingPlant && p.CanYunYang(); })
      .toggles("YunYang", [](P& p) { pickCellByScript("YunYang", &p, false); })
      .pointsAt([](P& p) {
        // Without a YunYang command of this type the cast gives null, and there is nothing to
        // point at.
        auto order = as<CommandMoveThingTo>(p.CheckCommandSingle("YunYang"));
        return order ? order->get_moveItem() : nullptr;
      });
  addEditorButtons(list);
  return list;
}

}  // namespace Tolvaran::Actions
