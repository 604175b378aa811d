#pragma once
#include "uikit/loader.h"

namespace Tolvaran {

// A silent film on a loader. Its frames stand in a picture, NAME.film.png: from the top left, in rows of five.
// Where there is none, the still picture NAME.png stands for it.
class Film {
 public:
  static constexpr int Columns = 5, Width = 400, Height = 225;

  void show(UI::Loader* screen, const std::string& name);
  void stop();
  void step(float seconds);  // it begins anew after its last frame

 private:
  Ref<UI::Loader> screen_;
  std::vector<Ref<UI::Picture>> frames_;
  float time_ = 0;
};

}  // namespace Tolvaran
