#pragma once
#include <deque>

#include "uikit/contract.h"
#include "uikit/layout/reader.h"
#include "uikit/layout/words.h"

// Layout of one component, ready for use: made once from contract and layout lines, shared by all its objects.
namespace Tolvaran::UI {

// Pages on which something holds; all must hold.
struct PageTest {
  int controller;
  uint64_t pages;
};
using Condition = std::vector<PageTest>;

struct LayoutNode {
  int child = -1;  // index of the element; of a box the group that it is, too
  bool box = false;
  int parent = -1;
  Condition on;
  std::vector<int> kids;
  std::string place;  // file and line

  struct At {
    Condition when;
    Spec spec;
  };
  std::vector<At> at;
  std::vector<std::pair<std::string, Spec>> entries;  // of a list, by name or number
  bool varies(int controller) const;                  // some of its values differ between the pages
  WordSet varyingWords() const;

  // The words that hold on the pages at hand.
  const Spec& spec(const uint8_t* pages) const;
  Spec base;

 private:
  mutable std::vector<std::pair<uint64_t, std::unique_ptr<Spec>>> variants_;
};

bool holds(const Condition& condition, const uint8_t* pages);

struct Blueprint {
  const ComponentInfo* info = nullptr;
  std::deque<LayoutNode> nodes;                            // the first is the component itself
  std::vector<int> nodeOf;                                 // by child; -1: not placed
  std::vector<int> groupOf;                                // by child; -1: in no group
  uint64_t turning = 0;                                    // controllers whose page changes what is seen
  std::vector<std::pair<std::string, std::string>> moves;  // transition, movement
  struct StartPage {
    int child;
    std::string controller;
    int page;
  };
  std::vector<StartPage> startPages;

  int child(std::string_view name) const;
  int controller(std::string_view name) const;
};

// What is wrong goes into `errors`, as "file:line: text".
std::unique_ptr<Blueprint> compile(const ComponentInfo& info, const LayoutFiles& files,
                                   std::vector<std::string>& errors);
const LayoutLine* findFamily(const ComponentInfo& info, const LayoutFiles& files);

}  // namespace Tolvaran::UI
