// A body bent by its bones, after its shapes have moved the corners.
in vec4 vertex;
in vec3 normal;
in vec4 blendIndices;
in vec4 blendWeights;
in vec3 uv1;                   // what the shapes add to the corner
in vec3 uv2;                   // and to its normal
uniform vec4 bones[96];        // three rows each

void bend(out vec3 at, out vec3 facing) {
    vec4 x = vec4(0.), y = vec4(0.), z = vec4(0.);
    for (int i = 0; i < 4; i++) {
        int row = int(blendIndices[i] + .5) * 3;
        x += bones[row] * blendWeights[i];
        y += bones[row + 1] * blendWeights[i];
        z += bones[row + 2] * blendWeights[i];
    }
    vec4 corner = vec4(vertex.xyz + uv1, 1.);
    vec3 outwards = normal + uv2;
    at = vec3(dot(x, corner), dot(y, corner), dot(z, corner));
    facing = vec3(dot(x.xyz, outwards), dot(y.xyz, outwards), dot(z.xyz, outwards));
}
