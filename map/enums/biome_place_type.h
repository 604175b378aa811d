/*
 * Defines how biome places are laid, with None as zero.
 */
#pragma once

namespace Tolvaran {

enum class g_emBiomePlaceType { None, Cluster, Random, Replace, RandomReplace };

}  // namespace Tolvaran
