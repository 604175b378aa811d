#pragma once
// A kind of bidder: his means, his tastes and his talk.

namespace Tolvaran {

class MinMaxTxtValue : public Object {
  GAME_CLASS(MinMaxTxtValue)
 public:
  XML("@Min") float Min = 0;  // factors of V; both 0: just V
  XML("@Max") float Max = 0;
  XML("#text") float V = 0;
};

class AuctionNpcTypeLike : public Object {
  GAME_CLASS(AuctionNpcTypeLike)
 public:
  XML("@T") Str T;
  XML("#text") int V = 0;
};

// By how much he multiplies the value of a lot.
class AuctionNpcLike : public Object {
  GAME_CLASS(AuctionNpcLike)
 public:
  int Base = 0;
  int Self = 0;  // for what he is personally fond of
  int Last = 0;  // for the last lot
  XML("Type") List<Ref<AuctionNpcTypeLike>> TypeLike;
};

class AuctionNpcTalkPart : public Object {
  GAME_CLASS(AuctionNpcTalkPart)
 public:
  XML("@Rate") float Rate = 0;
  XML_FLAT XML_ITEM("li") List<Str> talks;
};
class AuctionNpcTalk : public Object {
  GAME_CLASS(AuctionNpcTalk)
 public:
  Ref<AuctionNpcTalkPart> Bid;
  Ref<AuctionNpcTalkPart> Exceed;  // he is outbid
  Ref<AuctionNpcTalkPart> Buy;
  Ref<AuctionNpcTalkPart> Like;
  Ref<AuctionNpcTalkPart> Last;
  Ref<AuctionNpcTalkPart> DontKnow;
  Ref<AuctionNpcTalkPart> Chat;
};

class AuctionNpc : public Object {
  GAME_CLASS(AuctionNpc)
 public:
  // Naught only drives prices up. The last two are of the sect whose task needs a lot, and of its worst enemy.
  enum class SpecT { None, Naught, TaskSchool, NoTaskSchool };

  XML("@Name") Str Name;
  SpecT Spec = {};
  Ref<MinMaxTxtValue> Money;
  Ref<MinMaxTxtValue> ToleranceOfRemainPercent;
  Ref<AuctionNpcLike> Like;
  Ref<AuctionNpcTalk> Talk;
  Str SchoolPrefix;  // files of Settings/Display/NpcName/TradeName
  Str SchoolSuffix;
  Str NamePrefix;
  Str NameSuffix;
};

}  // namespace Tolvaran
