#pragma once
#include "core/script/g_lua_table.h"
#include "practice/magic_def.h"

namespace Tolvaran {

// One cast of a magic, or the rules that all casts share; the work is a script's.
class MagicBase : public GLuaTable {
  GAME_CLASS(MagicBase)
 public:
  Ref<MagicDef> def;

  void Init(const Str& defname);
  bool TargetCheck(int key, Thing* t);
  bool EnableCheck(Thing* t);
  void MagicEnter(const List<int>& ids, bool isthing);
  int MagicStep(float dt, float keep);  // 0 goes on, -1 failed, else done
  void MagicLeave(bool success);
  float GetProgress();
  void LoadData(const Str& txt, const List<int>& ids, bool isthing);
};

class MagicLing : public MagicBase {
  GAME_CLASS(MagicLing)
 public:
  void EnterMagic() {}
  void MagicStep(float /*dt*/) {}
  void LeaveMagic(int /*did*/) {}
};

}  // namespace Tolvaran
