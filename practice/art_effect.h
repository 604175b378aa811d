#pragma once

namespace Tolvaran {

class EsotericaData;
class EsotericaDef;
class Npc;

// What a secret art does for who learns it, with all figures of its modifier.
Str effectOfArt(const EsotericaDef& art, EsotericaData* data = nullptr, Npc* npc = nullptr);

}  // namespace Tolvaran
