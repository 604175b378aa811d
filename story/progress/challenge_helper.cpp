/*
 * Runs the two teaching challenges about feng shui. Enter starts ShowMsg as a coroutine that shows
 * the cards one by one, while Step tests on its own whether the goal is met, even if cards are
 * still open. Flag picks the cards, the goal and the test alike. Finished records the lesson and
 * shows a last card.
 */
#include "story/progress/challenge_helper.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/building_state.h"
#include "defs/enums/fengshui_rank.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "story/progress/finished_lessons.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

namespace {

// Flag holds these as a plain number; any other value has no cards, an empty goal and no test.
enum Challenge { Bed = 1, Mansion };

struct Card {
  const char *text, *picture;
};

// The lists are static because ShowMsg goes on walking through them across its waits.
const std::vector<Card>& cardsOf(int challenge) {
  static const std::vector<Card> bed{
      {"此间房屋中，[color=#ff0000]床铺风水[/color]"
       "出了问题。房屋主人终日被噩梦缠身，请尝试调整床铺风水，使之化凶为吉。",
       "ui/TX/JD1"},
      {"所谓风水，指的是目标建筑五行属性，与所在位置五行分布的融洽关系。\n例如：[color=#ff0000]火属性[/"
       "color]的建筑在[color=#ff0000]水属性[/color]的环境中，就会因[color=#ff0000]水克火[/"
       "color]的原因而风水不好。\n[color=#ff0000]火属性[/color]的建筑在[color=#ff0000]木属性[/"
       "color]的环境中，因[color=#ff0000]木生火[/color]之故，风水就会很棒。\n在屏幕左上角可以随时查看五行生克关系。",
       "ui/TX/JD2"},
      {"你可以通过屏幕左上角的太极图来进入风水视图，在风水试图下，屏幕中央的五边形即为鼠标所在位置的五行分布。",
       "ui/TX/JD3"},
      {"[color=#ff0000]装饰性建筑[/color]/[color=#ff0000]地板[/color]/[color=#ff0000]墙壁[/"
       "color]根据其主材料不同可以改变附近的五行分布，请尝试使用合适的材料去改换床铺附近的建筑，使之风水化凶为吉。",
       "ui/TX/JD4"},
  };
  static const std::vector<Card> mansion{
      {"一座深山中的大宅因风水不好而频发怪事，请尝试改善大宅中的四个房间的风水，使之化凶为吉。\n"
       "可以点击房间中的空地来选中房间。",
       "ui/TX/KN1"},
      {"房间风水与房内风水建筑的风水有关，此外还因使房间[color=#ff0000]布局[/"
       "color]处于恰当状态，无论拥挤或空旷都会影响房间风水。",
       "ui/TX/KN2"},
  };
  static const std::vector<Card> none;
  return challenge == Bed ? bed : challenge == Mansion ? mansion : none;
}

// The window's own routine can't be waited for from here.
Task<> show(Card card) {
  // Shared by the window's callback and the wait below, so it lives until both have let go of it.
  auto read = std::make_shared<bool>(false);
  Action<> closed = [read] { *read = true; };
  // Without a window nobody would ever set the flag, and the wait would not end.
  if (!Stage::Get().ShowWindow("Wnd_Teach", {TFMgr::Get(card.text), card.picture, Value(closed)})) co_return;
  std::function<bool()> done = [read] { return *read; };
  co_await Until(done);
}

// The smaller value is the better rank, and an equal one isn't better.
bool isBetter(g_emFengshuiRank rank, g_emFengshuiRank than) { return rank < than; }

}  // namespace

void ChallengeHelper::Enter() {
  GameMain::Instance->CloseAutoSave = true;
  GameWatch::Instance()->StartMonoCoroutine(ShowMsg());
}

Task<> ChallengeHelper::ShowMsg() {
  Ref<ChallengeHelper> keep = this;
  std::function<bool()> begun = [] { return !GameMain::Instance || !GameMain::Instance->TeachMode; };
  co_await Until(begun);
  co_await Seconds(1);
  for (auto& card : cardsOf(Flag)) {
    // The player may have moved on to another world during a wait; the remaining cards are then
    // dropped.
    if (!World::Instance || World::Instance->CHelper != keep) co_return;
    co_await show(card);
  }
}

Str ChallengeHelper::goal() const {
  using enum g_emFengshuiRank;
  if (Flag == Bed) return TFMgr::Get("让床的风水达到“{0}”。", {GameDefine::FengshuiTxts.get(VeryGood)});
  if (Flag == Mansion) return TFMgr::Get("让四个房间的风水都达到“{0}”。", {GameDefine::FengshuiTxts.get(Good)});
  return {};
}

void ChallengeHelper::Step(float dt) {
  // Runs down once and is not set again, so only the first three seconds go untested.
  settles_ -= dt;
  if (IsFinished || settles_ > 0) return;
  if (Flag == Mansion) {
    constexpr int Wanted = 4;
    int lucky = AreaMgr::Instance->GetAreaCount([](AreaBase* area) {
      auto room = as<AreaRoom>(area);
      return room && room->def->Name == "Room" && isBetter(room->get_FengShui(), g_emFengshuiRank::Bad);
    });
    // Counted afresh on each step, so the four rooms must be lucky at the same moment.
    if (lucky >= Wanted) Finished();
  }
  if (Flag == Bed) {
    // One bed is enough, but it must be in working state, stand in a room and rank above Good.
    for (auto& bed : World::Instance->map->Things->FindBuildingForTag("Sleep"))
      if (bed->get_BuildingState() == g_emBuildingState::Working && bed->AtRoom &&
          isBetter(bed->get_FengShui(), g_emFengshuiRank::Good))
        return Finished();
  }
}

void ChallengeHelper::Finished() {
  if (std::exchange(IsFinished, true)) return;
  markLessonFinished(Flag == Bed ? "Bed" : "Mansion");
  // The action is empty because nothing waits for this card to be closed.
  Stage::Get().ShowWindow("Wnd_Teach", {TFMgr::Get("恭喜你完成挑战！您可以回到主菜单选择其他内容或者继续游戏。"),
                                        "ui/Teach/teach7", Value(Action<>())});
}

}  // namespace Tolvaran

#include "story/progress/challenge_helper.inc"
