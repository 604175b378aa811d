#pragma once
// Formulas of settings as trees: numbers and names at the ends, + - * / ^ between them. Who asks gives the names
// their values and works the tree out.
#include <memory>
#include <string>
#include <string_view>

namespace Tolvaran {

class ExpressFunc {
 public:
  struct Node {
    int symv = 0;                       // 0 for a value, 1 for + and -, 2 for * and /, 3 for ^
    std::string k;                      // the value's text, or the operator
    std::unique_ptr<Node> left, right;  // an operator without an operand has none there
  };
  // Throws std::invalid_argument for an empty formula and a bracket that isn't closed.
  static std::unique_ptr<Node> Parse(std::string_view expression);
};

}  // namespace Tolvaran
