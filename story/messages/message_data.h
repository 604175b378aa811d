#pragma once
// A message of the game to the player, and what messages of one number have in common.
#include "defs/def_base.h"

namespace Tolvaran {

class Thing;
enum class Message_ImportanceLevel;
enum class Message_LocationType;
enum class Message_RemoveType;
enum class Message_SameType;
enum class Message_WorldSpeed;

class MessageAttribute : public DefBase {
  GAME_CLASS(MessageAttribute, RECORD)
 public:
  COLUMN("ID") int _ID = -1;
  COLUMN("Content") Str _Content;  // {0} names or the parameter, {1} the parameter beside names, {2} a branch
  NO_COLUMN List<Str> _ContentBran = List<Str>::make();
  COLUMN("WholeContent") Str _WholeContent;
  COLUMN("TipDesc") Str _TipDesc;
  COLUMN("Type") Str _Type;  // messages of one type are removed together
  COLUMN("TypeLevel") int _TypeLevel = 0;
  COLUMN("ImportanceLevel") Message_ImportanceLevel _ImportanceLevel = {};
  COLUMN("IsShowNpcTips") bool _IsShowNpcTips = false;
  COLUMN("RemoveType") Message_RemoveType _RemoveType = {};
  COLUMN("LocationType") Message_LocationType _LocationType = {};
  COLUMN("WorldSpeed") Message_WorldSpeed _WorldSpeed = {};
  COLUMN("SameType") Message_SameType _SameType = {};
  COLUMN("Icon") Str _Icon;
  COLUMN("Desc") Str _Desc;
  NO_COLUMN bool IsSys = false;  // from the settings, not made in play
  COLUMN("TipsContent") Str _TipsContent;
  COLUMN("Vibrate") int _Vibrate = 0;
};

// One entry of a running chronicle.
class ChainEventData : public Object {
  GAME_CLASS(ChainEventData, RECORD)
 public:
  int _EventGroupID = -1;
  int _EventID = -1;
  float _Time = 0;
  Str _TimeStr;
  Str _ChainDemandTXT;
  bool _IsNew = false;
};

class MessageData : public Object {
  GAME_CLASS(MessageData, RECORD)
 public:
  List<int> _ThingID = List<int>::make();
  List<int> _RemoveThingID = List<int>::make();  // of these, the ones that are gone
  Str _Param;
  int _BranNum = -1;
  int _AttributID = -1;
  float _RemoveTime = 0;  // seconds it stays
  int _TKey = 0;          // cell that it points at
  bool _IsRemove = false;
  float _Time = 0;
  int _Other = 0;
  Str _Other2;
  Str _Desc;
  Str _TipDesc;
  bool _IsNew = true;
  bool _IsNewChain = true;
  UNSAVED bool flashes = true;  // until the list at the side has shown it; windows leave the saved marks alone
  UNSAVED Str tip;              // once it was read
  bool _OnlyBox = false;        // the player took it off the list at the side
  Str _Icon;
  Str _Tips;
  List<Ref<ChainEventData>> _ChainEvents = List<Ref<ChainEventData>>::make();
  int _ChainEventGroup = 0;
  Message_ImportanceLevel _Level = {};
  int _MessageID = 0;

  Str MakeText(MessageAttribute* attribute, const Str& form) const;
  void SetDesc();
  void SetDesc(const Str& text) { _Desc = text; }
  Str GetDesc(const Str& suffix = {}, bool cut = false);
  static Str GetDesc(int id, int branch, const List<Ref<Thing>>& things, const Str& param);
  UNSAVED Str get_TipsContent() const;  // what pops up
  Str GetWholeContext(const Str& suffix = {}, bool cut = false) const;
  Str GetTimeDes() const;
  Str GetTipDes();
  Str GetAttType() const;

  HIDDEN bool isAbout(const List<int>& things) const;  // exactly these, in any order
  HIDDEN bool isAboutOneOf(int thing) const { return _ThingID.Contains(thing); }
  HIDDEN MessageAttribute* attribute() const;
};

}  // namespace Tolvaran
