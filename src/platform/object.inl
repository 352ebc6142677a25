// Included by object.hpp.

template<class T> Ref<T> Object::add() {
    Ref<Component> made = add(completed<T>());
    return static_cast<T*>(made.get());
}

/// The component as a T, or null. The answer for each pair of types is looked up once.
template<class T> T* componentAs(Component* component) {
    if constexpr (std::is_same_v<T, Component>) return component;
    else {
        const Type& own = component->type();
        Type&       wanted = typeOf<T>();
        if (&own == &wanted) return static_cast<T*>(component);
        auto& known = own.derives(wanted);
        if (!known) known = dynamic_cast<T*>(component) ? 1 : 2;
        return known == 1 ? static_cast<T*>(component) : nullptr;
    }
}

template<class T> Ref<T> Object::get() const {
    for (auto& component : components_)
        if (T* found = component->dead() ? nullptr : componentAs<T>(component.get())) return found;
    return nullptr;
}

template<class T> std::vector<Ref<T>> Object::all() const {
    std::vector<Ref<T>> found;
    for (auto& component : components_)
        if (T* one = component->dead() ? nullptr : componentAs<T>(component.get())) found.push_back(one);
    return found;
}

template<class T> Ref<T> Object::inParents(bool inactive) const {
    for (const Object* at = this; at; at = at->parent_)
        if (inactive || at->active())
            if (auto found = at->get<T>()) return found;
    return nullptr;
}

template<class T> std::vector<Ref<T>> Object::allInParents(bool inactive) const {
    std::vector<Ref<T>> found;
    for (const Object* at = this; at; at = at->parent_)
        if (inactive || at->active())
            for (auto& one : at->all<T>()) found.push_back(one);
    return found;
}

template<class T> Ref<T> Object::inChildren(bool inactive) const {
    if (!inactive && !active()) return nullptr;
    if (auto found = get<T>()) return found;
    for (auto& child : children_)
        if (Object* below = child.get())
            if (auto found = below->inChildren<T>(inactive)) return found;
    return nullptr;
}

template<class T> std::vector<Ref<T>> Object::allInChildren(bool inactive) const {
    std::vector<Ref<T>> found;
    visit([&](const Object& object) {
        if (!inactive && !object.active()) return false;
        for (auto& component : object.components_)
            if (T* one = component->dead() ? nullptr : componentAs<T>(component.get())) found.push_back(one);
        return true;
    });
    return found;
}

/// Depth first, itself first; `look` says whether to go on below.
template<class Look> void Object::visit(Look&& look) const {
    if (!look(*this)) return;
    for (size_t i = 0; i < children_.size(); i++)
        if (Object* below = children_[i].get()) below->visit(look);
}
