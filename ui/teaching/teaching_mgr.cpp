/*
 * Reads the lessons into static tables, then begins, ends and chains them. StartTeach picks a
 * definition and shows its card or goes on at once; Teach readies the map and starts the coroutine
 * that plays the steps. finish records the lesson and asks what comes next, and answerFinish stops
 * it and loads a scene. What a step locks lies largely in statics of other classes, so finish,
 * StopTeach and Destroy all call releaseLocks. The rest places the box of text and answers the
 * map's modes from the state of the current step.
 */
#include "ui/teaching/teaching_mgr.h"

#include <charconv>
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "core/xml/xml.h"
#include "engine/input/input.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "mods/mod_files.h"
#include "story/progress/finished_lessons.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_TeachTask.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/teaching/wnd_teaching_tip.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "ui/windows/wnd_message.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "view/map/map_camera.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

constexpr const char* Folder = "Settings/Teaching";

Str TeachingDef::get_GetTexpath() const {
  if (TFMgr::Instance->get_IsSimpleChinese()) return Texpath;
  // Outside simplified Chinese, "a\TP\b" becomes "a\TP_En\b"; a path without that folder stays as
  // it is.
  return replaceAll(Texpath.str(), "\\TP\\", "\\TP_En\\");
}

Str TeachingDef::GetTheType() const { return Type.empty() ? TFMgr::Get("其他") : Type; }

Ref<TeachTask> TeachTask::fromText(const Str& xml) { return fromXml<TeachTask>(xml, "TeachTask"); }

// --- Definitions ---

// Only files with a number are lessons. They are read in its order.
static void sortByNumber(std::vector<std::string>& files) {
  // The key is a number, so 2_ comes before 10_, which sorting by text would reverse. Of two files
  // with the same number the later one replaces the earlier.
  std::map<int, std::string> sorted;
  for (auto& file : files) {
    std::string name = std::filesystem::path(file).filename();
    int number = 0;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    // A name of digits alone stops at the string's closing zero, which is not '_', so it is left
    // out as well.
    bool isLesson = error == std::errc() && *end == '_' && name.find("TeachingDefs_Test") == std::string::npos;
    if (isLesson) sorted[number] = file;
  }
  files.clear();
  for (auto& [number, file] : sorted) files.push_back(file);
}

void TeachingMgr::readDefs() {
  // The tables are static and outlast a game, so a second call does nothing unless a reload of the
  // settings is wanted.
  if (s_allMteachdefs && !GameWatch::Instance()->ReloadSettings) return;
  s_allMteachdefs = Dict<Str, Ref<TeachingDef>>::make();
  s_mteachdefs = Dict<Str, List<Str>>::make();
  s_teachSort = List<Str>::make();
  ModFiles::Use<TeachingDefs> keep = [](TeachingDefs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      def->FromMod = flag;
      s_allMteachdefs[def->Name] = def;
    }
  };
  // One place at a time, so that numbers compete only within a place: 3_ of one doesn't push out
  // 3_ of another. Definitions are kept by name, so a later one of the same name replaces the
  // earlier.
  for (auto& place : ModsMgr::Instance->GetPath(Folder, true))
    ModFiles::eachFile({place}, ".xml", sortByNumber, [&](const std::string& file, const Str& flag) {
      return ModFiles::LoadXmlFile<TeachingDefs>(file, keep, flag);
    });
  // Comes before the grouping, which takes the text of Type as its key; the other way round,
  // groups could keep their untranslated names.
  ModsMgr::Instance->DoXmlDefsLanguage(Folder, s_allMteachdefs);
  for (auto& [name, def] : s_allMteachdefs) {
    // Such a lesson can still be found by GetDef and started, but GetNextDefName never leads to
    // it.
    if (def->Disable >= 1) continue;
    auto& group = s_mteachdefs[def->GetTheType()];
    if (!group) group = List<Str>::make();
    group.Add(name);
    s_teachSort.Add(name);
  }
  KLog::Dbg("Load TeachingDefs：{0}", s_allMteachdefs.Count());
}

TeachingDef* TeachingMgr::GetDef(const Str& key) {
  return key.isNull() || !s_allMteachdefs ? nullptr : s_allMteachdefs.get(key).get();
}

Str TeachingMgr::GetNextDefName(const Str& name) {
  int at = name.empty() ? -1 : s_teachSort.IndexOf(name);
  // With a, b and c in the list, b gives c and c gives null. An empty or unlisted name has no
  // place (-1) and gives null too.
  return at < 0 || at + 1 >= s_teachSort.Count() ? Str() : s_teachSort[at + 1];
}

// --- Beginning and end ---

void TeachingMgr::Destroy() {
  // StopTeach blanks LoadTeachKey, which names the lesson for the next scene. After answerFinish
  // lesson_ is already empty, so the key set there outlives this manager.
  if (lesson_ && !handedOn_) {
    Ref<MainMapData> trip = FightMapMgr::MainMap;  // who has stayed in the lesson's world may be on the way to another
    StopTeach();
    FightMapMgr::MainMap = trip;
  }
  releaseLocks();
  Instance = nullptr;
}

// Opened while the game began, they would lie over what the lesson points at, and the lesson locks their buttons.
static void closeWindows() {
  // Collected first and hidden afterwards, since hiding may change the root's children while they
  // are being counted through.
  std::vector<Ref<Window>> open;
  for (int i = 0; i < Root::instance()->get_childCount(); ++i)
    if (auto window = as<Window>(Root::instance()->getChildAt(i)); window && window->get_closeButton())
      open.push_back(window);
  for (auto& window : open) window->Hide();
}

void TeachingMgr::StartTeach(const Str& key) {
  if (!inLesson()) throw std::runtime_error("a lesson has a game of its own, which is left without saving");
  // An empty key keeps the definition that is already set; an unknown one clears it, and the
  // lesson ends in the log below.
  if (!key.empty()) teachingDef = GetDef(key);
  if (!teachingDef) return KLog::Err("there is no lesson {0}", key);
  closeWindows();
  auto begin = [this] {
    GameMain::Instance->QuickWork = true;
    Teach();
  };
  if (teachingDef->Disable >= 1) return begin();
  TeachExMgr::Instance->LockInput();
  MainManager::Instance->Pause(false);
  Wnd_TeachingTip::get_Instance()->ShowTeach(teachingDef, nullptr, Wnd_TeachingTip::Beginning, [begin](int answer) {
    if (answer != Wnd_TeachingTip::Close) return;
    // The lock is counted, so this release pairs with the one taken before the card opened. The
    // game runs again before the steps begin.
    TeachExMgr::Instance->UnLockInput();
    MainManager::Instance->Play(0, false);
    begin();
  });
}

void TeachingMgr::Teach() {
  if (!teachingDef) return;
  if (teachingDef->NoFog == 1) GameMain::Instance->set_NoFog(true);
  GameMain::Instance->AllGod = false;
  chapternum = tasknum = 0;
  // Done before the coroutine starts, so that no step meets these things. Ids that the map doesn't
  // have are passed over.
  for (int id : teachingDef->CleanItems)
    if (Thing* thing = ThingMgr::Instance->FindThingByID(id)) ThingMgr::Instance->RemoveThing(thing);
  Wnd_GameMain::ShowWnd();
  Wnd_GameMain::get_Instance()->UIInfo->m_InTeach->set_selectedIndex(1);
  lesson_ = GameWatch::Instance()->StartMonoCoroutine(DoTeach());
}

void TeachingMgr::StopTeach() {
  hideArrows();
  // Emptied before it is stopped, so a second call, or Destroy later on, finds nothing left to
  // stop.
  if (auto lesson = std::exchange(lesson_, {})) lesson->stop();
  if (Wnd_TeachMash::get_HasInstance()) Wnd_TeachMash::get_Instance()->HideImmediately();
  SetBlueprintView(nullptr, -1);
  releaseLocks();
  GameWatch::Instance()->LoadTeachKey = "";
  if (inLesson()) FightMapMgr::MainMap = nullptr;  // else a party is away
}

// Sets everything to its free state, whoever locked it, and may be called again at any time. A
// step that locks something new needs its release here, or the lock outlives the lesson. The
// counted lock of TeachExMgr is not touched.
void TeachingMgr::releaseLocks() {
  auto root = Root::instance();
  UI::Button::lockAll = false;
  UI::Pointer::instance().locks = {};
  root->LockBringTop = root->IgnoreModal = root->keepsTips = root->showsNoTips = false;
  Window::NoMove = UILogicModeBase::SelectLock = UILogicModeBase::UnLockShowThingInfo = UILogicMgr::LockDrag = false;
  Wnd_World::LockSize = false;
  NoQuit = InQuit = canskip = doskip = cilckskip = LockLeftCtrl = false;
  IsTeachArea = IsTeachSelect = IsTeachBlueprint = SelectM = Shift = Ctrl = Error = false;
  selectitems.Clear();
  floor.Clear();
  // The exchange empties the member, so each list is given back its touch effect once.
  for (auto& list : std::exchange(stillLists_, {})) list->set_touchEffect(true);
  if (InputMgr::Instance) InputMgr::Instance->set_LockInput(false);
  if (auto& logic = UILogicMgr::Instance; logic && logic->BasicMode) {
    logic->BasicMode->JustThing = 0;
    logic->NoClick = false;
  }
  if (MapCamera::Instance) MapCamera::Instance->FreezeCamera(false);
}

void TeachingMgr::finish() {
  // With Active set, that name is marked as finished and the next lesson is the one after it, not
  // after the name of this lesson.
  Str name = teachingDef->recordName();
  markLessonFinished(name);
  Wnd_TeachMash::get_Instance()->Hide();
  hideArrows();
  // Must come before the tip is shown: while lockAll holds, its buttons would be locked too.
  releaseLocks();
  if (MainManager::Instance->get_Runing()) MainManager::Instance->Pause(false);
  Ref<TeachingDef> next = GetDef(GetNextDefName(name));
  int kind = next ? Wnd_TeachingTip::EndWithNext : Wnd_TeachingTip::LastEnd;
  Wnd_TeachingTip::get_Instance()->ShowTeach(next, teachingDef, kind,
                                             [this, next](int answer) { answerFinish(answer, next); });
}

void TeachingMgr::answerFinish(int answer, Ref<TeachingDef> next) {
  if (answer == Wnd_TeachingTip::Close) return;
  Ref<GameWatch> watch = GameWatch::Instance();
  // Comes before the fields below are filled, because it blanks LoadTeachKey; called later, it
  // would lose the next lesson.
  StopTeach();
  if (answer == Wnd_TeachingTip::ToMenu || !next) return watch->Back2Menu({});
  watch->RealMode = watch->NewbeeMode = false;
  watch->Mode = {};
  watch->LoadFile = next->Load;
  watch->LoadFileID = 0;
  watch->LoadFileMD5 = "";
  watch->LoadTeachKey = next->Name;
  watch->ClearScene();
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

// Asks whether to do the step for the player. Its answer is the mask's, or that of a step which found nothing.
void TeachingMgr::Skip() {
  if (InQuit || !canskip || cilckskip) return;
  // With canskip off and this on, a second dialog can't open. The answer "1" sets doskip for the
  // waiting step; any other gives canskip back, so the player may ask again.
  cilckskip = true;
  canskip = false;
  auto dialog = Wnd_Message::Show(TFMgr::Get("是否跳过"), Wnd_Message::OkCancel, [this](const Str& answer) {
    cilckskip = false;
    (answer == "1" ? doskip : canskip) = true;
  });
  Wnd_GameMain::AddTopTipWin(dialog);
}

bool TeachingMgr::DoInjectTask(const Str& xml) {
  try {
    // Text that can't be read throws before the assignment, so an earlier InjectTask stays and the
    // caller gets false.
    InjectTask = TeachTask::fromText(xml);
    return true;
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return false;
  }
}

// --- Selecting ---

Task<> TeachingMgr::SelectThing(Ref<Thing> t) {
  auto logic = UILogicMgr::Instance;
  // Stays set after the wait has ended; releaseLocks puts it back to 0.
  logic->BasicMode->JustThing = t->ID;
  std::function<bool()> selected = [logic, t] {
    return logic->BasicMode->get_CurSelectThing() == t || logic->CommandThing == t;
  };
  co_await Until(selected);
}

void TeachingMgr::CancelSelect() {
  // Lifted for this call only, so that the lesson can clear a selection which the player may not
  // change, and put back as it was at the end.
  bool locked = std::exchange(UILogicModeBase::SelectLock, false);
  auto& logic = *UILogicMgr::Instance;
  if (logic.Mode == g_emUILogicMode::Select) {
    Wnd_GameMain::get_Instance()->CancelSelect();
    logic.BasicMode->ClearSelect();
  } else {
    logic.ChangeMode(g_emUILogicMode::Select);
  }
  UILogicModeBase::SelectLock = locked;
}

// --- The small box of text ---

void TeachingMgr::MinTips(const Str& desc, bool check, bool close, float time) {
  // An empty text leaves the box's words alone and only moves it.
  if (!desc.empty()) Wnd_TeachShow::get_Instance()->ShowTips(0, lessonText(desc), close, time);
  SetTipsPos(check);
}

static void placeBeside(Element* target) {
  Wnd_TeachShow::get_Instance()->prepare();
  auto& info = *Wnd_TeachShow::get_Instance()->UIInfo;
  auto root = Root::instance();
  float width = info.tipSheet()->get_width(), right = root->get_width() - width;
  Vec2 at = root->popupPosition(info.tipSheet(), target);
  if (at.y == 0) {  // neither below nor above: at its side
    float middle = at.x + target->get_width() / 2;
    // The sheet goes to the side with more room. On a root 1920 wide with a sheet of 300, a target
    // 100 wide at x 1500 has its middle at 1550, beyond 960, so the sheet goes left to 1200; one
    // at 200 puts it at 300.
    at.x = middle > root->get_width() / 2 ? at.x - width : at.x + target->get_width();
  }
  at.x = std::clamp(at.x, 0.f, right);
  auto& tasks = *info.m_taskwindow;  // they stay in sight
  constexpr float Margin = 12;
  const float end = tasks.get_x() + tasks.get_width() + Margin;
  const bool covers = tasks.get_visible() && at.x < end && at.y < tasks.get_y() + tasks.get_height() &&
                      at.y + info.tipSheet()->get_height() > tasks.get_y();
  // With the tasks at x 0 and 250 wide, end is 262: a sheet at x 100 that overlaps them in height
  // moves to 262 and keeps its y.
  info.tip()->setPosition(covers ? end : at.x, at.y);
}

void TeachingMgr::SetTipsPos(bool check) {
  for (Window* window : std::initializer_list<Window*>{Wnd_TeachShow::get_Instance(), Wnd_TeachMash::get_Instance()})
    window->prepare();
  auto& info = *Wnd_TeachShow::get_Instance()->UIInfo;
  if (check) return placeBeside(Wnd_TeachMash::get_Instance()->UIInfo->m_pos);
  // Centred on the anchor: at x 960 a sheet 300 wide begins at 810.
  info.tip()->setPosition(info.tipAnchor()->get_x() - info.tipSheet()->get_width() / 2, info.tipAnchor()->get_y());
}

void TeachingMgr::SetShowTipsPos() {
  Element* tip = Root::instance()->get_openTip();
  // An open tip takes the place of the mask's hole as the target, so that the box doesn't cover
  // what is being read.
  tip ? placeBeside(tip) : SetTipsPos(true);
}

// --- What the map's modes ask ---

bool TeachingMgr::acceptsOrder(int key, Thing* t) const {
  // Ids are looked for in selectitems, but the cell only among the buildings to be placed: a cell
  // in selectitems alone doesn't let an order through.
  return !IsTeachSelect || SelectM || CheckBlueprintKey(key) || (t && selectitems.Contains(t->ID));
}

bool TeachingMgr::acceptsKeys() const {
  using Engine::Input, Engine::KeyCode;
  // Only a wanted key is tested; holding one that the step doesn't ask for does no harm.
  return (!Shift || Input::held(KeyCode::LeftShift)) && (!Ctrl || Input::held(KeyCode::LeftControl));
}

void TeachingMgr::RemoveTeachAreaKey(int key) {
  selectitems.Remove(key);
  // Taking the last cell turns IsTeachArea off, which is what the step waits for. With 5 and 6
  // left, removing 5 keeps it on and removing 6 ends it.
  CheckTeachArea();
}

bool TeachingMgr::CanBuild(const List<int>& keys) const {
  // The building may cover more cells than asked, but must cover all of these. With none asked,
  // every place will do.
  return std::all_of(selectitems.begin(), selectitems.end(), [&](int key) { return keys.Contains(key); });
}

}  // namespace Tolvaran

#include "ui/teaching/teaching_mgr.inc"
