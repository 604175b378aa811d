/*
 * Offers the list from which the shader table is filled.
 */
#pragma once
#include "engine/draw/shader.h"

namespace Tolvaran::Engine {

std::vector<Shader> builtInShaders();

}  // namespace Tolvaran::Engine
