/*
 * Lets the player gather pictures, mark a main one and hand the result back when the window hides.
 * AddPreview stores a list and a callback, and each later change goes through ShowPreview, which
 * rebuilds the slots from _pathlist and _mainpre. OnHide then gives both list and callback away,
 * so AddPreview must start each new round.
 */
#include "ui/windows/mods/wnd_set_preview_window.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_ModPreviewAdd.h"
#include "ui/bindings/UI_SetMainPreview.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_modiconlistitemmin.h"
#include "ui/windows/pickers/file_chooser.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {
namespace {

namespace fs = std::filesystem;
enum SlotPage { Adds = 1, Picture, MainPicture };
constexpr int MostPictures = 9;

}  // namespace

void Wnd_SetPreviewWindow::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->okButton()->onClick().add([this] { Hide(); });
  set_modal(true);
}

void Wnd_SetPreviewWindow::AddPreview(const List<Str>& pathlist, const Action<List<Str>>& backaction) {
  // Copied path by path, so that additions and removals here leave the caller's list alone.
  _pathlist = List<Str>::make();
  for (auto& path : pathlist) _pathlist.Add(path);
  _backaction = backaction;
  ShowOrUpdate();
  _mainpre = nullptr;
  ShowPreview();
}

void Wnd_SetPreviewWindow::ShowPreview() {
  // Serves a fresh start, where _mainpre is null, as well as the removal of the main picture: the
  // first one left takes over.
  if (!_pathlist.Contains(_mainpre)) _mainpre = _pathlist.empty() ? Str() : _pathlist[0];
  auto& list = *UIInfo->m_ModPreviewList;
  list.removeChildren();
  auto addSlot = [&](SlotPage page) {
    auto slot = as<UI::InGame::UI_modiconlistitemmin>(list.addItemFromPool());
    slot->m_type->set_selectedIndex(page);
    return slot;
  };
  for (const Str& path : _pathlist) {
    auto slot = addSlot(path == _mainpre ? MainPicture : Picture);
    slot->set_icon("file://" + path);
    UI::Button &removes = *slot->removeButton(), &makesMain = *slot->makeMainButton();
    removes.onClick().set([this, path] { RemovePre(path); });
    makesMain.onClick().set([this, path] {
      _mainpre = path;
      ShowPreview();
    });
  }
  // With eight pictures a ninth slot offers to add one; with nine it is left out.
  if (_pathlist.Count() < MostPictures) addSlot(Adds)->addButton()->onClick().set([this] { chooseFile(); });
}

void Wnd_SetPreviewWindow::chooseFile() {
  FileChooser chooser{TFMgr::Get("选择预览图"), {".png", ".jpg"}, [self = Ref(this)](Str path) { self->add(path); }};
  chooser.open(folder_.empty() ? GFileUtil::DataFolder() : folder_);
}

void Wnd_SetPreviewWindow::add(const Str& path) {
  fs::path file = path.str();
  // Remembered even if the picture is then refused for its name.
  folder_ = file.parent_path();
  // The chosen pictures will all lie in one folder.
  if (std::ranges::any_of(_pathlist,
                          [&](const Str& other) { return fs::path(other.str()).filename() == file.filename(); }))
    return;
  _pathlist.Add(path);
  ShowPreview();
}

void Wnd_SetPreviewWindow::RemovePre(const Str& path) {
  _pathlist.Remove(path);
  ShowPreview();
}

void Wnd_SetPreviewWindow::OnHide() {
  SingletonWindowEx::OnHide();
  // Only a main picture that was in the list goes back in: [a, b, c] with c as main becomes [c, a,
  // b].
  if (_pathlist.Remove(_mainpre)) _pathlist.Insert(0, _mainpre);
  if (auto back = std::exchange(_backaction, nullptr)) back(std::exchange(_pathlist, nullptr));
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_set_preview_window.inc"
