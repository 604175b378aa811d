/*
 * Reads the boss fight drivers from Settings/Fight/Driver and hands them out by name; InitConfig
 * has to run before GetDef can find any.
 */
#include "fight/fight_driver_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "game/game_watch.h"

namespace Tolvaran {

Str FightDriverMgr::get_Desc() const { return TFMgr::Get("神兽灵智"); }

void FightDriverMgr::InitConfig() {
  // Drivers already loaded are kept, unless the settings are to be read anew.
  if (drivers && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<FightDriverDefs>("Settings/Fight/Driver", drivers,
                                                  {.each = [](FightDriverDef* def, auto) {
                                                    // Each skill is told its place, counted from 0: the
                                                    // first skill of the second stage gets stage 1 and
                                                    // index 0.
                                                    for (int s = 0; s < def->Stages.Count(); ++s)
                                                      for (int i = 0; i < def->Stages[s]->Skills.Count(); ++i) {
                                                        def->Stages[s]->Skills[i]->stage = s;
                                                        def->Stages[s]->Skills[i]->index = i;
                                                      }
                                                  }});
  KLog::Dbg("load FightDrivers :{0}", drivers.Count());
}

// An unknown name is logged and gives null, so callers must check.
FightDriverDef* FightDriverMgr::GetDef(const Str& name) {
  FightDriverDef* def = DefsLoader::GetDef(name, drivers);
  if (!def) KLog::Err("cant find feature:{0}", name);
  return def;
}

}  // namespace Tolvaran

#include "fight/fight_driver_mgr.inc"
