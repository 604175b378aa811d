/*
 * Practice modes, from which the practice behaviours choose jobs.
 */
#pragma once

namespace Tolvaran {

enum class g_emPracticeBehaviourKind {
  None,
  Practice,
  Quiet,
  Skill,
  _GODPRACTICE_BEGIN,
  God_Renunciation,
  God_Indulge
};

}  // namespace Tolvaran
