/*
 * Shows one disciple's method tree, books and basic skills, with a single card for the slot chosen
 * among them. A new person or depth ends in UpdateDate, which fills the lists, draws the chart and
 * then renews the open card. Events about equipment and arts merely hurry refresh_, and OnUpdate
 * redraws when that is due. The event watch runs from OnShowUpdate to OnHide, which also forgets
 * the person.
 */
#include "ui/windows/practice/wnd_skill_tree.h"

#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "online/comments/comment_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GongNameLable.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_bntTreeChangeDepth.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/disciple_heads.h"
#include "uikit/list_view.h"

namespace Tolvaran {

namespace {

// The order is that of the slots laid out in m_workskill, which listSkills fills by place. The
// text completes the icon path, so "zhenfa01" gives res/Sprs/ui/icon_zhenfa01.
constexpr std::pair<g_emNpcSkillType, const char*> AddSkills[] = {
    {g_emNpcSkillType::Fabao, "jichuyujian"},  {g_emNpcSkillType::FightSkill, "jichushufa"},
    {g_emNpcSkillType::Barrier, "jichuhuti"},  {g_emNpcSkillType::Medicine, "jichuliandan"},
    {g_emNpcSkillType::Manual, "jichulianqi"}, {g_emNpcSkillType::Zhen, "zhenfa01"}};

g_emFightCamp campOf(Npc& npc) {
  // Tested first, so that a visitor who also counts as a player thing still comes out as Friend.
  if (npc.Camp == g_emFightCamp::Friend || npc.get_IsVistor()) return g_emFightCamp::Friend;
  if (npc.get_IsPlayerThing()) return g_emFightCamp::Player;
  return npc.get_IsEnemyThing() ? g_emFightCamp::Enemy : g_emFightCamp::None;
}

LearnState stateOf(g_emNpcSkillType skill, Npc& npc) {
  auto& skills = *npc.PropertyMgr->SkillData;
  if (skills.IsBanSkill(skill)) return LearnState::Barred;
  // A skill at its maximum is Learned however much insight there is. Below that the price of the
  // next level decides: at a price of 300, a TreeExp of 300 makes it Learnable and 299 leaves it
  // Barred.
  if (skills.GetSkillLevel(skill) >= skills.GetSkillMaxLevel(skill)) return LearnState::Learned;
  bool affords = priceOfNextLevel(skill, npc) <= npc.get_Practice()->TreeExp;
  return affords && !npc.get_IsDeath() ? LearnState::Learnable : LearnState::Barred;
}

LearnState stateOf(EsotericaData& book, Npc& npc) {
  auto& practice = *npc.get_Practice();
  // A practice whose me is somebody else bars all books, even those it lists as learned.
  if (practice.me != &npc) return LearnState::Barred;
  if (practice.CheckIsLearnedEsoteric(book.Name)) return LearnState::Learned;
  // The check answers with the objection as text, so an empty string means that nothing stands in
  // the way.
  bool free = practice.GetCheckCanLearnEsotericString(book.Name, nullptr, true).empty();
  return free && !npc.get_IsDeath() ? LearnState::Learnable : LearnState::Barred;
}

}  // namespace

void Wnd_SkillTree::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  useFrame(this, UIInfo->m_frame);
  chart = new SkillTreeChart(UIInfo->m_tree, [this](Slot* slot) { tellOf(slot); });
  chart->SkillTreeInfo->learnButton()->onClick().add([this] { learn(); });
  // Both lists and the chart report to tellOf, which finds out from the slot itself what it stands
  // for.
  for (auto& list : {UIInfo->m_workskill, UIInfo->m_equptskill})
    list->onClickItem().add([this](UI::Event* event) { tellOf(clickedEntry<Slot>(event)); });
  UIInfo->disciples()->onClickItem().add(
      [this](UI::Event* event) { RefreshTree(as<Npc>(clickedEntry<Element>(event)->get_data().toObject())); });
  UIInfo->depthButton()->onClick().add([this] { ChangeDepth(); });
  for (auto event : {g_emEvent::EquipUpdate, g_emEvent::EsotericaChanged})
    events_.add(event, [this](Thing* who, const List<Value>&) {
      // Events about other people are dropped. The redraw is left to OnUpdate, so a burst of
      // events doesn't rebuild everything once for each.
      if (who == _npc.get()) refresh_.hurry();
    });
}

void Wnd_SkillTree::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto [given, depth] = openedWith<Wnd_SkillTree>(objs);
  // Shown again without arguments, the window keeps its person. After closing there is none, since
  // OnHide drops him, and the window hides at once.
  Npc* npc = objs.empty() ? _npc.get() : given;
  if (!npc) return Hide();
  events_.start();
  DiscipleHeads::fill(*UIInfo->disciples(), g_emGongKind::Dao, campOf(*npc));
  const bool hasHead = DiscipleHeads::shows(*UIInfo->disciples(), npc);  // which opens what he was left with
  // The depth asked for counts only if it was passed and the person has no head in the row.
  // ShowTree(n, 1) for someone with a head whose tempLastYinyangui is 0 opens at 0.
  showPerson(npc, objs.Count() > 1 && !hasHead ? depth : npc->tempLastYinyangui);
}

void Wnd_SkillTree::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (refresh_.due()) UpdateDate();
}

void Wnd_SkillTree::OnHide() {
  SingletonWindowEx::OnHide();
  events_.stop();
  // UpdateDate hides the window for someone who is no disciple, so this can run for such a person
  // too, and his practice is left alone.
  if (_npc && _npc->get_IsDisciple()) _npc->get_Practice()->RefuseTreeActive();
  _npc = nullptr;
}

void Wnd_SkillTree::RefreshTree(Npc* n) {
  // Has to be read first: showPerson resets the view, and the zoom is put back afterwards so that
  // switching between heads keeps it.
  const float zoom = chart->lastscale;
  showPerson(n, n->tempLastYinyangui);
  chart->ChangeTreeScale(zoom);
}

void Wnd_SkillTree::ChangeDepth() {
  // The depth flips between 0 and 1 and is noted on the person as well, where RefreshTree and the
  // next opening look for it.
  _npc->tempLastYinyangui = depth = !depth;
  UpdateDate();
}

void Wnd_SkillTree::showPerson(Npc* npc, int dp) {
  _npc = npc;
  depth = dp;
  chart->resetView();
  UpdateDate();
}

void Wnd_SkillTree::UpdateDate() {
  // Hiding runs OnHide, which clears _npc, so callers must test _npc again after this method.
  if (!_npc || !_npc->get_IsDisciple()) return Hide();
  auto& info = *UIInfo;
  auto& practice = *_npc->get_Practice();
  auto gong = practice.get_Gong();
  listBooks();
  listSkills();
  DiscipleHeads::refresh(*info.disciples(), _npc);
  bool hasdepth = chart->draw(gong ? gong->Name : Str(), depth, _npc);
  chart->setTips([this](Slot* slot) { return textOf(*slot); });
  info.m_Taiji->set_selectedIndex(hasdepth);
  // A remembered depth of 1 may meet a tree without a second side; the switch then stays at 0.
  info.m_Yingyang->set_selectedIndex(hasdepth ? depth : 0);
  info.m_NpcType->set_selectedIndex(campOf(*_npc) != g_emFightCamp::Player);
  info.depthButton()->set_selected(depth == 1);
  info.methodName()->set_text(gong ? gong->DisplayName : Str(""));
  Ref topic = CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::Penetrate, gong);
  ConstructCommentUI(info.help(), topic);
  info.elementMark()->m_Fouls->set_selectedIndex(gong ? int(gong->ElementKind) : 0);
  info.insight()->set_title(tr("参悟值：{0:N0}", practice.TreeExp));
  info.properAttainment()->set_title(tr("玄门：{0:N0}", practice.XuanDaoHang));
  info.otherAttainment()->set_title(tr("旁门：{0:N0}/{1:N0}", practice.OtherDaoHang, practice.GetMaxOtherDaohang()));
  // Comes last because canLearn reads the state that the drawing above has just written into the
  // slots.
  if (chart->curskillbtn) tellOf(chart->curskillbtn);
}

// Entries keep their places, so that the card stays with its one.
void Wnd_SkillTree::listBooks() {
  auto& list = *UIInfo->m_equptskill;
  auto& arts = *EsotericaMgr::Instance;
  int count = 0;
  auto add = [&](EsotericaData& art, LearnState state, Object* data) {
    // Slots already there are filled again before the pool is asked for more. With three slots and
    // four arts, three are redrawn and one is added; with two arts, set_numItems below removes the
    // third.
    auto& item = *as<Slot>(count < list.get_childCount() ? list.getChildAt(count) : list.addItemFromPool());
    ++count;
    SkillTreeChart::showArt(item, art, state);
    item.m_Level->set_selectedIndex(std::clamp(ArtText::definition(art).StarLevel, 0, 2));  // made-up manuals have none
    item.set_data(data);
  };
  // _ToolEnd itself is not a slot. Empty slots and tools that aren't books are passed over without
  // leaving a gap in the list.
  for (int slot = int(g_emEquipType::Tool1); slot < int(g_emEquipType::_ToolEnd); ++slot) {
    auto book = _npc->GetEquip(g_emEquipType(slot));
    if (auto art = book && book->get_IsEsoterica() ? arts.GetEsoterica(book->EsotericaID) : nullptr)
      add(*art, stateOf(*art, *_npc), book);
  }
  // Learned arts follow the carried books and hold the art itself as data, which is how textOf
  // tells the two apart. Arts with Hide above 0 stay out.
  for (auto& name : _npc->get_Practice()->get_LearnedEsotericaList())
    if (auto art = arts.GetSysEsoterica(name, true); art && ArtText::definition(*art).Hide <= 0)
      add(*art, LearnState::Learned, art);
  list.set_numItems(count);
  UIInfo->noBooksHint()->set_visible(!count);
  // A slot without a parent was taken off the list just now, and its card would describe something
  // no longer shown.
  if (chart->curskillbtn && !chart->curskillbtn->get_parent()) chart->CloseInfoPage();
}

void Wnd_SkillTree::listSkills() {
  int place = 0;
  for (auto [skill, icon] : AddSkills) {
    // These slots belong to the layout and aren't created here, so it must hold at least as many
    // as AddSkills has entries.
    auto& item = *as<Slot>(UIInfo->m_workskill->getChildAt(place++));
    item.set_title(formatText("{0}({1})", GameDefine::GetSkillName(skill, true, _npc->get_GongKind()),
                              _npc->PropertyMgr->SkillData->GetSkillLevel(skill)));
    item.set_data2(int(skill));
    item.set_icon(Str("res/Sprs/ui/icon_") + icon);
    item.m_five->set_visible(false);
    item.m_State->set_selectedIndex(int(stateOf(skill, *_npc)));
    item.setTooltip([this](Element* slot, const Value&) {
      // Asked each time the tooltip is wanted, so the slot whose card is open stays silent and
      // speaks again once another is chosen.
      bool told = slot == chart->curskillbtn.get();  // by the card
      return told ? Str() : onDark(withoutLastBreak(textOf(*as<Slot>(slot))));
    });
  }
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_skill_tree.inc"
