#pragma once

namespace Tolvaran {

bool hasNames(const Str& file);  // one that a race names

}  // namespace Tolvaran
