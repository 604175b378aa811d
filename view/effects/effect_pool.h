#pragma once
// Pictures of what happens: hits, glows, rings, bursts. They are known by a number of the effect table, or by a path.
#include "engine/scene/scene_object.h"
#include "game/stage/effect_picture.h"
#include "view/effects/effect_player.h"

namespace Tolvaran {

class EffectHelper : public EffectPicture {
  GAME_CLASS(EffectHelper)
 public:
  HIDDEN Engine::Handle<EffectPlayer> player;

  void SendEffectMessage(const Str& name, const Value& value = {}) override;
  void Move2Pos(Vec3 pos) override;  // within a step of the game
  void Face(Vec3 pos) override;
  void SetScale(float scale) override;
  void SetColor(Color color) override;
  void Kill() override;
  void Rev() override { Kill(); }
};

// An effect that ends when nobody holds it any more.
class HeldEffect {
 public:
  HeldEffect(Ref<EffectHelper> effect = {}) : effect_(std::move(effect)) {}
  HeldEffect(HeldEffect&& other) noexcept : effect_(std::exchange(other.effect_, nullptr)) {}
  HeldEffect& operator=(HeldEffect other) noexcept {
    std::swap(effect_, other.effect_);
    return *this;
  }
  ~HeldEffect() {
    if (effect_) effect_->Kill();
  }
  explicit operator bool() const { return effect_; }
  EffectHelper* operator->() const { return effect_; }

 private:
  Ref<EffectHelper> effect_;
};

class EffectPool : public Object {
  GAME_CLASS(EffectPool)
 public:
  // Seconds of 0 or less: until it is over, or ended.
  static Ref<EffectHelper> GetEffect(int id, Vec3 pos, float autodestory = 0);
  static Ref<EffectHelper> GetEffect(const Str& path, Vec3 pos, float autodestory = 0);
  HIDDEN static Ref<EffectHelper> BindEffect(int id, Engine::SceneObject* bone, float autodestory = 0);
  HIDDEN static Ref<EffectHelper> BindEffect(const Str& path, Engine::SceneObject* bone, float autodestory = 0);
};

}  // namespace Tolvaran
