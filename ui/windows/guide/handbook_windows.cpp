/*
 * Shows what can be discovered as a menu of categories with a list of entries, and the lore in a
 * second window that leaves its content to LoreBook. Choosing a label, a filter or a search leads
 * to ShowMainList, which gathers the matching records in m_curdatas. The virtual list then calls
 * MainListItemRenderer for its rows, and each row looks up its details through a HandbookEntry.
 * OnShowUpdate has to run before all this, because it makes the managers if no game has done so,
 * and OnHide lets them go again.
 */
#include "ui/windows/guide/handbook_windows.h"

#include "core/xml/xml.h"
#include "defs/dl_control.h"
#include "defs/thing_aspects.h"
#include "game/enums/dlc.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "mods/mods_mgr.h"
#include "npc/population/npc_mgr.h"
#include "online/comments/comment_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/practice_mgr.h"
#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/game_event_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_HelpItemBnt.h"
#include "ui/bindings/UI_IllHandMenuItem.h"
#include "ui/bindings/UI_IllustratedItem.h"
#include "ui/bindings/UI_IllustratedItemBnt.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_bnt_dlcicon.h"
#include "ui/framework/text_search.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The values are the indices of the sort box, so they must keep the order in which OnInit fills
// it.
enum Filter { All, Owned, Lacking };

// Needs a living manager: one from the running game, or the one that OnShowUpdate makes.
AllIllustratedHandMgr& handbook() { return *AllIllustratedHandMgr::Instance; }

}  // namespace

// The menu has none by itself. Each manager adds its own entries to the book.
struct Wnd_AllIllustratedHandWindow::Definitions {
  // The members are set up before this body runs, so all the managers in the list exist before the
  // first reads its configuration. The two loops are kept apart so that an Init can rely on what
  // each InitConfig has loaded, including those of managers further down the list.
  Definitions() {
    make<CommentMgr>()->InitConfig();  // fills the table of what is told of things
    for (auto& manager : managers) manager->InitConfig();
    for (auto& manager : managers) manager->Init();
  }
  ~Definitions() {
    // Goes backwards, so a manager is destroyed before those that were set up ahead of it, and the
    // handbook goes last.
    for (auto manager = managers.rbegin(); manager != managers.rend(); ++manager) (*manager)->Destroy();
  }
  // The order is that of InitConfig and Init. The handbook stands first because the others add
  // their entries to it.
  std::vector<Ref<IManagerModule>> managers{make<AllIllustratedHandMgr>(),
                                            make<EventMgr>(),
                                            make<SchoolGlobleMgr>(),
                                            make<PlacesMgr>(),
                                            make<PracticeMgr>(),
                                            make<ThingMgr>(),
                                            make<NpcMgr>(),
                                            make<GameEventMgr>(),
                                            make<ZhenMgr>(),
                                            make<LingShouMgr>()};
};

Wnd_AllIllustratedHandWindow* Wnd_AllIllustratedHandWindow::ShowWin() {
  get_Instance()->ShowOrUpdate();
  return get_Instance();
}

void Wnd_AllIllustratedHandWindow::OnInit() {
  clickback = true;  // the game goes on
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  // The window blocks the rest of the screen just when no game is running.
  set_modal(!GameWatch::get_InGame());
  set_closeButton(info.m_frame->closeButton());
  info.categories()->set_scrollItemToViewOnClick(false);  // an entry is a whole part of the book
  info.entries()->itemRenderer = [this](int index, Element* entry) { MainListItemRenderer(index, entry); };
  info.entries()->setVirtual();
  // Same order as in Filter: index 0 is All, 1 is Owned and 2 is Lacking.
  info.m_sortorder->set_items({tr("全部"), tr("已拥有"), tr("未拥有")});
  // A change of the filter, the search button and submitting the text field all lead to a new
  // list.
  for (auto event :
       {&info.m_sortorder->onChanged(), &info.m_search->onClick(), &info.m_F->m_title->on(UI::EventType::Submit)})
    event->add([this] { ShowMainList(); });
}

void Wnd_AllIllustratedHandWindow::OnShowUpdate(const Objects&) {
  SetFull();
  // This must come before the first call of handbook(). With a game running the managers are there
  // already, definitions_ stays null and closing the window destroys nothing.
  if (!AllIllustratedHandMgr::Instance) definitions_ = std::make_shared<Definitions>();
  // Each opening begins with the same label and no search. Since lastclick is None, no button is
  // marked as chosen although that label's entries are listed.
  m_curtype = IllHandType::AllItem;
  m_curlabel = IllHandLabel::Dan;
  lastclick = IllHandLabel::None;
  unfolded_.clear();
  UIInfo->m_F->set_text("");
  UIInfo->m_sortorder->set_selectedIndex(All);
  UIInfo->m_daohang->set_text(
      tr("图鉴进度：{0}/{1}", handbook().GetLightenCount(IllHandType::None), handbook().GetCount(IllHandType::None)));
  UpdateList();
  ShowMainList();
}

void Wnd_AllIllustratedHandWindow::OnHide() {
  // The order matters: the rows go first, while the renderer could still read m_curdatas, then the
  // records, and last the managers, whose destruction starts when this sole owner is cleared.
  UIInfo->entries()->set_numItems(0);
  m_curdatas = nullptr;
  definitions_ = nullptr;
  SingletonWindowEx::OnHide();
}

// Rebuilds the whole menu from pooled rows. It is called again after each click in the menu, so
// folding and the chosen label are read from members and not from the rows.
void Wnd_AllIllustratedHandWindow::UpdateList() {
  UIInfo->categories()->removeChildrenToPool();
  for (auto& part : IllustratedHandTxt::parts()) {
    auto& row = *as<UI_IllHandMenuItem>(UIInfo->categories()->addItemFromPool());
    int lit = handbook().GetLightenCount(part.type), all = handbook().GetCount(part.type);
    row.head()->set_text(tr(part.title));
    // The handler is set, not added: a pooled row may still have the one from its last use, and a
    // click would then fold two categories.
    row.head()->onClick().set([this, type = part.type] {
      // erase returns how many it removed. A result of 0 means that the category was folded, so it
      // is unfolded now.
      if (!unfolded_.erase(type)) unfolded_.insert(type);
      UpdateList();
    });
    // Whole numbers, rounded down: 199 of 200 gives 19900 / 200 = 99, so 100% appears just when
    // nothing is lacking. A category without entries shows 0 instead of dividing by zero.
    row.shareText()->set_text(formatText("{0}%", all ? lit * 100 / all : 0));
    row.shareBar()->set_fillAmount(share(float(lit), float(all)));
    // Emptied for folded categories too, since a pooled row may bring along the labels of another
    // one.
    row.m_childitem->removeChildrenToPool();
    if (unfolded_.contains(part.type)) addLabels(part, *row.m_childitem);
  }
}

void Wnd_AllIllustratedHandWindow::addLabels(const IllustratedHandTxt::Part& part, UI::ListView& list) {
  for (auto [label, title] : part.chapters) {
    int lit, all;
    // Fills lit and all by reference. Labels without a single entry are left out of the menu.
    handbook().GetLabelCount(part.type, label, lit, all);
    if (all == 0) continue;
    auto button = as<UI::Button>(list.addItemFromPool());
    std::string caption = formatText("{0}({1}/{2})", tr(title), lit, all);
    // Looks at the first byte alone, so "swords(3/12)" becomes "Swords(3/12)" while a Chinese
    // character, whose bytes lie outside this range, stays as it is. The caption has at least its
    // brackets, so there is a first byte.
    if (caption[0] >= 'a' && caption[0] <= 'z') caption[0] += 'A' - 'a';  // some are translated for use in sentences
    button->set_text(caption);
    button->set_selected(label == lastclick);
    button->onClick().set([this, type = part.type, label] {
      m_curtype = type;
      m_curlabel = lastclick = label;
      // The search has to be emptied, because ShowMainList disregards the label while there is a
      // text. The menu is rebuilt to move the mark to the clicked button.
      UIInfo->m_F->set_text("");
      UpdateList();
      ShowMainList();
    });
  }
}

// The chosen label, or what a search finds in the whole book.
void Wnd_AllIllustratedHandWindow::ShowMainList() {
  Str sought = UIInfo->m_F->get_text();
  int filter = UIInfo->m_sortorder->get_selectedIndex();
  m_curdatas = List<Ref<IllHandData>>::make();
  for (auto& [type, labels] : AllIllustratedHandMgr::m_IllDatas)
    for (auto& [label, entries] : labels) {
      // With a text to seek, the chosen type and label don't count and the whole book is gone
      // through.
      if (sought.empty() && (type != m_curtype || label != m_curlabel)) continue;
      for (auto& [name, data] : entries) {
        // Compares two truths: an undiscovered entry under Lacking gives false == false and fits,
        // under Owned false == true and doesn't.
        bool fits = filter == All || (handbook().GetLighten(type, label, name) == 1) == (filter == Owned);
        // The search goes by the record's displayname. A practice may be shown under another
        // title, which is not searched.
        if (fits && name != "Building_RPG_YingTianTai" && mentions(data->displayname, sought)) m_curdatas.Add(data);
      }
    }
  // The list must be complete before its count is set, since the renderer uses the row's number as
  // an index into it.
  UIInfo->entries()->set_numItems(m_curdatas.Count());
  UIInfo->entries()->get_scrollPane()->scrollTop();
}

// Rows are reused while scrolling, so each property is set for both cases, discovered or not. One
// that is set in just one case would keep the look of the entry shown there before.
void Wnd_AllIllustratedHandWindow::MainListItemRenderer(int index, Element* entry) {
  auto& item = *as<UI_IllustratedItem>(entry);
  auto& data = *m_curdatas[index];
  HandbookEntry shown(data);
  // An undiscovered race appears as a faint black shape. Other undiscovered entries keep their
  // picture, grey and faint.
  bool shadow = !shown.lit && data.kind == IllHandKind::Race;
  item.plate()->set_text(shown.title);
  item.plate()->set_alpha(shown.lit ? 1 : 0.55f);
  item.m_icon->set_url(shown.icon);
  shadow ? item.m_icon->set_color(Color32(0, 0, 0)) : item.m_icon->useOwnColor();
  item.m_icon->set_greyed(!shown.lit);
  item.m_icon->set_alpha(shown.lit ? 1 : 0.45f);
  item.m_bg->set_selectedIndex(shown.frame);
  // Index 0 is for races and practices, 1 for the other kinds.
  item.m_Type->set_selectedIndex(data.kind != IllHandKind::Race && data.kind != IllHandKind::Practice);
  auto listed = ThingMgr::Instance->GetDLCThing(data.name);
  // If the thing is listed with a pack, that one counts; otherwise the record's own is taken.
  const DLC pack = listed ? DLC(listed->DLC) : data.FromDLC;
  // Index 0 means no pack, so the packs are shifted by one: the pack with number 0 selects 1.
  // Values from _COUNT upwards stand for none.
  item.m_dlc->set_selectedIndex(pack < DLC::_COUNT ? int(pack) + 1 : 0);
  item.m_dlcflag->set_icon(pack < DLC::_COUNT ? DLControl::GetDlcImage(pack) : Str());
  addCommentInlet(&item, shown.topic(data));
  item.set_tooltip(shown.tip + UpdateCommentTips(&item, shown.tip));
}

// --- Lore ---

void Wnd_IllustratedHandbookWindow::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(!GameWatch::get_InGame());
  useFrame(this, UIInfo->m_frame);
  // Connects the book to this window's page and reads its definitions once, so it has to happen
  // before the first show().
  book_.attach(*UIInfo);
}

// The icons are built anew at each opening, so whatever the game has opened in the meantime
// appears unlocked.
void Wnd_IllustratedHandbookWindow::OnShowUpdate(const Objects&) { book_.show(); }

}  // namespace Tolvaran

#include "ui/windows/guide/handbook_windows.inc"
