#pragma once
#include "engine/draw/canvas.h"
#include "engine/scene/component.h"
#include "engine/text/text_run.h"

namespace Tolvaran::Engine {

class Camera;

// Writing on a thing of the map, near and far like the thing itself.
class TextLabel : public Component {
  GAME_CLASS(TextLabel)
 public:
  Str text;
  float size = 0.5f;  // height of a row on the map
  bool bold = false;
  bool vertical = false;  // one character below the other, as on gates and tombs
  Color color{1, 1, 1, 1};
  Color rim{0, 0, 0, 0.7f};  // around the letters

  HIDDEN static void drawAll(Canvas& canvas, const Camera& camera);

 protected:
  void onEnable() override { all_.push_back(this); }
  void onDisable() override { std::erase(all_, this); }

 private:
  void draw(Canvas& canvas, const Camera& camera);
  void shape(const TextStyle& style);

  std::vector<TextRun> rows_;  // shaped once for each text
  Str shaped_;
  bool shapedVertical_ = false;
  static inline std::vector<TextLabel*> all_;
};

}  // namespace Tolvaran::Engine
