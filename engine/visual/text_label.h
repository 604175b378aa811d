#pragma once
#include "engine/draw/canvas.h"
#include "engine/scene/component.h"
#include "engine/text/text_run.h"

namespace Tolvaran::Engine {

class Camera;

// A line of text over a thing on the map. It keeps its size however near the camera is.
class TextLabel : public Component {
  GAME_CLASS(TextLabel)
 public:
  Str text;
  float size = 16;  // pixels
  bool bold = false;
  Color color{1, 1, 1, 1};
  Color rim{0, 0, 0, 0.7f};  // around the letters

  static void drawAll(Canvas& canvas, const Camera& camera);

 protected:
  void onEnable() override { all_.push_back(this); }
  void onDisable() override { std::erase(all_, this); }

 private:
  void draw(Canvas& canvas, const Camera& camera);
  TextRun run_;  // shaped once for each text
  Str shaped_;
  static inline std::vector<TextLabel*> all_;
};

}  // namespace Tolvaran::Engine
