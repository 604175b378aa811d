#pragma once
// What the maker of an adventure has put on its map.

namespace Tolvaran {

class LuaTable;
class Thing;

// Whose part a thing plays in an adventure.
class RPG_Element_Identity : public Object {
  GAME_CLASS(RPG_Element_Identity, RECORD)
 public:
  Str nick;
  Str group;

  RPG_Element_Identity() = default;
  RPG_Element_Identity(const Str& group, const Str& nick) : nick(nick), group(group) {}
  static Ref<RPG_Element_Identity> Empty() { return new RPG_Element_Identity; }
};

// Whom an area of an adventure heeds: the player's people, or those with this part.
class RPG_Element_Area_Condition : public Object {
  GAME_CLASS(RPG_Element_Area_Condition, RECORD)
 public:
  bool player = false;
  Str matchIdentityGroup;
  Str matchIdentityNick;
};

class RPG_Event_Callback : public Object {
  GAME_CLASS(RPG_Event_Callback, RECORD)
 public:
  Str eventname;
  Str eventp;
  Str eventcallback;  // a script that answers with the handler

  Str GetEventK() const { return GetEventK(eventname, eventp); }
  static Str GetEventK(const Str& eventname, const Str& eventp);
};

class RPG_Event_Callbacks : public Object {
  GAME_CLASS(RPG_Event_Callbacks, RECORD)
 public:
  List<Ref<RPG_Event_Callback>> callbacks;
  Str scriptcallback;  // if set, all events go to the script of adventures under this name

  void AddCallback(RPG_Event_Callback* cb) { callbacks.Add(cb); }
};

class RPG_Talk_ID : public Object {
  GAME_CLASS(RPG_Talk_ID, RECORD)
 public:
  Str key;
  Str frommod;

  UNSAVED Str get_TalkFromMod() const;
  void set_TalkFromMod(const Str& mod) { frommod = mod; }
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
  bool defaultleft = false;  // a plain click may do it

  RPG_InteractiveOpt() = default;
  explicit RPG_InteractiveOpt(const Str& name) : templateName(name) {}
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

  void MakeOptsNotNull();
  void AddOpt(RPG_InteractiveOpt* opt) { opts.Add(opt); }
  Thing* GetRealThing() const;
  void PostProcess2Table(LuaTable* tb) const;
  template <class T>
  T GetPostValue(const Str& key, T def) const {
    return toValue<T>(LuaPostProcessing.get(key), def);
  }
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

// Whether this belongs to a map that the player is drawing. He passes it on, with the scripts that his options have: so
// it is his alone, and functions in mods' definitions only answer what they are asked.
bool isOfDrawnMap(const Object* object);

}  // namespace Tolvaran
