/*
 * Numbers the properties of body practice; Count is 14 and has to stay last to remain their
 * number.
 */
#pragma once

namespace Tolvaran {

enum class g_emBodyPractice_Property {
  None,
  AtkPower,
  DefPower,
  AtkRate,
  DefRate,
  ArmorPenetration,
  CatchFabao,
  FightCost,
  RecoverQi,
  ResistanceJin,
  ResistanceMu,
  ResistanceShui,
  ResistanceHuo,
  ResistanceTu,
  Count
};

}  // namespace Tolvaran
