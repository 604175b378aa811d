#include "ui/actions/thing_ui_command_define.h"

#include "assets/tf_mgr.h"
#include "engine/input/input.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "things/thing.h"
#include "ui/actions/button_list.h"
#include "ui/logic/ui_logic_mgr.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Sort = g_emSelectThingSort;

// --- Buttons of a command ---

ThingUICommandDefine::ThingUIActionBntCMD::ThingUIActionBntCMD(const Str& command, const List<Str>& links)
    : CommandName(command), Links(links) {
  Act = [this](Thing* t, AreaBase* area) { DoAct(t, area); };
  IsActed = [this](Thing* t, AreaBase* area) { return CheckActed(t, area); };
}

void ThingUICommandDefine::ThingUIActionBntCMD::DoAct(Thing* t, AreaBase*) {
  if (t->CheckCommand(CommandName, true).Count()) return t->RemoveCommand(CommandName);
  t->AddCommand(CommandName);
  for (auto& link : Links) t->RemoveCommand(link);
}

bool ThingUICommandDefine::ThingUIActionBntCMD::CheckActed(Thing* t, AreaBase*) {
  return t->CheckCommandSingle(CommandName, true);
}

// --- The lists ---

const Dict<Sort, ThingUICommandDefine::Buttons>& ThingUICommandDefine::get_sThingUICommands() {
  static auto& all = *new Dict<Sort, Buttons>([] {
    Dict<Sort, Buttons> all;
    all[Sort::Building] = buildingButtons();
    all[Sort::Item] = itemButtons();
    all[Sort::Plant] = plantButtons();
    all[Sort::StorageSpace] = areaButtons(3, 3);
    all[Sort::PlantSpace] = areaButtons(3, 2);
    all[Sort::TangSpace] = areaButtons(2, 2);
    all[Sort::BreedingSpace] = areaButtons(2, 2);
    all[Sort::TradeSpace] = areaButtons(1, 1);
    all[Sort::MapFlagSpace] = areaButtons(1, 1);
    all[Sort::Npc] = npcButtons();
    return all;
  }());
  return all;
}

const Dict<Sort, ThingUICommandDefine::Buttons>& ThingUICommandDefine::get_sThingUIFightCommands() {
  static auto& all = *new Dict<Sort, Buttons>([] {
    Dict<Sort, Buttons> all;
    all[Sort::Npc] = fightButtons();
    return all;
  }());
  return all;
}

ThingUICommandDefine::Buttons ThingUICommandDefine::Offered(Sort sort, Thing* t, AreaBase* area, bool several) {
  Buttons offered;
  bool editor = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  auto fits = [&](g_emFightCamp camp) { return (!t || t->Camp == camp) && (!area || area->Camp == camp); };
  auto belongs = [&](g_emFightCamp camp) { return (t && t->Camp == camp) || (area && area->Camp == camp); };
  for (auto& button : get_sThingUICommands().get(sort)) {
    if ((several && button->MulTarget == 0) || button->InEditorRPG != editor || !button->IsVaild(t, area)) continue;
    if (t && t->HasSpecialFlag(g_emNpcSpecailFlag::In_ZhenId) && !button->showInZhen) continue;
    if (button->Camp != g_emFightCamp::None && !fits(button->Camp)) continue;
    if (button->DisAbleCamp != g_emFightCamp::None && belongs(button->DisAbleCamp)) continue;
    offered.Add(button);
  }
  return offered;
}

// --- Building them ---

ButtonList::ButtonList(int count) {
  for (int i = 0; i < count; ++i) {
    Ref<Button> later = new Button;
    later->IsVaild = [](Thing*, AreaBase*) { return false; };
    buttons_.Add(later);
  }
}

ButtonList::Button& ButtonList::put(int place, Button* button, const char* name, const char* desc, const char* icon) {
  buttons_[place - 1] = button;
  button->Name = TFMgr::Get(name);
  button->Desc = TFMgr::Get(desc);
  button->Icon = icon;
  return *button;
}

ButtonList::Button& ButtonList::add(int place, const char* name, const char* desc, const char* icon) {
  return put(place, new Button, name, desc, icon);
}

ButtonList::Button& ButtonList::addCommand(int place, const char* command, const List<Str>& links, const char* name,
                                           const char* desc, const char* icon) {
  return put(place, new CommandButton(command, links), name, desc, icon);
}

void pickTarget(Thing* who, g_emIndividualCommandType type, const char* icon, bool shift) {
  Ref<UIMainMenuListDef_Data> entry = new UIMainMenuListDef_Data;
  entry->Icon = icon;
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, entry, shift, {Value(who), type});
}

void orderWithTarget(ThingUIActionBntBase& button, const char* command, g_emIndividualCommandType type) {
  button.IsActed = [command](Thing* t, AreaBase*) { return t->CheckCommandSingle(command, true) != nullptr; };
  button.Act = [command, type, icon = button.Icon, adds = button.Shift](Thing* t, AreaBase*) {
    bool more = adds && Engine::Input::held(Engine::KeyCode::LeftShift);
    if (!more && t->CheckCommandSingle(command, true)) return t->RemoveCommand(command);
    pickTarget(t, type, icon.c_str(), adds);
  };
}

bool outsideFights() { return World::Instance->GameMode != g_emGameMode::Fight; }

}  // namespace Tolvaran

#include "ui/actions/thing_ui_command_define.inc"
