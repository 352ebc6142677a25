#include "platform/picture.hpp"

bool Material::has(const std::string& property) const {
    return floats.contains(property) || colours.contains(property) || pictures.contains(property);
}

Colour Material::colour(const std::string& name) const {
    auto found = colours.find(name);
    return found == colours.end() ? Colour{} : found->second;
}

float Material::number(const std::string& name) const {
    auto found = floats.find(name);
    return found == floats.end() ? 0 : found->second;
}

void Material::setColour(Colour colour, const std::string& name) { colours[name] = colour; version++; }
void Material::setNumber(const std::string& name, float value) { floats[name] = value; version++; }
void Material::setPicture(const std::string& name, TextureRef texture) { pictures[name].texture = std::move(texture); version++; }
void Material::setOffset(const std::string& name, Vec2 offset) { pictures[name].offset = offset; version++; }

MaterialRef Renderer::material(int index) {
    MaterialRef& used = at(shared, index);
    own_.resize(shared.size());
    MaterialRef& own = own_[static_cast<size_t>(index)];
    if (used && own != used) {
        own = std::make_shared<Material>(*used);
        if (!own->name.ends_with(" (Instance)")) own->name += " (Instance)";
        used = own;
    }
    return used;
}

void Renderer::setMaterial(MaterialRef material, int index) { at(shared, index) = std::move(material); }
