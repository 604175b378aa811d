// What can be done to the thing that is selected on the map.
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"

namespace Tolvaran {

CommandMenu targetCommands() {
  CommandMenu menu("当前目标");
  for (auto add : {addSpiritTests, addNeedTests, addBodyTests, addFightTests, addCultivationTests, addToolTests})
    add(menu);
  menu.add(bodyPracticeCommands());
  menu.add(godPracticeCommands());
  return menu;
}

}  // namespace Tolvaran
