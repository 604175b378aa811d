#pragma once
// The map as a small picture, a pixel for each cell.
#include "engine/draw/texture.h"

namespace Tolvaran {

enum class MiniMapType;

class MiniMapRender : public Object {
  GAME_CLASS(MiniMapRender)
 public:
  HIDDEN Ref<Engine::Texture> Undertex;

  void Init(int size);
  void DrawTerrain();
  void UpdateTerrain(int key);
  void SetPoint(int key, MiniMapType t);
  void NeedUpdate() { needupdate = true; }
  void Update(float dt);
  void Destroy() { Undertex = nullptr; }

 private:
  bool paintGround(int key);

  int size = 0;
  float upadtedt = 0.1f;
  bool needupdate = true;
  bool terrain = false;
  Set<int> Seted;  // marked before there was a ground to draw
};

}  // namespace Tolvaran
