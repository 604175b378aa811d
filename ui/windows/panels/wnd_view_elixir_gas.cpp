/*
 * Draws the gas as a pie of elements, a gauge for the added ling and a line for the current
 * effect. ElixirGasMgr holds the figures; UpdateShow reads them afresh and DoViewUI lays the
 * elements' shares end to end round the pie. The window listens for ElixirGasChange only between
 * OnShowUpdate and OnHide, so each showing begins with a full redraw.
 */
#include "ui/windows/panels/wnd_view_elixir_gas.h"

#include <numbers>

#include "defs/enums/element_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "things/elixir_gas_mgr.h"
#include "ui/bindings/UI_ElixirGasItem.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

static ElixirGasEffectDef* effect() {
  auto& gas = *ElixirGasMgr::Instance;
  return gas.CurEffect.empty() ? nullptr : gas.GetDef(gas.CurEffect);
}

// from, to: parts of a turn, clockwise from the top
static void drawSector(UI::Graph& pie, float from, float to, const Color& color) {
  constexpr float Step = 1 / 64.f, Piece = 0.25f;  // a piece stays convex
  float radius = pie.get_width() / 2;
  auto rim = [radius](float turn) {
    float angle = 2 * std::numbers::pi_v<float> * turn;
    return Vec2{radius * (1 + std::sin(angle)), radius * (1 - std::cos(angle))};
  };
  for (; from < to; from += Piece) {
    // Pieces overlap by 1/256 of a turn, which covers the seam between them, but stop at `to`: 0
    // to 0.6 becomes 0 to 0.254, 0.25 to 0.504 and 0.5 to 0.6.
    float end = std::min(from + Piece + Step / 4, to);
    std::vector<Vec2> points{{radius, radius}};
    for (float turn = from; turn < end; turn += Step) points.push_back(rim(turn));
    points.push_back(rim(end));
    pie.drawPolygon(points, color);
  }
}

void ElixirGasItemMaker::DoViewUI(UI::InGame::UI_ElixirGasItem* item) {
  auto& gas = *ElixirGasMgr::Instance;
  Ref pie = item->getChild<UI::Graph>();
  // Made on the first call and found again on later ones. At index 0 it lies behind the item's
  // other children.
  if (!pie) item->addChildAt(pie = new UI::Graph, 0);
  pie->setSize(item->get_width(), item->get_height());
  pie->clear();
  Str tip;
  float turn = 0;
  for (int i = int(g_emElementKind::Jin); i <= int(g_emElementKind::Tu); ++i) {
    auto element = g_emElementKind(i);
    float part = gas.get_ElixirGasRate().get(element);
    tip += tr("{0}\n{1:0.00}({2:P2})\n", GameDefine::Element2Txt.get(element), gas.get_ElixirGas().get(element), part);
    // Shares of 0.5 and 0.25 fill 0 to 0.5 and 0.5 to 0.75 of the turn. A final sum of 0 means
    // there is no gas to show.
    drawSector(*pie, turn, turn + part, GameDefine::GetElementColor(element));
    turn += part;
  }
  item->set_tooltip(withoutLastBreak(tip));
  item->m_Style->set_selectedIndex(turn > 0);
  item->m_title->set_text(turn > 0 && effect() ? effect()->Display : tr("无"));
}

void Wnd_ViewElixirGas::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  events_.add(g_emEvent::ElixirGasChange, [this](Thing*, const List<Value>&) { UpdateShow(); });
}

void Wnd_ViewElixirGas::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UpdateShow();
  events_.start();
}

void Wnd_ViewElixirGas::OnHide() {
  SingletonWindowEx::OnHide();
  events_.stop();
}

void Wnd_ViewElixirGas::UpdateShow() {
  constexpr int Neutral = 5, Steps = 5;
  float ling = ElixirGasMgr::Instance->get_LingAddition();
  float most = ElixirGasMgr::Config ? ElixirGasMgr::Config->ElixirGasAddition2Ling_Max : 0;
  ElixirGasItemMaker::DoViewUI(UIInfo->gas());
  // Pages 5 to 10 show the share in fifths, rounded down: 0.5 gives int(2.5) = 2, so page 7, and
  // only a full share reaches page 10.
  UIInfo->lingGauge()->m_Mode->set_selectedIndex(Neutral + std::clamp(int(share(ling, most) * Steps), 0, Steps));
  UIInfo->lingGauge()->set_tooltip(tr("额外灵气:{0:N0}", int(ling)));
  UIInfo->effectText()->set_text(tr("当前效果:{0}", effect() ? effect()->Desc : tr("无")));
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_view_elixir_gas.inc"
