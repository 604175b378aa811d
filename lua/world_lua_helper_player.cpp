// What scripts show, ask and let the player hear.
#include "lua/world_lua_helper.h"

#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/lua_ref.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "lua/scripting.h"
#include "map/grid_mgr.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "npc/npc.h"
#include "world/people/conversation.h"

namespace Tolvaran {

using namespace Scripting;

void WorldLuaHelper::ShowMsgBox(const Str& txt, const Str& title) { ScriptStage::Instance->ShowMessage(txt, title); }

// Pauses the game until the player answers, and both answers resume it; only yes runs the
// function. The function is captured by value because the answer may come after this call has
// returned.
void WorldLuaHelper::ShowSureBox(const Str& txt, const Action<>& luaFunction) {
  MainManager::Instance->Pause(true);
  Stage::Get().Ask(txt, {}, [luaFunction](bool yes) {
    // The manager may be gone by the time the answer arrives; then neither the game nor the
    // function is run.
    if (!MainManager::Instance) return;
    // Play comes before the script's function, so if that function opens another sure box, its
    // pause is not undone here.
    MainManager::Instance->Play(0, true);
    if (yes && luaFunction) luaFunction();
  });
}

// Accepts a Lua table or anything that converts to a list of strings; only the table needs sorting
// and filtering.
static List<Str> choicesOf(const Value& given) {
  auto table = given.kind() == Kind::Object ? as<LuaTable>(given.toObject()) : nullptr;
  if (!table) return given.to<List<Str>>();
  // ForEach promises no ascending order for a Lua table, so the map sorts by number. Entries under
  // other keys are dropped and gaps close up: {[5]="c", [1]="a", note="x"} becomes "a", "c", and
  // "c" is then the second choice, not the fifth.
  std::map<int64_t, Str> inOrder;
  table->ForEach([&](const Value& number, const Value& text) {
    if (number.kind() == Kind::Int64) inOrder[number.toWhole()] = text.toText();
  });
  auto choices = List<Str>::make();
  for (auto& [number, text] : inOrder) choices.Add(text);
  return choices;
}

void WorldLuaHelper::ShowStoryBox(const Str& txt, const Str& title, const Value& selects, const Fn<Str(int)>& func) {
  ScriptStage::Instance->ShowStory(txt, title, choicesOf(selects), func);
}
void WorldLuaHelper::ShowSelectBox(const Str& title, const Value& selects, int min, int max,
                                   const Action<List<int>>& func) {
  ScriptStage::Instance->Select(title, choicesOf(selects), min, max, func);
}

void WorldLuaHelper::AddMsg(const Str& txt, Rest objs) {
  Npc* nobody = nullptr;
  // Placeholders are filled first, so GetFixedStory also works on text that came in through objs.
  // The typed null tells it that no character is meant.
  GameDefine::AddTempDescLine(GameDefine::GetFixedStory(nobody, filledIn(txt, objs)));
}
// The text is passed as an argument to "{0}", not as the pattern, so braces in a script's message
// are not read as placeholders.
void WorldLuaHelper::LogError(const Str& t) { KLog::Err("{0}", ModFaults::noteOfScript(t.str()) + t.str()); }

Fn<bool(Npc*)> WorldLuaHelper::GetNpcCondition(const Value& func) {
  Ref function = dynamic_cast<LuaFunction*>(func.toCallable());
  // Anything but a Lua function gives an empty condition, which callers must be ready for.
  if (!function) return {};
  // The captured Ref keeps the Lua function alive as long as the condition exists.
  return [function](Npc* npc) {
    constexpr int AllResults = -1;
    Value argument(npc);
    // Only the number of results counts, not their values. Returning false or nil gives one result
    // and so holds; only a function that returns nothing says no.
    return !function->call(&argument, 1, AllResults).empty();
  };
}

// --- Pointing, windows and keys ---

void WorldLuaHelper::CastMagic(Thing* bind, const Str& name, const Str& icon) {
  ScriptStage::Instance->AimMagic(bind, name, icon);
}

void WorldLuaHelper::EnterUILuaMode(Rest objs) {
  // Count is tested before objs[0] is read, so an empty call fails the assertion instead of
  // reading past the end. The leading text stays in the list passed on.
  GException::G_Assert(objs.Count() > 0 && objs[0].kind() == Kind::Text, "EnterUILuaMode");
  auto values = List<Value>::make();
  for (auto& value : objs) values.Add(value);
  ScriptStage::Instance->EnterScriptMode(values);
}

void WorldLuaHelper::OpenFuMaker() { Stage::Get().ShowWindow("Wnd_FuPatinter", {true}); }
void WorldLuaHelper::LingHunKaowen(Npc* target, Npc* player) { Conversation::open(Conversation::Soul, target, player); }
void WorldLuaHelper::GodQuanhua(Npc* target, Npc* player) {
  Conversation::open(Conversation::Conversion, target, player);
}

void WorldLuaHelper::AddNewInputKeyData(const Str& ID, const Str& Name, const Str& Type, const Str& InitialKey1,
                                        const Str& InitialKey2, const Str& IgnoreCombinationkeys) {
  ScriptStage::Instance->AddKey(ID, Name, Type, InitialKey1, InitialKey2, IgnoreCombinationkeys);
}
void WorldLuaHelper::LockInput() { ScriptStage::Instance->LockInput(true); }
void WorldLuaHelper::UnLockInput() { ScriptStage::Instance->LockInput(false); }
void WorldLuaHelper::LockUIEvent() { ScriptStage::Instance->LockWindows(true); }
void WorldLuaHelper::UnLockUIEvent() { ScriptStage::Instance->LockWindows(false); }

// --- Effects and sounds ---

static Vec3 positionOf(const Value& place) {
  // A number is taken as a cell key and turned into a position; anything else must convert to a
  // Vec3.
  return place.isNumber() ? GridMgr::Inst->Grid2Pos(place.to<int>()) : place.to<Vec3>();
}
// No colour means opaque white, so an empty string never reaches the parser.
static Color colorOf(const Str& text) { return text.empty() ? Color{1, 1, 1, 1} : GameUlt::HtmlString2Color(text); }

Ref<Object> WorldLuaHelper::PlayEffect(const Value& effect, const Value& place, float kill) {
  // Numbers and text go to different overloads: 12 is an effect id, while "12" is taken as a path.
  if (!effect.isNumber()) return Stage::Get().ShowEffect(effect.toText(), positionOf(place), kill);
  return Stage::Get().ShowEffect(effect.to<int>(), positionOf(place), kill);
}

// Looks a script leaves out become empty strings, so it may pass fewer than the effect has room
// for.
static Str nameAt(Rest looks, int i) { return i < looks.Count() ? looks[i].toText() : Str(); }

void WorldLuaHelper::FlyLineEffect(const Value& begin, const Value& end, float t, const Action<Vec3>& func,
                                   const Str& color, Thing* begint, Thing* endt, Rest looks) {
  // The leading false marks a line and not a beam; only the first look is used.
  ScriptStage::Instance->Draw(
      {false, positionOf(begin), positionOf(end), t, colorOf(color), func, begint, endt, nameAt(looks, 0)});
}
Ref<Object> WorldLuaHelper::BeamRenderEffect(Vec3 from, Vec3 to, float t, const Action<Vec3>& cb, Thing* begin,
                                             Thing* end, const Str& color, Rest looks) {
  // Scripts name the looks as start, along, end, but the drawing takes along first, hence the
  // indices 1, 0, 2. Looks "a", "b", "c" arrive as "b", "a", "c", and a lone "a" is still the
  // start.
  return ScriptStage::Instance->Draw(
      {true, from, to, t, colorOf(color), cb, begin, end, nameAt(looks, 1), nameAt(looks, 0), nameAt(looks, 2)});
}

// Scripts give time before power, while the stage takes power first; both are floats, so a mix-up
// would compile.
void WorldLuaHelper::CameraShake(float t, float power) { Stage::Get().ShakeCamera(power, t); }
void WorldLuaHelper::PlayBGM(const Str& path, bool loop) { GameWatch::Instance()->PlayBGM(path, loop, true); }
void WorldLuaHelper::PlayAudio(const Str& path) { GameWatch::Instance()->PlayUIAudio(path); }
void WorldLuaHelper::PlayBossAudio(const Str& path, bool loop) { GameWatch::Instance()->PlayBossVoice(path, loop); }
void WorldLuaHelper::PlaySound(const Str& path, Vec3 pos) { GameWatch::Instance()->PlaySound(pos, path); }
bool WorldLuaHelper::IsFinaleReady() { return GameWatch::Instance()->IsFinaleReady(); }
void WorldLuaHelper::PlayFinale() { GameWatch::Instance()->PlayFinale(); }

// --- Mods ---

int WorldLuaHelper::GetModState(const Str& name) {
  ModData* mod = ModsMgr::Instance->FindMod(name, {}, false);
  // Negating the active flag gives the number: active becomes 0 and inactive 1, which leaves -1
  // for a mod that is not found.
  return mod ? !mod->get_IsActive() : -1;
}
float WorldLuaHelper::GetModVersion(const Str& name) {
  ModData* mod = ModsMgr::Instance->FindMod(name, {}, false);
  // A missing mod and one at version 0 look the same here; GetModState tells them apart.
  return mod ? mod->Version : 0;
}
Str WorldLuaHelper::GetModVersionStr(const Str& name) { return formatText("{0}", GetModVersion(name)); }

}  // namespace Tolvaran
