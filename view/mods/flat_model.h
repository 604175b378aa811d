#pragma once
#include <map>

#include "engine/figures/figure.h"

namespace Tolvaran {

// A figure that a mod brings: the picture "Resources/PATH", which faces right, and its clips in the folder of the same
// name. Their frames are called "walk_loop_1.png", "attack_once_1.png" or "idle.png".
class FlatModel {
 public:
  static std::shared_ptr<const FlatModel> find(const Str& path);  // null if no mod has it
  static void forgetAll();

  Engine::Figure figure() const;
  void animate(Engine::Figure& figure) const;  // shows the frame that belongs to the figure's motion

 private:
  struct Clip {
    std::vector<std::string> frames;
    bool loops = false;
  };

  explicit FlatModel(const std::string& path);
  const std::string& frame(std::string motion, float time) const;

  std::string still_;
  std::map<std::string, Clip> clips_;
};

}  // namespace Tolvaran
