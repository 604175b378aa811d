/*
 * Record that keeps a list of commands, empty at first, under one id.
 */
#pragma once

namespace Tolvaran {
class Command;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_CMDs : public Object {
  GAME_CLASS(SL_CMDs, RECORD)
 public:
  int id = 0;
  List<Ref<Command>> CMDs = List<Ref<Command>>::make();
};

}  // namespace Tolvaran::SaveLoad
