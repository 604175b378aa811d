/*
 * Lets one random animal within the camera's view be heard, then waits 5 to 14 before the next
 * try.
 */
#include "view/sound/animal_voices.h"

#include "core/text/unicode.h"
#include "engine/app/random.h"
#include "engine/assets/assets.h"
#include "engine/visual/camera.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "view/map/places.h"
#include "view/map/sight.h"
#include "view/npc/npc_view.h"
#include "view/sound/map_sounds.h"

namespace Tolvaran {

using namespace Engine;

Str AnimalVoices::of(std::string_view kind) {
  constexpr std::pair<const char*, const char*> Kin[] = {
      {"dragon", "dragon"}, {"dog", "dog"}, {"fox", "fox"}, {"doe", "deer"}, {"snake", "snake"}};
  std::string name = lowerCase(kind);
  // The loop goes on after a match, but no voice contains another part: "Doe" becomes "deer" and
  // stays so.
  for (auto [part, voice] : Kin)
    if (name.find(part) != std::string::npos) name = voice;
  Str path = "sound/voice/" + name;
  // The path goes back without its number, and MapSounds::play picks one.
  return Assets::sound(path + "1") ? path : Str();
}

void AnimalVoices::update() {
  constexpr float Farthest = 14;  // size of the camera
  static float silence = 5;
  Camera* camera = Camera::main();
  // The countdown stands last, so it rests while the camera is missing or too far out.
  if (!camera || camera->size > Farthest || (silence -= Sight::gameDelta()) > 0) return;
  // Drawn before the search, so a view without voices isn't searched again in the next frame.
  silence = Random::range(5.f, 14.f);
  Rect seen = camera->view().seen();
  std::vector<std::pair<Npc*, Str>> heard;
  for (auto& npc : NpcView::Between({seen.x, seen.y, 0}, {seen.right(), seen.bottom(), 0})) {
    if (!npc->get_IsAlive() || npc->get_IsSmartRace() || !npc->get_Race()) continue;
    if (Str voice = of(npc->get_Race()->GetMod(npc->get_Sex()).sv()); !voice.empty()) heard.emplace_back(npc, voice);
  }
  if (heard.empty()) return;
  auto& [animal, voice] = heard[size_t(Random::range(0, int(heard.size())))];
  MapSounds::play(voice, toPicture(animal->get_ViewPos()), 0.6f);
}

}  // namespace Tolvaran
