#include "core/json/json.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/ingame_binder.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "view/enums/npc_rolepaint_part.h"
#include "view/npc/portrait_parts.h"

using namespace Tolvaran;
using enum NpcRolepaintPart;

namespace {

Ref<NpcRolepaintPartData> personOf(int seed) {
  return NpcRolepaintMgr::get_Instance()->SetRandomRolepaint(nullptr, nullptr, seed, 1, 0, {}, "Human", -1);
}

std::string picture(NpcRolepaintPartData& data, NpcRolepaintPart part) {
  std::string path = PortraitParts::paths(data)[size_t(part)].str();
  return path.substr(path.rfind('/') + 1);
}

}  // namespace

TEST(Portrait, OneSeedGivesOneFaceAlsoFromItsText) {
  auto first = personOf(12345), again = personOf(12345), other = personOf(777);
  EXPECT_EQ(toJson(first), toJson(again));
  EXPECT_NE(toJson(first), toJson(other));
  EXPECT_EQ(first->scarlist[0], 2);
  auto read = fromJson<NpcRolepaintPartData>(toJson(first));
  EXPECT_EQ(PortraitParts::paths(*read), PortraitParts::paths(*first));
  EXPECT_EQ(PortraitParts::marks(*read), PortraitParts::marks(*first));
}

TEST(Portrait, TextsLeaveToChanceWhatTheyDontGiveButNotTheZerosOfAStoredFace) {
  UI::InGame::InGameBinder::BindAll();
  UI::Package::loadLayouts(TOLVARAN_SOURCE "/data/ui");
  NpcRolepaintUI portrait(UI::InGame::UI_NpcRolepaint::CreateInstance());
  auto shown = [&] {
    std::vector<Str> all;
    for (int i = 0; i < portrait.get_Loader()->get_childCount(); ++i)
      all.push_back(portrait.get_Loader()->getChildAt(i)->get_data().toText());
    return all;
  };
  constexpr int Seed = 5;
  auto lady = make<NpcRolepaintPartData>();
  lady->sex = g_emNpcSex::Female;
  portrait.RandomRolePartData(lady, Seed, 0, 0, {}, "Human", 1);
  EXPECT_GT(lady->agelevel, 0);
  const auto grownUp = shown();
  portrait.SetRoleJson(R"({"sex": 2})", Seed);
  EXPECT_EQ(shown(), grownUp);

  lady->agelevel = lady->bodycolor = 0;
  portrait.RandomRolePartData(lady, Seed, 0, 0, {}, "Human", 1);
  const auto child = shown();
  EXPECT_NE(child, grownUp);
  const std::string stored = toJson(lady);
  EXPECT_EQ(stored.find("agelevel"), stored.npos);
  portrait.SetRoleJson(stored);
  EXPECT_EQ(shown(), child);
  EXPECT_NO_THROW(portrait.SetRoleJson(" null"));  // a damaged life has no face, and ends nothing
}

TEST(Portrait, ARecordWithoutASeedTakesTheOneThatIsGiven) {
  auto drawn = [](int own, int given) {
    auto data = make<NpcRolepaintPartData>();
    data->seed = own;
    return toJson(NpcRolepaintMgr::get_Instance()->SetRandomRolepaint(nullptr, data, given, 1, 0, {}, "Human", -1));
  };
  EXPECT_EQ(drawn(0, 4711), drawn(0, 4711));
  EXPECT_NE(drawn(0, 4711), drawn(0, 815));
  EXPECT_EQ(drawn(4711, 815), drawn(0, 4711));
}

TEST(Portrait, ThingsThatBecameHumanKeepSomethingInTheirHair) {
  auto lady = personOf(5);
  lady->sex = g_emNpcSex::Female;
  lady->haircolor = 1;
  lady->isjg = 1;
  for (auto [type, front, behind] :
       {std::tuple{g_emThingType::Building, "chengjing-lady-LHlady_hairjianzhu_1", "lady-LHlady_hair03b_1"},
        {g_emThingType::Plant, "chengjing-lady-LHlady_hairzhiwu_1", ""}}) {
    lady->jgthingtype = type;
    EXPECT_EQ(picture(*lady, Hair), front);
    EXPECT_EQ(picture(*lady, BZ), behind);
  }
}

TEST(Portrait, PicturesFollowFromTheParts) {
  auto man = personOf(5);
  man->sex = g_emNpcSex::Male;
  man->agelevel = man->haircolor = 2;
  man->bodycolor = 0;
  man->basicpart[LeftEye] = 0;
  man->basicpart[RightEye] = 9;
  EXPECT_EQ(picture(*man, LeftEye), "man-LHman_YJ00L");
  EXPECT_EQ(picture(*man, RightEye), "man-LHman_YJ09");
  man->basicpart[Hair] = 1;
  EXPECT_EQ(picture(*man, Hair), "man-LHman_hair01a_2");
  EXPECT_EQ(picture(*man, BZ), "man-LHman_hair01b_2");
  man->basicpart[Hair] = 8;  // bald
  EXPECT_TRUE(picture(*man, Hair).empty());
  man->basicpart[Beard] = 3;
  man->age = 29;
  EXPECT_TRUE(picture(*man, Beard).empty());
  man->age = 30;
  EXPECT_EQ(picture(*man, Beard), "man-LHman_PJ03_2");

  man->race = "YGCat";
  man->likeHuman = 0;
  EXPECT_EQ(picture(*man, Head), "monster_half-monster_Man_mao01");
  man->race = "YGVorrel";
  man->basicpart[Hair] = man->basicpart[Beard] = 1;
  EXPECT_EQ(picture(*man, Head), "vorreli DLC-monster_man_vorrel01");
  EXPECT_EQ(picture(*man, Hair), "vorreli DLC-monster_TY_vorrel01_daoguan01");
  EXPECT_EQ(picture(*man, Beard), "monster_half-monster_TY_vorrel01_old");
}

TEST(Portrait, AgesAreToldApart) {
  const std::pair<float, int> cases[] = {{10, 0}, {20, 0}, {40, 1}, {70, 2}, {71, 3}};
  for (auto [age, level] : cases) EXPECT_EQ(NpcRolepaintMgr::GetNpcAgeLevel(age, 100), level) << age;
}
