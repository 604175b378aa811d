#pragma once
#include "view/things/thing_view.h"

namespace Tolvaran {

class ItemThing;

// An item that lies on the ground.
class ItemView : public ThingView<ThingPicture> {
  GAME_CLASS(ItemView)
 public:
  void Init(Thing* t) override;
  void SetPostion(Vec3 pos) override;
  void Render(float dt) override;
  void Leave() override;
  void SendViewMessage(const Str& name, const Value& value = {}) override;
  void SetIcon(const Str& path, float scale = 1) override { extras_.setIcon(path, IconSize * scale); }

  HIDDEN static Str pathOf(const ItemThing& item);
  HIDDEN static Ref<Engine::Sprite> spriteOf(const ItemThing& item);
  HIDDEN static Color colorOf(const ItemThing& item);
  void Jump(float h);
  void SetScale(float scale);

 private:
  static constexpr float IconSize = 0.55f;  // items lie cell by cell: a larger one would hide its neighbour

  Ref<MapSprite> halo_;
  int count_ = 0;
  Vec2 rest_{0, -0.25f};  // where it lies, from the middle of its cell
  bool jumping_ = false;
};

}  // namespace Tolvaran
