/*
 * Sends each setting to one of two stores, MyPlayerPrefs for the machine and GlobleDataMgr for the
 * player, and tells which names scripts may set. get falls back to the usual value while there is
 * no GlobleDataMgr; set and forget need one for a setting of the player.
 */
#include "save/player_settings.h"

#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "core/script/faults.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"

namespace Tolvaran {

int PlayerSetting::get() const {
  if (ofMachine) return MyPlayerPrefs::GetInt(key, usual);
  return GlobleDataMgr::Instance ? GlobleDataMgr::Instance->GetInt(key, usual) : usual;
}

void PlayerSetting::set(int value) const {
  ofMachine ? MyPlayerPrefs::SetInt(key, value) : GlobleDataMgr::Instance->SetInt(key, value);
}

void PlayerSetting::forget() const {
  ofMachine ? MyPlayerPrefs::DeleteKey(key) : GlobleDataMgr::Instance->DeleteKey(key);
}

bool PlayerSettings::maySet(const Str& name) {
  if (!ScriptActs::now() || !Faults::afterMods || PlayersRecord::isKeptByScripts(name.sv())) return true;
  KLog::Warn("{0} is for the player to set; the names of what scripts keep begin with \"Mod.\"", name);
  return false;
}

}  // namespace Tolvaran
