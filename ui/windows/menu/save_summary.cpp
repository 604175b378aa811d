/*
 * Turns the head of a save into a marked title, notes and one condition, and lists facts with
 * captions. The constructor makes its tests in a fixed order, and a later one may replace the
 * condition that an earlier one set, so the order is a ranking. A head with a negative V counts as
 * broken: it skips the remaining tests and yields no facts.
 */
#include "ui/windows/menu/save_summary.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "map/calendar.h"
#include "mods/mods_mgr.h"
#include "online/user_mgr.h"

namespace Tolvaran {
namespace {

Str immortalLevel(const SaveHead& head) {
  auto level = head.Level.empty() ? nullptr : DifficultyMgr::ILevel.GetDef(head.Level);
  return level ? level->DisplayName : Str();
}

Str difficulty(const SaveHead& head) {
  auto set = head.SetLv.empty() ? nullptr : DifficultyMgr::IDifficultySet.GetDef(head.SetLv);
  Str level = immortalLevel(head), name = set ? set->DisplayName : TFMgr::Get("初入仙道");
  return level.empty() ? name : TFMgr::Get("[{0}]{1}", {level, name});
}

Str marked(const SaveHead& head) {
  Str title = GameUlt::WordCheck(head.file) ? Str("*********") : head.file;
  // Each mark is put behind the title built so far, so the marks stand in the order of the tests
  // below.
  auto mark = [&](const Str& word) { title = TFMgr::Get("{0}[color=#9e6404][{1}][/color]", {title, word}); };
  if (head.M == g_emGameMode::HardCore) mark(immortalLevel(head).empty() ? TFMgr::Get("真仙") : immortalLevel(head));
  if (head.M == g_emGameMode::Build) mark(TFMgr::Get("幻境"));
  if (head.Perfect) mark(TFMgr::Get("完美"));
  if (head.F) mark(TFMgr::Get("结档"));
  if (!head.Lost.empty()) mark(TFMgr::Get("有缺失"));  // the whole one may have the same name
  return title;
}

}  // namespace

SaveSummary::SaveSummary(const SaveHead& head) : title(marked(head)), notes(head.U) {
  if (head.V < 0) {
    condition = Condition::Broken;
    isMarked = true;
    // Starts again from the file's name, so the marks from the initializer are dropped.
    title = TFMgr::Get("{0}[color=#ff0000](错误)[/color]", {head.file});
    return;
  }
  if (head.V < GameDefine::SAVEFILE_VNEED) {
    condition = Condition::TooOld;
    title = formatText("{0}[color=#ff0000]({1})[/color]", title, head.V);
    notes += TFMgr::Get("\n该存档版本号过低，可以轮回开局。\n");
  } else if (head.V > GameWatch::get_AppVersion()) {
    condition = Condition::Newer;
    notes += TFMgr::Get("\n该存档来自更新版本的游戏，读取后部分数据可能丢失。\n");
  }
  bool modsFit = true;
  List<Str> checked;
  notes += ModsMgr::Instance->CheckMods(head.Ms, modsFit, checked);
  // Settled before the next tests: a save that is only ended or another player's isn't marked.
  isMarked = !modsFit || condition != Condition::Fine;
  // A version that doesn't fit outranks the mods, though the notes name both.
  if (!modsFit && condition == Condition::Fine) condition = Condition::OtherMods;
  if (head.F) condition = Condition::Ended;
  if (!head.UserID.empty() && !UserMgr::Instance()->mayUse(head.UserID)) condition = Condition::OtherPlayer;
}

// Saves of early versions hold no date: their games began on day 8 of a year of 112 days.
Str SaveSummary::dateOf(const SaveHead& head) {
  constexpr int FirstDay = 8, DaysInYear = 112;
  if (head.Year != 0 || head.YearDay != 0) return dateText(head.Year, head.YearDay);
  // With no time played this gives day 8 of year 1. After 105 days it is 113, so the year is (113
  // + 111) / 112 = 2 and the day 113 % 112 = 1.
  int days = int(head.GameTime / DaySeconds) + FirstDay;
  return dateText((days + DaysInYear - 1) / DaysInYear, days % DaysInYear);
}

std::vector<std::pair<const char*, Str>> SaveSummary::factsOf(const SaveHead& head) {
  if (head.V < 0) return {};
  auto orNone = [](const Str& text, const char* none) { return text.empty() ? TFMgr::Get(none) : text; };
  // The day that has begun counts, so a game of half a day shows 1.
  return {{"游戏时长", TFMgr::Get("{0}天", {int(head.GameTime / DaySeconds) + 1})},
          {"游戏难度", difficulty(head)},
          {"游戏时间", dateOf(head)},
          {"掌门名称", orNone(head.Master, "无")},
          {"门派规模", orNone(head.SchoolLevel, "无门派")},
          {"门派人数", orNone(head.SchoolRemenberNum, "无门派")}};
}

}  // namespace Tolvaran
