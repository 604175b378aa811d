#pragma once

namespace Tolvaran::SaveLoad {

// The world with its managers' data.
class SL_World : public Object {
  GAME_CLASS(SL_World, RECORD)
 public:
  Ref<SL_CMDs> cmds;
  Ref<SL_Areas> areas;
  Ref<SL_Things> thing;
  Ref<SL_FogData> fog;
  Ref<World> world;
  Ref<SL_RENDER> Render;
};

}  // namespace Tolvaran::SaveLoad
