#pragma once

/// How the points of a patrol are walked.
enum class PatrolMode { Point, NavMesh, Path, PointRandom, NavMeshRandom };
