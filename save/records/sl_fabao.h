#pragma once

namespace Tolvaran {
enum class g_emFaBaoMode;
enum class g_emFaBaoState;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// A treasure in flight. Target is a thing's id, or minus a treasure's.
class SL_FABAO : public Object {
  GAME_CLASS(SL_FABAO, RECORD)
 public:
  List<float> Pos;
  int ID = 0;
  int Owner = 0;
  int Item = 0;
  int Target = 0;
  float Cloud = 0;
  g_emFaBaoMode Mode = {};
  g_emFaBaoState State = {};
  float PaddP = 0;
  float livetime = 0;
  bool IsMirror = false;
  bool IsYin = false;
  float freezn = 0;
  int catchby = 0;
};

}  // namespace Tolvaran::SaveLoad
