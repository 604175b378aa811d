#pragma once

namespace Tolvaran {

// One choice of the settings window. Where it is a switch, 1 is on.
struct PlayerSetting {
  const char* key;
  int usual;               // until the player has chosen
  bool ofMachine = false;  // in place of the player

  int get() const;
  bool on() const { return get() > 0; }
  void set(int value) const;
  void forget() const;
};

namespace PlayerSettings {

// Whether the value of this name may change now. The player's settings stay as he has left them, whatever scripts of
// mods do; these may keep values of their own beside them, whose names begin with "Mod.".
bool maySet(const Str& name);

inline constexpr PlayerSetting AutoSave{"AutoSave", 1};
inline constexpr PlayerSetting CameraEffect{"CameraEffect", 0};
inline constexpr PlayerSetting CloseTeachVoice{"CloseTeachVoice", 0, true};
inline constexpr PlayerSetting FightRenderless{"FightRenderless", 2};
inline constexpr PlayerSetting GraphicsQuality{"GraphicsQuality", 1, true};
inline constexpr PlayerSetting HideNpcShow{"HideNpcShow", 1};
inline constexpr PlayerSetting HideRoof{"HideRoof", 1};
inline constexpr PlayerSetting LightOpen{"LightOpen", 1};
inline constexpr PlayerSetting MainTitleShow{"MainTitleShow", 1};
inline constexpr PlayerSetting MapMouseIcon{"MapMouseIcon", 1};
inline constexpr PlayerSetting MaxFPS{"MaxFPS", 1, true};
inline constexpr PlayerSetting MaxSpeed{"MaxSpeed", 0};
inline constexpr PlayerSetting MemoryBubble{"MemoryBubble", 1};
inline constexpr PlayerSetting NpcHeadMode{"NpcHeadMode", 1};
inline constexpr PlayerSetting NpcSortType{"NpcSortType", 0};
inline constexpr PlayerSetting OpenNpcEffect{"OpenNpcEffect", 1};
inline constexpr PlayerSetting OpenTopSpeedMode{"OpenTopSpeedMode", 0};
inline constexpr PlayerSetting ShowBuildLine{"ShowBuildLine", 0};
inline constexpr PlayerSetting ShowLingAdd{"ShowLingAdd", 0};
inline constexpr PlayerSetting ShowMiniTask{"ShowMiniTask", 1};
inline constexpr PlayerSetting ShowNpcHud{"ShowNpcHud", 1};
inline constexpr PlayerSetting ShowTime{"ShowTime", 0};
inline constexpr PlayerSetting ShowTitleHud{"ShowTitleHud", 1};
inline constexpr PlayerSetting TemperatureFormat{"TemperatureFormat", 0};
inline constexpr PlayerSetting UIPauseGame{"UIPauseGame", 1};
inline constexpr PlayerSetting UITargetSelect{"UITargetSelect", 1};

}  // namespace PlayerSettings

}  // namespace Tolvaran
