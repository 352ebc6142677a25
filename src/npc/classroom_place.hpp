#pragma once

/// The classroom a character is in.
enum class ClassroomPlace { None, Kyositu1_1, Kyositu1_2, Kyositu2_1, Kyositu2_2, Kyositu3_1, Kyositu3_2 };
