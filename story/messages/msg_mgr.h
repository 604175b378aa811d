#pragma once
// The older list of messages, which scripts may still use: one current message for each thing and type. Not saved.
#include "game/i_manager_module.h"

namespace Tolvaran {

class Npc;
class Thing;

class MsgMgr : public IManagerModule {
  GAME_CLASS(MsgMgr)
 public:
  class MsgDef : public Object {
    GAME_CLASS(MsgDef)
   public:
    int ID = 0;
    Str Title;  // {0} the thing and {1} the parameter; without a thing {0} is the parameter
    Str Desc;
    Str Type;
    Str InPlaceOf;            // the message of the newer list that it stands for, "18" or with a branch "18:0"
    int Kind = 0;             // from 1 on: a problem
    int Level = 0;            // of one type, the lower doesn't displace the higher
    bool AutoRemove = false;  // once it has been looked at
    bool SpeedSlow = false;
    bool Pop = false;    // the main screen lists it
    bool Alone = false;  // counts as new even when it repeats the current one
  };
  class MsgData : public Object {
    GAME_CLASS(MsgData, RECORD)
   public:
    int tid = -1, id = 0, tkey = 0;
    Str param;
    Str GetDesc(bool desc) const;
  };

  static inline Ref<MsgMgr> Instance;
  Dict<int, Ref<MsgDef>> mapMsgDefs;  // read when first needed
  List<Ref<MsgData>> Popped = List<Ref<MsgData>>::make();

  bool get_PauseUpdate() const override { return true; }
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void InitDef();
  MsgDef* GetMsgDef(int id);

  // checkfram: only if no message of this id has been added in this game.
  void AddMsg(int id, Thing* npc = nullptr, const Str& param = {}, int targetkey = 0, bool updateold = true,
              bool checkfram = false);
  void RemoveMsg(int id, Thing* npc = nullptr);  // whichever has its type
  // While scripts prefer this list: the same news here. False if it has no message for it.
  HIDDEN bool addInPlaceOf(int id, int branch, Thing* npc, const Str& param, int targetkey);
  HIDDEN bool removeInPlaceOf(int id, const List<Ref<Thing>>& about);
  void RemoveMsgByType(const Str& type, Thing* npc = nullptr);
  void RemoveMsgByThing(OrNull<Thing> npc);
  void ChangeMsgOwner(OrNull<Thing> from, OrNull<Thing> to);

  List<int> CheckNpcMsgCount(OrNull<Thing> npc);  // news and problems; null without either
  Str GetNpcMsgs(Npc* npc);
  void LookAllMsg(Npc* npc);
  void LookMsg(MsgData* data, bool cleanui);
  void ClickItem(MsgData* data, int bnt);

 private:
  List<int> standingFor(int id, int branch);
  List<Ref<MsgData>> messagesOf(Thing* thing) const;
  void remove(int tid, const Str& type, bool fromScreen);

  Dict<int, Dict<Str, Ref<MsgData>>> mapMsgs = Dict<int, Dict<Str, Ref<MsgData>>>::make();
  Set<int> FrameAdd = Set<int>::make();
};

}  // namespace Tolvaran
