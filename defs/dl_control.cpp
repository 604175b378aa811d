/*
 * Answers whether a content pack counts in the current game, how it is presented, and which pack a
 * settings file belongs to. Image, flag, title and description come from one table through a
 * lookup that gives null outside its range, while the active state comes from the caller's test or
 * the packs closed for this game. Files are recognised by their path alone.
 */
#include "defs/dl_control.h"

#include "assets/tf_mgr.h"
#include "game/difficulty_mgr.h"
#include "game/enums/dlc.h"
#include "game/kinds_of_game.h"

namespace Tolvaran {

namespace {

struct Pack {
  const char* image;
  const char* luaFlag;
  const char* title;
  const char* brings;
};
// The number of a pack is its index here, so the entries must keep the order of the DLC
// enumeration.
constexpr Pack PACKS[] = {
    {"icon/temple-gate", "DLC_VORREL", "商路人情", "难度“逆天而行”可另选金仙挑战，那里会多出几条与买卖有关的难题。"},
    {"icon/pagoda", "DLC_OBRK", "江湖奇案", "各地会传出离奇的传闻，派弟子前去便可查探。"},
    {"icon/lotus-flower", "DLC_TSVR", "梦城神国",
     "修神道的弟子多一种丹药，服下便会营造神国。难度“逆天而行”可另选金仙挑战，那里还会多出几条与山水有关的难题。"},
    {"icon/mountains", "DLC_QLLN", "山中奇观", "花雨、鹿蜀过境、天狗食日，不时会遇上。"},
    {"icon/yin-yang", "DLC_DRVN", "命途多舛", "难度“逆天而行”可另选金仙挑战，那里会多出几条与门人命数有关的难题。"},
    {"icon/crossed-swords", "DLC_HALVIK", "四方强敌",
     "难度“逆天而行”可另选金仙挑战，那里会多出几条与各派、江湖有关的难题。"},
};

const Pack* find(DLC pack) { return pack >= DLC::Vorrel && pack < DLC::_COUNT ? &PACKS[int(pack)] : nullptr; }

}  // namespace

bool DLControl::IsDlcInstalled(DLC pack, const Test& isClosed) {
  // A test given by the caller replaces the player's choice entirely; the two aren't combined.
  const bool closed = isClosed ? isClosed(pack) : DefaultCheckClosedDLC(pack);
  if (!closed) return true;
  return inLesson();  // teaching games have them all
}

bool DLControl::DefaultCheckClosedDLC(DLC pack) { return DifficultyMgr::ClosedDLC.Contains(pack); }

Str DLControl::GetDlcImage(DLC pack) { return find(pack) ? find(pack)->image : nullptr; }
Str DLControl::GetDlcLuaFlag(DLC pack) { return find(pack) ? find(pack)->luaFlag : nullptr; }
Str DLControl::GetDLCName(DLC pack) { return find(pack) ? TFMgr::Get(find(pack)->title) : nullptr; }
Str DLControl::descriptionOf(DLC pack) { return find(pack) ? TFMgr::Get(find(pack)->brings) : nullptr; }

bool DLControl::IsDlcFile(const Str& path, Out<DLC> pack) {
  std::string lower = path.str();
  // Both kinds of slashes and capitals are made alike, for A to Z only, so "Mods\Settings\X" is
  // searched as "mods/settings/x".
  for (char& c : lower) c = c == '\\' ? '/' : c >= 'A' && c <= 'Z' ? c + 32 : c;
  // The last settings folder counts, so that a "dlc" in the folders above it decides nothing. A
  // path that begins with "Settings/" has no slash before it and belongs to no pack.
  const size_t settings = lower.rfind("/settings/");
  if (settings == lower.npos) return false;
  const std::string_view below = std::string_view(lower).substr(settings);
  const auto has = [&](const char* word) { return below.find(word) != below.npos; };
  // This must come first: "_dlc_halvik" contains "dlc" too and would otherwise be taken for
  // Vorrel.
  if (has("_dlc_halvik")) {
    pack = DLC::Halvik;
  } else if (has("dlc") || has("vorrel")) {
    pack = DLC::Vorrel;
  } else {
    return false;
  }
  return true;
}

}  // namespace Tolvaran

#include "defs/dl_control.inc"
