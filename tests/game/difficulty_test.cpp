/*
 * Tests the difficulty manager with a few labels and rules written here as XML. The fixture sets
 * up the manager first and then adds them to its static tables, which the tests read through
 * packs, rule sets and conditions. As these tables outlive a test, the destructor empties them
 * again.
 */
#include "game/difficulty_mgr.h"

#include "core/xml/xml.h"
#include "game/immortal_achievement_def.h"
#include "game/world.h"

using namespace Tolvaran;

// Labels, rules and achievements as files would give them.
struct Difficulty : testing::Test {
  Difficulty() {
    manager->InitConfig();
    manager->Init();
    for (auto& label : fromXml<DifficultyLabelDefs>(R"(<DifficultyLabel><List>
        <Label Name="Base"><Default>1</Default></Label>
        <Label Name="Live" Parent="Base"><Values><li Value="0"/><li Value="0.5,2"/></Values></Label>
      </List></DifficultyLabel>)")
                           ->Defs)
      DifficultyMgr::defs[label->Name] = label;
    for (auto& rule : fromXml<DefsBase<ImmortalConstraintDef>>(R"(<Defs><List>
        <Def Name="Dear"><Point>20</Point><PSet><li P="PriceGlobalScale" V="1.5"/></PSet><PFlag><li>War</li></PFlag></Def>
        <Def Name="Cheap"><Point>15</Point><PSet><li P="PriceGlobalScale" V="0.5"/></PSet></Def>
        <Def Name="Both"><Collection><li>Dear</li><li>Cheap</li></Collection></Def>
      </List></Defs>)")
                          ->Defs)
      DifficultyMgr::IConstraints.AddDef(rule->Name, rule);
  }
  ~Difficulty() {
    manager->Destroy();
    DifficultyMgr::defs = nullptr;
    DifficultyMgr::Constraints.Clear();
    RuntimeVar::set_Var(nullptr);
  }
  Ref<DifficultyMgr> manager = new DifficultyMgr;
};

TEST_F(Difficulty, LabelsGiveNumbers) {
  Ref pack = new DifficultyPack;
  // Live takes its default 1 from Base, which chooses its second entry "0.5,2", and index 1 of
  // that is 2.
  EXPECT_EQ(pack->GetSelectValue("Live", 1), 2);
  pack->SetLabelSelect("Live", 0);
  EXPECT_EQ(pack->GetSelectValue("Live"), 0);
  EXPECT_THROW(pack->GetSelectValue("None"), std::runtime_error);
}

TEST_F(Difficulty, AChoiceWithoutANameIsTheSameInASave) {
  Ref pack = new DifficultyPack;
  pack->SetLabelSelect("Live", 1);
  // Noting the choices, as for a save, must not change what a label without a display name gives.
  pack->noteChoices();
  EXPECT_EQ(pack->GetSelectValue("Live", 1), 2);
}

TEST_F(Difficulty, RulesTuneTheGame) {
  manager->SetRuntimeVar(Set<Str>{"Dear", "Cheap", "Unknown"});
  // Both rules set the same value, and the result is 0.5, not the product 0.75. The unknown name
  // is passed over, and values that no rule names keep their 1.
  EXPECT_EQ(RuntimeVar::get_Var()->PriceGlobalScale, 0.5f);
  EXPECT_EQ(RuntimeVar::get_Var()->BuildSpeedScale, 1);
  EXPECT_EQ(RuntimeVar::get_Var()->RuntimeFlag["NO_War"], -1);

  DifficultyMgr::SortedLevels = {{"low", 0}, {"middle", 20}, {"high", 40}};
  // The points add up to 20 + 15 = 35, which reaches the level at 20 but not the one at 40.
  manager->ParseDriverImmortalConstraints(Set<Str>{"Dear", "Cheap"});
  EXPECT_EQ(DifficultyMgr::ImmortalPoint, 35);
  EXPECT_EQ(DifficultyMgr::ConstraintLevel, "middle");
  auto both = DifficultyMgr::IConstraints.GetDef("Both");
  EXPECT_TRUE(DifficultyMgr::IsConstraintActive(both));
  bool some = false;
  // With only one of its two members chosen, the collection isn't active, but the last argument
  // reports that a part is.
  EXPECT_FALSE(DifficultyMgr::IsConstraintActive(
      both, [](Str name) { return name == "Dear"; }, some));
  EXPECT_TRUE(some);
}

TEST_F(Difficulty, ConditionsHaveDeadlines) {
  Ref world = new World;
  // The answer is 1 for fulfilled, 0 for still open and -1 for failed. The year is set before the
  // lambda runs, so a case can replace it.
  auto check = [&](auto set) {
    Ref condition = new ImmortalAchieventCondition;
    condition->Year = 5;
    set(*condition);
    return manager->CheckImmortalACondition(condition);
  };
  auto dragon = [](auto& c) { c.LongDie = 1; };
  auto alive = [](auto& c) { c.BornNpcLive = 1; };
  auto kills = [](auto& c) { c.EnemyKill = "Wolf"; };
  EXPECT_EQ(check(dragon), 0);
  EXPECT_EQ(check(alive), 0);
  manager->SetEnemyNeedKill("Wolf", 2);
  manager->AddEnemyKill("Wolf");
  // One of two kills is not enough; the second fulfils the condition before its year has come.
  EXPECT_EQ(check(kills), 0);
  manager->AddEnemyKill("Wolf");
  EXPECT_EQ(check(kills), 1);
  world->YearCount = 5;
  EXPECT_EQ(check(dragon), -1);
  // A year of -1 means no deadline, so the condition stays open.
  EXPECT_EQ(check([](auto& c) { c.LongDie = 1, c.Year = -1; }), 0);
  // Staying alive can only be judged at the deadline: open before it, fulfilled when the year is
  // reached, and failed after a death.
  EXPECT_EQ(check(alive), 1);
  manager->BornNpcDie();
  EXPECT_EQ(check(alive), -1);
  World::Instance = nullptr;
}
