#pragma once

class TiXmlElement;

// Space: x right, z up on the screen, y towards the viewer. Matrices are row-major for row vectors, with the
// translation in elements 12 to 14; they go to OpenGL as they stand.
namespace kvtmath {

struct Vec3
{
    float x = 0, y = 0, z = 0;

    Vec3 operator+(const Vec3& v) const { return {x + v.x, y + v.y, z + v.z}; }
    Vec3 operator-(const Vec3& v) const { return {x - v.x, y - v.y, z - v.z}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
    Vec3 operator/(float k) const { return {x / k, y / k, z / k}; }
    Vec3& operator+=(const Vec3& v) { return *this = *this + v; }
    Vec3& operator-=(const Vec3& v) { return *this = *this - v; }
    bool operator==(const Vec3&) const = default; // exactly
};

struct Mat4
{
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    Mat4 operator*(const Mat4& b) const; // applies *this first
    bool operator==(const Mat4&) const = default;
};

struct AABBox3 // six zeros = empty
{
    Vec3 min, max;
    bool operator==(const AABBox3&) const = default;
};

struct Rect2
{
    float x1 = 0, y1 = 0, x2 = 0, y2 = 0, width = 0, height = 0;
};

Vec3 Transform(const Vec3& point, const Mat4& m);
Mat4 InverseMatrix4x4(const Mat4& m); // the identity when there is no inverse
Mat4 RotationYMatrix4x4(float angle); // counter-clockwise on the screen; worked out in double
Mat4 TranslationMatrix4x4(const Vec3& v);
Mat4 ScaleMatrix4x4(const Vec3& s);
AABBox3 TransformAABBox3(const AABBox3& box, const Mat4& m); // its two corners as points; may come out swapped
AABBox3 Join(const AABBox3& a, const AABBox3& b);            // an empty box is replaced, not joined
float Dot(const Vec3& a, const Vec3& b);
Vec3 Cross(const Vec3& a, const Vec3& b);
Vec3 Normalize(const Vec3& v);                     // the zero vector stays
float Distance2D(const Vec3& a, const Vec3& b);    // in x and z
float SignedAngle2D(const Vec3& a, const Vec3& b); // from a to b in x and z
bool Vec3Equal(const Vec3& a, const Vec3& b);      // exactly
Vec3 Lerp(const Vec3& a, const Vec3& b, float t);
Vec3 ReadVec3Attributes(const TiXmlElement* element); // x, y, z; 0 when missing

}
