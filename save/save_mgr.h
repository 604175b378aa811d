#pragma once
#include <set>

#include "core/object/class.h"
#include "core/tasks/task.h"
#include "game/i_manager_module.h"
#include "save/save_head.h"

namespace Tolvaran {

// Saves on disk. Each slot has a folder of its own, with one main save and up to three that the game made by itself.
class SaveMgr : public IManagerModule {
  GAME_CLASS(SaveMgr)
 public:
  using SaveHead = Tolvaran::SaveHead;
  static constexpr int MaxAutoSave = 3;
  static Ref<SaveMgr> Instance;
  static inline bool FixSave = false;  // new heads name no player
  HIDDEN static inline std::function<void(const Str& file)> onWritten;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  // Writes a game. auto_ is above 0 for saves that the game makes by itself. Null if nothing was written; what stood
  // there before stays until the new save is complete.
  GAMES_OWN Ref<SaveHead> Save(const Str& js, bool isNew, const Str& file, int auto_, g_emGameMode mode,
                               int64_t newSaveId = 0, bool isBeginSave = false);
  // The same, while the program goes on: the long work is done on a thread of its own.
  GAMES_OWN Task<Ref<SaveHead>> SaveOnThread(std::string js, bool isNew, Str file, int auto_, g_emGameMode mode,
                                             int64_t newSaveId, bool isBeginSave);
  Ref<SaveHead> GetSaveHead(float v, g_emGameMode mode) const;
  HIDDEN void describeNow();  // for the head of the next save, as the game is now

  // The record of a save, or null; GameWatch::ErrCode tells why: 1 changed or damaged, 2 no player, 3 another player's.
  template <class T>
  Ref<T> Load(const Str& path, bool checkhead = true) {
    return static_cast<T*>(load(path, checkhead, T::classInfo()).get());
  }
  template <class T>
  Ref<T> LoadFromTxt(const Str& text) {
    return static_cast<T*>(parse(text, T::classInfo(), "save").get());
  }

  static Str slotFolder(int64_t id);
  HIDDEN static std::optional<int64_t> slotIn(std::string_view folder);  // by its name; nothing if it can't be a slot's
  HIDDEN static std::set<int64_t> slots();                               // on disk
  static Str mainSave(int64_t id);                                       // "ID/NAME"; null if the slot has none
  static Str fileOf(const Str& path) { return saveFolder() + "/" + path + ".save"; }    // path: "ID/NAME"
  HIDDEN static bool isWhole(const Str& file);                                          // whether it can be loaded
  HIDDEN static std::string ReadBody(const Str& file, SaveHead* head, int headLength);  // unpacked; throws
  static Str GetLoadFileInfo(const Str& path);                                          // when it was made
  static Str GetSaveCacheDir();               // pictures of the loaded save's map
  static Str GetLoadFileSaveDir();            // the loaded save without extension
  HIDDEN static int64_t freeSlot();           // the id of one that isn't there
  HIDDEN static void removeSlot(int64_t id);  // and its folder, if the player keeps nothing else there; throws
  // What the loaded save names in vain. If it didn't before, it is left as it is and still has that when a mod comes
  // back or is mended: the game goes on in a new slot. Returns whether it does.
  HIDDEN static bool noteLost(const List<Str>& names);
  // Something from elsewhere changes the running game, for good: that goes on beside the save from before, as the
  // player is told.
  HIDDEN static void leaveFormer();
  // Removes the oldest of too many automatic saves.
  GAMES_OWN static void TryAlignAutoSave(int64_t ID, bool reserve, Out<int> mainSaveCount);

  HIDDEN static void writeHead(const Str& file, SaveHead* head);  // in place of the former; throws
  HIDDEN static void copyWithHead(const Str& file, SaveHead* head, const Str& target);
  static void DoBindToUser(const Str& filepath, const Str& toUser);
  static void DoSaveID(const Str& filepath, const Str& userID, int64_t ID);
  static void BuildSaveFile(const Str& json, const Str& path, float v, g_emGameMode mode);  // packed

 private:
  struct Place {
    int64_t id;
    std::string name;
    bool automatic;
  };
  static Str saveFolder();
  std::optional<Place> choosePlace(bool isNew, const Str& file, bool automatic, int64_t newSaveId) const;
  Ref<SaveHead> makeHead(bool isNew, const Str& file, int auto_, g_emGameMode mode, int64_t newSaveId);
  void noteWritten(SaveHead& head, bool begins);
  Ref<SaveHead> described_;
  // What the running game's slot held when it was loaded, and what it has saved since. If there is more, another
  // machine has played on in the same folder, and would lose that.
  static inline std::set<Str> known_;
  static inline bool isToldOfNewSlot_ = false;  // when the game began
  static inline List<Str> lost_;
  static inline bool isAfterUpdate_ = false;  // of a mod: those come often, and are told in passing
  static inline List<Str> playedWith_;        // the mods that the running game was played with
  Ref<Object> load(const Str& path, bool checkhead, const Class* type);
  Ref<Object> parse(const Str& text, const Class* type, const Str& source);
};

}  // namespace Tolvaran
