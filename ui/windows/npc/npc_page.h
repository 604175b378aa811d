#pragma once
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/panel_base.h"
#include "ui/windows/panels/texts.h"
#include "uikit/list_view.h"

namespace Tolvaran {

enum class g_emGameMode;

// A page of the window about one person.
class NpcPage : public Panel_Base {
  GAME_CLASS(NpcPage)
 public:
  Ref<Npc> npc;

  void OnShow(const List<Value>& objs) override {
    Panel_Base::OnShow(objs);
    events_.start();
  }
  void OnHide() override {
    Panel_Base::OnHide();
    events_.stop();
  }

 protected:
  // While the window is open, this event of the person shown is answered.
  void follow(g_emEvent event, const Action<>& answer) {
    events_.add(event, [this, answer](Thing* who, const List<Value>&) {
      if (npc && who == npc.get()) answer();
    });
  }

 private:
  EventWatch events_;
};

template <class T>
T* addRow(UI::ListView* list) {
  return as<T>(list->addItemFromPool());
}

inline bool isOfFleshAndMind(Npc& npc) { return npc.get_IsSmartRace() && !npc.get_IsPuppet() && !npc.get_IsZombie(); }
bool gameModeIs(g_emGameMode mode);
Str timeLeft(float days, float secondsGone);

}  // namespace Tolvaran
