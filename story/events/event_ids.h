#pragma once
// Events of Settings/World/Events that the code names.
// A feature with a folder of its own adds its ids to this namespace in a header there.

namespace Tolvaran::EventId {

constexpr int NewMaster = 10003;
constexpr int EmptySeat = 10004;
constexpr int Desertion = 10010;
constexpr int FirstDisciple = 10011;
constexpr int Farewell = 10012;
constexpr int UnexpectedGuest = 10024;
constexpr int TeacherLeaves = 10025;
constexpr int Silence = 10027;
constexpr int EndOfTheSect = 10028;
constexpr int TeacherFalls = 10030;
constexpr int PerfectFengshui = 10031;
constexpr int HomeWithAWound = 10033;
constexpr int FeelsAtHome = 10034;
constexpr int LairAwakes = 10070;
constexpr int ToAnotherSect = 10076;
constexpr int TradeRoadCloses = 10078;
constexpr int TraderCalls = 10083;
constexpr int LostTrader = 10123;
constexpr int FinaleComes = 10133;

}  // namespace Tolvaran::EventId
