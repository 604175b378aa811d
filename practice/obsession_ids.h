#pragma once
// What a mind may cling to. GameDefine::sObsessionMindDatas tells the rest.

namespace Tolvaran::ObsessionId {

constexpr int Slaughter = 0;
constexpr int Despair = 1;
constexpr int Greed = 2;
constexpr int Pleasure = 3;
constexpr int Pride = 4;
constexpr int Compassion = 5;
constexpr int Anxiety = 6;
constexpr int Gloom = 7;

}  // namespace Tolvaran::ObsessionId
