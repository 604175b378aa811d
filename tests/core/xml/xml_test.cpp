/*
 * Tests how records are read from XML, completed, written and edited, with the plant classes as
 * the sample. fromXml builds PlantDefs and leaves numbers not given UNSET; inherit then fills them
 * from a parent or the class defaults, so it has to run from the parent down. Errors are thrown as
 * XmlError with file and line, unless an XmlFaults object is alive to take them. The last tests
 * reach members by path, copy them between classes and merge records.
 */
#include "core/xml/xml.h"

#include "core/tables/inherit.h"
#include "core/tables/members.h"
#include "core/xml/xml_faults.h"
#include "tests/core/xml/plants.h"

using namespace Tolvaran;

namespace {

// Oak gathers the awkward forms: a repeated Kind, CDATA and a comment inside text, Near elements
// with others between them, a stray li among the Size items. Several tests count on these exact
// values.
const char* const FILE_TEXT = R"(<?xml version="1.0" encoding="utf-8"?>
<!-- plants -->
<Plants>
  <Other/>
  <List>
    <PlantDef Name="Base" Sizes="1 2.5">
      <MaxStack>20</MaxStack>
      <Beauty>0</Beauty>
      <Heavy>true</Heavy>
      <Tint><r>1</r><a>0.5</a></Tint>
      <Tags><li>a</li></Tags>
      <Fruit Lable="5"><Count>9</Count></Fruit>
      <Speed>1</Speed>
      <Sound Volume="2"><Loop>x</Loop></Sound>
      <Depth>3</Depth>
    </PlantDef>
    <PlantDef Parent="Base" Name="Oak" Unknown="1" Beauty="2.5">
      <Kind>Tree</Kind>
      <Kind>Herb</Kind>
      <Color>FF<![CDATA[00]]>00</Color>
      <Near>Herb</Near>
      <Tags/>
      <Sizes><Size>1.5</Size><li>9</li><Size>-2e3</Size></Sizes>
      <Near>Tree</Near>
      <Fruit>sw<!-- no, sour -->eet<Weight> 2 </Weight></Fruit>
      <Fruits><li Lable="1"/><li/></Fruits>
      <Speed>4</Speed>
      <Wind>5</Wind>
    </PlantDef>
  </List>
</Plants>)";

TEST(Xml, ReadsDefinitions) {
  auto defs = fromXml<PlantDefs>(FILE_TEXT);
  ASSERT_EQ(defs->Defs.Count(), 2);
  auto& base = defs->Defs[0];
  auto& oak = defs->Defs[1];
  EXPECT_EQ(base->Name, "Base");
  EXPECT_EQ(base->Tint, Color(1, 0, 0, 0.5f));
  EXPECT_TRUE(base->Heavy);
  ASSERT_EQ(base->Params.Count(), 3);
  EXPECT_EQ(base->Params[1]->GetAttribute("Volume"), "2");
  EXPECT_EQ(base->Params[1]->GetElement("Loop")->InnerText, "x");
  // Of two Kind elements the first counts.
  EXPECT_EQ(oak->Kind, PlantKind::Tree);
  EXPECT_EQ(oak->ColorTxt, "FF0000");
  EXPECT_EQ(oak->MaxStack, UNSET);
  EXPECT_EQ(oak->Beauty, 2.5f);
  EXPECT_THAT(base->Sizes.items(), testing::ElementsAre(1, 2.5f));
  // The li is skipped, since the items of Sizes are named Size; -2e3 reads as -2000.
  EXPECT_THAT(oak->Sizes.items(), testing::ElementsAre(1.5f, -2000));
  EXPECT_EQ(oak->Neighbours[0], PlantKind::Herb);
  EXPECT_EQ(oak->Neighbours[1], PlantKind::Tree);
  EXPECT_EQ(oak->Fruit->Note, "sweet");
  EXPECT_EQ(oak->Fruit->Weight, 2);
  EXPECT_EQ(oak->Fruits[0]->Lable, 1);
}

TEST(Xml, CompletesFromTheParent) {
  auto defs = fromXml<PlantDefs>(FILE_TEXT);
  auto& base = defs->Defs[0];
  auto& oak = defs->Defs[1];
  base->_Init = true;
  // Base must have its defaults before oak takes from it: the 100 of MaxHitPoints reaches oak only
  // through base.
  inherit(base, defaultObject(PlantDef::classInfo()));
  inherit(oak, base);
  EXPECT_EQ(oak->MaxStack, 20);
  EXPECT_EQ(oak->MaxHitPoints, 100);
  EXPECT_EQ(oak->Beauty, 2.5f);
  // A plain bool has no unset state, so oak's false stands although base says true.
  EXPECT_FALSE(oak->Heavy);
  EXPECT_FALSE(oak->_Init);
  EXPECT_EQ(oak->Tags, base->Tags);  // the same list
  // Both have a Fruit, so it is completed member by member: Lable and Count come from base, while
  // Weight 2 stays oak's own.
  EXPECT_EQ(oak->Fruit->Lable, 5);
  EXPECT_EQ(oak->Fruit->Count, 9);
  EXPECT_EQ(oak->Fruit->Weight, 2);
  EXPECT_EQ(base->Fruit->Weight, 1.5f);  // from the record's own defaults
  std::string names;
  for (auto& element : oak->Params) names += element->Name.str() + element->InnerText.str() + " ";
  // What only base has comes first, then oak's own, whose Speed 4 replaces base's 1. Sound has
  // only a child element, so no text follows its name.
  EXPECT_EQ(names, "Sound Depth3 Speed4 Wind5 ");
  EXPECT_EQ(base->Params.Count(), 3);
}

std::string nested(int depth) {
  std::string text;
  for (int i = 0; i < depth; ++i) text = "<P>" + text + "</P>";
  return text;
}

TEST(Xml, RejectsTheWholeText) {
  // Where a message has two lines, the first is where reading failed and the second where the open
  // element began. The self-closed Kind and the P inside a comment mustn't count as open.
  const std::pair<std::string, const char*> cases[] = {
      {"", "p.xml:1: "},
      {"<Plants>\n<List>", "p.xml:2: <List> of line 2 isn't closed"},
      {"<Plants><List>\n<PlantDef><Beauty>1</Beauty><!-- <P> -->\n<Kind/>\n</List></Plants>",
       "p.xml:4: <PlantDef> of line 2 isn't closed"},
      {"<Defs/>", "p.xml:1: expected the element Plants"},
      {"<Plants><List>\n<PlantDef><MaxStack/></PlantDef></List></Plants>", "p.xml:2: \"\" is no value for MaxStack"},
      {"<Plants><List><PlantDef><Beauty>1,5x</Beauty></PlantDef></List></Plants>", "\"1,5x\" is no value for Beauty"},
      {"<Plants><List><PlantDef><Beauty>-20%</Beauty></PlantDef></List></Plants>", "it must be a number, as -0.2"},
      {"<Plants><List><PlantDef><Kind>Bush</Kind></PlantDef></List></Plants>",
       "\"Bush\" is no value for Kind; it may be "},
      {"<Plants><List><PlantDef><Fruit Lable='x'/></PlantDef></List></Plants>", "\"x\" is no value for Lable"},
      {"<Plants><List><PlantDef>" + nested(5000) + "</PlantDef></List></Plants>", "nested too deeply"},
  };
  for (auto& [xml, message] : cases) {
    try {
      fromXml<PlantDefs>(xml, "p.xml");
      ADD_FAILURE() << "no error: " << xml.substr(0, 80);
    } catch (const XmlError& e) { EXPECT_THAT(e.what(), testing::HasSubstr(message)); }
  }
}

TEST(Xml, RemembersWhyADefinitionIsLeftOutWhenAnotherKindHasItsName) {
  // Only the lifetime of faults matters: while it stands, a bad definition is left out and noted
  // under its class and name, where the test above gets an XmlError.
  const XmlFaults faults([](auto&) {});
  fromXml<PlantDefs>("<Plants><List>\n<PlantDef Name='Oak'><Beauty>much</Beauty></PlantDef></List></Plants>",
                     "oak.xml");
  // The li named Oak is a PlantFruit, so it mustn't touch the entry kept for the PlantDef.
  fromXml("<Plant><Fruits><li Name='Oak'/></Fruits></Plant>", PlantDef::classInfo(), "Plant", "fruits.xml");
  EXPECT_EQ((XmlFaults::leftOut[{PlantDef::classInfo(), "Oak"}]), "oak.xml:2");

  fromXml<PlantDefs>("<Plants><List><PlantDef Name='Elm'>\n\n" + nested(200) + "</PlantDef></List></Plants>",
                     "elm.xml");
  EXPECT_EQ((XmlFaults::leftOut[{PlantDef::classInfo(), "Elm"}]), "elm.xml:3");
}

TEST(Xml, WritesWhatItReads) {
  auto defs = fromXml<PlantDefs>(FILE_TEXT);
  const std::string xml = toXml(defs, "Plants");
  EXPECT_THAT(xml,
              testing::StartsWith("<Plants>\n  <List>\n    <PlantDef Name=\"Base\">\n      <MaxStack>20</MaxStack>\n"));
  // The second writing is compared with the first and not with FILE_TEXT, since writing settles on
  // one form: base's Sizes come in as an attribute but don't go out as one.
  EXPECT_EQ(toXml(fromXml<PlantDefs>(xml), "Plants"), xml);
}

TEST(Xml, FilesOfPlayers) {
  auto root = make<XmlElement>();
  root->Name = "Plants";
  XmlElement* def = root->AddElement("List")->AddElement("PlantDef");
  def->SetAttribute("Name", "x");
  def->SetAttribute("Name", "a<b");
  def->AddElement("MaxStack", "3");
  def->AddElement("Tags");
  const std::string text = toXmlFile(root);
  // The file starts with the UTF-8 byte order mark, which fromXml has to pass over below.
  EXPECT_EQ(text,
            "\xEF\xBB\xBF<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Plants>\n  <List>\n"
            "    <PlantDef Name=\"a&lt;b\">\n      <MaxStack>3</MaxStack>\n      <Tags />\n    </PlantDef>\n"
            "  </List>\n</Plants>\n");
  EXPECT_EQ(fromXml<PlantDefs>(text)->Defs[0]->Name, "a<b");
}

TEST(Members, AreSetByPath) {
  auto defs = fromXml<PlantDefs>(FILE_TEXT);
  auto& oak = defs->Defs[1];
  setByPath(oak, "IVNUMBER.ColorTxt", "green");
  setByPath(oak, "Fruits.1.Note", "ripe");
  setByPath(oak, "Sizes.0", "7");
  setByPath(oak, "Nothing.Name", "Elm");  // a missing step is passed over
  setByPath(oak, "Missing", "x");
  EXPECT_EQ(oak->ColorTxt, "green");
  EXPECT_EQ(oak->Fruits[1]->Note, "ripe");
  EXPECT_EQ(oak->Sizes[0], 7);
  EXPECT_EQ(oak->Name, "Elm");
  // An unknown name is let pass, but an index past the end (Fruits has 2 items) or a text that is
  // no number for MaxStack throws.
  EXPECT_THROW(setByPath(oak, "Fruits.5.Note", "x"), std::exception);
  EXPECT_THROW(setByPath(oak, "MaxStack", "many"), std::exception);

  std::string paths;
  // Goes into the record Fruit but not into the list Fruits, so ripe isn't told.
  eachText(oak, [&](const std::string& path, const Str& text) { paths += path + "=" + text.str() + " "; });
  EXPECT_EQ(paths, "Name=Elm Parent=Base ColorTxt=green Fruit.Note=sweet ");
}

TEST(Members, OnlyThoseOfBothAreCopied) {
  auto fruit = make<PlantFruit>(), copy = make<PlantFruit>();
  auto plant = make<PlantDef>();
  plant->Name = "Oak";
  // The two classes share no member name, so plant must stay as it is. A copy by position in
  // memory would put these numbers over its Name.
  fruit->Lable = fruit->Count = 0x41414141;
  copySavedMembers(fruit, plant);
  EXPECT_EQ(plant->Name, "Oak");
  copySavedMembers(fruit, copy);
  EXPECT_EQ(copy->Count, fruit->Count);
}

TEST(Members, MergeKeepsBoth) {
  auto a = make<PlantDef>(), b = make<PlantDef>();
  a->MaxStack = 1;
  a->Tags = {"x", "y"};
  a->Name = "A";
  b->MaxStack = 2;
  b->MaxHitPoints = 3;
  b->Tags = {"y", "z"};
  b->Name = "B";
  // The target comes first here, unlike in copySavedMembers. Values set in b win and lists are
  // joined without doubles, but Name stays.
  mergeInto(a, b);
  EXPECT_EQ(a->MaxStack, 2);
  EXPECT_EQ(a->MaxHitPoints, 3);
  EXPECT_THAT(a->Tags.items(), testing::ElementsAre("x", "y", "z"));
  EXPECT_EQ(a->Name, "A");
}

}  // namespace
