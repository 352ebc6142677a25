#pragma once

/// The build of a body's skeleton: held and worn things are fitted to it.
enum class BoneType { Normal, NormalHandBig, NormalHandS, NormalHipUp, NormalSlim, NewBoneTekubi, NewBone2020 };
