/*
 * Builds a tree from a formula by precedence climbing. Parse blanks out stray closing brackets and
 * hands the text to a Parser, where read takes operands and operators in turn and calls itself for
 * right sides and, through readGroup, for brackets. They all share the position at_, which only
 * moves forward.
 */
#include "core/text/expression.h"

#include <stdexcept>

#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

using NodeRef = std::unique_ptr<ExpressFunc::Node>;
// Both limits bound recursion: brackets nest calls of read, and a long a+b+c grows down the left
// side, where the nodes are destroyed one inside the other.
constexpr int MostBrackets = 200, MostNodes = 2000;
constexpr size_t LongestFormula = 1 << 16;

int precedence(char c) {
  switch (c) {
    case '+':
    case '-': return 1;
    case '*':
    case '/': return 2;
    case '^': return 3;
  }
  return 0;
}

class Parser {
 public:
  explicit Parser(std::string_view text) : text_(text) {}

  // Operators that bind at least this strongly; equal ones group from the left.
  NodeRef read(int weakest) {
    NodeRef node = readOperand();
    for (int strength; at_ < text_.size() && (strength = precedence(text_[at_])) >= weakest && strength > 0;) {
      NodeRef parent = makeNode();
      parent->symv = strength;
      parent->k = text_[at_++];
      parent->left = std::move(node);
      // One level stronger, so a-b-c becomes (a-b)-c and 2^3^2 becomes (2^3)^2, while in a+b*c the
      // right side takes all of b*c.
      parent->right = read(strength + 1);
      node = std::move(parent);
    }
    return node;
  }
  NodeRef readAll() {
    NodeRef node = read(1);
    if (!node) throw std::invalid_argument("the formula is empty");
    // Reached by 2(3), for example: the value ends at the bracket, which is no operator.
    if (at_ < text_.size())
      throw std::invalid_argument("the formula goes on after its end: " + std::string(text_.substr(at_)));
    return node;
  }

 private:
  NodeRef makeNode() {
    if (++nodes_ > MostNodes) throw std::invalid_argument("the formula is too long");
    return std::make_unique<ExpressFunc::Node>();
  }
  NodeRef readOperand() {
    size_t end = std::min(text_.find_first_of("+-*/()^", at_), text_.size());
    std::string_view token = trimmed(text_.substr(at_, end - at_));
    at_ = end;
    if (!token.empty()) {
      NodeRef value = makeNode();
      value->k = token;
      return value;
    }
    // A missing operand is null, so -5 becomes a minus with nothing on its left.
    return at_ < text_.size() && text_[at_] == '(' ? readGroup() : nullptr;
  }
  NodeRef readGroup() {
    if (++open_ > MostBrackets) throw std::invalid_argument("too many brackets");
    ++at_;
    NodeRef group = read(1);
    if (at_ >= text_.size() || text_[at_] != ')') throw std::invalid_argument("a bracket isn't closed");
    ++at_;
    --open_;
    // read expects an operator right at at_. Blanks behind a value are already part of its token,
    // but those behind a bracket must be skipped here.
    at_ = std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size());
    return group;
  }

  std::string_view text_;
  size_t at_ = 0;
  int open_ = 0, nodes_ = 0;
};

// A closing bracket that belongs to none counts as a blank.
std::string withoutStrayBrackets(std::string_view expression) {
  std::string text(expression);
  int open = 0;
  for (char& c : text) {
    if (c == '(') ++open;
    if (c == ')' && --open < 0) {
      c = ' ';
      // Left at -1, the count would also blank the closing bracket of the later pair in )(a).
      open = 0;
    }
  }
  return text;
}

}  // namespace

std::unique_ptr<ExpressFunc::Node> ExpressFunc::Parse(std::string_view expression) {
  if (expression.size() > LongestFormula) throw std::invalid_argument("the formula is too long");
  std::string text = withoutStrayBrackets(expression);
  // The Parser only views text, which must live until readAll returns; the nodes own their
  // strings.
  return Parser(text).readAll();
}

}  // namespace Tolvaran
