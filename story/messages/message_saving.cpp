/*
 * Moves the manager's messages into a save record and back. Save leaves out news that concerns
 * nobody of the player's, and Load sorts the saved messages by their attribute into chained,
 * removed and open ones. AfterLoad2 works on what Load has filled, so it has to come later: it
 * drops stale news, thins out repeats in the history, sets the chain number and ends with ShowAll,
 * which ties the messages to their things again.
 */
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "game/game_watch.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_nmsgs.h"
#include "story/enums/message_remove_type.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

Thing* find(int id) { return ThingMgr::Instance->FindThingByID(id); }

// A thing that has just been removed can still be found, but is not saved.
Thing* lasting(int id) {
  Thing* thing = find(id);
  return thing && thing->IsValid ? thing : nullptr;
}

// News of enemies and visitors isn't kept.
bool isWorthSaving(const List<int>& things) {
  // News about nobody in particular has no ids and is kept. Among several things, one lasting
  // thing of the player's is enough.
  return things.empty() || std::ranges::any_of(things, [](int id) {
           Thing* thing = lasting(id);
           return thing && thing->get_IsPlayerThing();
         });
}

// Notes which of its things have ended meanwhile, and tells whether any is left.
bool isStillAbout(MessageData* m) {
  // The Contains check enters an id once, so that the two counts can be compared. With things 4
  // and 7, the end of 7 gives 1 < 2 and the message stays; when 4 ends too, 2 < 2 fails and it
  // goes.
  for (int id : m->_ThingID)
    if (!lasting(id) && !m->_RemoveThingID.Contains(id)) m->_RemoveThingID.Add(id);
  return m->_ThingID.empty() || m->_RemoveThingID.Count() < m->_ThingID.Count();
}

// News that older games left behind.
bool isStale(MessageData* m, float version) {
  // This takes find, not lasting, because a thing that is no longer valid must still reach the
  // IsValid test below.
  Thing* thing = m->_ThingID.empty() ? nullptr : find(m->_ThingID[0]);
  if (!thing) return false;
  if (m->_AttributID == 25) return version <= 0.94951f && (!thing->AtG || !thing->IsValid);
  bool tool = m->_AttributID >= 28 && m->_AttributID <= 31;
  return tool && version <= 0.9511f && as<Npc>(thing) && as<Npc>(thing)->get_IsDisciple();
}

}  // namespace

void MessageMgr::Save(SL_GAME* game) {
  Ref data = new SL_NMSGS;
  game->NMsg = data;
  data->data = Messages::make();
  // The resting messages are those whose attribute Load didn't find. Writing them out again lets
  // them survive until a later load knows the attribute.
  for (auto list : {resting_, m_mapLevelMsg})
    for (auto& m : list)
      if (isWorthSaving(m->_ThingID)) data->data.Add(m);
  data->specialHandleDatas = Messages::make();
  for (auto& [id, list] : _SpecialHandleDatas)
    for (auto& m : list)
      if (isStillAbout(m)) data->specialHandleDatas.Add(m);
  if (!m_newMapMsgArtb.empty()) data->newMessageAttributes = List<Ref<MessageAttribute>>::make();
  for (auto& [id, attribute] : m_newMapMsgArtb) data->newMessageAttributes.Add(attribute);
  for (auto& info : addInfos)
    if (isWorthSaving(info->thingids)) {
      if (!data->waiting) data->waiting = List<Ref<MessageAddInfo>>::make();
      data->waiting.Add(info);
    }
  data->inFightB = bossFights_;
  data->chainNum = newChainNum_;
}

void MessageMgr::Load(SL_GAME* game) {
  SL_NMSGS* data = game->NMsg;
  if (!data) return;
  for (auto& attribute : data->newMessageAttributes) m_newMapMsgArtb[attribute->_ID] = attribute;
  for (auto& info : data->waiting) {
    if (info->thingids) info->things = Things::make();
    for (int id : info->thingids)
      if (Thing* thing = lasting(id)) info->things.Add(thing);
    // News about nobody goes on waiting, but if it had things and none of them lasts, it is
    // dropped.
    if (info->thingids.empty() || !info->things.empty()) addInfos.Add(info);
  }
  if (!data->data) return;
  Messages history = removed();
  for (auto& m : data->data) {
    MessageAttribute* attribute = GetMessageAttribute(m->_AttributID);
    lastMessage_ = std::max(lastMessage_, m->_MessageID);
    if (!attribute) {
      if (!m->_IsRemove) resting_.Add(m);
      continue;
    }
    m->flashes = false;  // the player knows it
    // Chained messages are sorted by their group, even when they are marked as removed, and don't
    // count in LevelCount. Events beyond the limit go from the front of the list.
    if (attribute->_RemoveType == Message_RemoveType::Chain) {
      while (m->_ChainEvents.Count() > ChainEventMaxCount) m->_ChainEvents.RemoveAt(0);
      listOf(attribute->_RemoveType, std::to_string(m->_ChainEventGroup), true).Add(m);
    } else if (m->_IsRemove) {
      // Skipping the rest also keeps the message out of m_mapLevelMsg, so removed news beyond the
      // limit is forgotten altogether.
      if (history.Count() >= RemoveMessageMaxCount) continue;
      history.Add(m);
    } else {
      listOf(attribute->_RemoveType, attribute->_Type, true).Add(m);
      ++LevelCount[attribute->_ImportanceLevel];
    }
    m_mapLevelMsg.Add(m);
  }
  for (auto& m : data->specialHandleDatas)
    if (isStillAbout(m)) AddSpecialMessage(m);
  set_InFightB(data->inFightB);
}

void MessageMgr::AfterLoad2(SL_GAME* game) {
  SL_NMSGS* data = game->NMsg;
  if (!data) return;
  float version = GameWatch::Instance()->LoadVersion;
  for (auto& m : data->data)
    if (isStale(m, version)) RemoveMessage(m);
  Messages history = removed();
  // Compares neighbours from the end, so that RemoveAt doesn't shift entries still to be visited.
  // If entries 2, 3 and 4 are alike, 4 goes, then 3, and 2 stays. Equal news with something else
  // in between is kept.
  if (version <= 0.996f && !data->data.empty())
    for (int i = int(history.Count()) - 1; i > 0; --i)
      if (history[i]->_AttributID == history[i - 1]->_AttributID && history[i]->isAbout(history[i - 1]->_ThingID)) {
        m_mapLevelMsg.Remove(history[i]);
        history.RemoveAt(i);
      }
  set_NewChainNum(data->chainNum);
  ShowAll();
}

void MessageMgr::ShowAll() {
  for (auto& m : m_mapLevelMsg) {
    // An id whose thing is gone gives null here, so listenTo has to accept that.
    for (int id : m->_ThingID) listenTo(find(id));
    if (!m->_IsRemove) SetNpcTips(m);
  }
  KLog::Dbg("{0}", TFMgr::Get("加载历史消息"));
}

}  // namespace Tolvaran
