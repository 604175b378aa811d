/*
 * Numbers the kinds of body part from Virtual, 0, to Any, 5.
 */
#pragma once

namespace Tolvaran {

enum class g_emBodyPartKind { Virtual, Bone, Organ, Flesh, Meridian, Any };

}  // namespace Tolvaran
