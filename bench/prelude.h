#pragma once
#include "game/prelude.h"

#include <benchmark/benchmark.h>
