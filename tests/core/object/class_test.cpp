/*
 * Looks up Npc, Thing and two enums by name at run time and works on their members through the
 * descriptions they carry. The tests share no state. They rest on the declarations in thing.h, so
 * renaming, reordering or re-marking a member there changes the names and orders expected here.
 */
#include "tests/core/object/thing.h"

namespace Tolvaran {

static std::string namesOf(const std::vector<Member>& members) {
  std::string names;
  for (auto& m : members) names += std::string(m.name) + " ";
  return names;
}

TEST(Class, IsFoundByAllItsNames) {
  auto npc = Npc::classInfo();
  EXPECT_EQ(findClass("Tolvaran.Npc"), npc);
  EXPECT_EQ(findClass("Tolvaran::Npc"), npc);
  EXPECT_EQ(findClassByShortName("Npc"), npc);
  EXPECT_EQ(findClassIgnoringCase("tolvaran.NPC"), npc);
  EXPECT_EQ(findClassIgnoringCase("npc"), npc);
  EXPECT_EQ(findClass("Npc"), nullptr);
  EXPECT_TRUE(npc->isA(Thing::classInfo()) && npc->isA(Object::classInfo()) && !Thing::classInfo()->isA(npc));
  Ref<Object> made = npc->create();
  EXPECT_TRUE(as<Npc>(made) && as<Thing>(made));
}

TEST(Class, SavedMembersStandInOrder) {
  // Npc's own fields come before those of Thing. Within Thing the SAVED ones precede the SAVED_P
  // ones, although Priority is declared before SpecialFlag.
  EXPECT_EQ(namesOf(Npc::classInfo()->saved),
            "Age pos StoryCMD template SpecialFlag Needs Carried Bag Priority m_Dir Name ");
  EXPECT_EQ(namesOf(Npc::classInfo()->properties), "Name Half ");
}

TEST(Class, MembersAreReadAndWrittenAsValues) {
  auto npc = make<Npc>();
  auto c = npc->getClass();
  auto set = [&](const char* name, const Value& v) { c->find(name)->set(npc, v); };
  set("Age", "21.5");
  set("m_Dir", "Left");
  set("Name", "Lin");
  set("Carried", npc);
  set("pos", Vec3(1, 2, 3));
  EXPECT_EQ(npc->Age, 21.5f);
  EXPECT_EQ(npc->m_Dir, Thing::Dir::Left);
  EXPECT_EQ(c->find("Name")->get(npc), Value("Lin"));
  EXPECT_EQ(c->find("pos")->get(npc).toVec3(), Vec3(1, 2, 3));
  EXPECT_EQ(npc->Carried, npc);
  // Half has a getter but no setter.
  EXPECT_THROW(set("Half", 1), std::invalid_argument);
  // A plain Object is no Thing, so the field refuses it.
  EXPECT_THROW(set("Carried", make<Object>()), std::invalid_argument);
  EXPECT_THROW(set("Bag", List<int>{1}), std::invalid_argument);
  EXPECT_EQ(c->find("m_szName"), nullptr);
  // npc carries itself since the set above, and a ring of one doesn't end by releasing alone.
  npc->Carried = nullptr;
}

TEST(Enum, NamesMayBeWordsOfTheLanguage) {
  auto info = enumOf<ParamType>();
  EXPECT_EQ(info->find("NULL"), 0);
  EXPECT_EQ(info->find("float", true), 2);
  EXPECT_EQ(info->find("1"), 1);
  EXPECT_EQ(info->find("7"), std::nullopt) << "somebody would take it for a place in a list";
  EXPECT_EQ(info->find("None"), std::nullopt);
  EXPECT_STREQ(findEnum("Tolvaran.Thing.Dir")->nameOf(4), "Left");
}

}  // namespace Tolvaran
