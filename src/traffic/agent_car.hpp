#pragma once
#include "platform/ref.hpp"

#include <string>

class AgentController;
class Object;

/// A car of that kind that drives by itself wherever its agent is sent, with somebody at the wheel who looks like that one
/// of the cast. It is switched off at first.
Ref<Object> makeAgentCar(const std::string& path, const std::string& name, int looksLike, Ref<Object> folder);

/// Whether it drives itself, with its body at the wheel; off: somebody else may.
void letAgentDrive(const Object& car, bool on);

/// Gives any car a mind, and takes it away again.
Ref<AgentController> addAgent(Object& car);
void removeAgent(Object& car);
