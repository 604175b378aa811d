#pragma once

namespace Tolvaran {

// Words in place of a race, for which NpcMgr::GetRandomRace draws one
constexpr const char *AnyRace = "RANDOM", *AnyBeast = "RANDOMYAOGUAI";
inline bool isDrawnRace(const Str& name) { return name == AnyRace || name == AnyBeast; }

}  // namespace Tolvaran
