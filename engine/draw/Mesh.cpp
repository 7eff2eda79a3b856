#include "engine/draw/Mesh.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/Window.h"

namespace Engine {

void Bounds::Include(Vector3 point) { min = glm::min(min, point), max = glm::max(max, point); }

Mesh::~Mesh() {
    if (!array || !Window::IsOpen()) return;
    glDeleteVertexArrays(1, &array);
    unsigned buffers[] = {vertexBuffer, indexBuffer};
    glDeleteBuffers(2, buffers);
}

Ptr<Mesh> Mesh::Copy() const {
    auto copy = New<Mesh>();
    copy->name = name;
    copy->vertices = vertices, copy->normals = normals, copy->tangents = tangents;
    copy->uv = uv, copy->uv2 = uv2, copy->colors = colors, copy->triangles = triangles;
    copy->bounds = bounds;
    return copy;
}

uint32_t Mesh::Pack(Color color) {
    auto byte = [](float value) { return static_cast<uint32_t>(std::lround(Clamp01(value) * 255)); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

void Mesh::Changed() {
    uploaded = isLeftToCard = false;
    version = ++versions;
    if (!vertices.empty()) bounds = {vertices[0], vertices[0]};
    for (Vector3 vertex : vertices) bounds.Include(vertex);
}

void Mesh::RecalculateNormals() {
    normals.assign(vertices.size(), Vector3(0));
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        uint32_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        // Clockwise fronts in a left-handed space: this product points towards who sees them.
        Vector3 normal = Cross(vertices.at(b) - vertices.at(a), vertices.at(c) - vertices.at(a));
        for (uint32_t corner : {a, b, c}) normals[corner] += normal;
    }
    for (Vector3& normal : normals) normal = Normalized(normal);
}

void Mesh::Upload() {
    Window::EnsureOpen();
    if (!array) {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
    }
    struct Part {
        unsigned number;  // in shaders
        const void* data;
        size_t count, size;
        int places;
        unsigned type;
    };
    const Part parts[] = {{0, vertices.data(), vertices.size(), 12, 3, GL_FLOAT},
                          {1, normals.data(), normals.size(), 12, 3, GL_FLOAT},
                          {3, uv.data(), uv.size(), 8, 2, GL_FLOAT},
                          {5, colors.data(), colors.size(), 4, 4, GL_UNSIGNED_BYTE},
                          {4, uv2.data(), uv2.size(), 8, 2, GL_FLOAT},
                          {2, tangents.data(), tangents.size(), 16, 4, GL_FLOAT}};
    auto isThere = [&](const Part& part) { return part.count == vertices.size() && part.count > 0; };
    // All of a corner stands together, what most meshes have first. Drivers compile a shader anew for each new layout:
    // with one list after the other that would be each new number of corners, as particles have in each picture.
    size_t width = 0, start = 0;
    for (const Part& part : parts) width += isThere(part) ? part.size : 0;
    std::vector<char> bytes(vertices.size() * width);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    for (const Part& part : parts) {
        const bool isColor = part.type == GL_UNSIGNED_BYTE;
        if (!isThere(part)) {
            glDisableVertexAttribArray(part.number);
            glVertexAttrib4f(part.number, isColor, isColor, isColor, 1);  // without colours all is white
            continue;
        }
        const char* from = static_cast<const char*>(part.data);
        for (size_t corner = 0; corner < part.count; ++corner)
            std::memcpy(&bytes[corner * width + start], from + corner * part.size, part.size);
        glEnableVertexAttribArray(part.number);
        glVertexAttribPointer(part.number, part.places, part.type, isColor, static_cast<GLsizei>(width),
                              reinterpret_cast<void*>(start));
        start += part.size;
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes.size()), bytes.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    isSmall = vertices.size() <= 65536;
    auto send = [](auto indices) {
        indices.push_back(0);  // a driver without a GPU works on each corner once, unless the draw ends with the buffer
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                     indices.data(), GL_STATIC_DRAW);
    };
    if (isSmall)
        send(std::vector<uint16_t>(triangles.begin(), triangles.end()));
    else
        send(triangles);
    isColored = colors.size() == vertices.size();
    corners = static_cast<unsigned>(vertices.size()), indices = static_cast<unsigned>(triangles.size());
    uploaded = true;
}

void Mesh::LeaveToCard() {
    if (isLeftToCard) return;
    if (!uploaded) Upload();
    auto free = [](auto&... lists) { (std::decay_t<decltype(lists)>().swap(lists), ...); };  // assigning keeps it
    free(vertices, normals, tangents, uv, uv2, colors, triangles);
    isLeftToCard = true;
}

void Mesh::Draw(int most) {
    if (TriangleCount() == 0) return;
    if (!uploaded) Upload();
    glBindVertexArray(array);
    if (!isColored) glVertexAttrib4f(5, 1, 1, 1, 1);
    glDrawRangeElements(GL_TRIANGLES, 0, corners - 1, std::min(most, TriangleCount()) * 3,
                        isSmall ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT, nullptr);
}

}  // namespace Engine
