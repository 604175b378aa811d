/*
 * Shows the condition of bosses, with one window for each. follow() turns a selected thing into
 * the boss it belongs to and gets its window through Get(), which finds it in open_ or makes it.
 * If no boss is selected, the windows that aren't pinned are hidden. An open window reads its boss
 * again whenever refresh_ is due, and OnHide() takes it out of open_.
 */
#include "ui/windows/hud/wnd_boss_fouse_window.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/job_def.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/odds.h"
#include "ui/bindings/UI_BossFouseWindowPartProgressBar.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/framework/misc.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_panel.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

static void showLing(UI::ProgressBar& bar, UI::TextField& number, Thing& thing) {
  bar.set_max(thing.get_MaxLing());
  bar.set_value(thing.get_LingV());
  bar.set_tooltip(formatText(TFMgr::Get("灵气:{0:N0}/{1:N0}"), thing.get_LingV(), thing.get_MaxLing()));
  number.set_text(formatText("{0:F0}", thing.get_LingV()));
}

Wnd_BossFouseWindow* Wnd_BossFouseWindow::Find(Thing* thing) {
  for (auto window : open_)
    if (window->_thing == thing) return window;
  return nullptr;
}

Wnd_BossFouseWindow* Wnd_BossFouseWindow::Get(Thing* thing) {
  if (auto window = Find(thing)) return window;
  Newest = new Wnd_BossFouseWindow;
  Newest->_thing = as<Npc>(thing);
  // The boss and the place in open_ have to be set before Show(), because OnInit() reckons its
  // position from the size of the list.
  open_.push_back(Newest);
  Newest->Show();
  return Newest;
}

void Wnd_BossFouseWindow::follow(Thing* selected) {
  Npc* boss = wholeOf(as<Npc>(selected));
  if (boss && boss->get_IsBoss()) return void(Get(boss));
  // Walks over a copy, since hiding a window ends in OnHide(), which erases it from open_.
  for (auto window : std::vector(open_))
    if (!window->_Fixed) window->Hide();
}

void Wnd_BossFouseWindow::OnInit() {
  WindowEx::OnInit();
  set_draggable(true);
  UIInfo->m_Ling->getChild("title")->set_visible(false);
  // Each further window starts 30 lower: the first at 150, the second at 180, the third at 210.
  setPosition(std::round((Root::instance()->get_width() - get_width()) / 2), 150 + 30 * float(open_.size() - 1));
  UIInfo->pinBox()->onClick().set([this] { _Fixed = !_Fixed; });
  UIInfo->m_close->onClick().set([this] { Hide(); });
  UIInfo->followButton()->onClick().set([this] { MapCamera::Instance->LockAtThing(_thing); });
}

void Wnd_BossFouseWindow::OnHide() {
  std::erase(open_, this);
  if (Newest == this) Newest = nullptr;
}

void Wnd_BossFouseWindow::OnUpdate() {
  // Comes before the timer, so the window closes in the first update after its boss has become
  // invalid, and nothing below reads such a boss.
  if (!_thing->IsValid) return Hide();
  if (!refresh_.due()) return;
  UIInfo->m_name->set_text(_thing->GetName());
  showLing(*UIInfo->m_Ling, *UIInfo->m_level, *_thing);
  showParts();
  showState();
  showTreasures();
  UIInfo->m_odds->set_text(Actions::whoCanFight(_thing));
  ThingPanel::UpdateBuff(UIInfo->m_buffs, _thing, 0, /*mutations=*/false);
}

void Wnd_BossFouseWindow::showParts() {
  auto list = UIInfo->m_bloodlist;
  int shown = 0;
  for (auto& [name, data] : _thing->FightParts) {
    if (name == "root" || !data) continue;
    bool broken = data->St == 1;
    Thing* part = ThingMgr::Instance->FindThingByID(data->ID);
    // A broken part is listed even if its thing can't be found any more; any other needs one that
    // can be selected.
    if (!broken && (!part || !part->get_IsSelectAble())) continue;
    auto& bar = *Misc::GetOrAddChild<UI::InGame::UI_BossFouseWindowPartProgressBar>(list, shown++);
    auto def = _thing->get_Race()->GetPart(name);
    bar.m_text->set_text(def ? def->DisplayName : name);
    bar.set_enabled(!broken);
    if (broken) {
      // A broken part has no thing to read from, or need not have one: its bar is filled up,
      // greyed by set_enabled() above, and shows a dash for the number.
      bar.set_value(bar.get_max());
      bar.m_level->set_text("-");
    } else {
      showLing(bar, *bar.m_level, *part);
    }
  }
  // Rows are reused from the top. If 5 were there and 3 are needed now, those from index 3 on go
  // back to the pool.
  if (shown < list->get_childCount()) list->removeChildrenToPool(shown);
}

void Wnd_BossFouseWindow::showState() {
  Npc& boss = *_thing;
  // The job engine of a dead boss isn't asked. Without a job the condition is shown, and if that
  // is empty too, the text for idling.
  JobBase* job = boss.get_IsDeath() ? nullptr : boss.JobEngine->get_CurJob();
  const Str state = job ? job->jobdef->DisplayName : conditionText(boss);
  UIInfo->m_state->set_text(state.empty() ? TFMgr::Get("(发呆)") : state);
  UIInfo->m_stateDes->set_text(job ? job->GetSimpleDesc() + "..." : Str(""));
}

void Wnd_BossFouseWindow::showTreasures() {
  auto list = UIInfo->m_fabaoLingList;
  int shown = 0;
  for (auto slot : GameDefine::get_AtkFabaoEquipTypes()) {
    ItemThing* item = _thing->GetEquip(slot);
    // An empty slot takes no row, so the bars follow each other without gaps.
    if (!item) continue;
    auto& bar = *Misc::GetOrAddChild<UI::ProgressBar>(list, shown++);
    bar.set_max(item->get_MaxLing());
    bar.set_value(item->get_LingV());
    bar.set_tooltip(
        formatText(TFMgr::Get("{2}\n灵气值：{0:N0}/{1:N0}\n法宝在空闲时，或灵气耗完后会从角色身上吸取灵气。"),
                   item->get_LingV(), item->get_MaxLing(), item->GetName()));
  }
  if (shown < list->get_childCount()) list->removeChildrenToPool(shown);
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_boss_fouse_window.inc"
