/*
 * Fills, turns and marks the cell that shows one formation node, and connects it to its tip.
 * InitNode stores the node's name in the cell's data and InitNodeNpc the holder's ID in data2; the
 * handler set by SetTip reads both when the pointer enters, so they may change after it is set.
 * Each side has a label on the rim, a second label halfway to the neighbour for a linked pair, and
 * a ground picture. CleanUpData undoes the data and the handlers.
 */
#include "ui/windows/formations/ui_zhen_node_extension.h"

#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_ZhenNodeText.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

using UI::InGame::UI_ZhenNodeText;

// The arrays below list six parts, so this must not exceed six.
constexpr int NodeSides = GameDefine::ZHEN_SLOT_MAX_COUNT;

UI_ZhenNodeText* UIZhenNodeExtension::GetNodeTF(Cell* c, int pos, bool ofPair) {
  if (pos < 0 || pos >= NodeSides) return nullptr;
  return ofPair ? std::array{c->m_np0ex, c->m_np1ex, c->m_np2ex, c->m_np3ex, c->m_np4ex, c->m_np5ex}[pos]
                : std::array{c->m_np0, c->m_np1, c->m_np2, c->m_np3, c->m_np4, c->m_np5}[pos];
}

UI::Image* UIZhenNodeExtension::GetNodeGround(Cell* c, int pos) {
  if (pos < 0 || pos >= NodeSides) return nullptr;
  return std::array{c->m_dip0, c->m_dip1, c->m_dip2, c->m_dip3, c->m_dip4, c->m_dip5}[pos];
}

void UIZhenNodeExtension::InitNode(Cell* cell, ZhenNodeDef* def, int rot) {
  turn(cell, rot);
  cell->m_mainnode->set_selectedIndex(def->get_IsMain());
  for (int pos = 0; pos < NodeSides; ++pos) {
    GetNodeGround(cell, pos)->set_visible(true);
    // Labels start as if nothing were linked: those on the rim show where the node has a slot, and
    // the pair labels are hidden until markSlot shows one.
    GetNodeTF(cell, pos, false)->set_visible(def->HasSlot(pos));
    GetNodeTF(cell, pos, true)->set_visible(false);
  }
  for (auto& slot : def->Slots) {
    ZhenSlotDef* kind = ZhenMgr::Instance->GetSlotDef(slot->SlotName);
    // Both labels get the name now, so markSlot can switch between them without knowing the slot.
    // A kind that isn't defined shows as "?".
    for (bool ofPair : {false, true}) {
      GetNodeTF(cell, slot->Pos, ofPair)->set_text(kind ? kind->DisplayName : Str("?"));
      GetNodeTF(cell, slot->Pos, ofPair)->m_state->set_selectedIndex(Plain);
    }
  }
  cell->set_data(def->Name);
}

// The labels go round the node and stay upright.
void UIZhenNodeExtension::turn(Cell* cell, int rot) {
  // Sides whose numbers add up to 5 lie opposite each other: 1 is {72, -41} and 4 is {-72, 41}.
  static constexpr Vec2 ToNeighbour[] = {{0, -82}, {72, -41}, {72, 41}, {-72, -41}, {-72, 41}, {0, 82}};  // by side
  constexpr float OnRim = 0.37f, Halfway = 0.5f;
  cell->m_rot->set_selectedIndex(rot);
  const Vec2 centre{cell->get_width() / 2, cell->get_height() / 2};
  for (int pos = 0; pos < NodeSides; ++pos) {
    auto place = [&](Element* part, float way) {
      // The offset is looked up for the turned side and the parts themselves are not rotated,
      // which keeps the words readable. For side 0 the offset is -82 upwards: -41 for a pair
      // label, about -30 on the rim.
      const Vec2 at = centre + ToNeighbour[GameDefine::RotateZhenSlotPos(pos, rot)] * way;
      part->setPosition(at.x - part->get_width() / 2, at.y - part->get_height() / 2);
    };
    place(GetNodeGround(cell, pos), OnRim);
    place(GetNodeTF(cell, pos, false), OnRim);
    place(GetNodeTF(cell, pos, true), Halfway);
  }
}

void UIZhenNodeExtension::markSlot(Cell* cell, int pos, SlotMark mark, bool showsPair) {
  UI_ZhenNodeText* pair = GetNodeTF(cell, pos, true);
  GetNodeTF(cell, pos, showsPair)->m_state->set_selectedIndex(mark);
  // The animation is for a label that has just appeared, so this must look at its visibility
  // before the next line changes it.
  if (showsPair && !pair->get_visible()) pair->m_t0->play();
  pair->set_visible(showsPair);
  // A linked slot loses its own label and ground even if showsPair is false, since the neighbour's
  // cell then shows the common label.
  GetNodeTF(cell, pos, false)->set_visible(mark != Linked);
  GetNodeGround(cell, pos)->set_visible(mark != Linked);
}

void UIZhenNodeExtension::InitNodeNpc(Cell* cell, Npc* npc) {
  GongDef* gong = npc ? npc->get_Practice()->get_Gong() : nullptr;
  cell->caption()->set_text(npc ? npc->GetName() : tr("点击配置"));
  cell->elementMark()->set_visible(npc);
  // Page 0 also serves a holder who has no gong.
  cell->elementMark()->m_Fouls->set_selectedIndex(gong ? int(gong->ElementKind) : 0);
  // The ID is stored and not the pointer; the tip looks the person up again when it opens.
  cell->set_data2(npc ? Value(npc->ID) : Value());
}

void UIZhenNodeExtension::SetTip(Cell* cell, const Fn<Ref<ZhenNodeTipInfo>()>& place) {
  cell->onRollOver().set([cell, place] {
    ZhenNodeDef* def = ZhenMgr::Instance->GetNodeDef(cell->get_data().toText());
    Value holder = cell->get_data2();
    Npc* npc = holder.isNull() ? nullptr : Npc::byId(holder.to<int>());
    // Without `place` the tip gets default information: no shape, index -1 and not in the editor.
    if (def) Wnd_ZhenNodeTip::open(def, npc, place ? place() : make<ZhenNodeTipInfo>());
  });
  cell->onRollOut().set([] { Wnd_ZhenNodeTip::close(); });
}

void UIZhenNodeExtension::CleanUpData(Cell* cell) {
  cell->set_data({});
  cell->set_data2({});
  cell->onRollOver().clear();
  cell->onRollOut().clear();
}

}  // namespace Tolvaran

#include "ui/windows/formations/ui_zhen_node_extension.inc"
