/*
 * Loads the real difficulty files and checks that they fit together. Labels need a choice, the
 * choices of the three sets must exist, and rules may only name known values and rules.
 */
#include "core/files/file_util.h"
#include "game/difficulty_mgr.h"
#include "game/runtime_var.h"

using namespace Tolvaran;

TEST(DifficultyContent, IsComplete) {
  Ref manager = new DifficultyMgr;
  // The labels are shared by the whole process, so they are cleared before loading and again at
  // the end.
  DifficultyMgr::defs = nullptr;
  manager->InitConfig();
  Ref pack = new DifficultyPack;
  for (auto& [name, label] : DifficultyMgr::defs)
    EXPECT_GT(DifficultyMgr::GetLabelDef(name)->Values.Count(), 1) << name;
  for (auto set : {"Lv0", "Lv1", "Lv2"}) {
    auto def = DifficultyMgr::IDifficultySet.GetDef(set);
    ASSERT_TRUE(def);
    for (auto& value : def->Labels) {
      pack->SetLabelSelect(value->Name, value->Idx);
      EXPECT_LT(value->Idx, DifficultyMgr::GetLabelDef(value->Name)->Values.Count());
    }
  }
  // Each set wrote its choices into the same pack, so the latest choice for this label counts.
  EXPECT_EQ(pack->GetSelectValue("LiveDifficulty", 1), -0.2f);
  EXPECT_GT(DifficultyMgr::ImmortalConstraintC.Count(), 1);
  // What a rule sets must exist, or nobody notices that it does nothing.
  auto values = RuntimeVar::get_Var()->getClass();
  for (auto& [name, rule] : DifficultyMgr::IConstraints.ForEachKey()) {
    for (auto& set : rule->PSet) EXPECT_TRUE(values->find(set->P)) << name << " " << set->P;
    for (auto& member : rule->Collection) EXPECT_TRUE(DifficultyMgr::IConstraints.GetDef(member)) << name;
  }
  DifficultyMgr::defs = nullptr;
}
