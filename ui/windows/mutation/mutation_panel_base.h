#pragma once
#include "core/tasks/task.h"
#include "ui/framework/panel_base.h"
#include "uikit/component.h"
#include "uikit/controller.h"
#include "uikit/transition.h"

namespace Tolvaran {

class MutationData;
enum class g_emMutationPanel;

// Extents, types and triggers begin at 1, their pages at 0.
template <class E>
void showPageOf(UI::Controller* controller, E value) {
  controller->set_selectedIndex(std::max(int(value) - 1, 0));
}

// A page of the mutation window. While it waits, a mask over it takes the click of a player who would rather not.
class MutationPanelBase : public Panel_Base {
  GAME_CLASS(MutationPanelBase)
 public:
  virtual g_emMutationPanel get_Type() const = 0;
  // Plays the page to its end. `data` is null when the matter is no offer but a card that has changed.
  HIDDEN virtual Task<> Run(Ref<MutationData> data, Ref<Object> argument) = 0;
  void OnHide() override;

 protected:
  explicit MutationPanelBase(UI::Component* page);

  Task<> WaitAnim(Ref<UI::Transition> anim);
  Task<> WaitForSecends(float seconds);
  virtual void OnClickAnimMask();

 private:
  void OnAnimComplete();

  Ref<UI::Element> mask_;
  Ref<UI::Transition> CurAnim;
  bool AnimComplete = false, SkipWait = false;
};

}  // namespace Tolvaran
