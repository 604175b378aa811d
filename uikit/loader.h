#pragma once
#include "uikit/element.h"
#include "uikit/picture.h"

namespace Tolvaran::UI {

// Shows the picture or the component of a URL, fitted into its box.
class Loader : public Element {
  GAME_CLASS(Loader)
 public:
  Str get_url() const { return url_; }
  void set_url(const Str& v);  // the same URL again does nothing; null or empty clears
  Str get_icon() const override { return url_; }
  void set_icon(const Str& v) override { set_url(v); }
  Color get_color() const { return color_.value_or(Color32(255, 255, 255)); }
  void set_color(const Color& v);
  HIDDEN void useOwnColor() { color_.reset(); }  // that of what the picture shows, such as a material's
  float get_fillAmount() const { return fillAmount_; }
  void set_fillAmount(float v) { fillAmount_ = std::clamp(v, 0.f, 1.f); }
  Component* get_component() const { return component_; }  // of a URL that names one

  HIDDEN Picture* get_texture() const { return picture_; }
  HIDDEN virtual void set_texture(Picture* v);
  void reload();   // once more from its URL, when it shows nothing
  void release();  // gives a picture back that is marked for it; the URL stays

  // The game registers its own class before the first component is made.
  static void setFactory(Loader* (*make)()) { make_ = make; }
  static Loader* create() { return make_(); }

 protected:
  virtual void loadExternal() { loadFailed(); }  // for every URL that is not the toolkit's
  virtual void freeExternal(Picture*) {}
  void loadFailed();

  float filled() const override { return fillAmount_; }
  Vec2 naturalSize(float width) override;
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  void onDispose() override;
  void stageChanged(bool onStage) override;

 private:
  void load();
  void clearContent();

  static Loader* makePlain() { return new Loader; }
  static inline Loader* (*make_)() = makePlain;

  Str url_;
  Ref<Picture> picture_;
  Ref<Component> component_;
  std::optional<Color32> color_;
  float fillAmount_ = 1;
  bool external_ = false, failed_ = false;
  bool ownIcon_ = false;  // white, to be coloured
};

}  // namespace Tolvaran::UI
