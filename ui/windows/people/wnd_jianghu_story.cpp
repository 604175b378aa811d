/*
 * Runs the window in three modes: browsing, choosing a topic for a caller, and picking clues for a
 * deduction. SelectMode stores the caller's callback and opens the window; OnClick answers with
 * the choice, or OnHide answers with null. Both take the callback out of SelectCB before calling
 * it, so it cannot be called twice. The mode itself is kept in the UI's m_Mode page, and OnUpdate
 * and OnClick find the choice in the same way, so what is framed is what a click takes.
 */
#include "ui/windows/people/wnd_jianghu_story.h"

#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_IllustratedHandbookWindow.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/people/choices.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/pointer.h"
#include "world/people/facts.h"

namespace Tolvaran {

static JianghuMgr& people() { return *JianghuMgr::Instance; }

void Wnd_JianghuStory::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  npctree.attach(*ui.m_npclist);
  lore_.attach(*ui.lore());
  ui.lore()->m_frame->set_visible(false);
  // The mask lies over the choice under the pointer. If it could be touched, the pointer would
  // find the mask instead and the choice would be lost.
  ui.m_selectmask->set_touchable(false);
  ui.m_Head->onClickItem().add([this] { turnTo(UIInfo->m_Head->get_selectedIndex()); });
  ui.searchButton()->onClick().add(this, &Wnd_JianghuStory::UpdateNpcs);
  ui.searchInput()->on(UI::EventType::Submit).add(this, &Wnd_JianghuStory::UpdateNpcs);
  ui.okButton()->onClick().add(this, &Wnd_JianghuStory::SelectClueOK);
  ui.cancelButton()->onClick().add(this, &Wnd_JianghuStory::SelectClueNo);
  onClick().add(this, &Wnd_JianghuStory::OnClick);
  turnTo(People);
}

void Wnd_JianghuStory::OnShowUpdate(const Objects&) {
  people().NewStory = false;
  foldedSecrets_.clear();
  if (mode() == PickingClues) SelectClueNo();
  // A waiting callback is what tells choosing from browsing. SelectMode narrows the page
  // afterwards.
  setMode(SelectCB ? Choosing : Browsing, AnyPage);
  UIInfo->searchInput()->set_text("");
  UpdateNpcs();
  UpdateClues();
  UpdateSecrets();
}

void Wnd_JianghuStory::OnHide() {
  if (mode() == PickingClues) SelectClueNo();
  npctree.clear();
  lastsecretid = -1;
  picks_ = {};
  flag = {};
  GetDesc = {};
  remark_ = {};
  SelectTargetSeed = 0;
  set_modal(false);
  if (JianghuMgr::Instance) people().NewStory = false;
  SingletonWindowEx::OnHide();
  // Comes last and empties SelectCB first, so a callback that calls SelectMode again finds a
  // closed window and its new request is not wiped by the lines above. After a click SelectCB is
  // already empty and nothing is called.
  if (auto waiting = std::exchange(SelectCB, {})) waiting(nullptr, {});
}

void Wnd_JianghuStory::setMode(Mode mode, int onlyPage) {
  auto& ui = *UIInfo;
  ui.m_Mode->set_selectedIndex(mode);
  // OnUpdate returns early while browsing, so a mask left visible here would stay on the screen.
  ui.m_selectmask->set_visible(false);
  ui.m_Head->set_enabled(onlyPage == AnyPage);
  const bool hasLore = GameWatch::Instance()->Mode != g_emGameMode::Fight, withLore = hasLore && mode == Browsing;
  ui.m_Head->getChildAt(Lore)->set_visible(hasLore);
  ui.m_Head->getChildAt(Lore)->set_enabled(withLore);
  int page = onlyPage == AnyPage ? ui.m_Page->get_selectedIndex() : onlyPage;
  // The lore page is for browsing outside the Fight mode only. Someone who was reading it when a
  // choice is asked for lands on People.
  turnTo(page == Lore && !withLore ? People : page);
}

void Wnd_JianghuStory::turnTo(int page) {
  constexpr int FirstHelp = 49;
  UIInfo->m_Page->set_selectedIndex(page);
  UIInfo->m_Head->set_selectedIndex(page);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentMgr::GetCommentNameInJiangHuStoryInfo(page)});
  // Secrets, People and Clues are pages 0 to 2 and show help 49 to 51; the lore page shows its
  // book instead.
  page == Lore ? lore_.show() : UILogicMgr::Instance->ShowMiniHelp(FirstHelp + page, true);
}

void Wnd_JianghuStory::UpdateNpcs() {
  bool choosing = mode() == Choosing;
  // The person asked about comes first; the last one chosen follows only while choosing, and 0
  // means nobody. Map buttons are for browsing only, as there a click on a row need not choose.
  npctree.UpdateNpcs({.search = UIInfo->searchInput()->get_text(),
                      .first = SelectTargetSeed,
                      .recent = choosing ? lastseed : 0,
                      .onlyFirst = flag == "Quanhua",
                      .withFacts = flag != "JustNpc",
                      .locates = !choosing});
  UIInfo->m_waysToKnow->set_visible(UIInfo->m_npclist->get_childCount() > 0);
  const bool seeks = !UIInfo->searchInput()->get_text().empty();
  explainEmpty(*UIInfo->m_npclist, seeks ? "没有找到叫这个名字的人。"
                                   : World::Instance->HasTeacher
                                       ? "还不认识江湖中人：青冠避世而居，不在此列。派弟子下山历练，或与上门求见的人"
                                         "攀谈，便会渐渐相识。"
                                       : "还不认识江湖中人。派弟子下山历练，或与上门求见的人攀谈，便会渐渐相识。");
}

// --- Choosing ---

void Wnd_JianghuStory::SelectMode(int target, const Action<SelectTargetData*, Str>& CallBack, int type, const Str& f,
                                  const Fn<Str(SelectTargetData*)>& Desc) {
  if (get_isShowing()) Hide();  // whoever asked before gets his answer
  // These are set after Hide, because OnHide clears them, and before ShowOrUpdate, because
  // OnShowUpdate and UpdateNpcs read them.
  SelectTargetSeed = target;
  SelectCB = CallBack;
  GetDesc = Desc;
  flag = f;
  set_modal(true);
  ShowOrUpdate();
  setMode(Choosing, type);
}

// Takes the innermost element with a choice but goes on climbing to this window. If the parents
// run out first, the element lies elsewhere, and the result is null even if it carries a choice.
Element* Wnd_JianghuStory::FindSelectTarget(Element* from) const {
  Element* choice = nullptr;
  for (; from && from != this; from = from->get_parent())
    if (!choice && dynamic_cast<SelectTargetData*>(from->get_data2().toObject())) choice = from;
  return from ? choice : nullptr;
}

void Wnd_JianghuStory::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (mode() == Browsing) return;
  auto& mask = *UIInfo->m_selectmask;
  Element* choice = FindSelectTarget(UI::Pointer::instance().over());
  mask.set_visible(choice);
  UIInfo->hint()->set_text(mode() == PickingClues ? tr("选择参与推导的信息")
                           : choice               ? lineFor(*choice)
                                                  : tr("选择需要讨论或者询问的话题"));
  if (!choice) return;
  // The choice sits deep in scrolled lists, so its corner is converted to the coordinates of
  // UIInfo, where the mask is placed.
  Vec2 corner = choice->toObject({}, UIInfo);
  mask.setPosition(corner.x, corner.y);
  mask.setSize(choice->get_width() * choice->get_scaleX(), choice->get_height() * choice->get_scaleY());
}

// The text of a fact that we know; for items it is the icon's tooltip.
Str Wnd_JianghuStory::wordOf(Element& choice) {
  // The element must carry a choice. The result is empty for secrets, clues, a person as such and
  // facts still unknown, which lineFor takes as the sign to say "ask" rather than "discuss".
  auto& data = *choiceOf(choice);
  if (data.kind != SelectTargetData::Person || data.type == Fact::None || !people().IsKnowNpc(data.lseed, data.type))
    return {};
  Fact family = familyOf(data.type);
  bool item = family == Fact::LikeItem || family == Fact::HateItem || family == Fact::Carry;
  return item ? choice.get_tooltip() : choice.get_text();
}

Str Wnd_JianghuStory::lineFor(Element& choice) const {
  auto& data = *choiceOf(choice);
  // The caller's own description replaces the whole line, and no remark is added to it.
  if (GetDesc) return GetDesc(&data);
  if (data.kind == SelectTargetData::Secret) return tr("选择需要讨论或者询问的话题");
  if (data.kind == SelectTargetData::Clue) return tr("{0}{1}的线索", tr("讨论"), people().GetClueTitle(data.lseed));
  if (data.type == Fact::None) return tr("{0}{1}的消息", tr("询问"), people().GetJHNpcName(data.lseed));
  Str word = wordOf(choice), subject = familyName(data.type);
  // A known fact that is the only one of its family is named by its word alone; one of several
  // gets the family's name with the word in brackets.
  if (!word.empty())
    subject = familySize(data.type) == 1
                  ? word
                  : Str(formatText("{0}{2}[{1}]", subject, word, TFMgr::Instance->get_SpaceConnectStr()));
  const Str line = tr("{0}{1}的{2}", tr(word.empty() ? "询问" : "讨论"), people().GetJHNpcName(data.lseed), subject);
  return remark_ ? line + remark_(&data) : line;
}

void Wnd_JianghuStory::OnClick(UI::Event* event) {
  Element* choice = mode() == Browsing ? nullptr : FindSelectTarget(event->initiator);
  if (!choice) return;
  // The Ref keeps the choice alive through Hide and the callback, whatever becomes of the element
  // that carried it.
  Ref<SelectTargetData> data = choiceOf(*choice);
  if (mode() == PickingClues) {
    if (data->kind == SelectTargetData::Clue) toggleClue(data->lseed);  // not the secret whose button led here
    return;
  }
  if (data->lseed != SelectTargetSeed) lastseed = data->lseed;
  // Read while the window is still showing, since the text comes from the element and not from the
  // data.
  Str word = wordOf(*choice);
  // Taken out before Hide, or OnHide would answer null first. The callback runs after Hide and may
  // therefore open this window again.
  auto chosen = std::exchange(SelectCB, {});
  Hide();
  if (chosen) chosen(data, word);
}

// --- For makers of content ---

void Wnd_JianghuStory::UnLockAllNpcInfo() {
  // Covers only people already on record; it adds no strangers. The range includes both None and
  // Track.
  for (int seed : people().KnowNpcData.Keys())
    for (Fact fact = Fact::None; fact <= Fact::Track; fact = fact + 1) people().learn(seed, fact);
}

void Wnd_JianghuStory::UnLockAllCutes() {
  for (auto& [id, clue] : JianghuMgr::sClues) people().UnLockClue(id, false);
}

}  // namespace Tolvaran

#include "ui/windows/people/wnd_jianghu_story.inc"
