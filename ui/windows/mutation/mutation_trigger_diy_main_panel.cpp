/*
 * Lets the player edit which triggers a difficulty pack uses, working on a copy of its list. Show
 * takes the copy and builds the entries; a click sets Dirty and may change hsSelector, and the
 * next OnUpdate while the panel is showing rebuilds the list. Only OnConfirm writes to the pack,
 * so closing with the frame's button drops the edits.
 */
#include "ui/windows/mutation/mutation_trigger_diy_main_panel.h"

#include "game/difficulty_pack.h"
#include "game/game_watch.h"
#include "story/enums/mutation_trigger_type.h"
#include "ui/bindings/UI_MutationTriggerDiyBtn.h"
#include "ui/bindings/UI_MutationTriggerDiyWindowBtn.h"
#include "ui/bindings/UI_SeasonSureBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/mutation/mutation_panel_base.h"
#include "ui/windows/mutation/mutation_texts.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {
namespace {

// The values are page indices of an entry's m_state, so their order matters.
enum EntryState { Off, On, Locked };

void askForBasicTrigger() { Wnd_PublicTips::PopupToCheterSimple(tr("需要先启用太始/太终/太虚/太真中任意一个天道！")); }

}  // namespace

MutationTriggerDiyMainPanel::MutationTriggerDiyMainPanel(UI::InGame::UI_MutationTriggerDiyMainWindow* page,
                                                         const Action<>& hide)
    : UIInfo(page), HideAction(hide) {
  page->okButton()->onClick().add([this] { OnConfirm(); });
  page->m_frame->closeButton()->onClick().add([this] { HideAction(); });
}

void MutationTriggerDiyMainPanel::Show(DifficultyPack* pack) {
  OnShow({});
  MutationCatalog::load();  // the menu's own managers may be gone
  curPack = pack;
  m_SelectorDef = MutationCatalog::offeredTriggers();
  // An empty definition stands in, so the loops and SecondUnLock can read its lists without a null
  // check.
  if (!m_SelectorDef) m_SelectorDef = make<MutationUISelectorDef>();
  hsSelector = pack->MutationSelect.copy();
  hsSelector.Reverse();
  UIInfo->m_InGame->set_selectedIndex(GameWatch::get_InGame());
  UIInfo->m_tips->set_selectedIndex(0);
  UpdateTriggerTypeDescListView();
}

void MutationTriggerDiyMainPanel::OnHide() {
  Panel_Base::OnHide();
  hsSelector = nullptr;
}

void MutationTriggerDiyMainPanel::OnUpdate(float) {
  if (IsShowing && std::exchange(Dirty, false)) UpdateTriggerTypeDescListView();
}

// One chosen basic trigger is enough to unlock the advanced ones.
bool MutationTriggerDiyMainPanel::SecondUnLock() const {
  return std::ranges::any_of(m_SelectorDef->Basic, [&](const Str& name) { return hsSelector.Contains(name); });
}

void MutationTriggerDiyMainPanel::UpdateTriggerTypeDescListView() {
  UIInfo->triggers()->removeChildrenToPool();
  for (auto& name : m_SelectorDef->Basic) addEntry(name, false);
  for (auto& name : m_SelectorDef->Advance) addEntry(name, !SecondUnLock());
}

void MutationTriggerDiyMainPanel::addEntry(const Str& name, bool locked) {
  MutationTriggerDef* def = MutationCatalog::triggers.GetDef(name);
  if (!def) return;  // the catalog has reported it
  auto& entry = *as<UI::InGame::UI_MutationTriggerDiyBtn>(UIInfo->triggers()->addItemFromPool());
  bool chosen = !locked && hsSelector.Contains(name);
  showPageOf(entry.m_tiandaoType->m_Mutation, def->Type);
  entry.m_tiandaoType->triggerName()->set_text(def->DisplayName);
  entry.m_desc->set_text(def->Desc);
  entry.set_data(name);
  entry.set_selected(chosen);
  entry.m_state->set_selectedIndex(locked ? Locked : chosen ? On : Off);
  // set replaces the handler that a pooled entry may bring along, where add would pile them up.
  entry.onClick().set([=, this] { OnClickEvent(name, locked); });
}

void MutationTriggerDiyMainPanel::OnClickEvent(const Str& name, bool locked) {
  // Set before the checks because a refused click needs the rebuild too, to restore the entry's
  // look. Waiting for OnUpdate also keeps the entry in the list until its own click handler is
  // done.
  Dirty = true;
  if (GameWatch::get_InGame()) return;  // the click is undone
  if (locked)
    askForBasicTrigger();
  else
    SetMutationState(name, !hsSelector.Contains(name));
}

void MutationTriggerDiyMainPanel::SetMutationState(const Str& name, bool on) {
  if (on) return hsSelector.Add(name);
  hsSelector.Remove(name);
  // Advanced triggers may not outlive the last basic one: with basic A and advanced X chosen,
  // removing A removes X too, while a second basic B would keep it.
  if (!SecondUnLock()) hsSelector.RemoveAll([&](const Str& chosen) { return m_SelectorDef->Advance.Contains(chosen); });
}

void MutationTriggerDiyMainPanel::OnConfirm() {
  if (hsSelector.empty()) return askForBasicTrigger();
  curPack->MutationSelect = hsSelector.copy();
  HideAction();
}

}  // namespace Tolvaran

#include "ui/windows/mutation/mutation_trigger_diy_main_panel.inc"
