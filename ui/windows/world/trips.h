#pragma once

namespace Tolvaran {

inline constexpr float VisitSeconds = 120;

// Asks who goes, and for a trip how often; then gives the orders.
void sendDisciples(const Str& place, bool stay);

}  // namespace Tolvaran
