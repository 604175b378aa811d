#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

enum class ButtonMode { Common, Check, Radio };

// Its controller "button" shows: 0 at rest, 1 pressed or selected, 2 pointer over, 3 selected and over, 4 disabled,
// 5 selected and disabled.
class Button : public Component {
  GAME_CLASS(Button)
 public:
  Str get_title() const { return get_text(); }
  void set_title(const Str& v) { set_text(v); }
  ButtonMode get_mode() const { return mode_; }
  void set_mode(ButtonMode v) { mode_ = v; }
  bool get_selected() const { return selected_; }
  // While a tutorial locks all buttons, only those with a permit can be pressed.
  static inline bool lockAll = false;
  bool permitted = false;
  void set_selected(bool v);  // raises no change notice
  void set_greyed(bool v) override;
  void click(bool pressedLook = true, bool callHandlers = true);  // as if the player clicked
  HIDDEN void press(bool down) { down_ = down, showState(); }     // only looks so

 protected:
  friend class Component;
  void assemble() override;
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  void react(Event& event) override;
  int skinState(int) const override { return look_ ? look_->get_selectedIndex() : state(); }
  void holderTurned(int controller, int page) override;

 private:
  int state() const;
  void showState();
  void toggle();

  Ref<Controller> look_;
  ButtonMode mode_ = ButtonMode::Common;
  int setsController_ = -1, setsPage_ = 0;
  bool selected_ = false, over_ = false, down_ = false;
};

}  // namespace Tolvaran::UI
