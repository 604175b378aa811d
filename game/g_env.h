#pragma once

namespace Tolvaran {

enum class DLC;

// Switches of the build and the machine; Settings/genv.txt may change some.
class GEnv : public Object {
  GAME_CLASS(GEnv)
 public:
  static constexpr int64_t PackVersion = 202507231154;
  static constexpr bool zipSaves = false;
  static constexpr bool ShowNoComment = true;
  static constexpr bool ForceLoadTranslate = true;
  static constexpr bool SDKDebugEnable = true;

  static bool get_useSDKLogin() { return !AccountAddress.empty(); }
  static bool get_EnableTest() { return testOption_ || testSetting_; }  // the developers' commands exist
  static bool get_supportsComputeShaders() { return false; }
  static bool get_supportsGPUInstancing() { return true; }
  static bool get_IsVulkan() { return false; }
  static bool get_UseUWA() { return false; }
  static Str get_DeviceIdentifier();

  static bool UseCombineTex;
  static bool UnLockGameMode;
  static bool NoItemLightRay;
  static bool NoLightObj;
  static int LodCountPerUpdate;
  static Str AmbientLight;
  static float LightScale;
  static float LightScale_Item;
  static float LightScale_Plant;
  static float LightScale_Build;
  static float LightScale_Npc;
  static Str WhiteSkyLight;
  static bool OldOk;
  GAMES_OWN static Str SupportAddress;  // named when saving or loading fails
  // Where players meet: pages, the names of chat groups, and the picture of a code that phones read. The menu shows a
  // button for each that is there.
  GAMES_OWN static Str ForumAddress, NewsAddress, FriendsAddress, TalkAddress, ChatGroups, ChatCode;
  // Of the services. Without them nobody signs in, and nothing is asked or sent.
  GAMES_OWN static Str AccountAddress;  // sign-in, saved games, stored files, statistics
  GAMES_OWN static Str NoticeAddress;
  GAMES_OWN static Str RepairAddress;   // the makers' lists and repairs
  GAMES_OWN static Str CommentAddress;  // comments and shared fights: "host:port"
  static Str DeveloperName;             // whose disciples come from nowhere
  static Set<DLC> InvalidDLC;

  static void ReadEnv();
  HIDDEN static void enableTest() { testOption_ = true; }  // until the program ends

 private:
  static inline bool testOption_ = false, testSetting_ = false;
};

}  // namespace Tolvaran
