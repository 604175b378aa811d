// The ticked blueprints become one mod.
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "defs/dl_control.h"
#include "defs/thing_aspects.h"
#include "game/enums/dlc.h"
#include "game/game_watch.h"
#include "ui/blueprints/blueprint_editor.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/mods/mod_upload.h"
#include "ui/windows/mods/wnd_creat_update.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// Throws what went wrong.
static void DoCreat(const BlueprintData& stored, const Str& modFolder) {
  // The copy takes its parts from the file, not from memory. Only the copy gets the new mark and
  // path, so the stored record stays the player's own and can still be changed after sharing.
  Ref<BlueprintData> copy = BlueprintMgr::copyOf(stored);
  copy->creat = BlueprintData::Shared;
  copy->filepath = modFolder + BlueprintMgr::get_SubPath() + "/" + std::to_string(copy->id);
  std::string error = BlueprintMgr::write(*copy, copy->filepath.str());
  // The copy's path must be changed before this, since its picture belongs in the mod's folder. It
  // is copied only once the text is written, and the first error is the one thrown.
  if (error.empty()) error = FileTools::CopyFile(stored.GetTexPath(false).str(), copy->GetTexPath(false).str());
  if (!error.empty()) throw std::runtime_error(error);
}

// Gives the first reason it finds, so one unfit blueprint holds back the whole selection. The
// number is tested before any blueprint is looked up.
Str BlueprintEditor::whyNotShared() const {
  Str number = ModUpload::whyNotShared(selectlist.Count(), "单次上传的建筑蓝图最多允许 20 个");
  if (!number.empty()) return number;
  for (int key : selectlist) {
    auto stored = BlueprintMgr::GetBlueprintData(key);
    if (!stored) return TFMgr::Get("蓝图丢失！");
    if (stored->CheckMod()) return TFMgr::Get("{0} 中含有来自模组的建筑或物品", {stored->get_GetDisplayname()});
    // The mod is made from the stored record and its file, so a name that has only been typed in
    // would be missing from it.
    if (modifydatadic.ContainsKey(key)) return TFMgr::Get("上传的内容中有未保存的建筑蓝图，请先保存");
    if (!stored->CheckBlueSize()) return TFMgr::Get("{0} 蓝图规格超限，无法上传", {stored->get_GetDisplayname()});
  }
  return {};
}

void BlueprintEditor::UploadData() {
  if (Str reason = whyNotShared(); !reason.empty()) return Prompt::tell(reason);
  List<Str> pictures;
  for (int key : selectlist)
    if (Str picture = BlueprintMgr::GetBlueprintData(key)->GetTexPath(false); liesHere(picture.str()))
      pictures.Add(picture);
  Str name = BlueprintMgr::GetBlueprintData(selectlist[0])->get_GetDisplayname();
  if (selectlist.Count() > 1) name += TFMgr::Get("等建筑蓝图");
  // The Ref keeps the editor alive for as long as the window holds this function, even if Quit has
  // let go of the instance by then.
  auto share = [self = Ref(this)](Str title, Str desc, ModData* data, List<Str> further) {
    GameWatch::Instance()->StartMonoCoroutine(DoUploadData(self, title, desc, data, further));
  };
  Wnd_CreatUpdate::Show(share, name, pictures);
}

Task<> BlueprintEditor::DoUploadData(Ref<BlueprintEditor> self, Str name, Str desc, Ref<ModData> data,
                                     List<Str> itempreviewpaths) {
  Str folder, text = TFMgr::Get("[简介]\r\n") + "    " + desc + TFMgr::Get("\r\n[内容]") + "\r\n";
  List<DLC> haveDLC;
  try {
    folder = ModUpload::newFolder(name);
    // The loop can pause at co_await, and ticks may change meanwhile, so it walks over a copy.
    for (int key : self->selectlist.copy()) {
      Ref<BlueprintData> stored = BlueprintMgr::GetBlueprintData(key);
      Str notice = TFMgr::Get("建筑蓝图 {0} 数据写入中...", {stored->get_GetDisplayname()});
      co_await MadeContent::announce(notice);
      text += "    " + stored->get_GetDisplayname() + "\r\n";
      DoCreat(*stored, folder);
      BlueprintData::PackThings ofPacks;
      stored->CheckBuildOrItem(ofPacks);
      // Packs are gathered across the blueprints: one that three of them use is named once in the
      // text.
      for (auto& [pack, things] : ofPacks)
        if (!haveDLC.Contains(DLC(pack))) haveDLC.Add(DLC(pack));
    }
  } catch (const std::exception& e) {
    // The folder's name is declared outside the try so that it is known here; it is still empty if
    // newFolder threw. One failure drops the whole mod, while the ticks stay for another attempt.
    ModUpload::dropUnfinished(folder);
    Prompt::tell(formatText("Save Fail:{0}", e.what()));
    co_return;
  }

  for (DLC pack : haveDLC) text += TFMgr::Get("\n此模组含有DLC{0}的内容", {DLControl::GetDLCName(pack)});
  List<Str> tags{ModData::OtherWorld, "Blueprint"};
  if (haveDLC.Contains(DLC::Vorrel)) tags.Add("VORRELDLC");
  if (haveDLC.Contains(DLC::Halvik)) tags.Add("ZEVEZEROR");
  // The ticks are cleared only in this callback, which a failure above never hands over.
  ModUpload::share(data, folder, tags, name, text, itempreviewpaths, [self] {
    self->selectlist.Clear();
    self->Uplist(false);
  });
}

}  // namespace Tolvaran
