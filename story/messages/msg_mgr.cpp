/*
 * Files messages by thing and by the type of their definition, and keeps the on-screen list Popped
 * in step. AddMsg either refreshes the current message or replaces it, and the ways of removing
 * one end in the private remove. Definitions are read from a table at first need, and their
 * InPlaceOf lets news of the newer list be added or removed here. Screens learn of changes through
 * the Stage, other code through the AddMsg event.
 */
#include "story/messages/msg_mgr.h"

#include "core/log/assert.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/table_rows.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

class MsgData;

// Messages about nobody share the key -1 in mapMsgs.
static int keyOf(Thing* thing) { return thing ? thing->ID : -1; }

Str MsgMgr::MsgData::GetDesc(bool desc) const {
  auto def = Instance->GetMsgDef(id);
  if (!def) return nullptr;
  Thing* thing = tid > 0 ? ThingMgr::Instance->FindThingByID(tid) : nullptr;
  // Without a thing both places get the parameter. For a thing that is no longer found the name is
  // empty instead, so the parameter doesn't pass for a name.
  Str title = formatText(def->Title, tid < 1 ? param : thing ? thing->GetName() : Str(""), param);
  return desc ? title + "\n" + def->Desc : title;
}

void MsgMgr::InitDef() {
  mapMsgDefs = Dict<int, Ref<MsgDef>>::make();
  forEachWorded("Settings/Ui/NpcUIEvent.txt", [this](const DefsLoader::TabRow& row, const Worded& worded) {
    auto def = make<MsgDef>();
    def->ID = row.Get<int>("ID");
    def->Title = worded("Title");
    def->Desc = worded("Desc");
    // A row without a type gets its own ID as one: ID 12 becomes type "12" and displaces nothing
    // else, unless another row names that type.
    def->Type = row["Type"].empty() ? Str(std::to_string(def->ID)) : Str(row["Type"]);
    def->InPlaceOf = row["InPlaceOf"];
    def->Kind = row.Get<int>("Kind");
    def->AutoRemove = row.Get<int>("AutoRemove") > 0;
    def->SpeedSlow = row.Get<int>("SpeedSlow") > 0;
    def->Pop = row.Get<int>("Pop") > 0;
    def->Alone = row.Get<int>("Alone") > 0;
    if (def->ID != 0) mapMsgDefs[def->ID] = def;
  });
}

MsgMgr::MsgDef* MsgMgr::GetMsgDef(int id) {
  if (!mapMsgDefs) InitDef();
  return mapMsgDefs.get(id);
}

void MsgMgr::AddMsg(int id, Thing* npc, const Str& param, int targetkey, bool updateold, bool checkfram) {
  using Mode = g_emGameMode;
  Mode mode = GameWatch::Instance()->Mode;
  // In these modes the message is dropped, not put off until later.
  if (GameMain::Instance->TeachMode || mode == Mode::Build || mode == Mode::Fight || mode == Mode::EditorRPG) return;
  if (checkfram && FrameAdd.Contains(id)) return;
  auto def = GetMsgDef(id);
  GException::G_Assert(def, "no such message");

  int tid = keyOf(npc);
  Ref<MsgData> data = mapMsgs.get(tid).get(def->Type);
  // A repeat keeps its record and takes over the new target. It causes no sound, no change of
  // speed and no AddMsg event. If Popped no longer holds it, it is listed again.
  if (data && !def->Alone && data->id == id && data->param == param) {
    data->tkey = targetkey;
    if (!updateold || !def->Pop) return;
    if (Popped.Contains(data)) return Stage::Get().Changed("message again", data);
    Popped.Add(data);
    return Stage::Get().Changed("messages");
  }
  if (data && !def->Alone && def->Level < GetMsgDef(data->id)->Level) return;
  // This has to come before the new message is listed, because remove picks the entries of Popped
  // by thing and type and would take the new one along.
  remove(tid, def->Type, true);
  data = new MsgData;
  data->tid = tid;
  data->id = id;
  data->tkey = targetkey;
  data->param = param;
  mapMsgs[tid][def->Type] = data;
  FrameAdd.Add(id);
  if (def->SpeedSlow) MainManager::Instance->ChangeSpeed(1);
  if (def->Pop) {
    Popped.Add(data);
    Stage::Get().Changed("messages");
    GameWatch::Instance()->PlayUIAudio(def->Kind < 1 ? "Sound/UI/infopop" : "Sound/UI/errorpop");
  }
  // The event comes last, so that whoever handles it finds the message already filed.
  EventMgr::Instance->EventTrigger(g_emEvent::AddMsg, npc, {id});
}

// With any branch if it is below 0.
List<int> MsgMgr::standingFor(int id, int branch) {
  if (!mapMsgDefs) InitDef();
  auto ids = List<int>::make();
  for (auto& [old, def] : mapMsgDefs) {
    // "18:0" answers to 18 with branch 0, and "18" to 18 with any branch. Asked for 18 with branch
    // 1, the first is passed over and the second taken.
    auto parts = splitText(def->InPlaceOf, ":");
    if (toValue<int>(parts[0]) == id && (branch < 0 || parts.size() < 2 || toValue<int>(parts[1]) == branch))
      ids.Add(old);
  }
  return ids;
}

bool MsgMgr::addInPlaceOf(int id, int branch, Thing* npc, const Str& param, int targetkey) {
  auto ids = standingFor(id, branch);
  // Of several candidates the first is added. removeInPlaceOf isn't told the branch, so it removes
  // the candidates of every branch.
  if (!ids.empty()) AddMsg(ids[0], npc, param, targetkey);
  return !ids.empty();
}

bool MsgMgr::removeInPlaceOf(int id, const List<Ref<Thing>>& about) {
  auto ids = standingFor(id, -1);
  // The first thing alone decides whose message goes; an empty list means the message about
  // nobody.
  for (int old : ids) RemoveMsg(old, about.empty() ? nullptr : about[0].get());
  return !ids.empty();
}

void MsgMgr::remove(int tid, const Str& type, bool fromScreen) {
  // A thing's dictionary goes with its last message, as CheckNpcMsgCount takes the mere presence
  // of the key to mean that there are messages.
  if (auto byType = mapMsgs.get(tid); byType && byType.Remove(type) && byType.Count() == 0) mapMsgs.Remove(tid);
  if (fromScreen && Popped.RemoveAll([&](auto& data) { return data->tid == tid && GetMsgDef(data->id)->Type == type; }))
    Stage::Get().Changed("messages");
}

// The list is a new one, so callers can add or remove messages while they walk through it.
List<Ref<MsgMgr::MsgData>> MsgMgr::messagesOf(Thing* thing) const {
  auto messages = List<Ref<MsgData>>::make();
  for (auto& [type, data] : mapMsgs.get(keyOf(thing))) messages.Add(data);
  return messages;
}

void MsgMgr::RemoveMsg(int id, Thing* npc) {
  if (auto def = GetMsgDef(id)) RemoveMsgByType(def->Type, npc);
}

void MsgMgr::RemoveMsgByType(const Str& type, Thing* npc) { remove(keyOf(npc), type, true); }

void MsgMgr::RemoveMsgByThing(Thing* npc) {
  for (auto& data : messagesOf(npc)) RemoveMsg(data->id, npc);
}

void MsgMgr::ChangeMsgOwner(Thing* from, Thing* to) {
  // Otherwise the messages would be added to their own thing and then removed with the rest.
  if (from == to) return;
  // This passes through AddMsg with its conditions, so a message may be refused there. The former
  // owner loses it even so.
  for (auto& data : messagesOf(from)) AddMsg(data->id, to, data->param, data->tkey);
  RemoveMsgByThing(from);
}

List<int> MsgMgr::CheckNpcMsgCount(Thing* npc) {
  if (!mapMsgs.ContainsKey(keyOf(npc))) return {};
  List<int> counts = {0, 0};
  // The comparison serves as index: kinds 0, 1 and 2 give the counts 1 and 2.
  for (auto& data : messagesOf(npc)) ++counts[GetMsgDef(data->id)->Kind >= 1];
  return counts;
}

Str MsgMgr::GetNpcMsgs(Npc* npc) {
  Str text = "";
  for (bool problems : {true, false})
    for (auto& data : messagesOf(npc))
      if ((GetMsgDef(data->id)->Kind >= 1) == problems)
        text += formatText("[color=#{0}]{1}[/color]\n", problems ? "FF0000" : "D17300", data->GetDesc(false));
  return text;
}

void MsgMgr::LookAllMsg(Npc* npc) {
  // What is removed here by being looked at stays in Popped, since the screen isn't to be cleared.
  for (auto& data : messagesOf(npc)) LookMsg(data, false);
}

void MsgMgr::LookMsg(MsgData* data, bool cleanui) {
  if (auto def = GetMsgDef(data->id); def && def->AutoRemove) remove(data->tid, def->Type, cleanui);
}

void MsgMgr::ClickItem(MsgData* data, int bnt) {
  if (bnt == 1) return LookMsg(data, true);
  if (bnt != 0) return;
  // A target key takes precedence over the thing, which then isn't selected either.
  if (data->tkey > 0) return Stage::Get().LookAt(data->tkey);
  Thing* thing = data->tid > 0 ? ThingMgr::Instance->FindThingByID(data->tid) : nullptr;
  if (!thing) return;
  // While the stage orders one person, the selection is left alone and the view merely moves.
  if (!Stage::Get().OrdersOnePerson()) Stage::Get().Changed("select", thing);
  Stage::Get().LookAt(thing->Key);
}

}  // namespace Tolvaran

#include "story/messages/msg_mgr.inc"
