#pragma once
// What the leader can cast, ten at a time: fight skills and tempered parts, or magic.
#include "ui/bindings/UI_ThingMagicButton.h"
#include "ui/bindings/UI_WindowRPG.h"

namespace Tolvaran {

class Npc;

class PowersBar {
 public:
  void bind(UI::InGame::UI_WindowRPG* screen);
  void rebuild(Npc* leader);
  void update();

 private:
  using Slot = UI::InGame::UI_ThingMagicButton;
  struct Power {
    enum Kind { Skill, Part, Magic };
    Kind kind;
    Str name;
  };
  static constexpr int PageSize = 10;

  void listSkills();
  void listMagic();
  void turnPage(int by);
  void render(int index, Slot& slot);
  void showSkill(Slot& slot, const Str& name);
  void showPart(Slot& slot, const Str& name);
  void showMagic(Slot& slot, const Str& name);

  UI::InGame::UI_WindowRPG* screen_ = nullptr;
  Ref<Npc> npc_;
  std::vector<Power> powers_;
  bool magic_ = false;
  int page_ = 0;
};

}  // namespace Tolvaran
