#pragma once

namespace Tolvaran::RemoteDebugger {

// Commands that the tool sends as a line of words.
class CustomCmd {
 public:
  // False if there is no such command. Upper and lower case differ.
  static bool Execute(std::string_view line);

  // Set by the program, to carry out the commands.
  static inline std::function<void()> callHideNpcAndUI, callShowNpcAndUI;
  static inline std::function<void(int nX, int nY, int nZ)> callGoAndRotaionCamera;
  static inline std::function<void(float fxPerSec, float fyPerSec, float fzPerSec, int eRotateSpace, float fTime)>
      callRotaCamera;

 private:
  using Words = std::vector<std::string>;
  static void JustTest(const Words& args);
  static void HideNpcAndUI(const Words&);
  static void ShowNpcAndUI(const Words&);
  static void GoAndRotaionCamera(const Words& args);
  static void RotaCamera(const Words&);
};

}  // namespace Tolvaran::RemoteDebugger
