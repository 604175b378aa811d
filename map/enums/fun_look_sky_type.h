/*
 * Names what one may look at, with None as zero.
 */
#pragma once

namespace Tolvaran {

enum class g_emFunLookSkyType { None, Room, SunRise, SunDown, Moon, Star, Cloud, Sky, Rain, Snow, ReadBook, Dance };

}  // namespace Tolvaran
