#pragma once
#include <regex>

#include "uikit/text_field.h"

namespace Tolvaran::UI {

// Typed text is always taken literally. Code that sets the text raises no change notice.
class TextInput : public TextField {
  GAME_CLASS(TextInput)
 public:
  void set_text(const Str& v) override;
  Str get_promptText() const { return prompt_; }
  void set_promptText(const Str& v);
  int get_maxLength() const { return maxLength_; }  // characters; 0: no limit
  void set_maxLength(int v) { maxLength_ = v; }
  Str get_restrict() const { return restrict_; }  // regular expression: only matching parts of inserted text are kept
  void set_restrict(const Str& v);
  bool get_multiLine() const { return !singleLine_; }
  void set_multiLine(bool v);
  bool get_password() const { return password_; }
  void set_password(bool v);
  bool get_editable() const { return editable_; }
  void set_editable(bool v) { editable_ = v; }

  bool SkipCustomValidInput = false;  // for codes and scripts, of which no word is forbidden

  bool get_focused() const;
  void requestFocus();
  void setSelection(int start, int length);  // characters; length -1: to the end
  HIDDEN void typeAnew();                    // what is typed next replaces the text
  void insert(std::string_view typed);       // as if the player typed it
  HIDDEN void focusChanged();
  HIDDEN void compose(std::string text);                // what an input method has not decided yet
  HIDDEN bool key(int keyCode, bool shift, bool ctrl);  // false when the key is none of its own

  Listeners& onFocusIn() { return on(EventType::FocusIn); }
  Listeners& onFocusOut() { return on(EventType::FocusOut); }
  Listeners& onSubmit() { return on(EventType::Submit); }

 protected:
  Vec2 naturalSize(float width) override;
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  void react(Event& event) override;
  bool takesPointer() const override { return true; }
  bool literal() const override { return true; }
  Str shownText() const override;

 private:
  void replaceSelection(std::string_view by);
  void selectWord();
  void moveTo(size_t byte, bool select);
  void showCursor();  // in the area that scrolls, if the text lies in one
  float lineHeight() const { return letters_.style.size * 1.2f; }
  size_t nextCharacter(size_t byte, int step) const;
  void goBack(bool again);  // to the former text, or again to what was undone
  void typed();             // the player changed the text

  Str prompt_, restrict_;
  std::optional<std::regex> pattern_;
  std::string composed_;
  int maxLength_ = 0;
  size_t cursor_ = 0, anchor_ = 0;  // bytes
  float scrolled_ = 0;
  bool editable_ = true, password_ = false;
  double doubleClickAt_ = -1;  // in real seconds

  struct State {
    Str text;
    size_t cursor;
  };
  std::vector<State> former_, undone_;  // for Control+Z and Control+Y
  std::optional<size_t> lettersUpTo_;   // single letters that follow each other are one change
};

}  // namespace Tolvaran::UI
