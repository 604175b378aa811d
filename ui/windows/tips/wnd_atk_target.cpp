#include "ui/windows/tips/wnd_atk_target.h"

#include "game/game_ult.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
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

static Npc* aimedAt() {
  int key = UI_WorldLayer::Instance ? UI_WorldLayer::Instance->MouseGridKey : 0;
  return key > 0 ? GameUlt::GetAttackTargetByPos2(GridMgr::Inst->Grid2Pos(key), nullptr) : nullptr;
}

void Wnd_AtkTarget::markParts(bool aiming) {
  static auto& marks = *new std::vector<Ref<Wnd_AtkTarget>>;
  size_t shown = 0;
  for (auto& npc : aiming ? ThingMgr::Instance->NpcList : nullptr) {
    if (!npc->get_IsPart() || !npc->IsValid || !npc->get_IsSelectAble()) continue;
    if (shown == marks.size()) marks.emplace_back(Show(npc->get_ViewPos(), npc->GetName()));
    auto& mark = *marks[shown++];
    mark.UIInfo->set_title(npc->GetName());
    mark.UpdatePos(npc->get_ViewPos());
    mark.SetState(npc == aimedAt());
    mark.SetLing(npc->get_LingV() / std::max(npc->get_MaxLing(), 1.f));
  }
  for (; marks.size() > shown; marks.pop_back()) marks.back()->Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/tips/wnd_atk_target.inc"
