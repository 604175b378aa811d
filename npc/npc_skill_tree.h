#pragma once

namespace Tolvaran {

class NpcSkillTreeDef;

// What can be learnt in each method of cultivation.
class NpcSkillTree : public Object {
  GAME_CLASS(NpcSkillTree)
 public:
  static inline Dict<Str, Ref<NpcSkillTreeDef>> m_mapNpcSkillTreeDefs;
  static inline Dict<Str, List<Str>> m_mapGong2Tree;

  NpcSkillTree();
  void Init();
  NpcSkillTreeDef* GetDef(const Str& name);
  List<Str> GetGongTree(const Str& name);
};

}  // namespace Tolvaran
