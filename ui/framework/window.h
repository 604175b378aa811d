#pragma once
#include "core/object/dict.h"
#include "core/object/list.h"
#include "uikit/component.h"

namespace Tolvaran {

class ScriptActs;

using UI::Component;
using UI::Element;
using UI::Root;

// A child that is kept inside the safe area of the screen.
class GObjectInfo : public Object {
  GAME_CLASS(GObjectInfo)
 public:
  std::optional<float> BeginPos;  // its x as first recorded
  Ref<Element> gObj;
};

// Base of all windows: a child of the root that holds a component of the package.
// Its hooks run in this order: OnInit (once), OnShown, OnShowUpdate with the arguments of Show; OnHide; OnDispose.
class Window : public Component {
  GAME_CLASS(Window)
 public:
  using Objects = List<Value>;

  Window();

  bool bringToFontOnClick = true;
  bool openani = true;                // the content fades in on each showing
  bool noclose = false;               // Escape never closes it
  bool clickback = false;             // the main screen shows no backdrop behind it
  static inline bool NoMove = false;  // no window can be dragged

  Component* get_contentPane() const { return contentPane_; }
  void set_contentPane(OrNull<Component> pane);
  Component* get_frame() const { return frame_; }
  Element* get_closeButton() const { return closeButton_; }
  void set_closeButton(OrNull<Element> button);
  Element* get_dragArea() const { return dragArea_; }
  void set_dragArea(OrNull<Element> area);
  Element* get_contentArea() const { return contentArea_; }
  void set_contentArea(OrNull<Element> area) { contentArea_ = area; }
  bool get_modal() const { return modal_; }
  void set_modal(bool v);
  bool get_isShowing() const { return get_parent(); }
  bool get_isTop() const;

  void Show(const Objects& objs = {});
  void ShowOn(Root* root, const Objects& objs = {});
  void ShowOrUpdate(const Objects& objs = {});  // the usual way to open a window
  void ShowOnOrUpdate(Root* root, const Objects& objs = {});
  void Hide();
  void HideImmediately();
  void ToggleStatus();
  HIDDEN void prepare();  // makes its content, if it was never shown
  void BringToFront();
  void BringToBack();
  void SetFull();
  void CenterOn(Root* root, bool restraint = false);

  void ShowModalWait(int requestingCmd = 0);
  bool CloseModalWait(int requestingCmd = 0);
  bool get_modalWaiting() const { return modalWaitPane_ && modalWaitPane_->get_parent(); }
  static inline Str ModalWaitPane;  // component that covers a waiting window; none: nothing is shown

  // Children that keep clear of rounded corners and cut-outs of the screen. "this" is the content pane.
  virtual List<Str> get_AutoPosComonetPath() const { return {}; }
  Dict<Str, Ref<GObjectInfo>> AutoPosComponet;
  void AddAutoPosObj(const Str& path, bool update);
  void RecordPos();
  void FixPos();
  static inline float SafeInset = 0;  // units: room needed at the left, below 0 at the right

  virtual void LayoutModalWaitPane();
  virtual void OnInit() {}
  virtual void OnShown(const Objects&) {}
  virtual void OnShowUpdate(const Objects&) {}
  virtual void OnHide() {}
  virtual void OnDispose();
  virtual void OnUpdate();
  virtual void DoShowAnimation();
  virtual void DoHideAnimation() { HideImmediately(); }

  bool isWindow() const override { return true; }
  bool isModal() const override { return modal_; }

 protected:
  // While it lives, the player acts for the script that has changed the window: he may not know what he presses.
  ScriptActs inItsName() const;
  void onUpdate() override { OnUpdate(); }
  void onDispose() override;
  void stageChanged(bool onStage) override;
  bool takesPointer() const override { return false; }  // only its content does

 private:
  void added();
  void removed();
  void touched();
  void dragged(UI::Event* event);

  Ref<Component> frame_, contentPane_, modalWaitPane_;
  Ref<Element> closeButton_, dragArea_, contentArea_;
  bool modal_ = false, inited_ = false, wasShown_ = false;
  int requestingCmd_ = 0;
};

}  // namespace Tolvaran
