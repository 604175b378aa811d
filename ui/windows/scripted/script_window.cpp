/*
 * Joins a window to an object of a script class and passes the window's events on to the object's
 * hooks. makeScript creates the object and gives it the window; before that, or if the class
 * doesn't exist, callHook does nothing. gameGoesOn compares the script state the object belongs to
 * with the current one, so hooks aren't called once that state has ended.
 */
#include "ui/windows/scripted/script_window.h"

#include "core/files/script_reach.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "lua/lua_mgr.h"
#include "lua/script_class.h"

namespace Tolvaran {

// Plain pointers that own nothing: the constructor enters a window and the destructor strikes it
// out.
static std::vector<ScriptWindow*> scriptWindows;

ScriptWindow::ScriptWindow() { scriptWindows.push_back(this); }
ScriptWindow::~ScriptWindow() { std::erase(scriptWindows, this); }

void ScriptWindow::disposeOfEnded() {
  // Goes through a copy, since disposing of a window can destroy it and so change the list during
  // the loop. The references keep each window alive until its turn.
  for (Ref window : std::vector<Ref<ScriptWindow>>(scriptWindows.begin(), scriptWindows.end()))
    if (!window->gameGoesOn()) Engine::guarded("the end of a script's window", [&] { window->Dispose(); });
}

LuaTable* ScriptWindow::makeScript(const char* module, const Str& name) {
  Ref<LuaTable> table = makeScriptClass(module, "NewClass", name);
  if (!table) return nullptr;
  LuaBase = make<GLuaTable>(table);
  LuaBase->Set("window", this);
  return table;
}

// The scripts end before the windows of their game.
bool ScriptWindow::gameGoesOn() const {
  auto scripts = LuaMgr::Instance ? LuaMgr::Instance->get_Env()->state() : nullptr;
  LuaTable* mine = LuaBase ? LuaBase->GetTable() : nullptr;
  // A window without a script object goes on as long as there is any script state.
  return scripts && (!mine || mine->slot.isOf(scripts));
}

void ScriptWindow::callHook(const char* hook, const Value& argument) {
  Ref<GLuaTable> script = LuaBase;  // the hook may dispose of the window
  if (script && gameGoesOn()) script->tell(hook, {argument});
}

void ScriptWindow::noteBearer() {
  if (LuaBase && ScriptActs::now()) LuaBase->runFor(scriptBearer);
}

void ScriptWindow::AddObj(Element* obj, float x, float y) {
  if (!get_contentPane()) throw std::logic_error("the window has no content to add to");
  get_contentPane()->addChild(obj);
  obj->setPosition(x, y);
  AddEventListener(obj);
}

void ScriptWindow::AddEventListener(Element* obj) {
  using enum UI::EventType;
  for (auto type : {Click, KeyDown, ClickLink, RightClick}) obj->on(type).add(this, &ScriptWindow::OnEventListener);
}

void ScriptWindow::OnShown(const Objects&) {
  noteBearer();
  callHook("OnShown");
}
void ScriptWindow::OnShowUpdate(const Objects&) {
  noteBearer();
  callHook("OnShowUpdate");
}
void ScriptWindow::OnHide() { callHook("OnHide"); }

void ScriptWindow::OnUpdate() {
  if (!gameGoesOn()) return HideImmediately();  // without pictures nobody else closes it
  callHook("OnUpdate", Engine::Time::realDelta());
  Window::OnUpdate();
}

void ScriptWindow::OnDispose() {
  // The member is emptied before the script is told, so a call that comes back in finds no script
  // and a second disposal doesn't repeat this.
  if (Ref<GLuaTable> script = std::exchange(LuaBase, nullptr)) script->Destory();
  Window::OnDispose();
}

Value Wnd_LuaWindowBase::CreateWindow(const Str& name) {
  return make<Wnd_LuaWindowBase>()->makeScript("Windows", name);
}

}  // namespace Tolvaran

#include "ui/windows/scripted/script_window.inc"
