#pragma once

/// How wide the picture is drawn: 800, 1024, 1280 or 1920 pixels.
enum class ResolutionQuality { Low, Middle, High, Vhigh };
