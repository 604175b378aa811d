/*
 * Chooses between Celsius and Fahrenheit for temperatures.
 */
#pragma once

namespace Tolvaran {

enum class TemperatureFormat { Celsius, Fahrenheit };

}  // namespace Tolvaran
