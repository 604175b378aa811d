// What the orders lack, and the field that finds items.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_panel_resneed.h"
#include "ui/framework/misc.h"
#include "ui/framework/show_window.h"
#include "ui/framework/text_search.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_info_window.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/root.h"

namespace Tolvaran {

// Shows which materials the orders lack and finds items by name. UpdateNeed takes the shortages
// from Panel_ResTree and reuses the entries already in the list. SearchItem hands its test and
// lastindex to the same panel, which shows the next match.
void Wnd_GameMain::UpdateNeed() {
  auto list = UIInfo->m_ResNeed->materials();
  int shown = 0;
  for (auto& [def, have, need] : Panel_ResTree::shortages()) {
    auto entry = Misc::GetOrAddChild<Component>(list, shown++);
    entry->set_name(def->Name);
    // With 3 in store and 10 needed this reads "-7".
    entry->set_text(formatText("-{0}", need - have));
    entry->set_icon(Panel_ResTree::iconOf(def));
    entry->set_tooltip(formatText("{0}:{1}[color=#f08a70](-{2})[/color]", def->get_ThingName(), have, need));
    // Entries are reused, so set keeps handlers from piling up with each refresh.
    entry->onClick().set([] { showWindow<Wnd_InfoWindow>("items"); });
  }
  // If five entries are left from before and three are needed now, those from index 3 on go back
  // to the pool.
  if (shown < list->get_childCount()) list->removeChildrenToPool(shown);
}

void Wnd_GameMain::SearchItem() {
  Str wanted = UIInfo->m_F->get_text();
  if (wanted.empty()) return;
  auto named = [&](ItemThing* item) { return mentions(item->GetName(), wanted); };
  constexpr float TimeToRead = 4;
  if (!Panel_ResTree::showNextItem(named, lastindex))
    return void(Wnd_PublicTips::PopupToCenter(
        {0, 100}, TFMgr::Get("没有找到这样的物品。人和动物，点下方的“搜索”来找。"), 20, 0.5f, TimeToRead, 0.3f, 100));
  // Reached only after a find. A failed search leaves the focus alone, so the word can be
  // corrected at once.
  Root::instance()->set_focus(nullptr);  // keys are for the found thing again
}

}  // namespace Tolvaran
