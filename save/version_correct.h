#pragma once

namespace Tolvaran {

// Mends what saves of older versions of the game brought along. Runs at the end of a load.
class VersionCorrect {
 public:
  void Correct();
  static void putGuardsToSleep();  // the beasts that were here first wake on day 40 to 50

 private:
  void IllHandFix();
  void TongLingFix();
  void CnagJingFix();
  void DestoryIllegalNpc();
  void RestartSecret66();
  void ReturnNoQianKunJieMat();
  void UnlockCapeMade();
};

}  // namespace Tolvaran
