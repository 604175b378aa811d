#pragma once

namespace Tolvaran {

enum class emSkillState { Sing, Cast, CastEnd };

}  // namespace Tolvaran
