#pragma once

namespace Tolvaran {
class ElixirTreatTreatData;
class NpcDamage;
class PartGroupData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_NpcBodyData : public Object {
  GAME_CLASS(SL_NpcBodyData, RECORD)
 public:
  float HealthValue = 0;
  bool Dying = false;
  bool Dead = false;
  bool WaitDead = false;
  int DID = 0;
  Dict<Str, Ref<PartGroupData>> Groups = Dict<Str, Ref<PartGroupData>>::make();
  List<Str> RemoveParts = List<Str>::make();
  List<Ref<NpcDamage>> Damages = List<Ref<NpcDamage>>::make();
  Dict<Str, Ref<ElixirTreatTreatData>> Elixirs = Dict<Str, Ref<ElixirTreatTreatData>>::make();
  Dict<int, float> Burden;  // what wounds and lost parts have changed, by g_emNpcBasePropertyType; null: none are there
  int MagicWounds = 0;      // those that count in its flag
};

}  // namespace Tolvaran::SaveLoad
