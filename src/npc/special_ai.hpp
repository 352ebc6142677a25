#pragma once

/// Ready behaviours that a character may start with.
enum class SpecialAI { None, Shiro_KeraiL, Shiro_KeraiR };
enum class SpecialAITimetable { None, YouchienRun2Boy };
