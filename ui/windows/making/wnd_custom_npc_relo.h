#pragma once
#include "ui/bindings/UI_CustomNpcRole.h"
#include "ui/framework/window_ex.h"
#include "view/npc/npc_rolepaint_part_data.h"

namespace Tolvaran {

class NpcRolepaintUI;

// A tool of the makers: places the pictures of which portraits consist. Wnd_CustomNpcRelo::get_Instance()->ShowNpc()
class Wnd_CustomNpcRelo : public SingletonWindowEx<Wnd_CustomNpcRelo, UI::InGame::UI_CustomNpcRole> {
  GAME_CLASS(Wnd_CustomNpcRelo)
 public:
  void ShowNpc();  // somebody new
  void Save();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  UI::Loader* picture(int index) const;
  void setUpChoices();
  void setUpPart();
  void listParts();
  void choosePart(int index);
  void change(const std::function<void(NpcRolepaintPartData&)>& how);  // and draws him again
  void takeEye(bool lost, NpcRolepaintPart eye, int NpcRolepaintPartData::*flag);

  Ref<NpcRolepaintUI> npcRolepaintUI;
  Ref<NpcRolepaintPartData> npcRolepaintPartData;  // none: the next one drawn is a new person
  Str _race;
  int nowmove = -1;         // the chosen picture
  std::vector<int> parts;   // the listed ones
  std::set<int> modified_;  // those that were ever chosen: they are saved
};

}  // namespace Tolvaran
