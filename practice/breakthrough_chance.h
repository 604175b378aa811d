#pragma once

namespace Tolvaran {

// What the chance of a breakthrough is made of.
struct BreakthroughChance {
  float base, experience;                  // experience: of earlier attempts
  float luck, mind, effects;               // multiply these two
  float fengshui, light, weather, season;  // are added
  float ling, element;                     // so are those of the place; 0 without one
  float core, senses;                      // multiply all of it

  float sum() const {
    const float own = (base + experience) * luck * mind * effects;
    return (own + fengshui + light + weather + season + ling + element) * core * senses;
  }
  float whole() const { return std::clamp(sum(), 0.f, 1.f); }
};

}  // namespace Tolvaran
