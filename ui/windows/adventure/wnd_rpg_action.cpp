/*
 * Fills a popup with the commands that one person can carry out on a thing, and runs the one that
 * is clicked. ShowAct gathers them from two tables, the adventure's own and the general one, both
 * looked up by the sort of thing, and offer makes a button for each. A click binds the command to
 * the person, runs it, and sends the person to look for work.
 */
#include "ui/windows/adventure/wnd_rpg_action.h"

#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "npc/npc.h"
#include "things/enums/select_thing_sort.h"
#include "ui/actions/thing_rpg_ui_commamd_define.h"
#include "ui/actions/thing_ui_command_define.h"
#include "work/job_npc_engine.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

// Kinds without a sort of their own fall to None, which is looked up in the tables like any other.
static g_emSelectThingSort sortOf(Thing* thing) {
  switch (thing->ThingType) {
    case g_emThingType::Item: return g_emSelectThingSort::Item;
    case g_emThingType::Plant: return g_emSelectThingSort::Plant;
    case g_emThingType::Building: return g_emSelectThingSort::Building;
    default: return g_emSelectThingSort::None;
  }
}

// Shows the content without its window, since a click elsewhere would leave the window behind, empty.
void Wnd_RPGAction::ShowAct(const List<Ref<Thing>>& ts, Npc* him) {
  if (ts.empty()) return;
  if (!UIInfo) UIInfo = UI::InGame::UI_RpgAction::CreateInstance();
  UIInfo->actions()->removeChildrenToPool();
  Ref<Thing> t = ts[0];
  for (auto& button : ThingRPGUICommamdDefine::get_sThingRPGUICommands().get(sortOf(t)))
    if (button->IsVaild(t, him) && !button->IsActed(t, him))
      offer(button->Name, button->IsEnable(t, him), him, [button, t, actor = Ref(him)] { button->Act(t, actor); });
  // General commands must be marked for adventures, and they are given null instead of the person.
  // They learn who acts from RPGBind, which offer sets.
  for (auto& button : ThingUICommandDefine::get_sThingUICommands().get(sortOf(t)))
    if (button->RPG && !button->Hide && button->IsVaild(t, nullptr) && !button->IsActed(t, nullptr))
      offer(button->Name, button->IsEnable(t, nullptr), him, [button, t] { button->Act(t, nullptr); });
  if (UIInfo->actions()->get_childCount() > 0) Root::instance()->showPopup(UIInfo);
}

void Wnd_RPGAction::offer(const Str& name, bool possible, Npc* actor, const Action<>& act) {
  auto button = UIInfo->actions()->addItemFromPool();
  button->set_text(name);
  button->set_greyed(!possible);
  // The lambda holds a Ref to the person, as the click comes after ShowAct has returned.
  button->onClick().set([this, act, me = Ref(actor)] {
    // The binding is global and must last only for this command. Exceptions are caught so that it
    // is reset to 0 even when the command fails; otherwise later commands would stay tied to this
    // person.
    CommandMgr::Instance->RPGBind = me->ID;
    try {
      act();
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    CommandMgr::Instance->RPGBind = 0;
    me->JobEngine->FindAndStartJob();
    Root::instance()->hidePopup(UIInfo);
  });
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_rpg_action.inc"
