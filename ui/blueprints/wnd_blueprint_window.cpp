/*
 * Lists the blueprints and shows the picture and description of the chosen one. `OnShowUpdate`
 * forgets the choice and rebuilds the rows from BlueprintMgr; a click on a row leads to
 * `showBlueprint`, its delete button to `askToDelete`, which rebuilds the list afterwards.
 * `curbluekey` carries the choice through such a rebuild, 0 meaning none.
 */
#include "ui/blueprints/wnd_blueprint_window.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "ui/bindings/UI_BlueLable.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void Wnd_BlueprintWindow::askToDelete(int key, const Action<>& then) {
  // The list may show another name: scripts can write there.
  BlueprintData* blueprint = BlueprintMgr::GetBlueprintData(key);
  // There is nothing left to ask about, but the caller still gets its call and can refresh what it
  // shows.
  if (!blueprint) return then();
  auto hear = [key, then](const Str& answer) {
    if (answer == "1") BlueprintMgr::RemoveBlueprintData(key);
    then();
  };
  // Modal only while this window is showing, as it is modal itself; other callers get a message
  // that isn't.
  Wnd_Message::Show(ownText("确定删除 {0} 吗？", {blueprint->get_GetDisplayname()}), Wnd_Message::OkCancel, hear,
                    /*modal=*/shown() != nullptr);
}

void Wnd_BlueprintWindow::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  CenterOn(Root::instance(), true);
}

void Wnd_BlueprintWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  curbluekey = 0;
  UpdateList();
}

void Wnd_BlueprintWindow::UpdateList() {
  auto& list = *UIInfo->blueprints();
  list.removeChildrenToPool();
  for (auto& [id, blueprint] : BlueprintMgr::blueprintdatadic) {
    auto row = as<UI::InGame::UI_BlueLable>(list.addItemFromPool());
    row->set_title(blueprint->get_GetDisplayname());
    row->set_data(id);
    row->onClick().set([this, key = id] { showBlueprint(key); });
    row->chosenBox()->set_visible(false);
    // Only the player's own blueprints can be deleted here.
    row->deleteButton()->set_enabled(blueprint->creat == BlueprintData::Own);
    row->deleteButton()->onClick().set([this, key = id](UI::Event* event) {
      event->stop();  // the row would show it
      askToDelete(key, [this] { UpdateList(); });
    });
  }
  // Restores picture and mark after a rebuild. If the chosen blueprint has just been deleted, this
  // clears them instead.
  showBlueprint(curbluekey);
}

// An unknown key is allowed: the choice falls back to 0, and picture and description are emptied.
void Wnd_BlueprintWindow::showBlueprint(int key) {
  BlueprintData* blueprint = BlueprintMgr::blueprintdatadic.get(key);
  curbluekey = blueprint ? key : 0;
  UIInfo->m_preview->set_url(blueprint ? blueprint->GetTexPath(true) : Str());
  UIInfo->description()->set_title(blueprint ? Str(blueprint->lossWarning() + blueprint->description(false)) : Str(""));
  for (int i = 0; i < UIInfo->blueprints()->get_childCount(); ++i) {
    auto row = as<UI::InGame::UI_BlueLable>(UIInfo->blueprints()->getChildAt(i));
    // Compares with `curbluekey` and not `key`, so a key without a blueprint doesn't get its row
    // marked.
    row->selectedMark()->set_visible(row->get_data().to<int>() == curbluekey);
  }
}

}  // namespace Tolvaran

#include "ui/blueprints/wnd_blueprint_window.inc"
