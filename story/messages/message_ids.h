/*
 * Gives names to the message numbers that code passes to AddMessage and RemoveMessage. A number
 * does nothing by itself: message_mgr.cpp looks up its attribute, which decides on text,
 * importance and removal, and a posted number without an attribute is logged and dropped. Zero is
 * not free for a message, since InitConfig skips a table row with that ID and puts the attribute
 * of the chronicles there.
 */
#pragma once
// Messages of Settings/Ui/NpcUIEvent that the code names.
// A feature with a folder of its own adds its ids to this namespace in a header there.

namespace Tolvaran::MessageId {

constexpr int FoodLow = 1;
constexpr int MedicineLow = 2;
constexpr int SummerCame = 4;
constexpr int WinterComes = 5;
// AddSpecialMessage raises the count of fights for this number and DoSpecial lowers it, so the
// fight music depends on it.
constexpr int RaidersComing = 6;
// Each one that gets posted is also handed to the stage as "attackers", even if it then merges
// with an older message.
constexpr int UnderAttack = 7;
constexpr int Fire = 8;
constexpr int WaitsAtTheGate = 9;
constexpr int Looting = 10;
constexpr int Robbed = 11;
constexpr int RareBeastNearby = 12;
constexpr int FellFromTheSky = 13;
// The branch is the brannum argument. splitBranches stores the branches in the order of the text,
// so the first one has index 0.
constexpr int SpiritPasses = 14;  // branch 0: it leaves, 1: it comes down
constexpr int JoinedOrLeft = 18;
constexpr int LowSpirits = 20;
constexpr int FeelingDeepens = 21;
constexpr int PeaceOfMindLost = 22;
constexpr int Down = 23;
constexpr int Died = 25;  // branch 1: still breathes
constexpr int RefusesToWork = 26;
constexpr int WorksAgain = 27;
constexpr int NoHuntingWeapon = 28;
constexpr int NoAxe = 29;
constexpr int NoPickaxe = 30;
constexpr int NoSickle = 31;
constexpr int SkillRose = 32;
constexpr int LostControl = 33;
constexpr int FoundationLaid = 34;
constexpr int BottleneckReached = 35;
constexpr int ThunderGathers = 36;
constexpr int BreakthroughForced = 37;
constexpr int TreasureRefined = 38;
constexpr int ElixirMade = 39;
constexpr int BecameApprentice = 40;
constexpr int Discontent = 41;
constexpr int BroughtThingsHome = 42;
constexpr int BreakthroughOver = 43;
constexpr int SignsInTheSky = 44;
constexpr int Hurt = 50;
constexpr int WoundWorse = 51;
constexpr int BodyPartLost = 52;
constexpr int GameSaved = 53;
constexpr int Withers = 54;
constexpr int SensesMonster = 55;
constexpr int TurnedIntoMonster = 56;
constexpr int MonstersComing = 57;
constexpr int MonsterAppeared = 58;
constexpr int FoundSomething = 60;
constexpr int ThunderOver = 61;
constexpr int BearsOnFengshui = 62;
constexpr int ChosenByTreasure = 63;
constexpr int EnteredInLibrary = 65;
constexpr int CaughtInObsession = 69;
constexpr int ObsessionLetGo = 71;
constexpr int StudiedInLibrary = 73;
constexpr int SpiritLeft = 74;
constexpr int MayComeToLife = 75;
constexpr int CameToLife = 76;
constexpr int SpiritFellAsleep = 77;
constexpr int CameByItself = 78;
constexpr int GrewNewPart = 79;
constexpr int FishOnTheHook = 83;
constexpr int Learned = 84;
constexpr int AttackGivenUp = 118;  // branch 0: the target flies, 1: no way leads to it
// Large gaps between numbers do no harm, because attributes are kept in a dictionary and looked up
// by key.
constexpr int FollowedIntoTheHills = 32001;
constexpr int BeastDidDamage = 32003;
constexpr int SpiritLostToThunder = 33001;
constexpr int TurnedBackByThunder = 33002;
constexpr int BeganToThink = 34002;
constexpr int BeastGrowingUp = 34003;
constexpr int BeastFullyGrown = 34004;
constexpr int BeastAsks = 34005;
constexpr int NewRecipe = 34200;
constexpr int TraderKilled = 40000;

}  // namespace Tolvaran::MessageId
