/*
 * Checks a list that gathers entries by name, and the conversion of colours to and from text.
 */
#include "core/text/list_fix.h"

#include "core/text/color_text.h"

using namespace Tolvaran;

TEST(ListFix, EachNameOnceFromSmallToLarge) {
  Ref<ListFix> list = new ListFix;
  list->AddItem("big", 10, nullptr, nullptr);
  for (int i = 1; i <= 3; ++i) list->AddItem("name", float(i), i < 3 ? "a" : "b", i);
  std::string told;
  list->ItemDid([&](Str title, float value, Str text, List<Value> datas) {
    told +=
        title.str() + "|" + std::to_string(int(value)) + "|" + text.str() + "|" + std::to_string(datas.Count()) + "/";
  });
  // The three entries called "name" become one: 1 + 2 + 3 gives 6, the repeated "a" is kept once,
  // and three data values are counted. It comes first because 6 is less than 10.
  EXPECT_EQ(told, "[3]name|6|a\n\nb\n\n|3/big|10||1/");
}

TEST(ColorHelper, TextsAndBack) {
  Color c;
  EXPECT_TRUE(ColorHelper::TryParseHtmlString("#FF000080", c));
  EXPECT_EQ(c, Color(1, 0, 0, 128 / 255.f));
  EXPECT_EQ(ColorHelper::ToHtmlStringRGBA(c), "FF000080");
  for (const char* bad : {"", "#FFF", "GGGGGG", "-F0000", "FF 000"})
    EXPECT_FALSE(ColorHelper::TryParseHtmlString(bad, c)) << bad;
  // A failed parse doesn't leave the old colour but sets opaque black.
  EXPECT_EQ(c, Color(0, 0, 0, 1));
  // Values are held between 0 and 1, and 0.5 * 255 = 127.5 is cut to 127, which is 7F.
  EXPECT_EQ(ColorHelper::ToHtmlStringRGB(Color(2, 0.5f, -1)), "FF7F00");
}
