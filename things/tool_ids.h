#pragma once

// Tools by the names of their definitions.
namespace Tolvaran::ToolId {

constexpr const char* Axe = "Item_SysAxe";
constexpr const char* Pickaxe = "Item_SysPickaxe";
constexpr const char* Sickle = "Item_SysSickle";
constexpr const char* Needles = "Item_SysAcupuncture";

}  // namespace Tolvaran::ToolId
