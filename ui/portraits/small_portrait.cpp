/*
 * Puts a face into a list entry. The widget is built when the entry holds none yet; later calls
 * find it there and just give it another person.
 */
#include "ui/portraits/small_portrait.h"

#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/portraits/npc_rolepaint_mgr.h"

namespace Tolvaran {

void showSmallPortrait(UI::Component& entry, Npc* npc, const UI::Element& place) {
  constexpr float Edge = 1, Side = 220;
  auto portrait = as<NpcRolepaintUI>(entry.get_data2().toObject());
  if (!portrait) {
    // The widget keeps its own 220 units and is scaled to fit: a place 112 wide gives (112 - 2) /
    // 220 = 0.5.
    const float scale = (place.get_width() - 2 * Edge) / Side;
    auto widget = UI::InGame::UI_NpcRolepaint::CreateInstance();
    entry.addChildAt(widget, entry.getChildIndex(&place) + 1);
    widget->setSize(Side, Side);
    widget->setScale(scale, scale);
    widget->setPosition(place.get_x() + Edge, place.get_y() + Edge);
    widget->set_touchable(false);
    portrait = new NpcRolepaintUI(widget);
    entry.set_data2(Value(portrait));
  }
  portrait->SetNpc(npc);
}

}  // namespace Tolvaran
