#pragma once
// The whole map drawn small, with its fog, a dot for everybody in sight, and a frame around what the camera sees.
#include "engine/draw/texture.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class Panel_MiniMap : public Panel_Base {
  GAME_CLASS(Panel_MiniMap)
 public:
  Panel_MiniMap() = default;
  HIDDEN explicit Panel_MiniMap(UI::InGame::UI_MiniMap* panel);

  Ref<UI::InGame::UI_MiniMap> Panel;

  void OnUpdate(float dt) override;
  void UpdateUpTexture();  // the fog
  int get_DotCount() const { return int(dots_.size()); }

 private:
  struct Dot {
    int id;   // whose it is
    Vec2 at;  // on the map, where he was last seen
    Color32 color;
  };
  void updateGround();
  void updateDots();
  void paint(Engine::Canvas& canvas, Vec2 size) const;
  void ClickMap(UI::Event* event);

  std::vector<Dot> dots_;
  Ref<Engine::Texture> fog_;
  uint32_t fogShown_ = 0;
  float udpatedt = 0, fogIn_ = 0;  // seconds until the dots, and the fog, are looked at again
};

}  // namespace Tolvaran
