/*
 * Breaks marked text into lines of measured pieces and finds places within them. The constructor
 * runs Breaker, which sets pieces side by side and notes at which byte of the text each begins;
 * then it stacks the lines, since a piece's height on the page is known only when its line is
 * full. alignTo() later shifts the lines sideways. positionOf() and byteAt() translate between
 * bytes and points, and they rely on those byte counts, in which line ends count but added hyphens
 * don't.
 */
#include "uikit/text/paragraph.h"

#include "core/text/unicode.h"
#include "uikit/settings.h"

namespace Tolvaran::UI {
namespace {

using Engine::TextRun;

// Chinese and its kin break between any two characters.
bool isWide(uint32_t c) {
  return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xac00 && c < 0xd7a4) || (c >= 0xf900 && c < 0xfb00) ||
         (c >= 0xff00 && c < 0xff61) || c >= 0x20000;
}

bool isOneOf(std::u32string_view set, uint32_t c) { return set.find(char32_t(c)) != set.npos; }
bool closes(uint32_t c) { return isOneOf(U"，。、；：？！）》」』】〕〉’”…—,.;:?!)]}%·", c); }
bool opens(uint32_t c) { return isOneOf(U"（《「『【〔〈‘“([{", c); }

// May a line end between these two?
bool mayBreak(uint32_t before, uint32_t after) {
  if (closes(after) || opens(before)) return false;
  if (before == '-' && after >= '0' && after <= '9') return false;  // a number below zero
  // A line ends behind the last of several blanks, never before one: "ab  cd" may break only in
  // front of the c.
  if (before == ' ' || before == '-') return after != ' ';
  return after != ' ' && (isWide(before) || isWide(after));
}

}  // namespace

constexpr float NarrowField = 164;  // some twenty letters: whole words would leave large gaps

// Fills lines with pieces of spans.
class Paragraph::Breaker {
 public:
  // Without a width the limit is so large that only line ends in the text break it.
  Breaker(Paragraph& out) : out_(out), limit_(out.options_.width > 0 ? out.options_.width : 1e9f) {}

  void run() {
    startLine();
    for (auto& span : out_.text_.spans) {
      if (out_.options_.oneLine) std::ranges::replace(span.text, '\n', ' ');
      if (span.text.empty()) {
        picture(span);
        continue;
      }
      std::string_view rest = span.text;
      while (true) {
        auto line = rest.substr(0, rest.find('\n'));
        words(line, span.look);
        if (line.size() == rest.size()) break;
        endLine(span.look);
        // The line end is a byte of its own that belongs to no piece: in "ab\ncd" the first line
        // covers bytes 0 to 2 and the second begins at 3.
        out_.lines_.back().byte = ++byte_;
        rest.remove_prefix(line.size() + 1);
      }
    }
    endLine(out_.text_.spans.empty() ? LetterLook() : out_.text_.spans.back().look);
    // endLine() always opens another line, and the last one is not needed. At least one line
    // remains even for an empty text, which positionOf() and byteAt() count on.
    out_.lines_.pop_back();
  }

 private:
  void startLine() {
    Line line;
    line.firstPiece = line.pieceEnd = out_.pieces_.size();
    line.byte = byte_;
    out_.lines_.push_back(line);
    x_ = 0;
  }

  void endLine(const LetterLook& look) {
    auto& line = out_.lines_.back();
    line.pieceEnd = out_.pieces_.size();
    line.byteEnd = byte_;
    line.width = x_;
    // A line without pieces still gets the height of its font, so that blank lines keep their
    // room.
    if (line.height == 0) {
      TextRun empty("", look.style);
      line.ascent = empty.ascent();
      line.height = empty.height();
    }
    startLine();
  }

  void add(std::string_view text, const LetterLook& look) { add(text, TextRun(text, look.style), look); }
  void add(std::string_view text, TextRun run, const LetterLook& look) {
    auto& line = out_.lines_.back();
    // Taken before the ascent changes, as the height holds both. A line with 10 above and 4 below
    // that gets letters with 15 and 3 ends with 15 and 4, thus 19 high.
    const float descent = std::max(line.height - line.ascent, run.descent());
    line.ascent = std::max(line.ascent, run.ascent());
    line.height = line.ascent + descent;
    float width = run.width();
    out_.pieces_.push_back({std::move(run), look, {}, {x_, 0}, {width, 0}, byte_});
    x_ += width;
    byte_ += text.size();
  }

  void picture(const MarkedText::Span& span) {
    Vec2 size = span.size;
    float letter = TextRun("", span.look.style).height();
    // A picture with one measure becomes a square; with none it is a little higher than the
    // letters.
    if (size.y <= 0) size.y = size.x > 0 ? size.x : letter * 1.1f;
    if (size.x <= 0) size.x = size.y;
    if (x_ > 0 && x_ + size.x > limit_) endLine(span.look);
    auto& line = out_.lines_.back();
    // Pictures stand with 15 percent of their height below the base line; the constructor places
    // them by the same 0.85.
    line.ascent = std::max(line.ascent, size.y * 0.85f);
    line.height = std::max(line.height, line.ascent + size.y * 0.15f);
    out_.pieces_.push_back({{}, span.look, span.picture, {x_, 0}, size, byte_});
    x_ += size.x;
  }

  // More than a line ever holds. To measure all that follows for each line would take for ever where a text is long.
  static std::string_view aboutALine(std::string_view text) {
    // Counted in bytes, then moved back to the start of a character, so that none is cut in two.
    size_t end = 600;
    if (text.size() <= end) return text;
    while (end > 1 && (text[end] & 0xC0) == 0x80) --end;
    return text.substr(0, end);
  }

  void words(std::string_view all, const LetterLook& look) {
    while (!all.empty()) {
      std::string_view text = out_.options_.oneLine ? all : aboutALine(all);
      TextRun run(text, look.style);
      // The small allowance keeps rounding from breaking a text that just fits.
      if (x_ + run.width() <= limit_ + 0.01f) {
        add(text, std::move(run), look);
        all.remove_prefix(text.size());
        continue;
      }
      if (out_.options_.oneLine) return cutOff(text, run, look);
      size_t end = lastBreak(text, run, limit_ - x_);
      // Centred names keep their words.
      bool fillsLines =
          out_.options_.divides && limit_ <= NarrowField && look.align.value_or(out_.options_.align) == Align::Left;
      // The word that would go to the next line is tried first: if some of its syllables fit, they
      // stay here with a hyphen, and the next line begins within the word.
      if (size_t part = fillsLines ? syllablesThatFit(text, end, run, look) : 0) {
        addDivided(text.substr(0, end += part), look);
        endLine(look);
        all.remove_prefix(end);
        out_.lines_.back().byte = byte_;
        continue;
      }
      if (end == 0 && x_ > 0) end = marksAtStart(text);
      // Nothing fits behind what the line already holds, so the same text is tried again on an
      // empty line. There x_ is 0, and the next round is sure to take something.
      if (end == 0 && x_ > 0) {
        endLine(look);
        continue;
      }
      if (end == 0)
        end = divideWord(text, run, look);
      else
        add(text.substr(0, end), look);
      endLine(look);
      all.remove_prefix(end);
      // Blanks left over behind a divided word or hanging marks would indent the next line. They
      // are dropped from it but still counted, so that bytes keep matching the text.
      while (all.starts_with(' ')) {
        all.remove_prefix(1);
        ++byte_;
      }
      out_.lines_.back().byte = byte_;
    }
  }

  // The last place within this width where a line may end; blanks at the end may stand over.
  static size_t lastBreak(std::string_view text, const TextRun& run, float width) {
    size_t best = 0, at = 0;
    uint32_t before = 0;
    while (at < text.size()) {
      size_t here = at;
      char32_t c = nextChar(text, at);
      if (before && mayBreak(before, c)) {
        // Blanks before the break are not measured. In "ab cd ef" with room for just "ab cd", the
        // break at 6 is good because the ink ends at 5.
        size_t inkEnd = here;
        while (inkEnd > 0 && text[inkEnd - 1] == ' ') --inkEnd;
        if (run.positionOf(inkEnd) > width + 0.01f) break;
        best = here;
      }
      before = c;
    }
    return betweenWords(text, best);
  }

  // A line that would end within a Chinese word ends before it.
  static size_t betweenWords(std::string_view text, size_t end) {
    constexpr size_t LongestWord = 4 * 3;
    if (!Settings::words || end == 0) return end;
    size_t from = end, to = end;
    while (from > 0 && isWide(charBefore(text, from))) from = startBefore(text, from);
    // Goes on a little behind the end, so that a word lying across it can be recognised.
    for (size_t next = to; next < text.size() && isWide(nextChar(text, next)) && next <= end + LongestWord;) to = next;
    size_t best = end;
    for (size_t start : Settings::words(text.substr(from, to - from)))
      if (from + start <= end) best = from + start;
    // Moves back by less than four characters of three bytes, else the gap would be too large.
    // With an end at 9 and words beginning at 6 and 12, the line ends at 6.
    bool fits = best > 0 && end - best < LongestWord && mayBreak(charBefore(text, best), charAt(text, best));
    return fits ? best : end;
  }
  static size_t startBefore(std::string_view text, size_t at) {
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
  }
  // nextChar() moves the position it is given; here that is a copy, so the caller's stays.
  static char32_t charAt(std::string_view text, size_t at) { return nextChar(text, at); }
  static char32_t charBefore(std::string_view text, size_t at) { return charAt(text, startBefore(text, at)); }

  // How many bytes of the word that begins here still fit, with a hyphen behind them.
  size_t syllablesThatFit(std::string_view text, size_t word, const TextRun& run, const LetterLook& look) const {
    size_t fitting = 0;
    if (!Settings::syllables) return fitting;
    float room = limit_ - x_ - TextRun("-", look.style).width();
    for (size_t start : Settings::syllables(text.substr(word, text.find(' ', word) - word)))
      if (run.positionOf(word + start) <= room) fitting = start;
    return fitting;
  }

  void addDivided(std::string_view text, const LetterLook& look) {
    add(std::string(text) + "-", look);
    // Must happen before endLine(), which stores byte_ as the end of the line.
    --byte_;  // the hyphen is not in the text
  }

  // Fills the line with the start of a word that is longer than it; tells how many bytes that took.
  size_t divideWord(std::string_view text, const TextRun& run, const LetterLook& look) {
    size_t end = syllablesThatFit(text, 0, run, look);
    if (end > 0) return addDivided(text.substr(0, end), look), end;
    // The whole width counts, since words() comes here only with an empty line. At least one
    // letter is taken, or its loop would never end.
    end = firstLetters(text, run, limit_);
    add(text.substr(0, end), look);
    return end;
  }

  // No line begins with the mark that closes what stood before: it hangs over the edge.
  static size_t marksAtStart(std::string_view text) {
    size_t end = 0;
    for (size_t at = 0; at < text.size() && closes(nextChar(text, at));) end = at;
    return end;
  }

  // At least one letter goes on.
  static size_t firstLetters(std::string_view text, const TextRun& run, float width) {
    size_t end = 0;
    nextChar(text, end);
    for (size_t at = end; at < text.size();) {
      nextChar(text, at);
      if (run.positionOf(at) > width) break;
      end = at;
    }
    return end;
  }

  void cutOff(std::string_view text, const TextRun& run, const LetterLook& look) {
    // One ellipsis is enough: later spans that don't fit either add no second one.
    if (cut_) return;
    cut_ = true;
    TextRun dots("…", look.style);
    float room = limit_ - x_ - dots.width();
    size_t end = 0;
    for (size_t at = 0; at < text.size();) {
      nextChar(text, at);
      if (run.positionOf(at) > room) break;
      end = at;
    }
    add(std::string(text.substr(0, end)) + "…", look);
  }

  Paragraph& out_;
  float limit_, x_ = 0;
  size_t byte_ = 0;
  bool cut_ = false;
};

Paragraph::Paragraph(MarkedText text, const Options& options) : text_(std::move(text)), options_(options) {
  Breaker(*this).run();
  float top = 0;
  for (auto& line : lines_) {
    line.top = top;
    for (size_t i = line.firstPiece; i < line.pieceEnd; ++i) {
      auto& p = pieces_[i];
      // Letters are placed by their base line, pictures by their upper edge. With an ascent of 17,
      // a picture 20 high begins right at the line's top.
      p.at.y = top + line.ascent - (p.picture.empty() ? 0 : p.size.y * 0.85f);
    }
    top += line.height + options_.lineSpacing;
    size_.x = std::max(size_.x, line.width);
  }
  // No spacing follows the last line: two of 20 with 4 between them are 44 high.
  size_.y = std::max(0.f, top - options_.lineSpacing);
}

void Paragraph::alignTo(float width) {
  for (auto& line : lines_) {
    auto own = line.firstPiece < line.pieceEnd ? pieces_[line.firstPiece].look.align : std::nullopt;
    const Align align = own.value_or(options_.align);
    float left = align == Align::Left ? 0 : (width - line.width) * (align == Align::Center ? 0.5f : 1);
    // Moves by the difference to the last shift, so this can be called again for another width. In
    // a width of 200, a line of 120 starts at 40 when centred and at 80 on the right.
    for (size_t i = line.firstPiece; i < line.pieceEnd; ++i) pieces_[i].at.x += left - line.left;
    line.left = left;
  }
}

const Paragraph::Piece* Paragraph::pieceAt(Vec2 point) const {
  for (auto& line : lines_) {
    // Lower and right edges belong to the neighbour, and a point in the spacing between lines hits
    // nothing.
    if (point.y < line.top || point.y >= line.top + line.height) continue;
    for (size_t i = line.firstPiece; i < line.pieceEnd; ++i)
      if (point.x >= pieces_[i].at.x && point.x < pieces_[i].at.x + pieces_[i].size.x) return &pieces_[i];
  }
  return nullptr;
}

Vec2 Paragraph::positionOf(size_t byte) const {
  const Line* line = &lines_[0];
  // The last line that begins at or before the byte wins, so a byte right at a break is placed at
  // the start of the lower line.
  for (auto& l : lines_)
    if (l.byte <= byte) line = &l;
  Vec2 at{line->left, line->top};
  for (size_t i = line->firstPiece; i < line->pieceEnd; ++i)
    if (pieces_[i].byte <= byte) at.x = pieces_[i].at.x + pieces_[i].run.positionOf(byte - pieces_[i].byte);
  return at;
}

size_t Paragraph::byteAt(Vec2 point) const {
  const Line* line = &lines_[0];
  for (auto& l : lines_)
    if (l.top <= point.y) line = &l;
  size_t byte = line->byte;
  for (size_t i = line->firstPiece; i < line->pieceEnd; ++i)
    if (pieces_[i].at.x <= point.x) byte = pieces_[i].byte + pieces_[i].run.byteAt(point.x - pieces_[i].at.x);
  // An added hyphen is part of the run but not of the text: behind "para-" the run would tell 5,
  // and the line's end holds it at 4.
  return std::min(byte, std::max(line->byteEnd, line->byte));
}

}  // namespace Tolvaran::UI
