#pragma once

/// The crew a character belongs to: members of one crew do not fight each other.
enum class EnemyType { None, YakuzaSuiren, YakuzaBotan, YakuzaC, YakuzaD, ZeimuA, ZeimuB };
