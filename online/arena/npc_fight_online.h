#pragma once
#include "online/arena/npc_fight_records.h"

namespace Tolvaran {

// What has come from the service about players' disciples, by their codes. Who waits for it hears the event
// NpcFightOnline with "InfoReady", "FightLogReady" or "DataReady", and the code.
class NpcFightOnline : public Object {
  GAME_CLASS(NpcFightOnline)
 public:
  using Info = CommentNetworkDataForGetNpcFightData;
  using Log = List<Ref<CommentNetworkDataForGetNpcFightLog>>;

  static Str shareCodeOf(int record) { return formatText("{0:X}", record + FirstCode); }

  void SetNpcInfo(const Str& id, OrNull<Info> data);
  Info* GetNpcinfo(const Str& id) const { return info_.get(id); }
  void SetNpcFightLog(const Str& id, const Log& data);
  Log GetNpcFightLog(const Str& id) const { return logs_.get(id); }
  void SetNpcBodyData(const Str& id, const std::string& data);
  Str GetNpcBodyDataString(const Str& id) const;  // null if there is none, or none that can be read
  Task<> DownloadFile(Str id);
  void DownloadBodyData(const Str& id);

 private:
  static constexpr int FirstCode = 10000;

  void tell(const char* what, const Str& id);

  Dict<Str, Ref<Info>> info_;
  std::map<Str, std::string> bodies_;  // still packed
  Dict<Str, Log> logs_;
};

}  // namespace Tolvaran
