#pragma once

namespace Tolvaran {

// What the service tells of a disciple that a player has sent there.
class CommentNetworkDataForGetNpcFightData : public Object {
  GAME_CLASS(CommentNetworkDataForGetNpcFightData, RECORD)
 public:
  int id = 0;  // its code comes from it
  Str uid;     // the player's name and key
  Str npc_name;
  Str npc_desc;
  Str npc_school;
  Str addtime;
  Str npc_key;
  int win = 0;
  Value lost;  // a number or a text
  int linkid = 0;
  Str filename;
  double fightpower = 0;
  int dlc = 0;
};

// One line of a disciple's log.
class CommentNetworkDataForGetNpcFightLog : public Object {
  GAME_CLASS(CommentNetworkDataForGetNpcFightLog, RECORD)
 public:
  int fightid = 0;
  int tid = 0;
  int result = 0;  // 1: won
  Str tname;       // the other one
  Str time;
  int fighttype = 0;   // of CommentFightType
  int beginfight = 0;  // 1: began it
};

}  // namespace Tolvaran
