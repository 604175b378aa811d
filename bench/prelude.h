#pragma once
#include "core/prelude.h"

#include <benchmark/benchmark.h>
