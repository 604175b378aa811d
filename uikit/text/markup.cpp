/*
 * Reads a text with tags into spans of one look each, pictures and links. Reader walks from one
 * special character to the next and gathers plain text until flush() makes a span of it in the
 * current look. Opening tags change that look and keep the former one on a stack, from which
 * closing tags restore it. The program's own tags call a handler from a shared table, and a nested
 * Reader reads the answer. All nested readers of one readMarkup() share an allowance, so that such
 * answers come to an end.
 */
#include "uikit/text/markup.h"

#include <charconv>
#include <map>

#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {
namespace {

// std::less<> lets find() take a string_view without making a string of it.
std::map<std::string, Fn<Str(Str)>, std::less<>>& tagHandlers() {
  static std::map<std::string, Fn<Str(Str)>, std::less<>> all;
  return all;
}

// A tag with its attributes: name, "=value" directly behind it, and further name=value pairs.
struct Tag {
  std::string_view name, value, attributes;
  bool closing = false;
  size_t length = 0;  // of the whole tag in the text

  std::string_view attribute(std::string_view wanted) const {
    for (size_t at = attributes.find(wanted); at != attributes.npos; at = attributes.find(wanted, at + 1)) {
      size_t equals = at + wanted.size();
      // The name must stand at the start or behind a blank, with "=" right after it, so "size" is
      // not found within "fontsize=3".
      if ((at > 0 && attributes[at - 1] != ' ') || equals >= attributes.size() || attributes[equals] != '=') continue;
      auto rest = attributes.substr(equals + 1);
      if (!rest.empty() && (rest[0] == '"' || rest[0] == '\'')) {
        char quote = rest[0];
        rest.remove_prefix(1);
        return rest.substr(0, rest.find(quote));
      }
      return rest.substr(0, rest.find_first_of(" /"));
    }
    return {};
  }
};

// "[size=20]" gives the name "size", the value "20" and the length 9. When a blank follows the
// name, as in "<font size=20>", the rest goes to the attributes and the value stays empty.
std::optional<Tag> tagAt(std::string_view text, size_t at) {
  char end = text[at] == '[' ? ']' : '>';
  size_t close = text.find(end, at);
  if (close == text.npos) return {};
  Tag tag;
  tag.length = close + 1 - at;
  auto inside = text.substr(at + 1, close - at - 1);
  if (inside.starts_with('/')) {
    tag.closing = true;
    inside.remove_prefix(1);
  }
  tag.name = inside.substr(0, inside.find_first_of("= /"));
  auto rest = inside.substr(tag.name.size());
  if (rest.starts_with('='))
    tag.value = rest.substr(1);
  else
    tag.attributes = rest;
  return tag;
}

// What has no end, or is no number, would leave nothing of the whole text to be seen.
float sizeIn(std::string_view text) {
  constexpr float Largest = 1000;
  float size = 0;
  // Reads the number at the start: "20px" gives 20, "5000" is cut to 1000, and "big" gives 0,
  // which callers take as no size.
  std::from_chars(text.data(), text.data() + text.size(), size);
  return std::isfinite(size) && size > 0 ? std::min(size, Largest) : 0;
}

// Nobody reads more in one piece, and to lay out the texts of strangers' mods and saves could take hours.
constexpr size_t Longest = 100'000;

class Reader {
 public:
  // A translation could have a tag within that very tag's text.
  struct Inserted {
    size_t room = Longest;                // what the texts of tags may still add
    std::vector<std::string_view> names;  // of the tags whose text is being read
  };
  Reader(std::string_view text, const LetterLook& base, Inserted& inserted)
      : text_(text), look_(base), inserted_(inserted) {}

  MarkedText read() {
    size_t at = 0;
    while (at < text_.size()) {
      size_t next = text_.find_first_of("[<&", at);
      plain_ += text_.substr(at, next - at);
      if (next == text_.npos) break;
      at = next;
      size_t taken = text_[at] == '&' ? entity(at) : tag(at);
      // Nothing was taken, so the character is kept as typed and reading goes on behind it. In "a
      // < b" the bracket has no end and stays.
      if (!taken) plain_ += text_[at++];
      at += taken;
    }
    flush();
    return std::move(out_);
  }

 private:
  struct Open {
    std::string_view name;
    LetterLook before;
  };

  // Must run before look_ changes or another span is added. Otherwise the text gathered so far
  // would get the wrong look or stand behind what follows it.
  void flush() {
    // The fonts have no glyph for these.
    std::erase(plain_, '\r');
    plain_ = replaceAll(plain_, "\t", "\u3000\u3000");
    if (plain_.empty()) return;
    out_.spans.push_back({std::move(plain_), look_, {}, {}});
    plain_.clear();
  }

  size_t entity(size_t at) {
    static constexpr std::pair<std::string_view, std::string_view> entities[] = {
        {"&amp;", "&"}, {"&lt;", "<"}, {"&gt;", ">"}, {"&apos;", "'"}, {"&quot;", "\""}, {"&nbsp;", "\u00a0"}};
    for (auto& [name, character] : entities)
      if (text_.substr(at).starts_with(name)) {
        plain_ += character;
        return name.size();
      }
    return 0;
  }

  // The length of the tag here, 0 when it is none.
  size_t tag(size_t at) {
    auto tag = tagAt(text_, at);
    if (!tag) return 0;
    bool square = text_[at] == '[';
    if (tag->closing) return close(*tag);
    // Handlers are asked before the built-in tags, so one set for "b" takes the place of bold. In
    // square brackets it gets the text up to the end tag, in pointed ones the attributes.
    if (auto handler = tagHandlers().find(tag->name); handler != tagHandlers().end()) {
      if (square) return replaced(at, *tag, handler->second);
      insert(tag->name, [&] { return handler->second(Str(tag->attributes)); });
      return tag->length;
    }
    if (tag->name == "img") return square ? picture(at, *tag) : pictureTag(*tag);
    if (!square && tag->name == "br") {
      plain_ += '\n';
      return tag->length;
    }
    return open(*tag);
  }

  static constexpr float LargestLetters = 60;  // all that are shown stay in memory, and a stranger's text has many

  size_t open(const Tag& tag) {
    // The change is made on a copy. A tag that turns out unusable, such as a colour nobody knows,
    // returns 0 before anything is changed and stays in the text as typed.
    LetterLook look = look_;
    if (tag.name == "b") {
      look.style.bold = true;
    } else if (tag.name == "i") {
      look.style.italic = true;
    } else if (tag.name == "own") {
      look.style.font.clear();  // the game's own fonts, whichever the language has chosen
    } else if (tag.name == "u") {
      look.underline = true;
    } else if (tag.name == "color") {
      auto color = Palette::color(tag.value);
      if (!color) return 0;
      look.color = color;
    } else if (tag.name == "size") {
      float size = sizeIn(tag.value);
      if (size == 0) return 0;
      look.style.size = std::min(size, LargestLetters);
    } else if (tag.name == "sup") {
      look.style.size *= 0.6f;
    } else if (tag.name == "font") {
      if (auto color = Palette::color(tag.attribute("color"))) look.color = color;
      if (float size = sizeIn(tag.attribute("size")); size > 0) look.style.size = std::min(size, LargestLetters);
    } else if (tag.name == "align") {
      look.align = tag.value == "center" ? Align::Center : tag.value == "right" ? Align::Right : Align::Left;
    } else if (tag.name == "url" || tag.name == "a") {
      look.link = int(out_.links.size());
      look.underline = true;
      out_.links.emplace_back(tag.name == "a" ? tag.attribute("href") : tag.value);
    } else if (tag.name == "ti") {
      auto tip = tag.attribute("tip");
      look.link = int(out_.links.size());
      // The prefix tells the two kinds of tips apart for whoever reads the links; a tip's own text
      // wins over "v".
      out_.links.push_back(tip.empty() ? "v:" + std::string(tag.attribute("v")) : "tip:" + std::string(tip));
    } else if (tag.name != "p") {
      return 0;
    }
    flush();
    // Keeps the look from before this tag, which close() brings back.
    open_.push_back({tag.name, std::exchange(look_, look)});
    return tag.length;
  }

  size_t close(const Tag& tag) {
    // A tag added to open() needs its name here too, or its closing tag would be shown as text.
    static constexpr std::string_view known[] = {"b",     "i",   "own", "u", "color", "size", "font",
                                                 "align", "url", "a",   "p", "ti",    "sup"};
    if (std::find(std::begin(known), std::end(known), tag.name) == std::end(known)) return 0;
    // The innermost tag of that name is closed, together with all opened after it: in
    // "[b][i]x[/b]y" the y is neither bold nor italic. A closing tag without an opening one just
    // vanishes.
    for (size_t i = open_.size(); i-- > 0;)
      if (open_[i].name == tag.name) {
        flush();
        look_ = open_[i].before;
        open_.resize(i);
        break;
      }
    return tag.length;
  }

  // What stands between this tag and its end.
  std::optional<std::string_view> content(size_t at, const Tag& tag, size_t& length) const {
    std::string end = "[/" + std::string(tag.name) + "]";
    size_t close = text_.find(end, at + tag.length);
    if (close == text_.npos) return {};
    // Counts both tags and what is between them: "[x]ab[/x]" has the length 9 and the content
    // "ab". Without an end tag there is no content, and the opening one stays as typed.
    length = close + end.size() - at;
    return text_.substr(at + tag.length, close - at - tag.length);
  }

  size_t replaced(size_t at, const Tag& tag, const Fn<Str(Str)>& handler) {
    size_t length = 0;
    auto inside = content(at, tag, length);
    if (!inside) return 0;
    insert(tag.name, [&] { return handler(Str(*inside)); });
    return length;
  }

  template <class F>
  void insert(std::string_view name, F made) {
    constexpr size_t LeastOfTag = 100;  // makes a thousand tags the most, however short their texts are
    auto& [room, names] = inserted_;
    // A tag within its own text adds nothing, else its handler would be called without end. The
    // callers still count the tag as taken, so it isn't shown either.
    if (std::find(names.begin(), names.end(), name) != names.end()) return;
    const Str text = made();
    // Each text costs its bytes and 100 more: one of 400 bytes takes 500 of the 100,000, so 200 of
    // them fit.
    if (text.sv().size() + LeastOfTag > room) return;
    room -= text.sv().size() + LeastOfTag;
    flush();
    names.push_back(name);
    // Starts from the current look, so that inserted text matches its surroundings. Tags left open
    // in it end with it, as the nested reader has its own stack.
    auto marked = Reader(text, look_, inserted_).read();
    names.pop_back();
    for (auto& span : marked.spans) out_.spans.push_back(std::move(span));
  }

  size_t picture(size_t at, const Tag& tag) {
    size_t length = 0;
    auto url = content(at, tag, length);
    if (!url || url->empty()) return 0;
    show(*url, {});
    return length;
  }

  size_t pictureTag(const Tag& tag) {
    auto source = tag.attribute("src");
    if (source.empty()) return 0;
    show(source, {sizeIn(tag.attribute("width")), sizeIn(tag.attribute("height"))});
    return tag.length;
  }

  // The text can come from a stranger, who has no business with the files of this machine.
  void show(std::string_view picture, Vec2 size) {
    // The callers take the tag all the same, so nothing of it appears in the text.
    if (picture.starts_with("file:")) return;
    flush();
    out_.spans.push_back({{}, look_, std::string(picture), size});
  }

  std::string_view text_;
  LetterLook look_;
  Inserted& inserted_;
  std::string plain_;
  std::vector<Open> open_;
  MarkedText out_;
};

}  // namespace

MarkedText readMarkup(std::string_view text, const LetterLook& base) {
  Reader::Inserted inserted;
  // The limit is in bytes but the cut in characters; a Chinese one takes three bytes in UTF-8, so
  // a third as many stay near the limit.
  return Reader(text.size() > Longest ? firstChars(text, Longest / 3) : text, base, inserted).read();
}

void setTagHandler(const Str& tag, const Fn<Str(Str)>& handler) {
  if (handler)
    tagHandlers()[tag.str()] = handler;
  else
    tagHandlers().erase(tag.str());
}

}  // namespace Tolvaran::UI
