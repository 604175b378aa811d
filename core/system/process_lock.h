#pragma once
// One process at a time. The claim ends with the process, however that ends.
#include <mutex>
#include <string>

namespace Tolvaran::VUD {

class KProcessExcl {
 public:
  static KProcessExcl& Instance();

  void BeginExcl();  // waits until no other process holds the claim
  bool tryBegin();
  void EndExcl();

 private:
  static std::string lockFile();
  std::mutex lock_;
  int file_ = -1;
};

}  // namespace Tolvaran::VUD

namespace Tolvaran {

// Claims a folder for as long as this process lives; false if another one has it.
bool claimFolder(const std::string& folder);

}  // namespace Tolvaran
