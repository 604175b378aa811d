/*
 * Edits one thing or one trap as a list of rows. Listing turns the target into a PropertyTarget
 * and adds rows, each with a function that can write its value into a target. Input stays in the
 * rows until Save runs these functions, first on the open thing and then on others that are
 * selected. OnUpdate compares the selection with the last one seen and moves the window to another
 * thing, closes it or shows the boxes for several things.
 */
#include "ui/windows/map_editor/wnd_rpgpp_window.h"
#include "map/areas/area_mgr.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/map_editor/map_tools.h"

#include "defs/enums/thing_type.h"
#include "map/areas/area_base.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/population/race_def.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/typed_number.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/windows/map_editor/wnd_trap_set.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "world/enums/rpg_element_type.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

static List<Ref<Thing>> selected() { return UILogicMgr::Instance->BasicMode->SelectThings; }
// Null stands for an empty selection, on which OnUpdate does not move the window.
static Thing* firstOf(const List<Ref<Thing>>& things) { return things.empty() ? nullptr : things[0].get(); }

void Wnd_RPGPPWindow::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->saveButton()->onClick().set([this] { Save(); });
  UIInfo->cancelButton()->onClick().set([this] { Hide(); });
  openOverMap(*this);
}

void Wnd_RPGPPWindow::DoShowOrUpdate(OrNull<Thing> thing, OrNull<AreaBase> area) {
  // Exactly one of the two must be given; both or neither is ignored. So is the target that is
  // already open, which keeps the typed text.
  if (bool(thing) == bool(area) || (thing && m_curthing == thing) || (area && m_curarea == area)) return;
  m_curthing = thing;
  m_curarea = area;
  ShowOrUpdate();
}

void Wnd_RPGPPWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Null when the window was opened through DoShowOrUpdate, which has set the target itself.
  if (auto thing = openedWith<Wnd_RPGPPWindow>(objs)) {
    if (thing == m_curthing) return;  // what was typed stays
    m_curthing = thing;
    m_curarea = nullptr;
  }
  // The rows are first made as for one thing. If several are selected, the next OnUpdate notices
  // the difference and switches them.
  IsMul = false;
  // Remembering the present selection keeps OnUpdate from taking it for a new one and leaving a
  // trap that was just opened.
  firstSelected_ = firstOf(selected());
  UpList();
}

void Wnd_RPGPPWindow::OnHide() {
  // With the targets cleared, DoShowOrUpdate does not turn the same thing away at the next
  // opening.
  m_curthing = nullptr;
  m_curarea = nullptr;
  SingletonWindowEx::OnHide();
}

// The window follows the selection; from a trap it goes on once there is a new one.
void Wnd_RPGPPWindow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto things = selected();
  Thing* first = firstOf(things);
  // The exchange comes before the tests, so a change of selection counts as new in one update
  // only.
  bool isNew = std::exchange(firstSelected_, first) != first;
  // With A and B selected and A open, deselecting A moves the window to B. An empty selection
  // leaves it where it is.
  if (first && (m_curthing ? !things.Contains(m_curthing) : isNew)) return DoShowOrUpdate(first, nullptr);
  // A thing that has become invalid or a trap that is no longer registered closes the window.
  if (m_curthing ? !m_curthing->IsValid : m_curarea && !AreaMgr::Instance->FindAreaByID(m_curarea->ID)) return Hide();
  bool several = things.Count() > 1;
  // Only the step between one and several things resets the ticks. Going from two to three keeps
  // them.
  if (std::exchange(IsMul, several) == several) return;
  for (auto& row : rows_) {
    row.view->m_Mul->set_selectedIndex(several);
    row.view->forAllBox()->set_selected(false);
  }
}

// --- The rows

Wnd_RPGPPWindow::View& Wnd_RPGPPWindow::add(Page page, const Str& key, const Str& caption, const Write& write) {
  // A view from the pool still has the state of its last use, so page, ticks, enabling, input
  // limits and the change handler are all set again here. Callers add their own limits and
  // handlers afterwards.
  Ref view = as<View>(UIInfo->properties()->addItemFromPool());
  view->m_type->set_selectedIndex(page);
  view->m_Mul->set_selectedIndex(IsMul);
  view->forAllBox()->set_selected(false);
  view->set_title(caption);
  view->set_data(key);
  view->set_enabled(true);
  view->input()->m_title->set_restrict("");
  view->m_box->onChanged().clear();
  rows_.push_back({key, view, write});
  return *view;
}

Wnd_RPGPPWindow::View& Wnd_RPGPPWindow::addText(const Str& key, const Str& caption, const Str& value,
                                                const Write& write) {
  View& view = add(Text, key, caption, write);
  view.input()->set_text(value);
  return view;
}

Wnd_RPGPPWindow::View& Wnd_RPGPPWindow::addChoice(const Str& key, const Str& caption, const List<Str>& items,
                                                  const List<Str>& values, const Str& value, const Write& write) {
  View& view = add(Choice, key, caption, write);
  view.m_box->set_items(items);
  view.m_box->set_values(values);
  // A value that is not among the choices shows the first one, and saving then stores that first
  // one.
  if (values.Contains(value))
    view.m_box->set_value(value);
  else
    view.m_box->set_selectedIndex(0);
  return view;
}

Str Wnd_RPGPPWindow::valueOf(const View& view) {
  // The page number kept in the view tells where the value is. On a row with two texts this reads
  // the first only.
  return view.m_type->get_selectedIndex() == Choice ? view.m_box->get_value() : view.input()->get_text();
}

Wnd_RPGPPWindow::Row* Wnd_RPGPPWindow::rowOf(const Str& key) {
  // The pointer leads into rows_ and is good until a row is added or the list is cleared. Null
  // means the row is not listed.
  auto found = std::ranges::find(rows_, key, &Row::key);
  return found == rows_.end() ? nullptr : &*found;
}

void Wnd_RPGPPWindow::UpList() {
  rows_.clear();
  UIInfo->properties()->removeChildrenToPool();
  // Stays None for a thing that has no object in the adventure, as listThing returns before
  // setting it.
  Element_Type = g_emRPG_Element_Type::None;
  if (m_curthing) listThing(PropertyTarget::of(m_curthing));
  if (m_curarea) listArea(PropertyTarget::of(m_curarea));
}

// A thing without a name of its own keeps that of its kind, in every language.
static bool writeName(PropertyTarget& target, const Str& name) {
  if (name != target.thing->GetName()) target.thing->SetName(name);
  return true;
}

void Wnd_RPGPPWindow::listThing(const PropertyTarget& target) {
  Thing* thing = target.thing;
  if (auto npc = as<Npc>(thing))
    listPerson(npc);
  else
    addText("displayname", tr("显示名称"), thing->GetName(),
            [](PropertyTarget& it, View& row) { return writeName(it, valueOf(row)); });
  addIdentity(target.identity);
  if (!target.object) return;
  // The type must be known before the rows below are made, because values, options and events are
  // chosen by it.
  Element_Type = RPGMapMgr::GetThingRPGType(thing);
  // Comes before the option rows, so that they show the object with its usual options.
  RPGMapMgr::addUsualOptions(thing, target.object);
  addValues(target);
  addSystemOptions(target);
  addOwnOptions(target);
  addEvents(tr("Lua回调类名"), target.object->callbacks);
}

void Wnd_RPGPPWindow::addIdentity(RPG_Element_Identity* identity) {
  for (auto [key, caption, text] :
       {std::tuple("nick", "别名", &RPG_Element_Identity::nick), {"group", "组名", &RPG_Element_Identity::group}})
    addText(key, tr(caption), identity ? identity->*text : Str(""), [text](PropertyTarget& it, View& row) {
      // A target without an identity is passed over and still counts as written, so it does not
      // keep the window open.
      if (it.identity) it.identity.get()->*text = valueOf(row);
      return true;
    });
}

// --- People

static bool writeNames(PropertyTarget& target, const Str& family, const Str& given) {
  auto npc = as<Npc>(target.thing.get());
  // Others in a mixed selection have no such names, which is no reason to refuse the save.
  if (!npc) return true;
  // Both parts are needed. The false result keeps the window open, while the other rows are still
  // written.
  if (family.empty() || given.empty()) {
    Prompt::tell(tr("角色姓名不能为空，请重新设置姓名"));
    return false;
  }
  npc->PropertyMgr->PrefixName = family;
  npc->PropertyMgr->SuffixName = given;
  return true;
}

static void writeTitle(Npc& npc, const Str& text) {
  constexpr int Level = 4;
  NpcTitle* title = npc.GetCurTitle();
  // Nothing happens if the text is unchanged, which includes an empty text for somebody without a
  // title.
  if (title ? title->title == text : text.empty()) return;
  if (title) npc.RemoveTitleByID(title->Id);
  if (text.empty()) return;
  int id = npc.AddTitle(text, 0, g_emNpcTitleType::Normal, Level);
  // If AddTitle gives 0, the id is looked up among the person's titles by the same text.
  for (auto& known : npc.Titles)
    if (id == 0 && known->title == text) id = known->Id;
  npc.SetTitle(id);
}

void Wnd_RPGPPWindow::listPerson(Npc* npc) {
  // Wraps a writer for people so that it skips targets of other kinds and never refuses.
  auto ofPeople = [](const std::function<void(Npc&, const Str&)>& write) {
    return [write](PropertyTarget& it, View& row) {
      if (auto person = as<Npc>(it.thing.get())) write(*person, valueOf(row));
      return true;
    };
  };
  if (npc->get_IsSmartRace()) {
    View& names = add(TwoTexts, "npcname", tr("姓"), [](PropertyTarget& it, View& row) {
      return writeNames(it, row.input()->get_text(), row.secondInput()->get_text());
    });
    names.m_ntitle->set_text(tr("名"));
    names.input()->set_text(npc->PropertyMgr->PrefixName);
    names.secondInput()->set_text(npc->PropertyMgr->SuffixName);
  } else {
    addText("displayname", tr("显示名称"), npc->GetName(), ofPeople([](Npc& person, const Str& name) {
              if (name != person.GetName()) person.SetName(name);
            }));
  }
  // The greatest age comes first: it limits the other.
  addText("maxage", tr("最大年龄"), formatText("{0:f0}", npc->get_MaxAge()),
          ofPeople([](Npc& person, const Str& years) {
            float least = person.get_Race()->GenerateMinAge;
            // AddMaxAge takes a difference. With 80 now and a least age of 16, typing 100 adds 20,
            // and typing 5 or no number at all subtracts 64 to reach 16.
            person.AddMaxAge(std::max(parseTyped(years).value_or(0), least) - person.get_MaxAge());
          }));
  addText("age", tr("当前年龄"), formatText("{0:f0}", npc->get_Age()), ofPeople([](Npc& person, const Str& years) {
            // The age stays at least one year below the greatest, unless the race's least age is
            // higher. At a greatest age of 100, typing 120 gives 99. Raising the upper bound to
            // the least age keeps the range valid for clamp.
            float least = person.get_Race()->GenerateMinAge, most = std::max(person.get_MaxAge() - 1, least);
            person.PropertyMgr->Age = std::clamp(parseTyped(years).value_or(0), least, most);
            if (person.get_RelationData()) person.get_RelationData()->endLoveOfTheYoung();
          }));
  NpcTitle* title = npc->GetCurTitle();
  addText("title", tr("称号"), title ? title->title : Str(""), ofPeople(writeTitle));
}

// --- Traps

void Wnd_RPGPPWindow::listArea(const PropertyTarget& target) {
  using Condition = RPG_Element_Area_Condition;
  Element_Type = g_emRPG_Element_Type::Trap;
  const Condition& condition = *target.element->Condition;
  addText("displayname", tr("显示名称"), target.area->Name, [](PropertyTarget& it, View& row) {
    it.area->ChangeName(valueOf(row));
    return true;
  });
  addIdentity(target.identity);
  addChoice("areaplayer", tr("玩家触发"), {tr("否"), tr("是")}, {"0", "1"}, condition.player ? "1" : "0",
            [](PropertyTarget& it, View& row) {
              it.element->Condition->player = valueOf(row) == "1";
              return true;
            });
  for (auto [key, caption, text] : {std::tuple("matchIdentityNick", "触发对象别名", &Condition::matchIdentityNick),
                                    {"matchIdentityGroup", "触发对象组别", &Condition::matchIdentityGroup}})
    addText(key, tr(caption), condition.*text, [text](PropertyTarget& it, View& row) {
      it.element->Condition.get()->*text = valueOf(row);
      return true;
    });
  addEvents(tr("脚本回调"), target.element->callbacks);
}

// --- Saving

bool Wnd_RPGPPWindow::write(const PropertyTarget& target, bool tickedOnly) {
  // The row functions may change the target they get, so they share a copy.
  PropertyTarget it = target;
  bool well = true;
  for (auto& row : rows_)
    if (!tickedOnly || row.view->forAllBox()->get_selected()) well &= row.write(it, *row.view);
  return well;
}

void Wnd_RPGPPWindow::Save() {
  bool well = true;
  if (m_curarea) {
    well = write(PropertyTarget::of(m_curarea), false);
    Wnd_TrapSet::get_Instance()->ShowOrUpdate();
  } else if (m_curthing) {
    // Points and other things are not mixed: only those of the open one's sort receive its values.
    bool point = PropertyTarget::isPoint(m_curthing);
    well = write(PropertyTarget::of(m_curthing), false);
    for (auto& other : selected().copy())
      if (other != m_curthing && PropertyTarget::isPoint(other) == point)
        well &= write(PropertyTarget::of(other), !point);
  }
  // After a refusal the window stays for a correction, but what the other rows wrote is already in
  // the map.
  if (well) Hide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpgpp_window.inc"
