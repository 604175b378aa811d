// Work on the editor's map: placing, turning and removing nodes, and choosing who stands on them.
#include "npc/enums/npc_rank.h"
#include "practice/formations/zhen_mgr.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_CloseBnty.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/formations/node_texts.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void Wnd_CreateZhen::bindNodes() {
  auto& ui = *UIInfo;
  Map->onClick = [this](ZhenCell cell) { clickCell(cell); };
  Map->onRemove = [this](ZhenCell cell) { UnSetZhenNode(cell); };
  // In a scheme the preview gets -1 instead of a node, since removal there only takes the person
  // off and the shape stays whole.
  Map->onRemovalPreview = [this](int node) { showShapeDetail->ShowSub(selectNodeShape, inScheme() ? -1 : node); };
  Map->placeForTip = [this](ZhenCell cell) { return placeForTip(cell); };
  useLightLetters(ui.nodeText()->m_title);
  ui.m_base->onClick().add(this, &Wnd_CreateZhen::stopOffering);
  ui.turnButton()->onClick().add(this, &Wnd_CreateZhen::RotNode);
  ui.removeButton()->onClick().add([this] {
    // The cell goes in by value, so UnSetZhenNode may reset inspected_ while it works. The panel
    // closes even if the removal was refused.
    if (inspected_) UnSetZhenNode(*inspected_);
    HideNodeInfo();
  });
  ui.closeNodeButton()->onClick().add(this, &Wnd_CreateZhen::HideNodeInfo);
  for (auto button : {ui.m_selectFakeNpc0, ui.m_selectFake})
    button->onClick().add(this, &Wnd_CreateZhen::SelectZhenNodeNpc);
}

// In a scheme or a fixed shape a click does no more than show or close the node panel. Otherwise
// it also offers nodes for the cell.
void Wnd_CreateZhen::clickCell(ZhenCell cell) {
  HideNodeInfo();
  const bool taken = draft_.at(cell);
  taken ? ShowNodeInfo(cell) : Map->mark({});
  if (inScheme() || isFixed()) return;
  // An empty cell that no slot faces can't be linked, so the list for an earlier cell is
  // withdrawn. A taken cell gets past this and is offered nodes as well.
  if (!taken && draft_.count() > 0 && draft_.slotsFacing(cell).empty()) return stopOffering();
  filters_.sides.ResetSearchCondition();
  offerNodes(cell);
}

// --- Placing

void Wnd_CreateZhen::offerNodes(ZhenCell cell) {
  offeredFor_ = cell;
  Map->mark(cell);
  // Index 0 is the core. An empty draft has to begin with one, and the core's own cell is offered
  // cores only; all other cells are offered the rest.
  if (draft_.count() == 0 || draft_.indexOf(cell) == 0) {
    filters_.suits.UpdateFilter({}, nullptr, false);
    auto listed = [this](ZhenNodeDef* def) { return def->get_IsMain() && filters_.CheckZhenNodeDefSig(def); };
    return selectZhenNode->Select(tr("请选择一个阵枢"), listed,
                                  [this, cell](ZhenNodeDef* def) { placeNode(cell, def, 0); });
  }
  filters_.suits.UpdateFilter(draft_.at(draft_.cellOf(0))->def->SlotSuits, selectNodeShape, false);
  // One matching slot is enough: with two slots facing the cell, a node that passes CheckSlot for
  // either is listed. The test reads draft_ when it runs, so it can be run again after a change.
  auto listed = [this, cell](ZhenNodeDef* def) {
    auto links = [def](const auto& facing) { return def->CheckSlot(facing.first); };
    return !def->get_IsMain() && filters_.CheckZhenNodeDefSig(def) &&
           std::ranges::any_of(draft_.slotsFacing(cell), links);
  };
  // The rotation is worked out when the node is taken, from the draft as it is then. A core goes
  // in with rotation 0.
  selectZhenNode->Select(tr("请选择一个阵眼"), listed, [this, cell](ZhenNodeDef* def) {
    placeNode(cell, def, draft_.fittingRotation(cell, *def, filters_.sides.rotationOf(def)));
  });
}

void Wnd_CreateZhen::stopOffering() {
  if (inScheme()) return;
  offeredFor_.reset();
  selectZhenNode->Hide();
  Map->mark({});
}

// The draft changes first, because ShowNodeInfo reads the node at the cell without a null test.
// offeredFor_ stays set, so another node can be taken for the same cell.
void Wnd_CreateZhen::placeNode(ZhenCell cell, ZhenNodeDef* def, int rot) {
  draft_.place(cell, def, rot);
  RecalcZhenSchemeValue();
  Map->offerRemoval(cell);
  ShowNodeInfo(cell);
}

void Wnd_CreateZhen::RotNode() {
  if (!inspected_ || inScheme() || isFixed()) return;
  draft_.rotate(*inspected_);
  RecalcZhenSchemeValue();
  Map->playTurn(*inspected_);
  ShowNodeInfo(*inspected_);
}

// In a scheme the nodes stay, and their people go.
void Wnd_CreateZhen::UnSetZhenNode(ZhenCell cell) {
  if (!draft_.at(cell)) return;
  // Tested before isFixed(), so people can be taken off a fixed shape too.
  if (inScheme()) {
    draft_.assign(cell, nullptr);
  } else {
    if (isFixed()) return Prompt::tell(tr("不能改变仙阵阵图"));
    // The core goes last: with three nodes it is refused until the other two are gone, and alone
    // it can be removed.
    if (draft_.indexOf(cell) == 0 && draft_.count() > 1) return Prompt::tell(tr("当前阵图仍有阵眼，无法删除阵枢"));
    draft_.remove(cell);
  }
  if (inspected_ == cell) HideNodeInfo();
  RecalcZhenSchemeValue();
  if (!inScheme() && offeredFor_) offerNodes(*offeredFor_);  // other nodes may fit there now
}

// --- The panel of one node

Ref<ZhenNodeTipInfo> Wnd_CreateZhen::placeForTip(ZhenCell cell) const {
  auto place = make<ZhenNodeTipInfo>();
  place->inEditor = !inScheme();
  place->shape = selectNodeShape;
  place->idx = draft_.indexOf(cell);
  if (!inScheme()) return place;

  // How the elements of the people between this node and the core strengthen or weaken it
  auto elements = List<int>::make();
  ZhenMgr::Instance->FillZhenNpcElement(elements, draft_.npcs(), {});
  Str chain = "";
  // The call also writes chain, which becomes the first line of the detail; the factor follows
  // with two decimals.
  const float factor = ZhenMgr::Instance->GetEffectValueCoeByChain(elements, selectNodeShape, place->idx, true, chain);
  place->extraDetail = tr("{0}\n倍率：{1:N2}", chain, factor);
  return place;
}

// The cell must hold a node. Setting inspected_ here is what makes the turn, remove and person
// buttons act on it.
void Wnd_CreateZhen::ShowNodeInfo(ZhenCell cell) {
  auto& ui = *UIInfo;
  const ZhenNodeUIInfo& node = *draft_.at(cell);
  const NodeTexts texts = NodeTexts::of(*node.def, node.npc, *placeForTip(cell));
  inspected_ = cell;
  Wnd_ZhenNodeTip::close();  // the panel says the same
  Map->mark(cell);
  ui.m_type->set_selectedIndex(1);
  ui.m_NoChange->set_selectedIndex(isFixed() && !inScheme());
  ui.m_SelectNpc->set_selectedIndex(inScheme());
  ui.m_TitleRate->set_selectedIndex(node.def->Lv);
  UIZhenNodeExtension::InitNode(ui.m_node, node.def, 0);
  ui.m_nodename->set_text(node.def->DisplayName);
  ui.nodeText()->set_text(texts.slots + "\n" + texts.suits);
  if (node.npc) ui.m_fakeNpcName->set_text(node.npc->GetName());
  ui.personRow()->set_visible(bool(node.npc));
  ui.m_selectFakeNpc0->set_visible(!node.npc);
}

void Wnd_CreateZhen::HideNodeInfo() {
  inspected_.reset();
  UIInfo->m_type->set_selectedIndex(0);
}

// Cell and node are copied, since inspected_ and the draft may change before the choice is made;
// the callback therefore looks at the cell again.
void Wnd_CreateZhen::SelectZhenNodeNpc() {
  if (!inspected_) return;
  const ZhenCell cell = *inspected_;
  const ZhenNodeUIInfo node = *draft_.at(cell);
  NpcChoice choice;
  choice.CallBack = [this, cell](const List<int>& ids) {
    if (!draft_.at(cell)) return;
    // MinCount is 0, so an empty choice is allowed and leaves the node without a person.
    draft_.assign(cell, ids.empty() ? nullptr : Npc::byId(ids[0]));
    RecalcZhenSchemeValue();
    ShowNodeInfo(cell);
  };
  choice.Condition = [node, placed = draft_.npcs()](Npc* npc) {
    // The present holder stays in the list, people on other nodes don't: with A here and B
    // elsewhere, A can be chosen and B can't.
    return (npc == node.npc || !placed.Contains(npc)) &&
           ZhenMgr::Instance->CheckCondition4UI(npc, node.def->NpcCondition);
  };
  if (node.npc) choice.selectnpc = {node.npc->ID};
  choice.Mode = g_emNpcRank::Disciple;
  choice.MinCount = 0;
  choice.withLent = true;
  choice.title = tr("选择阵法人选");
  choice.modal = true;
  choice.panelInfoStatus = 1;
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

}  // namespace Tolvaran
