#pragma once

namespace Tolvaran {

constexpr float ArtEquipValue = 1.2f;  // what is worn gives a fifth more than the whole if it is a work of art

}  // namespace Tolvaran
