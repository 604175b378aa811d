/*
 * Collects the SL_FABAO records of treasures in flight, with the number MID beside them.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_FABAO;

class SL_FABAOS : public Object {
  GAME_CLASS(SL_FABAOS, RECORD)
 public:
  List<Ref<SL_FABAO>> Fabaos = List<Ref<SL_FABAO>>::make();
  int MID = 0;
};

}  // namespace Tolvaran::SaveLoad
