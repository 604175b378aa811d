#pragma once
#include "canvas.h"
#include "npc/population/face.h"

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

// Each hairdo is worn in several ways: dyed and, by ladies, who have few of them, adorned differently. Figures and
// portraits agree.
struct HairWay {
  Color young, trim, metal;
};
constexpr HairWay HAIR_WAYS[] = {{0x2b2730, 0xe04a58, 0xf0c050}, {0x8a5a34, 0xfff4f0, 0x58b890},
                                 {0x7c3024, 0x4a9ae0, 0xd8e0e4}, {0x27365c, 0xf4b23c, 0xd8402f},
                                 {0xb98a48, 0x4f9a5c, 0xc8403a}, {0x5e2c56, 0xffd45c, 0xd8e0e4},
                                 {0x22524a, 0xf08a9c, 0xf0c050}, {0x56687c, 0xd8483c, 0x58b890}};
static_assert(std::size(HAIR_WAYS) == Tolvaran::Face::HairWays);

}  // namespace Art
