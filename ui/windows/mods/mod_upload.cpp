/*
 * Turns a folder into a mod that can be passed on: pictures, Info.json and cleaned names. An
 * editor gets a folder from newFolder(), writes into it and calls share(), which describes it and
 * hands the record to DoUpLoadMod(). That one copies the pictures, writes the record and reports
 * back that nothing was sent. If writing fails, the player is told and a folder directly under
 * Uploads is removed again.
 */
#include "ui/windows/mods/mod_upload.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "game/game_watch.h"
#include "mods/made_by_player.h"
#include "mods/mod_flag.h"
#include "mods/mods_mgr.h"
#include "mods/own_folder.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Str ModUpload::newFolder(const Str& name) {
  std::string plain = name.str();
  // Without separators and dots the name can't lead out of Uploads: "a/b.c" becomes "abc", and the
  // folder "abc-1", or "abc-2" if that one exists.
  std::erase_if(plain, [](char c) { return c == '/' || c == '\\' || c == '.' || c == '\0'; });
  fs::path uploads = GFileUtil::LocateFile("Uploads");
  for (int number = 1;; ++number)
    if (fs::path folder = uploads / (plain + "-" + std::to_string(number)); !isThere(folder)) {
      makeFolders(folder.string());
      return folder.string();
    }
}

void ModUpload::UpdateFile(ModData* uploadmod) { writeFile(uploadmod->Path.str() + "/Info.json", toJson(uploadmod)); }

void ModUpload::copyPictures(ModData& mod) {
  // All are read before any is written: the former main picture may have become a further one.
  std::vector<std::pair<std::string, std::string>> copies;
  // A picture that can't be read is left out of the copies, and the others are still written.
  auto copy = [&](const Str& source, const std::string& name) {
    if (auto bytes = readFile(source.str())) copies.emplace_back(name, std::move(*bytes));
  };
  if (!mod.PreviewLoacl.empty()) copy(mod.PreviewLoacl, ModData::MainPicture);
  if (mod.itempreviewlist) {
    mod.Previews = List<Str>::make();
    // Pictures from different folders may share a file name: a second "a.png" becomes "_a.png".
    // The main picture's name is kept free in the same way.
    for (auto& source : mod.itempreviewlist) {
      std::string name = fs::path(source.str()).filename();
      while (name == ModData::MainPicture || mod.Previews.Contains(name)) name.insert(0, "_");
      copy(source, name);
      mod.Previews.Add(name);
    }
    mod.itempreviewlist = List<Str>::make();
  }
  for (auto& [name, bytes] : copies) writeFile(mod.Path.str() + "/" + name, bytes);
}

static Str whyClosed() {
  return GameWatch::Instance()->gmod == GameWatch::GMode::WG
             ? TFMgr::Get("由于WeGame平台模组上传功能正在维护中，暂不可上传模组。")
             : Str("");
}

bool ModUpload::isClosed() {
  const Str why = whyClosed();
  if (!why.empty()) Prompt::tell(why);
  return !why.empty();
}

void ModUpload::DoUpLoadMod(ModData* uploadmod, const Done& action) {
  Ref mod = uploadmod;
  if (!TFMgr::Instance->get_IsSimpleChinese() && !mod->Tags.Contains(ModData::NotChinese))
    mod->Tags.Add(ModData::NotChinese);
  // Asked before anything is written, so a closed upload leaves the folder as it was, and `action`
  // isn't called.
  if (isClosed()) return;
  // Other mods name this one in a list with commas.
  for (Str* text : {&mod->Author, &mod->Name, &mod->DisplayName}) {
    // "Sword, Shield" becomes "Sword Shield"; a comma left in would split the name in two when
    // that list is read.
    std::string plain = text->str();
    std::erase(plain, ',');
    *text = plain;
  }
  try {
    // The pictures go first, because copyPictures() fills the list of previews that Info.json then
    // records.
    copyPictures(*mod);
    UpdateFile(mod);
  } catch (const std::exception& e) {
    KLog::Err("{0}\n{1}", e.what(), mod->Path);
    // After a failed write `action` isn't called either.
    dropUnfinished(mod->Path);
    return tellUnwritable(e);
  }
  if (action) action(mod, false);
}

void ModUpload::share(ModData* record, const Str& folder, const List<Str>& tags, const Str& name, const Str& desc,
                      const List<Str>& pictures, const Action<>& done) {
  Ref<ModData> mod;
  try {
    mod = OwnFolder::describe(record->get_uID(), folder, tags, name, desc);
  } catch (const std::exception& e) {
    dropUnfinished(folder);
    return tellUnwritable(e);
  }
  // DoUpLoadMod() writes pictures and Info.json to this path, so it has to be set before the call.
  mod->Path = folder;
  mod->PreviewLoacl = record->PreviewLoacl;
  mod->Version = record->Version;
  mod->ParentModInfo = record->ParentModInfo;
  mod->itempreviewlist = pictures.copy();
  // `done` runs only when the folder was written completely, not when uploads are closed or a
  // write has failed.
  DoUpLoadMod(mod, [done](ModData* prepared, bool sent) {
    if (!sent) tellNotSent(prepared);
    done();
  });
}

void ModUpload::addNeeded(List<Str>& mods, const Str& flag) {
  const ModData* mod = ModsMgr::Instance->Mods.get(modNameIn(flag));
  // A flag whose mod isn't in use adds nothing, nor does one whose mod lies among the player's own
  // makings. Each needed mod is entered once.
  if (mod && !MadeByPlayer::holds(mod->Path.sv()) && !mods.Contains(mod->entry())) mods.Add(mod->entry());
}

Str ModUpload::whyNotShared(int ticked, const char* tooMany) {
  constexpr int MostAtOnce = 20;
  if (ticked == 0) return TFMgr::Get("未选择需要上传的内容");
  // 20 entries still pass, 21 get the text `tooMany`. The closed platform is asked about last.
  return ticked > MostAtOnce ? TFMgr::Get(tooMany) : whyClosed();
}

void ModUpload::tellUnwritable(const std::exception& why) {
  Prompt::tell(TFMgr::Get("无法写入模组的文件夹：\n{0}", {Str(why.what())}));
}

void ModUpload::dropUnfinished(const Str& folder) {
  const fs::path place = fs::path(folder.str()).lexically_normal();
  const fs::path uploads = fs::path(GFileUtil::LocateFile("Uploads")).lexically_normal();
  // Only a direct child of Uploads may go. "Uploads/a-1" passes, a mod's folder elsewhere doesn't.
  // "Uploads/a-1/.." becomes "Uploads/", whose parent path is Uploads itself, so the test for a
  // file name has to stop it.
  if (place.parent_path() != uploads || !place.has_filename()) return;
  try {
    fs::remove_all(removable(place.string()));
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

void ModUpload::tellNotSent(ModData* uploadmod) {
  Prompt::tell(
      TFMgr::Get("没有可用的分享服务，内容并未发送。它保存在下面的文件夹里，复制到任何玩家的 Mods "
                 "文件夹，由他启用后即可使用：\n{0}",
                 {uploadmod->Path}));
}

}  // namespace Tolvaran

#include "ui/windows/mods/mod_upload.inc"
