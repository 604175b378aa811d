#include "ui/windows/formations/wnd_zhen_node_tip.h"

#include "npc/npc.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_ZhenTipClose.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/formations/node_texts.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/pointer.h"
#include "uikit/root.h"

namespace Tolvaran {

void Wnd_ZhenNodeTip::open(ZhenNodeDef* def, Npc* holder, ZhenNodeTipInfo* place) {
  get_Instance()->ShowOrUpdate({true, Value(def), Value(holder), Value(place)});
}

void Wnd_ZhenNodeTip::close() {
  if (get_HasInstance()) get_Instance()->Hide();
}

void Wnd_ZhenNodeTip::fill(UI::InGame::UI_ZhenNodeTip& tip, ZhenNodeDef& def, Npc* holder,
                           const ZhenNodeTipInfo& place) {
  const NodeTexts texts = NodeTexts::of(def, holder, place);
  UIZhenNodeExtension::InitNode(tip.m_node, &def, 0);
  tip.m_main->set_selectedIndex(def.get_IsMain());
  tip.m_hasnpc->set_selectedIndex(holder != nullptr);
  tip.m_TitleRate->set_selectedIndex(def.Lv);
  tip.m_Mode->set_selectedIndex(texts.suits.empty());
  tip.m_nodename->set_text(def.DisplayName);
  tip.m_nodenpc->set_text(holder ? holder->GetName() : Str(""));
  for (auto column : {tip.m_detail, tip.m_detail2}) {
    useLightLetters(column->m_title);
    column->m_title->set_fontSize(14);  // a core has some thirty lines, and the map beside it is wanted
    column->m_title->set_lineSpacing(1);
    column->m_title->set_width(column->get_width());  // or its height would be that of a wider text
  }
  tip.m_detail->set_text(texts.slots);
  tip.m_detail2->set_text(texts.suits);
}

// No content pane, which would have the window's size: the tip is as large as its texts.
void Wnd_ZhenNodeTip::OnInit() {
  UIInfo = UI::InGame::UI_ZhenNodeTip::CreateInstance();
  addChild(UIInfo);
  // It stands beside the pointer, which belongs to what lies behind it, but for the button that closes it.
  set_opaque(false);
  UIInfo->set_opaque(false);
  for (int i = 0; i < UIInfo->get_childCount(); ++i) UIInfo->getChildAt(i)->set_touchable(false);
  UIInfo->closeButton()->set_touchable(true);
  UIInfo->closeButton()->onClick().set([] { close(); });
  Ref closing = new WindowPart_PopupAutoClose;
  closing->set_GInfo(UIInfo);
  closing->set_mainWindow(this);
  parts = {Ref<WindowPart>(closing)};
}

void Wnd_ZhenNodeTip::OnShowUpdate(const Objects& objs) {
  constexpr float Gap = 36;
  SingletonWindowEx::OnShowUpdate(objs);
  Wnd_GameMain::AddTopTipWin(this);
  auto [stay, node, npc, place] = openedWith<Wnd_ZhenNodeTip>(objs);
  if (!node) return;
  fill(*UIInfo, *node, npc, place ? *place : *make<ZhenNodeTipInfo>());

  // Beside the pointer, never under it: the node would lose it, and the tip close.
  Root& screen = *Root::instance();
  const Vec2 pointer = screen.fromGlobal(UI::Pointer::instance().position());
  const float scale = std::min(1.f, screen.get_height() / UIInfo->get_height());
  const Vec2 size = Vec2(UIInfo->get_width(), UIInfo->get_height()) * scale;
  setScale(scale, scale);
  const bool fitsRight = pointer.x + Gap + size.x <= screen.get_width();
  setPosition(fitsRight ? pointer.x + Gap : pointer.x - Gap - size.x,
              std::max(0.f, std::min(pointer.y, screen.get_height() - size.y)));
}

void Wnd_ZhenNodeTip::OnHide() { Wnd_GameMain::RemoveTopTipWin(this); }

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_zhen_node_tip.inc"
