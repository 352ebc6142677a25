#pragma once

/// Sounds that a mouth can show.
enum class MouthKana {
    n, a, i, u, e, o,
    ka, ki, ku, ke, ko, sa, si, su, se, so, ta, ti, tu, te, to, na, ni, nu, ne, no,
    ma, mi, mu, me, mo, pa, pi, pu, pe, po, ya, yu, yo, ba, bi, bu, be, bo, wa, wi, wu, we, wo, ng,
    ra, ri, ru, re, ro, ga, gi, gu, ge, go, da, di, du, de, do_
};
