/*
 * Gathers the enumerations for work and practice. Eight of them also stand in headers of their own
 * under work/enums, so a change has to be made in both places to keep the numbers alike.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class g_emBehaviourWorkKind {
  None,
  OutFire,
  Treat,
  Care,
  Rest,
  Xiulian,
  Cooking,
  Hunting,
  Build,
  Plant,
  Mine,
  Cutoff,
  Smithing,
  Sew,
  Handwork,
  Carry,
  Clean,
  // Equals 17, the number of entries from None to Clean; it grows with each new one.
  Count
};
enum class g_emBodyAttackState { None, AtkBody, AtkFabao, Follow, Def, Back };
enum class g_emFunProduceType { None, Music, Painting, Chess, Poem };
enum class g_emGongBottleNeckType { None, Chance, Explore, Work, Gold, Thunder, God, GodCity, FuPractice, Die };
enum class g_emJobToilState { Pause, Runing, Succeeded, Interrupt };
enum class g_emPlantState { Hide, Growing, Riping, Riped, Wither, HarvestedDie, FireDie };
enum class g_emPracticeBehaviourKind {
  None,
  Practice,
  Quiet,
  Skill,
  // A marker with the value 4, after which the God modes begin.
  _GODPRACTICE_BEGIN,
  God_Renunciation,
  God_Indulge
};
enum class g_emSleepPlace { None, Skip, Bed, Ground, Misc };
enum class g_emSleepQuality { None, Skip, Good, Disturbed };
enum class g_emTimePlanning { None, Sleep, Eat, Practice };

}  // namespace Tolvaran
