/*
 * Lists permission values from 0, so a zero-initialised one is All.
 */
#pragma once

namespace Tolvaran {

enum class g_emBuildingPermission { All, JustRoom, Worker, Disciple };

}  // namespace Tolvaran
