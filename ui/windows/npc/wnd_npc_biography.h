#pragma once
#include "story/biographies/npc_biography_data.h"
#include "ui/bindings/UI_NpcBiographyWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class NpcRolepaintUI;
class StarofDavid;

// The lives of those who have left the sect of a saved game, by the way they left. It needs no running game.
class Wnd_NpcBiography : public SingletonWindowEx<Wnd_NpcBiography, UI::InGame::UI_NpcBiographyWindow> {
  GAME_CLASS(Wnd_NpcBiography)
 public:
  static void DoShowNB(const List<Str>& files);  // saves, as "SLOT/NAME"
  // "Year 247, spring, day 2": with the age at that time, for those who lived on.
  static Str dateLine(NpcBiographyData* life, int day);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void openSave(int index);
  void list(BiographyType wanted);
  void show(NpcBiographyData* life);  // null: nobody
  void showTerms(const NpcBiographyData& life);
  void showBaseValues(const List<float>& values);

  List<Str> filepaths;
  Dict<int, Ref<NpcBiographyData>> m_datas;
  List<Ref<NpcBiographyData>> listed_;
  Ref<NpcRolepaintUI> npcRolepaint;
  Ref<StarofDavid> chart_;
};

}  // namespace Tolvaran
