#pragma once
#include "core/math/color.h"
#include "core/object/fn.h"
#include "engine/text/text_run.h"

namespace Tolvaran::UI {

enum class Align { Left, Center, Right };

// How letters look within a text.
struct LetterLook {
  Engine::TextStyle style;
  std::optional<Color32> color;
  std::optional<Align> align;  // of the lines that begin so
  bool underline = false;
  int link = -1;
  bool operator==(const LetterLook&) const = default;
};

// A text with its tags read.
struct MarkedText {
  struct Span {
    std::string text;  // empty for a picture
    LetterLook look;
    std::string picture;
    Vec2 size;  // of the picture, 0 where the tag does not tell
  };
  std::vector<Span> spans;
  std::vector<std::string> links;
};

// [color=#RRGGBB] [size=n] [b] [i] [u] [align=center] [img]url[/img] [url=x], and the same in pointed brackets.
// <ti tip='text'> and <ti v='name'> mark words that have a tip: links "tip:text" and "v:name", not underlined.
// Brackets that are no tag stay as typed.
MarkedText readMarkup(std::string_view text, const LetterLook& base);

// The program's own tags: the handler gets what stands between the tags, or the attributes of a <tag name = "value">,
// and answers with a text.
void setTagHandler(const Str& tag, const Fn<Str(Str)>& handler);  // without a handler the tag is plain text again

}  // namespace Tolvaran::UI
