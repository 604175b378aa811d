/*
 * Lays out a text with markup on demand, keeps the result and draws it in an ink that suits the
 * ground. Setters that affect the layout end in changed(), which drops laid_; the next paragraph()
 * builds it again through layOut() and build(). A bit in byCode_ marks a property as set from
 * code, and style() then leaves that property alone. draw() aligns the lines in the box, asks
 * textOrigin() where they start and paints the pieces in order, taking a loader from pictures_ for
 * each picture. Since layout is lazy, const methods replace laid_, and a reference from
 * paragraph() lasts only until the next rebuild.
 */
#include "uikit/text_field.h"

#include "core/state/raised.h"
#include "uikit/component.h"
#include "uikit/fonts.h"
#include "uikit/loader.h"
#include "uikit/look.h"
#include "uikit/settings.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

void TextField::changed() {
  laid_.reset();
  laidWidth_ = -1;
  contentChanged();
}

void TextField::set_text(const Str& v) {
  // Marked before the comparison, so that even an equal text counts as set by code.
  byCode(Word::Text);
  if (text_ == v) return;
  text_ = v;
  changed();
}

Color TextField::get_color() const {
  if (color_) return *color_;
  return letters_.color.value_or(Palette::color("ink").value_or(Color32(0, 0, 0)));
}
// Needs no new layout: build() strips the field's own colour from the letters, and inkFor() picks
// the ink at each draw.
void TextField::set_color(const Color& v) {
  byCode(Word::Color);
  color_ = Color32(v);
}
void TextField::set_fontSize(int v) {
  byCode(Word::Size);
  if (letters_.style.size == float(v)) return;
  letters_.style.size = float(v);
  changed();
}
void TextField::set_font(const Str& v) {
  letters_.style.font = v.str();
  changed();
}
void TextField::set_bold(bool v) {
  byCode(Word::Bold);
  letters_.style.bold = v;
  changed();
}
void TextField::set_align(Align v) {
  byCode(Word::TextAlign);
  align_ = v;
  changed();
}
// The layout stays valid, because textOrigin() works out the height at which the text starts each
// time it is asked.
void TextField::set_verticalAlign(VerticalAlign v) {
  byCode(Word::VerticalAlign);
  verticalAlign_ = v;
}
void TextField::set_lineSpacing(float v) {
  byCode(Word::Lead);
  lineSpacing_ = v;
  changed();
}
void TextField::setOutline(float width, const Color& color) {
  byCode(Word::Glow);
  rim_ = width;
  glow_ = width > 0 ? std::optional(Color32(color)) : std::nullopt;
}
void TextField::set_autoSize(AutoSize v) {
  autoSize_ = v;
  // Both leaves width and height open, Height fixes only the width, None and Shrink fix both.
  // naturalSize() takes the width bit as a given width, and style() keeps Shrink while one of the
  // two bits is set.
  if (v == AutoSize::Both) byCode_ &= ~bit(Word::W, Word::H);
  if (v == AutoSize::Height) byCode_ = (byCode_ | bit(Word::W)) & ~bit(Word::H);
  if (v == AutoSize::None || v == AutoSize::Shrink) byCode_ |= bit(Word::W, Word::H);
  changed();
}
void TextField::set_singleLine(bool v) {
  byCode(Word::One);
  singleLine_ = v;
  changed();
}
void TextField::set_maxWidth(float v) {
  maxWidth_ = v;
  changed();
}

float TextField::get_textWidth() const {
  settle();
  return paragraph().size().x;
}
float TextField::get_textHeight() const {
  settle();
  return paragraph().size().y;
}

// --- Layout

// A text can show whole components, and what stands in those could show the same text again.
static bool isWithinText = false;

// A shrinking text on one line is cut with "…" only when a width is given; with width 0 it keeps
// its full length and relies on `scale`. Words are not divided while shrinking. Literal text skips
// readMarkup() and becomes a single span, or no span when it is empty.
Paragraph TextField::build(float width, float scale) const {
  LetterLook letters = letters_;
  letters.style.size *= scale;
  letters.color.reset();
  const bool shrinks = autoSize_ == AutoSize::Shrink, cuts = singleLine_ && (!shrinks || width > 0);
  Paragraph::Options options{width, cuts && !literal(), lineSpacing_, align_, !shrinks};
  auto text = shownText();
  if (literal()) {
    MarkedText plain;
    if (!text.empty()) plain.spans.push_back({text.str(), letters, {}, {}});
    return Paragraph(std::move(plain), options);
  }
  return Paragraph(readMarkup(text, letters), options);
}

// Width 0: lines end only where the text says so.
const Paragraph& TextField::layOut(float width) const {
  // A layout without a limit also serves each width it fits into: one that came out 120 wide is
  // reused for 150, but built anew for 100. The small tolerance absorbs rounding.
  bool fits = laid_ && laidWidth_ == 0 && (width == 0 || laid_->size().x <= width + 0.01f);
  if (!laid_ || (laidWidth_ != width && !fits)) {
    constexpr int MostComponents = 20;
    auto text = std::make_unique<Paragraph>(build(width, 1));
    std::vector<Ref<Loader>> pictures;
    // Within another text the count starts at its limit, so no nested picture gets an address and
    // a text that shows itself comes to an end.
    int components = isWithinText ? MostComponents : 0;
    const Raised now(isWithinText);
    for (auto& piece : text->pieces())
      if (!piece.picture.empty()) {
        // A loader is added even when it stays empty, because draw() pairs pictures_ with the
        // picture pieces by their order.
        pictures.push_back(Loader::create());
        if (components == MostComponents) continue;
        pictures.back()->set_url(piece.picture);
        if (pictures.back()->get_component()) ++components;
      }
    laid_ = std::move(text);
    laidWidth_ = width;
    pictures_ = std::move(pictures);
  }
  return *laid_;
}

const Paragraph& TextField::paragraph() const {
  Rect box = inner();
  bool free = (autoSize_ == AutoSize::Both && !spec_ && maxWidth_ <= 0) || (literal() && singleLine_);
  // At least 1, because 0 would mean that there is no limit.
  if (autoSize_ != AutoSize::Shrink) return layOut(free ? 0 : std::max(1.f, box.width));
  // Fitted once and kept, also where it still doesn't fit: callers hold on to it.
  constexpr float Fitted = -2, Smallest = 0.4f, LeastForOneLine = 0.75f;
  if (laid_ && laidWidth_ == Fitted) return *laid_;
  bool blanks = text_.sv().find_first_of(" \n") != std::string_view::npos;
  // True for a first byte outside ASCII. In a box 90 wide, a text of 130 without blanks breaks
  // into lines, as 130 * 0.75 is more than 90; one of 110 stays whole and is scaled.
  bool chinese = !text_.empty() && (text_[0] & 0x80);  // a name may stand in one line, a sentence may not
  if (wraps_ && (blanks || (chinese && layOut(0).size().x * LeastForOneLine > box.width))) {  // lines break first
    float width = std::max(1.f, box.width);
    layOut(width);
    // Each step breaks the lines again at the full width, since smaller letters also need fewer
    // lines. Only laid_ is replaced; pictures_ stays as layOut() left it.
    for (float scale = 0.9f; laid_->size().y > box.height + 1 && scale >= Smallest; scale -= 0.1f)
      laid_ = std::make_unique<Paragraph>(build(width, scale));
  } else {
    Vec2 natural = layOut(0).size();
    // A text of 200 by 20 in a box of 100 by 30 gives 0.5. On a single line it is then built at
    // 0.75 and cut at 100; otherwise it is built whole at 0.49, the factor 0.98 leaving a little
    // room.
    float scale = std::min(box.width / std::max(1.f, natural.x), box.height / std::max(1.f, natural.y));
    if (scale >= 1) return *laid_;
    bool cut = singleLine_ && scale < LeastForOneLine;  // the rest of it stands in a tip
    laid_ = std::make_unique<Paragraph>(cut ? build(box.width, LeastForOneLine)
                                            : build(0, std::max(Smallest, scale * 0.98f)));
  }
  laidWidth_ = Fitted;
  return *laid_;
}

Vec2 TextField::naturalSize(float width) {
  Rect box = inner();
  Vec2 pads{size_.x - box.width, size_.y - box.height};
  bool widthGiven = byCode_ & bit(Word::W) || (spec_ && spec_->has(Word::W));
  bool wraps = !singleLine_ && (wraps_ || widthGiven || autoSize_ == AutoSize::Height);
  // The limit applies to the letters alone, so the padding comes off first. With width 200, pads
  // of 10 and maxWidth_ 150 it is 150; a text that doesn't wrap is still limited by maxWidth_.
  float limit = wraps ? std::max(1.f, width - pads.x) : 0;
  if (maxWidth_ > 0) limit = limit > 0 ? std::min(limit, maxWidth_) : maxWidth_;
  if (shownText().empty()) return pads;
  // Measures at full letter size. This replaces a fitted layout, and the next paragraph() fits it
  // again.
  Vec2 size = layOut(limit).size();
  // Rounded up, so that a box of this width is never a fraction too narrow for its longest line.
  return {std::ceil(size.x) + pads.x, size.y + pads.y};
}

void TextField::resized() {
  // The fitted scale depends on width and height of the box. The other modes need no reset, as
  // layOut() compares the width itself.
  if (autoSize_ == AutoSize::Shrink) laid_.reset();
}

// One line may stand over: there is mostly room for it, and half a sentence tells nothing.
static bool isTooHigh(const Paragraph& text, float room) {
  return text.lines().size() > 1 && text.size().y > room + text.lines()[0].height;
}

Vec2 TextField::textOrigin() const {
  Rect box = inner();
  const Paragraph& text = paragraph();
  // A text that is too high starts at the top, so its beginning is what remains visible. A smaller
  // excess gives a negative rest: 60 in a box of 50 moves up by 5 in the middle and by 10 at the
  // bottom.
  float left = !literal() && isTooHigh(text, box.height) ? 0 : box.height - text.size().y;
  float y = verticalAlign_ == VerticalAlign::Top ? 0 : verticalAlign_ == VerticalAlign::Middle ? left / 2 : left;
  return {box.x, box.y + y};
}

// --- Looks

void TextField::style(const Spec& spec, WordSet words) {
  constexpr WordSet letterWords =
      bit(Word::Font, Word::Size, Word::Bold, Word::Color, Word::Glow, Word::TextAlign, Word::VerticalAlign, Word::Lead,
          Word::Wrap, Word::One, Word::Shrink, Word::W, Word::H);
  if (words & letterWords) {
    auto& font = FontLook::find(spec.text(Word::Font));
    // Values from the spec come before those of the font, and both give way to what code has set.
    auto own = [&](Word w) { return !(byCode_ & bit(w)); };
    letters_.style.font = font.style.font;
    letters_.color = font.color;
    if (own(Word::Size)) letters_.style.size = spec.number(Word::Size, font.style.size);
    if (own(Word::Bold)) letters_.style.bold = spec.has(Word::Bold) ? spec.number(Word::Bold) > 0 : font.style.bold;
    if (own(Word::Color)) color_ = Palette::color(spec.text(Word::Color));
    if (own(Word::Glow)) glow_ = spec.has(Word::Glow) ? Palette::color(spec.text(Word::Glow)) : font.glow;
    if (own(Word::TextAlign)) align_ = spec.choice<Align>(Word::TextAlign);
    if (own(Word::VerticalAlign)) verticalAlign_ = spec.choice(Word::VerticalAlign, VerticalAlign::Middle);
    if (own(Word::Lead)) lineSpacing_ = spec.number(Word::Lead);
    if (own(Word::One)) singleLine_ = spec.has(Word::One);
    wraps_ = spec.has(Word::Wrap);
    bool sizedByCode = byCode_ & bit(Word::W, Word::H);
    if (spec.has(Word::Shrink))
      autoSize_ = AutoSize::Shrink;
    else if (autoSize_ == AutoSize::Shrink && !sizedByCode)
      autoSize_ = AutoSize::Both;  // only another page shrinks it
    changed();
  }
  Element::style(spec, words);
}

static float brightness(Color32 c) { return (0.3f * c.r + 0.59f * c.g + 0.11f * c.b) / 255; }

// The same text, with the colours that stand in it, is read on dark lacquer and on pale paper. What would be lost there
// becomes lighter or darker; `usual` is the ink that belongs to the ground.
static Color32 readable(Color32 color, Color32 usual) {
  constexpr float LeastOnDark = 0.45f, MostOnPale = 0.42f, PaleInk = 0.58f, DarkInk = 0.4f;
  const float own = brightness(color), ground = brightness(usual);
  // Mixing with white raises the brightness evenly, so the result lands on the limit: 0.2 is mixed
  // by 0.25 / 0.8 and becomes 0.45. The other branch scales towards black, 0.84 by half to 0.42.
  // Alpha is kept, and an ink between the two grounds changes nothing.
  if (ground > PaleInk && own < LeastOnDark)
    return Color32(lerp(Color(color), Color{1, 1, 1, Color(color).a}, (LeastOnDark - own) / (1 - own)));
  if (ground < DarkInk && own > MostOnPale)
    return Color32(lerp(Color{0, 0, 0, Color(color).a}, Color(color), MostOnPale / own));
  return color;
}

// Code that gives a whole text a pale or a dark ink knows the ground; a hue only says what is meant.
static bool isInk(Color32 c) {
  constexpr int MostHue = 64;
  // (230, 220, 180) spans 50 and is an ink; pure red spans 255 and is a hue.
  return std::max({c.r, c.g, c.b}) - std::min({c.r, c.g, c.b}) <= MostHue;
}

Color32 TextField::inkFor(const LetterLook& letters, const Look& look) const {
  const bool colouredByCode = byCode_ & bit(Word::Color);
  // A hue set by code says nothing about the ground, so the look supplies the ink to compare with.
  // An ink set by code is compared with itself and comes out unchanged.
  const Color32 usual = color_ && (!colouredByCode || isInk(*color_)) ? *color_ : look.inkOr(letters_.color);
  // A colour from the markup wins over the field's own. With a glow around the letters no colour
  // is adjusted.
  if (letters.color) return glow_ ? *letters.color : readable(*letters.color, usual);
  if (color_ && colouredByCode && !glow_) return readable(*color_, usual);
  return color_.value_or(usual);
}

// What a stranger's text shows could cover the whole window: a component can be as large as he likes, and its parts may
// lie far outside of it.
struct PictureClips {
  Engine::Canvas& canvas;
  int count = 0;

  // Clips add up, so what is painted must lie within each box added; the destructor takes off as
  // many as were pushed.
  void add(const Rect& box, const Engine::Affine& place) {
    constexpr float Shadow = 14;  // of a skin, around what has it
    canvas.pushClip({box.x - Shadow, box.y - Shadow, box.width + 2 * Shadow, box.height + 2 * Shadow}, place);
    ++count;
  }
  ~PictureClips() {
    while (count-- > 0) canvas.popClip();
  }
};

void TextField::draw(Engine::Canvas& canvas, const Look& look) {
  auto& text = const_cast<Paragraph&>(paragraph());
  Rect box = inner();
  // The layout may come from another width or from none, so the lines are placed for the present
  // box before anything is drawn.
  text.alignTo(box.width);
  Vec2 origin = textOrigin();
  const bool cut = isTooHigh(text, box.height);  // else it would lie over what stands around it
  if (cut) canvas.pushClip(box, look.place);
  size_t picture = 0;
  for (auto& piece : text.pieces()) {
    Vec2 at = origin + piece.at;
    if (!piece.picture.empty()) {
      auto& loader = *pictures_[picture++];
      const Raised now(isWithinText);
      const Rect place{at.x, at.y, piece.size.x, piece.size.y};
      // The loader is no child of the parent, but takes it over to be placed and painted as if it
      // stood beside the text.
      loader.parent_ = parent_;
      loader.place(place);
      PictureClips clips{canvas};
      clips.add(place, look.place);
      clips.add(box, look.place);
      if (spec_ && parent_ && !parent_->get_scrollPane())  // else the box grows with the picture
        clips.add({0, 0, parent_->get_width(), parent_->get_height()}, look.place * toParent().inverse());
      loader.paint(canvas, look);
      // Painting the loader may leave another place on the canvas, and the pieces after it need
      // that of the text.
      canvas.setPlace(look.place);
      continue;
    }
    Color32 color = inkFor(piece.look, look);
    // The glow goes first, so that it lies beneath the letters.
    if (glow_) canvas.text(piece.run, at, *glow_, rim_);
    canvas.text(piece.run, at, color);
    if (piece.look.underline) canvas.fill({at.x, at.y + 2, piece.size.x, 1}, color);
  }
  if (cut) canvas.popClip();
}

void TextField::onDispose() { pictures_.clear(); }

Str RichTextField::linkAt(Vec2 pixels) const {
  // pieceAt() counts from the paragraph's own corner, so the origin that draw() adds is taken off
  // here. A negative link index means the piece has no link.
  auto piece = paragraph().pieceAt(fromGlobal(pixels) - textOrigin());
  return piece && piece->look.link >= 0 ? Str(paragraph().links()[piece->look.link]) : Str();
}

void RichTextField::react(Event& event) {
  if (event.type == EventType::Click)
    if (Str link = linkAt(event.position); !link.isNull()) send(EventType::ClickLink, Value(link));
  TextField::react(event);
}

}  // namespace Tolvaran::UI

#include "uikit/text_field.inc"
