#pragma once

namespace Tolvaran::RemoteDebugger {

// Measures a few frames for the tool, and sends it the files.
class OutProfiler {
 public:
  static void Start();
  static void Update();  // once in every frame
  static void End();     // switches the profiler off and deletes the files

 private:
  static std::string m_strSavePath();
  static void ReadAndSend();
  static void Clear();

  static inline int64_t m_Count = 0;  // steps of all captures
  static inline int64_t m_StopFrame = 0;
  static inline bool m_bEnable = false;
};

}  // namespace Tolvaran::RemoteDebugger
