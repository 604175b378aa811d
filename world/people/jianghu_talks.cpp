// Which lines are spoken in a talk, and what scripts offer to do in it.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "lua/script_class.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Line = JianghuTalkData;

// Null for an empty list. The line itself stays owned by sTalkDatas, so the pointer outlives a
// temporary list.
Line* anyOf(const List<Ref<Line>>& lines) {
  return lines.empty() ? nullptr : lines[World::RandomRange(0, lines.Count())].get();
}

int stageOf(Npc* npc) { return npc->get_IsDisciple() ? int(npc->get_Practice()->get_GongStateLevel()) : 0; }

int listenerOf(Npc* player, Npc* target) {
  if (!target->get_IsDisciple()) return Line::Mortal;
  // Measured from the player's side: with the player at stage 3 and the target at 5, lead is 2 and
  // the target counts as Senior.
  int lead = stageOf(target) - stageOf(player);
  return lead < 0 ? Line::Junior : lead > 0 ? Line::Senior : Line::Equal;
}

bool suits(const Line& line, int listener) {
  // Relies on the order of the Listener values: Junior, Senior and Equal come after Cultivator, so
  // a line for cultivators suits all three, but not a Mortal.
  return line.Type == listener || line.Type == Line::Anybody ||
         (line.Type == Line::Cultivator && listener > Line::Cultivator);
}

}  // namespace

Line* JianghuMgr::GetRandomTalk(const Str& tag) const {
  Line* line = anyOf(sTalkDatas.get(tag));
  return line ? line : anyOf(sTalkDatas.get("Missing"));
}

Line* JianghuMgr::GetRandomTalk(const Str& tag, Npc* player, Npc* target) const {
  return GetRandomTalk(List<Str>{tag}, player, target);
}

Line* JianghuMgr::GetRandomTalk(const List<Str>& tags, Npc* player, Npc* target) const {
  return GetRandomTalk(tags, listenerOf(player, target),
                       SchoolGlobleMgr::Instance->templateNameInLife(target->get_JiangHuSeed()));
}

// Lines of all the tags go into one pool before the draw, so a tag with more fitting lines is
// heard more often. If none fits, the tags and type are logged and a "Missing" line is used,
// without regard to listener or BanNpc.
Line* JianghuMgr::GetRandomTalk(const List<Str>& tags, int type, const Str& bannpc) const {
  List<Ref<Line>> lines;
  for (auto& tag : tags)
    for (auto& line : sTalkDatas.get(tag))
      if ((line->BanNpc.empty() || line->BanNpc != bannpc) && suits(*line, type)) lines.Add(line);
  if (!lines.empty()) return anyOf(lines);
  std::string asked;
  for (auto& tag : tags) asked += (asked.empty() ? "" : "|") + tag.str();
  KLog::Err("{0}", asked);
  KLog::Err("{0}", type);
  return GetRandomTalk("Missing");
}

Str JianghuMgr::TalkFinish(Line* data, Npc*, Npc*) {
  if (data->Tag == "Secret") {
    auto& events = *GameEventMgr::Instance;
    // The event is added only if one was drawn, but the sentence below is returned either way.
    if (int id = events.RandomEvent("Secrets"); id > 0) events.AddEvent(id, World::now() + 1);
    return TFMgr::Get("听说了一个秘闻，也不知真假");
  }
  return data->Tag == "Close" || data->Tag.sv().ends_with("_Close") ? Str("_Close") : Str();
}

GLuaTable* JianghuMgr::GetTalkActionClass(const Str& name) {
  if (GLuaTable* known = mapTalkActions.get(name)) return known;
  Ref action = makeScriptClass("JianghuMgr", "GetTalkAction", name);
  // A failed creation is not stored, so the next call for that name tries again.
  return action ? (mapTalkActions[name] = new GLuaTable(action)).get() : nullptr;
}

List<Str> JianghuMgr::GetTalkActionList(Npc* player, Npc* target) {
  if (!target || target->get_JiangHuSeed() == 0) return nullptr;
  // Looked up at the first need and then kept. While the module does not provide it, the list is
  // null and later calls look again.
  if (!CheckJianghuTalkAction)
    CheckJianghuTalkAction =
        LuaMgr::Instance->GetModule("JianghuMgr")->Get("CheckTalkAction").to<Fn<Value(Npc*, Npc*)>>();
  return CheckJianghuTalkAction ? CheckJianghuTalkAction(player, target).to<List<Str>>() : nullptr;
}

}  // namespace Tolvaran
