/*
 * Drives the window about one person or one item spirit. OnShowUpdate checks the subject and hands
 * it to showPerson or ShowLifeThingData, which set one of npc and thing and clear the other; both
 * end in selectTab. From then on OnUpdate refreshes the open page and closes the window when its
 * person is gone. Game events reach it only between events_.start() on showing and events_.stop()
 * on hiding.
 */
#include "ui/windows/npc/wnd_npc_info.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "engine/draw/canvas.h"
#include "game/enums/event.h"
#include "game/kinds_of_game.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/reincarnate_data.h"
#include "online/comments/comment_mgr.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/bindings/UI_Button_NpcData3.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ItemMood.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_npctitle_lable.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/arena/wnd_yin_tian_tai.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/npc/panel_equpt.h"
#include "ui/windows/npc/panel_npc_health.h"
#include "ui/windows/npc/panel_npc_info_panel.h"
#include "ui/windows/npc/panel_npc_mood.h"
#include "ui/windows/npc/panel_npc_practice.h"
#include "ui/windows/npc/panel_npc_relation.h"
#include "ui/windows/pickers/picking.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_Button_NpcData3;

namespace {

// Decides which tabs a person has. ItemMood falls to the default, as it belongs to item spirits
// alone; of all tabs a beast has only Practice.
bool hasTab(Npc& npc, int tab, bool inArena) {
  bool beast = npc.get_IsLingShou();
  switch (tab) {
    case Wnd_NpcInfo::Info: return !beast && (npc.get_ThinkableAnimal() || npc.get_IsSmartRace());
    case Wnd_NpcInfo::Mood: return !beast && !inArena && isOfFleshAndMind(npc);
    case Wnd_NpcInfo::Health: return !beast;
    case Wnd_NpcInfo::Practice: return beast || npc.get_ThinkableAnimal() || isOfFleshAndMind(npc);
    case Wnd_NpcInfo::Equipment: return !beast && npc.get_IsSmartRace();
    default: return false;
  }
}

}  // namespace

Wnd_NpcInfo::Wnd_NpcInfo() = default;
Wnd_NpcInfo::~Wnd_NpcInfo() = default;

// The flag is tested first, so that a closed window is not asked for its instance.
bool Wnd_NpcInfo::IsSelected(Npc* npc) { return showing && inAdventure() && get_Instance()->npc == npc; }

// The tags are the names of the tab buttons, so their spelling here must match the buttons letter
// for letter. Any other tag answers false.
bool Wnd_NpcInfo::HasNewInfo(Npc* npc, const Str& tag) {
  if (!npc) return false;
  // Stays null unless the person practises the Body way, so the tests below tell the two kinds of
  // practice apart by it.
  auto body = npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  if (tag == "Equpt")
    return (npc->get_IsPlayerThing() && isOfFleshAndMind(*npc) && npc->Equip && npc->Equip->WaitActiveFabaoEmbryo()) ||
           (body && body->IsNeedEquptSuperPart());
  if (tag != "Parctice" || npc->get_IsLingShou() || npc->get_IsPuppet() || npc->get_IsZombie()) return false;
  return body ? body->HasDidData() : npc->get_Practice()->TreeActived;
}

void Wnd_NpcInfo::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  // Bottom left corner: the top edge is the screen's height less the window's own.
  setPosition(0, Root::instance()->get_height() - get_height());
  clickback = true;
  PropertyPanel = make<Panel_NpcInfoPanel>(ui.m_NpcInfo.get());
  MoodPanel = make<Panel_NpcMood>(ui.moodPanel().get());
  RelationPanel = make<Panel_NpcRelation>(ui.relationPanel().get());
  HealthPanel = make<Panel_NpcHealth>(ui.m_Heath.get());
  EquptPanel = make<Panel_Equpt>(ui.m_equpt.get());
  PracticePanel = make<Panel_NpcPractice>(ui.m_Practice.get());
  npcRUI = make<NpcRolepaintUI>(ui.m_npcshow.get());
  ui.m_NpcInfoBnts->onClickItem().add([this] { selectTab(UIInfo->m_NpcInfoBnts->get_selectedIndex()); });
  // Must follow the making of the panels, since the lists reach into RelationPanel.
  setUpLists();
  setUpEquptTips();
  watchEvents();
}

// Every page that is told of showing and hiding. Relations share the Mood tab, and the order is
// not that of Tab, so don't index this by tab.
std::array<NpcPage*, 6> Wnd_NpcInfo::pages() const {
  return {PropertyPanel, MoodPanel, RelationPanel, PracticePanel, HealthPanel, EquptPanel};
}

void Wnd_NpcInfo::watchEvents() {
  // In adventures the window stays with its person. One of npc and thing is null, so selecting
  // nothing matches that one and is ignored, just like selecting what is already shown.
  auto followSelection = [this](Thing* t, const List<Value>&) {
    if (!inAdventure() && t != npc.get() && t != thing.get()) ShowOrUpdate({t});
  };
  events_.add(g_emEvent::SelectNpc, followSelection);
  events_.add(g_emEvent::SelectJG, followSelection);
  events_.add(g_emEvent::NpcPropertyChange, [this](Thing* t, const List<Value>&) {
    if (!npc || t != npc.get()) return;
    // Only noted here and done in OnUpdate, so that many changes in one frame rebuild the long
    // list once. A folded list needs nothing, since unfolding fills it.
    needUpdateAllP = UIInfo->m_AllProperty->get_visible();
    UpdateTitle();
  });
  events_.add(g_emEvent::ModifierMood, [this](Thing* t, const List<Value>&) {
    if (npc && t == npc.get()) UpdateBadMood();
  });
}

void Wnd_NpcInfo::SetNpcSelect(Thing* t) {
  if (as<Npc>(t)) ShowOrUpdate({t});
}

void Wnd_NpcInfo::OnShowUpdate(const Objects& objs) {
  auto [shown, page] = openedWith<Wnd_NpcInfo>(objs);
  auto person = as<Npc>(shown);
  // A person must still be valid, and a thing must have its spirit data; otherwise the window
  // closes instead of showing old content.
  if (!shown || (person ? !person->IsValid : !TongLingMgr::Instance->GetTongLingData(shown->ID))) return Hide();
  showing = true;
  events_.start();
  set_modal(false);
  if (!person) return ShowLifeThingData(shown);
  // Without a tab in the arguments the open one is kept, so one can step through people on the
  // same page.
  showPerson(person, objs.Count() > 1 ? page : tab(), objs);
}

void Wnd_NpcInfo::showPerson(Npc* person, int index, const Objects& objs) {
  auto& ui = *UIInfo;
  // Set before all else, because the refreshing below reads these members and not the argument.
  npc = person;
  thing = nullptr;
  ui.m_frame->set_text(
      npc->SchoolID < 1
          ? npc->GetName()
          : TFMgr::Get("[{0}]{1}", {SchoolGlobleMgr::Instance->GetSchoolName(npc->SchoolID), npc->GetName()}));
  RefreshNpcBtns();
  MoodPanel->UpdateData(npc);
  PropertyPanel->UpdateData(npc);
  HealthPanel->UpdateData(npc);
  EquptPanel->UpdateData(npc);
  PracticePanel->UpdateData(npc);
  UpdateRelationList();
  for (auto page : pages()) page->OnShow(objs);
  refreshLists();
  showOrigin();
  ui.m_npctitle->set_visible(npc->get_IsDisciple() || !npc->Titles.empty());
  ui.titleButton()->set_enabled(npc->get_IsRealPlayerThing());
  UpdateTitle();
  // If this NPC lacks the open tab, its first one is shown.
  for (int other = Info; other < ItemMood && !hasTab(*npc, index, Open4YinTianTai); ++other) index = other;
  // Example: a beast opened on Info fails tabs 0, 1 and 2 in turn and arrives here with 3,
  // Practice.
  selectTab(index);
  showLikeness();  // only now has its frame a size
}

// The pages are all about people, so they are hidden and only the memories tab is left.
void Wnd_NpcInfo::ShowLifeThingData(Thing* spirit) {
  thing = spirit;
  npc = nullptr;
  for (auto page : pages()) page->OnHide();
  npcRUI->UIHide();
  UIInfo->m_frame->set_text(thing->GetName());
  RefreshNpcBtns();
  selectTab(ItemMood);
}

// Who has no portrait is shown as on the map.
void Wnd_NpcInfo::showLikeness() {
  bool portrayed = npc->get_IsSmartRace();
  UIInfo->m_npcshow->set_visible(portrayed);
  UIInfo->figure()->set_visible(!portrayed);
  npcRUI->SetNpc(portrayed ? npc.get() : nullptr);
  if (portrayed) return;
  // The figure is drawn once here. The painter holds the finished picture and not the person, so
  // repainting doesn't draw it anew.
  UIInfo->figure()->painter = [sprite = Ref(figure_.draw(*npc))](Engine::Canvas& canvas, Vec2 size) {
    canvas.picture(*sprite, {0, 0, size.x, size.y});
  };
}

// For the reborn, the tale of their rebirth replaces their own description, and the record of the
// former life fills in if that tale is empty. With no text at all the mark is hidden.
void Wnd_NpcInfo::showOrigin() {
  Str origin = npc->SpecailDesc;
  if (npc->Reaincarnate > 0) {
    origin = npc->PropertyMgr->ReincarnateDes;
    auto former = NpcMgr::Instance->GetReincarnateDataByID(npc->Reaincarnate, npc->IsPrefabNpc);
    if (origin.empty() && former) origin = former->Desc;
    // These texts may hold a backslash and an n as two characters, which become a real line break.
    origin = replaceAll(origin.str(), "\\n", "\n");
  }
  UIInfo->originMark()->set_visible(!origin.empty());
  UIInfo->originMark()->set_tooltip(origin);
}

void Wnd_NpcInfo::RefreshNpcBtns() {
  // The buttons must stand in the order of Tab, as position i is taken as the tab.
  for (int i = Info; i <= ItemMood; ++i) {
    auto button = as<UI_Button_NpcData3>(UIInfo->m_NpcInfoBnts->getChildAt(i));
    button->set_visible(npc ? hasTab(*npc, i, Open4YinTianTai) : i == ItemMood);
    button->m_plus->set_visible(HasNewInfo(npc, button->get_name()));
  }
}

// For ID 12 on the Mood tab this gives "12/page 1".
Str Wnd_NpcInfo::pageOf(int id, int tab) { return formatText("{0}/page {1}", id, tab); }

void Wnd_NpcInfo::selectTab(int index) {
  UIInfo->m_NpcInfoBnts->set_selectedIndex(index);
  // tab() reads this, so it must be set before UpdateMode asks which page is open.
  UIInfo->m_Mode->set_selectedIndex(index);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentMgr::GetCommentNameInNpcInfo(npc, index)});
  set_data5(pageOf(npc ? npc->ID : thing ? thing->ID : 0, index));
  UpdateMode();
}

void Wnd_NpcInfo::UpdateMode() {
  HideEquptTips();
  // Forgetting the newest memory makes showMemories fill the list again and go back to its top.
  newestMemory_ = nullptr;
  if (tab() == Mood && npc) {
    UpdateBadMood();
    if (auto book = TreasureBookMgr::Instance)
      book->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {Str("NpcMoodFavour")});
  }
  EventMgr::Instance->EventTrigger(g_emEvent::ShowNpcInfoUI, npc, {tab()});
}

void Wnd_NpcInfo::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!get_isShowing()) return;
  // A spirit has no pages to update, only its memories.
  if (!npc) return showMemories(UIInfo->memoryPage()->memories());
  if (!npc->IsValid || (inAdventure() && !npc->FightBody)) return Hide();
  // In the order of Tab, unlike pages(). It has no entry for ItemMood, which hasTab denies to
  // every person.
  NpcPage* const byTab[] = {PropertyPanel, MoodPanel, HealthPanel, PracticePanel, EquptPanel};
  byTab[tab()]->OnUpdate(0);
  if (tab() == Mood) {
    RelationPanel->OnUpdate(0);
    showMemories(RelationPanel->Panel->memories());
  }
  if (std::exchange(needUpdateAllP, false)) UpdateAllP();
  RefreshNpcBtns();
}

void Wnd_NpcInfo::OnHide() {
  npcRUI->UIHide();
  // After a spirit was shown the pages are hidden a second time here, so their OnHide must bear
  // being called twice.
  for (auto page : pages()) page->OnHide();
  // If events still arrived, the next selection would open the window again.
  events_.stop();
  showing = false;
  SingletonWindowEx::OnHide();
}

// Beside the arena, Esc closes the arena's window; if that one can't be had, this one closes.
void Wnd_NpcInfo::Esc() {
  Window* arena = Open4YinTianTai ? showWindow<Wnd_YinTianTai>() : nullptr;
  (arena ? arena : this)->Hide();
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_npc_info.inc"
