/*
 * Checks the descriptions of the game's classes against its sources and against each other. Names
 * found in the headers must be known at run time, and what is saved must have something to tell.
 * The Sampler fills a record of each save class with values, which must come back unchanged from
 * JSON. The last test compares the managers with their fixed order.
 */
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "core/json/json_form.h"
#include "core/object/unknown_types.h"
#include "game/main_manager.h"

namespace Tolvaran {
namespace {

// The names that a pattern finds in the game's headers.
std::set<std::string> inHeaders(const char* pattern) {
  // The first group of the pattern is the name that is kept.
  const std::regex wanted(pattern);
  std::set<std::string> names;
  for (std::filesystem::recursive_directory_iterator entry(TOLVARAN_SOURCE), end; entry != end; ++entry) {
    std::string name = entry->path().filename();
    // Only folders at the top are left out; one of the same name deeper down is still searched.
    if (entry.depth() == 0 && (name == "build" || name == "tests" || name == "tools" || name == "bench"))
      entry.disable_recursion_pending();
    if (!name.ends_with(".h")) continue;
    std::ifstream file(entry->path());
    // A match must begin at the start of its line, so a pattern has to allow for the indentation
    // itself, and lines that are commented out don't count.
    std::smatch found;
    for (std::string line; std::getline(file, line);)
      if (std::regex_search(line, found, wanted, std::regex_constants::match_continuous)) names.insert(found[1]);
  }
  return names;
}

// Gives every plain member, and one element of every container, a value of its own.
class Sampler {
 public:
  Ref<Object> record(const Class& c) {
    Ref<Object> made = c.create();
    ++depth_;
    // Saved members without a field of their own have no place to write to and are passed over.
    for (const Member& member : c.saved)
      if (member.field) fill(*member.type, member.place(made));
    --depth_;
    return made;
  }

 private:
  void fill(const Type& type, void* place) {
    // Runs from 1 to 100 and begins again, so the number fits even an 8-bit member and is never
    // zero, which a lost value might look like.
    next_ = next_ % 100 + 1;
    if (isWhole(type.kind)) store(type, place, next_);
    switch (type.kind) {
      case Kind::Bool: return store(type, place, true);
      case Kind::Float:
      case Kind::Double: return store(type, place, next_ + 0.1);
      // The last value is the one least likely to equal the default.
      case Kind::Enum: return store(type, place, type.getEnum()->values[type.getEnum()->count - 1].second);
      // The quotation mark has to be escaped in JSON, and the sign after it takes several bytes.
      case Kind::Text: return store(type, place, "\"字" + std::to_string(next_));
      case Kind::Vec3: return store(type, place, Vec3{1.5f, float(next_), -2});
      case Kind::Object:
        // The outermost record is filled at depth 1, so records go three deep. This ends classes
        // that contain themselves; the innermost members stay as they were created.
        if (const Class* c = type.getClass(); c && isRecord(*c) && depth_ < 3) store(type, place, record(*c));
        return;
      case Kind::List:
      case Kind::Dict: return fillContainer(type, place);
      default: return;
    }
  }

  void fillContainer(const Type& type, void* place) {
    // Makes the container for the member's own type and adds one element. A list has no key, a
    // text key is "key", and other keys are the number 1.
    Ref<Container> container = type.create(&type);
    Str textKey = "key";
    int64_t numberKey = 1;
    const void* key = !type.key ? nullptr : type.key->kind == Kind::Text ? static_cast<void*>(&textKey) : &numberKey;
    // The container hands out the place of the new element, so it is filled there directly, also
    // when it is a container again.
    fill(*type.element, container->add(key));
    *static_cast<Ref<Object>*>(place) = container;
  }

  int next_ = 0, depth_ = 0;

 public:
  // Tells save records by their namespace and leaves out classes that can't be created.
  static bool isRecord(const Class& c) { return c.name.starts_with("Tolvaran.SaveLoad.") && c.create(); }
};

}  // namespace

// A member of such a type would be neither saved nor seen by scripts, without a word.
TEST(Classes, TypesOfMembersAreDescribed) { EXPECT_THAT(findUnknownTypes(), testing::IsEmpty()); }

TEST(Classes, AllAreFoundByName) {
  std::set<std::string> described;
  for (const Class* c : allClasses()) {
    EXPECT_EQ(findClass(c->name), c) << c->name;
    described.emplace(c->shortName());
  }
  auto classes = inHeaders(R"( +GAME_CLASS\((\w+)[,)])");
  // Guards against a pattern or folder that finds nothing, with which the loop below would pass
  // unseen.
  EXPECT_GT(classes.size(), 500u);
  for (auto& name : classes) EXPECT_TRUE(described.contains(name)) << name;
  auto enumerations = inHeaders(R"(enum class (g_em\w+) .*\{)");
  EXPECT_GT(enumerations.size(), 100u);
  for (auto& name : enumerations) EXPECT_TRUE(findEnum(name)) << name;
}

// A class that is saved, but of which nothing is: it would come back empty.
TEST(Classes, WhatIsSavedTellsSomething) {
  const auto all = allClasses();
  auto isEmpty = [&](const Class& c) {
    if (c.fields.empty() || c.mode() == SaveMode::Record) return false;
    if (JsonForm::of(&c).conversion || JsonForm::of(&c).live) return false;  // written in a way of their own
    // A member may hold an object of a derived class, so it is enough that one of those saves
    // something.
    return std::ranges::none_of(all, [&](const Class* o) { return o->isA(&c) && !o->saved.empty(); });
  };
  for (const Class* c : all)
    for (const Member& member : c->saved) {
      // Goes through containers to what they finally hold: a list of lists of records leads to the
      // record.
      const Type* type = member.type;
      while (type->element) type = type->element;
      const Class* kept = type->getClass();
      if (kept) EXPECT_FALSE(isEmpty(*kept)) << c->name << "." << member.name << " keeps a " << kept->name;
    }
}

TEST(Classes, EverySaveRecordGoesToTextAndBack) {
  size_t records = 0, bytes = 0;
  for (const Class* c : allClasses()) {
    if (!Sampler::isRecord(*c)) continue;
    ++records;
    std::string text = toJson(Sampler().record(*c));
    bytes += text.size();
    // The texts are compared, as objects have no simple comparison; a value lost in reading is
    // missing from the second text.
    EXPECT_EQ(toJson(fromJson(text, c)), text) << c->name;
  }
  EXPECT_GT(records, 60u);
  EXPECT_GT(bytes, records * 100) << "the samples are nearly empty";
}

TEST(Classes, AllManagersAreMadeInTheirOrder) {
  auto main = make<MainManager>();
  auto& managers = main->m_lisManagers;
  ASSERT_EQ(managers.Count(), 62);
  // Samples the start, the end and two places between, so an inserted or moved manager shows up.
  for (auto [index, name] : {std::pair{0, "PhoneMgr"}, {8, "ReplayMgr"}, {49, "RepairMgr"}, {61, "TestManager"}})
    EXPECT_EQ(managers[index]->getClass()->shortName(), name);
  managers.Clear();  // none of them was set up
  main->Destroy();
}

}  // namespace Tolvaran
