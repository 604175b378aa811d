/*
 * Edits one dialogue node through tables that pair an input with a member of DlgNode. OnInit
 * builds the tables, OnShowUpdate copies the node into the inputs, and OnHide copies them back and
 * calls CallBack. Every way of closing therefore saves; there is no cancel. A null curnode means
 * that there is nothing to load or to store.
 */
#include "ui/windows/map_editor/wnd_node_edit.h"

#include "core/text/string_util.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/slider_h_common.h"
#include "ui/framework/typed_number.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "world/rpg/dlg_mgr.h"

namespace Tolvaran {

// The position here is also the index in m_Npc; the index after the last stands for any other
// speaker.
static constexpr const char* const Speakers[] = {"[PLAYER]", "[TARGET]"};
static constexpr float SlowestLetter = 100;  // milliseconds; the slider shows speed

void Wnd_NodeEdit::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->closeButton());
  // One loop over each table serves loading and another storing, so a further text input needs
  // just a row here.
  texts_ = {{ui.speakerInput(), &DlgNode::Npc},
            {ui.textInput(), &DlgNode::Text},
            {ui.actionScript(), &DlgNode::ExecuteScript},
            {ui.soundInput(), &DlgNode::Sound},
            {ui.visibleScript(), &DlgNode::VisibleScript},
            {ui.enabledScript(), &DlgNode::EnableScript},
            {ui.firstMovement(), &DlgNode::pAni},
            {ui.firstEffect(), &DlgNode::pEffect},
            {ui.secondMovement(), &DlgNode::tAni},
            {ui.secondEffect(), &DlgNode::tEffect},
            {ui.text1(), &DlgNode::sParam1},
            {ui.text2(), &DlgNode::sParam2},
            {ui.classInput(), &DlgNode::NodeClass}};
  numbers_ = {
      {ui.weightInput(), &DlgNode::Weigth}, {ui.number1(), &DlgNode::fParam1}, {ui.number2(), &DlgNode::fParam2}};
  ticks_ = {{ui.portraitBox(), &DlgNode::ShowHead},
            {ui.hiddenBox(), &DlgNode::HideDlg},
            {ui.gameTimeBox(), &DlgNode::GameStep}};
  ui.m_Npc->onChanged().add([this] {
    // An index of -1 turns into a huge size_t and fails the test, so the typed speaker stays.
    size_t speaker = size_t(UIInfo->m_Npc->get_selectedIndex());
    if (speaker < std::size(Speakers)) UIInfo->speakerInput()->set_text(Speakers[speaker]);
  });
  ui.classButton()->onClick().set([this] { chooseClass(); });
  Wnd_SliderHCommon::Init(ui.letterSpeed(), UI::ProgressTitle::Value, true, 1, {}, true);
  ui.letterSpeed()->bar()->set_max(SlowestLetter);
  CenterOn(Root::instance(), true);
}

void Wnd_NodeEdit::Show(DlgNode* node, const Action<>& cb) {
  // Set before the window opens, because OnShowUpdate reads it.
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
  // The flags are ints: anything above 0 shows as ticked, and OnHide stores 0 or 1.
  for (auto& [box, flag] : ticks_) box->set_selected(node.*flag > 0);
  // The slider runs against the delay: a ShowDt of 30 shows as 70, and OnHide turns 70 back into
  // 30.
  UIInfo->letterSpeed()->bar()->set_value(SlowestLetter - node.ShowDt);
  // For a name that is not in Speakers, find gives the end, and so index 2.
  UIInfo->m_Npc->set_selectedIndex(int(std::ranges::find(Speakers, node.Npc.sv()) - std::begin(Speakers)));
}

void Wnd_NodeEdit::chooseClass() {
  List<Str> names, tips, known = DlgMgr::Instance->GetNodeList();
  int chosen = -1;
  for (auto& entry : known) {
    // An entry is a name, or a name and a tip with a bar between: "A|b" gives A with tip b, "A"
    // gives an empty tip.
    auto nameAndTip = splitText(entry, "|");
    names.Add(Str(std::string(nameAndTip[0])));
    tips.Add(nameAndTip.size() > 1 ? Str(std::string(nameAndTip[1])) : Str());
    if (names.last() == UIInfo->classInput()->get_text()) chosen = names.Count() - 1;
  }
  if (names.empty()) return;
  Action<List<int>> take = [this, names](List<int> picks) {
    // A null list leaves the field alone; an empty one, possible as least is 0, clears it.
    if (picks) UIInfo->classInput()->set_text(picks.empty() ? Str("") : names[picks[0]]);
  };
  constexpr bool Modal = true;  // else the first click puts it under this window
  Wnd_SelectCommon::get_Instance()->Select(
      names, take, {.least = 0, .chosen = chosen < 0 ? List<int>() : List<int>{chosen}, .tips = tips, .modal = Modal});
}

void Wnd_NodeEdit::OnHide() {
  // curnode is emptied first, so a second hide stores nothing and the callback may open another
  // node. The local Ref holds the node until the callback has run.
  if (Ref node = std::exchange(curnode, nullptr)) {
    for (auto& [field, text] : texts_) node.get()->*text = field->get_text();
    // Text that is no number keeps the node's old value.
    for (auto& [field, number] : numbers_)
      node.get()->*number = parseTyped(field->get_text()).value_or(node.get()->*number);
    for (auto& [box, flag] : ticks_) node.get()->*flag = box->get_selected();
    node->ShowDt = SlowestLetter - UIInfo->letterSpeed()->bar()->get_value();
    if (CallBack) CallBack();
  }
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_node_edit.inc"
