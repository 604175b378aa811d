#pragma once
#include "core/object/str.h"
#include "engine/draw/canvas.h"

namespace Tolvaran::UI {

// The colours that layouts name.
class Palette {
 public:
  static void set(const std::string& name, const std::string& hex);
  static std::optional<Color32> color(std::string_view nameOrHex);
};

Engine::Sprite* findIcon(std::string_view name);  // as layouts name them; null when there is none

// A picture behind an element that stretches with it. "bar:hp" is the skin "bar" with its filling in the colour "hp".
class Skin {
 public:
  static const Skin* find(std::string_view name);  // kept for good; null for an empty name
  static void setInk(const std::string& name, Color32 color);

  const std::string& name() const { return name_; }
  const std::optional<Color32>& ink() const;  // of texts and icons on it
  // State: 0 at rest, 1 pressed or chosen, 2 pointer over, 4 not to be used. Amount: how much of a bar is filled.
  void draw(Engine::Canvas& canvas, Vec2 size, int state = 0, float amount = 1) const;

 private:
  struct Picture {
    Ref<Engine::Sprite> sprite;
    void draw(Engine::Canvas& canvas, Vec2 size, Color32 tint, float amount = 1) const;
  };
  void look() const;

  std::string name_, base_;
  std::optional<Color32> tint_;
  mutable bool looked_ = false;
  mutable std::optional<Color32> ink_;
  mutable Picture rest_, on_, off_, filling_;
};

}  // namespace Tolvaran::UI
