#pragma once
#include <map>

#include "engine/scene/component.h"

namespace Tolvaran {

// Makes up plausible scores for people in classes: every class comes near the common average.
class Cj : public Engine::Component {
  GAME_CLASS(Cj)
 public:
  struct s_score {
    int classid = 0;
    float score = 0;
  };

  Vec2 Range{70, 100};
  float Average = 85;
  Vec2 AverageOffset{0.1f, 0.3f};  // y: how far the classes lie apart
  int ClassIDRow = 1;              // the table's column, from 1

  HIDDEN std::vector<s_score> generate(const class KTabObject& table) const;

 protected:
  void onFirstFrame() override;

 private:
  using Class = std::vector<s_score*>;
  void spread(Class& people) const;
  float round(Class& people) const;               // what the rounding took from the sum
  float balance(Class& people, float sum) const;  // what can't be given back
};

}  // namespace Tolvaran
