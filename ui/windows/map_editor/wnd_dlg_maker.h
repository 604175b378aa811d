#pragma once
// The editor of dialogues. It holds one at a time, and starts with a new one.
#include "ui/bindings/UI_WindowDialogueMaker.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/map_editor/dialogue_graph.h"
#include "uikit/popup_menu.h"

namespace Tolvaran {

class Npc;

class Wnd_DlgMaker : public SingletonWindowEx<Wnd_DlgMaker, UI::InGame::UI_WindowDialogueMaker> {
  GAME_CLASS(Wnd_DlgMaker)
 public:
  Str CurDefName;  // of the dialogue that was loaded last
  Ref<Npc> TestNpc1, TestNpc2;

  void New();
  void Open(const Str& file);
  void Load(DlgDef* def);
  void LoadByName(const Str& name);  // one of the game's own
  void Save();
  void Test();
  void Reload();
  void RemoveTestNpcs();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  HIDDEN static void keepUnsaved();  // the desktop ends, and nobody can be asked

 private:
  void chooseFile();
  void write(const Str& name);
  void leave();
  Ref<DlgDef> dialogue() const;
  std::string text() const;
  Ref<Npc> testPerson(UI::Element* idField, Ref<Npc> former);

  HIDDEN DialogueGraph graph_;
  static inline std::string kept_;    // the text of the dialogue as it was opened or saved
  static inline Ref<DlgDef> left_;    // as it was when the window was closed
  static inline std::string leftIn_;  // the adventure to which it belongs
  Ref<UI::PopupMenu> menu_;
  Set<int> made_ = Set<int>::make();  // people who are there for tests only
};

}  // namespace Tolvaran
