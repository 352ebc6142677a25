#pragma once
#include "people/body/is_rendered.hpp"
#include "platform/object.hpp"

/// The part of a body that knows whether some camera has it in view.
inline Ref<IsRendered> viewOf(const Object& body) {
    auto mesh = body.find("Mesh");
    return mesh ? mesh->get<IsRendered>() : Ref<IsRendered>();
}
