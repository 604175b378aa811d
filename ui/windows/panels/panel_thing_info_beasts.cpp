// The pages of spirit beasts and of animals that have begun to think.
#include "defs/area_type_def.h"
#include "game/stage/stage.h"
#include "map/areas/area_breeding.h"
#include "map/areas/area_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/ls_data.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/beasts/beast_deeds.h"
#include "ui/windows/panels/thing_panel.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using namespace ThingPanel;
using Need = g_emNeedType;

// Fills the panel's pages for two sorts of animal: ShowLingShou for spirit beasts, which keep
// their choices in LsInfo, and ShowThinkableAnimal for animals whose progress lies in A2H. The
// handlers set in bindBeasts ask npc() at the moment of the event and write the player's choice
// back, so one binding serves whichever animal is shown. Training hangs on lasttTrainIdx: a click
// in the list of deeds stores it, _ShowLingShouTrain draws the fondness for that deed, and train
// passes it on to be judged.
static HERaceInfoDef* evolutionOf(Npc* npc) { return HumanoidEvolutionMgr::RaceInfos.GetDef(npc->RaceDefName); }

static Str GetAnimalEnviromentTip(Npc* npc) {
  using enum HumanoidEvolutionMgr::Liking;
  // An empty wish gives an empty line, so a race that has no text for one of its likings shows
  // nothing there instead of a lone mark.
  auto line = [](const Str& wish, bool met) {
    return wish.empty() ? Str("") : "\n" + wish + (met ? "[color=#009900](√)[/color]" : "[color=#990000](×)[/color]");
  };
  Str text = tr("影响思绪片段产生速度。满足的条件越多，产生得越快。");
  if (auto race = evolutionOf(npc); race && race->PeferEnvironment) {
    auto& wishes = *race->PeferEnvironment;
    text += line(wishes.PlantDesc, npc->PerferEnviroment & LikesPlants) +
            line(wishes.LiveDesc, npc->PerferEnviroment & LikesCompany) +
            line(wishes.LightDesc, npc->PerferEnviroment & LikesLight);
  }
  // An animal without BrAnimalData gets no area at all. An area of another kind than AreaBreeding
  // also ends in the cross, as the cast decides and not the mere presence of an area.
  auto pen = npc->BrAnimalData ? AreaMgr::Instance->FindAreaByID(npc->BrAnimalData->BAreaID) : nullptr;
  return onDark(text + line(tr("处于养殖区"), as<AreaBreeding>(pen) != nullptr));
}

void Panel_ThingInfo::bindBeasts() {
  auto& info = *Panel;
  // The order of these entries carries meaning: the index goes unchanged to
  // SetAnimalHumanBodyType, and UpdateNpc selects the entry by bodyType. Names and tips must keep
  // the same order as those numbers.
  info.m_yz->set_items({tr("兽"), tr("妖"), tr("人")});
  info.m_yz->set_tips({tr("变身成兽形态"), tr("变身成妖形态"), tr("变身成人形态")});
  info.m_yz->onChanged().add([this] {
    if (npc()) npc()->SetAnimalHumanBodyType(Panel->m_yz->get_selectedIndex());
  });
  info.m_ysperferlevel->setTooltip([this](Element*, Value) { return npc() ? GetAnimalEnviromentTip(npc()) : Str(); });
  info.foodOrder()->getChildAt(0)->set_tooltip(tr("灵宠会优先食用低优先级的食物"));
  info.foodOrder()->getChildAt(1)->set_tooltip(tr("灵宠会优先食用高优先级的食物"));
  info.foodOrder()->onClickItem().add([this] {
    // The index itself is stored, so 0 stands for eating low priority food first and 1 for high,
    // as the tooltips of the two children say.
    if (npc() && npc()->LsInfo) npc()->LsInfo->EatSort = Panel->foodOrder()->get_selectedIndex();
  });
  info.foodTypes()->onChanged().add([this] {
    if (npc() && npc()->LsInfo) npc()->LsInfo->EatTypeIdx = Panel->foodTypes()->get_selectedIndex();
  });
  info.deeds()->onClickItem().add([this] { lasttTrainIdx = Panel->deeds()->get_selectedIndex(); });
  info.punishButton()->onClick().add(this, &Panel_ThingInfo::train, -1);
  info.rewardButton()->onClick().add(this, &Panel_ThingInfo::train, 1);
}

void Panel_ThingInfo::ShowThinkableAnimal(Npc* npc) {
  static constexpr int arrows[] = {0, 3, 7, 10};  // by how well it likes its surroundings
  auto& info = *Panel;
  auto& mind = *npc->A2H;
  Stage::Get().ShowMiniHelp("61");
  Change2NpcMode("animal2human");
  showTabs(info, {"Info", "Parctice"});
  // The mark on the tab needs a ConsiderS of exactly 1, while the warning below stays for any
  // value above 0. At 2 the warning shows without the mark.
  as<UI_Button_NpcData>(info.m_NpcInfoBnts->getChild("Parctice"))->m_plus->set_visible(mind.ConsiderS == 1);
  info.m_lvl->set_text(tr("开智期"));
  info.m_thinkwarn->set_visible(mind.ConsiderS > 0);
  info.m_ysperferlevel->m_Mode->set_selectedIndex(arrows[std::clamp(npc->PerferLevel, 0, 3)]);
  ShowNpcJiNeng(info, npc, false, {Need::Food});
  UpdateBuff(info.m_buffs, npc, 0);
  auto race = evolutionOf(npc);
  // Without a race definition the rest is left as it was drawn before; the fragments, the country
  // and the essence bar all need its limits.
  if (!race) return;
  // Fragments count up to stage 1 only. An animal at stage 2 that still holds 5 of them is shown
  // with 0.
  info.m_thinkc->set_text(tr("思绪碎片：{0}/{1}", mind.ConsiderS <= 1 ? mind.thinkFrags.Count() : 0, race->MaxThink));
  info.favouriteCountry()->set_text(race->PeferEnvironment ? race->PeferEnvironment->Desc : Str());
  // Time beyond the need is cut off: 130 passed of 100 needed reads 100/100 and 100%, not 130%. A
  // need of 0 counts as full, which also keeps the percentage below from dividing by zero.
  float most = race->QiZhiVFullNeed, value = std::min(mind.QiZhiPassTime, most);
  auto essence = as<UI_SkillProgressBar>(info.m_npcjineng->getChildAt(2));
  essence->set_visible(true);
  essence->m_text->set_text(tr("精元"));
  essence->m_level->set_text("");
  showBar(essence, value, most,
          tr("精元容量:{0:F0}/{1:F0} ({2:F0}%)\n灵智碎片足够，而且精元容量已满的时候可以开启灵智。", value, most,
             most > 0 ? value / most * 100 : 100));
}

static void offerFoodTypes(UI::ComboBox& box) {
  // Names and tips grow in the same pass, so entry n of both belongs to one food type. EatTypeIdx
  // stores that n, hence a new order in GetAllFoodType changes what a stored choice means.
  auto names = List<Str>::make(), tips = List<Str>::make();
  for (auto& type : LingShouMgr::Instance->GetAllFoodType()) {
    names.Add(LingShouMgr::Instance->GetFoodTypeName(type));
    tips.Add(LingShouMgr::Instance->GetFoodTypeDetailDesc(type));
  }
  box.set_items(names);
  box.set_tips(tips);
}

void Panel_ThingInfo::ShowLingShou(Npc* npc) {
  auto& info = *Panel;
  Stage::Get().ShowMiniHelp("57");
  showTabs(info, {"LCInfo"});
  // A refresh keeps the training page if the beast is on it and still has deeds. Once the last
  // deed is gone, the page falls back to the ordinary one.
  if (IsShowLingShouBaseInfo(npc) && !deedsOf(npc).empty())
    _ShowLingShouTrain(npc);
  else
    Change2NpcMode("lingshou");
  Str tip =
      tr("灵气:{0:N0}/{1:N0}\n灵宠的灵气在战斗中回复比较缓慢。当灵气为空时灵兽将会死亡，建立对应雕像可以使其重生。\n"
         "角色会从环境中吸取灵气",
         npc->get_LingV(), npc->get_MaxLing());
  showBar(info.m_lshpvalue, npc->get_LingV(), npc->get_MaxLing(), tip);
  showBar(info.m_SimpleNpcLingOrQi, npc->get_LingV(), npc->get_MaxLing(), tip);
  ShowNpcJiNeng(info, npc, true, {Need::Food, Need::Water, Need::Rest});
  // Counts the entries taken by traits, so that UpdateBuff knows where to go on: with "Fat" and
  // "Stronger" found, it receives 2.
  int shown = 0;
  for (auto trait : {"Fat", "Justice", "Stronger"})
    if (auto level = npc->FindLsPExtra(trait))
      ShowBuffItem(info.m_buffs, shown++, level->SName, level->Desc, 0, 0, iconOfTrait(trait));
  UpdateBuff(info.m_buffs, npc, shown);
  info.m_lvl->set_text(npc->GetLsGrowLevelDesc());
  info.m_lvl->set_tooltip(tr("当前成长值:{0:N0}%", npc->LsInfo->GrowPercent));
  info.m_lingchongBig->set_selectedIndex(npc->GetLsGrowLevel() > 1);
  info.foodOrder()->set_selectedIndex(npc->LsInfo->EatSort);
  // The choices are filled in while the box is empty and then kept, so later refreshes merely
  // select. A negative EatTypeIdx is shown as the first entry but stays negative in LsInfo.
  if (info.foodTypes()->get_items().empty()) offerFoodTypes(*info.foodTypes());
  info.foodTypes()->set_selectedIndex(std::max(npc->LsInfo->EatTypeIdx, 0));
}

// --- Training: what a beast has done of late is rewarded or punished

bool Panel_ThingInfo::IsShowLingShouTrain(Npc* npc) const {
  return !deedsOf(npc).empty() && IsInMode("lingshou") && npc->LsInfo->VorrelType != 2;
}

bool Panel_ThingInfo::IsShowLingShouBaseInfo(Npc* npc) const {
  return npc && npc->get_IsLingShou() && Panel->m_Mode->get_selectedIndex() == BeastTraining;
}

// Turns the page without filling it. The content comes with the next ShowLingShou, which finds
// BeastTraining selected.
void Panel_ThingInfo::SwitchToLingShouTrain() { Panel->m_Mode->set_selectedIndex(BeastTraining); }

void Panel_ThingInfo::_ShowLingShouTrain(Npc* npc) {
  auto& info = *Panel;
  auto& beasts = *LingShouMgr::Instance;
  auto deeds = deedsOf(npc);
  // The exchange stands first so that the new ID is stored in every case. The choice returns to
  // the first deed for another beast, or when the list has shrunk: index 3 is too high for 3
  // deeds.
  if (std::exchange(lasttNpcId, npc->ID) != npc->ID || lasttTrainIdx >= deeds.Count()) lasttTrainIdx = 0;
  int count = 0;
  for (auto& deed : deeds) {
    auto def = beasts.GetActionDef(deed->action);
    nextEntry<UI::Button>(info.deeds(), count)->set_title(def ? def->Desc : deed->action);
    // nextEntry has already moved count on, so count - 1 is the index of this deed. A deed without
    // a definition is listed by its raw action name and leaves the fondness bar untouched.
    if (!def || count - 1 != lasttTrainIdx) continue;
    float value = beasts.GetActionExp(npc, deed->action);
    info.fondnessBar()->set_min(def->MinExp);
    showBar(info.fondnessBar(), value, def->MaxExp, {});
    info.fondnessText()->set_text(fondnessText(npc, deed->action));
  }
  dropEntriesFrom(info.deeds(), count);
  info.deeds()->set_selectedIndex(lasttTrainIdx);
}

void Panel_ThingInfo::train(int sign) { judgeDeed(npc(), lasttTrainIdx, sign > 0); }

}  // namespace Tolvaran
