/*
 * Languages whose order matters: a saved choice is read back as a number.
 */
#pragma once

enum class LanguageKey { English, Japanese, ChineseS };
