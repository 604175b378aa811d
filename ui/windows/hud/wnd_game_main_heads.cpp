// Heads of the disciples at the edge of the screen.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "fight/fight_body.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/bindings/UI_FavourSlider2.h"
#include "ui/bindings/UI_HeadProgressBar.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_rolepaint_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Fills the list of heads with the player's active characters and handles clicks and tooltips on
// them. UpdateNpcs takes a sorted snapshot into heads_, and the list then calls fillHead for its
// entries, which index into that snapshot. Each entry carries the character's ID as data, from
// which the click handlers find the character again, and its portrait as second data, so that a
// reused entry need not build a new one. Clicks act on the BasicMode selection and the map camera.
float share(float value, float most) { return most > 0 ? std::clamp(value / most, 0.f, 1.f) : 0; }

// The portrait lies where the frame of the head leaves room for it.
void showPortrait(UI_Bnt_NpcHead* head, Npc* npc) {
  // The widget is scaled by 46 / 280, about 0.16. It is made once per entry and inserted right
  // above the sex icon; afterwards just the character in it is exchanged.
  constexpr float Room = 46, Height = 280;
  auto portrait = as<NpcRolepaintUI>(head->get_data2().toObject());
  if (!portrait) {
    auto widget = UI_NpcRolepaint::CreateInstance();
    head->addChildAt(widget, head->getChildIndex(head->m_sexicon) + 1);
    widget->setScale(Room / Height, Room / Height);
    widget->setPosition(10, 6);
    widget->set_touchable(false);
    portrait = new NpcRolepaintUI(widget);
    head->set_data2(Value(portrait));
  }
  portrait->SetNpc(npc);
}

// The pages are told apart by the name of the job's definition, so renaming JobFree or JobLsDecide
// there would turn both into Working.
int jobPage(Npc* npc) {
  constexpr int None = 0, Working = 1, Idle = 2, Spirit = 3;
  JobBase* job = npc->JobEngine->get_CurJob();
  if (!job || !job->jobdef) return None;
  const Str& name = job->jobdef->Name;
  return name == "JobFree" ? Idle : name == "JobLsDecide" ? Spirit : Working;
}

// The first match wins: a fight hides both flags, and staying hides exploring if both are set.
int awayPage(Npc* npc) {
  constexpr int Here = 0, Fighting = 1, Exploring = 2, Staying = 3;
  if (npc->FightBody && npc->FightBody->IsFighting) return Fighting;
  if (npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_EXPLORESTAY)) return Staying;
  return npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring) ? Exploring : Here;
}

// Resolves the ID that fillHead stored on the entry. The result is null if the thing no longer
// exists or is no Npc, so callers must check it.
Npc* npcOf(UI::Event* event) {
  auto head = as<Element>(event->data.toObject());
  return as<Npc>(ThingMgr::Instance->FindThingByID(int(head->get_data().toWhole())));
}

// Disciples first, then in the order in which they joined; visitors last.
bool comesBefore(const Ref<Npc>& a, const Ref<Npc>& b) {
  // In a tuple false sorts before true, which puts visitors behind the rest and disciples before
  // others. A BecomePlayerTime of 0 counts as the largest float: times 10, 20 and 0 sort as 10,
  // 20, 0. The ID breaks ties, so the order does not waver between updates.
  auto order = [](Npc* npc) {
    float joined = npc->BecomePlayerTime > 0 ? npc->BecomePlayerTime : std::numeric_limits<float>::max();
    return std::tuple(npc->get_IsVistor(), !npc->get_IsDisciple(), joined, npc->ID);
  };
  return order(a) < order(b);
}

}  // namespace

bool Wnd_GameMain::ShowAsDisciple(Npc* npc) {
  return npc->Rank == g_emNpcRank::Disciple || npc->HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken);
}

void Wnd_GameMain::UpdateNpcs() {
  // Sorting works on a copy, so the list that the map handed out keeps its own order.
  heads_ = World::Instance->map->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom).copy();
  heads_.Sort(comesBefore);
  auto& list = *UIInfo->m_lisNpcs;
  if (!list.itemRenderer) list.itemRenderer = method(this, &Wnd_GameMain::fillHead);
  // The count is set after heads_ and the renderer are ready, because the renderer reads heads_ by
  // index.
  list.set_numItems(heads_.Count());
}

void Wnd_GameMain::fillHead(int index, Element* entry) {
  auto head = as<UI_Bnt_NpcHead>(entry);
  Npc* npc = heads_[index];
  // Tooltip and portrait are renewed just when the entry passes to another character. The null
  // check comes first because a new entry has no ID yet. Everything below is refreshed at each
  // call.
  if (head->get_data().isNull() || head->get_data().toWhole() != npc->ID) {
    head->set_data(npc->ID);
    head->setTooltip([](Element*, const Value& shown) { return GetNpcHeadTip(as<Npc>(shown.toObject())); }, Value(npc));
    showPortrait(head, npc);
  }
  head->set_title(npc->get_Name());
  // Page 0 is male, 1 any other sex, and 2 overrides both for LingShou.
  head->m_Sex->set_selectedIndex(npc->get_IsLingShou() ? 2 : npc->get_Sex() != g_emNpcSex::Male);
  // The health value is a fraction, so 0.5 fills the bar to 50.
  head->m_n9->set_value(npc->get_HealthValue() * 100);
  head->m_Mood->set_value(std::nearbyint(npc->get_RealMoodValue()));
  head->m_Vistor->set_selectedIndex(npc->get_IsVistor());
  head->m_Select->set_selectedIndex(npc->IsSelected);
  head->m_MsgInfo->set_selectedIndex(MessageMgr::Instance->GetNpcTipsShow(npc));
  head->m_State->set_selectedIndex(awayPage(npc));
  head->m_Tip->set_selectedIndex(jobPage(npc));

  bool disciple = ShowAsDisciple(npc), body = npc->get_GongKind() == g_emGongKind::Body;
  auto& practice = *npc->PropertyMgr->Practice;
  head->m_Nei->set_selectedIndex(disciple);
  head->m_Body->set_selectedIndex(body);
  // Body practice shows ZhenQi and the others Ling, each as a share of its maximum: 150 of 200
  // fills 0.75. A maximum of 0 gives an empty bar instead of a division by zero.
  head->m_ling->set_fillAmount(body ? share(npc->get_ZhenQi(), npc->get_MaxZhenQi())
                                    : share(npc->get_LingV(), npc->get_MaxLing()));
  bool news = body ? practice.BodyPracticeData && practice.BodyPracticeData->HasDidData() : practice.TreeActived;
  head->m_plus->set_visible(disciple && news);
}

// A second click brings the map there.
void Wnd_GameMain::clickHead(UI::Event* event) {
  Npc* npc = npcOf(event);
  auto selection = UILogicMgr::Instance->BasicMode;
  // SelectNpc gets the click first; if it returns true, the click is used up and the selection
  // stays as it is.
  if (!npc || !selection || selection->SelectNpc(npc)) return;
  // Counts as a second click only if this character is selected alone. The lock is released first,
  // since a camera locked to another thing would not stay at the place it is sent to.
  if (selection->get_CurSelectThing() == npc && selection->SelectThings.Count() == 1) {
    MapCamera::Instance->LockAtThing(nullptr);
    MapCamera::Instance->LookKey(npc->Key);
  }
  selection->SelectThing(npc);
}

void Wnd_GameMain::followHead(UI::Event* event) {
  Npc* npc = npcOf(event);
  if (!npc || !UILogicMgr::Instance->BasicMode) return;
  UILogicMgr::Instance->BasicMode->SelectThing(npc);
  // Unlike the second click in clickHead, which looks at the place once, this locks the camera to
  // the character.
  MapCamera::Instance->LockAtThing(npc);
}

Str Wnd_GameMain::GetNpcHeadTip(Npc* npc) {
  // Asking for the tip is not free of effects: it adds a hot point for a character of the player.
  if (npc->get_IsPlayerThing()) NpcMgr::Instance->AddNpcHotPoint(npc->ID, 1);
  // These states replace the whole tip, and the first flag that is set decides.
  if (npc->Rank == g_emNpcRank::Disciple) {
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::AuctionPunish)) return TFMgr::Get("被迫服役");
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::EnterFightMapReal)) return TFMgr::Get("探索中");
    if (npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring)) return TFMgr::Get("历练中");
  }
  using Need = g_emNeedType;
  auto need = [npc](Need type) { return npc->Needs->GetNeedValue(type); };
  // Food and water are capped for display, so 130 reads as 100. The other needs are shown as they
  // are.
  float food = std::min(need(Need::Food), 100.f), water = std::min(need(Need::Water), 100.f);
  Str text;
  if (npc->Rank == g_emNpcRank::Disciple && !npc->get_IsLingShou()) {
    bool body = npc->get_GongKind() == g_emGongKind::Body;
    // The arguments are matched by number, not by place in the text, so both forms share one list;
    // {8} is ZhenQi or Ling, depending on the kind of practice.
    auto form =
        body ? "{0}[{7}]\n真炁:{8:N0}\n健康:{1:P0}\n心境:{6:N0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}"
             : "{0}[{7}]\n灵气:{8:N0}\n健康:{1:P0}\n心境:{6:N0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}";
    auto stage =
        GameDefine::GetGongStageLevelTxt(npc->PropertyMgr->Practice->get_GongStateLevel(), npc->get_GongKind());
    text =
        formatText(TFMgr::Get(form), npc->GetName(), npc->get_HealthValue(), food, water, need(Need::Rest),
                   npc->get_RealMoodValue(), need(Need::MindState), stage, body ? npc->get_ZhenQi() : npc->get_LingV());
  } else {
    text = formatText(TFMgr::Get("{0}{6}\n健康:{1:P0}\n饥饿:{2:N0}\n口渴:{3:N0}\n精力:{4:N0}\n情绪:{5:N0}"),
                      npc->GetName(), npc->get_HealthValue(), food, water, need(Need::Rest), npc->get_RealMoodValue(),
                      npc->get_IsVistor() ? TFMgr::Get("(访客)") : Str(""));
  }
  Str heavy;
  // Only moods that weigh -10 or less are listed: -10 appears, -9 does not.
  for (auto& [name, value] : npc->PropertyMgr->MoodData->MoodValueTol)
    if (value <= -10) heavy += "\n[color=#651919][" + NpcMgr::Instance->GetMoodDef(name)->DisplayName + "][/color]";
  if (!heavy.empty()) text += TFMgr::Get("\n重要情绪:") + heavy;
  Str news = MessageMgr::Instance->GetNpcMsgs(npc);
  return news.empty() ? text : text + "\n\n" + news;
}

}  // namespace Tolvaran
