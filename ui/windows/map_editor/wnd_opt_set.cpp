/*
 * Edits one option, which either names a script template or carries a custom description. OnInit
 * lists the animations, and OnShowUpdate loads oldopt into the form. Both buttons end in answer(),
 * which passes oldopt to backaction and closes. confirm() first checks the name that the chosen
 * page needs and then changes the given option in place, or makes one.
 */
#include "ui/windows/map_editor/wnd_opt_set.h"

#include "assets/tf_mgr.h"
#include "npc/npc_animations.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/typed_number.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "world/rpg/rpg_elements.h"

namespace Tolvaran {

// Shown as a start and compared again in confirm(), so the text must be the same in both places,
// down to its spaces.
static constexpr const char* EmptyScript = "function(worker, target)  end";

Wnd_OptSet* Wnd_OptSet::DoShow(const Action<RPG_InteractiveOpt*>& back, OrNull<RPG_InteractiveOpt> oldopt) {
  auto dialog = make<Wnd_OptSet>();
  dialog->backaction = back;
  dialog->oldopt = oldopt;
  dialog->Show();
  return dialog;
}

void Wnd_OptSet::OnInit() {
  OneTimeDialog::OnInit();
  auto& ui = *UIInfo;
  ui.okButton()->onClick().set([this] { confirm(); });
  ui.cancelButton()->onClick().set([this] { answer(); });
  List<Str> names, values;
  // Only movements with a description are offered. The box shows the description, but its value is
  // the key in mapAnis.
  for (auto& [name, movement] : NpcAnimations::mapAnis)
    if (!movement->desc.empty()) {
      names.Add(TFMgr::Get(movement->desc));
      values.Add(name);
    }
  ui.m_box->set_items(names);
  ui.m_box->set_values(values);
}

void Wnd_OptSet::OnShowUpdate(const Objects& objs) {
  OneTimeDialog::OnShowUpdate(objs);
  auto& ui = *UIInfo;
  ui.scriptInput()->set_text(EmptyScript);
  ui.plainClickBox()->set_selected(oldopt && oldopt->defaultleft);
  if (!oldopt) return;
  auto custom = oldopt->custom;
  // A template name wins over a custom part; an option with neither opens on the template page.
  ui.m_state->set_selectedIndex(oldopt->scripttemplate.empty() && custom ? Custom : ScriptTemplate);
  ui.templateInput()->set_text(oldopt->scripttemplate);
  if (!custom) return;
  ui.captionInput()->set_text(custom->displayName);
  ui.iconInput()->set_text(custom->icon);
  ui.storyInput()->set_text(custom->mapstory);
  // An empty saved script leaves EmptyScript in the field.
  if (!custom->script.empty()) ui.scriptInput()->set_text(custom->script);
  ui.conditionInput()->set_text(custom->condition);
  ui.secondsInput()->set_text(formatText("{0}", custom->needt));
  ui.m_box->set_value(custom->ani);
  // A negative index means that the saved value is no key of the list; the first described
  // movement with that clip is then selected by its key.
  if (ui.m_box->get_selectedIndex() >= 0) return;
  for (auto& [name, movement] : NpcAnimations::mapAnis)  // earlier maps have the clip of an animation
    if (movement->ani == custom->ani && !movement->desc.empty()) return ui.m_box->set_value(name);
}

void Wnd_OptSet::answer() {
  if (backaction) backaction(oldopt);
  Hide();
}

void Wnd_OptSet::confirm() {
  auto& ui = *UIInfo;
  bool scripted = ui.m_state->get_selectedIndex() == ScriptTemplate;
  if (scripted && ui.templateInput()->get_text().empty()) return Prompt::tell(tr("脚本名字不能为空"));
  if (!scripted && ui.captionInput()->get_text().empty()) return Prompt::tell(tr("显示名字不能为空"));
  // Made only after the checks, so a refused form followed by cancel still answers null for a new
  // option.
  if (!oldopt) oldopt = new RPG_InteractiveOpt;
  oldopt->scripttemplate = scripted ? ui.templateInput()->get_text() : Str();
  // The custom part is rebuilt from the form or left out, so an option never keeps both a template
  // and a custom part.
  oldopt->custom = nullptr;
  oldopt->defaultleft = ui.plainClickBox()->get_selected();
  if (!scripted) {
    auto& custom = *(oldopt->custom = new RPG_InteractiveOpt_Custom);
    custom.displayName = ui.captionInput()->get_text();
    custom.icon = ui.iconInput()->get_text();
    custom.mapstory = ui.storyInput()->get_text();
    if (Str script = ui.scriptInput()->get_text(); script != EmptyScript) custom.script = script;  // or no story begins
    custom.condition = ui.conditionInput()->get_text();
    custom.ani = ui.m_box->get_value();
    // Text that is no number counts as 0, and -2 is raised to 0.
    custom.needt = std::max(parseTyped(ui.secondsInput()->get_text()).value_or(0), 0.f);
  }
  answer();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_opt_set.inc"
