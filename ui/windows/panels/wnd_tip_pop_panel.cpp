/*
 * Shows the details of a thing, either as a standing panel or as a hint beside the element under
 * the pointer. AddBind stores ids on an element, and the roll-over handler turns them back into
 * objects and opens the window with that element as the last argument; kept in boundTo_, it tells
 * the two uses apart. OnShowUpdate takes the arguments, fills in the texts and places the window.
 * From then on OnUpdate renews the content from time to time and closes the window once its thing
 * or element is gone.
 */
#include "ui/windows/panels/wnd_tip_pop_panel.h"

#include "defs/enums/building_state.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Com_FengshuiMin.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_Tip_PopPanel.h"
#include "ui/logic/mode_screen.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/produce_main_panel.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"

namespace Tolvaran {
namespace {

void tell(g_emEvent event, Thing* thing, bool shown) {
  if (thing && EventMgr::Instance) EventMgr::Instance->EventTrigger(event, thing, {shown});
}

// A shelf stands for what lies on it.
Thing* subjectOf(Thing* thing) {
  // Only a tagged shelf with something in its bag is replaced, by its first item. An empty shelf,
  // any other thing and null come back as they are.
  bool holds = thing && thing->TagData && thing->TagData->CheckTag("ItemShelf") > 0 && thing->Bag &&
               !thing->Bag->m_lisItems.empty();
  return holds ? thing->Bag->m_lisItems[0].get() : thing;
}

// AddBind stores a null id for a missing owner, and that gives null without a search.
Thing* byId(const Value& id) { return id.isNull() ? nullptr : ThingMgr::Instance->FindThingByID(id); }

void OnBindRollOver(UI::Event* event) {
  auto tip = Wnd_TipPopPanel::get_Instance();
  auto& bound = *event->sender;
  // The element carries ids and no pointers, so it keeps no thing alive; if the thing is no longer
  // found, nothing opens. OnShowUpdate reads the arguments by position: 0 the thing, 1 the owner,
  // 3 cantuse, 4 onlyinfo, 5 the element.
  if (auto thing = byId(bound.get_data2()); thing && tip->get_visible())
    tip->ShowOrUpdate({thing, byId(bound.get_data3()), true, bound.get_data4(), false, &bound});
}

void OnBindRollOut(UI::Event*) {
  if (auto tip = Wnd_TipPopPanel::shown()) tip->Hide();
}

}  // namespace

void Wnd_TipPopPanel::AddBind(Element* ct, Thing* t, Npc* owner, bool cantuse) {
  // The handlers are plain functions, so that RemoveBind can name the same ones to take them off;
  // a lambda made here could not be named again.
  ct->onRollOver().add(UI::Handler(OnBindRollOver));
  ct->onRollOut().add(UI::Handler(OnBindRollOut));
  ct->set_data2(t->ID);
  ct->set_data3(owner ? Value(owner->ID) : Value());
  ct->set_data4(cantuse);
}

void Wnd_TipPopPanel::RemoveBind(Element* ct) {
  ct->onRollOver().remove(UI::Handler(OnBindRollOver));
  ct->onRollOut().remove(UI::Handler(OnBindRollOut));
  ct->set_data2({});
  ct->set_data3({});
  ct->set_data4({});
}

Str Wnd_TipPopPanel::GetInfoTxt(Thing* tthing, Npc* tnpc) {
  // Passes through subjectOf like the window itself, so a filled shelf is described by its first
  // item here too.
  auto told = describeThing(subjectOf(tthing), tnpc, true);
  return told.info + "\n" + told.desc;
}

Str Wnd_TipPopPanel::GetTongLingDesc() const { return GameUlt::GetTongLingDesc(thing); }

Str Wnd_TipPopPanel::ValueToSymbol(float value, float step, int max) {
  return GameDefine::ValueToSymbol(value, step, max);
}

void Wnd_TipPopPanel::OnInit() {
  SingletonWindowEx::OnInit();
  openani = false;
  clickback = true;
  for (auto& bar : {UIInfo->tip()->m_Hp, UIInfo->tip()->m_Ling}) bar->m_title->set_visible(false);
  set_closeButton(UIInfo->closeButton());
  // The lambda keeps the time of the last click. Clicks at 10.0 and 10.4 close the window; a click
  // that comes too late is still stored and can begin a new pair. Starting at -1 keeps the very
  // first click from counting as a second.
  UIInfo->tip()->onClick().add([this, last = -1.0]() mutable {
    constexpr double Twice = 0.5;  // seconds between two clicks that close it
    const double now = Engine::Time::real();
    if (now - std::exchange(last, now) <= Twice) Hide();
  });
}

void Wnd_TipPopPanel::OnShowUpdate(const Objects& objs) {
  // Arguments left out at the end read as empty values, so a caller may pass the thing alone.
  auto argument = [&](int i) { return i < objs.Count() ? objs[i] : Value(); };
  auto shown = subjectOf(as<Thing>(argument(0).counted()));
  // Leaves before `thing` is replaced, so OnHide still reports the thing that was shown until now.
  if (!shown || (as<Npc>(shown) && !as<Npc>(shown)->get_IsPuppet())) return Hide();
  // The previous thing has to be told before the member is overwritten. On the first opening it is
  // null, and tell skips it.
  tell(g_emEvent::UpdateThingHUD, thing, false);
  thing = shown;
  boundTo_ = as<Element>(argument(5).counted());
  tell(g_emEvent::UpdateThingHUD, thing, true);
  npc_ = as<Npc>(argument(1).counted());
  cantuse_ = argument(3);
  onlyinfo_ = argument(4);
  UpdateData();
  // The texts have just been filled, so the next renewal is put off by a full interval.
  renewal_.next = Engine::Time::real() + renewal_.seconds;
  place();
  if (boundTo_) Root::instance()->setChildIndex(this, Root::instance()->get_childCount() - 1);
  tell(g_emEvent::ShowThingTip, thing, true);
}

void Wnd_TipPopPanel::UpdateData() {
  constexpr float Boundless = 9999999;
  auto& tip = *UIInfo->tip();
  // The owner may be gone while the window is open; from then on the thing is described without
  // one.
  Npc* npc = npc_ && npc_->IsValid ? npc_.get() : nullptr;
  auto told = describeThing(thing, npc, onlyinfo_);
  tip.name()->set_text(GameDefine::BindUBBColor(GameDefine::GetRateColor(thing->get_Rate()), told.name));
  tip.elementMark()->m_Fouls->set_selectedIndex(int(thing->get_ElementKind()));
  tip.kind()->set_text(told.kind);
  tip.rotText()->set_text(told.rot);
  tip.rotText()->set_visible(!told.rot.empty());
  tip.m_Desc->set_text(told.desc);
  tip.m_ThingInfoTxt->set_text(onDark(withoutLastBreak(told.info)));

  float ling = thing->get_LingV(), most = thing->get_MaxLing();
  if (auto treasure = as<ItemThing>(thing); treasure && treasure->Fabao && most <= 0)
    most = treasure->Fabao->GetProperty(g_emFaBaoP::MaxLing);  // it gathers ling only with an owner
  // A capacity of Boundless or more counts as no limit: the bar is full and only the amount is
  // written, without a maximum.
  tip.m_Ling->set_value(most >= Boundless ? 100 : share(ling, most) * 100);
  tip.m_lingtxt->set_text(formatText(most >= Boundless ? "{0:F0}" : "{0:F0}/{1:F0}", ling, most));
  auto building = as<BuildingThing>(thing);
  // Until a building works, the health bar shows how far it has been built: a BuildPercentage of
  // 0.4 gives 40 and the text 40%.
  bool rising = building && building->get_BuildingState() < g_emBuildingState::Working;
  tip.m_Hp->set_value(100 * (rising ? building->BuildPercentage : share(thing->Hp, thing->get_MaxHp())));
  tip.m_hptxt->set_text(rising ? formatText("{0:N0}%", tip.m_Hp->get_value())
                               : formatText("{0:N0}/{1:N0}", thing->Hp, thing->get_MaxHp()));
  // Rank 0 also covers things that are no building and a world without fengshui, and it selects
  // page 0 of m_Type.
  int rank = building && World::Instance->get_Fengshui() ? int(building->get_FengShui()) : 0;
  tip.m_Type->set_selectedIndex(rank != 0);
  tip.m_fengshui->m_Fs->set_selectedIndex(rank);
  auto item = as<ItemThing>(thing);
  tip.usableNote()->set_visible(item && npc && !cantuse_ && item->CheckCanUse(npc));
  tip.m_marksNote->set_visible(item && item->Fabao && item->Fabao->Kind == g_emItemLable::FightFabao);
}

// Below it one chooses how many, if not beside a list.
static float roomBelow() { return ModeScreen::searchShows() ? 112 : 190; }

void Wnd_TipPopPanel::fitHeight() {
  constexpr float Highest = 500, BelowHeadline = 142;
  // In a root 900 high the panel may take 900 - 190 - 142 = 568, or 646 while the search shows. A
  // shorter text makes it smaller.
  const float room = boundTo_ ? Highest : Root::instance()->get_height() - roomBelow() - BelowHeadline;
  setSize(get_width(), std::min(UIInfo->tip()->get_height(), room));
}

void Wnd_TipPopPanel::place() {
  constexpr float BesideWorkshops = 970, Usual = 826;
  auto screen = Wnd_GameMain::get_Ready();
  const bool workshops = screen && screen->ProduceMainPanel && screen->ProduceMainPanel->isShowing;
  auto root = Root::instance();
  // The height has to be settled first, since both ways of placing the window depend on its size.
  // With a root of 900, 190 kept below and a height of 300, the top lies at 410.
  fitHeight();
  if (auto pane = UIInfo->get_scrollPane()) pane->scrollTop();
  set_touchable(!boundTo_);  // else it would take the pointer from what it tells of
  UIInfo->closeButton()->set_visible(!boundTo_);
  Vec2 at = boundTo_ ? root->popupPosition(this, boundTo_)
                     : Vec2{workshops ? BesideWorkshops : Usual, root->get_height() - roomBelow() - get_height()};
  setPosition(at.x, at.y);
}

// It may stay open for days, beside a panel that tells what is true now.
void Wnd_TipPopPanel::followThing() {
  // The foot is noted before new text changes the height, so the panel grows upwards: from 410
  // with a height of 300 the foot is 710, and at a height of 350 the top moves to 360. A hint
  // stays where it was put.
  const float foot = get_y() + get_height();
  UpdateData();
  fitHeight();
  if (!boundTo_) set_y(foot - get_height());
}

void Wnd_TipPopPanel::OnUpdate() {
  // An element that is no longer showing may never send its roll-out, so the hint has to watch for
  // that itself.
  if (!thing || !thing->IsValid || (boundTo_ && !boundTo_->get_showing())) return Hide();
  if (renewal_.due()) followThing();
}

void Wnd_TipPopPanel::OnHide() {
  tell(g_emEvent::UpdateThingHUD, thing, false);
  tell(g_emEvent::ShowThingTip, thing, false);
  // The element and the owner are let go, so a closed window keeps neither alive.
  boundTo_ = nullptr;
  npc_ = nullptr;
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_tip_pop_panel.inc"
