#pragma once

class Wayfarer;

/// Told to (`WaitMode`), or kept by what it sits or lies in, by who holds it or who rides on it. Whoever waits neither follows
/// anybody nor goes on with their day.
bool waits(const Wayfarer& who);
