#pragma once
// How much the player wants to be interrupted: events that only leave a note, people without news, choices made once.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class Npc;

enum class Message_ImportanceLevel;
enum class Message_RemoveType;

class EventShowDef : public DefBase {
  GAME_CLASS(EventShowDef)
 public:
  Str GetKey() const { return Name; }

  Str Name;
  Str DisplayName;
  Str Desc;
  Message_ImportanceLevel ImportanceLevel = {};
  Message_RemoveType RemoveType = {};
};
class EventShowDefs : public Object {
  GAME_CLASS(EventShowDefs)
 public:
  XML_ITEM("EventShowDef") List<Ref<EventShowDef>> Defs;
};

class SelectionData : public Object {
  GAME_CLASS(SelectionData)
 public:
  Str Type;
  Str DisplayName;
  Str Desc;
  int Default = 0;
};
class SchoolRuleDef : public DefBase {
  GAME_CLASS(SchoolRuleDef)
 public:
  Str GetKey() const { return Name; }

  Str Name;
  Str DisplayName;
  Str Desc;
  Str Type;  // "NpcMsg": only for people without news
  Str Default;
  XML_ITEM("SelectionData") List<Ref<SelectionData>> Selection;
};
class SchoolRuleDefs : public Object {
  GAME_CLASS(SchoolRuleDefs)
 public:
  XML_ITEM("SchoolRuleDef") List<Ref<SchoolRuleDef>> Defs;
};

class MsgShowMgr : public IManagerModule {
  GAME_CLASS(MsgShowMgr)
 public:
  static inline Ref<MsgShowMgr> Instance;
  static inline Dict<Str, Ref<EventShowDef>> sEventCongfigs;
  static inline Dict<Str, Ref<SchoolRuleDef>> sRuleCongfigs;

  List<Str> EventHide = List<Str>::make();
  List<int> NpcHide = List<int>::make();
  Dict<Str, Str> Story = Dict<Str, Str>::make();

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  void SetEventHide(const Str& type, bool hide);
  bool CheckEventHide(const Str& type) const { return !type.empty() && EventHide.Contains(type); }
  void SetNpcHide(int id, bool hide);
  bool CheckNpcHide(int id) const { return NpcHide.Contains(id); }
  // If the player has hidden this NPC, the text goes to the list of messages. False: show the dialog.
  bool divertIfHidden(OrNull<Npc> npc, const Str& text) const;
  void tellOfOurs(Npc* npc, const Str& text, bool modal = false) const;  // nothing about others
  void SetStorySelect(const Str& type, const Str& select);
  Str GetStorySelect(const Str& type) const { return Story.get(type); }
  Ref<EventShowDef> GetEventShowDef(const Str& name) const;
  Ref<SchoolRuleDef> GetStorySelectDef(const Str& name) const;
};

}  // namespace Tolvaran
