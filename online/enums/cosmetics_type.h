/*
 * The kinds of things that skins are for, numbered 0 to 5.
 */
#pragma once

namespace Tolvaran {

enum class g_emCosmeticsType { None, Building, LsAnimal, Horse, Item, Race };

}  // namespace Tolvaran
