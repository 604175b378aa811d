/*
 * Builds the picture of all save slots that the save window shows, and saves the running game over
 * its main save. BuildSaveMap first restores archived slots, then reads those on disk, then adds
 * those that only the cloud has, and at last tells listeners. The static tables hold that result
 * until the next build, whereas DoMainSave reads its slot from disk again.
 */
#include "save/save_map_helper.h"

#include <ranges>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "save/cloud_save_mgr.h"
#include "save/enums/cloud_save_state.h"
#include "save/save_mgr.h"
#include "save/slot_archive.h"
#include "save/slot_saves.h"

namespace Tolvaran {

bool SaveMapHelper::InLoaded = false;
Dict<int64_t, Ref<SaveSlotData>> SaveMapHelper::SaveMaps;
List<int64_t> SaveMapHelper::UnLoadingLocalSaves;
List<int64_t> SaveMapHelper::AllSaves;

SaveFileData* SaveSlotData::GetSaveDataByIndex(int index) const {
  // A negative index means the main save; one past the end gives null.
  if (index < 0) return MainSave;
  return index < AutoSaves.Count() ? AutoSaves[index].get() : nullptr;
}

g_emCloudSaveState SaveSlotData::GetCloudState() const {
  if (!CloudData) return g_emCloudSaveState::Normal;
  if (!MainSave) return g_emCloudSaveState::NeedDownload;
  // ReadSlot sets the index to 0 only if an automatic save is newer, so there is a save at it.
  auto& newest = *GetSaveDataByIndex(NewestSaveIndex)->Head;
  using enum g_emCloudSaveState;
  const auto byClock =
      CloudSaveMgr::GetCloudSaveState(newest.SaveID, CloudData->ID, newest.SaveTicks, CloudData->LastModifier);
  // Only these two answers stand as they are; otherwise whichGoesOn decides between the disk and
  // the cloud.
  if (byClock == Normal || byClock == Conflict) return byClock;
  return CloudSaveMgr::whichGoesOn(newest.SaveTicks, *CloudData);
}

// A slot whose main save is damaged is shown, with a head of version -1, so that the player can see it and delete it.
// Too many automatic ones stay: the player may have brought an old one back to load it.
Ref<SaveSlotData> SaveMapHelper::ReadSlot(int64_t id) {
  const SlotSaves saves(id);
  if (saves.main.size() != 1) return nullptr;
  const auto shown = [](const SlotSaves::Save& save) {
    Ref data = new SaveFileData;
    data->Head = save.head;
    data->Head->file = save.file.stem().string();
    return data;
  };
  Ref slot = new SaveSlotData;
  slot->ID = id;
  slot->MainSave = shown(saves.main[0]);
  // Reversed, so that the newest comes first and index 0 means the latest automatic save.
  for (auto& save : saves.automatic | std::views::reverse) slot->AutoSaves.Add(shown(save));
  // With the main save at 500 ticks and automatic ones at 400 and 700, the newest is 700, so the
  // index is 0. With none above 500 it stays -1.
  slot->NewestSaveIndex = saves.newest() > slot->MainSave->Head->SaveTicks ? 0 : -1;
  return slot;
}

void SaveMapHelper::BuildSaveMap() {
  const Raised loading(InLoaded);
  {
    GameActs itself;
    // Must come before the folders are listed, or restored slots would be absent from the tables.
    SlotArchive::restoreAll(GFileUtil::GetSaveFolder());
  }
  SaveMaps = Dict<int64_t, Ref<SaveSlotData>>::make();
  UnLoadingLocalSaves = List<int64_t>::make();
  AllSaves = List<int64_t>::make();

  for (int64_t id : SaveMgr::slots()) {
    Ref slot = ReadSlot(id);
    if (!slot) continue;
    slot->CloudData = CloudSaveMgr::Instance()->GetCloudSlotData(id);
    SaveMaps[id] = slot;
    AllSaves.Add(id);
    if (GameWatch::get_InGame() && id != GameWatch::Instance()->LoadFileID) UnLoadingLocalSaves.Add(id);
  }
  for (int64_t id : CloudSaveMgr::Instance()->GetCloudSlots()) {
    // A slot on disk already has its cloud data. One whose folder gave no slot above can still
    // enter here, without a main save.
    if (SaveMaps.ContainsKey(id)) continue;
    Ref slot = new SaveSlotData;
    slot->ID = id;
    slot->CloudData = CloudSaveMgr::Instance()->GetCloudSlotData(id);
    SaveMaps[id] = slot;
    AllSaves.Add(id);
  }
  // Lowered by hand because `loading` lives to the end of the function, after the event.
  InLoaded = false;  // for those who hear of it
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::WaitingSaveUpdateEvent);
}

Task<> SaveMapHelper::DoMainSave() {
  if (ScriptActs::now()) throw std::runtime_error("a script can't write over the player's save");
  // Passing the main save's own name, with isNew false, is what aims the save at that file.
  Ref slot = ReadSlot(GameWatch::Instance()->LoadFileID);
  if (slot && MainManager::Instance)
    co_await MainManager::Instance->SaveAndWait(false, /*isNew=*/false, slot->MainSave->Head->file);
  else
    Stage::Get().ShowMessage(TFMgr::Get("存档失败！请检查存档文件是否正常，或者另存为新存档！"));
}

}  // namespace Tolvaran

#include "save/save_map_helper.inc"
