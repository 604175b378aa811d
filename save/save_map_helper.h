#pragma once
#include "core/tasks/task.h"
#include "save/cloud_slot_head.h"
#include "save/save_head.h"

namespace Tolvaran {

enum class g_emCloudSaveState;

class SaveFileData : public Object {
  GAME_CLASS(SaveFileData)
 public:
  Ref<SaveHead> Head;  // its `file` is the name without folder and extension
};

// One slot as the save window shows it. A slot that is only in the cloud has no main save.
class SaveSlotData : public Object {
  GAME_CLASS(SaveSlotData)
 public:
  int64_t ID = 0;
  Ref<SaveFileData> MainSave;
  List<Ref<SaveFileData>> AutoSaves = List<Ref<SaveFileData>>::make();  // newest first
  int NewestSaveIndex = -1;                                             // -1: the main save
  Ref<CloudSlotHead> CloudData;

  bool get_InCloud() const { return CloudData; }
  SaveFileData* GetSaveDataByIndex(int index) const;
  g_emCloudSaveState GetCloudState() const;
};

// The slots on disk and in the cloud, as the last look at them found them.
class SaveMapHelper : public Object {
  GAME_CLASS(SaveMapHelper)
 public:
  static bool InLoaded;
  static Dict<int64_t, Ref<SaveSlotData>> SaveMaps;
  static List<int64_t> UnLoadingLocalSaves;  // without the slot of the running game
  static List<int64_t> AllSaves;

  static void BuildSaveMap();
  static Ref<SaveSlotData> ReadSlot(int64_t id);  // null if there is no save in it
  static Task<> DoMainSave();                     // saves the running game over its main save
};

}  // namespace Tolvaran
