#pragma once

namespace Tolvaran {
class World;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Areas;
class SL_CMDs;
class SL_FogData;
class SL_RENDER;
class SL_Things;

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
