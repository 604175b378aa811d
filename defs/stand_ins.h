#pragma once
// The definitions that take the place of those that a save or a mod names and nobody has any more.

namespace Tolvaran::StandIn {

constexpr const char* Usual = "SYS_LOST";
constexpr const char* Formation = "Sys_Lost";  // also of their nodes, slots and suits
constexpr const char* Place = "_LOSTPALCE";

}  // namespace Tolvaran::StandIn
