#pragma once

#include <cstdint>

// Loaders answer int32_t; a negative one is a failure: test with < 0.
inline constexpr int32_t KVT_FAIL = int32_t(0x80004005);

// Load flags travel from caller to caller as plain numbers (1, 9, 0x10009, 0x2100FF ...). These bits act, all
// others mean nothing.
inline constexpr unsigned KVT_LM_GEOMETRY = 0x1;     // always done, whatever the flags
inline constexpr unsigned KVT_LM_TEXTURES = 0x10000; // load: pictures now, not at the first draw; unload: drop them
inline constexpr unsigned KVT_LM_MIPMAPS = 0x100000; // make mip maps
