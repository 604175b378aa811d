#pragma once

namespace Tolvaran::SaveLoad {

// Snow that lies on what is shown.
class SL_RENDER : public Object {
  GAME_CLASS(SL_RENDER, RECORD)
 public:
  float RoofSnow = 0;
  float BuildingSnow = 0;
  float PlantSnow = 0;
};

}  // namespace Tolvaran::SaveLoad
