#include "save/save_losses.h"

#include "assets/tf_mgr.h"
#include "core/json/lost_names.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "lua/lua_mgr.h"
#include "map/generation/lair_script.h"
#include "mods/mod_faults.h"
#include "mods/mods_in_saves.h"
#include "mods/mods_mgr.h"
#include "npc/npc.h"
#include "npc/npc_steps.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_jobs.h"
#include "save/records/sl_things.h"
#include "save/save_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "things/lua_btn_data.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

using namespace SaveLoad;

// A mod that is gone runs no more, also not by what its scripts have left at things. What the others have left there
// goes on if one can tell whose it is.
static bool hasEnded(const Str& script) { return !LuaMgr::Instance->callsModule(script); }

// Whoever gets an effect that a script hears of. The beast of a lair has its script from the game, and waits for it
// until its first step.
static ThingStep::AddModifierStep* toldToScript(const auto& step) {
  auto adding = as<ThingStep::AddModifierStep>(step);
  return adding && !adding->afterAdd.empty() && !isLairScript(adding->afterAdd.sv()) ? adding : nullptr;
}

void SaveLosses::dropScripts(SL_Things& things, SL_CMDs& orders) {
  for (auto& thing : things.Things) {
    thing->m_listStep.RemoveAll([](auto& step) { return toldToScript(step) != nullptr; });
    thing->savebtns.RemoveAll([](auto& button) { return !button || !button->lua.empty(); });
  }
  for (auto& order : orders.CMDs)
    if (auto action = as<CommandSimpleAction>(order)) action->DidScript = "";
}

// Buttons, and orders and effects that end with a script, wait for their mod.
static void letRest(SL_Things& things, SL_CMDs& orders) {
  const auto rests = [](bool before, const Str& script) {
    return (before || goneMods.hadScripts) && !script.empty() && hasEnded(script);
  };
  for (auto& thing : things.Things) {
    for (auto& button : thing->savebtns)
      if (button) button->rests = rests(button->rests, button->lua);
    for (auto& step : thing->m_listStep)
      if (auto adding = toldToScript(step)) adding->rests = rests(adding->rests, adding->afterAdd);
  }
  for (auto& order : orders.CMDs)
    if (auto action = as<CommandSimpleAction>(order))
      action->scriptRests = rests(action->scriptRests, action->DidScript);
}

void SaveLosses::drop(SL_Things& things, SL_CMDs& orders, SL_JOBS* jobs) {
  int lost = things.Things.RemoveAll([](auto& thing) { return !thing || !thing->def; });
  lost += orders.CMDs.RemoveAll([](auto& order) { return !order || !order->def; });
  letRest(things, orders);
  if (jobs) lost += jobs->jobs.RemoveAll([](auto& job) { return !job || !job->jobdef; });
  some = lost > 0;
}

// Orders reserve under their negative id, people for their job.
static bool mayHold(int holder) {
  if (holder < 0) return CommandMgr::Instance->FindCommandByID(-holder);
  Thing* thing = ThingMgr::Instance->FindThingByID(holder);
  auto npc = as<Npc>(thing);
  return npc && npc->JobEngine ? npc->JobEngine->get_CurJob() != nullptr : thing != nullptr;
}

static void freeFrom(LockTool* lock) {
  if (!lock) return;
  for (int holder : lock->m_mapLockSave.Keys())
    if (!mayHold(holder)) lock->UnLockAllByOwner(holder);
}

void SaveLosses::freeReservations() {
  if (!std::exchange(some, false)) return;
  for (auto& [id, thing] : ThingMgr::Instance->m_mapThingbyID) {
    freeFrom(thing->Lock);
    freeFrom(thing->CMDLock);
  }
  for (auto& [type, orders] : CommandMgr::Instance->m_mapCommands)
    for (auto& order : orders) {
      freeFrom(order->m_cLock);
      order->m_lisWorkOn.RemoveAll([](int worker) { return !mayHold(worker); });
    }
}

namespace MessageId {
constexpr int LostWithMod = 131;
}

static Str listed(const std::vector<std::string>& names) {
  constexpr size_t Most = 12;
  std::string text;
  for (size_t i = 0; i < std::min(names.size(), Most); ++i) text += "\n" + names[i];
  return names.size() > Most ? text + "\n…" : text;
}

// Of what is lost only the id is left: its words are told.
static std::string wordsOf(std::string_view id) {
  constexpr std::string_view OfItems = "Item_";
  if (id.starts_with(OfItems)) id.remove_prefix(OfItems.size());
  std::string words;
  for (char letter : id) {
    if (letter >= 'A' && letter <= 'Z' && !words.empty() && words.back() >= 'a' && words.back() <= 'z') words += ' ';
    words += letter == '_' ? ' ' : letter;
  }
  return words;
}

void SaveLosses::tellPlayer() {
  if (const auto mods = std::exchange(newMods, {}); !mods.empty() && GameWatch::Instance()->LoadFileID != 0)
    Stage::Get().ShowMessage(
        TFMgr::Get("这个存档第一次与以下模组一起使用，它会原样保留，此后的进度存入新的存档：{0}", {listed(mods)}));
  std::vector<std::string> names, shown;
  for (auto& lost : LostNames::take()) {
    names.push_back(lost.name);
    auto& effects = StandIn::withNames<ModifierDef>();
    const auto effect = effects.find({Str(), Str(lost.name)});
    const bool lasts =
        lost.className == "ModifierDef" && effect != effects.end() && !effect->second->isEndless();  // the others rest
    const std::string name = wordsOf(lost.name);
    shown.push_back(lasts ? TFMgr::Get("{0}（已在身上的效果照旧，直到结束）", {name}).str() : name);
  }
  // A map that is edited is saved over itself. A game keeps what is lost, and meets it again with each load.
  const bool edits = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  const bool isKept = !edits && SaveMgr::noteLost(List<Str>(names.begin(), names.end()));
  static std::vector<std::string> inEditor;  // each trial of the map comes back to it
  if (names.empty() || !(edits ? std::exchange(inEditor, names) != names : isKept)) return;
  std::string text = TFMgr::Get("这个存档里有些东西已经不存在了，也许是因为移除了模组。其余的一切照旧。").str();
  if (!goneMods.names.empty())
    text += "\n" + TFMgr::Get("存档用到而现在未启用的模组：{0}", {listed(goneMods.names)}).str();
  std::vector<std::string> faulty;
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (mod->get_IsActive() && !ModFaults::of(*mod).empty()) faulty.push_back(mod->DisplayName.str());
  if (!faulty.empty()) text += "\n" + TFMgr::Get("这些模组里有错误，读不了的东西也算失去：{0}", {listed(faulty)}).str();
  if (isKept) text += "\n" + TFMgr::Get("这个存档会原样保留，此后的进度存入新的存档。").str();
  text += "\n" + TFMgr::Get("失去的有：{0}", {listed(shown)}).str();  // last, as it can be long
  // Whoever loads a game without one of its mods has just been asked about that.
  const bool wasAsked =
      isKept && goneMods.hadScripts && goneMods.replaced.empty() && GameWatch::Instance()->LoadFileID != 0;
  if (!wasAsked) return Stage::Get().ShowMessage(text);
  MessageMgr::Instance->AddMessage(MessageId::LostWithMod, {}, {}, -1, 0, 0, {}, text);
}

static std::vector<std::string> unsaved, told;  // by this save, and after the last one

void SaveLosses::noteUnsaved(std::string_view what, std::string_view why) {
  KLog::Err("{0} can't be saved: {1}", what, why);
  if (std::ranges::find(unsaved, what) == unsaved.end()) unsaved.emplace_back(what);
}

void SaveLosses::forgetUnsaved() { unsaved.clear(); }

Str SaveLosses::adviceOnMemory() {
  return TFMgr::Get("内存不足。请关闭其他程序，然后再试一次。已有的存档都完好无损。");
}

void SaveLosses::tellOfUnsaved() {
  const auto lost = std::exchange(unsaved, {});
  if (std::exchange(told, lost) == lost || lost.empty()) return;
  Stage::Get().ShowMessage(
      TFMgr::Get("模组的脚本弄坏了一些东西，它们写不进存档。其余的都已保存。缺少的有：{0}", {listed(lost)}));
}

}  // namespace Tolvaran
