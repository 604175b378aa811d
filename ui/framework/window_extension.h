#pragma once

namespace Tolvaran {

class Npc;

namespace UI::InGame {
class UI_Item;
class UI_NpcRolepaint;
class UI_SchoolLeader;
}  // namespace UI::InGame

// Fills pieces that many windows share.
class WindowExtension : public Object {
  GAME_CLASS(WindowExtension)
 public:
  static void ShowItem(UI::InGame::UI_Item* uiitem, const Str& item, int count);  // no item: an empty place
  static void ShowUnknow(UI::InGame::UI_Item* uiitem);
  // With `delNpcAfterRender` the NPC was made only for this, and ends with all it carries.
  static void ShowPaint(UI::InGame::UI_NpcRolepaint* rolepaintUI, OrNull<Npc> npc, bool delNpcAfterRender = false);
  static void ShowSchoolData(UI::InGame::UI_SchoolLeader* uiLeader, Object* schooldata);
  HIDDEN static void forgetLeaders();  // another game begins
};

}  // namespace Tolvaran
