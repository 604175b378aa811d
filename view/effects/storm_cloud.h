#pragma once
#include "engine/visual/drawable.h"
#include "game/stage/fabao_picture.h"

namespace Tolvaran {

// A whirl of thunderclouds in the colour of its element, with lightning within. It fades and ends by itself.
class StormCloud : public Engine::Drawable {
  GAME_CLASS(StormCloud)
 public:
  HIDDEN Vec2 under;  // whom it threatens
  Color tint{1, 1, 1, 1};
  float gathered = 0;  // 0 to 1
  bool ofFaith = false, thunders = false, ends = false;

  static inline float gloom = 0;  // over the whole map in this frame, 0 to 1

  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  void drawWhirl(Engine::DrawQueue& queue, Vec2 eye) const;
  void drawSheetLightning(Engine::DrawQueue& queue, Vec2 eye) const;

  float shown_ = 0, age_ = 0;
};

// The cloud over somebody whom heaven tries.
class JieCloudView : public CloudPicture {
  GAME_CLASS(JieCloudView)
 public:
  HIDDEN explicit JieCloudView(Color element) : color(element) {}
  JieCloudView() = default;
  ~JieCloudView() override { JieCloudView::Kill(); }

  void SetPos(Vec3 pos) override;
  void SetMode(bool ofFaith) override;
  void SetP(float p) override;
  void Begin(bool openbolt) override;
  void Kill() override;

 private:
  Engine::Handle<StormCloud> cloud;
  Color color{1, 1, 1, 1};
};

}  // namespace Tolvaran
