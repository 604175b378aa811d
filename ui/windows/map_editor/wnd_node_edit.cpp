#include "ui/windows/map_editor/wnd_node_edit.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/slider_h_common.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "world/rpg/dlg_mgr.h"

namespace Tolvaran {

static constexpr const char* const Speakers[] = {"[PLAYER]", "[TARGET]"};
static constexpr float SlowestLetter = 100;  // milliseconds; the slider shows speed

void Wnd_NodeEdit::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->getChild("n5"));
  texts_ = {{ui.m_n14, &DlgNode::Npc},      {ui.m_n13, &DlgNode::Text},          {ui.m_n21, &DlgNode::ExecuteScript},
            {ui.m_n28, &DlgNode::Sound},    {ui.m_n17, &DlgNode::VisibleScript}, {ui.m_n19, &DlgNode::EnableScript},
            {ui.m_n25, &DlgNode::pAni},     {ui.m_n32, &DlgNode::pEffect},       {ui.m_n43, &DlgNode::tAni},
            {ui.m_n50, &DlgNode::tEffect},  {ui.m_n82, &DlgNode::sParam1},       {ui.m_n88, &DlgNode::sParam2},
            {ui.m_n76, &DlgNode::NodeClass}};
  numbers_ = {{ui.m_n34, &DlgNode::Weigth}, {ui.m_n78, &DlgNode::fParam1}, {ui.m_n80, &DlgNode::fParam2}};
  ticks_ = {{ui.m_n57, &DlgNode::ShowHead}, {ui.m_n71, &DlgNode::HideDlg}, {ui.m_n90, &DlgNode::GameStep}};
  ui.m_Npc->onChanged().add([this] {
    size_t speaker = size_t(UIInfo->m_Npc->get_selectedIndex());
    if (speaker < std::size(Speakers)) UIInfo->m_n14->set_text(Speakers[speaker]);
  });
  ui.m_n85->onClick().set([this] { chooseClass(); });
  Wnd_SliderHCommon::Init(ui.m_n61, UI::ProgressTitle::Value, true, 1, {}, true);
  ui.m_n61->m_n14->set_max(SlowestLetter);
  CenterOn(Root::instance(), true);
}

void Wnd_NodeEdit::Show(DlgNode* node, const Action<>& cb) {
  curnode = node;
  CallBack = cb;
  ShowOrUpdate();
}

void Wnd_NodeEdit::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!curnode) return;
  DlgNode& node = *curnode;
  UIInfo->m_Type->set_selectedIndex(int(node.Type));
  for (auto& [field, text] : texts_) field->set_text(node.*text);
  for (auto& [field, number] : numbers_) field->set_text(formatText("{0}", node.*number));
  for (auto& [box, flag] : ticks_) box->set_selected(node.*flag > 0);
  UIInfo->m_n61->m_n14->set_value(SlowestLetter - node.ShowDt);
  UIInfo->m_Npc->set_selectedIndex(int(std::ranges::find(Speakers, node.Npc.sv()) - std::begin(Speakers)));
}

void Wnd_NodeEdit::chooseClass() {
  List<Str> names, tips, known = DlgMgr::Instance->GetNodeList();
  int chosen = -1;
  for (auto& entry : known) {
    auto nameAndTip = splitText(entry, "|");
    names.Add(Str(std::string(nameAndTip[0])));
    tips.Add(nameAndTip.size() > 1 ? Str(std::string(nameAndTip[1])) : Str());
    if (names.last() == UIInfo->m_n76->get_text()) chosen = names.Count() - 1;
  }
  if (names.empty()) return;
  Action<List<int>> take = [this, names](List<int> picks) {
    if (picks) UIInfo->m_n76->set_text(picks.empty() ? Str("") : names[picks[0]]);
  };
  constexpr bool Modal = true;  // else the first click puts it under this window
  Wnd_SelectCommon::get_Instance()->Select(names, take, 0, 1, chosen < 0 ? List<int>() : List<int>{chosen}, {}, tips,
                                           {}, {}, {}, Modal);
}

void Wnd_NodeEdit::OnHide() {
  if (Ref node = std::exchange(curnode, nullptr)) {
    for (auto& [field, text] : texts_) node.get()->*text = field->get_text();
    for (auto& [field, number] : numbers_)
      node.get()->*number = parseFloat(field->get_text()).value_or(node.get()->*number);
    for (auto& [box, flag] : ticks_) node.get()->*flag = box->get_selected();
    node->ShowDt = SlowestLetter - UIInfo->m_n61->m_n14->get_value();
    if (CallBack) CallBack();
  }
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_node_edit.inc"
