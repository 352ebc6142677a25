#pragma once

/// The plates of the sushi shop.
enum class SushiPlate { Tokujou, Jou, Nami, WasabiYamamori, WasabiGunkan, SakanaHone };
