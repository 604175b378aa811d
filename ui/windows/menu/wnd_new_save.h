#pragma once
#include "save/save_map_helper.h"
#include "ui/bindings/UI_Wnd_NewSave.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

enum class DLC;

namespace UI::InGame {
class UI_LoadLable;
}

// Saves the running game into a slot, or loads one.
class Wnd_NewSave : public SingletonWindowEx<Wnd_NewSave, UI::InGame::UI_Wnd_NewSave> {
  GAME_CLASS(Wnd_NewSave)
 public:
  enum Type { Save, Load };
  int type = Load;
  int64_t SelectSelectID = 0;  // slot; 0: a new one
  int SelectSaveIndex = -1;    // -1: its main save, else one that the game made by itself

  void ShowSaveWnd(int type);
  void UpdateSaveFile();
  bool get_PauseWhenUiOpen() const override { return true; }

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;

 private:
  bool savesHere(int64_t id) const;  // the slot of the running game
  SaveSlotData* slot() const { return SaveMapHelper::SaveMaps.get(SelectSelectID).get(); }
  void drawSlot(int index, UI::InGame::UI_LoadLable* entry);
  void choose(int64_t id);
  void openInfo();
  void showHead(const SaveHead& head, bool newest);
  void addInfo(const Str& caption, const Str& value);
  void offerPacks(const List<int>& closed);
  Set<DLC> packsToOpen() const;
  void showGroup();
  void act();
  void save();
  void write(const Str& name);
  void load();
  void startGame(SaveHead* head);
  void remove(int64_t id);
  Task<> removeWhenSaved(int64_t id);
  // wnd_new_save_cloud.cpp
  void initCloud();
  void showCloud();
  void withCloud(Task<> work);
  void sync();
  void download();
  void switchCloud();
  void clearCloud();

  std::optional<Str> keysBefore_;  // the only ones that a lesson allowed
  List<int64_t> shown_;            // slots of the list; 0 stands for a new one
};

}  // namespace Tolvaran
