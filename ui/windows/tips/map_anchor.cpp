#include "ui/windows/tips/map_anchor.h"

#include "npc/npc.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

// Figures glide between the steps of the game.
Vec3 topOf(Thing* thing) {
  constexpr float Head = 0.9f;
  auto npc = as<Npc>(thing);
  if (!npc) return thing->get_ViewPos();
  auto view = as<NpcView>(npc->view.get());
  return view ? view->get_Pos() + Vec3(0, view->get_Height() + Head) : npc->get_ViewPos() + Vec3(0, Head);
}

}  // namespace Tolvaran
