// What the head of one person shows.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/job_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_mgr.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/bindings/UI_Bnt_NpcHeadSimple.h"
#include "ui/bindings/UI_FavourSlider2.h"
#include "ui/bindings/UI_HeadProgressBar.h"
#include "ui/portraits/small_portrait.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/npc_head_list.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/world/trips.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_base.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;
using Flag = g_emNpcSpecailFlag;

namespace {

// The order matters: activityPage() takes Idle and what follows as resting, and the full head uses
// the value as a page index.
enum JobPage { NoJob, Working, Idle, Deciding };

// A job without a definition counts as none. The two names set apart are those of job definitions,
// so renaming one there would turn it into Working.
JobPage jobPage(Npc* npc) {
  JobBase* job = npc->JobEngine->get_CurJob();
  if (!job || !job->jobdef) return NoJob;
  const Str& name = job->jobdef->Name;
  return name == "JobFree" ? Idle : name == "JobLsDecide" ? Deciding : Working;
}

// Of the present step of its job; whole where none is told.
float workLeft(Npc* npc) {
  // The flag's value is read in thousandths, so 250 fills a quarter of the gauge. It goes before
  // the progress of a job.
  if (npc->HasSpecialFlag(Flag::AuctionPunish)) return float(npc->CheckSpecialFlag(Flag::AuctionPunish)) / 1000;
  JobBase* job = npc->JobEngine->get_CurJob();
  // A HideProgress of 1 or more leaves the toil null, which makes the gauge whole.
  ToilBase* toil = job && job->jobdef && job->jobdef->HideProgress < 1 ? job->GetCurToil() : nullptr;
  // Progress counts up and the gauge runs down: 0.3 done leaves 0.7.
  return toil && toil->Progress > 0 ? 1 - toil->Progress : 1;
}

Str jobText(Npc* npc) {
  if (npc->HasSpecialFlag(Flag::AuctionPunish)) return TFMgr::Get("被迫服役");
  return Panel_ThingInfo::GetNpcJobDesc(npc);
}

// A fight goes before all else. On the map of a fight or an adventure the exploring flags are
// ignored, and someone who has both of them is shown as staying.
int awayPage(Npc* npc) {
  constexpr int Here = 0, Fighting = 1, Exploring = 2, Staying = 3;
  auto mode = GameWatch::Instance()->Mode;
  if (npc->isFighting()) return Fighting;
  if (mode == g_emGameMode::Fight || mode == g_emGameMode::RPG) return Here;
  if (npc->HasSpecialFlag(Flag::FLAG_EXPLORESTAY)) return Staying;
  return npc->HasSpecialFlag(Flag::MapExploring) ? Exploring : Here;
}

// The simple head has this one mark in place of separate ones for job and absence, so the cases
// are tried in order of weight. No job at all lies below Idle and so shows as Busy.
int activityPage(Npc* npc) {
  constexpr int Busy = 0, Resting = 1, Fighting = 2, Exploring = 3, Staying = 4, InFightMap = 5;
  if (npc->isFighting()) return Fighting;
  if (npc->HasSpecialFlag(Flag::EnterFightMapReal)) return InFightMap;
  if (npc->HasSpecialFlag(Flag::FLAG_EXPLORESTAY)) return Staying;
  if (npc->HasSpecialFlag(Flag::MapExploring)) return Exploring;
  return jobPage(npc) >= Idle ? Resting : Busy;
}

// Of both lists of messages: 1 news, 2 problems, or both
int newsPage(Npc* npc) {
  int page = MessageMgr::Instance->GetNpcTipsShow(npc);
  // Both sources are joined as bits: 1 from the newer list and older counts of 0 and 2 give 1 | 2
  // = 3. The older manager may return nothing, which leaves the page as it was.
  if (auto older = MsgMgr::Instance->CheckNpcMsgCount(npc)) page |= (older[0] > 0 ? 1 : 0) | (older[1] > 0 ? 2 : 0);
  return page;
}

// What both styles have.
template <class Head>
void showPerson(Head& head, Npc* npc) {
  // Those of the Body kind fill the gauge with ZhenQi, the others with LingV.
  bool body = npc->get_GongKind() == g_emGongKind::Body;
  head.set_title(npc->get_Name());
  head.healthBar()->set_value(std::round(npc->get_HealthValue() * 100));
  head.m_Vistor->set_selectedIndex(npc->get_IsVistor());
  head.m_Nei->set_selectedIndex(Wnd_GameMain::ShowAsDisciple(npc));
  head.m_Body->set_selectedIndex(body);
  head.m_ling->set_fillAmount(body ? share(npc->get_ZhenQi(), npc->get_MaxZhenQi())
                                   : share(npc->get_LingV(), npc->get_MaxLing()));
  head.m_MsgInfo->set_selectedIndex(newsPage(npc));
}

// What the double arrows beside the name stand for
bool canLearn(Npc* npc) {
  auto& practice = *npc->PropertyMgr->Practice;
  if (npc->get_GongKind() != g_emGongKind::Body) return practice.TreeActived;
  // Body practice keeps its data apart. Where there is none, there is nothing to learn.
  return practice.BodyPracticeData && practice.BodyPracticeData->HasDidData();
}

}  // namespace

// Besides the mark on the head, this decides which switch of NpcHeadList hides a person. The flag
// puts people of other ranks on the disciples' side.
bool Wnd_GameMain::ShowAsDisciple(Npc* npc) {
  return npc->Rank == g_emNpcRank::Disciple || npc->HasSpecialFlag(Flag::WorkBroken);
}

void Wnd_GameMain::UpdateNpcHead(UI_Bnt_NpcHead* item, Npc* npc) {
  showPerson(*item, npc);
  item->m_TipP->set_fillAmount(0);  // only the list of heads tells it
  // The portrait is set up anew only when the head gets another person, not at each refresh.
  if (item->get_data3().toObject() != npc) {
    item->set_data3(Value(npc));
    showSmallPortrait(*item, npc, *item->m_sexicon);
  }
  enum JobColour { NoColour, Busy, Free, Fighting };
  const JobPage job = jobPage(npc);
  // A fight hides the state of the job. Free stands for both Idle and Deciding.
  item->m_Color->set_selectedIndex(npc->isFighting() ? Fighting
                                   : job == NoJob    ? NoColour
                                   : job == Working  ? Busy
                                                     : Free);
  item->jobGauge()->set_fillAmount(npc->isFighting() ? 1 : workLeft(npc));
  // Page 2 is for spirit beasts whatever their sex, 0 for males and 1 for the rest.
  item->m_Sex->set_selectedIndex(npc->get_IsLingShou() ? 2 : npc->get_Sex() != g_emNpcSex::Male);
  item->m_Mood->set_max(NpcMoodMgr::Highest);
  item->m_Mood->set_value(std::nearbyint(npc->get_RealMoodValue()));
  item->m_Plus->set_selectedIndex(ShowAsDisciple(npc) && canLearn(npc));
}

void NpcHeadList::fill(UI_Bnt_NpcHead& head, Npc* npc) const {
  // Has to come first, because it empties m_TipP, which is filled at the end of this method.
  Wnd_GameMain::UpdateNpcHead(&head, npc);
  const Str job = jobText(npc);
  // Without a job text the name stays, even while the jobs have their turn.
  const bool inPlaceOfName = ShowNpcState && style_ > 1 && !job.empty();
  head.m_Mode->set_selectedIndex(inPlaceOfName);
  constexpr size_t Most = 5;  // of Chinese characters; letters get smaller
  // Counts characters, not bytes. In a language without spaces between words, six characters
  // become the first five and two dots, while five stay whole.
  const bool cut = inPlaceOfName && !TFMgr::Instance->get_SpaceConnect() && charCount(job.sv()) > Most;
  head.job()->set_text(cut ? Str(std::string(firstChars(job.sv(), Most)) + "..") : job);
  head.m_Tip->set_selectedIndex(jobPage(npc));
  head.m_State->set_selectedIndex(awayPage(npc));
  head.m_Select->set_selectedIndex(npc->IsSelected);
  head.m_TipP->set_fillAmount(workLeft(npc));
}

void NpcHeadList::fill(UI_Bnt_NpcHeadSimple& head, Npc* npc) const {
  showPerson(head, npc);
  head.m_type->set_selectedIndex(activityPage(npc));
  head.m_select->set_selectedIndex(npc->IsSelected);
  head.m_TipP->set_fillAmount(workLeft(npc));
}

// Builds the tip from a block that depends on the kind of person, then adds departure, heavy moods
// and news where there are some. It does more than read: it also calls LookAllMsg(), so it
// shouldn't be called just to get a text.
Str Wnd_GameMain::GetNpcHeadTip(Npc* npc) {
  ReplayCommandSetting::lookAt(*npc, 1);
  // For a disciple under one of these flags a single line is the whole tip. The return comes
  // before LookAllMsg(), so that isn't called for a tip without the news.
  if (npc->Rank == g_emNpcRank::Disciple && !npc->get_IsLingShou()) {
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::AuctionPunish)) return TFMgr::Get("被迫服役");
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::EnterFightMapReal)) return TFMgr::Get("探索中");
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring)) return TFMgr::Get("历练中");
  }
  using Need = g_emNeedType;
  auto need = [npc](Need type) { return npc->Needs->GetNeedValue(type); };
  float food = std::min(need(Need::Food), 100.f), water = std::min(need(Need::Water), 100.f);
  Str text;
  // Asked before the rank, so a beast that has the rank of a disciple still gets its own form.
  if (npc->get_IsLingShou()) {
    text =
        formatText(TFMgr::Get("{0}[{6}]\n灵气:{7:N0}\n健康:{1:P0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}"),
                   npc->GetName(), npc->get_HealthValue(), food, water, need(Need::Rest), npc->get_RealMoodValue(),
                   npc->GetLsGrowLevelDesc(), npc->get_LingV());
  } else if (npc->Rank == g_emNpcRank::Disciple) {
    bool body = npc->get_GongKind() == g_emGongKind::Body;
    // Both forms take the same arguments in the same places; {8} is ZhenQi in the first and LingV
    // in the second. A change to the order below has to be made in both.
    auto form =
        body ? "{0}[{7}]\n真炁:{8:N0}\n健康:{1:P0}\n心境:{6:N0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}"
             : "{0}[{7}]\n灵气:{8:N0}\n健康:{1:P0}\n心境:{6:N0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}";
    text = formatText(TFMgr::Get(form), npc->GetName(), npc->get_HealthValue(), food, water, need(Need::Rest),
                      npc->get_RealMoodValue(), need(Need::MindState), levelText(*npc),
                      body ? npc->get_ZhenQi() : npc->get_LingV());
  } else {
    text = formatText(TFMgr::Get("{0}{6}\n健康:{1:P0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}"),
                      npc->GetName(), npc->get_HealthValue(), food, water, need(Need::Rest), npc->get_RealMoodValue(),
                      npc->get_IsVistor() ? TFMgr::Get("(访客)") : Str(""));
  }
  if (Str departure = tellOfDeparture(*npc); !departure.empty()) text += "\n" + departure;
  Str heavy;
  // A mood of exactly -10 is listed, one of -9 is not.
  for (auto& [name, value] : npc->PropertyMgr->MoodData->MoodValueTol)
    if (value <= -10) heavy += "\n[color=#f08a70][" + NpcMgr::Instance->GetMoodDef(name)->DisplayName + "][/color]";
  if (!heavy.empty()) text += TFMgr::Get("\n重要情绪:") + heavy;
  // The texts are fetched before LookAllMsg() is called, so nothing it does to the messages can
  // take them out of this tip.
  Str news = MessageMgr::Instance->GetNpcMsgs(npc) + MsgMgr::Instance->GetNpcMsgs(npc);
  MsgMgr::Instance->LookAllMsg(npc);
  return news.empty() ? text : text + "\n\n" + onDark(withoutLastBreak(news));
}

}  // namespace Tolvaran
