#pragma once

namespace Tolvaran {

class ThingDef;
enum class g_emThingDir;

// Where an NPC stands in a work space.
class WorkOffsetData : public Object {
  GAME_CLASS(WorkOffsetData, RECORD)
 public:
  int Index = 0;
  float X = 0;
  float Y = 0;
  float Z = 0;
  float Ang = 0;
  g_emThingDir Dir = {};  // None: for all directions
};

// The footprint as a definition draws it, facing down.
class ThingColliderData : public Object {
  GAME_CLASS(ThingColliderData, RECORD)
 public:
  XML("Data") Str datatxt;
  Vec2 Offset;
  List<Vec2> OffsetGroup;
  DEFAULT(0) float OffsetZ = UNSET;
  float MaxZ = UNSET;
  List<Ref<WorkOffsetData>> WorkOffset;

  using Cells = List<List<int>>;

  void Init();
  Cells GetGridsData(g_emThingDir dir, ThingDef* def = nullptr) const;
  Vec2 GetOffset(g_emThingDir dir, ThingDef* def = nullptr) const;

 private:
  Cells grid_;
};

}  // namespace Tolvaran
