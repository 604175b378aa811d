/*
 * Keeps which events and people the player has muted and which choices were made for good, and
 * saves all three with the game. Texts about a person pass through divertIfHidden, which turns
 * them into an entry of MessageMgr if that person is muted, so that no dialog opens. The
 * definitions for events and rules come from XML and are looked up by name, with a substitute for
 * unknown names.
 */
#include "story/messages/msg_show_mgr.h"

#include <bit>

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "game/game_watch.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_msgshow.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "story/enums/message_same_type.h"
#include "story/messages/message_mgr.h"

namespace Tolvaran {

namespace {

// Treats the list as a set: an item added twice is there once, so a single removal is enough to
// undo it.
template <class T>
void put(List<T>& list, const T& item, bool in) {
  if (!in)
    list.Remove(item);
  else if (!list.Contains(item))
    list.Add(item);
}

}  // namespace

Str MsgShowMgr::get_Desc() const { return TFMgr::Get("通知配置"); }

void MsgShowMgr::InitConfig() {
  // The tables are static and outlast the manager, so they are read again only when the settings
  // are to be reloaded.
  if (sEventCongfigs && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<EventShowDefs>("Settings/MsgShow/Event", sEventCongfigs);
  KLog::Dbg("Load sEventCongfigs:{0}", sEventCongfigs.Count());
  DefsLoader::LoadXmlInheritDefs<SchoolRuleDefs>("Settings/MsgShow/Rule", sRuleCongfigs,
                                                 {.each = [](SchoolRuleDef* def, auto) {
                                                   // The first option marked as default wins: with
                                                   // marks 0, 1, 1 the rule takes the Type of the
                                                   // second.
                                                   for (auto& option : def->Selection)
                                                     if (option->Default >= 1) {
                                                       def->Default = option->Type;
                                                       break;
                                                     }
                                                 }});
  KLog::Dbg("Load sRuleCongfigs:{0}", sRuleCongfigs.Count());
}

void MsgShowMgr::Save(SL_GAME* data) {
  data->MsgShow = new SL_MSGSHOW;
  data->MsgShow->eventhide = EventHide;
  data->MsgShow->npchide = NpcHide;
  data->MsgShow->story = Story;
}

void MsgShowMgr::Load(SL_GAME* data) {
  // Without a record the present choices stay as they are.
  if (SL_MSGSHOW* saved = data->MsgShow) {
    EventHide = saved->eventhide;
    NpcHide = saved->npchide;
    Story = saved->story;
  }
  // A record may lack a list. The setters and checks work on these without asking, so each must
  // exist from here on.
  if (!EventHide) EventHide = List<Str>::make();
  if (!NpcHide) NpcHide = List<int>::make();
  if (!Story) Story = Dict<Str, Str>::make();
}

void MsgShowMgr::SetEventHide(const Str& type, bool hide) { put(EventHide, type, hide); }
void MsgShowMgr::SetNpcHide(int id, bool hide) { put(NpcHide, id, hide); }
void MsgShowMgr::SetStorySelect(const Str& type, const Str& select) {
  // An empty choice takes the entry out instead of being stored as a choice.
  if (select.empty())
    Story.Remove(type);
  else
    Story[type] = select;
}

// The result isn't null even for an unknown name. The substitute is made anew at each call and not
// entered in the table, so changes to it are lost.
Ref<EventShowDef> MsgShowMgr::GetEventShowDef(const Str& name) const {
  if (Ref known = sEventCongfigs.get(name)) return known;
  Ref unknown = new EventShowDef;
  unknown->DisplayName = "Error";
  return unknown;
}

Ref<SchoolRuleDef> MsgShowMgr::GetStorySelectDef(const Str& name) const {
  Ref known = sRuleCongfigs.get(name);
  return known ? known : Ref(new SchoolRuleDef);
}

bool MsgShowMgr::divertIfHidden(OrNull<Npc> npc, const Str& text) const {
  Npc* who = npc;
  if (!who || !CheckNpcHide(who->ID)) return false;
  // The bits of the float sum are read as an int, without rounding: a sum of 1.0 gives 1065353216.
  // The same person gets the same number at each call as long as CreateTime and ID stay the same.
  const int id = std::bit_cast<int>(who->CreateTime + float(who->ID));  // one entry for each person
  MessageMgr::Instance->MustToAddMessage(id, {who}, text, -1, 0, 0, {}, "{1}\n[{0}]",
                                         TFMgr::Get("{0}相关", {who->GetName()}), {}, Message_ImportanceLevel::Tip,
                                         Message_RemoveType::Auto, Message_SameType::Add);
  return true;
}

void MsgShowMgr::tellOfOurs(Npc* npc, const Str& text, bool modal) const {
  // The order matters: for people who aren't the player's, nothing must be diverted either. Once
  // the text has been diverted, no dialog follows.
  if (!npc->get_IsRealPlayerThing() || divertIfHidden(npc, text)) return;
  modal ? ScriptStage::Instance->ShowMessage(text, {}) : Stage::Get().ShowMessage(text);
}

}  // namespace Tolvaran

#include "story/messages/msg_show_mgr.inc"
