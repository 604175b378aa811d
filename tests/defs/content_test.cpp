// The game's own definitions: all files read without a complaint, and what the code asks for by name is there.
#include "defs/biome_def.h"
#include "defs/command_type_def.h"
#include "defs/enums/element_kind.h"
#include "defs/fun_def.h"
#include "defs/job_def.h"
#include "defs/physical_lable_def.h"
#include "defs/skill_effect.h"
#include "defs/tang_mastery_def.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "defs/ui_lists.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/enums/skill_shape.h"
#include "fight/fight_skill_def.h"
#include "mods/mods_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/property_def.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/magic_def.h"
#include "story/modifiers/modifier_def.h"

using namespace Tolvaran;

namespace {

class Content : public testing::Test {
 protected:
  // The test library builds the fixture anew for each test, so each starts with a ModsMgr of its
  // own.
  Content() { ModsMgr::Instance = new ModsMgr; }

  // The names in all files of a folder; the log has to stay silent.
  template <class T, class Field>
  static Set<Str> namesIn(const char* folder, Field T::*list) {
    // One set serves all files of the folder, so a name used in two files is found as well as one
    // that stands twice in the same file. list is a pointer to member because the record types
    // name their lists differently, as Defs, Funs or types.
    auto names = Set<Str>::make();
    testing::internal::CaptureStderr();
    ModsMgr::Instance->LoadXmlDefs<T>(folder, [&](T* file, const Str&) {
      for (auto& def : file->*list) EXPECT_TRUE(names.Add(def->Name)) << folder << ": twice " << def->Name;
    });
    // EXPECT reports to stdout, so a doubled name doesn't spoil this check of stderr.
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << folder;
    return names;
  }
  static void expectAll(const Set<Str>& names, std::initializer_list<const char*> wanted) {
    // EXPECT goes on after a failure, so one run tells all the missing names of a list.
    for (auto name : wanted) EXPECT_TRUE(names.Contains(name)) << name;
  }
};

}  // namespace

TEST_F(Content, ThingsAndGroundsAreComplete) {
  auto things = namesIn("Settings/ThingDef", &ThingDefs::Defs);
  // The check is one-sided: names beyond these pass, but one of these that is renamed or dropped
  // in the files fails.
  expectAll(things, {"Item_SysPickaxe", "Item_SysAxe", "Item_SysSickle", "Item_Water",       "Item_DirtyWater",
                     "Item_GuanyinMud", "Item_Wood",   "Item_LingStone", "CMDThing",         "StorageSpace",
                     "PlantSpace",      "NpcBase",     "SYS_LOASITEM",   "SYS_LOASBUILDING", "SYS_LOSTPLANT",
                     "RockBrown",       "RockGray",    "RockMarble",     "IronOre",          "CopperOre",
                     "SilverOre",       "Well",        "WaterTank",      "Building_YiTui"});
  auto grounds = namesIn("Settings/TerrainDef", &TerrainDefs::Defs);
  expectAll(grounds, {"Soil", "DepthWater", "DepthDepthWater", "ShallowWater", "Mud", "FertileSoil", "LingSoil",
                      "WetLand", "StoneLand", "Null"});
  expectAll(namesIn("Settings/Biomes", &BiomeDefs::Defs), {"128Biome", "192Biome", "256Biome"});
}

TEST_F(Content, PeopleAreComplete) {
  expectAll(namesIn("Settings/Npc/Race", &RaceDefs::Defs), {"SYS_LOST", "Human", "JYRabbit"});
  expectAll(namesIn("Settings/Npc/Body", &BodyDefs::Defs), {"SYS_LOST"});
  expectAll(namesIn("Settings/Npc/Moods", &NpcMoodDefs::Defs), {"Mood_Sys_Lost", "Hungry1", "Death8"});
  expectAll(namesIn("Settings/Npc/Damages", &NpcDamageDefs::Defs), {"SYS_LOST", "Cut1", "Wound"});
  expectAll(namesIn("Settings/Npc/Relation", &NpcRelationDefs::Defs), {"SYS_LOST", "Spouse", "PracticeMaster"});
  expectAll(namesIn("Settings/Npc/Favour", &NpcFavourDefs::Defs), {"SYS_LOST", "BeginTogether"});
  expectAll(namesIn("Settings/NpcStories", &NpcStoryDefs::Defs), {"Normal", "Social_Talk", "BrokenSucceed"});
  expectAll(namesIn("Settings/Npc/Features", &NpcFeatureDefs::Defs), {"SYS_LOST", "Sys_Worker", "Sys_Disciple"});
  expectAll(namesIn("Settings/Npc/Experience", &NpcExperienceDefs::Defs), {"SYS_LOST"});
  expectAll(namesIn("Settings/Property", &PropertyDefs::Defs), {"MoveSpeed", "MiningSpeed", "MaxAge"});
}

TEST_F(Content, WorkAndPracticeAreComplete) {
  expectAll(namesIn("Settings/CommandDef", &CommandTypeDefs::types), {"Mine", "Build", "EatFood"});
  expectAll(namesIn("Settings/JobDef", &JobDefs::Defs), {"JobMine", "JobIdle", "JobBrokenNeck"});
  expectAll(namesIn("Settings/Fun", &FunDefs::Funs), {"LookAtSky"});
  expectAll(namesIn("Settings/Practice/Gong", &GongDefs::Defs),
            {"Gong_1_Shui", "Gong_8_Jin", "Gong_9_Mu", "Gong_10_Huo", "Gong_11_Tu", "Gong_LOST"});
  expectAll(namesIn("Settings/Fight/FightSkillTemplate", &FightSkillTemplateDefs::Defs),
            {"SYS_LOST", "NormalAttack", "NormalFabao", "NormalShield"});
  expectAll(namesIn("Settings/Modifiers", &ModifierDefs::Defs), {"FeatureModifierBase", "NegativeTime", "FengShui6"});
  // No names are asked for from here on, but namesIn still checks that these folders load silently
  // and hold no name twice.
  namesIn("Settings/Practice/Tree", &NpcSkillTreeDefs::Defs);
  namesIn("Settings/Esoterica", &EsotericaDefs::datas);
  namesIn("Settings/Practice/Spell", &SpellDefs::Defs);
  namesIn("Settings/Practice/DanFormula", &DanFormulaDefs::Defs);
  namesIn("Settings/World/ItemPhysicalLable", &PhysicalLableDefs::Lables);
  namesIn("Settings/Practice/Magic", &MagicDefs::Magics);
  namesIn("Settings/Tang", &TangMasteryDefs::Defs);
}

// Every entry of the menus leads somewhere.
TEST_F(Content, MenusOfferWhatThereIs) {
  auto things = namesIn("Settings/ThingDef", &ThingDefs::Defs);
  int builds = 0;
  ModsMgr::Instance->LoadXmlDefs<UIMainMenuListDefs>("Settings/Ui/MainList", [&](auto* file, const Str&) {
    for (auto& entry : file->Datas) {
      if (entry->CMDType != "Build") {
        // Entries other than Build are commands: their name has to be a value of the enum, which
        // is itself looked up by name at run time. They stay out of the count of builds.
        EXPECT_TRUE(findEnum("g_emUICommandType")->find(entry->get_ObjName())) << entry->Name;
        continue;
      }
      ++builds;
      // A Build entry must name one of the things, which is why their set is read before the
      // menus.
      EXPECT_TRUE(things.Contains(entry->Name)) << entry->Name;
    }
  });
  // Guards against a pass with nothing checked: if the folder gave no entries, the loop would have
  // no expectation to fail.
  EXPECT_GT(builds, 20);
}

TEST_F(Content, WhatAPlayerSeesOnPeopleHasASign) {
  ModsMgr::Instance->LoadXmlDefs<ModifierDefs>("Settings/Modifiers", [](ModifierDefs* file, const Str&) {
    // Only modifiers with Display above 0 need an Icon; one at 0 may go without.
    for (auto& def : file->Defs) EXPECT_FALSE(def->Display > 0 && def->Icon.empty()) << "no icon: " << def->Name;
  });
}

TEST_F(Content, SomeSpellsLookPlainerThanTheyAre) {
  using Team = g_emFightSkillTargetTeam;
  int friendly = 0, fiery = 0;
  constexpr int Draws = 2000;
  auto look = [](Team feel, int i) {
    // The rolls are spread evenly and not drawn at random: i = 0 gives 0.5 / 2000 = 0.00025 and i
    // = 1999 gives 0.99975, so the ends 0 and 1 aren't hit.
    int id = SkillEffect::pick(g_emSkillShape::Single, feel, g_emElementKind::Huo, (float(i) + 0.5f) / Draws);
    // pick has to return an id that find knows, since the result is dereferenced.
    return *SkillEffect::find(id);
  };
  for (int i = 0; i < Draws; ++i) {
    friendly += look(Team::Friendly, i).Feel == Team::Friendly;
    fiery += look(Team::Enemy, i).Element == g_emElementKind::Huo;
    // An enemy spell keeps its element for about 70 of 100 rolls, as a friendly one keeps its
    // Feel, but the Feel of an enemy spell has to be None for every roll.
    EXPECT_EQ(look(Team::Enemy, i).Feel, Team::None);
  }
  // The tolerance of 0.05 allows about 1300 to 1500 of the 2000 draws.
  EXPECT_NEAR(friendly / double(Draws), 0.7, 0.05);
  EXPECT_NEAR(fiery / double(Draws), 0.7, 0.05);
}
