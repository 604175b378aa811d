/*
 * Two orders on a person, of which CommandRobBody alone has its own test for being removable.
 */
#pragma once
// Working on another's body.
#include "work/orders/apprentice_commands.h"

namespace Tolvaran {

class CommandRobBody : public PersonCommand {
  GAME_CLASS(CommandRobBody)
 public:
  bool CheckRemoveAble() override;
};

class CommandBuildBody : public PersonCommand {
  GAME_CLASS(CommandBuildBody)
};

}  // namespace Tolvaran
