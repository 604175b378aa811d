#pragma once

namespace Tolvaran {

class Npc;
enum class g_emDamageSource;
enum class g_emElementKind;

// Where a damage came from. It goes along with the damage to the wound that it leaves.
class DamageInfo : public Object {
  GAME_CLASS(DamageInfo, RECORD)
 public:
  int FromID = 0;
  g_emElementKind Element = {};
  g_emDamageSource Source = {};
  float Penetration = 0;
  UNSAVED Vec3 Hitpos;

  DamageInfo() = default;
  DamageInfo(OrNull<Npc> from, g_emElementKind element, g_emDamageSource source, Vec3 hitpos = {},
             float penetration = 0);

  Npc* get_From() const;
  // The challenges count what each method of cultivation did to bosses.
  void RecordBossDamage(OrNull<Npc> target, float v, bool realDamage) {
    RecordBossDamage(get_From(), target, v, realDamage);
  }
  static void RecordBossDamage(OrNull<Npc> from, OrNull<Npc> target, float v, bool realDamage);
};

}  // namespace Tolvaran
