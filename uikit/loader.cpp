/*
 * Shows an icon, a component of the toolkit or a picture from elsewhere, scaled to fit an
 * element's box. A new URL clears the old content before load() picks among the three; a subclass
 * fetches the last kind in loadExternal(). A picture given through set_texture() counts as
 * external, so clearContent() hands it back through freeExternal(). Once loading has failed,
 * draw() falls back to a lettered plate.
 */
#include "uikit/loader.h"

#include "core/log/log.h"
#include "engine/draw/pictures.h"
#include "uikit/component.h"
#include "uikit/look.h"
#include "uikit/package.h"
#include "uikit/showing.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

// The old content goes while url_ still holds the old URL, so an override of freeExternal() can
// read it.
void Loader::set_url(const Str& v) {
  byCode(Word::Icon);
  if (url_ == v) return;
  clearContent();
  url_ = v;
  load();
}

void Loader::load() {
  failed_ = false;
  if (url_.empty()) return;
  // Icons come first, so one wins over a component of the same URL. Without a slash in the URL it
  // takes the inherited ink in draw().
  if (auto icon = findIcon(url_)) {
    ownIcon_ = url_.sv().find('/') == std::string_view::npos;
    external_ = false;
    picture_ = make<Picture>(icon);
    return;
  }
  if (url_.sv().starts_with("ui://")) {
    try {
      // Laid out at once, because naturalSize() and draw() read its width and height.
      component_ = Package::create(url_, Package::Ready::LaidOut);
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", url_, e.what()); }
    if (component_) component_->onStage_ = false;
    if (!component_) loadFailed();
    contentChanged();
    return;
  }
  loadExternal();
}

void Loader::clearContent() {
  if (component_) component_->Dispose();
  component_ = nullptr;
  if (picture_ && external_) freeExternal(picture_);
  picture_ = nullptr;
  ownIcon_ = external_ = failed_ = false;
}

// url_ stays, so after a null here reload() can load from it again.
void Loader::set_texture(Picture* v) {
  if (picture_.get() == v) return;
  Str url = url_;
  clearContent();
  picture_ = v;
  external_ = v;
  contentChanged();
}

void Loader::loadFailed() { failed_ = true; }

void Loader::reload() {
  if (!picture_ && !component_) load();
}

void Loader::release() {
  if (!picture_ || !picture_->autoRelease) return;
  clearContent();
}

void Loader::set_color(const Color& v) {
  byCode(Word::Color);
  color_ = Color32(v);
}

void Loader::onDispose() { clearContent(); }

void Loader::stageChanged(bool onStage) {
  Element::stageChanged(onStage);
  if (component_ && component_->onStage_ != onStage) component_->stageChanged(onStage);
}

Vec2 Loader::naturalSize(float) {
  if (component_) return {component_->get_width(), component_->get_height()};
  float side = spec_ ? spec_->number(Word::Px, 40) : 40;
  return {side, side};
}

void Loader::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Color)) color_ = Palette::color(spec.text(Word::Color));
  Element::style(spec, words);
}

void Loader::draw(Engine::Canvas& canvas, const Look& look) {
  Rect box = inner();
  auto fitted = [&](Vec2 size) {
    // The smaller ratio wins and the rest is split evenly: 40 by 40 in a box of 100 by 50 gets
    // scale 1.25, so 50 wide with 25 free on either side.
    float scale = size.x > 0 && size.y > 0 ? std::min(box.width / size.x, box.height / size.y) : 1;
    return Rect{box.x + (box.width - size.x * scale) / 2, box.y + (box.height - size.y * scale) / 2, size.x * scale,
                size.y * scale};
  };
  if (component_) {
    if (OwnStep::rests(component_)) return;
    const Showing turn(Showing::Picture{component_});
    Rect r = fitted({component_->get_width(), component_->get_height()});
    float scale = component_->get_width() > 0 ? r.width / component_->get_width() : 1;
    component_->at_ = {r.x, r.y};
    component_->scale_ = {scale, scale};
    component_->paint(canvas, look);
  } else if (picture_ && picture_->sprite) {
    auto& sprite = *picture_->sprite;
    Rect r = fitted({sprite.rect().width, sprite.rect().height});
    Color32 plain = ownIcon_ ? look.inkOr({}) : Color32(picture_->stuffColor);
    // Dyed pictures return before the reveal is chosen, so fillAmount_ doesn't cut them.
    if (picture_->mask) {
      canvas.dyed(sprite, picture_->mask, color_.value_or(plain), r);
      if (auto above = picture_->above) canvas.dyed(*above->sprite, above->mask, Color32(above->stuffColor), r);
      return;
    }
    auto reveal = fillAmount_ < 1 ? Engine::Reveal::FromLeft : Engine::Reveal::All;
    canvas.picture(sprite, r, color_.value_or(plain), {}, reveal, fillAmount_);
  } else if (failed_ && parent_) {
    // A picture that does not exist: the first character of what it stands for, on a plate.
    auto title = parent_->get_text();
    if (!title.empty()) canvas.picture(*Engine::Pictures::plate(title), fitted({1, 1}));
  }
}

}  // namespace Tolvaran::UI

#include "uikit/loader.inc"
