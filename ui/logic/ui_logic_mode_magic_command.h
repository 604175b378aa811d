#pragma once
// Aims a magic that a script carries out: at one target, at several, or at a shape of cells.
//   ChangeMode(g_emUILogicMode::MagicCommand, entry, false, {"Magic_Rain", caster})
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/target_mode.h"

namespace Tolvaran {

class MagicBase;
class MagicDef;
enum class g_emMagicTarget;

class UILogicMode_MagicCommand : public TargetMode {
  GAME_CLASS(UILogicMode_MagicCommand)
 public:
  Str magicname;
  Ref<MagicDef> magic;
  Ref<MagicBase> MagicClass;  // asked whether a target fits
  Ref<Thing> bind;            // who casts it, if anybody
  bool autoleave = true;

  UILogicMode_MagicCommand() { Mode = g_emUILogicMode::MagicCommand; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void ChangeSelectMode(g_emSelectMode mode) override;
  g_emThingType GetThingType() override;
  bool CheckThing(int key, OrNull<Thing> t) override;
  void Apply2Thing(int key, OrNull<Thing> t) override;
  void OnApplyFinish(bool did) override;
  void DoSelectGrids() override;
  HIDDEN ModeButtons buttons() override;

  bool SetCheckKey(int key, OrNull<Thing> t);
  bool ToCheckThing(Thing* t);
  void AddSelectThing(int key, OrNull<Thing> thing);
  void DoSelect(int key, int count, OrNull<Thing> t);  // key -1: the cell that is pointed at
  Commands DoThings(const Picks& list) override;
  void RemoveSelect(Thing* thing = nullptr) override;

 private:
  Thing* source() const override { return bind; }
  bool wants(g_emMagicTarget flag) const;
  bool meetsDemands(int key, Thing* t) const;
  Thing* GetThing(int key, bool& accepted);
  void DidApply(const List<int>& ids, bool isthing);

  Commands commands = Commands::make();
  Str checkmsg;  // of the script, shown once
};

}  // namespace Tolvaran
