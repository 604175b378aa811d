/*
 * Reads descriptions of trees from text and fills in their parameters when one tree calls another.
 * Parse goes line by line: a header opens a tree, addNode hangs each node under its parent by the
 * number of leading tabs, and cellsOf splits the parts into trimmed cells. Nodes refer to their
 * parents by index, so a parent stands before its children in the list.
 */
#include "practice/beasts/ls_tree_info.h"

#include "core/log/assert.h"
#include "core/text/lines.h"
#include "core/text/string_util.h"

namespace Tolvaran {

static StringArray cellsOf(std::string_view text) {
  auto cells = StringArray::make();
  for (auto cell : splitText(text, ",")) cells.Add(Str(trimmed(cell)));
  return cells;
}

// `last` holds the node read last at each depth.
static void addNode(LsTreeInfo& tree, std::string_view line, std::vector<int>& last) {
  size_t depth = line.find_first_not_of('\t');
  GException::G_Assert(depth <= last.size(), std::string(line));
  auto node = make<LsTreeNode>();
  for (auto part : splitText(trimmed(line), ":")) {
    // The first part is the node itself, the later ones are its decorations.
    if (node->p)
      node->decos.Add(cellsOf(part));
    else
      node->p = cellsOf(part);
  }
  // A line with two tabs hangs under the node last read with one.
  if (depth > 0) node->parent = last[depth - 1];
  last.resize(std::max(last.size(), depth + 1));
  last[depth] = tree.nodes.Count();
  tree.nodes.Add(node);
}

// A comment line doesn't end a tree, but a blank one does; lines after it are passed over until
// the next header.
List<Ref<LsTreeInfo>> LsTreeInfo::Parse(const Str& text, const Str& fromMod) {
  auto trees = List<Ref<LsTreeInfo>>::make();
  Ref<LsTreeInfo> tree;
  std::vector<int> last;
  for (std::string_view rest = withoutMark(text.sv()), line; nextLine(rest, line);) {
    if (line.starts_with(';')) continue;
    if (line.size() >= 3 && line.starts_with('[') && line.ends_with(']')) {
      tree = make<LsTreeInfo>();
      tree->param = cellsOf(line.substr(1, line.size() - 2));
      tree->tname = tree->param[0];
      tree->fromMod = fromMod;
      trees.Add(tree);
      last.clear();
    } else if (trimmed(line).empty()) {
      tree = nullptr;
    } else if (tree) {
      addNode(*tree, line, last);
    }
  }
  return trees;
}

StringArray LsTreeInfo::TranslateStrings(const StringArray& row, const StringArray& call) const {
  auto cells = StringArray::make();
  for (auto& cell : row) {
    // param and call both start with names, call with one cell more. For param "Meal,food" and
    // call "T,Meal,Rice", the cell "food" is at 1 and becomes call[2], "Rice". Index 0 is the
    // tree's own name and isn't replaced. An argument that isn't given leaves the cell as it is.
    int at = param.IndexOf(cell);
    Str given = at > 0 ? cellOf(call, at + 1) : Str();
    cells.Add(given.isNull() ? cell : given);
  }
  return cells;
}

}  // namespace Tolvaran

#include "practice/beasts/ls_tree_info.inc"
