/*
 * Builds the tree of test commands, shows it as a window or a popup, fills test maps and drives
 * the overlay. Init makes the roots that both views read, OnBeginRun may fill the map, Render
 * updates the overlay and Destroy takes it off the screen.
 */
#include "debug/test_manager.h"

#include "debug/commands/command_menu.h"
#include "debug/test_overlay.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/g_env.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/tools/menu_entries.h"
#include "ui/windows/tools/wnd_gm.h"

namespace Tolvaran {

TestManager* TestManager::get_Instance() { return MainManager::GetManager<TestManager>(); }

void TestManager::Init() { InitMenu(); }

void TestManager::InitMenu() {
  // A new list, so that a second call doesn't double the branches. It stays empty while tests are
  // off.
  Roots = List<Ref<GM_MenuData>>::make();
  if (!GEnv::get_EnableTest()) return;
  for (auto branch : {mapEditingCommands, systemCommands, schoolCommands, testCommands, giantBeastCommands,
                      battlefieldCommands, debugCommands, targetCommands, itemCommands, itemLabelCommands})
    Roots.Add(branch().node());
}

void TestManager::ShowTools() {
  if (auto tests = get_Instance()) Wnd_GM::ShowGM(tests->Roots);
}

void TestManager::ShowMenu() { showMenu(Roots); }

void TestManager::showMenu(const List<Ref<GM_MenuData>>& entries) {
  // One popup serves every level: choosing a branch replaces its items and shows it again.
  if (!menu_) menu_ = make<UI::PopupMenu>();
  menu_->clearItems();
  for (auto& entry : entries)
    menu_->addItem(entry->name, [this, entry] {
      // An action wins over children; an entry with neither does nothing. The captured Ref keeps
      // the entry alive while the item exists.
      if (entry->Action_)
        entry->Action_(entry);
      else if (entry->Childs)
        showMenu(entry->Childs);
    });
  menu_->show();
}

Thing* TestManager::GetSelectThing() {
  IBasicMode* selection = UILogicMgr::Instance ? UILogicMgr::Instance->GetViewAndTestMode() : nullptr;
  return selection ? selection->get_CurSelectThing() : nullptr;
}

// A game that was not begun from the menu is a developer's.
void TestManager::OnBeginRun() {
  if (!GameWatch::Instance()->NormalBegin) GameStart();
}

void TestManager::GameStart() {
  auto& game = *GameMain::Instance;
  // Loaded games keep their map as it was saved.
  if (game.LoadGame || !game.TestMap) return;
  auto& things = *ThingMgr::Instance;
  auto& map = *World::Instance->map;
  for (auto& name : TestBuilding)
    things.AddBuildingThing(map.RandomBronGrid(), name, &map, {}, g_emThingDir::Down, g_emFightCamp::None)
        ->BuildFinish();
  for (auto& name : TestPlant) {
    PlantThing* plant = things.AddPlantThing(map.RandomBronGrid(), name, &map);
    // Progress is set before Draw, so that the drawing can follow it.
    plant->HarvestProgress = 99;
    plant->GrowProgress = 100;
    plant->Draw();
  }
  // With TestItem on, one drop for each item definition, of MaxStack pieces, lands on a random
  // cell.
  if (!game.TestItem) return;
  for (auto& def : MenuEntries::definitions(g_emThingType::Item))
    map.DropItems(def->Name, {}, def->MaxStack, map.RandomBronGrid());
}

void TestManager::Render(float) {
  // The overlay is made when ShowDebug is first seen on. From then on it is updated even with the
  // switch off, because update is what takes the text away again.
  if (!overlay_ && GameMain::Instance && GameMain::Instance->ShowDebug) overlay_ = new TestOverlay;
  if (overlay_) overlay_->update();
}

void TestManager::Destroy() {
  // Closed before the Ref is dropped, since the field is also attached to the UI root.
  if (overlay_) overlay_->close();
  overlay_ = nullptr;
  if (menu_) menu_->hide();
}

}  // namespace Tolvaran

#include "debug/test_manager.inc"
