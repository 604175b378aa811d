/*
 * Names the achievement numbers that code passes to AchievementMgr::unlock and isUnlocked. Each
 * must match an ID in the table, because UnLockAchievement logs an error and unlocks nothing for a
 * number it can't find. The number is also part of the key in the player's record,
 * Achievement_ID_2000 for Flawless, so a changed number loses sight of what players have already
 * reached.
 */
#pragma once
// Achievements of Settings/World/Achievement.txt that the code names.
// A feature with a folder of its own adds its ids to this namespace in a header there.

namespace Tolvaran::AchievementId {

// Two names with the same number would share one unlock.
constexpr int Flawless = 2000;
constexpr int TwelfthGrade = 2001;
constexpr int SureBrush = 2002;
constexpr int WhatAWaste = 2003;
constexpr int UnderHeavensLightning = 2004;
constexpr int TheWayEndsHere = 2005;
constexpr int StruckNotSlain = 2006;
constexpr int OneStepHigher = 2007;
constexpr int Founder = 2008;
constexpr int SchoolOfOnesOwn = 2009;
constexpr int GrottoHeaven = 2010;
constexpr int MasterAndPupil = 2011;
constexpr int HandedDown = 2012;
constexpr int Unrequited = 2013;
constexpr int CompanionsOnTheWay = 2014;
constexpr int OfOneHeart = 2015;
constexpr int NotForMe = 2016;
constexpr int DemonWithin = 2017;
constexpr int CastOut = 2018;
constexpr int DeepInTheRock = 2019;
constexpr int BestNotMentioned = 2020;
constexpr int AnythingWillDo = 2021;
constexpr int ChangeOfSkin = 2022;
constexpr int PhoenixFalls = 2025;
constexpr int SpiritPlant = 2045;
constexpr int GiftOfTheEarth = 2046;
constexpr int BalefulGrowth = 2047;
constexpr int GiantSlayer = 2050;
constexpr int Husbandry = 2051;
constexpr int SomethingStirs = 2052;
// Gaps like this one, from 2052 to 3000, do no harm, since the manager looks numbers up as plain
// keys. They just have to be above 0, as Init skips other rows.
constexpr int LibraryBegins = 3000;
constexpr int ForThoseToCome = 3001;
constexpr int StudiedInLibrary = 3002;
constexpr int PromisingStart = 3007;
constexpr int MadeAnew = 3008;
constexpr int Uninvited = 3017;
constexpr int FirstNode = 3061;
constexpr int Diagram = 3062;
constexpr int InFormation = 3063;
constexpr int OldFormation = 3064;
constexpr int OpenForBusiness = 3077;
constexpr int EmptyPurse = 3078;
constexpr int BadForBusiness = 3079;
constexpr int HelpingHand = 3082;
constexpr int JustTheThing = 3084;
constexpr int Weakness = 3104;
constexpr int OpenHeart = 3105;
constexpr int Clue = 3107;
constexpr int FullGrown = 3112;
constexpr int FirstThought = 3113;
constexpr int StrangeBeast = 3152;
constexpr int ThatIsNoFish = 3158;
constexpr int LakeDweller = 3159;
constexpr int LuckyCatch = 3160;
constexpr int EveryFish = 3161;
constexpr int BigOne = 3162;

}  // namespace Tolvaran::AchievementId
