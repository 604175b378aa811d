#pragma once
// The looks of somebody on an edited map. Every change shows at once; cancelling takes all back.
#include "ui/bindings/UI_RolepaintSet.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;
class NpcRolepaintUI;
struct FacePart;
enum class g_emNpcBodyType;

class Wnd_RolepaintSet : public SingletonWindowEx<Wnd_RolepaintSet, UI::InGame::UI_RolepaintSet> {
  GAME_CLASS(Wnd_RolepaintSet)
 public:
  HIDDEN static void opensWith(Npc* npc);
  void DoShow(Npc* npc) { ShowOrUpdate({npc}); }
  void Cancel();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  struct Part {
    UI::Slider* slider;
    UI::Element* level;
    UI::Element* row;  // null for the one that even half-beasts have
    const FacePart* face;
  };
  struct Looks {
    std::vector<int> ids;
    g_emNpcBodyType body = {};
    Str fixed;
  };

  void show(const Part& part);
  void take(const Part& part);
  void showHair();
  void changed();

  Ref<Npc> npc_;
  Ref<NpcRolepaintUI> portrait_;
  HIDDEN std::vector<Part> parts_;
  HIDDEN Looks before_;
};

}  // namespace Tolvaran
