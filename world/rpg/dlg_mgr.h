#pragma once
// Talks that are trees: speeches, the player's answers, and scripts between them.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class GLuaTable;
class Npc;
class Thing;

enum class emDlgNodeType { None, Speech, Option, Begin, Function };
enum class emLineResult { None, Add, Replace, ClearAdd };  // of drawing a line between two nodes

class DlgNode : public Object {
  GAME_CLASS(DlgNode)
 public:
  XML("@Type") emDlgNodeType Type = emDlgNodeType::Speech;
  XML("@Name") Str Name;
  Str Text;  // variants, parted by "||"
  List<Str> Links;
  Str VisibleScript;
  Str EnableScript;
  Str ExecuteScript;
  Str Sound;
  Str pAni;  // of the player's NPC
  Str pEffect;
  Str tAni;  // of the one talked to
  Str tEffect;
  Str Npc;  // who speaks: "[PLAYER]", "[TARGET]" or a name
  float Weigth = 1;
  int ShowHead = 1;
  float ShowDt = 30;  // milliseconds for each letter
  float x = 0;
  float y = 0;
  float fParam1 = 0;
  float fParam2 = 0;
  Str sParam1;
  Str sParam2;
  Str NodeClass;
  int HideDlg = 0;
  int GameStep = 0;

  bool CheckNodeCondition(OrNull<Tolvaran::Npc> player, OrNull<Thing> t);
  HIDDEN bool canBeChosen(Tolvaran::Npc* player, Thing* t);
};

class DlgDef : public NameDefBase {
  GAME_CLASS(DlgDef)
 public:
  List<Ref<DlgNode>> Nodes;  // as read
  int JustEditor = 0;
  XML("") Dict<Str, Ref<DlgNode>> mapNodes;
  XML("") Str ModName;

  DlgNode* GetNode(const Str& name) const { return mapNodes.get(name); }
  HIDDEN void indexNodes();  // once, after reading
  // Its maker tries it out: the scripts in its words run like its conditions, though its mod needn't be on.
  HIDDEN void allowScripts() const;
};

class DlgDefs : public Object {
  GAME_CLASS(DlgDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<DlgDef>> Defs;
};

class DlgMgr : public IManagerModule {
  GAME_CLASS(DlgMgr)
 public:
  static inline Ref<DlgMgr> Instance;
  static inline Dict<Str, Dict<Str, Ref<DlgDef>>> mapDlgs;  // by mod and name; the game's own under ""

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  void ResLoadDefs();
  // Loads the dialogues in the folder that the editors work on, which need not be a mod that is switched on.
  HIDDEN void loadEdited();
  DlgDef* GetDef(const Str& name, const Str& frommod = {}) const;
  void SetTempDef(const Str& name, DlgDef* def, const Str& frommod = {});
  void ExecuteNode(DlgNode* node, Npc* player, OrNull<Thing> target);
  List<Str> GetNodeList() const;  // classes of function nodes; null if there are none
  Ref<GLuaTable> GetNodeTable(const Str& name) const;
  static emLineResult CheckLink(emDlgNodeType from, emDlgNodeType FromExist, emDlgNodeType to);
};

}  // namespace Tolvaran
