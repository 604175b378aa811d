#pragma once
// Builds the list of one kind of selection, a button at its place; what is not built yet is never offered.
#include "ui/actions/thing_ui_command_define.h"

namespace Tolvaran {

class ButtonList {
 public:
  using Button = ThingUIActionBntBase;
  using CommandButton = ThingUICommandDefine::ThingUIActionBntCMD;

  explicit ButtonList(int count);
  // Places count from 1.
  Button& add(int place, const char* name, const char* desc, const char* icon);
  Button& addCommand(int place, const char* command, const List<Str>& links, const char* name, const char* desc,
                     const char* icon);
  operator ThingUICommandDefine::Buttons() const { return buttons_; }

 private:
  Button& put(int place, Button* button, const char* name, const char* desc, const char* icon);
  ThingUICommandDefine::Buttons buttons_;
};

ButtonList npcButtons();
ButtonList fightButtons();
ButtonList buildingButtons();
ButtonList itemButtons();
ButtonList plantButtons();
ButtonList areaButtons(int count, int deletePlace);

// The player picks a target for somebody's order.
void pickTarget(Thing* who, g_emIndividualCommandType type, const char* icon, bool shift = false);
// A press removes the order, or lets the player pick its target.
void orderWithTarget(ThingUIActionBntBase& button, const char* command, g_emIndividualCommandType type);
bool outsideFights();

}  // namespace Tolvaran
