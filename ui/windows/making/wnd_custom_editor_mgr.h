#pragma once
#include "ui/bindings/UI_CustomEditorFunctionWindow_android.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

class ModData;

// Covers the screen in a game of the mode Create. Its pages are the editors of what players make.
class Wnd_CustomEditorMgr
    : public SingletonWindowEx<Wnd_CustomEditorMgr, UI::InGame::UI_CustomEditorFunctionWindow_android>,
      public IEscOverride {
  GAME_CLASS(Wnd_CustomEditorMgr)
 public:
  enum Page { Menu, Reincarnators, Blueprints, Items };

  static void returnFromMap();  // to the blueprints
  // Writes the record that makes a folder a mod. If that fails the player is told, and the answer is null.
  static Ref<ModData> UploadModData(uint64_t modid, const Str& path, const List<Str>& tags, const Str& name,
                                    const Str& desc);
  HIDDEN void showPage(Page page);
  HIDDEN static void keepUnsaved();  // the desktop ends, and nobody can be asked

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnDispose() override;
  void Esc() override {}
  List<Str> get_AutoPosComonetPath() const override { return {"ReincarnationEditor.n152.n159"}; }

 private:
  static void quit();
};

}  // namespace Tolvaran
