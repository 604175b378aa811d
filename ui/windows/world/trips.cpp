#include "ui/windows/world/trips.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_time.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/map_story_defs.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/thing_mgr.h"
#include "ui/actions/people.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/wnd_message.h"
#include "ui/windows/world/wnd_world.h"
#include "work/orders/give.h"
#include "work/orders/move_commands.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
using Party = std::vector<Ref<Npc>>;
constexpr const char* Order = "GoMapExplore";
constexpr int LargestParty = 50;
constexpr float LongTripDays = 3;
constexpr int EndlessNotch = 11, TripsPerNotch = 5;
constexpr float TribulationAtHand = 30;  // seconds

Str durationOf(Npc* npc, const Str& place, bool ofEach = false) {
  float days = (2 * PlacesMgr::Instance->GetCost(npc, place) + VisitSeconds) / DaySeconds;
  std::string text =
      formatText(TFMgr::Get(ofEach ? "每趟耗时：{0:N2}天" : "耗时：{0:N2}天"), days, lengthOfTime(days * DaySeconds)) +
      TFMgr::Get("（含来回）").str();
  return days > LongTripDays ? text + TFMgr::Get("\n[color=#B65704]耗时较长[/color]").str() : text;
}

Str hindranceOf(Npc& npc) {
  NpcPractice& practice = *npc.get_Practice();
  GongStageNeck* neck = practice.TouchNeck ? practice.get_CurNeck() : nullptr;
  bool awaitsThunder = neck && neck->NeckCountdown > 0 && !npc.HasSpecialFlag(Flag::FLAG_PRACTICEDIE);
  if (GodPractice* god = npc.get_GongKind() == g_emGongKind::God ? practice.GodPracticeData.get() : nullptr)
    awaitsThunder |= god->FaithJieColdDown >= 1 || god->FeishengJieColdDown >= 1;
  if (awaitsThunder) return TFMgr::Get("{0}的的瓶颈即将松动，暂时不宜外出历练。", {npc.GetName()});
  if (npc.HasSpecialFlag(Flag::EnterFightMapReal))
    return TFMgr::Get("受天道异动影响，{0}暂时不宜外出历练。", {npc.GetName()});
  return refusalInSeclusion(npc);
}

Party thoseWhoCanGo(const Party& chosen, const Str& title) {
  Party party;
  for (auto& npc : chosen) {
    if (!npc->IsValid || npc->get_IsDeath()) continue;  // time went on while the player chose
    if (const Str hindrance = hindranceOf(*npc); !hindrance.empty())
      Prompt::tell(hindrance, title);
    else
      party.push_back(npc);
  }
  return party;
}

void send(const Party& party, const Str& place, bool stay, int trips) {
  for (auto& npc : party) {
    give<CommandGoMapExplore>(npc, place, stay, trips);
    if (!stay && TreasureBookMgr::Instance)
      TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Special, 1, {Order});
  }
  Wnd_World::refreshTravellers();
  // They aren't among the travellers until they have left our land.
  constexpr float TimeToRead = 3, TimePerLine = 1;
  constexpr int MostLines = 4;
  std::string text = TFMgr::Get("这就动身前往{0}", {PlacesMgr::Instance->GetPlaceDef(place)->DisplayName}).str();
  int lines = 0;
  for (auto& npc : party)
    if (const Str delay = whatDelays(*npc); !delay.empty() && lines < MostLines) {
      text += "\n" + formatText(TFMgr::Get("{0}：{1}"), npc->GetName(), delay);
      ++lines;
    }
  Wnd_PublicTips::PopupToCenterWaitSimple(text, TimeToRead + TimePerLine * float(lines));
}

int tripsAt(float notch) { return int(notch) == EndlessNotch ? -1 : TripsPerNotch * int(notch); }

void askHowOften(const Party& party, const Str& place, const Str& title) {
  auto cost = [&](auto& npc) { return PlacesMgr::Instance->GetCost(npc, place); };
  const Str each = durationOf(*std::ranges::max_element(party, {}, cost), place, /*ofEach=*/true);
  auto describe = [each](float notch) -> Str {
    int trips = tripsAt(notch);
    Str count = trips < 0 ? TFMgr::Get("无数") : Str(std::to_string(std::max(trips, 1)));
    return formatText(TFMgr::Get("循环{0}次\n(召回可以中断循环)"), count) + "\n" + each.str();
  };
  auto go = [party, place, title](float notch) {
    if (notch < 0) return;  // the question was closed without an answer
    if (Party ready = thoseWhoCanGo(party, title); !ready.empty()) send(ready, place, false, tripsAt(notch));
  };
  Wnd_Message::ShowSlider(TFMgr::Get("循环历练"), Wnd_Message::Ok, go, true, describe, {}, EndlessNotch, true);
}

}  // namespace

// Whose coming keeps everybody at home, and until when.
static Str whyNobodyLeaves() {
  Str text = TFMgr::Get("门派存亡之际不宜外出。");
  for (auto& boss : World::Instance->map->Things->bosses())
    if (boss->get_IsAlive())
      text += "\n" + formatText(TFMgr::Get("{0}还在山上：等它离去，或是把它打败，才好动身。"), boss->GetName());
  return text;
}

void sendDisciples(const Str& place, bool stay) {
  Str title = TFMgr::Get(stay ? "驻扎" : "历练");
  if (World::Instance->map->Things->OnlyBossExist()) return Prompt::tell(whyNobodyLeaves(), title);
  NpcChoice choice;
  choice.Mode = g_emNpcRank::Disciple;
  choice.MaxCount = LargestParty;
  choice.Condition = [](Npc* npc) { return !npc->CheckCommandSingle(Order); };
  choice.title = formatText(TFMgr::Get("前往{0}"), PlacesMgr::Instance->GetPlaceDef(place)->DisplayName);
  choice.panelInfoStatus = 1;
  choice.mayFight = true;
  auto isAway = [](auto& npc) { return npc->get_IsDisciple() && npc->HasSpecialFlag(Flag::MapExploring); };
  if (std::ranges::any_of(World::Instance->map->Things->GetPlayerActiveNpcs(), isAway))
    choice.whoIsMissing = TFMgr::Get("（在外的人要先召回）");
  choice.ExDescFun = [place, stay](Npc* npc) {
    return stay ? TFMgr::Get("路上：{0}", {lengthOfTime(PlacesMgr::Instance->GetCost(npc, place))})
                : durationOf(npc, place);
  };
  choice.delay = [](Npc& npc) {
    const Str state = tellIfDown(npc);
    return state.empty() ? tellIfTired(npc) : state;
  };
  Actions::choosePeople(choice, [place, stay, title](auto& chosen) {
    Party party = thoseWhoCanGo({chosen.begin(), chosen.end()}, title);
    if (!party.empty()) stay ? send(party, place, true, 0) : askHowOften(party, place, title);
  });
}

bool drawsStrangers(const PlaceDef& place) {
  return !MapStoryMgr::Instance->FindSecretByFlag(place.Name, {"NpcOut", "ElderOut", "NpcOutKill"}).empty();
}

Str whoRoamsAt(PlaceDef& place) {
  if (!place.get_HasClassicFight() || place.School > 0) return {};
  Str foes =
      formatText(TFMgr::Get("在那里游荡的敌人，境界最高：{0}。深处也许还守着更强的。"),
                 GameDefine::GetGongStageLevelTxt(GameDefine::PowerLevel2MaxGongLevel(place.FightMap->PowerLevel)));
  return drawsStrangers(place) ? foes + TFMgr::Get("有人为传闻而来，可能强得多。") : foes;
}

// Without a countdown it is below 0.
static bool awaitsTribulation(Npc* npc) {
  float left = float(npc->get_Practice()->GetNeckCountdown());
  return left >= 0 && left <= TribulationAtHand;
}

bool Wnd_World::MustStayInMap(Npc* npc) {
  NpcPractice* practice = npc->get_Practice();
  if (!practice || practice->get_GongStateLevel() != g_emGongStageLevel::God2) return false;
  return npc->get_InZhen() || npc->HasSpecialFlag(Flag::FLAG_THUNDERING) || npc->HasSpecialFlag(Flag::FLAG_MAGIC) ||
         awaitsTribulation(npc);
}

Str Wnd_World::MustStayInMapReason(Npc* npc) {
  return formatText(
      TFMgr::Get(awaitsTribulation(npc) ? "{0}天劫临近(低于30秒)，拒绝前往。" : "{0}正在忙，暂时无法前往。"),
      npc->GetName());
}

}  // namespace Tolvaran
