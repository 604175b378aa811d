/*
 * Numbers the DLCs from 0; _COUNT, last, bounds loops over them.
 */
#pragma once

namespace Tolvaran {

enum class DLC { Vorrel, Ombrak, Tessvar, Quillon, Drevan, Halvik, _COUNT };

}  // namespace Tolvaran
