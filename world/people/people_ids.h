#pragma once
// What the people and sects of the outer world bring about.
#include "story/events/event_ids.h"
#include "story/progress/achievement_ids.h"

namespace Tolvaran {

namespace EventId {
constexpr int InvitedGuest = 102;
constexpr int SectPicksAFight = 10019;
constexpr int SectRaids = 10020;
constexpr int SectMakesWar = 10021;
constexpr int SectThreatens = 10022;
constexpr int RevengeForAMember = 10079;
constexpr int TakenWithoutLeave = 10080;
constexpr int TakenWithLeave = 10081;
constexpr int SectOffended = 10082;
constexpr int ElderKilled = 29001;
constexpr int GatesClose = 29002;
constexpr int GatesOpen = 29003;
constexpr int GuestKilled = 29004;
constexpr int GuestReports = 29005;
constexpr int SeatReopens = 29008;
constexpr int VassalElderKilled = 29009;
}  // namespace EventId

namespace SecretId {
constexpr int Tribute = 1000;  // plus the sect
constexpr int Tracked = 1013;
constexpr int StayAbroad = 1014;
constexpr int ElderAbroad = 1015;
}  // namespace SecretId

namespace AchievementId {
constexpr int FirstTalk = 3103;
constexpr int FirstInvitation = 3106;
}  // namespace AchievementId

}  // namespace Tolvaran
