#pragma once
// The form for one node of a dialogue. What it holds goes into the node when it closes.
#include "ui/bindings/UI_NodeEdit.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class DlgNode;

class Wnd_NodeEdit : public SingletonWindowEx<Wnd_NodeEdit, UI::InGame::UI_NodeEdit> {
  GAME_CLASS(Wnd_NodeEdit)
 public:
  Action<> CallBack;  // after the node has changed
  Ref<DlgNode> curnode;

  void Show(DlgNode* node, const Action<>& cb);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void chooseClass();

  struct TextInput {
    UI::Element* field;
    Str DlgNode::*text;
  };
  struct NumberInput {
    UI::Element* field;
    float DlgNode::*number;
  };
  struct Tick {
    UI::Button* box;
    int DlgNode::*flag;
  };
  HIDDEN std::vector<TextInput> texts_;
  HIDDEN std::vector<NumberInput> numbers_;
  HIDDEN std::vector<Tick> ticks_;
};

}  // namespace Tolvaran
