/*
 * A picture element whose colour, flips and visible portion are kept here and used when it is
 * drawn, and a variant of it with a playing flag.
 */
#pragma once
#include "uikit/element.h"

namespace Tolvaran::Engine {
class Sprite;
}

namespace Tolvaran::UI {

enum class FillMethod { None, Horizontal, Vertical, Radial };

// A picture of the package.
class Image : public Element {
  GAME_CLASS(Image)
 public:
  // Answers white when no colour is set, even if draw() then tints with the look's ink.
  Color get_color() const { return color_.value_or(Color32(255, 255, 255)); }
  void set_color(const Color& v);
  float get_fillAmount() const { return fillAmount_; }  // 0 to 1
  // Clamped, so draw() can take 1 as the whole picture.
  void set_fillAmount(float v) { fillAmount_ = std::clamp(v, 0.f, 1.f); }
  FillMethod get_fillMethod() const { return fillMethod_; }
  void set_fillMethod(FillMethod v) { fillMethod_ = v; }
  void setFlip(bool x, bool y);
  Str get_icon() const override { return icon_; }
  void set_icon(const Str& name) override;

 protected:
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  float filled() const override { return fillAmount_; }

 private:
  Str icon_;
  Ref<Engine::Sprite> sprite_;
  std::optional<Color32> color_;
  float fillAmount_ = 1;
  // Matters only while fillAmount_ is below 1; None and Horizontal both reveal from the left.
  FillMethod fillMethod_ = FillMethod::None;
  bool flipX_ = false, flipY_ = false;
};

// An endlessly playing picture.
class MovieClip : public Image {
  GAME_CLASS(MovieClip)
 public:
  bool get_playing() const { return playing_; }
  void set_playing(bool v) { playing_ = v; }

 private:
  bool playing_ = true;
};

}  // namespace Tolvaran::UI
