/*
 * Plays a scripted story as one chain of coroutines: DoTest builds it on the loaded scene, awaits
 * its chapters in order and goes back to the menu whether they finish or throw. The chapters are
 * put together from small helpers that show speech, move the camera, freeze people or wait until
 * the player has clicked the one thing asked for. These helpers work through global switches for
 * buttons, selection, dragging and pause, and several of them leave a switch set when they return.
 * A chapter therefore starts from what the one before it left behind, and moving or dropping one
 * means checking those switches.
 */
#include "ui/teaching/prologue.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bagua.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/bindings/UI_panel_Res.h"
#include "ui/bindings/UI_panel_resneed.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/guide/wnd_talk_panel.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/menu/wnd_game_start_desc.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/teaching/wnd_teach.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

namespace {

constexpr int Nobody = -1;  // clicks on the map select nothing

// Looks up a thing that the story can't do without. A missing manager, an unknown ID and a thing
// that as turns down all end in the same exception, so callers can use the result without a test
// for null.
template <class T>
Ref<T> needed(int id) {
  Ref<T> found = ThingMgr::Instance ? as<T>(ThingMgr::Instance->FindThingByID(id)) : nullptr;
  if (!found) throw std::runtime_error("the prologue's save lacks thing " + std::to_string(id));
  return found;
}

}  // namespace

// A scene without what the story needs, or one that has changed under it, leads back to the menu.
Task<> TeachExMgr::DoTest() {
  // Keeps the manager referenced until the coroutine ends, as the coroutine itself holds only a
  // plain this.
  Ref<TeachExMgr> keep = this;
  bool failed = false;
  try {
    // Built inside the try because the constructor throws too, as soon as one person or building
    // isn't in the scene.
    auto story = std::make_shared<Prologue>(this);
    co_await story->play();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    failed = true;
  }
  // Reached after success and failure alike, since the catch swallows the exception. A chapter
  // that throws halfway skips its own unlocking steps, so the locks are released here.
  if (TeachingMgr::Instance) TeachingMgr::Instance->releaseLocks();
  GameWatch::Instance()->Back2Menu({.told = !failed});
}

// Whatever is fetched here must be in the scene before the story starts. The other two references
// stay null for now: request sets talisman_, and buildTripod sets tripod_.
Prologue::Prologue(TeachExMgr* stage)
    : stage_(stage),
      screen_(Wnd_GameMain::get_Instance()),
      master_(needed<Npc>(stage->Master)),
      hero_(needed<Npc>(stage->Zhujue)),
      unhappy_(needed<Npc>(stage->smid)),
      furnace_(needed<BuildingThing>(stage->MineMaker)),
      formation_(needed<BuildingThing>(stage->ZhenId)) {}

// The order is fixed by what the chapters hand on: equipTalisman needs the talisman that request
// drops, planWork waits for the tripod that buildTripod has planned, and breakThrough shows the
// interface that planWork left hidden.
Task<> Prologue::play() {
  co_await opening();
  co_await gossip();
  co_await attack();
  co_await request();
  co_await equipTalisman();
  co_await mine();
  co_await smelt();
  co_await explainElements();
  co_await buildTripod();
  co_await planWork();
  co_await breakThrough();
  co_await victory();
}

// --- Means ---

Task<> Prologue::talk(Str speaker, Str text, Str voice, Str english) {
  // Steps such as press and select turn the button lock on and don't turn it off themselves, so it
  // is lifted before the player gets a panel to deal with.
  UI::Button::lockAll = false;
  Str title = TFMgr::Get(speaker), words = TFMgr::Get(text);
  Str path = TeachExMgr::Instance->GetLanguageVoice(voice, english);
  co_await Wnd_TalkPanel::ShowTalkAllPath(title, words, path);
}

Task<> Prologue::heroSays(Str text, Str voice) {
  Str name = hero_->GetName();
  co_await talk(name, text, voice);
}

Task<> Prologue::card(Str text) {
  UI::Button::lockAll = false;
  Str words = TFMgr::Get(text);
  co_await Wnd_Teach::ShowTeach(0, words, {}, {});
}

void Prologue::hint(const Str& text) {
  auto screen = Wnd_GameMain::get_Instance();
  text.empty() ? screen->HideTeachPanel() : screen->ShowTeachPanel(TFMgr::Get(text), "");
}

// The manager's MoveCamera lets go of a followed thing and hides the interface while it runs. A
// follow therefore has to come after the last look, or be repeated.
Task<> Prologue::look(float x, float y, float size, float move, float zoom) {
  Vec3 place(x, y, 0);
  co_await stage_->MoveCamera(place, size, move, zoom);
}

void Prologue::follow(Thing* thing) {
  MapCamera::Instance->LockAtThing(thing);
  // With null the camera is only let go, and the limit on what can be selected stays as it was.
  if (thing) UILogicMgr::Instance->BasicMode->JustThing = Nobody;
}

void Prologue::play(float speed, bool sys) { MainManager::Instance->Play(speed, sys); }

void Prologue::freeze(const List<int>& ids, bool frozen) {
  for (int id : ids)  // those who have fallen already don't matter
    if (auto npc = as<Npc>(ThingMgr::Instance->FindThingByID(id))) npc->LockStep = frozen;
}

// The search leaves its result in FObj and Error, fields of the shared manager, so they are read
// right after it and before another search can start. A failed search throws, which ends the whole
// story through DoTest instead of leaving the player without anything to click.
Task<> Prologue::press(Str window, Str name, Str path, float fx, float fy) {
  auto lessons = TeachingMgr::Instance;
  co_await lessons->FindFObj(window, name, path);
  if (lessons->Error) throw std::runtime_error("the prologue can't go on without " + name.str());
  UI::Button::lockAll = true;
  co_await Wnd_TeachMash::clicked(lessons->FObj, {.x = fx, .y = fy});
}

// Returns once this thing is the current selection. It leaves SelectLock open and JustThing on the
// thing's ID, so a caller that wants the selection held has to set the lock itself.
Task<> Prologue::select(Ref<Thing> thing) {
  constexpr float Higher = -20;
  UILogicModeBase::SelectLock = false;
  Wnd_Arrow::get_Instance()->ArrowThing(thing->ID, Wnd_Arrow::Above, 0, Higher);
  UI::Button::lockAll = true;
  co_await stage_->SelectThing(thing);
  Wnd_Arrow::get_Instance()->Hide();
}

// The player clicks this cell on the map, and nothing else.
Task<> Prologue::clickCell(int key, Ref<Thing> marked, float arrowY) {
  constexpr float Hole = 60;
  Wnd_TeachMash::get_Instance()->LockRect(key, Hole, Hole, false);
  Wnd_Arrow::get_Instance()->ArrowThing(marked->ID, Wnd_Arrow::Above, 0, arrowY);
  UILogicModeBase::SelectLock = false;
  auto clicks = UILogicMgr::Instance->m_Global;
  // Forgets the last click, so that an earlier one on the same cell doesn't end the wait before
  // the player has done anything.
  clicks->lastclickkey = -1;
  std::function<bool()> done = [clicks, key] { return clicks->lastclickkey == key; };
  co_await Until(done);
  // Closed again as soon as the right cell is hit; a caller that needs further selection has to
  // open it.
  UILogicModeBase::SelectLock = true;
  Wnd_Arrow::get_Instance()->Hide();
  Wnd_TeachMash::get_Instance()->Hide();
}

// --- The eve of the new year ---

Task<> Prologue::opening() {
  auto& info = *screen_->UIInfo;
  MapCamera::Instance->ChangeCameraEffect(7);
  for (auto need : {g_emNeedType::Food, g_emNeedType::Water, g_emNeedType::Rest, g_emNeedType::Fun})
    hero_->Needs->AddNeedValue(need, 100);
  hero_->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED, 1);
  World::Instance->Weather->BeginWeather("Rainstorm_Teach2", true);
  for (Element* part :
       std::initializer_list<Element*>{info.m_gameplay, info.m_resfull, info.m_ResNeed, info.m_msg, info.orderRow(),
                                       info.m_guanxing, info.m_searchbnt, info.m_teambnt})
    part->set_visible(false);
  info.m_MainMenu->set_visible(true);
  info.m_InTeach->set_selectedIndex(1);
  UI::Pointer::instance().locks.rightButton = true;  // it would leave the order that the player is to give
  auto watch = GameWatch::Instance();
  watch->PlayBGM("teach", false);
  watch->ChangeMusicVolume(0.8f, false);
  stage_->LockInput();
  Str text = TFMgr::Get(
      "月轮山麓，Haldorn门。\n "
      "年关将至，虽然掌教为突破金丹境界，已闭关数日未曾露面。但举派上下已投身在新年将至的喜悦中，无不振奋…… ");
  co_await Wnd_GameStartDesc::ShowWait(text, 4.5f);

  // Gives back the lock taken before the title text; HideUI below takes one of its own.
  stage_->UnLockInput();
  MapRender::Instance->AddXianHe();
  play(1, true);
  UILogicMgr::Instance->BasicMode->JustThing = Nobody;
  World::Instance->SetDay(50, 6, -1);
  // Raises the hide count from 0 to 1 for the whole flight. Each look below takes it to 2 and back
  // to 1, so the interface doesn't flash up between two camera moves; the ShowUI at the end brings
  // it to 0.
  stage_->HideUI();
  MapCamera::Instance->LookPos({54.5f, 100.6f, 0});
  MapCamera::Instance->ForceSetOSize(6);
  for (int id : stage_->PNpcs) needed<Npc>(id)->Needs->AddNeedValue(g_emNeedType::Rest, 100);
  freeze(stage_->PNpcs, false);
  co_await look(54.5f, 91.8f, 7.5f, 6.5f, 5);
  needed<Npc>(stage_->D1Npc)->LockStep = false;
  co_await look(54.5f, 80, 10, 5, 6);
  co_await look(54.5f, 80, 16, 3, 3);
  MapCamera::Instance->LookPos({93.567f, 79.391f, 0});
  MapCamera::Instance->ForceSetOSize(10);
  co_await look(63.3f, 55.55f, 7.5f, 10, 10);
  co_await look(70.84f, 50.26f, 12, 5.5f, 5.5f);
  co_await look(57.3f, 54.19f, 7, 0.5f, 0.5f);
  co_await stage_->GWaitForSeconds(2);
  stage_->ShowUI();
}

// Three disciples talk, and the player looks into the heart of one.
Task<> Prologue::gossip() {
  stage_->LockInput();
  co_await talk("弟子男", "听说二师兄昨日已经回山，此番历练又有奇遇……竟然寻得一块星髓，真让人眼红。", "1");
  co_await talk(
      "弟子女",
      "是啊，就是不知道二师兄喜欢什么样的女孩子。哎呀！不过说起来，掌教真人此番闭关能进阶[color=#ff0000]上品金丹[/"
      "color]的话，我们Haldorn门也称得上的名门大派了！",
      "2_2");
  co_await talk(
      "弟子男",
      "掌教真人修为精深，一定没问题的……哎，你快看，师妹是怎么了，吃饭的时候还一脸不高兴，难道是我惹她不高兴了？", "3");
  co_await talk("弟子女", "不知道，但是我敢肯定，一定不是因为师兄你……", "4_2", "4-2");
  co_await card(
      "角色的大部分信息(属性、情绪、健康等)都可以在角色面板查看到。\n"
      "情绪是角色最重要的模块，它反应了角色的喜怒哀乐，表达了角色的需求。\n[color=#9e6404]"
      "关心角色的情绪，并试图满足角色的需求，是维持门派良好运转的核心手段。[/color]");
  // Paused before her position is read, so that she stays where the camera and the arrow point
  // while the player looks for her.
  MainManager::Instance->Pause(true);
  MapCamera::Instance->LookPos(unhappy_->Pos);  // she may have walked on meanwhile
  hint("查看情绪面板");
  co_await select(unhappy_);
  UILogicModeBase::SelectLock = true;
  co_await stage_->GWaitForSeconds(0.3f);
  UILogicModeBase::SelectLock = false;
  UILogicMgr::LockDrag = true;
  co_await press("GameMain", "Info", "thinginfo-NpcInfoBnts");
  co_await press("NpcInfo", "Mood", "NpcInfoBnts");
  auto moods = Wnd_NpcInfo::get_Instance()->UIInfo->moodArea();
  // Visible only for the next press, as the place to click when the player has finished reading.
  moods->set_visible(true);
  hint("看完之后，点一下亮着的地方。");
  co_await press("NpcInfo", MoodArea, "");
  moods->set_visible(false);
  co_await press("NpcInfo", CloseButton, "frame");
  stage_->UnLockInput();
  stage_->ClearSelect();
  hint({});
  co_await talk("弟子女", "嘿，别瞎琢磨啦！女人的心思呀，只有我们女人知道，你要是想……", "5_2");
}

Task<> Prologue::attack() {
  UI::Button::lockAll = true;
  freeze(stage_->ENpcs, false);
  MapCamera::Instance->ShakeCamera(0.5f, 10);
  co_await RealSeconds(0.5);
  GameWatch::Instance()->PlayBGM("BgmF");
  co_await talk("弟子男", "什么？", "6");
  // talk has lifted the button lock, so it is set anew after the line of speech.
  UI::Button::lockAll = true;
  play(1, true);
  World::Instance->Weather->BeginWeather("Rainstorm_Teach");
  GameWatch::Instance()->ChangeMusicVolume(0.5f, false);
  co_await look(119, 57, 15, 0.1f, 2);
  co_await talk("女弟子", "竟有外道入侵！快迎敌！", "7_2");
  UI::Button::lockAll = true;
  for (int id : stage_->PNpcs)
    if (id != hero_->ID) needed<Npc>(id)->JobEngine->ChangeBehaviourEnable(g_emBehaviourWorkKind::OutFire, true);
  // Pairs each defender with an invader and starts over when the invaders run out: with 5
  // defenders and 3 invaders, defenders 3 and 4 get invaders 0 and 1. ENpcs must hold somebody
  // whenever DNpcs does, because its count is the divisor. A pair with one side gone is passed
  // over.
  for (int i = 0; i < stage_->DNpcs.Count(); ++i) {
    Ref defender = as<Npc>(ThingMgr::Instance->FindThingByID(stage_->DNpcs[i]));
    Ref invader = as<Npc>(ThingMgr::Instance->FindThingByID(stage_->ENpcs[i % stage_->ENpcs.Count()]));
    if (!defender || !invader) continue;
    defender->LockStep = false;
    defender->FightWith(invader);
    defender->FightBody->AutoNext = true;
  }
  co_await look(86, 66, 20, 10, 5);
  stage_->ClearSelect();
  // Dragging has been locked since gossip and is opened here for the hint that follows.
  UILogicMgr::LockDrag = false;
  hint("利用拖动屏幕来移动摄像头。");
  while (stage_->get_IsLockInput()) stage_->UnLockInput();
  // select had set this to one disciple's ID, and look puts back whatever value it found, so the
  // limit is renewed after the camera has arrived.
  UILogicMgr::Instance->BasicMode->JustThing = Nobody;
  // Time for the player to try the dragging before request locks it again.
  co_await RealSeconds(7);
}

}  // namespace Tolvaran
