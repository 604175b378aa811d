/*
 * Finds the sprite when the icon is set, not when it is drawn, and paints it tinted, flipped and
 * partly revealed.
 */
#include "uikit/image.h"

#include "engine/draw/pictures.h"
#include "uikit/look.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

void Image::set_color(const Color& v) {
  byCode(Word::Color);
  color_ = Color32(v);
}

void Image::setFlip(bool x, bool y) {
  flipX_ = x;
  flipY_ = y;
}

void Image::set_icon(const Str& name) {
  byCode(Word::Icon);
  icon_ = name;
  sprite_ = findIcon(name);
  if (!sprite_ && !name.empty()) sprite_ = Engine::Pictures::find(name);  // of a thing, or a mod's own
}

void Image::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Color)) color_ = Palette::color(spec.text(Word::Color));
  // Layout words decide only the horizontal flip and replace what setFlip() chose for it.
  if (words & bit(Word::Flip)) flipX_ = spec.has(Word::Flip);
  Element::style(spec, words);
}

void Image::draw(Engine::Canvas& canvas, const Look& look) {
  // An empty or unknown icon name leaves no sprite, so nothing is painted.
  if (!sprite_) return;
  using Engine::Reveal;
  Reveal reveal = fillAmount_ >= 1                      ? Reveal::All
                  : fillMethod_ == FillMethod::Radial   ? Reveal::Clockwise
                  : fillMethod_ == FillMethod::Vertical ? Reveal::FromBottom
                                                        : Reveal::FromLeft;
  // A name with a slash keeps the picture's own colours under a white tint; others take the ink of
  // the look.
  bool painted = icon_.sv().find('/') != std::string_view::npos;
  Color32 tint = painted ? color_.value_or(Color32(255, 255, 255)) : look.inkOr(color_);
  canvas.picture(*sprite_, inner(), tint, {flipX_, flipY_}, reveal, fillAmount_);
}

}  // namespace Tolvaran::UI

#include "uikit/image.inc"
