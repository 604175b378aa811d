/*
 * Draws a workshop's production queue with the sheet of one chosen entry, and turns clicks into
 * orders. The choice, chosen_, is a task in the queue or a product of the menu; get_Index tells
 * them apart, giving -1 for what is not queued. Changes to queued tasks go through ReplayMgr,
 * while a menu product's settings are written directly. OnUpdate redraws row and sheet from the
 * machine's present state, and handlers call it with 0 to show their effect at once. SetUIInfo has
 * to run before the first update, as it collects the controls of the sheet.
 */
#include "ui/windows/panels/panel_building_produce_list.h"

#include "game/define/game_define.h"
#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "things/buildings/building_thing.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_BuildingProduceLoop.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_NormalPopupMenu_item_Phone.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowBuildingProduce.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"
#include "ui/windows/panels/waiting_order.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/pickers/wnd_select_stuff.h"
#include "ui/windows/prompt.h"
#include "ui/windows/world/task_texts.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// In the order of the four run buttons, which share their index with this table. -1 is worded by
// runsText as having no limit.
constexpr int Runs[] = {1, 10, 50, -1};

// Null for a thing without a recipe; the functions below then take it as makeable and list no
// needs.
ThingBeMadeData* recipeOf(BuildingProduceData* entry) { return entry->get_thingDef()->Item->BeMade; }
bool letsChoose(BuildingThing* building) { return building->def->Building->SelectProduceStuff >= 1; }

bool canBeMade(BuildingProduceData* entry, ThingDef* stuff) {
  return !recipeOf(entry) ||
         GameDefine::GetCanMade(recipeOf(entry), stuff, Wnd_SelectStuff::costOf(entry->get_thingDef(), stuff));
}

// With any material, if none was chosen
bool isReady(BuildingProduceData* entry) {
  auto recipe = recipeOf(entry);
  return entry->StuffDef || !recipe ? canBeMade(entry, entry->StuffDef) : Wnd_SelectStuff::hasAllFor(recipe);
}

Str runsText(int runs) { return runs < 0 ? tr("一直做下去，直到取消") : tr("做{0}次，做一次少一次", runs); }

// What a product takes, of that material or of any, what it is, and what it gives.
Str recipeText(BuildingProduceData* entry, ThingDef* stuff) {
  auto recipe = recipeOf(entry);
  bool enough;
  Str needs =
      !recipe ? Str()
      : stuff ? GameDefine::GetBeMadeTip(recipe, stuff, Wnd_SelectStuff::costOf(entry->get_thingDef(), stuff), enough)
              : GameDefine::GetBeMadeTip(recipe);
  const Str gives = describeProduct(entry->get_thingDef(), stuff);
  return needs + (needs.empty() ? "" : "\n") + entry->get_thingDef()->get_Desc() + (gives.empty() ? "" : "\n\n") +
         withoutLastBreak(gives);
}

// What it waits for, and where that comes from
Str missingFor(BuildingProduceData* entry) {
  auto recipe = recipeOf(entry);
  Dict<Str, int> missing;
  auto need = [&](const Str& item, int count) {
    // Notes the whole amount needed, not the shortfall: with 4 in stock and 10 needed, 10 is
    // handed to stockOf.
    if (World::Instance->Warehouse->GetItemCount(item) < count) missing[item] = count;
  };
  if (!recipe) return {};
  if (entry->StuffDef && !recipe->StuffCategories.empty())
    need(entry->StuffDef->Name, Wnd_SelectStuff::costOf(entry->get_thingDef(), entry->StuffDef));
  for (auto& cost : recipe->CostItems)
    if (!cost->name.empty()) need(cost->name, cost->get_rcount());
  return stockOf(missing);
}

Str describeTask(BuildingThing* building, BuildingProduceData* entry) {
  Str text = entry->get_thingDef()->get_ThingName() + "\n" + entry->get_thingDef()->get_Desc();
  if (Str missing = missingFor(entry); !missing.empty()) text += "\n\n" + missing;
  if (Str maker = nameOfThing(entry->Maker, ""); !maker.empty()) text += tr("\n\n{0}指定", maker);
  if (Str waiting = whyQueueWaits(*building); !waiting.empty()) text += "\n\n" + waiting;
  return text;
}

}  // namespace

Panel_BuildingProduceList::Panel_BuildingProduceList(UI::ListView* list) : m_list(list) {
  list->itemRenderer = [this](int i, Element* entry) {
    auto button = as<UI_Bnt_ProduceItem>(entry);
    RenderShowListItem(button, Building, machine()->GetTask(i), true);
    // Has to follow RenderShowListItem, which turns the mark off.
    button->chosenMark()->set_visible(machine()->GetTask(i) == chosen_);
  };
  list->onClickItem().add([this](UI::Event* event) {
    int index = m_list->getChildIndex(clickedEntry<Element>(event));
    // An empty queue may show an explanatory line instead of tasks; a click on it gives index 0
    // with 0 tasks and is dropped here.
    if (!machine() || index >= machine()->GetTaskCount()) return;
    Choose(machine()->GetTask(index));
  });
}

// The host must be one of the two classes, as its controls are used unchecked afterwards. The
// braces fill Sheet by position, so they must follow the order of its fields. The thing panel has
// no controller for queued, and its material controller works the other way round, with the choice
// on page 0 instead of 1.
void Panel_BuildingProduceList::SetUIInfo(Component* host) {
  if (auto w = as<UI_WindowBuildingProduce>(host))
    sheet_ = {w->m_ShowTips, w->m_IsUp,
              w->m_HasStuff, 1,
              w->m_tipframe, w->about(),
              w->m_Up,       w->removeButton(),
              w->m_list,     {w->oneButton(), w->tenButton(), w->fiftyButton(), w->endlessButton()}};
  if (auto p = as<UI_Panel_ThingInfo>(host))
    sheet_ = {p->m_ShowTips, nullptr,
              p->m_NoStuff,  0,
              p->m_tipframe, p->productText(),
              p->m_Up,       p->removeButton(),
              p->m_list,     {p->oneButton(), p->tenButton(), p->fiftyButton(), p->endlessButton()}};
  for (int i = 0; i < 4; ++i) {
    sheet_.runs[i]->onClick().add(this, &Panel_BuildingProduceList::AddMake, Runs[i]);
    sheet_.runs[i]->set_tooltip(runsText(Runs[i]));
  }
  auto& words = *as<UI_TipContext3>(sheet_.text)->m_title;
  words.set_fontSize(16);
  words.set_lineSpacing(2);
  sheet_.up->onClick().add(this, &Panel_BuildingProduceList::UpTask);
  sheet_.remove->onClick().add(this, &Panel_BuildingProduceList::RemoveTask);
  sheet_.materials->onClickItem().add(
      [this](UI::Event* event) { chooseStuff(sheet_.materials->getChildIndex(clickedEntry<Element>(event))); });
  // Row 0 stands for no particular material and gives null, row 1 is SelectDefs[0], and so on;
  // chooseStuff undoes the same shift. chosen_ is read unchecked because showSheet returns before
  // filling this list when nothing is chosen.
  sheet_.materials->itemRenderer = [this](int i, Element* entry) {
    auto row = as<UI_SelectStuffPopupMenu_item>(entry);
    ThingDef* stuff = i ? SelectDefs[i - 1].get() : nullptr;
    Wnd_SelectStuff::showEntry(row, chosen_->get_thingDef(), stuff);
    if (sheet_.queued) row->setTooltip([this, stuff](Element*, Value) { return onDark(recipeText(chosen_, stuff)); });
    if (stuff && !canBeMade(chosen_, stuff)) row->set_title("[color=#B3261E]" + row->get_title() + "[/color]");
    row->m_select->set_selectedIndex(stuff == chosen_->StuffDef);
  };
}

BuildingProduce* Panel_BuildingProduceList::machine() const {
  return Building ? Building->ProduceMachine.get() : nullptr;
}

int Panel_BuildingProduceList::get_Index() const {
  return machine() ? machine()->m_lisProduceList.IndexOf(chosen_) : -1;
}

void Panel_BuildingProduceList::SetBuilding(BuildingThing* building) {
  if (std::exchange(Building, building) == building) return;
  ClearInfo();
  // ClearInfo has already redrawn the row, but showTasks keeps an explanatory line while the queue
  // stays empty. Emptying the list drops the line written for the previous building, and the next
  // update writes a new one.
  m_list->removeChildrenToPool();
}

void Panel_BuildingProduceList::OnUpdate(float) {
  // An entry is gone when neither queue nor menu holds it. place_ still has its position from the
  // last update: after the last of 3 tasks, place 2, min(2, 1) picks the new last one. With place_
  // at -1 it was not queued, and the choice is cleared. Choose runs OnUpdate again, so this call
  // ends here.
  if (chosen_ && get_Index() < 0 && !(machine() && machine()->m_lisProduceMenu.Contains(chosen_))) {
    // It is done. Its next run, or the next task, stands in its place.
    const int left = machine() && place_ >= 0 ? machine()->GetTaskCount() : 0;
    return Choose(left ? machine()->GetTask(std::min(place_, left - 1)) : nullptr);
  }
  place_ = get_Index();
  showTasks();
  showSheet();
}

void Panel_BuildingProduceList::showTasks() {
  const int count = machine() ? machine()->GetTaskCount() : 0;
  // A single child that is no task button is the explanatory line. It stays while the queue is
  // empty, but must go before tasks are drawn, as the renderer expects task buttons.
  const bool explained = m_list->get_childCount() == 1 && !as<UI_Bnt_ProduceItem>(m_list->getChildAt(0));
  if (explained && machine() && count == 0) return;
  if (explained) m_list->removeChildrenToPool();
  m_list->set_numItems(count);
  // Falls from 6 without tasks to -30 at 20 or more: 3 tasks give 0.6, cut to 0, and 10 give -12.
  m_list->set_columnGap(std::trunc(6 - 36 * std::min(count / 20.f, 1.f)));  // many tasks overlap
  if (!machine()) return;
  auto& sect = *SchoolMgr::Instance;
  explainEmpty(*m_list, Building->def->Name != "Kitchen" || sect.AutoCook ? "还没有安排制作"
                        : sect.Created ? "还没有安排制作。“门派”窗口里可以定下每日自动做饭"
                                       : "还没有安排制作。立派之后，“门派”窗口里可以定下每日自动做饭");
}

// Serves queued tasks and menu products alike. What cannot be made shows as a reddish title on a
// task, but as a missing ready mark on a product.
void Panel_BuildingProduceList::RenderShowListItem(UI_Bnt_ProduceItem* button, BuildingThing* building,
                                                   BuildingProduceData* entry, bool queued) {
  showThingIcon(button->m_icon, entry->get_thingDef());
  button->set_name(entry->get_thingDef()->Name);
  button->set_title(entry->name);
  button->m_title->set_color(queued && !canBeMade(entry, entry->StuffDef) ? Color32(240, 138, 112)
                                                                          : Color32(243, 232, 205));
  button->readyMark()->set_visible(!queued && isReady(entry));
  button->m_count->set_text(entry->Count > 0 ? Str(formatText("X{0}", int(std::ceil(entry->Count)))) : Str(""));
  button->chosenMark()->set_visible(false);
  button->m_Del->set_selectedIndex(queued);
  button->m_loading->set_fillAmount(entry->progress);
  button->m_Loop->set_selected(entry->Loop != 0);
  button->m_Loop->m_counttxt->set_text(entry->Loop != 0 ? std::to_string(entry->Loop) : " ");
  // A Loop of 0 shows no number and is described as a single run.
  button->m_Loop->set_tooltip(runsText(entry->Loop != 0 ? entry->Loop : 1));
  button->m_SelectStuff->set_selectedIndex(letsChoose(building));
  if (entry->StuffDef)
    showThingIcon(button->m_Stuff->m_icon, entry->StuffDef);
  else
    button->m_Stuff->set_icon("res/Sprs/ui/icon_anything");
  // The text is made when the tooltip is shown, so it tells the state of that moment. The building
  // is captured as a Ref because the lambda outlives this call.
  if (queued)
    button->setTooltip([building = Ref(building)](Element*, Value shown) { return describeTask(building, shown); },
                       entry);
  else
    button->setTooltip([](Element*, Value shown) { return onDark(recipeText(shown, nullptr)); }, entry);
}

// --- The sheet

void Panel_BuildingProduceList::Choose(BuildingProduceData* entry) {
  chosen_ = entry;
  // Copied, so that the material added below does not end up in the list the warehouse returned.
  SelectDefs = entry && entry->get_thingDef()
                   ? World::Instance->Warehouse->FindMadeItemDefByThingDef(entry->get_thingDef()).copy()
                   : nullptr;
  // A material that has run out stays in the list while it is the chosen one.
  if (entry && entry->StuffDef && !SelectDefs.Contains(entry->StuffDef)) SelectDefs.Add(entry->StuffDef);
  OnUpdate(0);
}

void Panel_BuildingProduceList::showSheet() {
  sheet_.open->set_selectedIndex(bool(chosen_));
  if (!chosen_) return;
  int index = get_Index();
  // Building is read unchecked: SetBuilding drops the choice when the building changes, so a
  // choice does not outlast its building.
  bool choice = letsChoose(Building) && !SelectDefs.empty();
  if (sheet_.queued) sheet_.queued->set_selectedIndex(index >= 0);
  sheet_.choice->set_selectedIndex(choice ? sheet_.pageWithChoice : 1 - sheet_.pageWithChoice);
  sheet_.materials->set_numItems(choice ? SelectDefs.Count() + 1 : 0);
  sheet_.frame->set_text(chosen_->name);
  sheet_.text->set_text(index < 0 ? recipeText(chosen_, chosen_->StuffDef) : describeTask(Building, chosen_));
  sheet_.up->set_enabled(index > 0);
  // Lights on an exact match: a queued task with Loop 10 lights the second button, one with 9
  // lights none.
  for (int i = 0; i < 4; ++i) as<UI::Button>(sheet_.runs[i])->set_selected(index >= 0 && chosen_->Loop == Runs[i]);
}

void Panel_BuildingProduceList::chooseStuff(int row) {
  ThingDef* stuff = row > 0 ? SelectDefs[row - 1].get() : nullptr;
  if (!chosen_ || stuff == chosen_->StuffDef) return;
  if (chosen_->progress > 0 || chosen_->getting) return Prompt::tell(tr("正在进行中，不能修改原材料。"));
  // The command carries runs and material together, so the present Loop is passed along unchanged.
  // A menu product just keeps the material until AddMake sends it.
  if (int task = get_Index(); task >= 0)
    ReplayMgr::perform<ReplayCommandProduceTask>(Building.get(), task, chosen_->Loop, stuff);
  else
    chosen_->StuffDef = stuff;
  OnUpdate(0);
}

void Panel_BuildingProduceList::AddMake(int runs) {
  if (!chosen_) return;
  int changed = get_Index();
  if (changed < 0) {
    chosen_->Loop = runs;
    int recipe = machine()->m_lisProduceMenu.IndexOf(chosen_);
    // The order carries the product's place in the menu, not its runs or material. The code counts
    // on the new task standing last once perform returns: 3 tasks become 4, and changed is 3. The
    // command below then sets runs and material on it; a task already queued needs that one alone.
    ReplayMgr::perform<ReplayCommandBuildingProduce>(Building->ID, recipe, false);
    changed = machine()->GetTaskCount() - 1;
  }
  ReplayMgr::perform<ReplayCommandProduceTask>(Building.get(), changed, runs, chosen_->StuffDef.get());
  OnUpdate(0);
}

void Panel_BuildingProduceList::UpTask() {
  // The choice follows the entry, not the position, so after the move get_Index finds it at its
  // new place.
  if (int index = get_Index(); index > 0) ReplayMgr::perform<ReplayCommandProduceTask>(Building.get(), index);
  OnUpdate(0);
}

void Panel_BuildingProduceList::RemoveTask() {
  int index = get_Index();
  if (index < 0) return;
  ReplayMgr::perform<ReplayCommandBuildingProduce>(Building->ID, index, true);
  int left = machine()->GetTaskCount();
  // Picks the successor as OnUpdate does: removing task 0 of 3 chooses the one now at 0, removing
  // task 2 the one at 1.
  Choose(left ? machine()->GetTask(std::min(index, left - 1)) : nullptr);
}

}  // namespace Tolvaran

#include "ui/windows/panels/panel_building_produce_list.inc"
