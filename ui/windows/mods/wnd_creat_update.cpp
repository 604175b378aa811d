/*
 * Asks for the name, introduction and pictures under which something is shared, either as new or
 * as an update of an earlier mod. Show() makes a new dialog each time and stores the action to
 * run. Update() switches between new and earlier, with currModData as the choice, and Up() checks
 * the input. share() then passes everything to the action and hides the window, which disposes it.
 */
#include "ui/windows/mods/wnd_creat_update.h"

#include <filesystem>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "game/game_ult.h"
#include "ui/bindings/UI_CustomCreatUp.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/mods/mod_widgets.h"
#include "ui/windows/mods/wnd_set_preview_window.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// What the player once wrote, between the marks that the editors put around it.
static std::optional<Str> ownWordsOf(const ModData& mod) {
  constexpr size_t Indent = 4;
  const std::string text = mod.Desc.str(), opening = TFMgr::Get("[简介]\r\n").str();
  // The last marks count, in case the text itself contains such a mark further up.
  size_t start = text.rfind(opening), end = text.rfind(TFMgr::Get("\r\n[内容]").str());
  // Both searches are tested before `start` is moved behind the mark and the indent. If it then
  // reaches the end mark, no words were written, and the caller gets nothing instead of an empty
  // text.
  if (start == text.npos || end == text.npos || (start += opening.size() + Indent) >= end) return {};
  return GameUlt::GetNewWord(text.substr(start, end - start));
}

Wnd_CreatUpdate* Wnd_CreatUpdate::Show(const Share& backaction, const Str& modname, const List<Str>& previewslist) {
  auto dialog = make<Wnd_CreatUpdate>();
  dialog->_Action = backaction;
  dialog->ShowOrUpdate();
  dialog->UIInfo->m_name->set_title(modname);
  List<Str> pictures = previewslist;
  // Where the caller brings no pictures, Preview.png from the Mods folder is taken, if there is
  // one.
  if (std::string usual = GFileUtil::LocateFile("Mods") + "/Preview.png"; !pictures && isThere(usual))
    pictures.Add(usual);
  dialog->ShowPreview(pictures);
  return dialog;
}

void Wnd_CreatUpdate::OnInit() {
  WindowEx::OnInit();
  set_closeButton(UIInfo->m_cancel);
  UIInfo->m_name->m_title->set_promptText(TFMgr::Get("名称"));
  UIInfo->m_intro->m_title->set_promptText(TFMgr::Get("用几句话介绍你的作品"));
  UIInfo->m_up->onClick().add([this] { Up(); });
  UIInfo->m_changePreview->onClick().add([this] {
    // The reference keeps this dialog alive until the picture window answers.
    Wnd_SetPreviewWindow::get_Instance()->AddPreview(_previewpaths,
                                                     [self = Ref(this)](List<Str> paths) { self->ShowPreview(paths); });
  });
  // Starts with an empty list of earlier mods and in the state for sharing something new.
  _callback(nullptr);
  Update(nullptr);
  set_modal(true);
  CenterOn(Root::instance(), true);
}

void Wnd_CreatUpdate::OnHide() {
  WindowEx::OnHide();
  // Each Show() makes its own dialog, so a hidden one isn't used again.
  Dispose();
}

void Wnd_CreatUpdate::ShowPreview(const List<Str>& paths) {
  _previewpaths = paths;
  ModWidgets::showFiles(*UIInfo->m_ModPreviewList, paths);
}

void Wnd_CreatUpdate::_callback(const Dict<uint64_t, Ref<ModData>>& obj) {
  // The list may come after the player has closed the window, when its widgets can no longer be
  // used.
  if (get_disposed()) return;
  auto& earlier = *UIInfo->earlier();
  earlier.removeChildren();
  for (auto& [id, mod] : obj) {
    if (!mod->ofOtherWorld()) continue;
    auto row = earlier.addItemFromPool();
    row->set_text(GameUlt::GetNewWord(mod->DisplayName));
    // If the marks are missing or nothing stands between them, the tip shows the whole
    // description.
    row->set_tooltip(ownWordsOf(*mod).value_or(GameUlt::GetNewWord(mod->Desc)));
    row->set_data(mod);
    // A second click on the chosen row takes the choice back, and the dialog shares something new
    // again.
    row->onClick().set([this, mod = mod] { Update(mod == currModData ? nullptr : mod.get()); });
  }
  UIInfo->noneYet()->set_visible(earlier.get_childCount() == 0);
}

void Wnd_CreatUpdate::Update(ModData* earlier) {
  currModData = earlier;
  for (int i = 0; i < UIInfo->earlier()->get_childCount(); ++i) {
    auto row = as<UI::InGame::UI_CustomCreatUp>(UIInfo->earlier()->getChildAt(i));
    // The comparison gives 1 for the chosen row and 0 for the others; with null no row is chosen.
    row->m_select->set_selectedIndex(row->get_data().toObject() == earlier);
  }
  UIInfo->m_frame->set_title(TFMgr::Get(earlier ? "更新" : "分享"));
  UIInfo->m_up->set_title(TFMgr::Get(earlier ? "更新" : "上传"));
  // Going back to a new mod leaves the name and introduction as they stand in the fields.
  if (!earlier) return;
  UIInfo->m_name->set_title(GameUlt::GetNewWord(earlier->DisplayName));
  if (auto words = ownWordsOf(*earlier)) UIInfo->m_intro->set_title(*words);
}

void Wnd_CreatUpdate::Up() {
  // share() takes the first path without asking, so an empty list must be stopped here.
  if (_previewpaths.empty()) return Prompt::tell(TFMgr::Get("还未设置该模组的预览图"));
  if (UIInfo->m_name->get_title().empty()) return Prompt::tell(TFMgr::Get("还未设置该模组的名称"));
  if (!_Action) return;
  if (currModData)
    return Prompt::confirm(ownText("确定更新模组内容吗？"), [self = Ref(this)] { self->share(self->currModData); });
  auto record = make<ModData>();
  record->ID = "0";
  record->Version = 1;
  share(record);
}

void Wnd_CreatUpdate::share(ModData* record) {
  // The first picture is the main one. Of three paths, one goes here and two into `further`.
  record->PreviewLoacl = _previewpaths[0];
  auto further = List<Str>::make();
  for (int i = 1; i < _previewpaths.Count(); ++i) further.Add(_previewpaths[i]);
  // The texts are read before Hide(), because OnHide() disposes the window and its fields.
  _Action(UIInfo->m_name->get_title(), UIInfo->m_intro->get_title(), record, further);
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_creat_update.inc"
