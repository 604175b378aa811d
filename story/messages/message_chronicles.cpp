// Chronicles: what is told of one matter over the years. And the counts of fights, with their music.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/calendar.h"
#include "npc/npc.h"
#include "save/miscellaneous_save_mgr.h"
#include "save/player_settings.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "story/messages/message_mgr.h"

namespace Tolvaran {

namespace {

// Adding to a chronicle asks with true and removing one asks with false. In a game of mode Fight a
// chronicle can thus be taken away, but neither begun nor continued.
bool isClosed(bool fightToo) {
  using Mode = g_emGameMode;
  Mode mode = GameWatch::Instance()->Mode;
  return inLesson() || isSandbox(mode) || (fightToo && mode == Mode::Fight);
}

}  // namespace

MessageData* MessageMgr::AddChainEventMessage(int group, int id, const Str& demand, int targetkey, int other,
                                              const Things& things, const Str& param, int brannum, const Str& other2,
                                              const Str& icon, bool needNotice) {
  if (isClosed(true)) return nullptr;
  MessageAttribute* attribute = id >= 1 ? GetMessageAttribute(id) : nullptr;
  // The group's number as text is the key, and the list is made if there is none. It holds one
  // chronicle at most, so list[0] below is the group's message, old or new.
  Messages list = listOf(Message_RemoveType::Chain, std::to_string(group), true);
  if (list.empty()) {
    Ref chronicle = new MessageData;
    // Number 0 is the attribute that InitConfig builds by hand for chronicles. The id of the event
    // goes into the entry instead.
    chronicle->_AttributID = 0;
    chronicle->_ChainEventGroup = group;
    list.Add(chronicle);
    m_mapLevelMsg.Add(chronicle);
  }
  Ref entry = new ChainEventData;
  entry->_EventGroupID = group;
  entry->_EventID = id;
  entry->_ChainDemandTXT = demand;
  entry->_Time = World::Instance->get_TolSecond();
  entry->_TimeStr = todayText();
  entry->_IsNew = true;

  MessageData* m = list[0];
  // A null list leaves the things of the entry before in place, while an empty one clears them.
  if (things) {
    m->_ThingID.Clear();
    for (auto& thing : things) m->_ThingID.Add(thing->ID);
  }
  // The oldest entry makes room first: with 50 entries, the next one drops entry 0 and the count
  // stays at 50.
  if (m->_ChainEvents.Count() >= ChainEventMaxCount) m->_ChainEvents.RemoveAt(0);
  m->_ChainEvents.Add(entry);
  m->_TKey = targetkey;
  m->_Other = other;
  m->_Other2 = other2;
  m->_IsNew = m->_IsNewChain = m->flashes = true;
  // An icon that was passed wins over the one of the attribute. With no attribute the passed one
  // is taken even if empty.
  m->_Icon = !icon.empty() || !attribute ? icon : attribute->_Icon;
  m->_Level = attribute ? attribute->_ImportanceLevel : Message_ImportanceLevel::Tip;
  m->SetDesc(attribute ? MessageData::GetDesc(id, brannum, things, param) : param);
  AddSpecialMessage(m);
  OnAddMessage(m, attribute);
  set_NewChainNum(newChainNum_ + 1);
  if (needNotice) MiscellaneousSaveMgr::Instance->DataFactory->SetInt("M_MessageNotice", 1);
  return m;
}

void MessageMgr::RemoveChainEventMessage(int group) {
  if (isClosed(false)) return;
  Messages list = listOf(Message_RemoveType::Chain, std::to_string(group));
  if (list.empty()) return;
  Ref m = list[0];
  m->_IsRemove = true;
  // Taking it out and adding it again moves the chronicle to the end of the list. It stays filed
  // under its group.
  m_mapLevelMsg.Remove(m);
  m_mapLevelMsg.Add(m);
}

void MessageMgr::set_NewChainNum(int count) {
  if (std::exchange(newChainNum_, count) != count) Stage::Get().Changed("chronicles", count);
}

void MessageMgr::set_InFightN_Int(int count) {
  // The count is stored first, then only its sign matters: from 2 to 1 nothing changes, from 1 to
  // 0 the fight ends.
  fights_ = count;
  set_InFightN(count > 0);
}

void MessageMgr::set_InFightN(bool fight) {
  if (std::exchange(inFightN_, fight) == fight) return;
  Stage::Get().Changed("fight", fight);
  // During a boss fight the flag and the stage are still kept up to date, but the boss music isn't
  // touched.
  if (bossFights_ >= 1) return;
  fight ? GameWatch::Instance()->PlayBGM("bgmF") : GameWatch::Instance()->StopBGM();
}

void MessageMgr::set_InFightB(int count) {
  bossFights_ = count;
  if (count > 0)
    GameWatch::Instance()->PlayBGM("bossF");
  else if (!inFightN_)
    GameWatch::Instance()->StopBGM();
}

bool MessageMgr::get_FightRenderless() const {
  // Outside of mode Fight the answer is no, whatever the setting says. Within it, the consent for
  // this map or the setting is enough.
  if (!inFightN_ || GameWatch::Instance()->Mode != g_emGameMode::Fight) return false;
  constexpr int Always = 1;
  return tempFightRenderless || PlayerSettings::FightRenderless.get() == Always;
}

}  // namespace Tolvaran
