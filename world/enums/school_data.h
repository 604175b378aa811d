/*
 * Numbers the sect's data by position; 0 is NumWorker, not an empty value.
 */
#pragma once

namespace Tolvaran {

enum class g_emSchoolData {
  NumWorker,
  NumDisciple,
  NumDie,
  KillNormal,
  KillDisciple,
  Help,
  Explore,
  FoundPlace,
  FoundEsoterica,
  Fabao,
  Danyao,
  Fu,
  Magic,
  WaitReceive,
  WaitAccept
};

}  // namespace Tolvaran
