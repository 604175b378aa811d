#pragma once

namespace Tolvaran {

class World;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Areas;
class SL_CMDs;
class SL_ESOTERICAL;
class SL_MODIFIERS;
class SL_RENDER;
class SL_RPGInfo;
class SL_RandomG;
class SL_SKILL;
class SL_Things;

// The file of an adventure's map: those parts of a saved game that make a place.
class SL_RPGMap : public Object {
  GAME_CLASS(SL_RPGMap, RECORD)
 public:
  Str ModSave;
  Str rpglua;
  Str luaSync;
  Ref<SL_Areas> Areas;
  Ref<SL_Things> Things;
  Ref<SL_ESOTERICAL> Esotericals;
  Ref<SL_MODIFIERS> Modifiers;
  Ref<SL_RENDER> Render;
  Ref<World> world;
  Ref<SL_RandomG> RandomG;
  Ref<SL_CMDs> cmds;
  Ref<SL_SKILL> Skills;
  Ref<SL_RPGInfo> RPGInfo;
};

}  // namespace Tolvaran::SaveLoad
