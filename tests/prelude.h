#pragma once
#include "core/prelude.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
