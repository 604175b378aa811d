#pragma once

namespace Tolvaran {
class LockTool;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// Parallel lists: each place belongs to one thing of the group.
class SL_CompressThingBasic : public Object {
  GAME_CLASS(SL_CompressThingBasic, RECORD)
 public:
  List<int> keys;
  List<int> ids;
  List<int> sorts;
  List<Ref<LockTool>> locks;
  List<Ref<LockTool>> cmdlocks;
};

}  // namespace Tolvaran::SaveLoad
