#pragma once
#include <numeric>
#include <stdexcept>
#include <vector>

/// An array of any number of dimensions; the last index runs fastest.
template <class T>
struct ManySided {
    std::vector<size_t> sizes;
    std::vector<T>      items;
};

/// A new array with one size a dimension. The first items stay, in the order in which they lie.
template <class T>
ManySided<T> ResizeArray(const ManySided<T>& arr, const std::vector<size_t>& newSizes) {
    if (newSizes.size() != arr.sizes.size())
        throw std::invalid_argument("newSizes: arr must have the same number of dimensions as there are elements in newSizes");
    ManySided<T> resized{newSizes, arr.items};
    resized.items.resize(std::accumulate(newSizes.begin(), newSizes.end(), size_t(1), std::multiplies<>()));
    return resized;
}
