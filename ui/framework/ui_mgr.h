#pragma once
#include <deque>

#include "core/object/dict.h"
#include "game/i_manager_module.h"
#include "ui/framework/ui_wnd.h"

namespace Tolvaran {

class WndSetting : public Object {
  GAME_CLASS(WndSetting)
 public:
  Str eWndID;
  int eLayer = 0;
  Str szRes;  // what the window is made from
};

// The table of screen windows.
class UiSetting : public IManagerModule {
  GAME_CLASS(UiSetting)
 public:
  void InitConfig() override;
  void Init() override {}
  void Destroy() override {}
  static WndSetting* GetWndSetting(const Str& eWndID);  // throws for an unknown window

 private:
  static inline Dict<Str, Ref<WndSetting>> dictSetting;
};

struct UILoader {
  // Makes the window of a resource and tells UIMgr, at once or later.
  static inline std::function<void(const Str& szRes)> LoadUiRes = [](const Str&) {};
};

// Opens screen windows, always in the order in which they were asked for, and stacks them by layers.
class UIMgr : public Object {
  GAME_CLASS(UIMgr)
 public:
  static void OpenUI(const Str& eWndID, const List<Value>& aObjs = {}) { OpenDynmicWnd(eWndID, {}, aObjs); }
  // The same window can be open several times under different keys.
  static void OpenDynmicWnd(const Str& eWndID, const Str& szDynmicKey, const List<Value>& aObjs = {});
  static void CloseUI(const Str& eWndID, const Str& szDynmicKey = {});
  static void OnUILoadFinish(UIWnd* cWnd);
  static Str CreateWndName(const Str& eWndID, const Str& szDynmicKey);
  static UIWnd* find(const Str& name);
  static void reset();

 private:
  struct Request {
    Str name, id;
    int layer;
    List<Value> objs;
  };
  struct Open {
    Str name;
    int layer;
    Ref<UIWnd> window;
  };
  static void open(const Request& request, UIWnd* window);

  static inline std::deque<Request> queue_;
  static inline std::vector<Ref<UIWnd>> loaded_;  // before it was their turn
  static inline std::vector<Open> open_;          // in the order of opening
};

}  // namespace Tolvaran
