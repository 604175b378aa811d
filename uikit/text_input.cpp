/*
 * Lets the player edit a literal text: keys, pointer and input method move a cursor or change the
 * text, and draw() shows selection and cursor around what TextField paints. The selection lies
 * between anchor_ and cursor_, both byte offsets into text_, in either order. Edits run through
 * replaceSelection(), which saves the former state, and then typed(), which filters and gives
 * notice. Text set from code goes through set_text() instead, which forgets the history. What an
 * input method is still composing stays in composed_ and appears only in shownText().
 */
#include "uikit/text_input.h"

#include "core/log/log.h"
#include "core/text/unicode.h"
#include "engine/app/desktop.h"
#include "engine/app/time.h"
#include "engine/input/key_code.h"
#include "uikit/look.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/settings.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

// Edits by the player call TextField::set_text() directly, since this one would clear the history
// they have just written.
void TextInput::set_text(const Str& v) {
  TextField::set_text(v);
  cursor_ = anchor_ = text_.size();
  former_.clear();
  undone_.clear();
}

void TextInput::set_promptText(const Str& v) {
  byCode(Word::Prompt);
  prompt_ = v;
  changed();
}

void TextInput::set_restrict(const Str& v) {
  restrict_ = v;
  // Dropped first, so after an empty or faulty expression insert() filters by no pattern.
  pattern_.reset();
  if (v.empty()) return;
  try {
    // Without going back and forth in the text, which for some patterns takes years.
    pattern_.emplace(v.str(), std::regex::ECMAScript | std::regex::optimize | std::regex_constants::__polynomial);
  } catch (const std::regex_error& error) {
    KLog::Err("the restriction \"{0}\" is no regular expression: {1}", v.str(), error.what());
  }
}

void TextInput::set_multiLine(bool v) { set_singleLine(!v); }
void TextInput::set_password(bool v) {
  password_ = v;
  changed();
}

bool TextInput::get_focused() const { return Root::instance()->get_focus() == this; }
void TextInput::requestFocus() { Root::instance()->set_focus(this); }

void TextInput::setSelection(int start, int length) {
  // Turns characters into bytes, with negative counts taken as 0. In "héllo", start 1 and length 2
  // give anchor_ 1 and cursor_ 4, as the é takes two bytes.
  auto bytes = [&](int characters) { return firstChars(text_, size_t(std::max(characters, 0))).size(); };
  anchor_ = bytes(start);
  cursor_ = length < 0 ? text_.size() : bytes(start + length);
}
void TextInput::typeAnew() {
  requestFocus();
  setSelection(0, -1);
}

// --- Typing

void TextInput::insert(std::string_view typed) {
  if (!editable_) return;
  std::string text(typed);
  std::erase(text, '\r');
  if (singleLine_) std::erase(text, '\n');
  if (pattern_) {
    constexpr size_t MostSearched = 1000;  // for some patterns anew from each character
    text = firstChars(text, MostSearched);
    std::string kept;
    for (std::sregex_iterator it(text.begin(), text.end(), *pattern_), end; it != end; ++it) kept += it->str();
    text = kept;
  }
  if (maxLength_ > 0) {
    size_t from = std::min(cursor_, anchor_), to = std::max(cursor_, anchor_);
    // The selection is about to go, so it doesn't count: with a limit of 10, a text of 8 and 3 of
    // them selected, 5 stay and 5 may come in. A text that code made longer than the limit leaves
    // room for 0, not less.
    size_t stays = charCount(text_) - charCount(text_.sv().substr(from, to - from));
    text = firstChars(text, size_t(std::max(0, maxLength_ - int(stays))));
  }
  // When nothing is left to insert, a selection is still deleted.
  if (text.empty() && cursor_ == anchor_) return;
  replaceSelection(text);
  // The parameter hides the method of the same name.
  this->typed();
}

void TextInput::typed() {
  if (Settings::filterInput && !SkipCustomValidInput) {
    Str filtered = Settings::filterInput(text_);
    // Goes through the full set_text(), so a text altered by the filter puts the cursor at its end
    // and starts a new history.
    if (!(filtered == text_)) set_text(filtered);
  }
  Pointer::changed(this);
}

void TextInput::replaceSelection(std::string_view by) {
  size_t from = std::min(cursor_, anchor_), to = std::max(cursor_, anchor_);
  const bool isLetter = charCount(by) <= 1;
  // Typing goes on where the last letter ended, deleting backwards ends there. Typing a, b and c
  // in a row therefore saves one state, and a single step back removes all three. This has to be
  // worked out before the text changes, because nextCharacter() reads text_.
  const bool goesOn = isLetter && to <= nextCharacter(from, 1) && (from == lettersUpTo_ || to == lettersUpTo_);
  if (!goesOn || former_.empty()) former_.push_back({text_, cursor_});
  constexpr size_t MostKept = 100;
  if (former_.size() > MostKept) former_.erase(former_.begin());
  // After a new change, what was undone can't be brought back.
  undone_.clear();
  TextField::set_text(join({text_.sv().substr(0, from), by, text_.sv().substr(to)}));
  cursor_ = anchor_ = from + by.size();
  // A longer insertion leaves no value here, so the next letter begins a change of its own.
  lettersUpTo_ = isLetter ? std::optional(cursor_) : std::nullopt;
  showCursor();
}

void TextInput::goBack(bool again) {
  auto& from = again ? undone_ : former_;
  if (!editable_ || from.empty()) return;
  (again ? former_ : undone_).push_back({text_, cursor_});
  // The present state already lies on the other stack, so the step can be taken back. The entry is
  // removed before typed(), whose filter may clear both stacks.
  TextField::set_text(from.back().text);
  moveTo(from.back().cursor, false);
  from.pop_back();
  lettersUpTo_.reset();
  showCursor();
  typed();
}

// What an input method has not decided yet never becomes text, and it begins anew in the next field.
void TextInput::focusChanged() {
  if (!std::exchange(composed_, {}).empty()) Engine::Desktop::endTyping();
  // Needed even when nothing was being composed, because the prompt is shown only without focus.
  changed();
}

void TextInput::compose(std::string text) {
  composed_ = std::move(text);
  changed();
}

size_t TextInput::nextCharacter(size_t byte, int step) const {
  auto text = text_.sv();
  // In UTF-8 the bytes after the first of a character have the form 10xxxxxx. Skipping them keeps
  // the offset at the start of a character: in "é" a step from 0 leads to 2.
  auto inside = [&](size_t at) { return at < text.size() && (uint8_t(text[at]) & 0xc0) == 0x80; };
  if (step < 0) {
    if (byte == 0) return 0;
    do --byte;
    while (byte > 0 && inside(byte));
    return byte;
  }
  if (byte < text.size()) do
      ++byte;
    while (inside(byte));
  return byte;
}

void TextInput::moveTo(size_t byte, bool select) {
  // While selecting, the anchor stays and only the cursor end moves.
  cursor_ = byte;
  if (!select) anchor_ = byte;
}

void TextInput::selectWord() {
  const auto isLetter = [this](size_t at) {
    const char32_t c = nextChar(text_.sv(), at);
    // Outside ASCII, everything but these ranges of signs counts as a letter. In "go home" with
    // the cursor at 4, the selection becomes 3 to 7.
    const bool isSign = (c >= 0x2000 && c < 0x2070) || (c >= 0x3000 && c < 0x3040) || (c >= 0xff00 && c < 0xff10);
    return c < 0x80 ? std::isalnum(int(c)) != 0 : !isSign;
  };
  anchor_ = cursor_;
  while (anchor_ > 0 && isLetter(nextCharacter(anchor_, -1))) anchor_ = nextCharacter(anchor_, -1);
  while (cursor_ < text_.size() && isLetter(cursor_)) cursor_ = nextCharacter(cursor_, 1);
}

void TextInput::showCursor() {
  Component* area = get_parent();
  while (area && !area->get_scrollPane()) area = area->get_parent();
  if (!area || singleLine_) return;
  ScrollPane& pane = *area->get_scrollPane();
  const Vec2 shown = area->fromGlobal(toGlobal(textOrigin() + paragraph().positionOf(cursor_)));
  // The cursor's place is relative to the visible part, so the scrolled distance is added. Width 0
  // at the present x asks for no movement sideways.
  pane.scrollToRect({pane.get_posX(), pane.get_posY() + shown.y, 0, lineHeight()});
}

bool TextInput::key(int keyCode, bool shift, bool ctrl) {
  using Engine::KeyCode;
  auto selected = [&] {
    size_t from = std::min(cursor_, anchor_);
    return text_.sv().substr(from, std::max(cursor_, anchor_) - from);
  };
  auto go = [&](size_t byte) {
    moveTo(byte, shift);
    showCursor();
  };
  auto erase = [&](int step) {
    if (!editable_) return;
    // Without a selection, one character in the direction of `step` is selected first. At either
    // end of the text both offsets stay equal and nothing happens.
    if (cursor_ == anchor_) anchor_ = nextCharacter(cursor_, step);
    if (cursor_ == anchor_) return;
    replaceSelection("");
    typed();
  };
  // While something is being composed, keys change nothing here but count as handled.
  if (!composed_.empty()) return true;
  // Brought back into the text first, since substr() throws when it starts beyond the end.
  cursor_ = std::min(cursor_, text_.size());
  anchor_ = std::min(anchor_, text_.size());
  switch (KeyCode(keyCode)) {
    case KeyCode::Backspace: erase(-1); return true;
    case KeyCode::Delete: erase(1); return true;
    case KeyCode::LeftArrow: go(nextCharacter(cursor_, -1)); return true;
    case KeyCode::RightArrow: go(nextCharacter(cursor_, 1)); return true;
    case KeyCode::UpArrow:
    case KeyCode::DownArrow: {
      const float height = lineHeight();
      Vec2 at = paragraph().positionOf(cursor_);
      // positionOf() gives the upper end of the cursor, so this aims at the middle of the next
      // line: with a line height of 24, down adds 36, which lies between 24 and 48.
      at.y += KeyCode(keyCode) == KeyCode::UpArrow ? -height * 0.5f : height * 1.5f;
      go(std::min(paragraph().byteAt(at), text_.size()));
      return true;
    }
    // Goes by line ends in the text, not by wrapped lines. In "ab\ncd" it leads from 5 to 3;
    // without an earlier line end, npos + 1 gives 0. The test for 0 keeps cursor_ - 1 from
    // wrapping around.
    case KeyCode::Home: go(ctrl || cursor_ == 0 ? 0 : text_.sv().rfind('\n', cursor_ - 1) + 1); return true;
    case KeyCode::End: go(ctrl ? text_.size() : std::min(text_.sv().find('\n', cursor_), text_.size())); return true;
    case KeyCode::Return:
    case KeyCode::KeypadEnter:
      if (singleLine_ || ctrl)
        Pointer::changed(this, EventType::Submit);
      else
        insert("\n");
      return true;
    case KeyCode::A:
      if (ctrl) setSelection(0, -1);
      return true;
    case KeyCode::C:
    case KeyCode::X:
      if (!ctrl || selected().empty() || password_) return true;
      Engine::Desktop::setClipboard(std::string(selected()));
      // The selection isn't empty here, so the step has no effect.
      if (KeyCode(keyCode) == KeyCode::X) erase(0);
      return true;
    case KeyCode::V:
      if (ctrl) insert(Engine::Desktop::clipboard());
      return true;
    case KeyCode::Z:
    case KeyCode::Y:
      if (ctrl) goBack(shift || KeyCode(keyCode) == KeyCode::Y);
      return true;
    case KeyCode::Escape:  // it also closes what the game has open
      Root::instance()->set_focus(nullptr);
      return false;
    default: return true;
  }
}

void TextInput::react(Event& event) {
  if (event.type == EventType::TouchBegin || (event.type == EventType::TouchMove && get_focused())) {
    if (event.type == EventType::TouchBegin) requestFocus();
    // An empty text may show the prompt, in which no cursor can be placed.
    if (!text_.empty()) {
      Vec2 point = fromGlobal(event.position) - textOrigin();
      // draw() shifts the text left by this much, so it is added to find the same spot in the
      // paragraph.
      point.x += scrolled_;
      moveTo(std::min(paragraph().byteAt(point), text_.size()), event.type == EventType::TouchMove || event.shift);
    }
  }
  if (event.type == EventType::Click) {
    constexpr double Next = 0.3;  // seconds in which a third click belongs to the two before it
    const double now = Engine::Time::real();
    if (event.doubleClick) doubleClickAt_ = now;
    // Holds for the double click itself and for one soon after. Without the latter, the third
    // click would lose the selection, as its touch has just placed the cursor anew.
    if (now - doubleClickAt_ <= Next) singleLine_ ? setSelection(0, -1) : selectWord();
  }
  TextField::react(event);
}

// --- Looks

Str TextInput::shownText() const {
  if (text_.empty() && composed_.empty()) return get_focused() ? Str() : prompt_;
  if (password_) return Str(std::string(charCount(text_), '*'));
  if (composed_.empty()) return text_;
  size_t at = std::min(cursor_, text_.size());
  return join({text_.sv().substr(0, at), composed_, text_.sv().substr(at)});
}

Vec2 TextInput::naturalSize(float width) {
  Vec2 text = TextField::naturalSize(width);
  return {std::max(text.x, 180.f), std::max(text.y, 34.f)};
}

void TextInput::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Prompt)) {
    prompt_ = Settings::translated(spec.text(Word::Prompt));
    // Makes TextField::style() treat the letters as touched, so that it calls changed() for the
    // new prompt.
    words |= bit(Word::Font);
  }
  if (words & bit(Word::Max)) maxLength_ = int(spec.number(Word::Max));
  TextField::style(spec, words);
  // Comes after TextField::style(), which sets the same field by another word.
  if (!(byCode_ & bit(Word::One))) singleLine_ = !spec.has(Word::Lines);
}

void TextInput::draw(Engine::Canvas& canvas, const Look& look) {
  Rect box = inner();
  canvas.pushClip(box, look.place);
  bool focused = get_focused();
  const_cast<Paragraph&>(paragraph()).alignTo(box.width);  // before the cursor is placed in it
  // The cursor stands behind what is being composed, which shownText() inserts at cursor_.
  Vec2 origin = textOrigin(), cursor = paragraph().positionOf(cursor_ + composed_.size());
  // Keeps the cursor in sight: in a box 100 wide with the cursor at 150, 0 becomes 52 and the
  // cursor appears at 98, with room for its own width.
  if (focused && singleLine_) scrolled_ = std::clamp(scrolled_, std::max(0.f, cursor.x - box.width + 2), cursor.x);
  if (!focused) scrolled_ = 0;
  Look inside = look;
  inside.place = look.place * Engine::Affine::move({-scrolled_, 0});
  canvas.setPlace(inside.place);
  if (focused && cursor_ != anchor_) {
    Vec2 a = paragraph().positionOf(std::min(cursor_, anchor_)), b = paragraph().positionOf(std::max(cursor_, anchor_));
    const float height = lineHeight();
    Color32 mark(88, 130, 180, 110);
    if (a.y == b.y) {
      canvas.fill({origin.x + a.x, origin.y + a.y, b.x - a.x, height}, mark);
    } else {
      // Over several lines: from the start to the right edge, then the full rows between, then
      // from the left edge to the end. For neighbouring lines the middle part has height 0.
      canvas.fill({origin.x + a.x, origin.y + a.y, box.width - a.x, height}, mark);
      canvas.fill({origin.x, origin.y + a.y + height, box.width, b.y - a.y - height}, mark);
      canvas.fill({origin.x, origin.y + b.y, b.x, height}, mark);
    }
  }
  if (text_.empty() && composed_.empty()) canvas.setAlpha(look.alpha * 0.55f);
  TextField::draw(canvas, inside);
  canvas.setAlpha(look.alpha);
  // Visible for the first 0.6 of each second.
  if (focused && std::fmod(Engine::Time::real(), 1.0) < 0.6)
    canvas.fill({origin.x + cursor.x, origin.y + cursor.y, 1.5f, lineHeight()}, inkFor(letters_, look));
  canvas.popClip();
}

}  // namespace Tolvaran::UI

#include "uikit/text_input.inc"
