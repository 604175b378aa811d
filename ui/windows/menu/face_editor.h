#pragma once
#include "ui/bindings/UI_RoleGraphPanel.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/windows/menu/face_parts.h"

namespace Tolvaran {

class NpcRolepaintUI;

// The sliders with which the player changes a face. They change the person at once; closing takes that back.
class FaceEditor : public Object {
  GAME_CLASS(FaceEditor)
 public:
  FaceEditor(UI::InGame::UI_RoleGraphPanel* panel, const Action<>& changed);
  void open(Npc* npc);
  void Save();
  void Reset();
  void close();

 private:
  struct Part {
    UI::InGame::UI_SliderHComponet* slider;
    const FacePart* face;
    int saved = 0;
    bool isSeen = true;  // an animal's head has only the signs and scars
  };
  void show(const Part& part);
  void take(const Part& part);

  Ref<UI::InGame::UI_RoleGraphPanel> panel_;
  Ref<NpcRolepaintUI> portrait_;
  Ref<Npc> npc_;
  Action<> changed_;
  std::vector<Part> parts_;
};

}  // namespace Tolvaran
