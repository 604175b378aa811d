/*
 * Numbers the types of secret art; EsotericaDef::GetIcon indexes its icons by them.
 */
#pragma once

namespace Tolvaran {

enum class g_emEsotericaType { None, Fabao, Skill, Barrier, Dan, Refining, Gong, Art, _COUNT };

}  // namespace Tolvaran
