#pragma once

/// The small effects that the game makes.
enum class ParticleKind {
    Heart, Anger, Fun, ArrowUp, ArrowDown, FaceSmile, FaceAngry, ZZZ, Fire, Blush, Yuge, Charm, AttackSpark,
    Sphere1, SparkSmoke1, Decal, Dust, Smoke, ShadowFace, Sweat, SphereRe1, SphereRe2, SphereRe3, DecalSyuriken,
    Explosive, CarSmoke, Tears, YugeFuro, Tongue, Shower, Giddy,
};
