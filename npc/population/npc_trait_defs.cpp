/*
 * Supplies the computed parts of traits and tree nodes: a trait's base with a translated name, a
 * node's text form, its existing layers and its five needed values. The layers are checked against
 * the live skill tree at each call, while the needed values are parsed once and kept.
 */
#include "npc/population/npc_trait_defs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

DefBase* NpcFeatureDef::GetBase() {
  auto base = static_cast<NpcFeatureDef*>(InheritDefBase::GetBase());
  base->DisplayName = TFMgr::Get("一个特性");
  return base;
}

Str NpcSkillTreeDef::ToString() const { return formatText("{0}-{1}-{2}-{3}", Level, Index, DisplayName, Line); }

List<Str> NpcSkillTreeDef::get_FixLayer() const {
  NpcSkillTree* tree = PracticeMgr::Instance ? PracticeMgr::Instance->SkillTree.get() : nullptr;
  // Without a tree to check against, the names are returned unfiltered, and a null list stays
  // null.
  if (!Layers || !tree) return Layers;
  auto layers = List<Str>::make();
  for (auto& layer : Layers) {
    if (tree->GetDef(layer)) layers.Add(layer);
  }
  return layers;
}

List<int> NpcSkillTreeDef::GetFiveBaseNeed() const {
  if (fiveBase_) return fiveBase_;
  fiveBase_ = {0, 0, 0, 0, 0};
  int i = 0;
  if (!FiveBase.empty()) {
    for (int need : KStringUtl::SplitArray<int>(FiveBase, ",")) {
      // The result keeps five entries: "3,1" gives 3, 1, 0, 0, 0, and numbers past the fifth are
      // ignored.
      if (i < fiveBase_.Count()) fiveBase_[i++] = need;
    }
  }
  return fiveBase_;
}

}  // namespace Tolvaran

#include "npc/population/npc_trait_defs.inc"
