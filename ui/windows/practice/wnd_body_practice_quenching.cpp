// The part that is shown: beginning, watching and cancelling its tempering.
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/population/body_def.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_EquipItemSelect.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_bnt_labelplus.h"
#include "ui/bindings/UI_item_QuenchingShow.h"
#include "ui/framework/show_window.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/practice/art_texts.h"
#include "ui/windows/practice/wnd_body_practice.h"
#include "ui/windows/practice/wnd_body_roll_label.h"
#include "ui/windows/practice/wnd_body_roll_show.h"

namespace Tolvaran {

using namespace BodyViews;
using namespace UI::InGame;

namespace {

using Entry = Wnd_SelectCommon::Entry;
// The values are the page indexes given to m_QuenchingStep, so their order has to follow its
// pages.
enum Step { CanBegin, Running, Locked };
constexpr const char* Rebuild = "SYS_RebuildMethod";

// The work needed is divided by the body's speed now, not the speed at the beginning: a need of
// 100 at speed 2 lasts 50, and a change of speed moves both the bar and the time left at the next
// update.
float duration(DoQuenchingData& run, Npc& npc) {
  return run.need / npc.GetPropertySecond("BodyPratice_QuenchingSpeed");
}
// Capped at 1, since keep can have passed a duration that has just become shorter.
float progress(DoQuenchingData& run, Npc& npc) { return std::min(share(run.keep, duration(run, npc)), 1.f); }

// With a need of 100, a speed of 2 and a keep of 20, the duration is 50 and 30 are left. The floor
// of 0 keeps an overdue run from showing negative time.
Str timeLeft(DoQuenchingData& run, Npc& npc) {
  return formatText("{0}({1:P0})", GameDefine::Time2String(std::max(duration(run, npc) - run.keep, 0.f)),
                    progress(run, npc));
}

void showMaterial(UI_Bnt_EquipItemSelect& slot, const Str& item) {
  slot.set_icon(iconOfMaterial(item));
  slot.set_tooltip(nameOfMaterial(item) + descOfMaterial(item));
}

// What is held is cut down, not rounded: 9.7 against a cost of 10 reads 10/9 in red, where
// rounding would give a puzzling red 10/10. An empty item stands for the practice price and puts
// the amounts on a line of their own.
Str priceText(const Str& item, int cost, float has) {
  Str amounts = formatText("{0}/{1:F0}", cost, std::floor(has));
  return nameOfMaterial(item) + (item.empty() ? ":\n" : ":") + (has >= float(cost) ? amounts : ArtText::red(amounts)) +
         descOfMaterial(item);
}

// Draws the price and tells whether it can be paid, so that what UpdateCost shows and what it
// allows come from the same comparison.
bool showPrice(UI_Bnt_EquipItemSelect& slot, const Str& item, int cost, float has) {
  bool enough = has >= float(cost);
  slot.set_icon(iconOfMaterial(item));
  slot.set_tooltip(priceText(item, cost, has));
  slot.m_count->set_text(std::to_string(cost));
  slot.m_Color->set_selectedIndex(!enough);
  return enough;
}

}  // namespace

// To be called once for a window, for the handlers are added and a second call would make each of
// them run twice. They read SelectPart when they fire, so they follow whichever part is shown by
// then.
void Wnd_BodyPractice::wireQuenching() {
  auto& info = *UIInfo;
  info.beginButton()->onClick().add([this] { OnClickBeginQuenching(); });
  info.materialPrice()->onClick().add([this] { SelectQItem(); });
  info.stopButton()->onClick().add([this] {
    body().CancelBodyQuenching(SelectPart->def->Name);
    refresh();
  });
  info.methods()->onChanged().add([this] {
    SelectMethod = UIInfo->methods()->get_value();
    UpdateCost();
  });
  // Writes to the run itself, so the running tempering is changed and not just the next one. The
  // run is looked up again because it may have ended since the box was drawn.
  info.runningRepeatBox()->onChanged().add([this] {
    if (auto run = body().GetDoingQuenching(SelectPart->def->Name))
      run->loop = UIInfo->runningRepeatBox()->get_selected();
  });
  // A row carries its part's name, set in UpdateDoingQuenchingList. If that run is already gone
  // the click does nothing; otherwise the Ref holds it while Jump2Part works with its strings.
  info.running()->onClickItem().add([this](UI::Event* event) {
    if (Ref run = body().GetDoingQuenching(clickedEntry<Element>(event)->get_data().toText()))
      Jump2Part(run->from, run->part);
  });
  // A box's place in the list is its index in CareColor; boxes past the end of CareColor change
  // nothing.
  info.colours()->onClickItem().add([this](UI::Event* event) {
    auto box = clickedEntry<UI::Button>(event);
    if (int colour = UIInfo->colours()->getChildIndex(box); colour < body().CareColor.Count())
      body().CareColor[colour] = box->get_selected();
  });
  info.m_plus->onClick().add([this] { showWindow<Wnd_BodyRollShow>(_npc, SelectPart->def->Name); });
}

// SelectPart has to be set first, as ShowQuenchingBegin reads its Integrity. With null the methods
// are left alone and only the refresh follows.
void Wnd_BodyPractice::ShowPart(NpcBodyPart* part) {
  SelectPart = part;
  if (part) ShowQuenchingBegin();
  refresh();
}

// Needs a SelectPart. Brings the title, the qualities and one of the three steps up to date.
void Wnd_BodyPractice::updatePart() {
  auto& info = *UIInfo;
  auto& def = *SelectPart->def;
  // listLabels fills the list as well as counting it. The count turns red only above the room: 5
  // of 4 is red, 4 of 4 isn't.
  int count = listLabels(*info.qualities(), *_npc, def.Name), room = body().GetPartMaxLabelCount(SelectPart.get());
  Str counted = std::to_string(count);
  info.partTitle()->set_title(
      formatText("{0}({1}/{2})", def.DisplayName, count > room ? ArtText::red(counted) : counted, room));
  info.noQualitiesHint()->set_visible(!count);
  info.m_plus->set_visible(body().PartHasDidData(def.Name));
  auto run = body().GetDoingQuenching(def.Name);
  // Locked goes before Running, so a part that isn't open shows what it waits for even if it has a
  // run. Running is reached only with a run, which the branch below relies on.
  Step step = !isOpenTo(SelectPart) ? Locked : run ? Running : CanBegin;
  info.m_QuenchingStep->set_selectedIndex(step);
  if (step == Locked) {
    info.lockedText()->set_text(tr("{0}前无法淬炼{1}",
                                   GameDefine::GetGongStageLevelTxt(stageFor(SelectPart), g_emGongKind::Body),
                                   TFMgr::Get(GameDefine::BodyPartTxt.get(def.Kind))));
  } else if (step == Running) {
    showMaterial(*info.runningMaterial(), run->item);
    info.runningMethod()->set_text(methodDef(run->method).DisplayName);
    // The bar counts to 100, while the fill in the list of runs takes the plain share from 0 to 1.
    info.progressBar()->set_value(progress(*run, *_npc) * 100);
    info.m_time->set_text(timeLeft(*run, *_npc));
    info.runningRepeatBox()->set_selected(run->loop);
    info.runningRepeatBox()->set_enabled(methodDef(run->method).CantLoop <= 0);
  } else {
    // Integrity can cross 0 while the part is shown. If it drops to 0 with an ordinary method
    // selected, the two sides differ and the list is refilled with Rebuild alone; after that they
    // agree, so the box isn't refilled at each update.
    if ((SelectPart->Integrity <= 0) != (SelectMethod == Rebuild)) ShowQuenchingBegin();
    UpdateCost();
  }
}

void Wnd_BodyPractice::ShowQuenchingBegin() {
  List<Str> methods = SelectPart->Integrity > 0 ? body().QuenchingMethod : List<Str>{Rebuild}, names, tips;
  for (auto& name : methods) {
    names.Add(methodDef(name).DisplayName);
    tips.Add(methodDef(name).Desc);
  }
  // A choice that is still offered is kept, otherwise the first method is taken. With no methods
  // it becomes empty, and UpdateCost then disables the button.
  if (!methods.Contains(SelectMethod)) SelectMethod = methods.empty() ? Str() : methods[0];
  UIInfo->methods()->set_items(names);
  UIInfo->methods()->set_values(methods);
  UIInfo->methods()->set_tips(tips);
  UIInfo->methods()->set_value(SelectMethod);
}

// A material fixed by the method goes before the player's choice, which stays in _SelectItemKey
// for methods that leave it open. Empty means that none is chosen.
Str Wnd_BodyPractice::material() const {
  Str fixed = methodDef(SelectMethod).ItemNeed;
  return fixed.empty() ? _SelectItemKey : fixed;
}

// Cuts off the fraction: 15 with an addition of 0.5 gives 22.5, so 22. Showing, checking and
// paying all go through here and can't differ.
int Wnd_BodyPractice::cost(float plain) const { return int(plain * (1 + methodDef(SelectMethod).CostScaleAddtion)); }

bool Wnd_BodyPractice::UpdateCost() {
  auto& info = *UIInfo;
  const Str& part = SelectPart->def->Name;
  bool possible = !SelectMethod.empty();
  if (possible) {
    Str item = material();
    possible = showPrice(*info.essencePrice(), {}, cost(body().GetPracticeNeedCost(part)),
                         _npc->Needs->GetNeedValue(g_emNeedType::Practice));
    // Without a material only the practice has to suffice: the hint appears, but the button isn't
    // disabled for it.
    if (!item.empty()) {
      // &= and not &&, so that the material's slot is drawn even when the practice is already too
      // little.
      possible &= showPrice(*info.materialPrice(), item, cost(body().GetItemCost(part)),
                            float(body().GetQuenchingItemCount(item)));
    } else {
      info.materialPrice()->set_icon({});
      info.materialPrice()->set_tooltip(tr("选择精华"));
      info.materialPrice()->m_count->set_text("");
    }
    info.materialHint()->set_visible(item.empty());
    // What was chosen comes back with the next method that can be repeated.
    auto& repeat = *info.repeatBox();
    if (const bool allowed = methodDef(SelectMethod).CantLoop <= 0; allowed != repeat.get_enabled()) {
      // Runs only when the box's enabled state has to change. Ticked and then an unrepeatable
      // method: oldLoop_ becomes true and the box is cleared. Back to a repeatable one: the
      // exchange returns that true and resets it. Without the condition above, a second update
      // would store the cleared box over the remembered tick.
      const bool wanted = std::exchange(oldLoop_, !allowed && repeat.get_selected());
      repeat.set_selected(allowed && wanted);
      repeat.set_enabled(allowed);
      repeat.set_tooltip(allowed ? Str() : tr("这种淬炼法不能反复。"));
    }
  }
  info.beginButton()->set_enabled(possible);
  return possible;
}

void Wnd_BodyPractice::SelectQItem() {
  if (SelectMethod.empty() || !methodDef(SelectMethod).ItemNeed.empty()) return;
  auto rate = [](const Str& item) { return ThingMgr::Instance->GetDef(g_emThingType::Item, item, true)->Rate; };
  auto items = body().QuenchingMaterial.Keys();
  items.Sort([&](const Str& a, const Str& b) { return rate(a) < rate(b); });
  auto names = List<Str>::make();
  for (auto& item : items) names.Add(nameOfMaterial(item));
  // The sorted list and the price are copied into the callbacks, so index i keeps meaning the same
  // item while the dialog is open.
  auto draw = [this, items, needed = cost(body().GetItemCost(SelectPart->def->Name))](Entry* entry, int i) {
    entry->set_icon(iconOfMaterial(items[i]));
    int has = body().GetQuenchingItemCount(items[i]);
    entry->m_num->set_text(std::to_string(needed));
    entry->set_tooltip(priceText(items[i], needed, float(has)));
    entry->set_greyed(has < needed);
    entry->set_data3(tr("无法选择该精华"));
  };
  auto take = [this, items](const List<int>& chosen) {
    // A null list leaves the choice as it was; an empty one clears it.
    if (chosen) _SelectItemKey = chosen.empty() ? Str() : items[chosen[0]];
  };
  Wnd_SelectCommon::get_Instance()->Select(
      names, take, {.least = 0, .title = tr("选择精华"), .chosen = {items.IndexOf(_SelectItemKey)}, .draw = draw});
}

void Wnd_BodyPractice::OnClickBeginQuenching() {
  // Checked again at the click, as practice or materials may have been spent since the button was
  // enabled.
  if (!UpdateCost()) return;
  const Str& part = SelectPart->def->Name;
  Str item = material();
  // Practice is paid by adding a negative amount. Both prices are taken before the run begins,
  // with the same SelectMethod that UpdateCost has just checked.
  _npc->Needs->AddNeedValue(g_emNeedType::Practice, float(-cost(body().GetPracticeNeedCost(part))));
  if (!item.empty()) body().CostQuenchingItem(item, cost(body().GetItemCost(part)));
  bool loop = UIInfo->repeatBox()->get_selected();
  body().BeginBodyQuenching(SelectPart, item, SelectMethod, loop, SelectSuperPart);
  refresh();
}

void Wnd_BodyPractice::UpdateDoingQuenchingList() {
  // Makes one row for each run first, so that getChildAt finds a row at every place below.
  UIInfo->running()->set_numItems(body().DoQuenchingMap.Count());
  int place = 0;
  for (auto& [part, run] : body().DoQuenchingMap) {
    auto& row = *as<UI_item_QuenchingShow>(UIInfo->running()->getChildAt(place++));
    row.set_title(partName(*_npc, part));
    row.set_data(part);
    showMaterial(*row.m_item, run->item);
    row.method()->set_text(methodDef(run->method).DisplayName);
    row.progress()->set_fillAmount(progress(*run, *_npc));
    row.m_time->set_text(timeLeft(*run, *_npc));
  }
}

// Results that are finished while the window is open are offered at once.
void Wnd_BodyPractice::offerFreshResult() {
  // Choosing shortens the lists, so the seen count has to come down too: with 3 seen and 1 left it
  // becomes 1, and the next result, the second, counts as fresh. Left at 3 it would be missed.
  for (auto& part : resultsSeen_.Keys())
    resultsSeen_[part] = std::min(resultsSeen_[part], body().DidQueching.get(part).Count());
  // Offers at most one result of each part in a call.
  for (auto& part : body().DidQueching.Keys())
    if (int seen = resultsSeen_.get(part); body().DidQueching[part].Count() > seen)
      Wnd_BodyRollLabel::get_Instance()->SelectLabel(_npc, takeResult(*_npc, part, seen), false);
}

}  // namespace Tolvaran
