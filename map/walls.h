#pragma once

namespace Tolvaran {

class Thing;
class ThingsData;

bool isWall(Thing* thing);                       // or a rock that parts rooms like one
int wallsAt(const ThingsData& things, int key);  // up to two: one built, and a rock

}  // namespace Tolvaran
