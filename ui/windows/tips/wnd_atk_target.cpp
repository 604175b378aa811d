/*
 * Lays marks over the parts that can be targeted and finds the one under the pointer. markParts
 * fits the shared list to the present parts: it reuses marks by their order, adds missing ones and
 * disposes of the rest. partAt searches the same list, so it knows just the parts of the last
 * markParts.
 */
#include "ui/windows/tips/wnd_atk_target.h"

#include "game/game_ult.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/windows/tips/map_anchor.h"

namespace Tolvaran {

Wnd_AtkTarget* Wnd_AtkTarget::Show(Vec3 position, const Str& name) {
  auto mark = make<Wnd_AtkTarget>();
  mark->ShowOn(Root::instance());
  mark->BringToBack();
  mark->set_touchable(false);
  mark->UIInfo->set_title(name);
  mark->UpdatePos(position);
  return mark;
}

void Wnd_AtkTarget::UpdatePos(Vec3 position) {
  if (auto at = onScreen(position)) setPosition(at->x - get_width() / 2, at->y - get_height() / 2);
}

static std::vector<Ref<Wnd_AtkTarget>>& partMarks() {
  // Left on the heap for good, so no Ref is released while the program shuts down.
  static auto& all = *new std::vector<Ref<Wnd_AtkTarget>>;
  return all;
}

// The map hears of the click, as the marks take none. They are larger than the parts, and lie partly beside them.
Npc* Wnd_AtkTarget::partAt(Vec3 picture) {
  const auto at = onScreen(toWorld(picture.xy()));
  for (auto& mark : partMarks())
    if (at && boxOf(*mark).contains(*at)) return mark->part_;
  return nullptr;
}

static Npc* aimedAt() {
  auto layer = UI_WorldLayer::Instance;
  if (!layer || layer->MouseGridKey <= 0) return nullptr;
  Npc* named = Wnd_AtkTarget::partAt(layer->MousePostion);
  // A mark under the pointer goes before whatever stands on the cell.
  return named ? named : GameUlt::GetAttackTargetByPos2(GridMgr::Inst->Grid2Pos(layer->MouseGridKey), nullptr);
}

void Wnd_AtkTarget::markParts(bool aiming) {
  auto& marks = partMarks();
  // Found before the marks move, so it goes by their places from the last call.
  const Npc* aimed = aiming ? aimedAt() : nullptr;
  size_t shown = 0;
  for (auto& npc : aiming ? ThingMgr::Instance->NpcList : nullptr) {
    if (!npc->get_IsPart() || !npc->IsValid || !npc->get_IsSelectAble()) continue;
    if (shown == marks.size()) marks.emplace_back(Show(npc->get_ViewPos(), npc->GetName()));
    auto& mark = *marks[shown++];
    // If the first of three parts falls away, the second takes over its mark. Name, place and
    // state are therefore written anew each time.
    mark.part_ = npc;
    mark.UIInfo->set_title(npc->GetName());
    mark.UpdatePos(npc->get_ViewPos());
    mark.SetState(npc == aimed);
    // 30 of 120 fills a quarter; the 1 keeps a part without energy from dividing by zero.
    mark.SetLing(npc->get_LingV() / std::max(npc->get_MaxLing(), 1.f));
  }
  for (; marks.size() > shown; marks.pop_back()) marks.back()->Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/tips/wnd_atk_target.inc"
