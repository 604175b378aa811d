/*
 * Tests text from markup to editing: tags become spans, a paragraph breaks spans into lines, and
 * fields measure or edit the result. The helpers turn spans and lines into plain strings, so that
 * an expectation shows the whole outcome at a glance. Tag handlers, word finding and syllables are
 * settings of the whole process, so each test that sets one clears it again.
 */
#include <numeric>

#include "engine/input/key_code.h"
#include "tests/uikit/support.h"
#include "uikit/settings.h"

namespace Tolvaran::UI {
namespace {

// Each span as its letters, with marks for what is special about it.
std::string read(const char* text) {
  LetterLook base;
  // Marks appear just for what differs from this size: [size=20]c reads as "20:c". Of a colour the
  // red part alone is shown, so #0a0000 reads as "c10".
  base.style.size = 17;
  std::string result;
  for (auto& span : readMarkup(text, base).spans) {
    if (!result.empty()) result += "|";
    if (span.look.style.bold) result += "b:";
    if (span.look.style.size != 17) result += std::to_string(int(span.look.style.size)) + ":";
    if (span.look.color) result += "c" + std::to_string(span.look.color->r) + ":";
    if (span.look.link >= 0) result += "link:";
    result += span.picture.empty() ? span.text : "picture " + span.picture;
  }
  return result;
}

TEST(Markup, Tags) {
  // What a handler returns is read as markup again, which is how [warm]30[/warm] ends up as bold
  // 30°.
  setTagHandler("warm", [](Str inside) { return Str("[b]") + inside + "°[/b]"; });
  // Brackets that form no known, complete tag stay in the text as written, as does a colour that
  // cannot be read. A closing [/b] that nothing opened vanishes.
  struct {
    const char* text;
    const char* want;
  } cases[] = {
      {"plain", "plain"},
      {"a[color=#FF0000]b[size=20]c[/size][/color]d", "a|c255:b|20:c255:c|d"},
      {"<font color=#0a0000>x</font><b>y</b>", "c10:x|b:y"},
      {"[植物] stays, [so does this", "[植物] stays, [so does this"},
      {"[color=#FF", "[color=#FF"},
      {"[color=nocolour]x", "[color=nocolour]x"},
      {"a[/b]c", "ac"},
      {"[img]ui://x[/img]t<img src='y' width=20/>", "picture ui://x|t|picture y"},
      {"a<br>b &lt;c&gt; &co", "a\nb <c> &co"},
      {"[url=here]x[/url]", "link:x"},
      {"[warm]30[/warm]!", "b:30°|!"},
      {"1 < 2 and 3 > 2", "1 < 2 and 3 > 2"},
      {"now <warm of = \"30\">\r\n!", "now |b: of = \"30\"°|\n!"},
  };
  for (auto& c : cases) EXPECT_EQ(read(c.text), c.want) << c.text;
  setTagHandler("warm", {});
  EXPECT_EQ(read("[warm]30[/warm]"), "[warm]30[/warm]");
}

TEST(Markup, TagWithinItsOwnTextEnds) {
  // The answer contains the tag itself and would expand for ever. The inner tags must yield
  // nothing, so the two outer ones leave one "o" each.
  setTagHandler("ring", [](Str) { return Str("o[ring]1[/ring][ring]2[/ring]"); });
  EXPECT_EQ(read("[ring]0[/ring][ring]0[/ring]"), "o|o");
  setTagHandler("ring", {});
}

std::vector<std::string> lines(const char* text, float width) {
  LetterLook base;
  base.style.size = 20;
  Paragraph p(readMarkup(text, base), {width});
  std::vector<std::string> all;
  size_t from = 0;
  std::string plain;
  for (auto& span : readMarkup(text, base).spans) plain += span.text;
  // Lines are byte ranges in the text of all spans joined, which is why that text is built first.
  // A line break belongs to neither line, so ranges may leave gaps, but the last one has to reach
  // the end.
  for (auto& line : p.lines()) {
    all.push_back(plain.substr(line.byte, line.byteEnd - line.byte));
    from = line.byteEnd;
  }
  EXPECT_EQ(from, plain.size());
  return all;
}

TEST(Paragraphs, BreakWhereTheyMay) {
  EXPECT_EQ(lines("云岫录云岫录", 65), (std::vector<std::string>{"云岫录", "云岫录"}));
  // Three characters of size 20 fit in 65. The comma would be the fourth and may not begin a line,
  // so the character before it moves down with it.
  EXPECT_EQ(lines("云岫录，云岫", 65), (std::vector<std::string>{"云岫", "录，云", "岫"})) << "no comma at the start";
  EXPECT_EQ(lines("云岫[b]录[/b]，云岫", 65), (std::vector<std::string>{"云岫录，", "云岫"}))
      << "nor after other letters";
  EXPECT_EQ(lines("one two\nthree", 1000), (std::vector<std::string>{"one two", "three"}));
  EXPECT_EQ(lines("wonderful words", 100).size(), 2u);
  EXPECT_GT(lines("incomprehensibilities", 60).size(), 2u) << "longer than a line";
}

TEST(Paragraphs, AlignEachLineAsItBegins) {
  Paragraph text(readMarkup("[align=center]ab[/align]\nab\n[align=right]ab", {}), {.width = 200});
  text.alignTo(200);
  // All three lines hold the same letters, so the room left beside them is the same: half of it
  // goes before the centred line and all of it before the right one.
  const float room = 200 - text.lines()[0].width;
  EXPECT_FLOAT_EQ(text.lines()[0].left, room / 2);
  EXPECT_FLOAT_EQ(text.lines()[1].left, 0);
  EXPECT_FLOAT_EQ(text.lines()[2].left, room);
}

// Names come from strangers' files, too. This took hours.
TEST(Paragraphs, HoldWordsOfAnyLength) {
  const std::string word(90000, 'w');
  auto all = lines(word.c_str(), 100);
  // More than 10000 lines for 90000 letters means fewer than nine in each, and joining them again
  // shows that none was lost.
  EXPECT_GT(all.size(), 10000u);
  EXPECT_EQ(std::accumulate(all.begin(), all.end(), std::string()), word);
}

// Words of a translation stand below the game's own, and made those vanish with a tag.
TEST(Paragraphs, StayInSightWhateverSizeATagAsksFor) {
  for (const char* tag :
       {"[size=nan] [/size]", "[size=inf] [/size]", "<font size=nan> </font>", "<img src='x' height=inf/>",
        "<img src='x' width=nan/>", "<img src='x' height=3e38/><img src='x' height=3e38/>"}) {
    const Paragraph text(readMarkup(std::string("Delete it?\n") + tag, {}), {.width = 400});
    const float height = text.size().y;
    // NaN fails both comparisons, so this catches it as well as infinity. In the last case each
    // height of 3e38 is still a finite float, but their sum of 6e38 is not.
    EXPECT_TRUE(height > 0 && height < 3000) << tag << " makes it " << height << " high";
    EXPECT_TRUE(text.size().x < 3000) << tag;
  }
}

TEST(Paragraphs, BreakBetweenChineseWords) {
  Settings::words = [](std::string_view text) {  // of two characters each
    std::vector<size_t> places;
    // Places are byte offsets. Each of these characters takes three bytes in UTF-8, so a word of
    // two begins every six.
    for (size_t at = 0; at < text.size(); at += 6) places.push_back(at);
    return places;
  };
  // Three characters would fit, but the third begins a word whose end would not, so each line
  // keeps two. The last case breaks inside a word because a line of 25 holds a single character.
  EXPECT_EQ(lines("灵气弟子门派", 65), (std::vector<std::string>{"灵气", "弟子", "门派"}));
  EXPECT_EQ(lines("往，灵气弟子", 65), (std::vector<std::string>{"往，", "灵气", "弟子"}));
  EXPECT_EQ(lines("灵气", 25), (std::vector<std::string>{"灵", "气"})) << "a word that is longer than a line";
  Settings::words = nullptr;
}

TEST(Paragraphs, DivideWordsOfNarrowFields) {
  Settings::syllables = [](std::string_view word) {
    return word == "wonderful" ? std::vector<size_t>{3, 6} : std::vector<size_t>{};
  };
  // The offsets 3 and 6 allow won-der-ful. At 105 the first part still fits behind "the"; at 170
  // the word moves down whole instead.
  EXPECT_EQ(lines("the wonderful strength", 105), (std::vector<std::string>{"the won", "derful ", "strength"}));
  EXPECT_EQ(lines("the most wonderful strength", 170)[1].substr(0, 9), "wonderful") << "there is room enough";
  Settings::syllables = nullptr;
}

TEST(TextFields, MeasureRightAfterSetting) {
  auto text = make<TextField>();
  text->set_text("云岫");
  float width = text->get_width(), height = text->get_height();
  EXPECT_GT(width, 20);
  text->set_text("云岫云岫\n云岫");
  // The longer line has four characters against two before, and there are two lines. At barely
  // more than the first width those four wrap into two lines, which makes three in all.
  EXPECT_NEAR(text->get_textWidth(), 2 * width, 2);
  EXPECT_NEAR(text->get_height(), 2 * height, 2);
  text->set_autoSize(AutoSize::Height);
  text->set_width(width + 1);
  EXPECT_NEAR(text->get_height(), 3 * height, 3);
}

TEST(TextInputs, KeepWhatMatchesAndFits) {
  auto input = make<TextInput>();
  int changes = 0;
  input->onChanged().add([&] { ++changes; });
  input->set_text("ab");
  EXPECT_EQ(changes, 0);
  input->set_restrict("[0-9]");
  // The letters and brackets are dropped and the digits kept, with one event for the whole
  // insertion. Text already there is not filtered again.
  input->insert("1x2[b]3");
  EXPECT_EQ(input->get_text(), "ab123");
  EXPECT_EQ(changes, 1);
  input->set_restrict({});
  // Five characters are there, so one more fits. The limit counts characters, as this one takes
  // three bytes.
  input->set_maxLength(6);
  input->insert("云岫录");
  EXPECT_EQ(input->get_text(), "ab123云");
  auto key = [&](Engine::KeyCode code, bool shift = false) { input->key(int(code), shift, false); };
  key(Engine::KeyCode::Backspace);
  key(Engine::KeyCode::Home);
  // Shift with the arrow selects "a", which the insertion replaces. The caret then stands before
  // "b", and Delete takes that.
  key(Engine::KeyCode::RightArrow, true);
  input->insert("云");
  EXPECT_EQ(input->get_text(), "云b123");
  key(Engine::KeyCode::Delete);
  EXPECT_EQ(input->get_text(), "云123");

  // Somebody clicks elsewhere while an input method is still composing.
  input->requestFocus();
  input->compose("ni hao");
  key(Engine::KeyCode::Backspace);
  EXPECT_EQ(input->get_text(), "云123") << "the key is the input method's";
  // Losing the focus ends the composition without keeping its letters, so the next Backspace works
  // on the text again.
  Root::instance()->set_focus(nullptr);
  key(Engine::KeyCode::Backspace);
  EXPECT_EQ(input->get_text(), "123");

  // Keys stay in the line, and what went is brought back.
  input->set_maxLength(0);
  input->set_multiLine(true);
  input->set_text("one\ntwo\nthree");
  auto control = [&](Engine::KeyCode code) { input->key(int(code), false, true); };
  // Position 5 is behind the "t" of "two". End and Home stop at that line's borders, so "wo" is
  // deleted and the letters go before "t".
  input->setSelection(5, 0);
  key(Engine::KeyCode::End, true);
  key(Engine::KeyCode::Delete);
  key(Engine::KeyCode::Home);
  input->insert("a");
  input->insert("b");
  EXPECT_EQ(input->get_text(), "one\nabt\nthree");
  // Single letters typed in a row form one step, so undoing takes "a" and "b" together.
  control(Engine::KeyCode::Z);
  EXPECT_EQ(input->get_text(), "one\nt\nthree");
  control(Engine::KeyCode::Y);
  EXPECT_EQ(input->get_text(), "one\nabt\nthree");
  control(Engine::KeyCode::A);
  key(Engine::KeyCode::Delete);
  control(Engine::KeyCode::Z);
  EXPECT_EQ(input->get_text(), "one\nabt\nthree");

  // What is pasted, or written by an input method, is a change of its own.
  input->setSelection(6, 0);
  for (const char* typed : {"白鹿", "原野", "d", "e"}) input->insert(typed);
  EXPECT_EQ(input->get_text(), "one\nab白鹿原野det\nthree");
  // Four insertions take three steps back: "d" and "e" go together, then each two-character piece
  // by itself. The caret returns as well, so "c" lands behind "ab".
  for (const char* former : {"one\nab白鹿原野t\nthree", "one\nab白鹿t\nthree", "one\nabt\nthree"}) {
    control(Engine::KeyCode::Z);
    EXPECT_EQ(input->get_text(), former);
  }
  input->insert("c");
  EXPECT_EQ(input->get_text(), "one\nabct\nthree") << "where it was written before";
  Root::reset();
}

}  // namespace
}  // namespace Tolvaran::UI
