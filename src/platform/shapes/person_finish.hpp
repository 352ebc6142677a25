#pragma once
#include "platform/shapes/person_model.hpp"

namespace tailor {

/// Darkens corners that see little sky past the whole body, and takes their outline away.
void light(const std::vector<Model*>& models);

/// The same with fewer triangles: corners slide into their neighbours where it shows least.
Model simplified(const Model& model, int triangles);

}
