#pragma once
#include "shapes/person_figure.hpp"

namespace tailor {

/// Darkens corners that see little sky past the whole body, and takes their outline away.
void light(const std::vector<Model*>& models);

/// The same with fewer triangles: corners slide into their neighbours where it shows least, standing and seated.
Model simplified(const Model& model, const Figure& figure, int triangles);

}
