#pragma once

namespace Tolvaran {
class MovingMember;
class OutspreadBuildDef;
class Region;
namespace ThingStep {
class DayCheck;
}  // namespace ThingStep
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Outspread : public Object {
  GAME_CLASS(SL_Outspread, RECORD)
 public:
  Dict<Str, Ref<Region>> Regions;
  Dict<Str, int> GlobalBuildUnlock;
  Dict<Str, int> GlobalPolicyUnlock;
  int Influence = 0;
  Str SpecialFocus;
  Ref<DayCheck> DisasterDC;
  int LastUpdateDay = 0;
  List<Ref<MovingMember>> Moving;
  float BuildCostReductp = 0;
  float PopulationAddp = 0;
  int GodCityAdd = 0;
  int KnowLike = 0;
  Dict<Str, int> LastSolveWay;
  Dict<Str, Ref<OutspreadBuildDef>> BuildDefs;  // by which the standing builds give what they give
};

}  // namespace Tolvaran::SaveLoad
