#pragma once
// The messages of spirit beasts that have reached a limit.

namespace Tolvaran::MessageId {

constexpr int MindAtLimit = 34006;
constexpr int SenseAtLimit = 34007;
constexpr int ArtsAtLimit = 34008;
constexpr int CoreAtLimit = 34009;
constexpr int GuardAtLimit = 34010;

}  // namespace Tolvaran::MessageId
