/*
 * Walks the save folders from players to slots to files, with folders in one list and the files of
 * the chosen slot in another. A click goes one level deeper or offers to put a save on the game's
 * list. The box on a file swaps main and automatic saves by rewriting their heads, and the export
 * button packs a slot in a coroutine. State lives in the files, so the lists are read anew after a
 * change.
 */
#include "ui/windows/menu/wnd_fix_save.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "save/copied_saves.h"
#include "save/save_mgr.h"
#include "save/slot_saves.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_FixSaveLable.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {
namespace {

namespace fs = std::filesystem;
// The Type of an automatic save in its head; a main save has 0.
constexpr int Automatic = 1;

std::string folderOf(const Str& user = {}, const Str& slot = {}) {
  // Empty parts add no level: without a user, slot 3 is saves/3.
  return (fs::path(GFileUtil::LocateFile("saves")) / user.str() / slot.str()).string();
}

// A slot's folder is a number. The player knows his save by its name.
Str titleOf(const fs::path& place) {
  const Str folder = place.filename().string();
  const auto slot = SaveMgr::slotIn(folder.sv());
  if (!slot || !isFolder(place)) return folder;
  const SlotSaves saves(place, *slot);
  const auto files = CopiedSaves::below(place);
  if (files.empty()) return folder;
  // The main save names the slot. Without one, the first file found does.
  const fs::path known = saves.main.empty() ? fs::path(files[0]) : saves.main[0].file;
  return formatText("{0} ({1})", Str(known.stem().string()), folder);
}

}  // namespace

void Wnd_FixSave::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->closeButton());
  CenterOn(Root::instance(), true);
}

void Wnd_FixSave::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // A player without an account has the slots in the top folder.
  GFileUtil::GetSaveFolder() == GFileUtil::LocateFile("saves") ? FetchAllSaveByUserID({}) : FetchAllUser();
}

void Wnd_FixSave::OnHide() {
  SingletonWindowEx::OnHide();
  // Heads may have been rewritten or saves added here, so the save list, if it is open, reads them
  // again.
  if (auto list = Wnd_NewSave::shown()) list->UpdateSaveFile();
}

void Wnd_FixSave::listFolders(const std::string& parent, const Action<Str>& open) {
  UIInfo->files()->removeChildrenToPool();
  // No slot is chosen at this level, so there is nothing to pack.
  UIInfo->exportButton()->set_visible(false);
  UIInfo->saves()->removeChildrenToPool();
  std::vector<fs::path> places;
  for (auto& entry : entriesIn(parent)) places.push_back(entry.path());
  std::ranges::sort(places);
  for (auto& place : places) {
    const Str name = place.filename().string();
    // The cast is needed because isdigit takes no negative values, and the first byte of a Chinese
    // name may be one where char is signed.
    const bool numbered =
        std::isdigit(static_cast<unsigned char>(name.sv().front()));  // "3", or "1_google" for a player
    // A numbered folder opens even when it is empty; another one must have saves below it.
    // Whatever neither opens nor is a save itself is left out, as are names that begin with a dot.
    const bool opens = isFolder(place) && (numbered || !CopiedSaves::below(place).empty());
    const bool isSave = place.extension() == ".save" || CopiedSaves::isPacked(place);
    if (name.sv().starts_with('.') || (!opens && !isSave)) continue;
    // Rows come from a pool and may still look as in their last use, so each property is set
    // again.
    auto& entry = *as<UI::InGame::UI_LoadLable>(UIInfo->saves()->addItemFromPool());
    entry.set_title(titleOf(place));
    entry.set_selected(false);
    entry.deleteButton()->set_visible(false);
    entry.m_error->set_visible(false);
    entry.onClick().set([=] { opens ? open(name) : offer(place); });
  }
}

void Wnd_FixSave::FetchAllUser() {
  UIInfo->m_Mode->set_selectedIndex(0);
  listFolders(folderOf(), [this](Str user) { FetchAllSaveByUserID(user); });
}

void Wnd_FixSave::FetchAllSaveByUserID(const Str& userID) {
  UIInfo->m_Mode->set_selectedIndex(1);
  // The user is captured by value, because the click that needs it comes long after this call has
  // returned.
  listFolders(folderOf(userID), [this, userID](Str slot) { ShowSaves(userID, slot); });
}

void Wnd_FixSave::offer(const fs::path& save) {
  const bool isMap = CopiedSaves::isMap(save);
  const Str question =
      isMap ? TFMgr::Get("要把地图{0}放回编辑器的列表吗？现有的地图保持不变。",
                         {Str(save.parent_path().filename().string())})
            : TFMgr::Get("要把{0}作为单独的存档加入列表吗？原来的文件保持不变。", {Str(save.filename().string())});
  Prompt::confirm(question, [=] {
    try {
      // Both calls report failure by an exception. It is caught here, so the player reads the
      // reason and this window stays open.
      isMap ? EditedFolder::takeBack(save) : CopiedSaves::list(save);
      get_Instance()->Hide();  // the list below has it now
      Prompt::tip(TFMgr::Get("已加入列表。"));
    } catch (const std::exception& e) { Prompt::tell(TFMgr::Get("无法加入列表：{0}", {Str(e.what())})); }
  });
}

void Wnd_FixSave::ShowSaves(const Str& userID, const Str& saveID) {
  // PackFile turns the folder's name into a number, so only a folder named as a slot can be
  // exported.
  UIInfo->exportButton()->set_visible(SaveMgr::slotIn(saveID.sv()).has_value());
  UIInfo->exportButton()->onClick().set([=] { GameWatch::Instance()->StartMonoCoroutine(PackFile(userID, saveID)); });
  UIInfo->files()->removeChildrenToPool();
  const std::string folder = folderOf(userID, saveID);
  // What may still be read of heads. Each head read takes its length off, and once room is
  // negative the others aren't opened and their boxes stay unticked. With room for 100 and heads
  // of 60, the first leaves 40, the second -20, and the third is skipped.
  int room = SlotSaves::MostOfHeads;
  for (const fs::path file : CopiedSaves::below(folder)) {
    int length = 0;
    auto& entry = *as<UI::InGame::UI_FixSaveLable>(UIInfo->files()->addItemFromPool());
    const bool isMap = CopiedSaves::isMap(file);
    const fs::path place = file.lexically_relative(folder);
    // For a map at 5/maps/Hill/a.save this shows 5/Hill; another save shows its whole path below
    // the slot.
    entry.set_title((isMap ? *place.begin() / place.parent_path().filename() : place).string());  // its day and name
    entry.onClick().set([=] { offer(file); });
    entry.automaticBox()->set_visible(!isMap);
    if (isMap) continue;
    // The player finds each of them here, even where a stranger's heads are too long to be read all.
    entry.automaticBox()->set_selected(room >= 0 && GameUlt::GetSaveHead(file.string(), length)->Type == Automatic);
    room -= length;
    entry.automaticBox()->onClick().set([=, this](UI::Event* event) {
      // The box lies within the row, whose own click would ask whether to add the save to the
      // list.
      event->stop();
      if (turnOver(file)) Prompt::tip(TFMgr::Get("修改存档成功!"));
      // Other saves may have changed too. After a failure this puts the tick back to what the head
      // says.
      ShowSaves(userID, saveID);
    });
  }
}

// A game with one main save is listed, and no other. So another save takes the place of one that becomes automatic, and
// the other way round. What was the main save loses the name by which the game knows its own: it never deletes it.
bool Wnd_FixSave::turnOver(const fs::path& file) {
  // Reads the head afresh and changes only type and name, so the rest is written back as it was.
  // False means that the file couldn't be written.
  const auto turn = [](const fs::path& save, int type, const Str& name) {
    auto head = GameUlt::GetSaveHead(save.string());
    head->Type = type;
    head->file = name;
    return RewriteHead(save.string(), head);
  };
  const Ref head = GameUlt::GetSaveHead(file.string());
  const bool wasMain = head->Type == 0;
  const SlotSaves slot(file.parent_path(), head->SaveID);
  // Candidates for becoming the main save, the preferred one last: automatic saves first, then
  // main ones, without this file and without broken heads. The partition then moves those for
  // which isPlayers holds to the front, so back() picks one of them only when there is no other.
  std::vector<SlotSaves::Save> successors = slot.automatic;
  successors.insert(successors.end(), slot.main.begin(), slot.main.end());
  std::erase_if(successors, [&](auto& save) { return save.file == file || save.head->V < 0; });
  std::ranges::stable_partition(successors, &SlotSaves::Save::isPlayers);
  // With no other save to change places with, this one just switches its own type.
  if (successors.empty() || head->V < 0) return turn(file, wasMain ? Automatic : 0, file.stem().string());

  // The save that is the main one afterwards: the successor if this file was it, otherwise this
  // file.
  const fs::path main = wasMain ? successors.back().file : file;
  const fs::path lives = slot.main.empty() ? fs::path() : SlotSaves::livesOf(slot.main[0].file);
  // The old main saves step down before the new one is raised, so a failure here ends the swap
  // before another save gets type 0.
  for (auto& save : wasMain ? std::vector<SlotSaves::Save>{{file, head}} : slot.main)
    if (save.head->Type == 0 && save.head->V >= 0 && !turn(save.file, Automatic, {})) return false;
  if (!turn(main, 0, main.stem().string())) return false;
  // What livesOf names for the old main save goes over to the new one, unless that has its own
  // already. The error code keeps rename from throwing, and the swap counts as done even if the
  // move fails.
  std::error_code none;
  if (const fs::path place = SlotSaves::livesOf(main); isThere(lives) && !isThere(place))
    fs::rename(lives, writable(place.string()), none);
  return true;
}

bool Wnd_FixSave::RewriteHead(const Str& filepath, SaveHead* head) {
  try {
    SaveMgr::writeHead(filepath, head);
    return true;
  } catch (const std::exception&) {
    // The exception ends here as false, which lets turnOver stop halfway.
    KLog::Err("{0}", TFMgr::Get("路径为:{0}的save文件.无法解密,可能因为文件已损坏", {filepath}));
    return false;
  }
}

// The texts are taken by value, because a coroutine goes on after its caller's variables are gone.
Task<> Wnd_FixSave::PackFile(Str userId, Str saveID) {
  const std::string folder = folderOf(userId, saveID), archive = (fs::path(folder) / saveID.str()).string();
  const SlotSaves slot(folder, toValue<int64_t>(saveID));
  if (!slot.isSound()) {
    // With exactly one main save, that save is the trouble and is named; otherwise the number of
    // them is.
    const int count = int(slot.main.size());
    Prompt::tip(count == 1 ? TFMgr::Get("这不是完好的存档：\n{0}", {Str(slot.main[0].file.string())})
                           : TFMgr::Get("主存档数量为{0},无法打包", {count}));
    co_return;
  }
  const std::vector<std::string> files = slot.filesToPack();
  Ref<Wnd_Message> progress = Wnd_Message::Show(TFMgr::Get("开始打包"));
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::CloudSaveEvent, {0, 0});
  // The callback holds its own reference to the message, so it can report for as long as the
  // packing runs.
  ZipHelper::FileDone report = [progress](int file, int count, int64_t done, int64_t size) {
    progress->UpdateShow(TFMgr::Get("正在打包存档文件({0}/{1}):{2}/{3}(此过程不消耗流量)", {file, count, done, size}));
  };
  std::string noPassword;
  // The good news is prepared first and replaced on failure, so both ways close the progress
  // message and tell the result.
  Str result = TFMgr::Get(
      "存档已打包成一个文件，可以拷给别人。对方把它放进saves文件夹，再在这个窗口里点它，就能加入存档列表：\n{0}",
      {archive});
  try {
    co_await ZipHelper::IZipFiles(files, archive, noPassword, 6, report);
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    result = TFMgr::Get("保存失败：{0}", {archive});
  }
  progress->Close();
  Prompt::tell(result);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_fix_save.inc"
