#include "engine/draw/CameraView.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void CameraView::LookFrom(Vector3 from, Quaternion rotation) {
    position = from;
    forward = rotation * Forward;
    view = Inverse(Transform(from, rotation, Vector3(1)));
}

void CameraView::Perspective(float fieldOfView, float aspect, float near, float far) {
    float scale = 1 / std::tan(fieldOfView * DegreesToRadians / 2);
    projection = Matrix4(0);  // left-handed: z forward comes out as depth -1..1
    projection[0][0] = scale / aspect;
    projection[1][1] = scale;
    projection[2][2] = (far + near) / (far - near);
    projection[2][3] = 1;
    projection[3][2] = -2 * far * near / (far - near);
}

void CameraView::Orthographic(float halfHeight, float aspect, float near, float far) {
    projection = Matrix4(1);
    projection[0][0] = 1 / (halfHeight * aspect);
    projection[1][1] = 1 / halfHeight;
    projection[2][2] = 2 / (far - near);
    projection[3][2] = -(far + near) / (far - near);
}

void CameraView::MirrorAt(float height) {
    Matrix4 mirror(1);
    mirror[1][1] = -1;
    mirror[3][1] = 2 * height;
    view = view * mirror;
    position.y = 2 * height - position.y;
    forward.y = -forward.y;
    mirrored = !mirrored;
}

bool CameraView::Sees(Vector3 min, Vector3 max) const {
    Matrix4 all = projection * view;
    // The box is out of sight when all of it lies beyond one of the six sides.
    for (int axis = 0; axis < 3; ++axis)
        for (float sign : {1.f, -1.f}) {
            Vector4 plane(all[0][3] + sign * all[0][axis], all[1][3] + sign * all[1][axis],
                          all[2][3] + sign * all[2][axis], all[3][3] + sign * all[3][axis]);
            float furthest = plane.w + std::max(plane.x * min.x, plane.x * max.x) +
                             std::max(plane.y * min.y, plane.y * max.y) + std::max(plane.z * min.z, plane.z * max.z);
            if (furthest < 0) return false;
        }
    return true;
}

}  // namespace Engine
