#pragma once
#include "platform/object.hpp"
#include "platform/sound.hpp"

#include <functional>
#include <string>

/// Content by key that may still be far away. What the game comes with is found first; anything else is fetched once, from
/// where the deployment's setting "content" says, and kept among what can be made again.
namespace remote_content {

bool exists(const std::string& key);                       ///< on this machine already
/// The answer comes in a later frame; none if it cannot be had.
void object(const std::string& key, std::function<void(Ref<Object>)> then);
void clip(const std::string& key, std::function<void(ClipRef)> then);
void forget(const std::string& key);                       ///< it is fetched again when it is next needed
void forgetAll();

}
