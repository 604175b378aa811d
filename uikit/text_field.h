/*
 * Declares the text element and its variant with links. Properties live in protected fields that
 * TextInput also reads and writes, while the cached layout is private and reached through
 * paragraph(). Subclasses change what is laid out by overriding shownText() and literal(), and
 * have to call changed() when the result of either may differ.
 */
#pragma once
#include "uikit/element.h"
#include "uikit/text/paragraph.h"

namespace Tolvaran::UI {

class Loader;

// Both lets the box follow the text, Height only its height. Shrink keeps the box and makes the
// letters smaller.
enum class AutoSize { None, Both, Height, Shrink };
enum class VerticalAlign { Top, Middle, Bottom };

// A text with markup, laid out anew when something about it has changed.
class TextField : public Element {
  GAME_CLASS(TextField)
 public:
  Str get_text() const override { return text_; }
  void set_text(const Str& v) override;
  Color get_color() const;
  void set_color(const Color& v);
  int get_fontSize() const { return int(letters_.style.size); }
  void set_fontSize(int v);
  Str get_font() const { return letters_.style.font; }  // families, separated by commas
  void set_font(const Str& v);
  bool get_bold() const { return letters_.style.bold; }
  void set_bold(bool v);
  Align get_align() const { return align_; }
  void set_align(Align v);
  VerticalAlign get_verticalAlign() const { return verticalAlign_; }
  void set_verticalAlign(VerticalAlign v);
  float get_lineSpacing() const { return lineSpacing_; }
  void set_lineSpacing(float v);
  void setOutline(float width, const Color& color);
  AutoSize get_autoSize() const { return autoSize_; }
  void set_autoSize(AutoSize v);
  bool get_singleLine() const { return singleLine_; }
  void set_singleLine(bool v);
  float get_maxWidth() const { return maxWidth_; }  // 0: none
  void set_maxWidth(float v);
  float get_textWidth() const;  // of the laid-out text, right after setting it
  float get_textHeight() const;

 protected:
  Vec2 naturalSize(float width) override;
  void resized() override;
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  void onDispose() override;
  virtual bool literal() const { return false; }  // brackets are no tags
  virtual Str shownText() const { return text_; }

  const Paragraph& paragraph() const;
  Vec2 textOrigin() const;
  void changed();
  Color32 inkFor(const LetterLook& letters, const Look& look) const;

  Str text_;
  LetterLook letters_;
  // Without a value, color_ falls back to the look's ink, and glow_ means no outline is drawn.
  std::optional<Color32> color_, glow_;
  Align align_ = Align::Left;
  VerticalAlign verticalAlign_ = VerticalAlign::Top;
  AutoSize autoSize_ = AutoSize::Both;
  float lineSpacing_ = 0, maxWidth_ = 0, rim_ = 1.3f;
  bool singleLine_ = false, wraps_ = false;

 private:
  const Paragraph& layOut(float width) const;
  Paragraph build(float width, float scale) const;

  // Null until needed, and again after each changed().
  mutable std::unique_ptr<Paragraph> laid_;
  // The limit laid_ was built with: 0 for none, -2 for a text fitted by Shrink, -1 when there is
  // no layout.
  mutable float laidWidth_ = -1;
  // One for each picture piece, in the order of the pieces.
  mutable std::vector<Ref<Loader>> pictures_;  // within the text
};

// The same, with links: the event's data is the link's value.
class RichTextField : public TextField {
  GAME_CLASS(RichTextField)
 public:
  Listeners& onClickLink() { return on(EventType::ClickLink); }
  Str linkAt(Vec2 pixels) const;  // null where there is none

 protected:
  void react(Event& event) override;
  // Asking for the links may lay out the text.
  bool takesPointer() const override { return wantsPointer() || !paragraph().links().empty(); }
};

}  // namespace Tolvaran::UI
