/*
 * Tells the modes in which a treasure or cloud is started.
 */
#pragma once

namespace Tolvaran {

enum class g_emFaBaoMode { None, Jie, Practice, Zhen, Boss, JointFabao };

}  // namespace Tolvaran
