#pragma once

/// Charms that work for some hours.
enum class CharmType { RecoverUp, DamageDown, LikabilityUp, Barrier };
