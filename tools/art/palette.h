#pragma once
#include "canvas.h"

// The colours that the interface keeps to.
namespace Art {

constexpr Color INK = 0x2b2420, INK_SOFT = 0x6a5a4c, PAPER = 0xf5ecd8, PAPER_DARK = 0xe6d8b8, RED = 0xa83a2b,
                RED_DARK = 0x74221a, JADE = 0x3f7565, JADE_DARK = 0x24493f, JADE_LIGHT = 0x8fbfa8, GOLD = 0xd9b878,
                GOLD_DARK = 0x8f6f3c, NIGHT = 0x171d20, WHITE = 0xfff8e8;

constexpr const char* HAND = "LXGW WenKai";                // the interface's own font
constexpr const char* BRUSH = "KouzanBrushFont";           // seals
constexpr const char* RUNNING = "KouzanBrushFontGyousyo";  // the game's title

// Fibres and soft clouds of handmade paper, to be multiplied onto a surface. One for each thread.
cairo_surface_t* paperGrain();

}  // namespace Art
