// The formation that somebody stands in, or could call together.
#include "practice/formations/zhen.h"
#include "practice/formations/zhen_defs.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_JieZhenBnt.h"
#include "ui/bindings/UI_NormalSelectItemBnt.h"
#include "ui/bindings/UI_ZhenMini.h"
#include "ui/bindings/UI_zhenminbtn.h"
#include "ui/bindings/UI_zhenstability.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/formations/wnd_zhen_fouse_window.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/pickers/wnd_select_common.h"

namespace Tolvaran::ThingPanel {

// Shows one member. A broken node comes before everything else; otherwise the state is 1 for a
// member that is revealed and 0 for one that is not, or that cannot be found.
static void showNode(UI_zhenminbtn& node, Zhen* zhen, int id) {
  constexpr int Broken = 2;
  auto member = Npc::byId(id);
  bool broken = zhen->IsNodeNpcBroken(id), core = member && member == zhen->coreNpc;
  node.set_greyed(!member);
  node.m_Type->set_selectedIndex(core);
  node.m_State->set_selectedIndex(broken ? Broken : member && ZhenMgr::Instance->IsZhenNodeReveal(zhen, member));
  // With no ling to tell, the ring is full and the tooltip empty, which also wipes what an earlier
  // member left on this node.
  if (broken || !member) {
    node.m_ling->set_fillAmount(1);
    return node.set_tooltip({});
  }
  node.m_ling->set_fillAmount(share(member->get_LingV(), member->get_MaxLing()));
  node.set_tooltip(tr(core ? "阵枢:{0}\n\n" : "阵眼:{0}\n\n", member->GetName()) +
                   tr("灵气:{0:N0}/{1:N0}", member->get_LingV(), member->get_MaxLing()));
}

// Each member on its node, all fitted into the picture.
void SetZhenShape(Zhen* zhen, UI_ZhenMini* picture) {
  // NodeSize is measured in the units of the layout, before scaling, so at the largest scale a
  // node is 26 wide.
  constexpr float Radius = 6, NodeSize = 10, Largest = 2.6f;
  // Without a shape the picture stays as it was.
  if (!zhen || !zhen->shape || zhen->shape->nodes.empty()) return;
  auto& shape = *zhen->shape;
  auto& holder = *picture->holder();
  int nodes = shape.nodes.Count(), members = zhen->aryZhenNpcId.Count();
  std::vector<Vec2> places(members);
  Vec2 low{1e6f, 1e6f}, high{-1e6f, -1e6f};
  for (int i = 0; i < members; ++i) {
    // Turns the order so that the core member lands on node 0. With five nodes and the core at
    // index 2, member 2 gets (5+2-2)%5 = 0 and member 0 gets node 3. Adding the count first keeps
    // the remainder from being negative.
    auto& node = *shape.nodes[(nodes + i - zhen->nCoreNpcIdx) % nodes];
    Vec2& at = places[i];
    ZhenMgr::Instance->GetDiffXyFrom00(node.y + shape.centery, node.x + shape.centerx, Radius, at.x, at.y);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // The node size is added because places mark corners, and the last node reaches beyond its own.
  // Places spread over 30 by 10 in a holder of 100 by 100 allow 2.5 and 5, so the scale is 2.5.
  float scale = std::min(
      {Largest, holder.get_width() / (high.x - low.x + NodeSize), holder.get_height() / (high.y - low.y + NodeSize)});
  // Surplus nodes go and lacking ones are added, so that child i is member i in the loop below.
  holder.removeChildren(members, -1, true);
  for (int i = holder.get_childCount(); i < members; ++i) holder.addChild(UI_zhenminbtn::CreateInstance());
  for (int i = 0; i < members; ++i) {
    auto& node = *as<UI_zhenminbtn>(holder.getChildAt(i));
    node.setSize(NodeSize * scale, NodeSize * scale);
    // Centres the whole. With places from 0 to 30 and scale 2.5 in a width of 100, the first node
    // starts at 50-20*2.5 = 0 and the last at 75, ending at 100. The vertical axis is turned over,
    // which is why the node size is subtracted there instead of added.
    node.setPosition(holder.get_width() / 2 + (places[i].x - (low.x + high.x + NodeSize) / 2) * scale,
                     holder.get_height() / 2 - (places[i].y - (low.y + high.y - NodeSize) / 2) * scale);
    showNode(node, zhen, zhen->aryZhenNpcId[i]);
  }
}

// Works without an NPC, too: each use of npc here stands behind ours or behind a visibility that
// depends on it.
void showFormation(Info& info, Npc* npc) {
  bool ours = npc && npc->get_IsPlayerThing() && ZhenMgr::Instance;
  info.m_jiezhen->set_visible(ours && npc->HasZhenCoreNpcIsSelf());
  info.m_jiezhen->set_enabled(info.m_jiezhen->get_visible() && npc->get_CanZhen() && !npc->get_InZhen());
  const Str reason = Wnd_AccidentZhen::whyNotBy(npc);
  info.m_jiezhen->set_tooltip(tr("结阵") + (reason.empty() ? Str() : "\n" + reason));
  // A second button takes the place of the first once the formation stands, and only for its core.
  info.m_jiezhenc->set_visible(ours && npc->get_InZhen() && npc->HasSpecialFlag(Flag::Is_ZhenCore));
  auto zhen = formationOf(npc);
  info.m_OutSideZhen->set_selectedIndex(zhen != nullptr);
  if (!zhen) return;
  info.m_setfocus->set_selected(Wnd_ZhenFouseWindow::Find(zhen));
  // The colour follows the share of this formation's own total, while gauge and number count out
  // of 100. A stability of 30 with a total of 60 reads 30% and is coloured (0.75, 0.75, 0.5),
  // halfway from red to green.
  float firm = std::clamp(share(zhen->fStability, zhen->get_fTotalStability()), 0.f, 1.f);
  info.formationStability()->gauge()->set_fillAmount(zhen->fStability / 100);
  info.formationStability()->set_title(formatText("{0:F0}%", zhen->fStability));
  info.formationStability()->m_title->set_color(Color(1 - firm / 2, 0.5f + firm / 2, 0.5f, 1));
  SetZhenShape(zhen, info.formationPicture());
}

// Closing goes through Find, so that no window is opened just to be hidden.
void SetFouse(Npc* npc, bool watched) {
  Zhen* zhen = ZhenMgr::Instance->GetZhen(npc);
  if (watched) return void(Wnd_ZhenFouseWindow::Get(zhen));
  if (auto window = Wnd_ZhenFouseWindow::Find(zhen)) window->Hide();
}

// Calls together a scheme of which this NPC is the core. None does nothing, a single one starts at
// once, and from two on the player picks.
void JieZhen(Npc* npc) {
  // The ids are copied because the choice may come much later, and it names a position in this
  // very list.
  auto ids = ZhenMgr::Instance->GetSchemeIdsFromCoreNpcId(npc->ID).copy();
  auto gather = [ids](const List<int>& chosen) {
    if (!chosen.empty()) Wnd_AccidentZhen::MakeAccidentZhen(ZhenMgr::Instance->GetZhenScheme(ids[chosen[0]]));
  };
  if (ids.Count() < 2) return ids.empty() ? void() : gather({0});
  List<Str> names, tips;
  for (int id : ids) {
    auto& scheme = *ZhenMgr::Instance->GetZhenScheme(id);
    auto shape = ZhenMgr::Instance->GetZhenShape(scheme.nShapeID);
    Str tip;
    // Nodes beyond the members of the scheme are listed with id 0 and the word for nobody: with
    // five nodes and three members, the last two.
    for (int i = 0; shape && i < shape->nodes.Count(); ++i)
      tip += formatText("{0}:{1}\n", shape->nodes[i]->get_def()->DisplayName,
                        nameOfThing(i < scheme.npcids.Count() ? scheme.npcids[i] : 0, "无"));
    names.Add(scheme.name);
    tips.Add(tip + ZhenShape_DescriptExtension::GetNormalShapeInfo(shape, npc, false, /*skipSpecialThree=*/false));
  }
  // Nothing has to be chosen, which is why gather tests for an empty choice. The first scheme is
  // marked from the start.
  Wnd_SelectCommon::get_Instance()->Select(names, gather, {.least = 0, .chosen = {0}, .tips = tips});
}

}  // namespace Tolvaran::ThingPanel
