/*
 * Holds the icons on cells in two maps, one for orders and one for dragging, and makes each icon
 * when it is first asked for. Erasing an entry lets go of its icon, and clear empties both maps.
 */
#include "view/map/render_pool.h"

#include <map>

#include "map/grid_mgr.h"
#include "view/map/places.h"

namespace Tolvaran {
namespace {

constexpr float OverThings = 0.3f;
// Remembered so that an order icon added while outlines are on gets one too.
bool ordersOutlined = false;

// The name is part of the key, so a cell can show several orders at once.
auto& orderIcons = *new std::map<std::pair<int, std::string>, Ref<MapIcon>>;
auto& dragIcons = *new std::map<int, Ref<MapIcon>>;

Ref<MapIcon> iconAt(int key, const Str& name, float scale, bool pops) {
  auto icon = make<MapIcon>(name, scale, OverThings, pops);
  icon->moveTo(toPicture(GridMgr::Inst->Grid2Pos(key)));
  return icon;
}

}  // namespace

void RenderPool::AddCMDIcon(int key, const Str& name, float scale) {
  auto& icon = orderIcons[{key, name.str()}];
  // An icon that is there keeps its scale.
  if (icon) return;
  icon = iconAt(key, name, scale, true);
  icon->setOutlined(ordersOutlined);
}

void RenderPool::RemoveCMDIcon(int key, const Str& name) { orderIcons.erase({key, name.str()}); }

MapIcon* RenderPool::GetCMDIcon(int key, const Str& name) {
  // Searches without [], which would leave an empty entry for outlineOrders and SetIconShow to
  // trip over.
  auto found = orderIcons.find({key, name.str()});
  return found == orderIcons.end() ? nullptr : found->second.get();
}

void RenderPool::outlineOrders(bool on) {
  ordersOutlined = on;
  for (auto& [place, icon] : orderIcons) icon->setOutlined(on);
}

void RenderPool::AddUIIcon(int key, const Str& name) {
  if (auto& icon = dragIcons[key]; !icon) icon = iconAt(key, name, 1, false);
}

void RenderPool::RemoveUIIcon(int key) { dragIcons.erase(key); }
void RenderPool::RemoveALLUIIcon() { dragIcons.clear(); }

void RenderPool::SetIconShow(bool b) {
  for (auto& [place, icon] : orderIcons) icon->setVisible(b);
  for (auto& [key, icon] : dragIcons) icon->setVisible(b);
}

void RenderPool::clear() {
  ordersOutlined = false;  // the game may end while the player gives one
  orderIcons.clear();
  dragIcons.clear();
}

}  // namespace Tolvaran
