// The agent of a region and its members.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/player_news.h"
#include "ui/bindings/UI_ReincarnationPropertyPaneStory.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_dzbtn.h"
#include "ui/bindings/UI_zhuchidz2.h"
#include "ui/windows/prompt.h"
#include "ui/windows/regions/person_card.h"
#include "ui/windows/regions/region_page.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/school/end_of_sect.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using Skill = g_emNpcSkillType;
// The order matches a member's skilllevel list: showValues names skilllevel[i] by Skills[i].
constexpr Skill Skills[] = {Skill::Fight, Skill::SocialContact, Skill::Mining, Skill::Farming};
constexpr float WholeOfBranch = 30, WholeOfPerson = 10;  // at the end of a chart's spoke
const Color BranchChartColour{240 / 255.f, 113 / 255.f, 98 / 255.f, 230 / 255.f};

}  // namespace

void Wnd_OpenOutsWindow::initPeople() {
  main().agentButton()->onClick().set([this] { showAgent(); });
  main().sendButton()->onClick().set([this] { AddMember(); });
  // shownMember_ is read at the click and not when the handler is set, so one handler serves
  // whichever member is on show.
  UIInfo->dismissButton()->onClick().set([this] { RemoveNpcRegion(shownMember_); });
  UIInfo->replaceButton()->onClick().set([this] { ChangeRegionPm(); });
}

// Shows the branch as a whole: its agent, and the figures that UnionData gives for them. region
// must have UnionData, as it is used here without a test.
void Wnd_OpenOutsWindow::UpdateRegionZhuChiData() {
  auto& page = main();
  auto& branch = *region->UnionData;
  npcRolepaintsmall->SetNpc(branch.get_Agent());
  npcRolepaintn->SetNpc(branch.get_Agent());
  page.agentName()->set_text(branch.GetPMName());
  page.agentButton()->set_text(branch.GetPMName());
  auto values = List<float>::make();
  // The loop counter is cast straight to a property type, so this relies on the first
  // MemFiveBaseCount - 1 values of that enum. The last place is filled by GetPotenital; with a
  // count of 5 that means properties 0 to 3 and then the potential.
  for (int i = 0; i < OutspreadMgr::MemFiveBaseCount - 1; ++i)
    values.Add(branch.GetProperty(g_emNpcBasePropertyType(i)));
  values.Add(branch.GetPotenital());
  labelChart(*page.talentsChart(), values);
  drawChart(*page.talentsChart(), values, WholeOfBranch, BranchChartColour);
  auto& skills = *page.skills();
  skills.removeChildrenToPool();
  addSkill(skills, Skill::Fight, branch.get_Fight(),
           TFMgr::Get("影响受戒类事件的成败与收获，在其他事件中也会有作用。"));
  addSkill(skills, Skill::SocialContact, branch.get_Social(),
           TFMgr::Get("在布施类事件中可收获影响值，在其他事件中也会有作用。"));
  addSkill(skills, Skill::Mining, branch.get_Mining(), TFMgr::Get("影响生产事件中灵石和矿物的产量。"));
  addSkill(skills, Skill::Farming, branch.get_Farming(), TFMgr::Get("影响生产事件中小麦的产量。"));
}

void Wnd_OpenOutsWindow::UpdateDZList() {
  auto& page = main();
  auto& branch = *region->UnionData;
  page.disciples()->removeChildrenToPool();
  for (auto& member : branch.members) {
    auto row = as<UI_zhuchidz2>(page.disciples()->addItemFromPool());
    // The icon has page 0 for Male and page 1 for anything else.
    row->m_sex->set_selectedIndex(member->sex != g_emNpcSex::Male);
    row->plate()->m_npcname->set_text(member->name);
    // The handlers hold the member itself and not its row number, so they still mean the same
    // person after others have left the list.
    row->plate()->onClick().set([this, member] { showMember(member); });
    row->dismissMark()->set_touchable(true);
    row->dismissMark()->onClick().set([this, member] { RemoveNpcRegion(member); });
  }
  // Counts those who have arrived; those on the road are told of separately below. With 3 here, 2
  // coming and a maximum of 5, it reads 3/5 beside a line about 2 more.
  page.disciplesTitle()->set_text(formatText(TFMgr::Get("弟子（{0}/{1}）"), branch.members.Count(), branch.MaxMember));
  page.sendButton()->set_enabled(branch.CanAddMember());
  int coming = OutspreadMgr::Instance->GetComingMemberCount(region->RegionName);
  UIInfo->onTheirWay()->set_text(coming < 1 ? "" : formatText(TFMgr::Get("还有{0}个弟子正在路上..."), coming));
}

// --- Who comes and who goes ---

void Wnd_OpenOutsWindow::AddMember() {
  // Asked again although the send button may be enabled: that depends on CanAddMember, while this
  // number is also the most that can be picked below.
  int room = OutspreadMgr::Instance->GetMemberRoom(region);
  if (room < 1) return Prompt::tip(TFMgr::Get("算上路上的弟子，此地已经住满了。"));
  // The region is kept by name through both questions, the choice and the confirmation, because
  // the window may show another one when the answers come.
  chooseEnvoys(TFMgr::Get("选择弟子"), room, [self = Ref(this), name = region->RegionName](const List<int>& ids) {
    const Str question = TFMgr::Get("外门一旦前往则无法再返回，等同于逐出门派，是否确定派遣？");
    Prompt::confirm(withEndOfSect(question, ids), [self, name, ids] {
      // Each id is looked up again after the confirmation, for someone may be gone or unable to
      // set out by then. Such a person is passed over and the others still go, with one note of
      // news for each one sent.
      for (int id : ids)
        if (Npc* npc = Npc::byId(id); canSetOut(npc)) {
          OutspreadMgr::Instance->SendMember(npc, name);
          PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"SendMember"});
        }
      self->refresh();
    });
  });
}

void Wnd_OpenOutsWindow::RemoveNpcRegion(Region::Member* member) {
  // Holds a Ref to the member while the question is open and through RemoveMember, so the bare
  // pointer passed in needn't outlast this call.
  auto dismiss = [self = Ref(this), from = region, member = Ref(member)](const Str& button) {
    if (button != "1") return;
    // The panel is closed before the member leaves the region, and only if it is about this very
    // person. Someone dismissed from the list doesn't disturb a panel about somebody else.
    if (self->shownMember_ == member) self->closeSide();
    OutspreadMgr::Instance->RemoveMember(from, member);
    self->refresh();
  };
  Wnd_Message::Show(TFMgr::Get("确定开除该弟子吗？"), Wnd_Message::OkCancel, dismiss, false, TFMgr::Get("开除弟子"));
}

void Wnd_OpenOutsWindow::ChangeRegionPm() {
  // The present agent goes along to the choice and may be null, as when showAgent finds nobody.
  // The new one is set by region name once picked.
  chooseAgent(region->UnionData->get_Agent(), [self = Ref(this), name = region->RegionName](Npc* agent) {
    OutspreadMgr::Instance->ChangeRegionPM(agent, name);
    self->refresh();
  });
}

// --- One of them ---

void Wnd_OpenOutsWindow::showValues(const Region::Member& person) {
  auto& ui = *UIInfo;
  bool female = person.sex == g_emNpcSex::Female;
  RaceDef* race = NpcMgr::Instance->GetRaceDef(person.get_Race());
  ui.personName()->set_text(person.name);
  // An unknown race leaves kind empty, so the line below the sex stays blank.
  Str sex = TFMgr::Get(female ? "女性" : "男性"), kind = !race ? Str("") : female ? race->FemaleName : race->MaleName;
  ui.about()->set_text(kind == sex ? sex : Str(formatText("{0}\n{1}", sex, kind)));  // they are one word in English
  labelChart(*ui.talentsChart(), person.fiveBase);
  drawChart(*ui.talentsChart(), person.fiveBase, WholeOfPerson, PersonChartColour);
  ui.skills()->removeChildrenToPool();
  // Stops at the shorter of the two counts, so a member with 2 levels gets 2 entries.
  // MemSkillCount must not exceed the 4 entries of Skills, or Skills[i] would run past the end.
  for (int i = 0; i < person.skilllevel.Count() && i < OutspreadMgr::MemSkillCount; ++i)
    addSkill(*ui.skills(), Skills[i], person.skilllevel[i],
             GameDefine::GetSkillDesc(Skills[i], false, g_emGongKind::Dao));
  // Members can be dismissed and the agent replaced, so just one of the two buttons is visible.
  ui.dismissButton()->set_visible(shownMember_);
  ui.replaceButton()->set_visible(!shownMember_);
}

// A region whose agent is no more can still be given a new one.
void Wnd_OpenOutsWindow::showAgent() {
  Npc* agent = region->UnionData->get_Agent();
  if (!agent) return ChangeRegionPm();
  shownMember_ = nullptr;
  openSide(Side::Person, TFMgr::Get("代理人"));
  // The agent is turned into a Member for this one call, so that one page can draw both kinds of
  // person. The result must not be kept beyond it.
  showValues(*Region::Member::of(*agent));
  TraitTags tags(*UIInfo->traits());
  for (auto& story : agent->PropertyMgr->BackStory)
    if (story) tags.add(story->Name, GameDefine::GetFixedStory(agent, story->GetDesc(agent)));
  tags.addTraitsOf(*agent);
  tags.explainAs("OpenOutsWindow");
}

void Wnd_OpenOutsWindow::showMember(Region::Member* member) {
  shownMember_ = member;
  openSide(Side::Person, TFMgr::Get("弟子"));
  showValues(*member);
  TraitTags tags(*UIInfo->traits());
  // A member is described by stored name and sex, with no Npc behind the text; hence also the null
  // passed to GetDesc below. showAgent has an Npc and uses that.
  auto about = [member](const Str& text) { return GameDefine::GetFixedStory(member->name, member->sex, text); };
  // Stories and traits are stored as ids and names. Those that no longer lead to a def are
  // skipped, and so are traits with HideInUI above 0.
  for (int id : member->backstories)
    if (auto story = NpcMgr::Instance->GetStory(id)) tags.add(story->Name, about(story->GetDesc(nullptr)));
  for (auto& name : member->features)
    if (auto trait = NpcMgr::Instance->FeatureMgr->GetDef(name); trait && trait->HideInUI <= 0)
      tags.add(trait->DisplayName, about(trait->Desc));
  tags.explainAs("OpenOutsWindow");
}

}  // namespace Tolvaran
