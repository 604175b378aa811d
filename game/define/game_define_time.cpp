/*
 * Holds fixed lists for seasons, hours, formation slots, camera filters and starting characters.
 * Most are read by position, so inserting or reordering entries changes what existing numbers
 * mean. Text shown to players mostly passes through translated as the lists are built.
 */
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "work/enums/time_planning.h"

namespace Tolvaran {

// -- Time, world, files

const List<int> GameDefine::MAPSIZES{96, 128, 192};
// The blank first entry makes the seasons count from 1 to 4.
const List<Str> GameDefine::sessontxt = translated(List<Str>{"", "春", "夏", "秋", "冬"});
// Position 0 is blank, so the twelve names use 1 to 12, the same numbers that Time2ChineseTime
// computes: hour 11 gives 7, the noon name.
const List<Str> GameDefine::ChineseTimeTxt{"", "子", "丑", "寅", "卯", "辰", "巳", "午", "未", "申", "酉", "戌", "亥"};
const Dict<g_emTimePlanning, Str> GameDefine::TimePlanTxt =
    translated(Dict<g_emTimePlanning, Str>{{g_emTimePlanning::Eat, "(吃饭)"},
                                           {g_emTimePlanning::Practice, "(练功)"},
                                           {g_emTimePlanning::Sleep, "(睡觉)"},
                                           {g_emTimePlanning::None, ""}});

// -- Formations

const List<int> GameDefine::ZHEN_SLOT_VALUE_TO_IDX{0, 1, 2, 5, 4, 3};
const List<int> GameDefine::ZHEN_SLOT_IDX_TO_VALUE{0, 1, 2, 5, 4, 3};
// Steps to the six neighbours on a hexagonal grid, in order around the centre. Entries three apart
// are opposite, as with {1, 1} and {-1, -1}.
const List<List<int>> GameDefine::ZHEN_AROUND_KEY{{0, 1}, {1, 1}, {1, 0}, {0, -1}, {-1, -1}, {-1, 0}};

// -- Display and new games

const List<float> GameDefine::BuildingLODScale{0.8f, 0.4f};
const List<float> GameDefine::PlantLODScale{0.8f, 0.4f};
const List<float> GameDefine::ItemLODScale{1};
const Vec2 GameDefine::CAMERA_DISTANCE{4, 20};
// Rows pair a display name with a resource path; both pass through translated.
const List<List<Str>> GameDefine::CameraEffect = translated(List<List<Str>>{{"无滤镜", ""},
                                                                            {"岁月", "Camera/1800"},
                                                                            {"铭记", "Camera/Brannan"},
                                                                            {"幽冥", "Camera/Haunted"},
                                                                            {"水墨", "Camera/Inkwell"},
                                                                            {"人间", "Camera/Kelvin"},
                                                                            {"红尘", "Camera/Mexico"},
                                                                            {"缥缈", "Camera/Morning"},
                                                                            {"古卷", "Camera/Parchment"},
                                                                            {"日升", "Camera/Rise"},
                                                                            {"夏意", "Camera/Summer"},
                                                                            {"妙趣", "Camera/Wonder"}});
const List<Str> GameDefine::BGBGM{"bgmZF", "bgm2", "bgm4", "bgm15", "bgm13"};
const List<List<Str>> GameDefine::NewbeeNpcs =
    translated(List<List<Str>>{{"2", "秋", "思"}, {"1", "长孙", "山"}, {"1", "闻人", "玉"}, {"2", "隋", "文烟"}});

}  // namespace Tolvaran
