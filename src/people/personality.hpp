#pragma once

/// From gloomy and quiet to lively and quarrelsome.
enum class Personality { Kurai, Otonasii, Futu, Akarui, Kappatu, Kougeki };
