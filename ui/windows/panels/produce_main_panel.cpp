/*
 * Lists the workshops of the map with their queues, and lets the player jump to one or open its
 * production window. Show starts follow, a timer loop that calls UpdateList four times a second
 * while the panel is open. UpdateList collects the buildings that fit the tab, and the list then
 * calls ItemRenderer for its rows. Rows take all they show from the building at that moment, so
 * nothing about queues is stored here.
 */
#include "ui/windows/panels/produce_main_panel.h"

#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_ProduceBtn.h"
#include "ui/bindings/UI_Produce_List.h"
#include "ui/bindings/UI_ThingCMDButton.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/show_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/messages/wnd_normal_message_box.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/waiting_order.h"
#include "ui/windows/panels/wnd_building_produce.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "uikit/tweens.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using namespace UI::InGame;

// Counted from 1 like ShowState, so this is the second tab; the index in the tab control is one
// lower.
static constexpr int IdleTab = 2;

static bool works(BuildingThing* building) { return building->get_BuildingState() == g_emBuildingState::Working; }
static void select(Thing* building) { UILogicMgr::Instance->GetViewAndTestMode()->SelectThing(building); }

ProduceMainPanel::ProduceMainPanel(UI_ProduceMain* info) : UIInfo(info) {
  info->m_frame->closeButton()->onClick().add(this, &ProduceMainPanel::Hide);
  info->workshops()->itemRenderer = method(this, &ProduceMainPanel::ItemRenderer);
  // A virtual list reuses its row elements for other entries, so ItemRenderer has to write each
  // part of a row anew, empty texts included.
  info->workshops()->setVirtual();
  info->noneHint()->set_text(tr("没有空闲中的工作台"));
  info->tabs()->onClickItem().add([this] {
    ShowState = UIInfo->tabs()->get_selectedIndex() + 1;
    UpdateList();
  });
}

void ProduceMainPanel::Show() {
  isShowing = true;
  if (auto messages = Wnd_NormalMessageBox::shown()) messages->Hide();
  Wnd_GameMain::get_Instance()->SetShowProduceOrSearch(1);
  UIInfo->set_visible(true);
  UIInfo->tabs()->set_selectedIndex(ShowState - 1);
  UpdateList();
  // Keeps it to one timer loop. If the panel is hidden and shown again within a quarter of a
  // second, the waiting timer finds isShowing true and simply goes on.
  if (!std::exchange(following_, true)) follow();
}

void ProduceMainPanel::Hide() {
  // A second call does nothing, so it can't reset the mode of the main window after something else
  // has set it.
  if (!std::exchange(isShowing, false)) return;
  Wnd_GameMain::get_Instance()->SetShowProduceOrSearch(0);
  UIInfo->set_visible(false);
}

// Queues, progress and states change all the time.
void ProduceMainPanel::follow() {
  constexpr float Interval = 0.25f;
  // The Ref keeps the panel alive until the timer fires. Once the panel is hidden or the world is
  // gone, following_ turns false and the next Show starts a new loop.
  UI::Tweens::wait(UIInfo, Interval, [self = Ref(this)] {
    self->following_ = self->isShowing && World::Instance;
    if (!self->following_) return;
    self->UpdateList();
    self->follow();
  });
}

void ProduceMainPanel::UpdateList() {
  ProduceBuildingThing.Clear();
  for (auto& thing : World::Instance->map->Things->m_TypeThings.get(g_emThingType::Building)) {
    auto building = as<BuildingThing>(thing);
    auto machine = building ? building->ProduceMachine.get() : nullptr;
    // Left out are buildings that can produce nothing and those with a positive "_YITUI" tag. The
    // null test must stay in front, as the rest reads the machine.
    if (!machine || machine->m_lisProduceMenu.empty() || building->TagData->CheckTag("_YITUI") > 0) continue;
    // The idle tab takes only working buildings with an empty queue; any other tab takes all that
    // came this far.
    if (ShowState != IdleTab || (works(building) && !machine->GetTaskCount())) ProduceBuildingThing.Add(building);
  }
  UIInfo->workshops()->set_numItems(ProduceBuildingThing.Count());
  UIInfo->noneHint()->set_visible(ShowState == IdleTab && ProduceBuildingThing.empty());
}

void ProduceMainPanel::ItemRenderer(int index, Element* entry) {
  auto& row = *as<UI_ProduceBtn>(entry);
  // The handlers below capture this Ref instead of the index, which may stand for another building
  // after the next UpdateList.
  Ref building = ProduceBuildingThing[index];
  row.set_data(building);
  row.set_title(building->GetName());
  row.m_count->set_text(GameDefine::GetBuildStateStr(building->get_BuildingState()));
  row.m_Element->m_Fouls->set_selectedIndex(int(building->get_ElementKind()));
  row.picture()->set_url(formatText("thing://{0},{1},{2}", int(building->def->Type), building->def->Name,
                                    building->StuffDef ? building->StuffDef->Name : "Item_Wood"));
  // Uses set and not add: the row is rendered again several times a second, and handlers would
  // pile up.
  row.locateArea()->onClick().set([building] {
    select(building);
    showWindow<Wnd_TipPopPanel>(building);
    MapCamera::Instance->GlideTo(GridMgr::Inst->Grid2Pos(building->Key));
  });
  row.produceButton()->set_title(tr("生产"));
  row.produceButton()->set_enabled(works(building));
  row.produceButton()->set_alpha(works(building) ? 1 : 0.45f);  // on its dark ground, grey looks like any other
  row.produceButton()->set_tooltip(works(building) ? Str() : tr("建好并且能用了，才能生产。"));
  row.produceButton()->onClick().set([building] { Wnd_BuildingProduce::get_Instance()->ShowBuild(building); });

  auto& tasks = *row.queue()->tasks();
  tasks.itemRenderer = [building](int i, Element* button) {
    Panel_BuildingProduceList::RenderShowListItem(as<UI_Bnt_ProduceItem>(button), building,
                                                  building->ProduceMachine->GetTask(i), true);
  };
  tasks.set_numItems(building->ProduceMachine->GetTaskCount());
  row.m_purpose->set_text(building->ProduceMachine->GetTaskCount() ? Str() : building->def->get_Desc());
  // What the queue lacks goes first; whyWorkWaits is asked only if nothing is lacking.
  const Str lacking = whyQueueWaits(*building), why = lacking.empty() ? whyWorkWaits(*building) : lacking;
  // The row has space for the first line and the tooltip holds them all. Without a line break,
  // find returns npos and substr keeps the whole text.
  row.m_waiting->set_text(why.sv().substr(0, why.sv().find('\n')));
  row.m_waiting->set_tooltip(why);
  tasks.onClickItem().set([building] {
    select(building);
    Wnd_BuildingProduce::get_Instance()->ShowBuild(building);
  });
}

}  // namespace Tolvaran

#include "ui/windows/panels/produce_main_panel.inc"
