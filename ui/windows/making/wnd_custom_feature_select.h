#pragma once
#include "ui/bindings/UI_CusTagslist.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

class Npc;
class NpcFeatureDef;
enum class g_emNpcSex;

// Offers the traits that somebody can have beside those that his stories give him.
class Wnd_CustomFeatureSelect : public OneTimeDialog<UI::InGame::UI_CusTagslist>, public IEscOverride {
  GAME_CLASS(Wnd_CustomFeatureSelect)
 public:
  // `havef` is changed while the window is open, and is what the callback hears. `npc`, of whom the texts tell, may be
  // missing.
  static Wnd_CustomFeatureSelect* OpenFeatureSelect(const List<Str>& havef, const List<Str>& storyf, g_emNpcSex npcSex,
                                                    int count, const Action<List<Str>>& action, OrNull<Npc> npc);
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void Esc() override { Close(); }

 private:
  void RefreshFeatureList();
  void showRow(UI::Element* item, const Str& name);
  void SelectFeatureList(const Str& name, bool wanted);
  void Close();

  List<Str> Have, StoryF;
  List<Str> Mutex;  // what those exclude
  std::vector<Str> offered_;
  g_emNpcSex NpcSex = {};
  int MaxCount = 0;
  Action<List<Str>> BackAction;
  Ref<Npc> CurNpc;
};

}  // namespace Tolvaran
