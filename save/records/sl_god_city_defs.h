#pragma once

namespace Tolvaran {
class GodCityBuildingDef;
class GodGuardDef;
class ModifierDef;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// By which a god's city gives what it gives: a mod may be gone later, or say something else.
class SL_GodCityDefs : public Object {
  GAME_CLASS(SL_GodCityDefs, RECORD)
 public:
  Dict<Str, Ref<GodCityBuildingDef>> Buildings = Dict<Str, Ref<GodCityBuildingDef>>::make();
  Dict<Str, Ref<GodGuardDef>> Guards = Dict<Str, Ref<GodGuardDef>>::make();
  Dict<Str, Ref<ModifierDef>> Modifiers = Dict<Str, Ref<ModifierDef>>::make();
};

}  // namespace Tolvaran::SaveLoad
