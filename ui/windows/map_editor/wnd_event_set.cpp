/*
 * Lets the maker of a map choose an event that fits one kind of element, give it a parameter and
 * write its Lua callback. OnInit fills the event box, and UpdateType() loads the template of the
 * chosen event. OnShowUpdate then puts the saved texts over that template. Both buttons end in
 * answer(), which hands oldevent back; confirm() first writes the form into it, so an event that
 * was passed in is changed in place.
 */
#include "ui/windows/map_editor/wnd_event_set.h"

#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "uikit/group.h"
#include "world/enums/rpg_element_type.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

Wnd_EventSet* Wnd_EventSet::DoShow(const Action<RPG_Event_Callback*>& back, OrNull<RPG_Event_Callback> oldopt,
                                   g_emRPG_Element_Type Element_Type) {
  auto dialog = make<Wnd_EventSet>();
  // OnInit and OnShowUpdate read these fields, so they are set before Show().
  dialog->backaction = back;
  dialog->oldevent = oldopt;
  dialog->Element_Type = Element_Type;
  dialog->Show();
  return dialog;
}

void Wnd_EventSet::OnInit() {
  OneTimeDialog::OnInit();
  auto& ui = *UIInfo;
  ui.okButton()->onClick().set([this] { confirm(); });
  ui.cancelButton()->onClick().set([this] { answer(); });
  // Parallel lists: the box shows a name, while get_value() gives the key into RPGMapMgr::Events.
  List<Str> names, values;
  for (auto& [name, def] : RPGMapMgr::Events)
    if (def->fits(Element_Type)) {
      names.Add(def->DisplayName);
      values.Add(name);
    }
  // Without its own entry the saved name could not be selected, and confirming would store another
  // event's name.
  if (oldevent && !values.Contains(oldevent->eventname)) {  // of a mod that is off
    names.Add(oldevent->eventname);
    values.Add(oldevent->eventname);
  }
  ui.m_box->set_items(names);
  ui.m_box->set_values(values);
  ui.m_box->set_selectedIndex(0);
  ui.m_box->onChanged().set([this] { UpdateType(); });
  // The index was set before the handler was attached, so the first template is loaded by hand.
  UpdateType();
}

void Wnd_EventSet::UpdateType() {
  auto def = RPGMapMgr::Events.get(UIInfo->m_box->get_value());
  if (!def) return;
  UIInfo->m_title2->set_text(def->PDisplayName.empty() ? tr("参数") : def->PDisplayName);
  UIInfo->parameterInput()->set_text(def->P);
  // A mod's template could go on below what the maker of the map sees of it, and he passes it on as his own.
  auto& script = *UIInfo->scriptInput();
  script.set_text(replaceAll(def->Callback.str(), "\r", ""));  // in a script a remark ends there, and no line
  // The height is that of the text just set; a template too tall for the field gives way to an
  // empty function.
  if (script.m_title->get_textHeight() > script.m_title->get_height()) script.set_text("function(it) end");
  UIInfo->parameterRow()->set_visible(!def->P.empty());
}

void Wnd_EventSet::OnShowUpdate(const Objects& objs) {
  OneTimeDialog::OnShowUpdate(objs);
  if (!oldevent) return;
  UIInfo->m_box->set_value(oldevent->eventname);
  // This overwrites the parameter and the script with the template, so the saved texts must follow
  // it.
  UpdateType();
  UIInfo->parameterInput()->set_text(oldevent->eventp);
  UIInfo->scriptInput()->set_text(oldevent->eventcallback);
}

void Wnd_EventSet::answer() {
  if (backaction) backaction(oldevent);
  Hide();
}

void Wnd_EventSet::confirm() {
  if (UIInfo->scriptInput()->get_text().empty()) return Prompt::tell(tr("Lua代码不能为空"));
  // Made only after the check, so cancelling a new event answers null.
  if (!oldevent) oldevent = new RPG_Event_Callback;
  oldevent->eventcallback = UIInfo->scriptInput()->get_text();
  oldevent->eventp = UIInfo->parameterInput()->get_text();
  oldevent->eventname = UIInfo->m_box->get_value();
  answer();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_event_set.inc"
