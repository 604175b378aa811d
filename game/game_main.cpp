#include "game/game_main.h"

#include "core/text/unicode.h"

namespace Tolvaran {

Ref<GameMain> GameMain::Instance;

int GameMain::HashText(const Str& text) {
  uint32_t a = 5381, b = 5381;
  std::u16string units = toUtf16(text);
  for (size_t i = 0; i < units.size() && units[i]; i += 2) {
    a = (a * 33) ^ units[i];
    if (i + 1 == units.size() || !units[i + 1]) break;
    b = (b * 33) ^ units[i + 1];
  }
  return int(a + b * 1566083941u);
}

void GameMain::Awake() { LATER("the start of a game"); }
void GameMain::FixedStep(float) { LATER("the game's steps"); }
void GameMain::Frame(float) { LATER("the game's frames"); }
void GameMain::OnDestroy() { Instance = nullptr; }
Task<> GameMain::Begin() { co_return; }
Task<> GameMain::GameStart(bool) { co_return; }
void GameMain::DoGameEnd() { LATER("the end of the story"); }
float GameMain::GetFPS() const { return 0; }
bool GameMain::get_NoFog() const { return _NoFog; }
float GameMain::get_MaxSpeed() { return 3; }

}  // namespace Tolvaran

#include "game/game_main.inc"
