#pragma once
// What the maker of an adventure has put on its map.

namespace Tolvaran {

class RPG_Element_Area_Condition;
class RPG_Element_Identity;

class RPG_Event_Callback : public Object {
  GAME_CLASS(RPG_Event_Callback, RECORD)
 public:
  Str eventname;
  Str eventp;
  Str eventcallback;  // a script that answers with the handler
};

class RPG_Event_Callbacks : public Object {
  GAME_CLASS(RPG_Event_Callbacks, RECORD)
 public:
  List<Ref<RPG_Event_Callback>> callbacks;
  Str scriptcallback;
};

class RPG_Talk_ID : public Object {
  GAME_CLASS(RPG_Talk_ID, RECORD)
 public:
  Str key;
  Str frommod;
};

class RPG_InteractiveOpt_Custom : public Object {
  GAME_CLASS(RPG_InteractiveOpt_Custom, RECORD)
 public:
  Str displayName;
  Str icon;
  Str mapstory;
  Str script;
  Str condition;
  Str ani;
  float needt = 0;  // seconds at the target
  int defaultdo = 0;
};

// Something the player can do with a thing: the first of the three that is set.
class RPG_InteractiveOpt : public Object {
  GAME_CLASS(RPG_InteractiveOpt, RECORD)
 public:
  NAME("template") Str templateName;
  Str scripttemplate;
  Ref<RPG_InteractiveOpt_Custom> custom;
  bool defaultleft = false;
};

class RPG_Element_InteractiveObject : public Object {
  GAME_CLASS(RPG_Element_InteractiveObject, RECORD)
 public:
  int thingid = 0;
  Ref<RPG_Element_Identity> rIdentity;
  List<Ref<RPG_InteractiveOpt>> opts;
  Ref<RPG_Event_Callbacks> callbacks;
  Dict<Str, Str> LuaPostProcessing;
  Ref<RPG_Talk_ID> talk;
};

class RPG_Element_Area : public Object {
  GAME_CLASS(RPG_Element_Area, RECORD)
 public:
  int areaid = 0;
  Ref<RPG_Element_Identity> rIdentity;
  Ref<RPG_Event_Callbacks> callbacks;
  Ref<RPG_Element_Area_Condition> Condition;
};

class RPG_Element_Point : public Object {
  GAME_CLASS(RPG_Element_Point, RECORD)
 public:
  int key = 0;
  Ref<RPG_Element_Identity> rIndentity;
};

class RPG_Point_Path : public Object {
  GAME_CLASS(RPG_Point_Path, RECORD)
 public:
  Str pathName;
  List<int> keys;
};

}  // namespace Tolvaran
