#pragma once
#include "core/tasks/task.h"
#include "online/arena/npc_fight_online.h"

namespace Tolvaran {

class IWebRequest;
class Npc;

// Sends the player's disciples to the service, and brings those of others onto the map. Nothing answers at once:
// whoever asks gives a callback, which isn't called any more when the map has been left.
class RPGOnlineFightNpc : public Object {
  GAME_CLASS(RPGOnlineFightNpc)
 public:
  Str randomFightNpcID;  // the code of the last opponent that the service proposed
  bool waitRandomFightNpc = false;

  void UploadNpc(Npc* npc, const Action<Npc*, Str>& callback);  // hears the code, null if it failed
  void RandomNearPowerNpc(OrNull<Npc> npc, const Action<Str>& callback);
  NpcFightOnline::Info* GetNpcInfo(const Str& shareCode) const;
  // The callback hears the NPC, or null and 1 if nobody has this code.
  void DownloadAndCreateRandomNpc4Cs(const Str& shareCode, int key, const Action<Npc*, int>& callback);
  void DownloadAndCreateRandomNpc(int key) { DownloadAndCreateRandomNpc4Cs(randomFightNpcID, key, {}); }
  void DownloadAndCreateRandomNpc(const Str& shareCode, int key, const Action<Npc*, int>& callback = {}) {
    DownloadAndCreateRandomNpc4Cs(shareCode, key, callback);
  }
  HIDDEN void begins(const Str& shareCode) { begun_ = shareCode; }  // the player fights this one
  // Scripts tell how it has ended. Only what was begun is reported, and once.
  void UploadFightResult(OrNull<Npc> npc, const Str& target_shareCode, int rs, int fighttype);  // rs 1: npc won
  void GetFightLog(const Str& shareCode, bool forceRequest, const Action<Str, NpcFightOnline::Log>& callback);
  Npc* GetOriNpc(OrNull<Npc> npc) const;  // the member of the party for whom a copy stands

 private:
  Str begun_;
  bool isOver() const;
  Task<> upload(Ref<Npc> npc, Action<Npc*, Str> callback);
  Task<> findOpponent(float power, Str code, Action<Str> callback);
  Task<> fetch(Str shareCode, int key, Action<Npc*, int> callback);
  Task<> report(Ref<Npc> npc, Str target, int rs, int fighttype);
  Task<> fetchLog(Str shareCode, Action<Str, NpcFightOnline::Log> callback);
  Npc* arrive(const Str& shareCode, int key);
};

}  // namespace Tolvaran
