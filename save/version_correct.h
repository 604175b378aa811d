#pragma once

namespace Tolvaran {

// Mends what saves of older versions of the game brought along. Runs at the end of a load.
class VersionCorrect {
 public:
  void Correct();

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
