#pragma once
#include "uikit/layout/reader.h"
#include "uikit/toolkit.h"

namespace Tolvaran::UI {

// A small package for tests: components from a few words, layouts from text.
//   TestPackage package({{"Box", "component", "a:image b:text", "Mode:3"}}, "Box w=100 flow=row\n  a w=10\n");
struct TestComponent {
  const char* name;
  const char* kind;
  const char* children;          // name:type, separated by blanks
  const char* controllers = "";  // name:pages
  const char* transitions = "";
  std::vector<ListInfo> lists = {};
};

class TestPackage {
 public:
  TestPackage(const std::vector<TestComponent>& components, const char* layout);
  ~TestPackage();
  void layout(const char* text);  // another layout, as after saving a file
  const std::string& folder() const { return folder_; }

 private:
  std::string folder_;
};

// Waits as long as that in small frames.
void pass(float seconds);

}  // namespace Tolvaran::UI
