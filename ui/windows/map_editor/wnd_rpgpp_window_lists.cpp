// What a thing offers the player, which scripts listen to it, and the values that only adventures know.
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/windows/map_editor/editor_rows.h"
#include "ui/windows/map_editor/wnd_event_set.h"
#include "ui/windows/map_editor/wnd_opt_set.h"
#include "ui/windows/map_editor/wnd_rpgpp_window.h"
#include "ui/windows/panels/texts.h"
#include "world/enums/rpg_element_type.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace {

// Keys of the values that get special treatment below. They must match those in ThingExtras and in
// the stored values.
constexpr const char *Camp = "Camp", *MoveRoute = "MoveRoute", *LightFog = "LightFog", *LightFogDis = "LightFogDis";

Str campOf(Thing* thing) {
  // The start value of the camp row if none is stored; any camp but these two counts as "Kind".
  switch (thing->Camp) {
    case g_emFightCamp::Enemy: return "Enemy";
    case g_emFightCamp::None: return "Neutral";
    default: return "Kind";
  }
}

template <class T>
Ref<T> copyOf(const Ref<T>& original) {
  return original ? Ref<T>(new T(*original)) : nullptr;
}

Ref<RPG_InteractiveOpt> copyOfOption(RPG_InteractiveOpt* original) {
  // Copying the option alone would leave both sharing one custom part, and editing it would reach
  // the map before the player saves.
  Ref<RPG_InteractiveOpt> copy = new RPG_InteractiveOpt(*original);
  copy->custom = copyOf(original->custom);
  return copy;
}

}  // namespace

// --- Values

void Wnd_RPGPPWindow::addValues(const PropertyTarget& target) {
  auto npc = as<Npc>(target.thing.get());
  // Only values that fit the element's type get a row, and a person with bDaNeng set gets none for
  // the camp.
  for (auto& [key, def] : RPGMapMgr::ThingExtras)
    if (def->fits(Element_Type) && !(key == Camp && npc && npc->bDaNeng)) addValue(target, key, *def);
  // Has to wait until all rows exist, since a condition can name a row that comes later.
  enableByConditions();
}

void Wnd_RPGPPWindow::addValue(const PropertyTarget& target, const Str& key, RPGThingDef& def) {
  Thing* thing = target.thing;
  Str value = target.object->LuaPostProcessing.get(key);
  // A stored value has precedence. Without one, the camp is read from the thing itself and other
  // values come from their definition.
  if (value.isNull()) value = key == Camp ? campOf(thing) : def.GetDefaultValue(thing);
  auto write = [key](PropertyTarget& it, View& row) {
    it.object->LuaPostProcessing[key] = valueOf(row);
    return true;
  };
  if (key == MoveRoute) {
    // The choices are the routes the map has now. If the stored route is gone, addChoice falls
    // back to "None", the first entry.
    List<Str> names{tr("无")}, values{"None"};
    for (auto& path : RPGMapMgr::Instance->info().PointPaths) {
      names.Add(path->pathName);
      values.Add(path->pathName);
    }
    addChoice(key, def.DisplayName, names, values, value, write);
  } else if (!def.Values.empty()) {
    View& view =
        addChoice(key, def.DisplayName, def.ValuesDesc.empty() ? def.Values : def.ValuesDesc, def.Values, value, write);
    // Set after addChoice has filled in the value, so that only later changes reach choiceChanged.
    view.m_box->onChanged().set([this, key] { choiceChanged(key); });
  } else {
    // A distance of 0, or text that does not begin with a number, is shown as the vision radius of
    // the thing's kind: "0" with a radius of 8 becomes "8".
    if (key == LightFogDis && std::atoi(value.str().c_str()) == 0) value = formatText("{0}", thing->def->VisionRadius);
    View& view = addText(key, def.DisplayName, value, write);
    // Digits only, so neither a sign nor a decimal point can be typed.
    if (def.ValueType == "Int") view.input()->m_title->set_restrict("[0-9]");
  }
}

void Wnd_RPGPPWindow::choiceChanged(const Str& key) {
  // Choosing another camp sets the light to "1", whatever the row said before. The conditions are
  // checked after that, as they may depend on it.
  if (Row* light = key == Camp ? rowOf(LightFog) : nullptr) light->view->m_box->set_value("1");
  enableByConditions();
}

// A row may depend on what others say.
void Wnd_RPGPPWindow::enableByConditions() {
  auto stored = PropertyTarget::of(m_curthing).object->LuaPostProcessing;
  RPGThingDefCOne::Test holds = [&](RPGThingDefCOne* one, const Value&) {
    // What is on the screen counts before what is stored, so rows react before saving. The stored
    // value serves for keys without a row.
    Row* row = rowOf(one->k);
    return (row ? valueOf(*row->view) : stored.get(one->k)) == one->v;
  };
  // Disabling only bars the input; Save writes such a row like the others.
  for (auto& row : rows_)
    if (auto def = RPGMapMgr::ThingExtras.get(row.key); def && def->Condition)
      row.view->set_enabled(def->Condition->Check({}, holds));
}

// --- Options

void Wnd_RPGPPWindow::addSystemOptions(const PropertyTarget& target) {
  using Tick = UI::InGame::UI_CCheckbox;
  auto has = [](RPG_Element_InteractiveObject& object, const Str& name) {
    return std::ranges::any_of(object.opts, [&](auto& option) { return option->templateName == name; });
  };
  std::vector<std::pair<Str, RPGOptDef*>> fitting;
  for (auto& [name, def] : RPGMapMgr::Opts)
    if (def->HideInUi < 1 && def->fits(Element_Type)) fitting.emplace_back(name, def.get());
  // Without a fitting option there is no row at all, and saving leaves the system options as they
  // are.
  if (fitting.empty()) return;
  View& view = add(Ticks, "ops", tr("系统互动按钮"), [has](PropertyTarget& it, View& row) {
    it.object->MakeOptsNotNull();
    for (int i = 0; i < row.ticks()->get_childCount(); ++i) {
      auto tick = as<Tick>(row.ticks()->getChildAt(i));
      Str name = tick->get_data().toText();
      // Only differences are written, so an option that stays keeps its object and settings. The
      // comparison is made with each target's own options, not with those of the thing that was
      // listed.
      if (tick->get_selected() == has(*it.object, name)) continue;
      if (tick->get_selected())
        it.object->AddOpt(make<RPG_InteractiveOpt>(name));
      else
        it.object->opts.RemoveAll([&](auto& option) { return option->templateName == name; });
    }
    return true;
  });
  view.ticks()->removeChildrenToPool();
  for (auto& [name, def] : fitting) {
    auto tick = as<Tick>(view.ticks()->addItemFromPool());
    tick->set_title(def->DisplayName);
    // The tick shows the display name, so the name needed for writing travels in its data.
    tick->set_data(name);
    tick->set_selected(has(*target.object, name));
  }
}

void Wnd_RPGPPWindow::addOwnOptions(const PropertyTarget& target) {
  // An empty template name marks the maker's own options. They are edited as copies, so cancelling
  // leaves the map untouched.
  cusopts = List<Ref<RPG_InteractiveOpt>>::make();
  for (auto& option : target.object->opts)
    if (option->templateName.empty()) cusopts.Add(copyOfOption(option));
  View& view = add(Options, "cusops", tr("自定义互动按钮"), [this](PropertyTarget& it, View&) {
    RPGMapMgr::addUsualOptions(it.thing, it.object);
    // The maker's own come first in the adventure, too.
    auto former = std::exchange(it.object->opts, List<Ref<RPG_InteractiveOpt>>::make());
    // Copied once more for each target, or several selected things would share one option object.
    for (auto& option : cusopts) it.object->AddOpt(copyOfOption(option));
    for (auto& option : former)
      if (!option->templateName.empty()) it.object->AddOpt(option);
    return true;
  });
  showOwnOptions(view);
}

void Wnd_RPGPPWindow::showOwnOptions(View& view) {
  auto& list = *view.options();
  list.removeChildrenToPool();
  auto edit = [this, view = Ref(&view)](OrNull<RPG_InteractiveOpt> old) {
    auto take = [this, view](RPG_InteractiveOpt* option) {
      // Null adds nothing, and an option that was edited in place is already in the list. The rows
      // are redrawn either way, as its name may have changed.
      if (option && !cusopts.Contains(option)) cusopts.Add(option);
      showOwnOptions(*view);
    };
    Wnd_OptSet::DoShow(take, old);
  };
  for (auto& option : cusopts) {
    // Such an option has no name to show. It gets no row but stays in cusopts and is written back.
    if (option->scripttemplate.empty() && !option->custom) continue;
    Str name = option->scripttemplate.empty() ? option->custom->displayName : option->scripttemplate;
    auto row = addEditorRow(list, name, EditorRowKind::Entry);
    row->button()->onClick().set([edit, option = Ref(option)] { edit(option); });
    row->deleteButton()->onClick().set([this, view = Ref(&view), option = Ref(option)] {
      // Removes the working copy only; the map loses the option on Save.
      cusopts.Remove(option);
      showOwnOptions(*view);
    });
  }
  addPlusRow(list, [edit] { edit(nullptr); });
}

// --- Events

void Wnd_RPGPPWindow::addEvents(const Str& caption, RPG_Event_Callbacks* stored) {
  callbacks = List<Ref<RPG_Event_Callback>>::make();
  if (stored)
    for (auto& callback : stored->callbacks) callbacks.Add(copyOf(callback));
  View& view = add(Events, "event", caption, [this](PropertyTarget& it, View& row) {
    // A thing keeps its callbacks in its object, a trap in its element. The whole set is replaced,
    // so callbacks deleted in the window vanish from the target as well.
    auto& kept = it.object ? it.object->callbacks : it.element->callbacks;
    kept = new RPG_Event_Callbacks;
    kept->scriptcallback = row.input()->get_text();
    // New copies for each target keep several things from sharing a callback.
    for (auto& callback : callbacks) kept->AddCallback(copyOf(callback));
    return true;
  });
  view.m_xtitle->set_text(tr("系统回调"));
  view.input()->set_text(stored ? stored->scriptcallback : Str(""));
  showEvents(view);
}

void Wnd_RPGPPWindow::showEvents(View& view) {
  auto& list = *view.callbacks();
  list.removeChildrenToPool();
  auto edit = [this, view = Ref(&view)](OrNull<RPG_Event_Callback> old) {
    auto take = [this, view](RPG_Event_Callback* callback) {
      // As with the options, a callback edited in place is not added a second time.
      if (callback && !callbacks.Contains(callback)) callbacks.Add(callback);
      showEvents(*view);
    };
    Wnd_EventSet::DoShow(take, old, Element_Type);
  };
  for (auto& callback : callbacks) {
    auto def = RPGMapMgr::Events.get(callback->eventname);
    // An event that has no definition is shown under its stored name, so it can still be opened or
    // deleted.
    auto row = addEditorRow(list, def ? def->DisplayName : callback->eventname, EditorRowKind::Entry);
    row->button()->onClick().set([edit, callback = Ref(callback)] { edit(callback); });
    row->deleteButton()->onClick().set([this, view = Ref(&view), callback = Ref(callback)] {
      callbacks.Remove(callback);
      showEvents(*view);
    });
  }
  // Null tells the editor to begin a new callback.
  addPlusRow(list, [edit] { edit(nullptr); });
}

}  // namespace Tolvaran
