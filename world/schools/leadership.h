#pragma once

namespace Tolvaran {

class Npc;

// What somebody brings along for the leadership of the sect
struct Leadership {
  float charisma, socializing, realm;

  explicit Leadership(Npc& npc);
  int sum() const { return int(charisma + socializing + realm); }
};

// Effects on those whose halls are more than they can lead
constexpr const char* HallMasterOverburdened = "Modifier_Sys_TangZhuDebuff";
constexpr const char* SectMasterOverburdened = "Modifier_Sys_ZangMenDebuff";

}  // namespace Tolvaran
