// Actions that a lesson does itself, by their names.
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/map.h"
#include "mods/mods_at_work.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/finished_lessons.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_TaskLabel.h"
#include "ui/bindings/UI_TeachTask.h"
#include "ui/framework/players_windows.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/menu/wnd_input_panel.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"
#include "work/job_npc_engine.h"
#include "work/jobs/care_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/care_commands.h"
#include "work/orders/give.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"
#include "world/trade/walk_trader_data.h"

namespace Tolvaran {

namespace {

// The order matters: the values are used as page indices of m_now in a task line.
enum TaskState { ToCome, Current, Finished };

UI::InGame::UI_TeachTask& taskPanel() { return *Wnd_TeachShow::get_Instance()->UIInfo->m_taskwindow; }

// Tasks are numbered from 1 like tasknum, children from 0, so task 1 is child 0. The number must
// lie within the list; this is not checked here.
UI::InGame::UI_TaskLabel& taskLine(int number) {
  return *as<UI::InGame::UI_TaskLabel>(taskPanel().tasks()->getChildAt(number - 1));
}

void playAt(float speed) { MainManager::Instance->Play(speed, false); }

// Puts the lock back as it was, so an action may clear the selection in the middle of a locked
// step without opening it to the player.
void selectFreely(const std::function<void(IBasicMode&)>& act) {
  bool locked = std::exchange(UILogicModeBase::SelectLock, false);
  act(*UILogicMgr::Instance->BasicMode);
  UILogicModeBase::SelectLock = locked;
}

// The person or thing that an action concerns is the first item of the step. Null means that the
// step names none or that it could not be found, so callers test the result.
Thing* subject(TeachTask& step) {
  if (!step.ItemData || step.ItemData->Items.empty()) return nullptr;
  return ThingMgr::Instance->FindThingByID(step.ItemData->Items[0]);
}

// --- What befalls people ---

void failOrSucceed(TeachTask& step, int flag) {
  if (Thing* thing = subject(step)) thing->SetSpecialFlag(flag, 1);
}

void addToNeed(TeachTask& step, g_emNeedType need) {
  if (auto npc = as<Npc>(subject(step))) npc->Needs->AddNeedValue(need, 3);
}

// Falls ill, and is carried to bed when there is somebody to do it.
void npcDown(TeachTask& step) {
  constexpr int Carrier = 788;
  auto npc = as<Npc>(subject(step));
  if (!npc) return;
  npc->AddDamage("LeftThighbone", "Infection", 0.7f);
  npc->PropertyMgr->BaseData->AddBaseAddion(g_emNpcBasePropertyType::Consciousness, -1.6f);
  npc->AddHealthState(g_emNpcHealthState::Coma);
  auto toBed = giveOnce<CommandMoveToBed>(npc);
  giveOnce<CommandTreatHim>(npc);
  auto carrier = as<Npc>(ThingMgr::Instance->FindThingByID(Carrier));
  if (!carrier || !toBed) return;
  // The carrier's present work is cleared first, so that the carrying can begin at once.
  carrier->JobEngine->ClearJob();
  if (auto job = newJobFor<JobCarryToBed>(toBed)) carrier->JobEngine->BeginJobImmediately(job);
}

// Puts a hostile rabbit on the step's LookKey and takes 100 from its need for rest.
void addRabbit(TeachTask& step) {
  auto rabbit = ThingMgr::Instance->AddNpc("Rabbit", step.LookKey, World::Instance->map, g_emFightCamp::Enemy);
  if (rabbit) rabbit->Needs->AddNeedValue(g_emNeedType::Rest, -100);
}

void sendTrader() {
  auto goods = List<Ref<WalkerExtraItem>>::make();
  Ref item = new WalkerExtraItem;
  item->item = "Item_Dan_Ling";
  item->count = 1;
  goods.Add(item);
  TradeMgr::Instance->WalkTrader->AddTraderNpc("Teach", goods);
}

// --- The interface ---

template <class T>
T& needed(const Ref<T>& data) {
  if (!data) throw std::runtime_error("the step lacks its data");
  return *data;
}

// The map of the world must already be open. Ex is converted in any case, while Ex2 may be left
// empty, and then m_lilianpos is not touched.
void setMapLock(TeachTask& step) {
  auto& data = needed(step.UiData);
  auto map = Wnd_World::get_Instance();
  if (!map->UIInfo) throw std::runtime_error("the map of the world isn't open");
  map->LocalPlace(data.Name, false);
  map->ChangeMapSize(data.Fx);
  Wnd_World::LockSize = TypeConverter::ChangeType<bool>(data.Ex.str());
  if (!data.Ex2.empty() && TypeConverter::ChangeType<bool>(data.Ex2.str()))
    map->UIInfo->m_lilianpos->set_visible(false);
}

// Throws if the region is not there yet; special catches this like the missing data of a step.
Region* ourRegion() {
  auto region = OutspreadMgr::Instance->GetRegion("OurPlace");
  if (!region) throw std::runtime_error("the region OurPlace is not settled");
  return region;
}

using Act = std::function<void(TeachTask&)>;
// The table is built at the first call and kept. Its keys are views of string literals, which last
// as long as the program; a key made from a temporary string would dangle.
const std::unordered_map<std::string_view, Act>& actions() {
  static const std::unordered_map<std::string_view, Act> all{
      {"SetCmdState",
       [](auto& step) {
         Wnd_GameMain::get_Instance()->UIInfo->m_CmdsHide->set_selectedIndex(toValue<int>(step.SpecialStr.str()));
       }},
      {"SetMapLock", setMapLock},
      {"UnLockShowThingInfo",
       [](auto& step) {
         UILogicModeBase::UnLockShowThingInfo = TypeConverter::ChangeType<bool>(needed(step.UiData).Ex.str());
       }},
      {"FogOfWar",
       [](auto& step) {
         for (int key : needed(step.MapKeyData).Keys) World::Instance->map->OpenFog(key, 0);
       }},
      {"CancelSelect", [](auto&) { TeachingMgr::CancelSelect(); }},
      {"ClearSelect", [](auto&) { selectFreely([](auto& selection) { selection.ClearSelect(); }); }},
      {"SelectThing",
       [](auto& step) {
         // Unlike ClearSelect above, this leaves the selection unlocked afterwards.
         UILogicModeBase::SelectLock = false;
         UILogicMgr::Instance->BasicMode->SelectThing(subject(step));
       }},
      {"OpenInputWnd", [](auto&) { showWindow<Wnd_InputPanel>(); }},
      {"Speed1", [](auto&) { playAt(1); }},
      {"Speed2A", [](auto&) { playAt(2); }},
      {"Speed2", [](auto&) { playAt(3); }},
      {"Speed3", [](auto&) { playAt(5); }},
      {"EventTrigger", [](auto& step) { GameEventMgr::Instance->TriggerEvent(toValue<int>(step.SpecialStr.str())); }},
      {"TriggerPolicy",
       [](auto&) {
         OutspreadMgr::Instance->TriggerPolicy4Teach(ourRegion(), "Policy_Missionary", "PolicyStory_Give13");
       }},
      {"StartDisaster", [](auto&) { OutspreadMgr::Instance->StartDisaster4Teach(ourRegion(), "EarthQuake", "t1"); }},
      {"GetSchoolTask",
       [](auto&) {
         constexpr int School = 6;
         TradeMgr::Instance->SchoolTask->StartTask4Teach("Rest13", School, "Item_Dan_IncreaseLife1");
       }},
      {"WalkShop", [](auto&) { sendTrader(); }},
      {"Rabbit", addRabbit},
      {"NpcDown", npcDown},
      {"NpcJingYuanAdd", [](auto& step) { addToNeed(step, g_emNeedType::Practice); }},
      {"NpcXinJingAdd", [](auto& step) { addToNeed(step, g_emNeedType::MindState); }},
      {"NpcInterruptJob",
       [](auto& step) {
         if (auto npc = as<Npc>(subject(step))) npc->JobEngine->InterruptJob("Teach");
       }},
      {"NpcBrokenFailure", [](auto& step) { failOrSucceed(step, int(g_emNpcSpecailFlag::BrokenMustBeFailure)); }},
      {"NpcFabaoFailure", [](auto& step) { failOrSucceed(step, int(g_emNpcSpecailFlag::FabaoFailure)); }},
      {"NpcFabaoSuccess", [](auto& step) { failOrSucceed(step, int(g_emNpcSpecailFlag::FabaoSuccess)); }},
  };
  return all;
}

}  // namespace

// --- The list of tasks ---

Task<> TeachingMgr::nextChapter() {
  // While the old list slides out no task counts as current, so nextTask does nothing. It stays
  // that way when there are no chapters left.
  tasknum = 0;
  co_await slideTasksOut();
  if (chapternum >= teachingDef->Chapters.Count()) co_return;
  // chapternum is the index of the chapter to come: the first call takes chapter 0 and leaves 1.
  Ref<TeachChapter> chapter = teachingDef->Chapters[chapternum++];
  tasknum = 1;
  auto& panel = taskPanel();
  panel.chapterName()->set_text(chapter->DisplayName);
  // The lines go back to a pool and are used again, so text and state are both set anew for each
  // one below.
  panel.tasks()->removeChildrenToPool();
  for (auto& text : chapter->Tasks) {
    auto line = as<UI::InGame::UI_TaskLabel>(panel.tasks()->addItemFromPool());
    line->text()->set_text(text);
    // The count is 1 only just after the first line was added, so that line becomes the current
    // one and the rest are still to come.
    line->m_now->set_selectedIndex(panel.tasks()->get_childCount() == 1 ? Current : ToCome);
  }
  panel.set_visible(true);
  Ref<UI::Transition> in = Wnd_TeachShow::get_Instance()->UIInfo->m_in;
  in->play();
  // The step ends only when the list has finished sliding in.
  std::function<bool()> done = [in] { return !in->get_playing(); };
  co_await Until(done);
}

void TeachingMgr::nextTask() {
  if (tasknum <= 0) return;
  taskLine(tasknum).m_now->set_selectedIndex(Finished);
  if (taskPanel().tasks()->get_childCount() > tasknum) taskLine(++tasknum).m_now->set_selectedIndex(Current);
}

// --- All of them ---

// Mods can bring lessons, which press whatever they like. The player's own windows are open only to those of the game.
void TeachingMgr::click(UI::Element& element) {
  // All three conditions must hold for a lesson to count as the game's own; one active mod is
  // enough to lose that.
  const bool isOfGame = GameMain::Instance->TeachMode && modsAtWork().empty() && !ScriptActs::now();
  // A click that is not allowed is dropped silently, and the step goes on as if it had been made.
  if (isOfGame || !isOfPlayersWindow(&element)) UI::Pointer::instance().click(&element);
}

// False is returned only when the element of an interface action was not found. Missing data,
// failed actions and unknown names all give true, so the lesson continues.
Task<bool> TeachingMgr::special(Ref<TeachTask> step) {
  const Str& name = step->Special;
  if (name == "NextChapter") {
    co_await nextChapter();
  } else if (name == "NextTask") {
    nextTask();
  } else if (name == "ClickUI" || name == "LockList" || name == "ScrollView") {
    if (!step->UiData) co_return true;
    if (!co_await find(step->UiData)) co_return false;
    if (name == "ClickUI") click(*FObj);
    auto holder = dynamic_cast<Component*>(FObj.get());
    if (auto pane = holder ? holder->get_scrollPane() : nullptr; pane && name == "LockList") {
      // The list can no longer be moved by touch; the pane is noted in stillLists_ so that it can
      // be found again later.
      pane->set_touchEffect(false);
      stillLists_.emplace_back(pane);
    }
    // Scrolling needs an element that really is a list and an index in Ex; otherwise the action
    // has no effect.
    auto list = dynamic_cast<UI::ListView*>(holder);
    if (list && name == "ScrollView" && !step->UiData->Ex.empty())
      list->scrollToView(toValue<int>(step->UiData->Ex.str()));
  } else if (name == "LoadNewTeach") {
    handOn(step->SpecialStr);
  } else if (auto found = actions().find(name.sv()); found != actions().end()) {
    try {
      // Bad data in a lesson must not end the coroutine, so exceptions are logged with the names
      // of the lesson and the action.
      found->second(*step);
    } catch (const std::exception& e) { KLog::Err("{0} {1}: {2}", teachingDef->Name, name, e.what()); }
  } else {
    KLog::Err("{0}: there is no action {1}", teachingDef->Name, name);
    // An unknown action also makes the task panel fully opaque.
    taskPanel().set_alpha(1);
  }
  co_return true;
}

// A game like any other, which can be saved.
static void beOrdinaryGame() {
  auto& game = *GameMain::Instance;
  game.TeachMode = game.NoEvent = game.AllGod = game.GodFabao = game.QuickWork = false;
  // Automatic saving stays closed in a challenge and is opened in other modes.
  game.CloseAutoSave = World::Instance->GameMode == g_emGameMode::Challenge;
  GameWatch::Instance()->InTeach = false;
  Wnd_TeachShow::get_Instance()->Hide();
  Wnd_GameMain::get_Instance()->UIInfo->m_InTeach->set_selectedIndex(0);
}

// Ends the lesson but keeps the present world, without recording the lesson as finished as handOn
// can.
void TeachingMgr::keepWorld() {
  StopTeach();
  beOrdinaryGame();
}

// The next scene brings another lesson, or none: then the player goes on freely with this save.
void TeachingMgr::handOn(const Str& lesson) {
  Wnd_TeachMash::get_Instance()->Hide();
  hideArrows();
  releaseLocks();
  // Enemies are kept off only if another lesson follows; free play gets them back.
  FightMapMgr::Instance->NoEnemy = !lesson.empty();
  GameWatch::Instance()->LoadTeachKey = lesson;
  handedOn_ = true;
  // With another lesson to come the teaching flags stay set, and the present one is not marked as
  // finished here.
  if (!lesson.empty()) return;
  if (World::Instance->GameMode != g_emGameMode::Challenge)
    markLessonFinished(teachingDef->recordName());  // a challenge is to be solved first
  beOrdinaryGame();
}

}  // namespace Tolvaran
