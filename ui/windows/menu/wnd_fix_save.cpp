#include "ui/windows/menu/wnd_fix_save.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/text/format.h"
#include "core/text/lines.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/own_folder.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "save/save_mgr.h"
#include "save/slot_archive.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_FixSaveLable.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {
namespace {

namespace fs = std::filesystem;
constexpr int Automatic = 1;

std::string folderOf(const Str& user = {}, const Str& slot = {}) {
  return (fs::path(GFileUtil::LocateFile("saves")) / user.str() / slot.str()).string();
}

std::vector<fs::path> entriesOf(const std::string& folder, std::string_view ending = {}) {
  std::vector<fs::path> found;
  for (auto& entry : entriesIn(folder))
    if (entry.path().string().ends_with(ending)) found.push_back(entry.path());
  std::ranges::sort(found);
  return found;
}

Ref<SaveHead> headOf(const fs::path& file) {
  int length = 0;
  return GameUlt::GetSaveHead(file.string(), length);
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
  if (int found = findCopied()) Prompt::tip(TFMgr::Get("找回了{0}个存档，关上这里便能看到。", {found}));
  // A player without an account has the slots in the top folder.
  GFileUtil::GetSaveFolder() == GFileUtil::LocateFile("saves") ? FetchAllSaveByUserID({}) : FetchAllUser();
}

void Wnd_FixSave::OnHide() {
  SingletonWindowEx::OnHide();
  if (auto list = Wnd_NewSave::shown()) list->UpdateSaveFile();
}

void Wnd_FixSave::listFolders(const std::string& parent, const Action<Str>& open) {
  UIInfo->files()->removeChildrenToPool();
  UIInfo->exportButton()->set_visible(false);
  UIInfo->saves()->removeChildrenToPool();
  for (auto& folder : entriesOf(parent)) {
    Str name = folder.filename().string();
    const bool numbered =
        std::isdigit(static_cast<unsigned char>(name.sv().front()));  // "3", or "1_google" for a player
    if (!isFolder(folder) || !numbered) continue;
    auto& entry = *as<UI::InGame::UI_LoadLable>(UIInfo->saves()->addItemFromPool());
    entry.set_title(name);
    entry.set_selected(false);
    entry.deleteButton()->set_visible(false);
    entry.m_error->set_visible(false);
    entry.onClick().set([open, name] { open(name); });
  }
}

void Wnd_FixSave::FetchAllUser() {
  UIInfo->m_Mode->set_selectedIndex(0);
  listFolders(folderOf(), [this](Str user) { FetchAllSaveByUserID(user); });
}

void Wnd_FixSave::FetchAllSaveByUserID(const Str& userID) {
  UIInfo->m_Mode->set_selectedIndex(1);
  listFolders(folderOf(userID), [this, userID](Str slot) { ShowSaves(userID, slot); });
}

static bool belongsToSlot(const fs::path& file) { return SlotArchive::holds(file) || file.filename() == "cache"; }

// Saves that were copied by hand get a folder with a number: that of their game, if nothing is there.
static int64_t giveFolder(int64_t game, const std::vector<fs::path>& files, bool theyStay = false) {
  constexpr int64_t LastWithRoomBehind = INT64_MAX - 1'000'000;  // a stranger's save can name the last number there is
  const fs::path saves = GFileUtil::GetSaveFolder();
  int64_t id = std::clamp<int64_t>(game, SlotArchive::LeastByClock, LastWithRoomBehind);
  while (isThere((saves / std::to_string(id)).string())) ++id;
  const fs::path folder = saves / std::to_string(id);
  for (auto& file : files) theyStay ? readable(file) : writable(file);
  fs::create_directory(writable(folder));
  if (theyStay) try {
      for (auto& file : files) {
        if (isFolder(file)) continue;  // pictures of maps, which are painted again
        const fs::path copy = folder / file.filename();
        fs::copy(file, copy);
        fs::last_write_time(copy, fs::last_write_time(file));
        // From a disk that can only be read it brings such rights along.
        fs::permissions(copy, fs::perms::owner_write, fs::perm_options::add);
      }
    } catch (const std::exception&) {
      fs::remove_all(folder);  // the disk may be full
      throw;
    }
  else
    for (auto& file : files) fs::rename(writable(file), writable(folder / file.filename()));
  return id;
}

// Which saves in a folder of the player's own have a slot already: they stay there as his backups, and would be found
// again each time. Once he has deleted the slot, they count as new.
class ListedBackups {
 public:
  ListedBackups() : record_(fs::path(GFileUtil::GetSaveFolder()) / ".backups") {  // his own folders may be read-only
    const std::string lines = readFile(record_.string()).value_or("");
    for (std::string_view rest = lines, line; nextLine(rest, line);) {
      const size_t end = std::min(line.find(' '), line.size());
      if (isThere(fs::path(GFileUtil::GetSaveFolder()) / line.substr(0, end)))
        slots_[std::string(line.substr(end))] = line.substr(0, end);
    }
  }
  bool holds(const fs::path& file) const { return slots_.contains(nameOf(file)); }
  void add(const fs::path& file, int64_t slot) { slots_[nameOf(file)] = std::to_string(slot); }
  void write() const {
    std::string lines;
    for (auto& [name, slot] : slots_) lines += slot + name + "\n";
    writeFile(record_.string(), lines);
  }

 private:
  // A later file of the same name is another backup.
  static std::string nameOf(const fs::path& file) {
    return " " + std::to_string(KeptAge::of(file)) + " " + file.filename().string();
  }
  fs::path record_;
  std::map<std::string, std::string> slots_;
};

// Each game gets a folder of its own. Whatever else lies beside copied saves stays: it may be the player's made items,
// or another account's games.
static void giveFolders(const fs::path& copied, std::set<int64_t>& given) {
  const bool whole = isFolder(copied);
  std::optional<ListedBackups> listed;
  if (whole) listed.emplace();
  std::map<int64_t, std::vector<fs::path>> games;
  std::vector<fs::path> others;  // biographies and pictures, and saves that can't be read
  const fs::path lives = fs::path(copied).replace_extension(".qmnb");
  for (auto& file : whole ? entriesOf(copied) : isFile(lives) ? std::vector{copied, lives} : std::vector{copied}) {
    if (listed && listed->holds(file)) continue;
    const auto head = file.extension() == ".save" ? headOf(file) : nullptr;
    if (head && head->V > 0)
      games[head->SaveID].push_back(file);
    else if (belongsToSlot(file))
      others.push_back(file);
  }
  if (games.empty()) return;
  for (auto& other : others) {  // biographies go with their save
    const auto belongs = [&](auto& game) {
      return std::ranges::count(game.second, other.stem(), [](auto& save) { return save.stem(); }) > 0;
    };
    const auto found = std::ranges::find_if(games, belongs);
    (found == games.end() ? games.rbegin()->second : found->second).push_back(other);
  }
  if (listed) listed->write();  // what can't be remembered would be copied each time
  for (auto& [game, files] : games) {
    const int64_t slot = giveFolder(game, files, whole);
    given.insert(slot);
    if (!listed) continue;
    SlotArchive::bringToDisk(GFileUtil::GetSaveFolder());
    for (auto& file : files) listed->add(file, slot);
    listed->write();
  }
}

static void openPacked(const fs::path& archive, int64_t game, std::set<int64_t>& given) {
  const std::string folder = writable(archive.parent_path() / ("." + std::to_string(game) + ".unpacking"));
  fs::remove_all(folder);
  std::vector<fs::path> files;
  if (ZipHelper::UnZip(archive.string(), folder, {}, SlotArchive::Largest)) files = entriesOf(folder);
  if (files.size() == 1 && isFolder(files[0])) files = entriesOf(files[0].string());  // packed by a file manager
  std::erase_if(files, [](auto& file) { return !SlotArchive::holds(file); });
  if (std::ranges::any_of(files, [](auto& file) { return file.extension() == ".save" && headOf(file)->V > 0; })) {
    const int64_t slot = giveFolder(game, files);
    given.insert(slot);
    SlotArchive::bringToDisk(GFileUtil::GetSaveFolder());
    // Where it lies with whoever has packed it: else it would be found again.
    fs::rename(archive, fs::path(GFileUtil::GetSaveFolder()) / std::to_string(slot) / archive.filename());
  }
  fs::remove_all(folder);
}

// The player's own copies of automatic saves have names of theirs, or are read-only, and stay.
static bool isOwnCopy(const SaveHead& head, const fs::path& file) {
  return head.Type == Automatic && (head.file != Str(file.stem().string()) || SlotArchive::isProtected(file));
}

// Copies of several games can lie in a folder that has a number already, such as "2026".
static void partGames(const fs::path& folder, int64_t id, std::set<int64_t>& given) {
  std::map<int64_t, std::vector<fs::path>> games;
  for (auto& file : entriesOf(folder, ".save"))
    if (auto head = headOf(file); head->V > 0) games[head->SaveID].push_back(file);
  if (games.size() < 2) return;
  const int64_t stays = games.contains(id) ? id : games.rbegin()->first;
  for (auto& [game, files] : games)
    if (game != stays) given.insert(giveFolder(game, files));
}

// A slot has one main save and a few automatic ones, or it isn't listed, and what is too much gets lost. The player's
// own copies become games of their own.
static void partCopies(const fs::path& folder, int64_t id, std::set<int64_t>& given) {
  std::vector<std::tuple<int64_t, int64_t, fs::path>> main, automatic;  // of two that are alike, the older file stays
  for (auto& file : entriesOf(folder, ".save"))
    if (auto head = headOf(file); head->V > 0 && !isOwnCopy(*head, file))
      (head->Type == Automatic ? automatic : main).emplace_back(head->SaveTicks, -KeptAge::of(file), file);
  const auto keep = [&](auto& saves, size_t most) {
    std::ranges::sort(saves, std::greater());
    for (size_t i = most; i < saves.size(); ++i) given.insert(giveFolder(id, {std::get<fs::path>(saves[i])}));
  };
  keep(main, 1);
  keep(automatic, SaveMgr::MaxAutoSave);
}

// Only saves that name their folder are listed, and only if one of them isn't automatic. Copied ones may lack both, and
// a main save may have been deleted by mistake.
bool Wnd_FixSave::mend(const fs::path& folder, int64_t id, bool copied) {
  fs::path newest;
  Ref<SaveHead> newestHead;
  bool hasMainSave = false;
  for (auto& file : entriesOf(folder.string(), ".save")) {
    Ref head = headOf(file);
    hasMainSave |= head->Type != Automatic;
    if (head->V <= 0) continue;
    if (std::exchange(head->SaveID, id) != id) copied |= RewriteHead(file.string(), head);
    const int64_t newer = newestHead ? newestHead->SaveTicks - head->SaveTicks : -1;
    if (newer > 0 || (newer == 0 && isOwnCopy(*head, file))) continue;  // the player's own copy stays as it is
    newest = file;
    newestHead = head;
  }
  if (hasMainSave || !newestHead) return copied;
  newestHead->Type = 0;
  return RewriteHead(newest.string(), newestHead);
}

// A short number that none of the saves inside names is a name of the player's own.
static std::optional<int64_t> slotIn(const fs::path& entry) {
  const auto id = isFolder(entry) ? SaveMgr::slotIn(entry.filename().string()) : std::nullopt;
  if (!id || *id >= SlotArchive::LeastByClock) return id;
  const auto saves = entriesOf(entry.string(), ".save");
  return std::ranges::any_of(saves, [&](auto& save) { return headOf(save)->SaveID == *id; }) ? id : std::nullopt;
}

int Wnd_FixSave::findCopied() {
  int found = 0;
  std::set<int64_t> given;
  const std::string saves = GFileUtil::GetSaveFolder();
  const auto eachEntry = [&](auto act) {
    for (auto& entry : entriesOf(saves)) try {
        act(entry);
      } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  };
  eachEntry([&](auto& entry) {
    if (auto game = SlotArchive::packedSlot(entry)) openPacked(entry, *game, given);
  });
  eachEntry([&](auto& entry) {
    const bool isCopied = isFolder(entry) ? !slotIn(entry) : entry.extension() == ".save";
    const bool isHidden = entry.filename().string().starts_with('.');  // a slot that is being replaced
    if (isCopied && !isHidden) giveFolders(entry, given);
  });
  eachEntry([&](auto& entry) {
    if (auto id = slotIn(entry)) partGames(entry, *id, given);
  });
  eachEntry([&](auto& entry) {
    if (auto id = slotIn(entry)) partCopies(entry, *id, given);
  });
  eachEntry([&](auto& entry) {
    if (auto id = slotIn(entry)) found += mend(entry, *id, given.contains(*id));
  });
  return found;
}

void Wnd_FixSave::ShowSaves(const Str& userID, const Str& saveID) {
  UIInfo->exportButton()->set_visible(true);
  UIInfo->exportButton()->onClick().set([=] { GameWatch::Instance()->StartMonoCoroutine(PackFile(userID, saveID)); });
  UIInfo->files()->removeChildrenToPool();
  int mainSaves = 0;
  for (auto& file : entriesOf(folderOf(userID, saveID), ".save")) {
    auto head = headOf(file);
    mainSaves += head->Type != Automatic;
    auto& entry = *as<UI::InGame::UI_FixSaveLable>(UIInfo->files()->addItemFromPool());
    entry.set_title(file.filename().string());
    entry.automaticBox()->set_selected(head->Type == Automatic);
    entry.automaticBox()->onClick().set([=, this] {
      auto head = headOf(file);
      head->Type = head->Type == 0 ? Automatic : 0;
      if (RewriteHead(file.string(), head)) Prompt::tip(TFMgr::Get("修改存档成功!"));
      ShowSaves(userID, saveID);
    });
  }
  if (mainSaves != 1) Prompt::tip(TFMgr::Get("这个文件夹里要有且只有一个文件没有勾选“自动”，它才会出现在存档列表里。"));
}

bool Wnd_FixSave::RewriteHead(const Str& filepath, SaveHead* head) {
  try {
    SaveMgr::writeHead(filepath, head);
    return true;
  } catch (const std::exception&) {
    KLog::Err("{0}", TFMgr::Get("路径为:{0}的save文件.无法解密,可能因为文件已损坏", {filepath}));
    return false;
  }
}

void Wnd_FixSave::AlignSaves(const Str& userId, const Str& saveID, Out<int> mainSaveCount) {
  std::vector<std::pair<int64_t, fs::path>> automatic;
  mainSaveCount = 0;
  for (auto& file : entriesOf(folderOf(userId, saveID), ".save")) {
    auto head = headOf(file);
    if (head->Type != Automatic)
      ++mainSaveCount;
    else if (!isOwnCopy(*head, file))
      automatic.emplace_back(head->SaveTicks, file);
  }
  std::ranges::sort(automatic, std::greater());
  std::error_code gone;
  for (size_t i = SaveMgr::MaxAutoSave; i < automatic.size(); ++i) fs::remove(writable(automatic[i].second), gone);
}

Task<> Wnd_FixSave::PackFile(Str userId, Str saveID) {
  int mainSaves = 0;
  AlignSaves(userId, saveID, mainSaves);
  if (mainSaves != 1) {
    Prompt::tip(formatText(TFMgr::Get("主存档数量为{0},无法打包"), mainSaves));
    co_return;
  }
  std::string folder = folderOf(userId, saveID), archive = (fs::path(folder) / saveID.str()).string();
  std::vector<std::string> files;
  for (auto& file : entriesOf(folder))
    if (SlotArchive::holds(file)) files.push_back(file.string());
  Ref<Wnd_Message> progress = Wnd_Message::Show(TFMgr::Get("开始打包"));
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::CloudSaveEvent, {0, 0});
  ZipHelper::FileDone report = [progress](int file, int count, int64_t done, int64_t size) {
    progress->UpdateShow(TFMgr::Get("正在打包存档文件({0}/{1}):{2}/{3}(此过程不消耗流量)", {file, count, done, size}));
  };
  std::string noPassword;
  Str result =
      TFMgr::Get("存档已打包成一个文件，可以拷给别人。对方把它放进saves文件夹，再打开这个窗口就能玩：\n{0}", {archive});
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
