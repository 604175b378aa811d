#pragma once

namespace Tolvaran {

enum class Message_LocationType { None, Happen, Obj, SelectObj };

}  // namespace Tolvaran
