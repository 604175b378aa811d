/*
 * Checks how records and live objects become JSON and come back, mostly by comparing whole texts.
 * In a record a missing member means zero or null, whatever its constructor sets; in a live object
 * it means the constructor's value. The two sides therefore have to agree on what is left out. The
 * later tests cover the limits on depth, length and number of objects, within which the writer has
 * to stay so that its own output can be read.
 */
#include "core/json/json.h"

#include "core/json/long_members.h"
#include "tests/core/json/beasts.h"

using namespace Tolvaran;
using SaveLoad::SL_Den;

namespace {

// Not used by name below: its existence is enough for a BeastDef to be written as its bare name,
// as in "def|F":"white".
const JsonConverter<BeastDef> byName([](JsonWriter& out, const BeastDef* def) { out.text(def->Name); },
                                     [](JsonReader& in) {
                                       auto def = make<BeastDef>();
                                       def->Name = in.text();
                                       return def;
                                     });

TEST(Json, RecordsHaveBareNamesAndLeaveOutDefaults) {
  auto den = make<SL_Den>();
  // Left out as zero, and read back as 0 although the constructor sets 3.
  den->Size = 0;
  // This is 2^53 + 1, which a double cannot hold, so it shows that whole numbers do not pass
  // through one.
  den->Big = 9007199254740993;
  den->Small = 200;
  den->Warmth = 3;
  den->Exact = 0.1;
  den->Open = false;
  den->Name = "";
  den->Kind = BeastKind::Crane;
  den->Place = {1, 2.5f, 0};
  den->Notes = {"a", nullptr, "b"};
  // An empty list and a missing one stay different: [] and null.
  den->Grid = {{0.1f}, List<float>::make(), nullptr};
  den->Cells = {4, 2};
  den->ByNumber = {{-7, "seven"}};
  // Inside containers zeros and nulls are written, since without them entries would vanish or
  // move: Crane keeps its 0.0.
  den->ByKind = {{BeastKind::Tiger, 0.5f}, {BeastKind::Crane, 0.f}};
  den->Mixed = {1, 2.0, 0.1f, "x", true, nullptr, List<int>{3}};
  den->Next = make<SL_Den>();
  const char* json =
      R"({"Big":9007199254740993,"Small":200,"Warmth":3.0,"Exact":0.1,"Name":"","Kind":2,"Place":[1.0,2.5,0.0],)"
      R"("Notes":["a",null,"b"],"Grid":[[0.1],[],null],"Cells":[4,2],"ByNumber":{"-7":"seven"},)"
      R"("ByKind":{"Tiger":0.5,"Crane":0.0},"Next":{"Size":3,"Open":true,"Name":"den","Notes":["old"]},)"
      R"("Mixed":[1,2.0,0.1,"x",true,null,[3]]})";
  EXPECT_EQ(toJson(den), json);

  auto back = fromJson<SL_Den>(json);
  EXPECT_EQ(toJson(back), json);
  EXPECT_EQ(back->Size, 0);
  EXPECT_FALSE(back->Open);
  EXPECT_TRUE(back->Others.isNull());
  EXPECT_EQ(back->Cache, 5);
  // The decimal point in 2.0 preserves the kind; the plain 1 comes back as Int64.
  EXPECT_EQ(back->Mixed[1].kind(), Kind::Double);
  EXPECT_EQ(back->Mixed[0].kind(), Kind::Int64);
  // Null, not the constructor's "den", because the writer leaves out the name just when it is
  // null.
  EXPECT_TRUE(fromJson<SL_Den>("{}")->Name.isNull());
  EXPECT_TRUE(fromJson<SL_Den>("{}")->Notes.isNull());
}

// Scripts can put lists into lists without an end.
TEST(Json, WhatIsTooDeepOrTooLongIsLeftOut) {
  auto den = make<SL_Den>();
  List<Value> deep{1}, wide{1};
  for (int i = 0; i < 2000; ++i) deep = List<Value>{Value(deep)};
  // Each round names the same list twice, so 60 small lists in memory would become 2^60 entries
  // when written.
  for (int i = 0; i < 60; ++i) wide = List<Value>{Value(wide), Value(wide)};
  den->Mixed = {Value(deep), 7, Value(wide)};
  den->Name = "den";
  auto back = fromJson<SL_Den>(toJson(den));
  EXPECT_EQ(back->Mixed[1].toWhole(), 7);
  EXPECT_EQ(back->Name, "den");
}

TEST(Json, LongTextsMakeNoFileThatIsTooLongToBeRead) {
  // Four texts of 40 MiB exceed the limit. The second kind has only 7 MiB, but each byte takes six
  // characters, which makes 42 MiB: the length has to be judged after escaping.
  for (const std::string& text : {std::string(40 << 20, 'x'), std::string(7 << 20, '\1')}) {  // written as \u0001
    auto den = make<SL_Den>();
    for (auto name : {"a", "b", "c", "d"}) {
      auto other = make<SL_Den>();
      other->Name = text;
      other->Notes = {name};
      den->Others[name] = other;
    }
    const std::string json = toJson(den);
    EXPECT_LT(json.size(), 100 << 20);
    // Beyond 80 MiB "d" is found only if about two texts were written in full and the last entry
    // still follows them.
    EXPECT_NE(json.find(R"("d")", 80 << 20), json.npos) << "more than the text is lost";
  }
  auto den = make<SL_Den>();
  // A name that is too long cannot be shortened without changing the entry, so the entry goes with
  // it.
  den->Others[std::string(70 << 20, 'x')] = make<SL_Den>();
  EXPECT_LT(toJson(den).size(), 1000);
}

TEST(Json, LiveObjectsCarryTheirClassAndRecord) {
  auto den = make<SL_Den>();
  auto crane = make<Crane>();
  crane->Wings = 2;
  // Written although it is zero: if it were missing, reading would leave the constructor's 4.
  crane->Hunger = 0;
  crane->age = 12;
  crane->set_Title("old");
  crane->NotSaved = 3;
  crane->OnRoar = [](int) {};
  crane->def = make<BeastDef>();
  crane->def->Name = "white";
  crane->Mate = make<Beast>();
  crane->Mate->Mate = crane;  // a ring: left out
  // Clears the den's own defaults, so that only Beasts is left to write.
  den->Size = 0;
  den->Open = false;
  den->Name = nullptr;
  den->Notes = nullptr;
  den->Beasts = {crane};
  // |F marks fields and |P properties, and the members of the derived class come first. _tn names
  // the class, _dn the class of the record, and _hd holds the record itself.
  const char* json = R"({"Beasts":[{"_tn":"Tolvaran.Crane","Wings|F":2.0,"Hunger|F":0,)"
                     R"("Mate|F":{"_tn":"Tolvaran.Beast","Hunger|F":4,"Twice|P":8,"_dn":"SL_Beast","_hd":{}},)"
                     R"("def|F":"white","Title|P":"old","_dn":"SL_Beast","_hd":{"Age":12}}]})";
  EXPECT_EQ(toJson(den), json);

  auto back = fromJson<SL_Den>(json);
  auto beast = as<Crane>(back->Beasts[0]);
  ASSERT_TRUE(beast);
  EXPECT_EQ(beast->Hunger, 0);  // the constructor sets 4
  EXPECT_EQ(beast->age, 12);
  EXPECT_EQ(beast->get_Title(), "old");
  EXPECT_EQ(beast->def->Name, "white");
  // The mate's record is an empty {}, which means age 0 and not the 7 that SL_Beast's constructor
  // sets.
  EXPECT_EQ(beast->Mate->age, 0);
}

TEST(Json, ForeignMembersAreSkipped) {
  // The class name is found in other case, too. Members that are gone, have no setter or cannot be
  // loaded are passed over whole, even if they hold objects.
  auto beast = fromJson<Beast>(
      R"({"_tn":"tolvaran.beast","Gone|F":{"a":[1]},"Gone|P":1,"odd":2,"OnRoar|F":{"x":1},"Twice|P":3,"Title|P":"t"})");
  EXPECT_EQ(beast->get_Title(), "t");
  EXPECT_EQ(beast->Hunger, 4);  // as the constructor set it
  EXPECT_FALSE(beast->hadRecord);
}

TEST(Json, KindsOfLaterVersionsAreSkipped) {
  auto den = fromJson<SL_Den>(R"({"ByKind":{"Lion":{"a":[1]},"Crane":2,"9":3},"Kind":9,"Size":5})");
  // Only Crane remains: Lion and 9 are no known kinds. Size, read after them, shows that the
  // reader kept its place.
  EXPECT_EQ(den->ByKind.Count(), 1);
  EXPECT_EQ(den->Kind, BeastKind::None);
  EXPECT_EQ(den->Size, 5);
}

TEST(Json, RefusesWhatCannotBe) {
  // The place is that of the value: in the first case the 1 after "Hunger|F": is character 24.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Beasts":[{"Hunger|F":1}]})", "d.json:1:24: the object's class name is missing"},
      {R"({"Beasts":[{}]})", "the object's class name is missing"},
      {R"({"Beasts":[{"_tn":"Tolvaran.Nothing"}]})", "unknown class Tolvaran.Nothing"},
      {R"({"Beasts":[{"_tn":"Tolvaran.SaveLoad.SL_Den"}]})", "SL_Den cannot stand here, only a Tolvaran.Beast"},
      {R"({"Beasts":[{"_tn":"Tolvaran.Beast","_hd":{}}]})", "No HelperDataName"},
      {R"({"Beasts":[{"_tn":"Tolvaran.Beast","_dn":"SL_Den","_hd":{}}]})", "wrong record"},
      {R"({"Small":256})", "the number 256 is too large here"},
      {R"({"Size":"many"})", "expected a number"},
      {R"({"Size":{}})", "expected a number"},
      {R"({"Kind":"9"})", "\"9\" is no enum key"},
      {R"({"ByNumber":{"x":"1"}})", "is no int key"},
      {R"({"Notes":{}})", "expected a list"},
  };
  for (auto& [json, message] : cases) {
    try {
      fromJson<SL_Den>(json, "d.json");
      ADD_FAILURE() << "no error: " << json;
    } catch (const std::exception& e) { EXPECT_THAT(e.what(), testing::HasSubstr(message)); }
  }
}

TEST(Json, WrittenMemberByMember) {
  auto den = make<SL_Den>();
  den->Name = nullptr;
  den->ByNumber = {{1, "one"}};
  den->Beasts = {make<Beast>(), make<Crane>()};
  JsonWriter out;
  ObjectWriter objects(out);
  out.beginObject();
  // Writes all members but the two named, zeros included, so the caller can write Beasts itself
  // into the same object.
  objects.members(den, {"Beasts", "Notes"});
  out.name("Beasts");
  out.beginArray();
  for (auto& beast : den->Beasts) objects.object(beast);
  out.endArray();
  out.endObject();
  EXPECT_THAT(out.str(), testing::StartsWith(R"({"Size":3,"Big":0,"Small":0,"Warmth":0.0,)"));
  auto back = fromJson<SL_Den>(out.str());
  EXPECT_EQ(back->ByNumber[1], "one");
  EXPECT_EQ(back->Beasts.Count(), 2);
}

TEST(Json, AListThatIsCutEndsWithAWholeEntry) {
  auto den = make<SL_Den>();
  for (int i = 0; i < 1000; ++i) {
    auto beast = make<Beast>();
    beast->set_Title("the long name of a beast");
    den->Beasts.Add(beast);
  }
  constexpr size_t Usual = 10'000;
  den->Others["small"] = make<SL_Den>();
  den->Notes = {std::string(10 * Usual, 'x'), "second"};
  // Takes two passes: the first writing measures the members, `cutLongest` sets limits for the
  // long ones, and the second writing keeps to them.
  LongMembers members(Usual);
  auto written = [&] {
    JsonWriter out;
    ObjectWriter(out, &members).object(den);
    return std::string(out.str());
  };
  EXPECT_GT(written().size(), 10 * Usual);
  EXPECT_TRUE(members.cutLongest());
  const std::string json = written();
  EXPECT_LT(json.size(), 2 * Usual);
  // Nothing is left to cut, which tells a caller that loops to stop.
  EXPECT_FALSE(members.cutLongest());
  auto back = fromJson<SL_Den>(json);
  ASSERT_GT(back->Beasts.Count(), 10);
  EXPECT_EQ(back->Beasts[back->Beasts.Count() - 1]->get_Title(), "the long name of a beast");
  EXPECT_EQ(back->Others.Count(), 1);
  ASSERT_EQ(back->Notes.Count(), 2);
  // The overlong first note is shortened or emptied but not removed, so "second" keeps its index.
  EXPECT_EQ(back->Notes[1], "second");  // also where it stands
}

TEST(Json, ManySmallObjectsCanStillBeRead) {
  auto den = make<SL_Den>();
  Ref beast = make<Beast>();
  // The same beast each time: this is no ring, so it is written again for each entry, and the
  // number of objects passes the reader's limit.
  for (int i = 0; i < ObjectReader::MostObjects + 1000; ++i) den->Beasts.Add(beast);
  // The counter is static and keeps counting across tests, so only its growth says something.
  const int before = ObjectWriter::partsLeftOut;
  auto back = fromJson<SL_Den>(toJson(den));
  EXPECT_GT(ObjectWriter::partsLeftOut, before);
  EXPECT_GT(back->Beasts.Count(), 100'000);
}

}  // namespace
