// The ticked items become one mod.
#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/made_folders.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "things/made_items/custom_item_mgr.h"
#include "things/thing_mgr.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/mods/mod_upload.h"
#include "ui/windows/mods/wnd_creat_update.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// What the player has written in the same folder by hand, under the same name, stays.
static bool isWrittenByHand(const std::string& settings, CustomItemMgr::File kind, const Str& name) {
  // A missing file answers false, and so does one with DownMod at 1, the mark that giveAlong sets.
  // Any other file found there counts as the player's.
  const auto text = readFile(settings + MadeFolders::KindsOfItems[kind] + name.str() + ".xml");
  return text && text->find("<DownMod>1</DownMod>") == text->npos;
}

// Marked as somebody else's: the editor of the player who gets it won't show it. Throws what went wrong, and answers
// whether the player's files still have it.
bool CustomItemEditor::giveAlong(const CustomItemData& stored, const Str& folder) {
  auto& store = *CustomItemMgr::get_Instance();
  const std::string settings = folder.str() + "/Settings";
  auto copy = CustomItemMgr::asWritten(stored);
  if (!copy) return false;
  const auto kind = copy->EDef ? CustomItemMgr::Manual : CustomItemMgr::Thing;
  // The player's file takes the place of the item, so the upload goes on. The effect isn't written
  // either in this case.
  if (isWrittenByHand(settings, kind, copy->Name)) return true;
  (copy->EDef ? copy->EDef->DownMod : copy->TDef->DownMod) = 1;
  Str error = store.Save2Xml(copy, settings);
  // The effect has a file of its own and gets the same mark. One written by hand is left alone,
  // though the item itself has been written.
  auto effect = CustomItemMgr::effectAsWritten(copy->get_Modifier());
  if (effect && error.isNull() && !isWrittenByHand(settings, CustomItemMgr::Effect, effect->Name)) {
    effect->FromModifier = nullptr;
    effect->DownMod = 1;
    error = store.Save2Xml(effect.get(), settings);
  }
  if (!error.isNull()) throw std::runtime_error(error.str());
  return true;
}

// Nobody can make it without the mods whose things it takes, or whose workshop makes it; nor elixirs that a manual
// teaches without theirs.
static void addNeededMods(List<Str>& mods, const CustomItemData& item) {
  const auto add = [&](g_emThingType type, const Str& name) {
    const ThingDef* def = ThingMgr::Instance->GetDef(type, name, false);
    // The player's own items need no other mod: addLinked has already put costs and taught elixirs
    // of his among those given along.
    if (def && !CustomItemMgr::get_Instance()->CheakExist(name)) ModUpload::addNeeded(mods, def->FromMod);
  };
  if (auto making = item.making())
    for (auto& cost : making->CostItems) add(g_emThingType::Item, cost->name);
  if (auto ways = item.TDef ? item.TDef->ProduceMode.get() : nullptr)
    for (auto& workshop : ways->ProduceBuildings) add(g_emThingType::Building, workshop->Building);
  if (item.EDef)
    for (auto& formula : item.EDef->Dans)
      if (auto recipe = PracticeMgr::Instance->GetDanFormulaDef(formula)) add(g_emThingType::Item, recipe->ItemName);
}

void CustomItemEditor::UploadData() {
  Str number = ModUpload::whyNotShared(selectlist.Count(), "单次上传的物品最多允许 20 个");
  if (!number.empty()) return Prompt::tell(number);
  // The mod is written from the stored items, so unsaved changes would be missing from it without
  // notice.
  for (auto& key : selectlist)
    if (modifydatadic.ContainsKey(key)) return Prompt::tell(TFMgr::Get("上传的内容中有未保存的物品，请先保存"));
  Str name = asEdited(selectlist[0])->GetItemDisplayName();
  if (selectlist.Count() > 1) name += TFMgr::Get("等物品");
  Wnd_CreatUpdate::Show(
      [self = Ref(this)](Str title, Str desc, ModData* data, List<Str> pictures) {
        // The captured reference keeps the editor alive until the dialog answers, however long the
        // player takes.
        GameWatch::Instance()->StartMonoCoroutine(DoUploadData(self, title, desc, data, pictures));
      },
      name);
}

// Arguments come by value or as references that hold their object, because the coroutine goes on
// after its caller has returned. Writing can fail at any item; then the whole folder is given up
// and the ticks stay, so that the player can try again.
Task<> CustomItemEditor::DoUploadData(Ref<CustomItemEditor> self, Str name, Str description, Ref<ModData> record,
                                      List<Str> pictures) {
  Str folder,
      text = TFMgr::Get("[简介]\r\n") + "    " + description + TFMgr::Get("\r\n[内容]") + "\r\n" + "[align=center]\r\n";
  List<Str> tags{ModData::OtherWorld, "ItemToOtherWorld"};
  try {
    folder = ModUpload::newFolder(name);
    // A copy, so that linked items don't appear ticked in the editor, and ticks changed during a
    // wait don't disturb the loop.
    List<Str> items = self->selectlist.copy();
    addLinked(items);
    // Starts from an empty list, so that only the items written below decide which mods are
    // needed.
    record->ParentModInfo = List<Str>::make();
    for (auto& key : items) {
      // Held across the wait below, during which the store could replace the item.
      Ref<CustomItemData> stored = CustomItemMgr::get_Instance()->stored(key);
      Str notice = TFMgr::Get("自定义物品 {0} 数据写入中...", {stored->GetItemDisplayName()});
      co_await MadeContent::announce(notice);
      // An item that yields nothing to write ends the upload in the same way as a failed write,
      // with its file name as the message.
      if (!giveAlong(*stored, folder)) throw std::runtime_error(key.str() + ".xml");
      addNeededMods(record->ParentModInfo, *stored);
      text += "    " + stored->GetItemDisplayName() + "\r\n";
      Str tag = CustomItemMgr::tagOf(stored->Type);
      // Items of one kind share a tag, which is added once.
      if (!tag.empty() && !tags.Contains(tag)) tags.Add(tag);
    }
  } catch (const std::exception& e) {
    // If newFolder itself failed, folder is still null here; otherwise it may hold some of the
    // items.
    ModUpload::dropUnfinished(folder);
    ModUpload::tellUnwritable(e);
    co_return;
  }
  text = GameUlt::GetNewWord(text + "[/align]");
  // The ticks are cleared in the callback and not here, so they outlast the start of the sharing.
  ModUpload::share(record, folder, tags, name, text, pictures, [self] {
    self->selectlist.Clear();
    self->Uplist();
  });
}

}  // namespace Tolvaran
