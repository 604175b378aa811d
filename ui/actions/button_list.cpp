/*
 * Builds the lists of action buttons for a selected thing or area. ButtonList puts each button
 * into a numbered slot, and the Row it returns fills in the button's callbacks through chained
 * calls. The callbacks get a thing and an area; subject picks the one that fits T, so conditions
 * and actions can be written against a concrete type. Order in a chain matters: when adds to
 * earlier conditions, while does, done and the calls built on them replace what was set before.
 * Functions near the end switch the UI into modes for picking a target or a place.
 */
#include "ui/actions/button_list.h"
#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/ritual_commands.h"

namespace Tolvaran::Actions {

// T decides at compile time which of the two is used; the other is not looked at and may be null.
template <class T>
static T& subject(Thing* t, AreaBase* area) {
  if constexpr (std::is_base_of_v<Thing, T>)
    return expected<T>(t);
  else
    return expected<T>(area);
}

template <class T, class F>
static auto ofSelection(F f) {
  return [f](Thing* t, AreaBase* area) { return f(subject<T>(t, area)); };
}

static bool commandExists(const Str& name) { return CommandMgr::m_mapCMDTypes.ContainsKey(name); }

// --- Rows ---

template <class T>
Row<T>& Row<T>::when(const Test& test) {
  // Wraps the test set so far, so all have to hold. Earlier ones run first and stop the rest,
  // which lets a later test rely on an earlier one.
  b_->IsVaild = [before = b_->IsVaild, test](Thing* t, AreaBase* area) {
    return before(t, area) && test(subject<T>(t, area));
  };
  return *this;
}
template <class T>
Row<T>& Row<T>::enabled(const Test& test, const char* refusal) {
  // Replaces both callbacks. EnableInfo is also set by refuses, so the later of the two calls
  // determines the text.
  b_->IsEnable = ofSelection<T>(test);
  b_->EnableInfo = [refusal](Thing*) { return *refusal ? TFMgr::Get(refusal) : Str(); };
  return *this;
}
template <class T>
Row<T>& Row<T>::note(const char* text) {
  b_->Desc += "\n" + TFMgr::Get(text);
  return *this;
}

template <class T>
Row<T>& Row<T>::refuses(const std::function<const char*(T&)>& why) {
  // Sets just the reason, not whether the button is enabled. Without a thing the reason is empty.
  b_->EnableInfo = [why](Thing* t) { return t ? TFMgr::Get(why(subject<T>(t, nullptr))) : Str(); };
  return *this;
}
template <class T>
Row<T>& Row<T>::done(const Test& test) {
  return b_->IsActed = ofSelection<T>(test), *this;
}
template <class T>
Row<T>& Row<T>::does(const Deed& deed) {
  return b_->Act = ofSelection<T>(deed), *this;
}

template <class T>
Row<T>& Row<T>::pointsAt(const std::function<Thing*(T&)>& target) {
  b_->GetTargetPos = ofSelection<T>([target](T& x) {
    auto aim = target(x);
    return aim ? List<Vec3>{aim->get_ViewPos()} : List<Vec3>();
  });
  return *this;
}

template <class T>
Row<T>& Row<T>::pointsAtAll(const std::function<std::vector<Thing*>(T&)>& targets) {
  b_->GetTargetPos = ofSelection<T>([targets](T& x) {
    auto places = List<Vec3>::make();
    for (Thing* target : targets(x)) places.Add(target->get_ViewPos());
    return places;
  });
  return *this;
}

template <class T>
Row<T>& Row<T>::shows(const char* command) {
  // The button is lit while an order of this name stands, but it points only at orders that are
  // still valid. A command type that is not registered hides the row.
  b_->IsActed = [command](Thing* t, AreaBase*) { return hasOrder(expected<Thing>(t), command); };
  b_->GetTargetPos = [command](Thing* t, AreaBase*) {
    List<Vec3> places;
    for (auto& order : expected<Thing>(t).CheckCommand(command, true))
      if (order->m_bValid) places.Add(order->get_Pos());
    return places;
  };
  return when([command](T&) { return commandExists(command); });
}

template <class T>
Row<T>& Row<T>::toggles(const char* command, const Deed& begin, Cancelling how) {
  // adds_ is copied here, so it has to be set earlier in the chain. A click begins an order if
  // none stands, or a further one if adds is set and shift is held; otherwise it cancels. With
  // three orders standing, OneOrder finishes just the first, while the other settings call
  // RemoveCommand for the name.
  b_->Act = [command, begin, how, adds = adds_](Thing* t, AreaBase* area) {
    T& who = subject<T>(t, area);
    auto orders = t->CheckCommand(command, true).copy();
    if (orders.empty() || (adds && shiftHeld())) return begin(who);
    how == OneOrder ? orders[0]->FinishCommand(true) : t->RemoveCommand(command);
  };
  return shows(command);
}

template <class T>
Row<T>& Row<T>::picks(Order type) {
  // Holds the button, not its icon, so an icon or PicksOn set later in the chain still counts at
  // the click.
  b_->Act = [type, button = b_](Thing* t, AreaBase* area) {
    const Str& icon = button->PointerIcon.empty() ? button->Icon : button->PointerIcon;
    subject<T>(t, area);
    pickTarget(t, type, icon, button->PicksOn);
  };
  return *this;
}

template <class T>
Row<T>& Row<T>::picks(Order type, const char* command, Cancelling how) {
  // The inner picks sets Act, and a copy of it becomes the begin step; only then does toggles
  // overwrite Act with the version that also cancels.
  toggles(
      command, [pick = picks(type).b_->Act](T& x) { pick(as<Thing>(&x), nullptr); }, how);
  if (how != OrdersAndPicking) return *this;
  b_->Act = [type, command, toggle = b_->Act, adds = adds_](Thing* t, AreaBase* area) {
    subject<T>(t, area);
    // Has to be worked out before toggle runs, which cancels the very orders it looks for. When
    // the click took them back, a picking mode that is still active is asked to check whether to
    // quit.
    bool takesBack = !(adds && shiftHeld()) && !t->CheckCommand(command, true).empty();
    toggle(t, area);
    auto aiming = as<UILogicMode_IndividualCommand>(UILogicMgr::Instance->GetCurMode());
    if (takesBack && aiming) aiming->CheckQuitMode(t, type);
  };
  return *this;
}

template <class T>
Row<T>& Row<T>::simpleAction(const char* flag, const std::function<void(T&, const Str&)>& begin) {
  // Different actions share the command SimpleAction, so the flag tells them apart. begin has to
  // give the new command the flag it receives, or the button neither lights up nor cancels.
  auto running = [flag](T& x) {
    auto action = as<CommandSimpleAction>(as<Thing>(&x)->CheckCommandSingle("SimpleAction", true));
    return action && action->Flag == flag ? action : nullptr;
  };
  return done(running).does([=](T& x) { running(x) ? running(x)->FinishCommand(true) : begin(x, flag); });
}

// --- Lists ---

// An order can read otherwise than what somebody does: "Bury", but "Burying". Its tip can say more than its name.
static Str worded(const char* use, const char* name) {
  // A result equal to the key is taken as no entry, and the plain name is used: without an entry
  // for "order:拆除", the button shows the translation of 拆除.
  const Str key = std::string(use) + name, text = TFMgr::Get(key);
  return text == key ? TFMgr::Get(name) : text;
}

template <class T>
Row<T> ButtonList<T>::put(int place, ThingUIActionBntBase* button, const char* name, const char* desc,
                          const char* icon) {
  auto& taken = buttons_[place - 1];
  // A place given twice ends in an exception naming both buttons. Places count from 1 and slots
  // from 0, so place 4 is index 3.
  if (taken) throw std::logic_error(std::string(name) + " has the place of " + taken->Name.str());
  taken = button;
  button->index = place - 1;
  button->Name = worded("order:", name);
  button->Desc = worded("tip:", desc);
  // "hand" becomes res/Sprs/ui/icon_hand, while a name with a slash is used unchanged as a full
  // path.
  button->Icon = std::strchr(icon, '/') ? Str(icon) : Str(std::string("res/Sprs/ui/icon_") + icon);
  return Row<T>(button);
}

template <class T>
Row<T> ButtonList<T>::add(int place, const char* name, const char* desc, const char* icon) {
  return put(place, new ThingUIActionBntBase, name, desc, icon);
}

template <class T>
Row<T> ButtonList<T>::addCommand(int place, const char* command, const List<Str>& links, const char* name,
                                 const char* desc, const char* icon) {
  auto button = new ThingUICommandDefine::ThingUIActionBntCMD(command, {}, links);
  return put(place, button, name, desc, icon)
      .when([command](T&) { return commandExists(command); })
      .does([button](T& x) { button->DoAct(as<Thing>(&x), nullptr); });
}

template <class T>
void addSpiritButtons(ButtonList<T>& list, Cancelling how) {
  auto alive = [](T& t) { return TongLingMgr::Instance->IsJingGuai(t.ID); };
  // Returns a reference so that does can write through it. The data is read without a null test,
  // so rows using it need when(alive).
  auto confined = [](T& t) -> int& { return TongLingMgr::Instance->GetTongLingData(t.ID)->nomove; };
  // pointsAt has to follow picks, which sets positions of its own: the row then points at the
  // order's target.
  list.add(2, "吞食", "让精怪吞食一个物品。", "fangzhiwupin01")
      .notEnemies()
      .addsUnmarked()
      .pointer("zhuangbeidaoju01")
      .when(alive)
      .picks(Order::JGTunShi, "JGTunShi", how)
      .pointsAt([](T& t) {
        auto order = as<CommandJGTunShi>(t.CheckCommandSingle("JGTunShi"));
        return order ? order->get_target() : nullptr;
      });
  // A click turns nomove from 0 to 1, and from 1 or more back to 0.
  list.add(3, "禁足", "让精怪禁止移动。", "fangzhiwupin01")
      .notEnemies()
      .when(alive)
      .enabled([](T&) { return RuntimeVar::get_Var()->FreeJG < 1; }, "受到天道异动的影响，无法禁足通灵物!")
      .done([=](T& t) { return confined(t) > 0; })
      .does([=](T& t) { confined(t) = confined(t) < 1; });
}

// The templates are defined in a source file, so a type used from another one needs its
// instantiation here, or linking fails.
template class Row<Npc>;
template class Row<BuildingThing>;
template class Row<ItemThing>;
template class Row<PlantThing>;
template class Row<AreaBase>;
template class ButtonList<Npc>;
template class ButtonList<BuildingThing>;
template class ButtonList<ItemThing>;
template class ButtonList<PlantThing>;
template class ButtonList<AreaBase>;
template void addSpiritButtons(ButtonList<BuildingThing>&, Cancelling);
template void addSpiritButtons(ButtonList<ItemThing>&, Cancelling);
template void addSpiritButtons(ButtonList<PlantThing>&, Cancelling);

// --- What many buttons do ---

void pickTarget(Thing* who, Order type, const Str& icon, bool shift, const Value& parameter) {
  // The entry is made just to carry the icon to the new mode.
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = icon;
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, entry, shift, {who, type, parameter});
}

// There is one slot, so a new callback replaces the one before.
void onCancel(const Action<>& back) { UILogicMgr::Instance->afterCancelling = back; }

void pickCellByScript(const char* purpose, Thing* thing, bool shift, const Str& icon) {
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = icon;
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Lua, entry, shift, {purpose, thing});
}

void moveBuilding(BuildingThing* building, ItemThing* packed) {
  // Name and material are read from building, so it must not be null, even when packed is given.
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Build, nullptr, false,
                                   {building->def->Name, building->StuffDef, building, packed});
}

bool outsideFights() { return World::Instance->GameMode != g_emGameMode::Fight; }
bool shiftHeld() { return Engine::Input::held(Engine::KeyCode::LeftShift); }
bool hasOrder(Thing& t, const char* command) { return t.CheckCommandSingle(command, true); }

}  // namespace Tolvaran::Actions
