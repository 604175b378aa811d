/*
 * Numbers the states of a node; a zeroed one is none, not yet processing.
 */
#pragma once

namespace Tolvaran {

enum class NodeState { none, processing, success, fail };

}  // namespace Tolvaran
