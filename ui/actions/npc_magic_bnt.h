#pragma once
// The button of one magic. There is one for each magic; it holds the costs of whoever was asked about last.
#include "ui/actions/thing_ui_action_bnt_base.h"

namespace Tolvaran {

class Command;
class ItemCostData;
class MagicDef;
class MagicExtraCost;
class Npc;

class NpcMagicBnt : public ThingUIActionBntBase {
  GAME_CLASS(NpcMagicBnt)
 public:
  Ref<MagicDef> def;
  float CostLing = 0, CostAge = 0, CostGong = 0, CostLingMax = 0, CostFaith = 0;
  Ref<MagicExtraCost> ECost;
  List<Ref<ItemCostData>> ItemCost;
  Str CMD;

  explicit NpcMagicBnt(MagicDef* magic = nullptr);
  static NpcMagicBnt* GetBntData(const Str& magic, Npc* npc);  // null for an unknown one
  static void Clear();

  bool CheckVaild(Thing* thing, AreaBase* area = nullptr) const;
  bool CheckEnable(Thing* thing, AreaBase* area = nullptr) const;
  void DoAct(Thing* thing, AreaBase* area = nullptr) const;
  Str GetCostDesc(Npc* npc) const;  // lines to stand under the description

  static bool CheckSpecialCost(const Str& magicname);
  static bool CheckSpecialCost(const Str& magicname, Out<Str> txt);
  static void MakeCountString(Out<Str> txt, const Str& thingName, int rcount, int count);
  static int get_cuiCostCount();

 private:
  void InitBntData(Npc* npc);
  List<Ref<Command>> casts(Thing* thing) const;  // that are ordered
  List<Vec3> targets(Thing* thing) const;
  void castWithoutTarget(Npc* npc) const;
};

}  // namespace Tolvaran
