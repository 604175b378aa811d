/*
 * Fixes one message number at compile time for whoever includes it.
 */
#pragma once

namespace Tolvaran::MessageId {

constexpr int MutationActs = 41001;

}  // namespace Tolvaran::MessageId
