/*
 * Lets the player pick people and hands their IDs to a callback. A request is kept in choice_,
 * from which OnShowUpdate filters the candidates and builds the list; OnHide empties it again.
 * Clicks and the tick box change the list's selection, while selectedNpcIndex remembers the places
 * ticked where details are shown and several may be taken. After each change showCount sets the OK
 * button and the hint, and confirm relies on both. People chosen in advance who can't be listed
 * are kept in absent_ and may be added to the answer.
 */
#include "ui/windows/pickers/wnd_select_npc.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Btn_Check_new.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_InfoDescriptionPanel.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/framework/enter_key.h"
#include "ui/framework/system_pause.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/npc_entries.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_Bnt_SelectNpcItem;

void Wnd_SelectNpc::Select(const Action<List<int>>& cb, g_emNpcRank mode, int mincount, int maxcount,
                           const List<int>& selected, const Fn<bool(Npc*)>& con, const Str& t,
                           const Fn<Str(Npc*)>& exdesc, const Fn<bool(Npc*)>& enablecheck, bool vistor,
                           const Action<UI_Bnt_SelectNpcItem*, Npc*>& renderfunc, bool incouldExp,
                           g_emNpcRaceType searchRaceType, const Fn<bool(Npc*)>& checkSelected,
                           const List<Ref<Npc>>& npclist, g_emNpcSex sex, bool modal, int panelInfoStatus,
                           const Action<>& confirmHide, bool AllowDeath, bool needPause, const Str& unavailableTips) {
  NpcChoice choice{
      cb,     mode,        mincount,   maxcount,       selected,       con,     t,   exdesc, enablecheck,
      vistor, renderfunc,  incouldExp, searchRaceType, checkSelected,  npclist, sex, modal,  panelInfoStatus,
      false,  confirmHide, AllowDeath, needPause,      unavailableTips};
  // Callers of this long form get lent people offered too, and only listed people in the answer,
  // since nobody is then noted as absent.
  choice.withLent = true;
  choice.keepsAbsent = false;
  ask(choice);
}

void Wnd_SelectNpc::ask(const NpcChoice& choice) {
  choice_ = choice;
  // Sorting works in place, so the caller's list keeps its order. Without a list, OnShowUpdate
  // fetches one.
  if (choice.npcs) choice_.npcs = choice.npcs.copy();  // it is sorted
  set_modal(choice.modal);
  ShowOrUpdate();
}

void Wnd_SelectNpc::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->people()->onClickItem().add(this, &Wnd_SelectNpc::clickEntry);
  // The tick row lies apart from the entries, so it has to follow its person when the list
  // scrolls.
  UIInfo->people()->on(UI::EventType::Scroll).add([this] {
    bringTickTo(UIInfo->people(), curNpcPageIndex, UIInfo->tickRow());
  });
  UIInfo->okButton()->onClick().add(this, &Wnd_SelectNpc::confirm);
  UIInfo->tickBox()->onClick().add(this, &Wnd_SelectNpc::tick);
  enterPresses(this, UIInfo->okButton());
}

void Wnd_SelectNpc::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& list = *UIInfo->people();
  // Where one person at most is taken and details are shown, the click itself chooses, and the
  // tick row is hidden.
  bool oneWithDetails = choice_.MaxCount == 1 && showsDetails();
  UIInfo->m_mulselect->set_selectedIndex(!oneWithDetails);
  UIInfo->tickRow()->set_visible(!oneWithDetails);
  UIInfo->m_frame->set_title(titleOrDefault(choice_.title));
  // Every other case uses a multiple list, where clickEntry enforces the limit of one itself.
  bool single = choice_.MinCount == 1 && choice_.MaxCount == 1 && choice_.panelInfoStatus == 0;
  list.set_selectionMode(single ? UI::SelectionMode::Single : UI::SelectionMode::Multiple);

  // Copied so that the sort below touches only this window's list.
  if (!choice_.npcs) choice_.npcs = World::Instance->map->Things->GetPlayerActiveNpcs(choice_.SearchRaceType).copy();
  sortDisciplesFirst(choice_.npcs);

  selectedNpcIndex.clear();
  absent_.Clear();
  // Someone chosen in advance may be missing from the candidates altogether, so the IDs are looked
  // up here as well as in the loop below. noteAbsent takes null and skips anyone it already has.
  for (int id : choice_.selectnpc) noteAbsent(Npc::byId(id));
  list.removeChildrenToPool();
  for (int i = 0; i < choice_.npcs.Count(); ++i) {
    Npc* npc = choice_.npcs[i];
    noteAbsent(npc);
    if (!isOffered(npc)) continue;
    addEntry(npc, i);
    if (!isChosenInAdvance(npc)) continue;
    // The new entry is the last child, and its position differs from i once somebody was skipped:
    // if candidate 1 isn't offered, candidate 2 stands at position 1. The selection and
    // selectedNpcIndex have to name the same places.
    list.addSelection(list.get_childCount() - 1, true);
    selectedNpcIndex.insert(list.get_childCount() - 1);
  }
  UIInfo->nobodyFits()->set_visible(list.get_childCount() == 0);
  UIInfo->nobodyFits()->set_text(choice_.UnavailableTips.empty() ? TFMgr::Get("没有合适的人选，外出的人不在此列。")
                                                                 : choice_.UnavailableTips);
  // Opens on the lowest of the people already chosen: with places 1 and 4 taken, on 4. With nobody
  // chosen, -1 leaves the details closed.
  showDetails(showsDetails() && !selectedNpcIndex.empty() ? *selectedNpcIndex.rbegin() : -1);
  showCount();
  // This can run again while the window is open. The flag makes sure that the pause is held once,
  // to match the single release in OnHide.
  if (choice_.needPause && !std::exchange(pause, true)) SystemPause::hold();
}

// The fixed rules come first, so the caller's Condition is never handed null or somebody they
// exclude.
bool Wnd_SelectNpc::isOffered(Npc* npc) const {
  if (!npc || !npc->IsValid || npc->IsGod || npc->get_IsPuppet() || npc->get_IsZombie()) return false;
  // An explorer may be off the map or hidden and still be offered if the choice allows it. The
  // rules below apply to explorers as well.
  bool away = choice_.checkexploring && npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring);
  if (!away && (!npc->AtG || npc->get_IsHide())) return false;
  if (npc->get_IsDeath() && !choice_.allowDeath) return false;
  if (npc->get_IsVistor() && !choice_.withvistor) return false;
  if (npc->get_IsRent() && !choice_.withLent) return false;
  if (npc->get_RaceType() != choice_.SearchRaceType) return false;
  // Normal as the rank, like None as the sex below, means no restriction.
  if (choice_.Mode != g_emNpcRank::Normal && npc->Rank != choice_.Mode) return false;
  if (choice_.OnlySex != g_emNpcSex::None && npc->get_Sex() != choice_.OnlySex) return false;
  return !choice_.Condition || choice_.Condition(npc);
}

bool Wnd_SelectNpc::isChosenInAdvance(Npc* npc) const {
  // A list of IDs decides alone; CheckSelected is asked only without one.
  if (choice_.selectnpc) return choice_.selectnpc.Contains(npc->ID);
  return choice_.CheckSelected && choice_.CheckSelected(npc);
}

// Whoever has died, ascended or left the sect won't come back.
void Wnd_SelectNpc::noteAbsent(Npc* npc) {
  const bool comesBack = npc && npc->IsValid && !npc->get_IsDeath() && !npc->IsGod && npc->get_IsPlayerThing();
  const bool stays = choice_.keepsAbsent && comesBack;
  // Whoever is offered has an entry, and there the player decides. Only people without an entry
  // are remembered here.
  if (stays && isChosenInAdvance(npc) && !isOffered(npc) && !absent_.Contains(npc)) absent_.Add(npc);
}

// Whoever takes the last place has it alone.
List<Ref<Npc>> Wnd_SelectNpc::whoStays() const {
  // Those selected in the list go first. With a most of 3, two selected and two absent, only the
  // first of the absent stays; with three selected, none does.
  const int room = choice_.MaxCount - UIInfo->people()->getSelection().Count();
  auto people = List<Ref<Npc>>::make();
  for (auto& npc : absent_)
    if (people.Count() < room) people.Add(npc);
  return people;
}

void Wnd_SelectNpc::addEntry(Npc* npc, int candidate) {
  auto entry = addNpcEntry(UIInfo->people(), npc, candidate);
  entry->set_greyed(choice_.EnableCheck && !choice_.EnableCheck(npc));
  Str tip;
  // Without the details panel, this text has only the tooltip to appear in.
  if (!showsDetails() && choice_.ExDescFun) tip = choice_.ExDescFun(npc);
  if (!showsDetails() && npc->Rank == g_emNpcRank::Disciple) tip += describeForChoice(npc);
  entry->set_tooltip(tip);
  if (choice_.RenderFunc) choice_.RenderFunc(entry, npc);
  // Comes after RenderFunc, so the state of somebody who isn't well replaces whatever stage text
  // it wrote. An empty state leaves that text alone.
  const bool isDown = npc->HealthState != g_emNpcHealthState::Normal;
  if (const Str state = isDown ? conditionText(*npc) : Str(); !state.empty()) entry->m_stage->set_text(state);
}

void Wnd_SelectNpc::clickEntry(UI::Event* event) {
  auto& list = *UIInfo->people();
  auto entry = clickedEntry<UI_Bnt_SelectNpcItem>(event);
  int position = list.getChildIndex(entry);
  if (entry->get_greyed()) {  // can be taken out, but never put in
    list.removeSelection(position);
    selectedNpcIndex.erase(position);
    return showCount();
  }
  // There are three cases. With details and room for several, a click only shows the person, so
  // the entry's state is put back to what was ticked. With details otherwise, or a most of 1, the
  // click leaves no other entry selected. Without details and with several allowed, what the list
  // made of the click stands.
  if (showsDetails()) showDetails(position);
  if (showsDetails() && choice_.MaxCount >= 2) {
    entry->set_selected(selectedNpcIndex.contains(position));
  } else if (showsDetails() || choice_.MaxCount == 1) {
    keepOnly(&list, position);
  }
  const bool takes = event->doubleClick && choice_.MaxCount == 1;  // a click, and one on what confirms it
  // The second click may have dropped the person, so they are selected again. showCount has to run
  // before confirm, which goes by the grey of the OK button.
  if (takes) list.addSelection(position);
  showCount();
  if (takes) confirm();
}

// A position of -1 closes the details. The position is kept for the tick box and for scrolling,
// which both act on the person shown.
void Wnd_SelectNpc::showDetails(int position) {
  curNpcPageIndex = position;
  UIInfo->m_Info->set_selectedIndex(position >= 0);
  offerTick(UIInfo->tickBox(), selectedNpcIndex.contains(position));
  UIInfo->tickBox()->caption()->set_text(TFMgr::Get("已选"));
  if (position < 0) return;
  if (choice_.MaxCount >= 2) highlightOnly(UIInfo->people(), position);  // which makes room for the box
  bringTickTo(UIInfo->people(), position, UIInfo->tickRow());
  // The entry carries the person's ID, not a pointer. If nobody is found under it, the texts are
  // left as they were.
  auto npc = as<Npc>(ThingMgr::Instance->FindThingByID(UIInfo->people()->getChildAt(position)->get_data()));
  if (!npc) return;
  UIInfo->details()->set_text(formatText(TFMgr::Get("姓名:{0}\n{1}\n{2}"), npc->GetName(), describeForChoice(npc),
                                         choice_.ExDescFun ? choice_.ExDescFun(npc) : Str("")));
  Str readiness = choice_.mayFight ? readinessOf(*npc) : Str();
  // A delay goes on a line of its own above the readiness, and is shown even where no fight is
  // expected.
  if (const Str delay = choice_.delay ? choice_.delay(*npc) : Str(); !delay.empty())
    readiness = delay + "\n" + readiness;
  UIInfo->m_readiness->text()->m_title->set_text(readiness);
}

void Wnd_SelectNpc::tick() {
  // Acts on the person whose details are open. The count is taken afterwards, from the list's
  // selection.
  takeTicked(UIInfo->people(), curNpcPageIndex, *UIInfo->tickBox(), selectedNpcIndex, choice_.MaxCount);
  showCount();
}

void Wnd_SelectNpc::showCount() {
  // Only selected entries count. An absent person who stays doesn't help to reach the least
  // number.
  int count = UIInfo->people()->getSelection().Count();
  UIInfo->okButton()->set_greyed(count < choice_.MinCount || count > choice_.MaxCount);
  UIInfo->countText()->set_text(countText(count, choice_.MinCount, choice_.MaxCount));
  // Beside details a click doesn't choose yet.
  const bool mustTick = showsDetails() && choice_.MaxCount >= 2;
  const bool isEmpty = UIInfo->people()->get_childCount() == 0, one = choice_.MinCount == 1 && choice_.MaxCount == 1;
  // One hint is shown at a time, in this order: who is still to be chosen, who is unarmed, who
  // stays though not listed, and that nobody is chosen. Only the count greys the OK button, so the
  // later hints don't stop the player.
  Str missing = isEmpty            ? Str()
                : mustTick         ? howToTake(count, choice_.MinCount)
                : one && count < 1 ? TFMgr::Get("选一个人：点他的名字")
                                   : Str();
  // Added only to a request to choose somebody, never shown alone.
  if (!missing.empty()) missing += choice_.whoIsMissing;
  if (missing.empty() && choice_.mayFight) missing = whoIsUnarmed(UIInfo->people());
  const auto staying = whoStays();
  if (missing.empty() && !staying.empty()) {
    std::vector<Str> names;
    for (auto& npc : staying) names.push_back(npc->GetName());
    missing = TFMgr::Get("不在此列、仍保持原样：{0}", {Str(listNames(names))});
  }
  // Where nobody is needed, a second click drops the person: it isn't the box that takes somebody along.
  if (missing.empty() && !isEmpty && !mustTick && choice_.MinCount == 0 && choice_.MaxCount > 0 && count < 1)
    missing =
        choice_.ofNobody.empty() ? TFMgr::Get("现在确定便谁也不选：点一下名字便选中，再点便取消") : choice_.ofNobody;
  UIInfo->m_missing->set_text(missing);
}

void Wnd_SelectNpc::confirm() {
  // A double click gets here without the button, so the grey is checked again. Where nobody may be
  // taken at all, the reason is the caller's; otherwise it is the hint on show.
  if (UIInfo->okButton()->get_greyed()) {
    Str why = choice_.MaxCount <= 0 ? choice_.UnavailableTips : UIInfo->m_missing->get_text();
    if (!why.empty()) Stage::Get().ShowTip(why);
    return;
  }
  // The callback may well ask for the next choice, which this one's end must not close.
  auto chosen = choice_.CallBack;
  // IDs, selection and texts are all read before Hide, because OnHide empties choice_. The absent
  // follow the selected.
  auto ids = selectedData(UIInfo->people());
  for (auto& npc : whoStays()) ids.Add(npc->ID);
  // With a least of 0 an empty answer is valid: the player is told, and the callback still runs.
  if (ids.empty()) Stage::Get().ShowTip(choice_.ofNobody.empty() ? TFMgr::Get("没有选中任何人") : choice_.ofNobody);
  // With confirmHide, Hide leads to that function instead of closing the window, so the callback
  // has its turn first.
  bool hidesItself = !choice_.confirmHide;
  if (hidesItself) Hide();
  if (chosen) chosen(ids);
  if (!hidesItself) Hide();
}

void Wnd_SelectNpc::DoHideAnimation() {
  // Held in a local copy, because the function may close the window, and OnHide would then destroy
  // the original while it runs. Nothing here closes the window in that case.
  if (auto instead = choice_.confirmHide) return instead();
  HideImmediately();
}

void Wnd_SelectNpc::OnHide() {
  SingletonWindowEx::OnHide();
  // Lets go of the people and of whatever the caller's functions hold. Unlike confirm, closing
  // doesn't call CallBack.
  choice_ = {};
  if (std::exchange(pause, false)) SystemPause::release();
}

}  // namespace Tolvaran

#include "ui/windows/pickers/wnd_select_npc.inc"
