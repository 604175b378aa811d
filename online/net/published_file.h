#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// What the makers publish for running games. It counts only with their signature, which also covers its name, so that
// nobody can pass off one file for another.
struct PublishedFile {
  std::string content;
  std::string trouble;  // why it can't be had; empty when all is well

  static Task<PublishedFile> fetch(std::string name);  // "functionList.txt", "CMD/list.txt"
  // A name that a list may give: of a file, without a path.
  static bool isPlainName(std::string_view name);
};

}  // namespace Tolvaran
