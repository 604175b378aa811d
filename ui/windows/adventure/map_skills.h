#pragma once
// What a map's script puts on the screen: buttons of its own, and a countdown.
#include "ui/bindings/UI_RpgTimer.h"
#include "ui/bindings/UI_ThingMagicButton.h"

namespace Tolvaran {

class MapSkills {
 public:
  void bind(UI::ListView* list) { list_ = list; }
  void add(const Str& uid);
  void remove(const Str& uid);
  UI::InGame::UI_ThingMagicButton* button(const Str& uid) const { return buttons_.get(uid); }
  void cool(const Str& uid, float seconds);
  void update(float dt);

 private:
  struct Cooling {
    Str uid;
    float seconds, passed;
  };

  UI::ListView* list_ = nullptr;
  Dict<Str, Ref<UI::InGame::UI_ThingMagicButton>> buttons_;
  std::vector<Cooling> cooling_;
};

// Runs in real time, also while the game is paused.
class CountDown {
 public:
  void bind(UI::InGame::UI_RpgTimer* box);
  void start(double seconds, const Str& title, const Str& tips, const Str& endTips);
  void hide() { box_->set_visible(false); }
  void update();

 private:
  UI::InGame::UI_RpgTimer* box_ = nullptr;
  double end_ = 0;
  Str endTips_;
};

}  // namespace Tolvaran
