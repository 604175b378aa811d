#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

class Graph;
class TextInput;

enum class PopupSide { Auto, Below, Above };

// The whole screen: windows, the dark sheet under modal ones, popups and tooltips.
class Root : public Component {
  GAME_CLASS(Root)
 public:
  static Root* instance();
  static void reset();  // a new one, for a new program or test

  void resize(int width, int height);       // of the screen, in pixels
  float get_unit() const { return unit_; }  // pixels of a unit
  // Screen points of the engine have their origin at the lowest left corner.
  Vec2 fromScreen(Vec2 engine) const;

  // Windows. The last child is on top.
  void showWindow(Component* window);  // adds it, or moves it to the top
  void hideWindow(Component* window);  // at once
  void bringToFront(Component* window);
  void bringToBack(Component* window) { setChildIndex(window, 0); }
  Component* get_topWindow() const;
  bool get_hasModalWindow() const;
  Graph* get_modalLayer() const { return modalLayer_; }
  HIDDEN void adjustModalLayer();  // below the topmost modal window
  bool LockBringTop = false, IgnoreModal = false;
  // The player has broken out of what scripts show: until he has closed his windows, no lock keeps him from them.
  HIDDEN bool brokenOut = false;

  // Popups close when something outside is pressed; that press does nothing else.
  void showPopup(Element* popup, Element* target = nullptr, PopupSide side = PopupSide::Auto);
  void togglePopup(Element* popup, Element* target = nullptr, PopupSide side = PopupSide::Auto);
  void hidePopup(Element* popup = nullptr);                              // with those opened after it; null: all
  bool get_hasAnyPopup() const { return !popups_.empty() || closing_; }  // yes until what closed it is released
  bool escape();                                                         // closes the popups; false when there is none
  void escapeReleased() { closing_ = false; }
  Vec2 popupPosition(Element* popup, Element* target, PopupSide side = PopupSide::Auto);

  void showTooltip(const Str& text, float delay = 0.1f);
  void showTooltipWindow(Element* tip);  // any component as the tip
  void hideTooltips();
  Element* get_openTip() const { return tip_; }
  bool showsNoTips = false, keepsTips = false;            // while set: none opens, none closes
  void set_keptByClick(Element* v) { keptByClick_ = v; }  // this tip stays until something outside it is pressed

  TextInput* get_focus() const;  // the game's keys rest while there is one
  void set_focus(OrNull<TextInput> v);

  HIDDEN std::function<void()> beforeUpdate;             // after the pointer's events
  HIDDEN std::function<void()> lateUpdate;               // after all movement: labels over things take their places
  HIDDEN std::function<void(Engine::Canvas&)> drawOver;  // above everything
  void update();
  HIDDEN void drawAll(Engine::Canvas& canvas);

 protected:
  friend class Pointer;
  Element* hitTest(Vec2 pixels);
  bool pressed(Element* target);  // true when the press only closes popups
  bool coversPopups(Element* target) const;
  void released();
  bool isRoot() const override { return true; }
  void react(Event&) override {}

 private:
  Root();
  void updateTips();
  void placeTip();
  void freePlayersWindows();
  Str tipFor(Element* owner) const;

  Ref<Graph> modalLayer_;
  std::vector<Ref<Element>> popups_;
  Ref<Element> tip_, plainTip_, tipOwner_, keptByClick_;
  Ref<Element> focus_;
  Str tipText_;
  bool isTipOfScript_ = false;
  double tipTime_ = 0, tipRenewed_ = 0;
  Vec2 tipPoint_;
  float unit_ = 1;
  bool closing_ = false;
};

}  // namespace Tolvaran::UI
