/*
 * Parses formulas into trees and works the trees out here, since the results show how the
 * operators were bound. Texts that can't be parsed must throw.
 */
#include "core/text/expression.h"

#include "core/text/convert.h"

using namespace Tolvaran;

static double work(const ExpressFunc::Node* n) {
  // A missing side counts as 0. So "-3*2+1" is worked out as 0 - 6 + 1, and "4+*3" as 4 + 0 * 3.
  if (!n) return 0;
  if (n->symv == 0) return toValue<double>(n->k);
  double a = work(n->left.get()), b = work(n->right.get());
  switch (n->k[0]) {
    case '+': return a + b;
    case '-': return a - b;
    case '*': return a * b;
    case '/': return a / b;
  }
  return std::pow(a, b);
}

TEST(ExpressFunc, OperatorsBindAsInSchool) {
  // Equal operators bind from the left, powers too: 2^3^2 is 8^2, which is 64.
  const std::pair<const char*, double> cases[] = {
      {"1+(2)*3", 7},   {"(1+2)*3", 9}, {"10-(2)*3-1", 3}, {"2^3^2", 64}, {"8-4-2", 2}, {"2*(3)^2", 18},
      {" 7 / 2 ", 3.5}, {"-3*2+1", -5}, {"((4))", 4},      {"1+2)*3", 7}, {"4+*3", 4},
  };
  for (auto [text, result] : cases) EXPECT_EQ(work(ExpressFunc::Parse(text).get()), result) << text;
}

TEST(ExpressFunc, BrokenFormulasAreErrors) {
  for (std::string text : {std::string(), std::string("("), std::string("(1+2"), std::string("(1)2"),
                           std::string(100000, '('), "1" + std::string(5000, '+'), "1" + std::string(100000, ' ')}) {
    EXPECT_THROW(ExpressFunc::Parse(text), std::invalid_argument);
  }
}
