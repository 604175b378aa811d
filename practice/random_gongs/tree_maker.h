#pragma once
#include "practice/random_gongs/random_gong_def.h"

namespace Tolvaran {

class EsotericaData;
class GongDef;

// Fills the skill tree of a made-up gong with secret arts, most of them made up too.
class TreeMaker {
 public:
  // The names of the made-up arts and of their fight skills, in the order of their making.
  struct ArtNames {
    List<Str> arts, skills;
  };

  // A gong that is made again gives its arts the names that they had before, and those of magic their old places.
  TreeMaker(const RandomGongDef& rule, const GongDef& gong, ArtNames former, Dict<Str, int> magicRows);

  static Dict<Str, int> rowsOfMagic();  // from which each art of magic can be placed, by the definitions of now

  List<Ref<NpcSkillTreeDef>> GetNpcSkillTree(const List<Ref<RG_RandomNodeType>>& themes);
  const ArtNames& names() const { return made_; }

 private:
  struct Art {
    Str name, displayName;
    int row;
  };
  // The cells that a region has left, the highest row first.
  struct FreeCells {
    struct Cell {
      int row, column;
    };
    int top, bottom;
    std::vector<Cell> cells;

    int from(int row) const;  // how many in this row and above
  };

  FreeCells cellsOf(const RG_RandomTree& region) const;
  void fillWithTheme(const RG_RandomTree& region, const RG_RandomNodeType& theme);
  void addFightSkills(const RG_RandomTree& region, const RG_RandomNodeType& theme, FreeCells& free);
  void fillWithMagic(const RG_RandomTree& region);
  void strew(FreeCells& free);
  void addFixedNodes();
  void link();
  template <class Make>
  Art makeArt(Make make);
  void place(std::vector<Art> arts, FreeCells& free);
  NpcSkillTreeDef* addNode(int row, int column);

  const RG_SkillTreeInfo& rule_;
  const GongDef& gong_;
  int highestRow_;
  ArtNames former_, made_;
  Dict<Str, int> magicRows_;
  List<Ref<NpcSkillTreeDef>> nodes_ = List<Ref<NpcSkillTreeDef>>::make();
  std::vector<std::pair<int, int>> linked_;  // runs of nodes that build on each other
};

}  // namespace Tolvaran
