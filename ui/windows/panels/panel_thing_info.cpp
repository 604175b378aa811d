/*
 * Runs the panel that tells about the selection: a thing, an area or a group. ShowThing changes
 * the subject and resets what belonged to the old one, then UpdateThing fills the controls; while
 * the panel is visible, OnUpdate repeats the filling through refresh. During a pass remarks gather
 * in exInfo_Text, which UpdateThing puts up and empties near its end. Hide is built on ShowThing
 * without a subject, so leaving goes through the same reset.
 */
#include "core/log/log.h"
#include "defs/area_type_def.h"
#include "defs/enums/element_kind.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "npc/npc.h"
#include "online/comments/comment_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/actions/odds.h"
#include "ui/bindings/UI_Com_Fengshui.h"
#include "ui/bindings/UI_FBnt.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/framework/input_mgr.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/menu/wnd_input_npc.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/waiting_order.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/wnd_message.h"
#include "uikit/interface.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using namespace ThingPanel;

namespace {

// Two pages of the m_Mode controller for one kind of person; pageOf picks between them.
struct NpcPages {
  std::string_view name;
  int full, simple;
};
constexpr NpcPages m_NpcModeMap[] = {{"npc", 7, 20},      {"Dnpc", 2, 21},      {"DGodNpc", 15, 22},
                                     {"BodyNpc", 18, 23}, {"lingshou", 16, 24}, {"animal2human", 19, 25}};

int pageOf(const Str& name, bool simple) {
  for (auto& pages : m_NpcModeMap)
    if (name == pages.name) return simple ? pages.simple : pages.full;
  KLog::Err("{0}", tr("错误的控制器值:{0}", name));
  return -1;
}

// True means the name was turned down and the player has been told, so callers just stop.
bool refusesName(const Str& name) {
  if (!GameUlt::WordCheck(name)) return false;
  Wnd_Message::Show(tr("文中含有敏感词汇，请斟酌后重书。"), Wnd_Message::Ok);
  return true;
}

}  // namespace

bool ThingPanel::inFight(Npc* npc) { return npc->isFighting() || npc->HasSpecialFlag(Flag::FLAG_THUNDERING); }

void ThingPanel::showBar(UI::ProgressBar* bar, float value, float most, const Str& tip) {
  bar->set_max(most);
  bar->set_value(value);
  bar->set_tooltip(tip);
}

Panel_ThingInfo::Panel_ThingInfo(UI_Panel_ThingInfo* p) : Panel(p) {
  ProduceList = new Panel_BuildingProduceList(p->m_Producelist);
  ProduceList->SetUIInfo(p);
  p->set_visible(false);
  p->set_opaque(false);
  // Heard in the capture phase, before the clicked button's own handler has run; a refresh carried
  // out right here would still show the old state.
  p->onCapture(UI::EventType::Click).add(this, &Panel_ThingInfo::refreshSoon);
  p->renameButton()->onClick().add(this, &Panel_ThingInfo::ChangeName);
  p->detailsButton()->onClick().add(this, &Panel_ThingInfo::ShowThingInfo);
  p->locateButton()->onClick().add([this] {
    if (thing) MapCamera::Instance->LockAtThing(thing);
    if (area && area->m_lisGrids.Count()) MapCamera::Instance->turnTo(area->m_lisGrids[0]);
  });
  Tolvaran::ConstructCommentUI(p->roomHelp(), {CommentMainUITypes::RoomFengShui});
  bindOrders();
  bindBeasts();
  using Self = Panel_ThingInfo;
  // The first pair spells out its type so that it can be deduced for the bare braces after it. The
  // handlers must share one signature, as one lambda calls them.
  for (auto [event, handler] : {std::pair{g_emEvent::ThingUpdate, &Self::OnThingUpdateData},
                                {g_emEvent::HotKey, &Self::OnHotKey},
                                {g_emEvent::UpdateUIBntLine, &Self::OnUpdateUIBntLine},
                                {g_emEvent::IndividualLeave, &Self::OnIndividualLeave},
                                {g_emEvent::IndividualApply, &Self::OnMulCMDIndividualApply}})
    events_.add(event, [this, handler](Thing* sender, const List<Value>& objs) { (this->*handler)(sender, objs); });
  events_.start();
}

void Panel_ThingInfo::OnHide() { events_.stop(); }

Npc* Panel_ThingInfo::npc() const { return as<Npc>(thing); }

// A group goes before the single thing. It is copied, so callers can walk the result while things
// itself changes.
List<Ref<Thing>> Panel_ThingInfo::subjects() const {
  if (!things.empty()) return things.copy();
  return thing ? List<Ref<Thing>>{thing} : List<Ref<Thing>>();
}

// --- What is shown

void Panel_ThingInfo::ShowThing(Thing* t, AreaBase* a) {
  if (onFightMap()) a = nullptr;
  // The old area is taken off the map while the member still points to it; area is overwritten
  // below.
  if (area && AreaMgr::Instance) {
    area->Show(false, /*clean=*/true);
    AreaMgr::Instance->ShowAllArea({});
  }
  // Must be worked out before thing and area are replaced. Showing the same subject again makes no
  // sound and keeps the production sheet; the buttons are cleared even then if a group was shown.
  bool another = t != thing || a != area;
  if (another || things) buttons_.clear();
  thing = t;
  area = a;
  things = nullptr;
  CurBnt = nullptr;
  groupWaits_ = MulActing = false;
  ClearSelection();
  clearLines();
  if (t) t->Selected(true);
  if (a) {
    AreaMgr::Instance->ShowAllArea(a->def->Name);
    a->Show(true, /*clean=*/false);
  }
  if (another && (t || a)) Stage::Get().PlaySound(npc() ? "Sound/UI/clicknpc" : "Sound/UI/click");
  // Reports a look at one of the player's own people once: person 12 shown twice in a row counts
  // once. The exchange stands last in the condition, so a stranger in between leaves lookedAt_ at
  // 12, while a subject that is no person sets it to 0 and lets 12 count again.
  if (Npc* who = npc(); !who)
    lookedAt_ = 0;
  else if (who->get_IsPlayerThing() && !who->get_IsLingShou() && !who->get_ThinkableAnimal() &&
           std::exchange(lookedAt_, who->ID) != who->ID)
    ReplayCommandSetting::lookAt(*who, GameDefine::NPCHOTPOINT_CLICK);
  if (another) ProduceList->SetBuilding(nullptr);
  UpdateThing(t, a);
}

void Panel_ThingInfo::OnThingUpdateData(Thing* t, const List<Value>&) {
  if (t == thing) refreshSoon();
}

void Panel_ThingInfo::Hide() {
  if (auto mode = UILogicMgr::Instance->GetViewAndTestMode()) mode->ClearSelect();
  if (UILogicMgr::Instance->Mode == g_emUILogicMode::IndividualCommand) UILogicMgr::Instance->ToDefaultMode();
  ShowThing(nullptr, nullptr);
}

void Panel_ThingInfo::UpdateThing(Thing* t, AreaBase* a) {
  auto& info = *Panel;
  // Keeps the thing alive to the end: refresh passes the member thing, and Hide below sets that
  // member to null.
  Ref<Thing> held = t;
  info.set_visible(t || a);
  if (!t && !a) return;
  // Set back first, so that a tooltip of the previous subject does not stay on one that sets none.
  info.about()->setTooltip({});
  info.m_Hp->m_mode->set_selectedIndex(0);
  for (auto text : std::initializer_list<UI::Element*>{info.m_lvl, info.m_count, info.name()}) text->set_tooltip({});
  info.elementMark()->set_visible(t && t->get_ElementKind() != g_emElementKind::None);
  info.detailsButton()->set_visible(t && (!npc() || npc()->get_IsPuppet()));
  info.m_InFight->set_selectedIndex(npc() && inFight(npc()));
  info.m_SkillMode->set_selectedIndex(npc() && inFight(npc()) && npc()->get_IsPlayerThing());
  auto building = as<BuildingThing>(t);
  // An area alone leaves t null; t->def is reached only when the cast to a building has succeeded.
  bool ranked = !onFightMap() && !(building && building->IsVirtualBuilding && t->def->Building->VAddToMap >= 1);
  info.m_Level->set_visible(ranked);
  info.priorityText()->set_visible(ranked);

  if (t) {
    Str suffix = t->GetNameSuffix();
    info.name()->set_text(
        suffix.empty() ? t->GetName()
                       : Str(formatText("{0}{2}({1})", t->GetName(), suffix, TFMgr::Instance->get_SpaceConnectStr())));
    info.elementMark()->m_Fouls->set_selectedIndex(int(t->get_ElementKind()));
    showPriority(t->Priority);
    if (TongLingMgr::Instance && TongLingMgr::Instance->IsJingGuai(t->ID)) Stage::Get().ShowMiniHelp("66");
  }
  if (auto who = as<Npc>(t)) {
    // Hide has come back into this method without a subject and made the panel invisible, so going
    // on would fill it for nobody.
    if (who->isAway()) return Hide();
    UpdateNpc(who);
  }
  if (building) ShowBuilding(building);
  if (auto item = as<ItemThing>(t)) ShowItem(item);
  if (auto plant = as<PlantThing>(t)) ShowPlant(plant);
  if (a) ShowArea();
  // Buttons come first, because showOdds and showFight count them to see how much room is left for
  // text.
  UpdateBnts(false);
  showOdds();
  showFight(npc() ? std::vector{npc()} : std::vector<Npc*>());

  if (t && GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) {
    Str line = info.m_count->get_text();
    // ID 42 with the line x3 gives ID:42_x3, and without a line ID:42.
    info.m_count->set_text(formatText("ID:{0}{2}{1}", t->ID, line, line.empty() ? "" : "_"));
  }
  const bool ofOurs = npc() && npc()->get_IsPlayerThing();
  // The first reason found wins: nobody comes, then not stored, then work waits. Nobody comes is
  // not asked for the player's own people, nor for a building that already has remarks.
  Str why = thing && !ofOurs && !(building && !exInfo_Text.empty()) ? whyNobodyComes(*thing) : Str();
  if (auto item = as<ItemThing>(thing.get()); item && why.empty()) why = whyNotStored(*item);
  if (building && why.empty()) why = whyWorkWaits(*building);
  if (!why.empty()) exInfo_Text = exInfo_Text.empty() ? why : withoutLastBreak(exInfo_Text) + "\n" + why;
  info.m_ExInfo->set_selectedIndex(!exInfo_Text.empty());
  // The exchange takes the text out, so the next pass starts without it. The page above has to be
  // chosen before, as it depends on the same text.
  info.about()->set_text(onDark(withoutLastBreak(std::exchange(exInfo_Text, nullptr))));
  ConstructCommentUI();
}

// Beside the buttons, as long as there is room.
void Panel_ThingInfo::showOdds() {
  Str odds = npc() ? Actions::howItGoesAgainst(npc()) : Str();
  if (odds.empty() && npc()) odds = Actions::whoCanFight(npc());
  constexpr float Button = 80, Margin = 8;
  auto& beside = *Panel->m_odds;
  auto& buttons = *Panel->m_cmdbnts;
  const int count = buttons.get_childCount();
  // A width of 400 leaves 312 beside buttons, or 392 without them. It is set before the height is
  // measured, as the width decides where lines wrap.
  beside.set_width(buttons.get_width() - Margin - (count ? Button : 0));
  beside.set_text(count <= 1 ? odds : Str());
  if (beside.get_y() + beside.get_textHeight() > Panel->get_height()) beside.set_text({});
  // With more than one button, or when the text would run past the panel's lower edge, the odds
  // are handed to SetExInfo instead.
  if (beside.get_text().empty() && !odds.empty()) SetExInfo(odds);
}

// Above the buttons, as long as there is room: outside the panel it would hide the fight.
void Panel_ThingInfo::showFight(const std::vector<Npc*>& ours) {
  constexpr int Row = 4;
  constexpr float Button = 80;
  const Str text = Actions::howItGoes(ours);
  auto& above = *Panel->m_fightText;
  auto& buttons = *Panel->m_cmdbnts;
  const int count = buttons.get_childCount();
  above.set_text(count <= Row ? text : Str());
  // The text must end one button's height above the bottom of the button area: y 300 and height
  // 160 give 380, or 460 without buttons. For a group it is neither cut by this limit nor handed
  // to SetExInfo.
  const float end = buttons.get_y() + buttons.get_height() - (count ? Button : 0);
  if (!things && above.get_y() + above.get_textHeight() > end) above.set_text({});
  if (!things && !text.empty() && above.get_text().empty()) SetExInfo(text);
}

void Panel_ThingInfo::ConstructCommentUI() {
  if (!CommentMgr::get_Offered()) return;
  Ref topic = CommentMgr::Instance->GetCommentUIDefInThingInfo(thing, area, Panel->m_Mode->get_selectedIndex());
  // The qualified name is needed, since inside the class this method hides the free function of
  // the same name.
  Tolvaran::ConstructCommentUI(Panel->m_Btn_Comment, topic);
}

// Keys are heard in every frame; values follow ten times a second, and at once after a click.
void Panel_ThingInfo::OnUpdate(float dt) {
  constexpr float Interval = 0.1f;
  if (!Panel->get_visible()) return;
  if ((updateTimer += dt) >= Interval) refresh();
  auto& input = *InputMgr::Instance;
  // Asked after the refresh, which may have hidden the panel and let go of the person.
  bool fishing = npc() && npc()->FishOn;
  Panel->pullButton()->set_visible(fishing);
  const bool types = UI::Interface::isTyping();
  if (fishing && !types && input.GetInputKeyDown("Fish")) Panel->pullButton()->click(false);
  if (!GameMain::Instance->TeachMode && !input.get_OpenState() && !input.get_LockInput() && !input.OnlyMove)
    pressFunctionKey();
}

void Panel_ThingInfo::refresh() {
  updateTimer = 0;
  // Comes before the filling, so that a thing no longer valid is not read for display. A group has
  // a pass of its own in UpdateThings.
  if (thing && !thing->IsValid) return Hide();
  if (things) return UpdateThings();
  UpdateThing(thing, area);
  Panel->detailsButton()->m_Status->set_selectedIndex(Wnd_TipPopPanel::shown() != nullptr);
}

// --- The pages of people, in full and in short

bool Panel_ThingInfo::IsInMode(const Str& modeName) const {
  // Compares with the page of the present length: with InSimple set, npc means page 20, and page 7
  // gives false.
  return Panel->m_Mode->get_selectedIndex() == pageOf(modeName, InSimple);
}

void Panel_ThingInfo::Change2NpcMode(const Str& modeName) {
  if (int page = pageOf(modeName, InSimple); page >= 0) Panel->m_Mode->set_selectedIndex(page);
}

void Panel_ThingInfo::SetSimpleNpcInfoMode(bool rs) {
  // Must change first, because Change2NpcMode picks the page by it. The old page is read once
  // before the loop: 7 with rs true becomes 20, while the loop goes on comparing 7, so nothing
  // switches twice. Pages outside the table stay as they are.
  InSimple = rs;
  int page = Panel->m_Mode->get_selectedIndex();
  for (auto& pages : m_NpcModeMap)
    if (page == pages.full || page == pages.simple) Change2NpcMode(pages.name);
}

// --- Buttons beside the name

void Panel_ThingInfo::ShowThingInfo() {
  auto tip = Wnd_TipPopPanel::get_Instance();
  // Works as a switch: with the tip open, or without a thing, AutoOpen is false and the tip is
  // hidden.
  tip->AutoOpen = thing && !tip->get_isShowing();
  tip->AutoOpen ? tip->ShowOrUpdate({thing}) : tip->Hide();
}

void Panel_ThingInfo::ChangeName() {
  constexpr int Longest = 10;
  if (!thing && !area) return;
  bool person = npc() && npc()->get_IsSmartRace() && !npc()->get_IsPuppet() && !npc()->get_IsZombie();
  if (person && npc()->ComeNpc) return void(Wnd_Message::Show(tr("轮回者不能改变姓名。"), Wnd_Message::Ok));
  auto ask = [](const Str& title, const Str& old, const Action<Str>& then) {
    Action<Str> answered = [then](const Str& name) {
      // An empty answer or 0 is dropped silently, a refused one with a message; the old name stays
      // in these cases.
      if (!name.empty() && name != "0" && !refusesName(name)) then(name);
    };
    Wnd_Message::Show(old, Wnd_Message::OkCancel, answered, true, title, Wnd_Message::Input, 0, old)
        ->SetMaxLenght(Longest);
  };
  // The lambda holds the area itself, so the answer reaches the one asked about even if the panel
  // shows something else by then. The renaming of things and people below does the same.
  if (area) return ask(tr("修改名称"), area->Name, [a = area](const Str& name) { a->ChangeName(name); });
  if (!person) return ask(tr("修改名称"), thing->GetName(), [t = thing](const Str& name) { t->SetName(name); });
  auto rename = [who = Ref(npc())](Str family, Str given, Str, g_emNpcSex, Str) {
    // Both parts are checked as one string, so a word that spans them is looked for too.
    if (refusesName(family + given)) return;
    who->PropertyMgr->ChangeName(family, given);
    who->tellUpdate();
  };
  Wnd_InputNpc::get_Instance()->InputName(rename, npc()->PropertyMgr->PrefixName, npc()->PropertyMgr->SuffixName);
}

}  // namespace Tolvaran

#include "ui/windows/panels/panel_thing_info.inc"
