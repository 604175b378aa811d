#pragma once
// What the pictures of all things have in common: a light, an icon and a bubble over them, a mark when selected.
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/stage/thing_picture.h"
#include "things/thing.h"
#include "view/map/map_icon.h"
#include "view/map/map_sprites.h"
#include "view/map/places.h"
#include "view/overlay.h"
#include "view/things/element_area_show.h"

namespace Tolvaran {

// One of the pictures between ";", always the same for the same number.
Str variantOf(const Str& paths, int number);
float lightScale(const Thing& thing);

// Everything that hangs on a thing, and follows it.
class ThingExtras {
 public:
  explicit ThingExtras(float headHeight) : headHeight_(headHeight) {}
  ~ThingExtras() { clear(); }

  void moveTo(Vec2 place);
  void setHeadHeight(float height) { headHeight_ = height; }
  void clear();

  void setIcon(const Str& path, float scale);
  void removeIcon() { icon_ = nullptr; }
  void select(Thing* selected, float width);  // null: no longer
  void showMark(bool shown);                  // of what is selected
  void showRay(Color color);
  void hideRay();
  void lightOn(const Thing& thing);
  void lightOff();
  void shelter(const Thing& thing);  // by day a light is seen better in a room
  void name(Thing* thing);           // in a label on the screen; null: no longer
  Object* label() const { return hud_; }

 private:
  Vec2 place_;
  float headHeight_;
  Ref<MapIcon> icon_;
  Ref<MapSprite> mark_;
  Ref<ElementAreaShow> area_;
  Ref<Object> hud_;
  Engine::Handle<Engine::SceneObject> light_, ray_;
};

// Makes a picture of the stage's one that has them.
template <class Picture>
class ThingView : public Picture {
 public:
  Thing* get_thing() const override { return thing_; }
  Object* get_hud() const override { return extras_.label(); }
  void Init(Thing* t) override { thing_ = t; }
  void SetPostion(Vec3 pos) override { extras_.moveTo(toPicture(pos)); }
  void Render(float) override {
    if (thing_) extras_.shelter(*thing_);
  }
  void Leave() override {
    extras_.clear();
    thing_ = nullptr;
  }
  void PickUp() override { extras_.clear(); }
  void OnSelected(bool selected) override {
    extras_.select(selected ? thing_ : nullptr, markWidth());
    if (sprite_) sprite_->selected = selected;
  }

  void SetIcon(const Str& path, float scale = 1) override { extras_.setIcon(path, scale); }
  void RemoveIcon() override { extras_.removeIcon(); }
  void ShowItemRay(Color color = {1, 1, 1, 1}) override { extras_.showRay(color); }
  void HideItemRay() override { extras_.hideRay(); }
  void TrunOnLight() override {
    if (thing_) extras_.lightOn(*thing_);
  }
  void TrunOffLight() override { extras_.lightOff(); }
  float get_LightScale() const override { return thing_ ? lightScale(*thing_) : 1; }
  void Say(const Str& text, float seconds) override { Overlay::get().showSpeech(thing_, text, seconds); }
  void FlyFrom(Vec3 from, float seconds) override {
    if (!sprite_) return;
    Engine::Tween::value<Vec2>(toPicture(from) - sprite_->place(), {}, seconds,
                               [keep = Ref<ThingView>(this)](Vec2 away) {
                                 if (keep->sprite_) keep->sprite_->away = away;
                               });
  }
  void ShowChange(float size) override {
    constexpr float Smallest = 0.1f;
    if (sprite_) sprite_->size = std::max(size, Smallest);
  }

  // Members of templates are not described.
  void visitReferences(ReferenceVisitor& visitor) const override {
    Picture::visitReferences(visitor);
    if (thing_) visitor.visit(thing_);
    if (Object* label = extras_.label()) visitor.visit(label);  // it holds the thing, too
  }
  void dropReferences() override {
    Picture::dropReferences();
    thing_ = nullptr;
  }

 protected:
  virtual float markWidth() const { return 1; }

  Ref<Thing> thing_;  // until it leaves the map
  ThingExtras extras_{1};
  Ref<MapSprite> sprite_;  // people are drawn otherwise and have none
};

}  // namespace Tolvaran
