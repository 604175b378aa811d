/*
 * Lets the player choose the dialogue that belongs to a thing on the edited map. OnShowUpdate
 * finds the map's record of the thing, reloads the dialogues and calls fillList, which lists them
 * from DlgMgr::mapDlgs by mod. A click changes only chosen_ and changed_, and showChoice redraws
 * the ticks. The talk in the record is set in save alone, so Cancel leaves it as it was.
 */
#include "ui/windows/map_editor/wnd_dlg_set.h"

#include "core/files/file_util.h"
#include "mods/mods_mgr.h"
#include "things/thing.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/map_editor/editor_rows.h"
#include "ui/windows/panels/texts.h"
#include "world/rpg/dlg_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void Wnd_DlgSet::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->okButton()->onClick().set([this] { save(); });
  UIInfo->cancelButton()->onClick().set([this] { Hide(); });
  CenterOn(Root::instance(), true);
}

// The edited folder is read anew: what was saved a moment ago is there, and it stands in the list once.
void Wnd_DlgSet::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  curthing = openedWith<Wnd_DlgSet>(objs);
  interactiveObject = RPGMapMgr::Instance->GetInteractiveObjectForThingID(curthing->ID, true);
  DlgMgr::Instance->ResLoadDefs();
  DlgMgr::Instance->loadEdited();
  fillList();
}

void Wnd_DlgSet::fillList() {
  auto& talk = interactiveObject->talk;
  chosen_ = nullptr;
  changed_ = false;
  UIInfo->dialogues()->removeChildrenToPool();
  // What the game has of the edited folder is in the list already. It stays in the table: the next game needs it.
  auto edited = DlgMgr::mapDlgs[RPGMapMgr::ModReplace];
  auto ownMod = ModsMgr::GetModDataFromPath(EditedFolder::root());
  const bool ofGame = EditedFolder::root() == GFileUtil::DataFolder();
  // The edited folder's dialogues can be in the table twice: under ModReplace, and under the mod's
  // name or, for the data folder, an empty one. With Mods/A edited, a dialogue X that is under
  // both is shown once, from ModReplace.
  auto isListed = [&](const Str& mod, const Str& name) {
    return (mod.empty() ? ofGame : ownMod && mod == ownMod->Name) && edited.ContainsKey(name);
  };
  for (auto& [mod, dialogues] : DlgMgr::mapDlgs)
    for (auto& [name, dialogue] : dialogues) {
      if (isListed(mod, name)) continue;
      auto row = addEditorRow(*UIInfo->dialogues(), name, EditorRowKind::Choice);
      row->set_data(dialogue);
      row->set_tooltip(tr("对话名称：{0}\n来源：{1}", name, mod == RPGMapMgr::ModReplace ? tr("当前环境") : mod));
      // Name and mod must both match, as two mods can have dialogues of the same name.
      if (talk && talk->key == name && talk->frommod.sv() == mod.sv()) chosen_ = dialogue;
      row->tickBox()->onClick().set([this, def = Ref(dialogue)] {
        // A second click on the chosen one takes the choice away, and save then sets the talk to
        // null.
        chosen_ = chosen_ == def ? nullptr : def;
        changed_ = true;
        showChoice();
      });
    }
  showChoice();
}

void Wnd_DlgSet::showChoice() {
  auto& list = *UIInfo->dialogues();
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto row = as<EditorRow>(list.getChildAt(i));
    // Setting each box anew also takes the tick off the former choice.
    row->tickBox()->set_selected(chosen_ && row->get_data().toObject() == chosen_.get());
  }
}

void Wnd_DlgSet::save() {
  if (!changed_) return Hide();  // the mod that has his dialogue may be off
  Ref<RPG_Talk_ID> talk;
  if (chosen_) {
    talk = new RPG_Talk_ID;
    talk->key = chosen_->Name;
    talk->set_TalkFromMod(chosen_->ModName);
  }
  // This comes before Hide, since OnHide drops chosen_.
  interactiveObject->talk = talk;
  Hide();
}

void Wnd_DlgSet::OnHide() {
  chosen_ = nullptr;
  curthing = nullptr;
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_dlg_set.inc"
