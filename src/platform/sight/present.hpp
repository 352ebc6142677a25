#pragma once
#include <vector>

/// All of a kind that are switched on now, for those who go through them every frame. Each knows its own place in the list.
template<class T> class Present {
public:
    static const std::vector<T*>& all() { return list(); }
    static size_t changes() { return count(); }      ///< how often somebody came or went
    static void join(T& one) {
        count()++;
        one.place_ = static_cast<int>(list().size());
        list().push_back(&one);
    }
    static void leave(T& one) {
        count()++;
        T* last = list().back();
        last->place_ = one.place_;
        list()[static_cast<size_t>(one.place_)] = last;
        list().pop_back();
        one.place_ = -1;
    }

private:
    static size_t& count() {
        static size_t changes = 0;
        return changes;
    }
    static std::vector<T*>& list() {
        static std::vector<T*> present;
        return present;
    }
};
