#include "defs/dl_control.h"

#include "assets/tf_mgr.h"
#include "game/difficulty_mgr.h"
#include "game/enums/dlc.h"
#include "game/game_main.h"

namespace Tolvaran {

namespace {

struct Pack {
  const char* image;
  const char* luaFlag;
  const char* title;
};
constexpr Pack PACKS[] = {
    {"icon/temple-gate", "DLC_VORREL", "沃瑞尔"}, {"icon/pagoda", "DLC_OBRK", "翁布拉克"},
    {"icon/lotus-flower", "DLC_TSVR", "泰斯瓦"},  {"icon/mountains", "DLC_QLLN", "奎隆"},
    {"icon/yin-yang", "DLC_DRVN", "德雷文"},      {"icon/crossed-swords", "DLC_HALVIK", "哈尔维克"},
};

const Pack* find(DLC pack) { return pack >= DLC::Vorrel && pack < DLC::_COUNT ? &PACKS[int(pack)] : nullptr; }

}  // namespace

bool DLControl::IsDlcInstalled(DLC pack, const Test& isClosed) {
  const bool closed = isClosed ? isClosed(pack) : DefaultCheckClosedDLC(pack);
  if (!closed) return true;
  return GameMain::Instance && GameMain::Instance->TeachMode;  // teaching games have them all
}

bool DLControl::DefaultCheckClosedDLC(DLC pack) { return DifficultyMgr::ClosedDLC.Contains(pack); }

Str DLControl::GetDlcImage(DLC pack) { return find(pack) ? find(pack)->image : nullptr; }
Str DLControl::GetDlcLuaFlag(DLC pack) { return find(pack) ? find(pack)->luaFlag : nullptr; }
Str DLControl::GetDLCName(DLC pack) { return find(pack) ? TFMgr::Get(find(pack)->title) : nullptr; }

bool DLControl::IsDlcFile(const Str& path, Out<DLC> pack) {
  std::string lower = path.str();
  for (char& c : lower) c = c == '\\' ? '/' : c >= 'A' && c <= 'Z' ? c + 32 : c;
  const size_t settings = lower.rfind("/settings/");
  if (settings == lower.npos) return false;
  const std::string_view below = std::string_view(lower).substr(settings);
  const auto has = [&](const char* word) { return below.find(word) != below.npos; };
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
