/*
 * Checks where words may be divided: syllable offsets are put back into the bare word as hyphens,
 * and a paragraph narrower than its one word has to break at such an offset.
 */
#include "ui/framework/line_and_word_wrapper.h"

#include "uikit/settings.h"
#include "uikit/text/paragraph.h"

namespace Tolvaran {

TEST(WordWrapper, FindsSyllables) {
  for (std::string divided :
       {"de-part", "re-play", "sim-ple", "yes", "boat", "di-al", "Cul-ti-va-tion", "bot-tle-neck"}) {
    std::string word = divided;
    std::erase(word, '-');
    int hyphens = 0;
    // Offsets count in the bare word, so each is shifted by the hyphens already put in: 3, 5, 7
    // land at 3, 6, 9 and give Cul-ti-va-tion.
    for (int start : UILineAndWordWrapper::WordWrapStrategy(word)) word.insert(start + hyphens++, "-");
    EXPECT_EQ(word, divided);
  }
}

TEST(WordWrapper, HyphensStandWhereTheyReadWell) {
  for (std::string divided : {"hundred", "stones", "timber", "talisman", "Gather-ing", "Search-ing", "Forget-ting",
                              "Light-ning", "learn-ing", "every-thing", "Regrow-ing", "Forma-tion"}) {
    std::string word = divided;
    std::erase(word, '-');
    auto places = UILineAndWordWrapper::placesForHyphens(word + ", and");
    if (!places.empty()) word.insert(places.back(), "-");
    EXPECT_EQ(word, divided);
  }
}

TEST(WordWrapper, AWordLongerThanItsLineIsDividedAtASyllable) {
  UI::Settings::syllables = [](std::string_view) { return std::vector<size_t>{3, 5, 7}; };
  // Nine letters fit, but the break falls back to 7, the last offset given above that lies within
  // them.
  float width = UI::Paragraph(UI::readMarkup("Cultivati", {}), {}).size().x;
  UI::Paragraph text(UI::readMarkup("Cultivation", {}), {.width = width});
  UILineAndWordWrapper::Term();
  ASSERT_EQ(text.lines().size(), 2u);
  EXPECT_EQ(text.lines()[1].byte, 7u);
  EXPECT_EQ(text.lines()[0].width, UI::Paragraph(UI::readMarkup("Cultiva-", {}), {}).size().x);
}

}  // namespace Tolvaran
