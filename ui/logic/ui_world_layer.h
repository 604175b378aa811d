#pragma once
// Lies under the whole interface and turns the pointer into places and cells of the map.
#include "engine/input/pointer.h"

namespace Tolvaran {

class UILogicMgr;

class UI_WorldLayer : public Engine::Component,
                      public Engine::PointerDownHandler,
                      public Engine::PointerClickHandler,
                      public Engine::BeginDragHandler,
                      public Engine::DragHandler,
                      public Engine::EndDragHandler,
                      public Engine::ScrollHandler {
  GAME_CLASS(UI_WorldLayer)
 public:
  HIDDEN static inline Engine::Handle<UI_WorldLayer> Instance;
  static UI_WorldLayer* get_Instance() { return Instance; }
  static UI_WorldLayer* open();  // makes the one of this scene

  Vec3 MousePostion;  // on the map's picture
  int MouseGridKey = -1;
  bool OnDownState = false;  // pressed, not yet clicked

  // How far above its cell one sees, and picks, what stands there: rocks and walls show their upper side.
  HIDDEN static float heightAt(int x, int y);

  void DoUpdateKey();
  HIDDEN void lookAt(Vec2 screen);

  HIDDEN void OnPointerDown(const Engine::PointerEvent& event) override;
  HIDDEN void OnPointerClick(const Engine::PointerEvent& event) override;
  HIDDEN void OnBeginDrag(const Engine::PointerEvent& event) override;
  HIDDEN void OnDrag(const Engine::PointerEvent& event) override;
  HIDDEN void OnEndDrag(const Engine::PointerEvent& event) override;
  HIDDEN void OnScroll(const Engine::PointerEvent& event) override;

 protected:
  void onCreate() override;
  void onFrame() override;
  void onLateFrame() override;

 private:
  using Notice = void (UILogicMgr::*)(Vec3, int, int);
  void tell(Notice notice, int button, Vec2 screen);
  Vec3 placeOfDrag(int button) const;
  void followView();

  Vec2 pointer_;  // on the screen; stays while the mouse is locked
  Vec3 seenFrom_;
};

}  // namespace Tolvaran
