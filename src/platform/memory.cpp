#include <malloc.h>

// Large pieces are taken and dropped all the time: saves, meshes, pictures. Giving them back to the system and
// asking again costs more than filling them, so the game keeps what it had, up to this much.
constexpr int Kept = 64 << 20;

static const bool keeps = mallopt(M_MMAP_THRESHOLD, Kept / 2) && mallopt(M_TRIM_THRESHOLD, Kept);
