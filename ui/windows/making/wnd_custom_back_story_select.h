#pragma once
#include "ui/bindings/UI_CusBackStorySelect.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

class Npc;
class NpcBackstoryData;
enum class g_emBackstoryGrades;
enum class g_emNpcSex;

// Offers the stories of one time of life, told as they would be of somebody. The last entry leads to the editor of
// stories.
class Wnd_CustomBackStorySelect : public OneTimeDialog<UI::InGame::UI_CusBackStorySelect>, public IEscOverride {
  GAME_CLASS(Wnd_CustomBackStorySelect)
 public:
  // The callback hears the story that was read last, if any was.
  static Wnd_CustomBackStorySelect* OpenBackStorySelect(g_emBackstoryGrades backstoryGrades, g_emNpcSex npcSex,
                                                        const Action<NpcBackstoryData*>& action, OrNull<Npc> npc);
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void Esc() override { Close(); }

 private:
  void ShowBackStory(NpcBackstoryData* story);
  void writeNew();
  void Close();

  Action<NpcBackstoryData*> BackAction;
  g_emBackstoryGrades BackstoryGrades = {};
  g_emNpcSex NpcSex = {};
  Ref<Npc> CurNpc;
  Ref<NpcBackstoryData> shown_;
};

}  // namespace Tolvaran
