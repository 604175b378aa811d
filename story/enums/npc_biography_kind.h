#pragma once

namespace Tolvaran {

enum class NpcBiographyKind { Start, End, KeyEvet1, KeyEvet2, KeyEvet3, KeyEvet4, MajorEvnt };

}  // namespace Tolvaran
