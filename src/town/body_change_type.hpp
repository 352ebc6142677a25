#pragma once

/// What a body's size can change to.
enum class BodyChangeType { Child };
