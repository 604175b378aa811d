#pragma once
// What a stretch of the program costs, in time and in memory.
#include <chrono>
#include <string>

namespace Tolvaran {

class CostTimePrinter {
 public:
  explicit CostTimePrinter(std::string name, bool printLog = false) : printLog_(printLog) { Start(std::move(name)); }
  void Start(std::string name);
  int End();  // milliseconds
  void AssertCostTimeLessThan(int milliseconds);

 private:
  static constexpr int Running = -1;
  int elapsed() const;  // milliseconds
  std::string line() const;
  std::string name_;
  bool printLog_;
  std::chrono::steady_clock::time_point start_;
  int cost_ = Running;
};

class CostGcPrinter {
 public:
  void Start();
  std::string End();  // how much more memory is in use
  static std::string FormatMemory(int64_t bytes);

 private:
  int64_t start_ = 0;
};

}  // namespace Tolvaran
