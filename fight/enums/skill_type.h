#pragma once

namespace Tolvaran {

enum class SkillType { Normal, Event, Check };

}  // namespace Tolvaran
