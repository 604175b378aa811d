/*
 * Lets the maker of a mod edit its record and then sends a copy of its folder. ReadyUpLoadMod
 * keeps the catalogue's record in oldWorkShopInfo and works on a clone; tags and pictures change
 * through their own pickers, while the text fields are read only when UpLoadMod calls takeFields.
 * The outcome arrives in _Back, which on success brings pictures and record over to the mod's own
 * folder and puts the new record into the catalogue.
 */
#include "ui/windows/mods/wnd_work_shop_edit.h"

#include <charconv>
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ModTag.h"
#include "ui/bindings/UI_ModTagSelect.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/mods/mod_upload.h"
#include "ui/windows/mods/mod_widgets.h"
#include "ui/windows/mods/wnd_set_preview_window.h"
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using namespace UI::InGame;
namespace fs = std::filesystem;

namespace {

// Page numbers of the window's m_c1, so their order has to match the layout.
enum Page { Information, TagPicker };

// The whole text must be one finite number: "1.5" gives 1.5, while "1.5b", " 1.5", "inf" and an
// empty field give nothing. from_chars ignores the locale, so the decimal sign is a dot
// everywhere.
std::optional<float> numberIn(const Str& text) {
  float number = 0;
  const char* end = text.sv().data() + text.sv().size();
  auto read = std::from_chars(text.sv().data(), end, number);
  return read.ec == std::errc() && read.ptr == end && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

UI_ModTag* addTag(UI::ListView& list, const Str& title) {
  auto tag = as<UI_ModTag>(list.addItemFromPool());
  tag->set_title(title);
  return tag;
}

}  // namespace

void Wnd_WorkShopEdit::OnInit() {
  SingletonWindowEx::OnInit();
  UI::Button &cancel = *UIInfo->closeButton(), &upload = *UIInfo->uploadButton(), &pictures = *UIInfo->picturesButton(),
             &tagsDone = *UIInfo->tagsDoneButton();
  set_closeButton(&cancel);
  upload.onClick().add([this] { UpLoadMod(); });
  pictures.onClick().add([this] {
    // The picker works on its own list; prepath changes only when the picker hides and calls back.
    Wnd_SetPreviewWindow::get_Instance()->AddPreview(prepath, [this](List<Str> paths) { ShowPreview(paths); });
  });
  tagsDone.onClick().add([this] { EditTags(); });
  set_modal(true);
}

void Wnd_WorkShopEdit::ReadyUpLoadMod(ModData* modData) {
  oldWorkShopInfo = modData;
  // The edits go into a clone, so leaving the window without an upload keeps the catalogue's
  // record as it was.
  currWorkShopInfo = ModData::GetClone(modData);
  ShowOrUpdate();
  auto& info = *UIInfo;
  info.m_c1->set_selectedIndex(Information);
  info.m_title->set_title(GameUlt::GetNewWord(modData->DisplayName));
  info.m_author->set_title(modData->Author);
  // Suggests the next version: 0 becomes 1, and 1.5 becomes 1.6. The maker can overwrite it, and
  // takeFields reads the text back with numberIn, so it must stay a bare number.
  info.m_version->set_title(formatText("{0}", modData->Version == 0 ? 1 : modData->Version + 0.1f));
  info.m_gameVersion->set_title(formatText("{0}", GameWatch::get_AppVersion()));
  info.m_desc->set_title(ModWidgets::introductionOf(*modData));
  info.m_increasedDesc->set_title(GameUlt::GetNewWord(modData->IncreasedDesc));
  ResettingTags();
  ResettingMods();
  ShowPreview(modData->pictureFiles());
  CenterOn(Root::instance(), true);
}

void Wnd_WorkShopEdit::ResettingTags() {
  auto& list = *UIInfo->m_tags;
  list.removeChildren();
  // NotOtherWorld is not shown to the maker, although takeFields adds it to the record.
  for (auto& tag : currWorkShopInfo->Tags)
    if (!tag.empty() && tag != ModData::NotOtherWorld) addTag(list, Wnd_WorkShopUIManager::GetTagStr(tag));
  auto more = addTag(list, "+");
  more->m_c1->set_selectedIndex(1);
  more->set_tooltip(TFMgr::Get("添加新标签"));
  more->onClick().set([this] { OpenTags(); });
}

void Wnd_WorkShopEdit::ResettingMods() {
  auto& list = *UIInfo->m_parenmod;
  list.removeChildren();
  for (auto& text : currWorkShopInfo->ParentModInfo) {
    auto parent = ModEntry::parse(text);
    addTag(list, parent.shown)->set_tooltip(parent.tip());
  }
  auto more = addTag(list, "+");
  more->m_c1->set_selectedIndex(1);
  more->set_tooltip(TFMgr::Get("添加前置模组"));
  // Parent mods can't be edited here; the button only tells where they are written.
  more->onClick().set([] { Prompt::tell(TFMgr::Get("前置模组写在 Info.json 的 ParentModInfo 里。")); });
}

void Wnd_WorkShopEdit::OpenTags() {
  UIInfo->m_c1->set_selectedIndex(TagPicker);
  auto& picker = *UIInfo->tagChoice();
  picker.removeChildren();
  for (auto& tag : ModWidgets::offeredTags()) {
    auto entry = as<UI_ModTagSelect>(picker.addItemFromPool());
    entry->set_title(Wnd_WorkShopUIManager::GetTagStr(tag));
    // The raw tag goes along as data because the title is a translation that can't be turned back:
    // "Item" and "ItemToOtherWorld" have the same one. EditTags reads this data.
    entry->set_data(tag);
    entry->tickBox()->set_selected(currWorkShopInfo->Tags.Contains(tag));
  }
}

void Wnd_WorkShopEdit::EditTags() {
  UIInfo->m_c1->set_selectedIndex(Information);
  auto& picker = *UIInfo->tagChoice();
  // Built anew from the ticked entries, so a tag that the picker doesn't offer drops out.
  currWorkShopInfo->Tags = List<Str>::make();
  for (int i = 0; i < picker.get_childCount(); ++i)
    if (auto entry = as<UI_ModTagSelect>(picker.getChildAt(i)); entry->tickBox()->get_selected())
      currWorkShopInfo->Tags.Add(entry->get_data().toText());
  ResettingTags();
}

void Wnd_WorkShopEdit::ShowPreview(const List<Str>& paths) {
  prepath = paths;
  ModWidgets::showFiles(*UIInfo->m_ModPreviewList, paths);
}

bool Wnd_WorkShopEdit::takeFields() {
  auto& info = *UIInfo;
  ModData& record = *currWorkShopInfo;
  auto version = numberIn(info.m_version->get_title()), gameVersion = numberIn(info.m_gameVersion->get_title());
  // The first case that applies is the one reported. The missing numbers must be ruled out first,
  // because the next case reads *gameVersion. Nothing is written to the record until all the
  // checks have passed.
  const char* amiss = !version || !gameVersion                     ? "版本号请使用浮点数"
                      : *gameVersion > GameWatch::get_AppVersion() ? "设置的所需游戏版本比当前游戏版本更高，请确认"
                      : prepath.empty()                            ? "不存在预览图！"
                      : record.Tags.empty()                        ? "请设定标签！"
                                                                   : nullptr;
  if (amiss) {
    Prompt::tell(TFMgr::Get(amiss));
    return false;
  }
  record.DisplayName = GameUlt::GetNewWord(info.m_title->get_title());
  record.Author = GameUlt::GetNewWord(info.m_author->get_title());
  record.Version = *version;
  record.GameVersion = *gameVersion;
  record.Desc = TFMgr::Get("[简介]\r\n") + GameUlt::GetNewWord(info.m_desc->get_title());
  record.IncreasedDesc = GameUlt::GetNewWord(info.m_increasedDesc->get_title());
  if (!record.Tags.Contains(ModData::NotOtherWorld)) record.Tags.Add(ModData::NotOtherWorld);
  // The list [a, b, c] gives a as PreviewLoacl and [b, c] as itempreviewlist. The first element
  // exists, since an empty prepath was refused above.
  record.PreviewLoacl = prepath[0];
  record.itempreviewlist = List<Str>::make();
  for (int i = 1; i < prepath.Count(); ++i) record.itempreviewlist.Add(prepath[i]);
  return true;
}

// What a mod's maker doesn't mean to give away: hidden files, such as those of a version control with his name and
// perhaps a password, and former versions that the game or his editor has kept.
static bool isPrivate(const fs::path& file) {
  // Looks at the last part of the path only: .git is caught by its dot, notes.txt~ by its tilde
  // and Info.json.former2 by its extension.
  const std::string name = file.filename().string();
  return name.starts_with('.') || name.ends_with('~') || file.extension().string().starts_with(".former");
}

// Goes down by hand instead of using the recursive option, so that isPrivate is asked at each
// level; a private folder is left out with all its contents. The target folder must exist already,
// and a failure throws to UpLoadMod.
static void copyShared(const fs::path& from, const fs::path& to) {
  for (auto& entry : fs::directory_iterator(from)) {
    if (isPrivate(entry.path())) continue;
    const fs::path target = to / entry.path().filename();
    // is_directory follows links, so links are excluded by the second test and copied as links
    // below. Otherwise a link to a folder above would make the recursion endless.
    if (entry.is_directory() && !entry.is_symlink()) {
      fs::create_directory(target);
      copyShared(entry.path(), target);
    } else
      fs::copy(entry.path(), target, fs::copy_options::copy_symlinks);
  }
}

// A copy of the folder is made ready, so that a failure leaves nothing to put back.
void Wnd_WorkShopEdit::UpLoadMod() {
  if (!takeFields() || ModUpload::isClosed()) return;  // before the folder is copied
  Ref<ModData> record = currWorkShopInfo;
  Str fresh = "";
  try {
    // The folder is also noted in fresh, outside the try block, so that the handler can drop it
    // when a later step throws.
    record->Path = fresh = ModUpload::newFolder(record->Name);
    copyShared(readable(oldWorkShopInfo->Path.str()), fresh.str());
    for (auto& file : record->pictureFiles()) fs::remove(writable(file.str()));
  } catch (const std::exception& e) {
    ModUpload::dropUnfinished(fresh);
    return ModUpload::tellUnwritable(e);
  }
  ModUpload::DoUpLoadMod(record, [this](ModData* sent, bool suc) { _Back(sent, suc); });
}

void Wnd_WorkShopEdit::replaceOwnPictures(const ModData& record) {
  // With an error code, a picture that can't be copied doesn't throw, and the loop goes on to the
  // next. The target keeps only the file name, so names must differ, which the preview window sees
  // to when it adds one.
  std::error_code failed;
  for (auto& file : record.pictureFiles())
    fs::copy_file(readable(file.str()), writable(oldWorkShopInfo->Path.str() / fs::path(file.str()).filename()),
                  fs::copy_options::overwrite_existing, failed);
}

void Wnd_WorkShopEdit::_Back(ModData* record, bool suc) {
  if (!oldWorkShopInfo) return;
  // Comes before the outcome is looked at, so the window closes after a failed upload too.
  Hide();
  if (!suc) return ModUpload::tellNotSent(record);
  try {
    replaceOwnPictures(*record);
    // From here on the record belongs to the mod's own folder, no longer to the copy that
    // UpLoadMod made.
    record->Path = oldWorkShopInfo->Path;
    ModUpload::UpdateFile(record);
  } catch (const std::exception& e) { return ModUpload::tellUnwritable(e); }
  // Reached only if the files could be written; after an exception the old record stays in the
  // catalogue. Both values are read now, so a change made since the clone was taken is carried
  // over.
  record->Enable = oldWorkShopInfo->Enable;
  record->Sort = oldWorkShopInfo->Sort;
  auto& all = ModsMgr::Instance->AllMods;
  // Removed under its own hash, lest both records stay listed if the hash has changed. The removal
  // has to come first: with equal hashes it would take the new record out again.
  all.Remove(oldWorkShopInfo->get_Modhash());
  all[record->get_Modhash()] = record;
  Wnd_WorkShopUIManager::get_Instance()->CallBackSubscribedList(record);
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_work_shop_edit.inc"
