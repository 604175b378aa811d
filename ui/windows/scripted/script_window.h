#pragma once
#include "core/script/g_lua_table.h"
#include "ui/framework/window.h"

namespace Tolvaran {

// A window that a script holds and drives. Its hooks go to the script's object, which knows it as self.window.
class ScriptWindow : public Window {
  GAME_CLASS(ScriptWindow)
 public:
  ScriptWindow();
  ~ScriptWindow() override;
  HIDDEN static void disposeOfEnded();  // once their scripts have ended, nobody else does

  Ref<GLuaTable> LuaBase;  // null if the script has no such class

  void AddObj(Element* obj, float x, float y);
  void AddEventListener(Element* obj);  // its clicks, keys and links reach "OnEventListener"
  void OnEventListener(UI::Event* context) { callHook("OnEventListener", context); }

  void OnShown(const Objects& objs) override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void OnDispose() override;

 protected:
  LuaTable* makeScript(const char* module, const Str& name);
  void callHook(const char* hook, const Value& argument = {});

 private:
  bool gameGoesOn() const;
  void noteBearer();  // whoever shows it
};

// Empty: the script gives it its content. Its classes are those of the module "Windows".
class Wnd_LuaWindowBase : public ScriptWindow {
  GAME_CLASS(Wnd_LuaWindowBase)
 public:
  static Value CreateWindow(const Str& name);  // the script's object
  void Init(const Str& name) { makeScript("Windows", name); }
  void OnInit() override { callHook("Init"); }
};

}  // namespace Tolvaran
