#pragma once
// Effects round somebody who practises or wards off blows. An element's effect is BeforeElements plus its number.

namespace Tolvaran::EffectId {

constexpr int ShieldBeforeElements = 90000;
constexpr int FirstPlainShield = 90007;
constexpr int UsualShield = 90011;
constexpr int FloweryShield = 90012;
constexpr int SittingBeforeElements = 90019;

}  // namespace Tolvaran::EffectId
