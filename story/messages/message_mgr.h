#pragma once
// News for the player: posted anywhere, merged with equal ones, shown by the main screen until it is over.
//   MessageMgr::Instance->AddMessage(MessageId::RefusesToWork, {npc});
#include "game/i_manager_module.h"
#include "story/enums/message_remove_type.h"
#include "story/messages/message_data.h"
#include "story/messages/message_ids.h"

namespace Tolvaran {

class Npc;

class MessageAddInfo : public Object {
  GAME_CLASS(MessageAddInfo, RECORD)
 public:
  int id = 0;
  UNSAVED List<Ref<Thing>> things;
  List<int> thingids;  // null: about nothing
  Str param;
  int brannum = -1;
  int targetkey = 0;
  int other = 0;
  Str other2;
  Str tips;
  Str poptip;
};

class MessageMgr : public IManagerModule {
  GAME_CLASS(MessageMgr)
 public:
  using Messages = List<Ref<MessageData>>;
  using Things = List<Ref<Thing>>;

  static inline Ref<MessageMgr> Instance;
  static inline Dict<int, Ref<MessageAttribute>> m_smapMsgArtb;
  static inline bool UseOldMessage = false;
  static inline int ADD_MAX_COUNT = 2000;  // posted messages a step
  static constexpr int MaxShowCount = 2000;
  static constexpr int RemoveMessageMaxCount = 50;
  static constexpr int ChainEventMaxCount = 50;

  Dict<int, Ref<MessageAttribute>> m_newMapMsgArtb = Dict<int, Ref<MessageAttribute>>::make();
  List<Ref<MessageAddInfo>> addInfos = List<Ref<MessageAddInfo>>::make();
  Messages m_mapLevelMsg = Messages::make();  // all that the windows list
  Dict<Message_RemoveType, Dict<Str, Messages>> m_mapMsgDatas = Dict<Message_RemoveType, Dict<Str, Messages>>::make();
  Dict<int, Dict<int, Messages>> _NpcMessageHead = Dict<int, Dict<int, Messages>>::make();  // by NPC and importance
  Dict<int, Messages> _SpecialHandleDatas = Dict<int, Messages>::make();  // until all they are about is gone
  Dict<Message_ImportanceLevel, int> LevelCount = Dict<Message_ImportanceLevel, int>::make();
  Things CheckRemoveThings = Things::make();
  int warningTips = 0;               // warnings that wait for their turn on the screen
  bool tempFightRenderless = false;  // the player agreed to it on this map

  MessageMgr();
  bool get_PreInit() const override { return true; }
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;

  // --- What messages of a number are like ---
  Dict<int, Ref<MessageAttribute>> get_m_mapMsgArtb() const { return m_smapMsgArtb; }
  MessageAttribute* GetMessageAttribute(int id) const;
  MessageAttribute* MustGetAttribute(int id, const Str& content, const Str& wholecontent, Message_ImportanceLevel level,
                                     Message_RemoveType removetype, Message_SameType sametype, const Str& icon = {});
  Dict<Str, Messages> GetRemoveTypeDatas(Message_RemoveType type) const { return m_mapMsgDatas.get(type); }

  // --- Posting. now: at once, else with the next step. ---
  void AddMessage(int id, const Things& things = {}, const Str& param = {}, int brannum = -1, int targetkey = 0,
                  int other = 0, const Str& other2 = {}, const Str& tips = {}, bool now = false, const Str& mailid = {},
                  const Str& poptip = {});
  void MustToAddMessage(int id, const Things& things, const Str& param, int brannum, int targetkey, int other,
                        const Str& other2, const Str& content, const Str& wholecontent, const Str& tips,
                        Message_ImportanceLevel level, Message_RemoveType removetype, Message_SameType sametype,
                        const Str& icon = {});
  void AddSpecialMessage(MessageData* m);

  // --- Removing ---
  void RemoveMessage(MessageData* m);
  void RemoveMessage(int id, const Things& things = {});
  void RemoveMessageByOther(int id, int other);
  void RemoveMessageByOther2(int id, const Str& other2);
  void ClearMessage();
  void AddRemoveMessage(MessageData* m);
  // A thing has gone: at once, or with one of the next steps.
  void CheckThingConditionRemove(OrNull<Object> thing, bool now);
  void CheckThingConditionRemoveSpecial(OrNull<Object> thing);

  // --- Chronicles: one message with dated entries for each group (message_chronicles.cpp) ---
  MessageData* AddChainEventMessage(int group, int id, const Str& demand, int targetkey = 0, int other = 0,
                                    const Things& things = {}, const Str& param = {}, int brannum = -1,
                                    const Str& other2 = {}, const Str& icon = {}, bool needNotice = true);
  void RemoveChainEventMessage(int group);
  int get_NewChainNum() const { return newChainNum_; }
  void set_NewChainNum(int count);

  // --- Fights: their music, and how much the camera shows ---
  bool get_InFightN() const { return inFightN_; }
  void set_InFightN(bool fight);
  int get_InFightN_Int() const { return fights_; }
  void set_InFightN_Int(int count);
  int get_InFightB() const { return bossFights_; }
  void set_InFightB(int count);
  bool get_FightRenderless() const;

  // --- For the windows ---
  static MessageAttribute* GetMessageInfo(MessageData* m, Out<Str> key, bool needKey = true);
  int GetNpcTipsShow(OrNull<Thing> npc) const;  // 1: notices, 2: warnings
  Str GetNpcMsgs(OrNull<Npc> npc) const;

  // --- Saved (message_saving.cpp) ---
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;
  void ShowAll();  // after a load: the people are asked to tell of their end

 private:
  Messages listOf(Message_RemoveType type, const Str& key, bool make = false);
  Messages removed() const { return m_mapMsgDatas.get(Message_RemoveType::Remove).get("-1"); }
  void postWaiting();
  void tryToPost(MessageAddInfo* info);
  void post(MessageAddInfo* info);
  MessageData* merge(Messages list, MessageAttribute* attribute, MessageData* m);
  void take(Messages list, MessageAttribute* attribute, MessageData* m, const Str& poptip);
  void SetNpcTips(MessageData* m);
  void listenTo(Thing* thing);
  void OnAddMessage(MessageData* m, MessageAttribute* attribute);
  void expire();
  void retire(Messages list, int index);
  void DoSpecial(MessageData* m);
  void DoRemoveMessageForThing(Thing* thing);
  template <class M, class W>
  void removeWhere(int id, bool filtered, const M& message, const W& waiting);
  void dropWaiting(const std::function<bool(MessageAddInfo*)>& which);

  Messages resting_;  // their mods are off, and only these know what they are like
  int lastMessage_ = 0;
  int newChainNum_ = 0;
  bool inFightN_ = false;
  int fights_ = 0;
  int bossFights_ = 0;
};

}  // namespace Tolvaran
