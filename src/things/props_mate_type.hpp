#pragma once

/// What props can be made of. Saved sets know them by their numbers, so the gaps stay.
enum class PropsMateType {
    None, InterRockA, Concrete01, Tile01, Tile02, Tile04, WallGaiheki01, MarbleDairiseki, CarpetJuutan01, CarpetJuutan09, CarpetCotton, GravelJari,
    WoodMokume03, WoodMokume04, botu0, botuA, botuB, BlockGaiheki03, BlockGaiheki03_02, botuC, GlassA, GrassKakine, GrassJimen, SandJimen02,
    AsphaltJimen04, Metalic, Plastic, SolarPanel, Normal
};
