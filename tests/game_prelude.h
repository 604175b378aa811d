#pragma once
#include "game/prelude.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
