/*
 * Labels of damage, with the magic ones between two marks and the others from 1001 on.
 */
#pragma once

namespace Tolvaran {

enum class g_emDamageLable {
  None,
  _MagicDamageBegin,
  Jin,
  Mu,
  Shui,
  Huo,
  Tu,
  Ling,
  _MagicDamageEnd = 1000,
  Poison,
  OldScar,
  Soul,
  Special,
  Dfood
};

}  // namespace Tolvaran
