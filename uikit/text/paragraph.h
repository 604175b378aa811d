#pragma once
#include "uikit/text/markup.h"

namespace Tolvaran::UI {

// A text in lines, measured and ready to be drawn.
class Paragraph {
 public:
  struct Options {
    float width = 0;       // lines break here; 0: only where the text says so
    bool oneLine = false;  // what is too long ends in "…"
    float lineSpacing = 0;
    Align align = Align::Left;
    bool divides = true;  // in a narrow column a line may end within a word
  };
  struct Piece {
    Engine::TextRun run;
    LetterLook look;
    std::string picture;  // instead of letters
    Vec2 at;              // start of its base line; upper left corner of a picture
    Vec2 size;
    size_t byte = 0;  // where it starts in the plain text
  };
  struct Line {
    float top = 0, height = 0, ascent = 0, width = 0, left = 0;
    size_t firstPiece = 0, pieceEnd = 0;
    size_t byte = 0, byteEnd = 0;
  };

  Paragraph() = default;
  Paragraph(MarkedText text, const Options& options);

  Vec2 size() const { return size_; }
  const std::vector<Piece>& pieces() const { return pieces_; }
  const std::vector<Line>& lines() const { return lines_; }
  const std::vector<std::string>& links() const { return text_.links; }
  void alignTo(float width);  // places the lines in a box of this width
  const Piece* pieceAt(Vec2 point) const;

  // For cursors: bytes of the plain text.
  Vec2 positionOf(size_t byte) const;  // upper end of the cursor
  size_t byteAt(Vec2 point) const;

 private:
  class Breaker;
  MarkedText text_;
  Options options_;
  std::vector<Piece> pieces_;
  std::vector<Line> lines_;
  Vec2 size_;
};

}  // namespace Tolvaran::UI
