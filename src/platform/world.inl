// Included by world.hpp.

void logFailure(const Component& who, const char* what, const char* text);

template<class Call> bool World::guard(const Component& who, const char* what, Call&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& failure) {
        logFailure(who, what, failure.what());
    } catch (...) {
        logFailure(who, what, "an unknown failure");
    }
    return false;
}

template<class T> Ref<T> World::first(bool inactive) {
    for (auto& root : roots())
        if (Object* object = root.get())
            if (auto found = object->inChildren<T>(inactive)) return found;
    return nullptr;
}

template<class T> std::vector<Ref<T>> World::all(bool inactive) {
    std::vector<Ref<T>> found;
    for (auto& root : roots())
        if (Object* object = root.get())
            for (auto& one : object->allInChildren<T>(inactive)) found.push_back(one);
    return found;
}
