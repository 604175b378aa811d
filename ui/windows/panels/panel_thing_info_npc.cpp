// The pages of people.
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/produce_kind.h"
#include "fight/fight_body.h"
#include "game/define/time_words.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc_steps.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_stone_data.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gong_def.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_NpcStateBtn.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/world/trips.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/refining.h"
#include "work/toils/breakthrough_toil.h"
#include "work/toils/build_toils.h"

namespace Tolvaran {

using namespace ThingPanel;
using Need = g_emNeedType;

// Draws the panel for one NPC. UpdateNpc sets what all of them share, then hands over to the page
// for spirit beasts, for thinking animals, or to ShowNpc for everyone else. ShowNpc chooses the
// page by race, formation and way of cultivation, and ends with a hint on what the person needs or
// is busy with. The small functions before them turn the current job and its toil into those
// texts, reading the state anew at each call and returning an empty string when there is nothing
// to tell.
static void showTabsOf(Info& info, Npc* npc) {
  if (!npc->get_IsSmartRace()) return showTabs(info, {"Health"});
  auto kind = npc->get_GongKind();
  bool cultivates = npc->get_Practice()->get_Gong() && npc->get_IsDisciple() && !npc->get_IsPuppet() &&
                    !npc->get_IsZombie() && (kind == g_emGongKind::Dao || npc->get_IsPlayerThing());
  if (!cultivates) return showTabs(info, {"Info"});
  showTabs(info, {"Info", kind == g_emGongKind::Body ? "Body" : kind == g_emGongKind::God ? "God" : "Comprehend"});
}

static void markTabs(Info& info, Npc* npc) {
  // The child is used without a check, so the list must contain a tab of each name given below,
  // shown or not. The three ways of cultivation all ask for the same "Parctice" news.
  auto mark = [&](const char* tab, const char* news) {
    as<UI_Button_NpcData>(info.m_NpcInfoBnts->getChild(tab))->m_plus->set_visible(Wnd_NpcInfo::HasNewInfo(npc, news));
  };
  mark("Info", "Equpt");
  for (auto tab : {"Body", "God", "Comprehend"}) mark(tab, "Parctice");
}

static bool worksOnFoundation(Npc& npc) {
  // Job and definition may both be absent; that counts as not working on the foundation.
  auto job = npc.JobEngine->get_CurJob();
  return job && job->jobdef && job->jobdef->Name == "JobBasePractice";
}

// What the hours of training are still good for.
static Str upkeepOfFoundation(Npc& npc) {
  return worksOnFoundation(npc) && npc.get_Practice()->get_IsZhuJi() ? tr("根基已成，练功是为了不让它消退。") : Str();
}

// Progress of the NPC's foundation, while he works on it.
static Str foundationOf(Npc& npc) {
  if (!worksOnFoundation(npc)) return {};
  // A finished foundation gets a sentence on a line of its own in place of the percentage, which
  // would have nothing more to say.
  if (Str upkeep = upkeepOfFoundation(npc); !upkeep.empty()) return "\n" + upkeep;
  return formatText(" {0:P0}", share(npc.get_Practice()->ZhuJiValue, GameDefine::GetScaledZhuJiCost()));
}

// Breakthroughs, pills and treasures take hours, and may come to nothing.
static Str longWork(Npc& npc) {
  auto job = npc.JobEngine->get_CurJob();
  ToilBase* toil = job ? job->GetCurToil() : nullptr;
  if (!toil || toil->Progress <= 0) return {};  // begun just now, or loaded
  auto tell = [](const char* text, float seconds) { return tr(text, lengthOfTime(seconds)); };
  if (auto breakthrough = as<ToilBrokenNeck>(toil); breakthrough && !breakthrough->brokenkind) {
    auto& practice = *npc.get_Practice();
    // The two kinds of bottleneck measure time differently. For Chance it is the part of CostTime
    // not yet done: 600 at a progress of 0.25 leaves 450. Any other kind, or no neck, gives no
    // time here.
    GongStageNeck* neck = practice.get_CurNeck();
    if (neck && neck->Kind == g_emGongBottleNeckType::Chance)
      return tell("还要{0}。", neck->CostTime * (1 - breakthrough->Progress));
    // Here the NPC's own Ling is the clock: 3000 left at a rate of 10 gives 300, whatever Progress
    // says.
    if (neck && neck->Kind == g_emGongBottleNeckType::Gold)
      return tell("还要{0}：灵气耗尽时，金丹便成。", npc.get_LingV() / practice.BaseAbsorbEffectGold());
  }
  if (auto treasure = as<ToilRefining>(toil)) {
    // The order decides the wording: a RefiningType of 0 adds the warning that materials are lost.
    // Without such an order just the time is told, from costtime and the share still to do.
    auto order = as<CommandRefiningFabao>(job->CMD.get());
    return tell(order && order->RefiningType == 0 ? "还要{0}。炼不成或中途停手，材料和灵气都没了。" : "还要{0}。",
                treasure->costtime * (1 - treasure->Progress));
  }
  auto making = as<ToilMakeItem>(toil);
  if (making && making->kind == g_emProduceKind::RefiningDan)
    return tell("还要{0}。炼废了，药材和灵气都没了。", making->secondsLeft);
  return making && making->kind == g_emProduceKind::Refining ? tell("还要{0}。", making->secondsLeft) : Str();
}

void Panel_ThingInfo::UpdateNpc(Npc* npc) {
  auto& info = *Panel;
  // An NPC without an entry counts as opened. Entries appear when the state button is clicked, and
  // beasts and outsiders get index 0 whatever is stored.
  auto chosen = NpcStateUI.find(npc->ID);
  info.m_NpcStateUI->set_selectedIndex(npc->get_IsDisciple() && !npc->get_IsLingShou() &&
                                       (chosen == NpcStateUI.end() || chosen->second));
  info.stateButton()->set_visible(npc->get_IsDisciple() && npc->get_IsSmartRace());
  // A fight turns off the simple view on each refresh, so it cannot stay chosen while the NPC is
  // fighting.
  if (inFight(npc)) SetSimpleNpcInfoMode(false);
  info.m_lvl->set_visible(true);
  info.renameButton()->set_visible(npc->get_IsPlayerThing());
  if (npc->get_RaceType() == g_emNpcRaceType::Animal && npc->get_Race())
    info.name()->set_tooltip(npc->get_Race()->Desc + productsOf(*npc->get_Race(), npc->get_Sex()));
  info.m_Hp->set_value(npc->get_HealthValue() * 100);
  info.m_Hp->set_tooltip(tr("健康：{0:P0}", npc->get_HealthValue()));
  constexpr int Ling = 4, Qi = 5;
  info.m_SimpleNpcLingOrQi->m_mode->set_selectedIndex(npc->get_GongKind() == g_emGongKind::Body ? Qi : Ling);
  info.m_count->set_text(GetNpcJobDesc(npc));
  // Builds on the text set one line above, so the two must stay in this order.
  info.m_count->set_tooltip(info.m_count->get_text() + foundationOf(*npc));
  info.m_SettingBtn->set_visible(npc->get_IsPlayerThing() && !npc->get_IsPuppet() &&
                                 (npc->get_IsLingShou() || npc->get_RaceType() != g_emNpcRaceType::Animal));
  bool shifts = npc->get_IsRealPlayerThing() && npc->get_CanChangeBodyType();
  info.m_yz->set_visible(shifts);
  // AnimalHumanFrom is read only for those who can change shape; for others the box is hidden and
  // keeps its old index.
  if (shifts) {
    info.m_yz->set_enabled(npc->get_CanDoAction());
    info.m_yz->set_selectedIndex(npc->AnimalHumanFrom->bodyType);
  }
  showBreakthrough(info, npc);
  showTreasures(info, npc);
  UpdateAttackerNpcPack(info, npc);
  showOrders(info, npc);
  // showOrders has just set this mark by whether the NPC is fighting. While the player is picking
  // a target the button must look pressed all the same, so this has to follow it.
  if (marked_ == info.m_atk) info.m_atk->m_Status->set_selectedIndex(1);
  // Being a spirit beast is asked first, so a beast that also counts as a thinking animal keeps
  // the beast page.
  if (npc->get_IsLingShou())
    ShowLingShou(npc);
  else if (npc->get_ThinkableAnimal())
    ShowThinkableAnimal(npc);
  else
    ShowNpc(npc);
  // Comes after the pages, because ShowNpc writes hints to the same place. With a slaughter or
  // hunting order given, the advice is no longer needed.
  if (npc->get_CanBeSlaughter() && !npc->CheckCommandSingle("Slaughter") && !npc->CheckCommandSingle("Hunting"))
    SetExInfo(tr("它倒下了。点“屠宰”可取皮肉；不管它，过些时候便没了。"));
  // If the NPC can no longer fight, the choice of a target ends.
  if (marked_ == info.m_atk && !info.m_atk->get_showing()) UILogicMgr::Instance->ToDefaultMode();
}

void Panel_ThingInfo::ShowNpc(Npc* npc) {
  auto& info = *Panel;
  auto kind = npc->get_GongKind();
  if (npc->get_IsPlayerThing()) Stage::Get().ShowMiniHelp("1");
  const bool boss = npc->get_RaceType() == g_emNpcRaceType::Boss;
  if (boss || npc->get_IsPart()) info.set_visible(false);  // the small window of the boss shows all
  if (boss) {
    info.m_Mode->set_selectedPage("boss");
    showBar(info.m_Ling, npc->get_LingV(), npc->get_MaxLing(),
            tr("灵气:{0:N0}/{1:N0}", npc->get_LingV(), npc->get_MaxLing()));
    UpdateParts(info, npc);
  } else if (npc->get_RaceType() == g_emNpcRaceType::Special) {
    info.m_Mode->set_selectedPage("wildnpc");
  } else if (npc->get_IsPart()) {
    // Nothing more is drawn for a part of a boss: the panel was hidden above, and tabs, mood and
    // hints are skipped.
    return;
  } else if (npc->get_InZhen()) {
    // Asked before the puppet test, so a puppet standing in a formation gets the page of the
    // formation.
    info.m_Mode->set_selectedPage("zhen");
  } else if (npc->get_IsPuppet() || (!npc->get_IsDisciple() && npc->get_IsZombie())) {
    info.m_Mode->set_selectedPage("puppet");
  } else if (!npc->get_IsDisciple()) {
    Change2NpcMode("npc");
  } else {
    Change2NpcMode(kind == g_emGongKind::Body ? "BodyNpc" : kind == g_emGongKind::God ? "DGodNpc" : "Dnpc");
  }
  showTabsOf(info, npc);
  markTabs(info, npc);
  showCultivation(info, npc);
  ShowNpcJiNeng(info, npc, false, {Need::Food, Need::Water, Need::Rest, Need::Fun});
  showMood(info, npc);
  UpdateBuff(info.m_buffs, npc, 0);
  showBestAt(info, npc);
  // On foreign ground people only go where they are sent.
  const bool isDying = npc->get_IsRealPlayerThing() && npc->get_IsLingering() && kind != g_emGongKind::Body;
  // The first case that fits gives the hint, so the order is one of urgency: dying comes before
  // advice on moving, and that before departures and long work. Cultivators of the Body kind are
  // left out of isDying and fall through to the later cases.
  if (isDying && onFightMap())
    SetExInfo(tr("只剩一口气。带回山上，还有半天可救：那时选中此人，看怎么救。"));
  else if (isDying)
    SetExInfo(tr("只剩一口气。喂一颗续命丹就能救回，修行却要从头来过。制药台能做，没有就在“建造”的“工坊”里造一座。") +
              "\n" + tr("还撑得住{0}。", lengthOfTime(npc->CorpseTime)));
  else if (onFightMap() && npc->get_IsRealPlayerThing() && npc->get_CanDoAction() && !npc->isFighting() &&
           !npc->CheckCommandSingle("MoveTo"))
    SetExInfo(tr("点靴子，再点要去的地方"));
  else if (Str departure = tellOfDeparture(*npc); !departure.empty())
    SetExInfo(departure);
  else if (npc->get_IsPuppet() && npc->get_IsPlayerThing())
    SetExInfo(tr("自己会搬运和清扫，不用安排。"));
  else if (npc->get_IsRealPlayerThing())
    SetExInfo(longWork(*npc) + upkeepOfFoundation(*npc));
  // Stands outside the chain and after it, so it is set even when another hint was chosen. A sense
  // of 5000 reads 35.
  if (auto belonging = npc->GetStep<BelongSenseStep>()) SetExInfo(tr("归属感：{0:0}", belonging->sense / 1000 + 30));
}

Str Panel_ThingInfo::GetNpcJobDesc(Npc* npc) {
  auto reborn = LingShouMgr::Instance ? LingShouMgr::Instance->waitBornNpc.get() : nullptr;
  // Asked before death, since a beast waiting to be reborn would otherwise be described by its
  // condition. A BdId below 1 means it still waits; from 1 on the rebirth is under way.
  if (reborn && reborn->NpcId == npc->ID) return tr(reborn->BdId < 1 ? "等待复活" : "复活中");
  if (npc->get_IsDeath()) return conditionText(*npc);
  if (auto job = npc->JobEngine->get_CurJob()) return job->GetDesc();
  // Without a job, a healthy NPC is either held waiting by the selection or idle. In any other
  // state of health the condition is told instead.
  if (npc->HealthState == g_emNpcHealthState::Normal) return tr(npc->JobEngine->NeedWait() ? "(被选择)" : "(发呆)");
  return conditionText(*npc);
}

}  // namespace Tolvaran
