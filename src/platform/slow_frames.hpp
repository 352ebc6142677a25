#pragma once

/// After a long frame the game catches up on so many seconds and lets the rest go: with few, it runs slower and is less work.
float mostCaughtUp();
void  setMostCaughtUp(float seconds);
