#pragma once

namespace Tolvaran {

class Thing;

bool blocksWorkSpace(const Thing* thing);  // nobody can work where it stands

}  // namespace Tolvaran
