#pragma once

namespace Tolvaran {

enum class emMutationState { Stop, CheckConditionOnly, Normal };

}  // namespace Tolvaran
