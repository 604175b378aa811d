/*
 * Edits an existing comment: it is shown with a topic, an id, a user name and the old text.
 */
#pragma once
#include "ui/bindings/UI_CommentModify.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Writes one of the player's own comments anew.
class Wnd_CommentModify : public SingletonWindowEx<Wnd_CommentModify, UI::InGame::UI_CommentModify> {
  GAME_CLASS(Wnd_CommentModify)
 public:
  HIDDEN static void opensWith(const Str& topic, const Str& id, const Str& userName, const Str& text);
  bool get_PauseWhenUiOpen() const override { return true; }

  void OnInit() override;
  void OnShowUpdate(const Objects& objects) override;

 private:
  void typed();
  void send();

  // Both go back to the comment window together with the new text.
  Str topic_, id_;
};

}  // namespace Tolvaran
