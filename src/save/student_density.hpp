#pragma once

/// How many pupils the school shows.
enum class StudentDensity { Max, Many, Normal, Few, VeryLittle };
