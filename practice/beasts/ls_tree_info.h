#pragma once
// A tree as its file describes it:
//
//   [Name,parameter ...]
//   Selector:State,Enemy           a node, then its events, states and decorations
//   <tab>Job,Eat:C,FindFood,food   its child; an empty line ends the tree

namespace Tolvaran {

using StringArray = List<Str>;  // a kind, then its parameters

inline Str cellOf(const StringArray& row, int i) { return row && i < row.Count() ? row[i] : Str(); }

class LsTreeNode : public Object {
  GAME_CLASS(LsTreeNode)
 public:
  StringArray p;
  int parent = -1;
  List<StringArray> decos = List<StringArray>::make();
};

class LsTreeInfo : public Object {
  GAME_CLASS(LsTreeInfo)
 public:
  Str tname;
  Str fromMod;
  StringArray param;  // its name, then those of its parameters
  List<Ref<LsTreeNode>> nodes = List<Ref<LsTreeNode>>::make();

  HIDDEN static List<Ref<LsTreeInfo>> Parse(const Str& text, const Str& fromMod);
  // The row with the parameters of this tree replaced by what a row "T,name,argument ..." gives.
  StringArray TranslateStrings(const StringArray& row, const StringArray& call) const;
};

}  // namespace Tolvaran
