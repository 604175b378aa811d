/*
 * Turns posted news into messages, merges repeats, and moves what is over into a short history.
 * AddMessage only queues; postWaiting, run by each step or at once on demand, files each message
 * under its remove type and its attribute's type, and lets expire retire the timed ones. Messages
 * end by time, by request or when the things they are about have gone, and these ways meet in
 * AddRemoveMessage. A separate list in _SpecialHandleDatas outlives removal by request, since the
 * count of fights hangs on it. InitConfig has to run before posting, because post drops numbers
 * without an attribute.
 */
#include "story/messages/message_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/table_rows.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_same_type.h"
#include "story/enums/message_world_speed.h"
#include "story/messages/message_ids.h"
#include "story/messages/msg_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using RemoveType = Message_RemoveType;

namespace {

constexpr const char* Folder = "Settings/Ui/NpcUIEvent";
constexpr float SecondsToShow[] = {5, 10, 15, 0};  // by importance

// In games that are about something else, nobody reads news.
bool isQuiet(bool adventuresToo) {
  using Mode = g_emGameMode;
  auto watch = GameWatch::Instance();
  if (!GameMain::Instance || !World::Instance) return true;
  // A lesson is quiet only if no LoadTeachKey is set; with a key, its news goes on to the check of
  // the mode.
  if (GameMain::Instance->TeachMode && watch->LoadTeachKey.empty()) return true;
  Mode mode = watch->Mode;
  return mode == Mode::Build || mode == Mode::Create || mode == Mode::Fight || mode == Mode::EditorRPG ||
         (adventuresToo && mode == Mode::RPG);
}

// "A_x/y_B" is "A{2}B" with the branches x and y.
void splitBranches(MessageAttribute* attribute) {
  // "A_x/y_B" gives the parts "A", "x/y" and "B". Only the second is read as branches, and the
  // parts are joined again without underscores.
  auto parts = splitText(attribute->_Content, "_");
  if (parts.size() < 2) return;
  for (auto branch : splitText(parts[1], "/")) attribute->_ContentBran.Add(branch);
  parts[1] = "{2}";
  std::string text;
  for (auto part : parts) text += part;
  attribute->_Content = text;
}

List<int> idsOf(const MessageMgr::Things& things) {
  // Null stays null, which marks a message about nothing in particular. A list that holds only
  // null things gives an empty list instead.
  if (!things) return {};
  auto ids = List<int>::make();
  for (auto& thing : things)
    if (thing) ids.Add(thing->ID);
  return ids;
}

bool sameMembers(const List<int>& a, const List<int>& b) {
  // Order plays no part: {3, 7} matches {7, 3}, but {3} doesn't match {3, 7}, as the counts
  // differ.
  return a.Count() == b.Count() && std::ranges::all_of(a, [&](int id) { return b.Contains(id); });
}

}  // namespace

// Each of these five types gets its dictionary here, because listOf makes missing lists but no
// missing dictionaries.
MessageMgr::MessageMgr() {
  for (auto type :
       {RemoveType::Auto, RemoveType::Condition, RemoveType::Remove, RemoveType::Lookover, RemoveType::Chain})
    m_mapMsgDatas[type] = Dict<Str, Messages>::make();
  // The history lives under the key "-1". removed() fetches it without a check, so it must exist
  // from the start.
  listOf(RemoveType::Remove, "-1", true);
}

void MessageMgr::InitConfig() {
  // The table is static and outlives a manager, so it is read once and again only when the
  // settings are to be reloaded.
  if (m_smapMsgArtb && !GameWatch::Instance()->ReloadSettings) return;
  m_smapMsgArtb = Dict<int, Ref<MessageAttribute>>::make();
  forEachRow(rowsByNumber(Folder), [](auto& row) {
    const int id = row.template Get<int>("ID");
    // The first row with an ID wins, and later ones with the same ID are ignored.
    if (id == 0 || m_smapMsgArtb.ContainsKey(id)) return;
    auto attribute = readRow<MessageAttribute>(row);
    attribute->FromMod = row.Flag();
    attribute->IsSys = true;
    // Without a type of its own a message is filed under its number, so it shares no list unless
    // another row names that number as its type.
    if (attribute->_Type.empty()) attribute->_Type = std::to_string(attribute->_ID);
    m_smapMsgArtb[attribute->_ID] = attribute;
  });
  forEachTranslation(Folder, m_smapMsgArtb, [](MessageAttribute& attribute, auto& row) {
    attribute._WholeContent = row["WholeContent"];
    attribute._TipDesc = row["TipDesc"];
    attribute._Content = row["Content"];
    attribute._Desc = row["Desc"];
    attribute._TipsContent = row["TipsContent"];
  });
  // This has to follow the translations. They replace _Content with raw text, which would bring
  // back the unsplit form.
  for (auto& [id, attribute] : m_smapMsgArtb) splitBranches(attribute);
  Ref chronicle = new MessageAttribute;
  chronicle->_ID = 0;
  chronicle->_Type = "0";
  chronicle->_RemoveType = RemoveType::Chain;
  chronicle->_ImportanceLevel = Message_ImportanceLevel::Other;
  chronicle->IsSys = true;
  m_smapMsgArtb[0] = chronicle;
}

MessageAttribute* MessageMgr::GetMessageAttribute(int id) const {
  // The settings come first; an attribute made in play is found only if the settings don't know
  // the number.
  MessageAttribute* attribute = m_smapMsgArtb.get(id);
  return attribute ? attribute : m_newMapMsgArtb.get(id).get();
}

MessageAttribute* MessageMgr::MustGetAttribute(int id, const Str& content, const Str& wholecontent,
                                               Message_ImportanceLevel level, RemoveType removetype,
                                               Message_SameType sametype, const Str& icon) {
  Ref attribute = GetMessageAttribute(id);
  // Content, level, remove type and same type count only when the number is new. For a known one
  // these arguments are ignored.
  if (!attribute) {
    attribute = new MessageAttribute;
    attribute->_ID = id;
    attribute->_Type = std::to_string(id);
    attribute->_Content = content;
    attribute->_RemoveType = removetype;
    attribute->_ImportanceLevel = level;
    attribute->_SameType = sametype;
    m_newMapMsgArtb[id] = attribute;
  }
  if (attribute->IsSys)
    KLog::Err("MustGetAttribute ID used by sys：{0}", id);
  else
    attribute->_Icon = icon;
  attribute->_WholeContent = wholecontent;
  return attribute;
}

// Returns the shared list itself, so what callers add or remove is stored. The result is null for
// a type without a dictionary, or for an unknown key when make is false.
MessageMgr::Messages MessageMgr::listOf(RemoveType type, const Str& key, bool make) {
  auto lists = m_mapMsgDatas.get(type);
  if (!lists) return {};
  Messages list = lists.get(key);
  if (!list && make) lists[key] = list = Messages::make();
  return list;
}

void MessageMgr::Step(float) {
  postWaiting();
  if (CheckRemoveThings.empty()) return;
  // One departed thing is handled per step, which spreads the work: after 30 deaths the last one's
  // messages are checked 30 steps later. It stays at the front until done, and new ones queue
  // behind it.
  Ref thing = CheckRemoveThings[0];
  DoRemoveMessageForThing(thing);
  CheckRemoveThings.RemoveAt(0);
}

// --- Posting ---
void MessageMgr::AddMessage(int id, const Things& things, const Str& param, int brannum, int targetkey, int other,
                            const Str& other2, const Str& tips, bool now, const Str&, const Str& poptip) {
  if (UseOldMessage &&
      MsgMgr::Instance->addInPlaceOf(id, brannum, things.empty() ? nullptr : things[0].get(), param, targetkey))
    return;
  Ref info = new MessageAddInfo;
  info->id = id;
  info->things = things;
  // The IDs are taken now, so that a thing that goes while the message waits can be struck off by
  // dropWaiting.
  info->thingids = idsOf(things);
  info->param = param;
  info->brannum = brannum;
  info->targetkey = targetkey;
  info->other = other;
  info->other2 = other2;
  info->tips = tips;
  info->poptip = poptip;
  addInfos.Add(info);
  // This handles the whole queue and not just this message, so older waiting news is posted first.
  if (now || inLesson()) postWaiting();
}

void MessageMgr::MustToAddMessage(int id, const Things& things, const Str& param, int brannum, int targetkey, int other,
                                  const Str& other2, const Str& content, const Str& wholecontent, const Str& tips,
                                  Message_ImportanceLevel level, RemoveType removetype, Message_SameType sametype,
                                  const Str& icon) {
  // Asked before the attribute is made, so a quiet game doesn't gather attributes for news that
  // nobody sees.
  if (isQuiet(false)) return;
  MustGetAttribute(id, content, wholecontent, level, removetype, sametype, icon);
  AddMessage(id, things, param, brannum, targetkey, other, other2, tips);
}

void MessageMgr::postWaiting() {
  // With ADD_MAX_COUNT at 2000, posting goes on while fewer than 4000 messages are listed. From
  // 4000 on the queue waits until some have left.
  if (!addInfos.empty() && m_mapLevelMsg.Count() - ADD_MAX_COUNT < MaxShowCount) {
    // The queue is swapped for an empty one first. Whatever is added during posting lands in the
    // new list and can't disturb this loop; the ones beyond the limit are put back behind it.
    auto waiting = std::exchange(addInfos, List<Ref<MessageAddInfo>>::make());
    int handled = 0;
    for (auto& info : waiting)
      if (handled++ <= ADD_MAX_COUNT)
        tryToPost(info);
      else
        addInfos.Add(info);
  }
  // Timed messages run out even in steps that post nothing.
  expire();
}

// A message that fails doesn't stop those behind it.
void MessageMgr::tryToPost(MessageAddInfo* info) {
  try {
    post(info);
  } catch (const std::exception& e) {
    MessageAttribute* attribute = GetMessageAttribute(info->id);
    bool looked = attribute && attribute->_RemoveType == RemoveType::Lookover;
    KLog::Err("{0}", TFMgr::Get(looked ? "加载查看移除信息有问题！报错：{0}" : "加载条件过期信息有问题！报错：{0}",
                                {e.what()}));
  }
}

void MessageMgr::post(MessageAddInfo* info) {
  // Adventures count as quiet here but not in MustToAddMessage. There a message can still be
  // queued in mode RPG, and is then dropped without a word.
  if (isQuiet(true)) return;
  MessageAttribute* attribute = GetMessageAttribute(info->id);
  if (!attribute) return KLog::Err("there is no message {0}", info->id);
  auto type = attribute->_RemoveType;
  // Chronicles don't come this way; AddChainEventMessage files them itself.
  if (type != RemoveType::Auto && type != RemoveType::Condition && type != RemoveType::Lookover) return;
  Ref m = new MessageData;
  m->_AttributID = attribute->_ID;
  for (auto& thing : info->things)
    if (thing) {
      m->_ThingID.Add(thing->ID);
      listenTo(thing);
    }
  m->_Param = info->param;
  m->_Other2 = info->other2;
  m->_BranNum = info->brannum;
  m->_TKey = info->targetkey;
  m->_Other = info->other;
  m->_Tips = info->tips;
  // Importance is clamped to the table, so 2 gives 15 seconds and 7 is read as 3, which gives 0.
  // Such a message is retired by the next expire.
  if (type == RemoveType::Auto) m->_RemoveTime = SecondsToShow[std::clamp(int(attribute->_ImportanceLevel), 0, 3)];
  // Comes before merging, so the stage hears of every attack with its own things and tips, even
  // when no new message is listed.
  if (info->id == MessageId::UnderAttack) Stage::Get().Changed("attackers", m);
  Messages list = listOf(type, attribute->_Type, true);
  if (MessageData* old = merge(list, attribute, m)) {
    // The older message stays in its place and is only marked as new again; the fresh one is in
    // none of the lists.
    old->_IsNew = old->flashes = true;
    if (!info->tips.empty()) old->_Tips = info->tips;  // by now somebody else may be attacking
  } else {
    take(list, attribute, m, info->poptip);
  }
  m->_Icon = attribute->_Icon;
  // AddRemoveMessage compares this number to keep a message from entering the history twice.
  m->_MessageID = ++lastMessage_;
  OnAddMessage(m, attribute);
}

// Finds the older message that a new one would repeat. The same type Add never merges, and Refresh
// takes the first with the same number. Otherwise the things must match too, and an old _Other of
// 0 or an empty _Other2 fits anything: old 0 takes in new 5, but old 5 doesn't take in new 0.
MessageData* MessageMgr::merge(Messages list, MessageAttribute* attribute, MessageData* m) {
  if (attribute->_SameType == Message_SameType::Add) return nullptr;
  bool any = attribute->_SameType == Message_SameType::Refresh;
  for (auto& old : list)
    if (old->_AttributID == m->_AttributID &&
        (any || (old->isAbout(m->_ThingID) && (old->_Other == 0 || old->_Other == m->_Other) &&
                 (old->_Other2.empty() || old->_Other2 == m->_Other2))))
      return old;
  return nullptr;
}

void MessageMgr::take(Messages list, MessageAttribute* attribute, MessageData* m, const Str& poptip) {
  // Messages of the same type Add stay out of the special list, so they never change the count of
  // fights.
  if (attribute->_SameType != Message_SameType::Add) AddSpecialMessage(m);
  list.Add(m);
  m_mapLevelMsg.Add(m);
  SetNpcTips(m);
  ++LevelCount[attribute->_ImportanceLevel];
  m->SetDesc();
  // A text given by the caller replaces the one of the message. If both are empty, the message is
  // listed without an announcement.
  if (Str text = poptip.empty() ? m->get_TipsContent() : poptip; !text.empty())
    Stage::Get().Announce(text, attribute->_ImportanceLevel, m);
}

void MessageMgr::AddSpecialMessage(MessageData* m) {
  Messages list = _SpecialHandleDatas.get(m->_AttributID);
  if (!list) _SpecialHandleDatas[m->_AttributID] = list = Messages::make();
  // A chronicle comes again with each entry, and would be saved whole as often.
  const auto isSame = [&](auto& old) { return old->_ChainEventGroup == m->_ChainEventGroup; };
  if (m->_AttributID == 0 && std::ranges::any_of(list, isSame)) return;
  // Raised once for each message that enters the list, and lowered by DoSpecial when it leaves.
  if (m->_AttributID == MessageId::RaidersComing) set_InFightN_Int(fights_ + 1);
  list.Add(m);
}

void MessageMgr::listenTo(Thing* thing) {
  Npc* npc = as<Npc>(thing);
  if (!npc) return;
  auto gone = method(this, &MessageMgr::CheckThingConditionRemove);
  // Unsubscribing first keeps a single subscription, however many messages name the same NPC.
  // Otherwise one death would be reported several times.
  npc->MessageRemoveEven -= gone;
  npc->MessageRemoveEven += gone;
}

void MessageMgr::SetNpcTips(MessageData* m) {
  constexpr auto Notice = Message_ImportanceLevel::Notice;
  MessageAttribute* attribute = m->attribute();
  if (!attribute || !attribute->_IsShowNpcTips) return;
  for (int id : m->_ThingID) {
    if (!Npc::byId(id)) continue;
    auto head = _NpcMessageHead.get(id);
    if (!head) {
      _NpcMessageHead[id] = head = Dict<int, Messages>::make();
      // All three lists are made at once, so the lookup by importance below finds its list.
      for (int level : {1, 2, 0}) head[level] = Messages::make();
    }
    // Only notices are filed under the heads here; other levels leave their lists as they are.
    if (attribute->_ImportanceLevel == Notice) head.get(int(Notice)).Add(m);
  }
}

void MessageMgr::OnAddMessage(MessageData* m, MessageAttribute* attribute) {
  if (attribute) {
    auto& manager = *MainManager::Instance;
    if (attribute->_WorldSpeed == Message_WorldSpeed::Pause) manager.Pause(false);
    // The value is one above the speed, so 3 asks for speed 2, and 0 leaves the speed alone.
    if (int speed = int(attribute->_WorldSpeed); speed > 0) manager.ChangeSpeed(speed - 1);
  }
  // expire measures the age of a message from this moment.
  m->_Time = World::Instance->get_TolSecond();
  Stage::Get().Changed("messages");
}

// --- Removing ---
void MessageMgr::AddRemoveMessage(MessageData* message) {
  // The caller has already taken the message off its active list, so this reference may be needed
  // to keep it alive.
  Ref m = message;
  MessageAttribute* attribute = m->attribute();
  if (attribute && attribute->_IsShowNpcTips)
    for (int id : m->_ThingID)
      if (auto head = _NpcMessageHead.get(id))
        if (auto list = head.get(int(attribute->_ImportanceLevel))) list.Remove(m);
  Messages history = removed();
  // A removed message stays in m_mapLevelMsg as long as the history holds it. With 50 in the
  // history, the oldest leaves both lists to make room.
  if (history.Count() >= RemoveMessageMaxCount) {
    m_mapLevelMsg.Remove(history[0]);
    history.RemoveAt(0);
  }
  // From here on the time tells when the message ended, no longer when it came.
  m->_Time = World::Instance->get_TolSecond();
  m->_IsRemove = true;
  if (!std::ranges::any_of(history, [&](auto& old) { return old->_MessageID == m->_MessageID; })) history.Add(m);
  if (!attribute || attribute->_RemoveType == RemoveType::Chain) return;
  if (LevelCount.ContainsKey(attribute->_ImportanceLevel)) --LevelCount[attribute->_ImportanceLevel];
  Stage::Get().Changed("messages");
}

void MessageMgr::retire(Messages list, int index) {
  // The reference has to be taken before RemoveAt, which may let go of the message.
  Ref m = list[index];
  list.RemoveAt(index);
  AddRemoveMessage(m);
}

void MessageMgr::expire() {
  // Without a world the time is 0, so messages with a later time stay.
  float now = World::Instance ? World::Instance->get_TolSecond() : 0;
  for (auto& [type, list] : m_mapMsgDatas[RemoveType::Auto])
    for (int i = 0; i < list.Count();) {
      // A message of 5 seconds posted at 100 stays at 104, since 5 > 4, and goes at 105. The index
      // moves on only when a message stays, because retiring one pulls the next into its place.
      if (list[i]->_RemoveTime > now - list[i]->_Time) {
        ++i;
        continue;
      }
      list[i]->_RemoveTime = 0;
      retire(list, i);
    }
}

void MessageMgr::RemoveMessage(MessageData* m) {
  MessageAttribute* attribute = m->attribute();
  // Messages in the history are marked as removed and are left alone, so a second call does
  // nothing.
  if (m->_IsRemove || !attribute) return;
  // Chronicles are filed under their group and not under the type "0". With only group 5 present
  // no list is found, and the chronicle stays.
  Messages list = listOf(attribute->_RemoveType, attribute->_Type);
  if (!list) return;
  Ref keep = m;
  list.Remove(keep);
  AddRemoveMessage(m);
}

void MessageMgr::dropWaiting(const std::function<bool(MessageAddInfo*)>& which) {
  // Goes from the back, so that removing an entry doesn't shift those still to be looked at.
  for (int i = int(addInfos.Count()) - 1; i >= 0; --i)
    if (which(addInfos[i])) addInfos.RemoveAt(i);
}

// Shared by the removals by number. Without a filter the whole list of the attribute's type goes,
// including messages of other numbers that share the type, while waiting ones go only if their
// number is the same. The two tests are separate because posted and waiting messages keep their
// data in different classes.
template <class M, class W>
void MessageMgr::removeWhere(int id, bool filtered, const M& message, const W& waiting) {
  MessageAttribute* attribute = GetMessageAttribute(id);
  Messages list = attribute ? listOf(attribute->_RemoveType, attribute->_Type) : Messages();
  for (int i = int(list.Count()) - 1; i >= 0; --i)
    if (!filtered || message(list[i])) retire(list, i);
  dropWaiting([&](MessageAddInfo* info) { return info->id == id && (!filtered || waiting(info)); });
}

void MessageMgr::RemoveMessage(int id, const Things& things) {
  if (UseOldMessage && MsgMgr::Instance->removeInPlaceOf(id, things)) return;
  auto ids = idsOf(things);
  // A null list means no filter and removes all of them. A given list removes only messages about
  // exactly those things.
  removeWhere(
      id, bool(things), [&](auto& m) { return m->isAbout(ids); },
      [&](auto info) { return info->thingids && sameMembers(info->thingids, ids); });
}
// An other of 0 is read as no filter, so it removes every message of the number and not just those
// whose _Other is 0.
void MessageMgr::RemoveMessageByOther(int id, int other) {
  removeWhere(
      id, other != 0, [&](auto& m) { return m->_Other == other; }, [&](auto info) { return info->other == other; });
}
void MessageMgr::RemoveMessageByOther2(int id, const Str& other2) {
  removeWhere(
      id, !other2.empty(), [&](auto& m) { return m->_Other2 == other2; },
      [&](auto info) { return info->other2 == other2; });
}

void MessageMgr::ClearMessage() {
  // Runs over a copy, because a full history takes its oldest message out of m_mapLevelMsg during
  // the loop.
  for (auto& m : m_mapLevelMsg.copy()) RemoveMessage(m);
  LevelCount.Clear();
}

// --- Things that have gone ---
void MessageMgr::CheckThingConditionRemove(Object* object, bool now) {
  Thing* thing = as<Thing>(object);
  if (!thing) return;
  // With now the messages are gone on return. Otherwise the thing waits for its turn in Step.
  now ? DoRemoveMessageForThing(thing) : CheckRemoveThings.Add(thing);
}

namespace {

// Marks the thing as gone; whether everything is that the message is about.
bool allGone(MessageData* m, int thing) {
  // Each thing is marked once, so the counts can be compared. For {4, 9}, the end of 4 gives 2
  // against 1, and the end of 9 gives 2 against 2. A message about no things has 0 on both sides
  // and counts as all gone.
  if (m->isAboutOneOf(thing) && !m->_RemoveThingID.Contains(thing)) m->_RemoveThingID.Add(thing);
  return m->_ThingID.Count() == m->_RemoveThingID.Count();
}

}  // namespace

void MessageMgr::DoRemoveMessageForThing(Thing* thing) {
  // Both passes use the same marks on a message. As a mark is set only once, the second pass comes
  // to the same result for it.
  CheckThingConditionRemoveSpecial(thing);
  for (auto [type, lists] : m_mapMsgDatas) {  // what is removed may begin new lists
    // The history is skipped, or messages already over would vanish from it when their things go.
    if (type == RemoveType::Remove) continue;
    for (auto [key, list] : lists)
      for (auto& m : list.copy())
        if (m->isAboutOneOf(thing->ID) && allGone(m, thing->ID)) {
          list.Remove(m);
          // A chronicle only leaves its group's list and doesn't enter the history. The next entry
          // for that group then begins a new one.
          if (!m->_IsRemove && type != RemoveType::Chain) AddRemoveMessage(m);
        }
  }
  dropWaiting([&](MessageAddInfo* info) {
    // The ID is struck off, and the waiting message is dropped once none is left. Those about
    // nothing have a null list and stay.
    return info->thingids && info->thingids.Remove(thing->ID) && info->thingids.empty();
  });
}

void MessageMgr::CheckThingConditionRemoveSpecial(Object* object) {
  Thing* thing = as<Thing>(object);
  if (!thing) return;
  // Removing a message by request doesn't touch these lists. A raid taken off the screen therefore
  // counts as a fight until all its things are gone.
  for (auto& [id, list] : _SpecialHandleDatas)
    for (auto& m : list.copy())
      if (allGone(m, thing->ID)) {
        list.Remove(m);
        DoSpecial(m);
      }
}

// The last of the raiders lies on the ground or is gone.
void MessageMgr::DoSpecial(MessageData* m) {
  // Two raids make the count 2, so the end of the first leaves 1 and the fight goes on. At 0,
  // set_InFightN_Int ends it.
  if (m->_AttributID == MessageId::RaidersComing) set_InFightN_Int(fights_ - 1);
}

}  // namespace Tolvaran

#include "story/messages/message_mgr.inc"
