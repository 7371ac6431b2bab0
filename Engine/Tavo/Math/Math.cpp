/*
 * Does the arithmetic on vectors, matrices and boxes that placing objects rests on. Points are
 * rows multiplied from the left, so in a product the left matrix acts first, and the functions
 * here agree on that order. They keep no state. Degenerate input gets a usable answer instead of
 * an error: a singular matrix yields the identity, a zero vector stays itself, and an empty box
 * gives way to the other.
 */
#include "Tavo/Math/Math.h"

#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <cmath>

namespace kvtmath {

Mat4 Mat4::operator*(const Mat4& b) const
{
    Mat4 product;
    for (int row = 0; row < 4; ++row)
    {
        for (int column = 0; column < 4; ++column)
        {
            // A move by 5 in x times a scale of 2 gives element 12 = 5 * 2 = 10: the point is
            // moved first, then scaled with its offset.
            product.m[row * 4 + column] = m[row * 4] * b.m[column] + m[row * 4 + 1] * b.m[4 + column] +
                                          m[row * 4 + 2] * b.m[8 + column] + m[row * 4 + 3] * b.m[12 + column];
        }
    }
    return product;
}

Vec3 Transform(const Vec3& p, const Mat4& m)
{
    // The point counts as w = 1 and the fourth column is ignored, so nothing is divided by w.
    return {p.x * m.m[0] + p.y * m.m[4] + p.z * m.m[8] + m.m[12], p.x * m.m[1] + p.y * m.m[5] + p.z * m.m[9] + m.m[13],
            p.x * m.m[2] + p.y * m.m[6] + p.z * m.m[10] + m.m[14]};
}

// Gauss-Jordan elimination in double, each time with the largest pivot of the column.
Mat4 InverseMatrix4x4(const Mat4& m)
{
    double rows[4][8] = {};
    for (int row = 0; row < 4; ++row)
    {
        std::copy_n(m.m + row * 4, 4, rows[row]);
        // The right half starts as the identity and has become the inverse once the left half is
        // the identity.
        rows[row][4 + row] = 1;
    }
    for (int column = 0; column < 4; ++column)
    {
        int pivot = column;
        for (int row = column + 1; row < 4; ++row)
        {
            pivot = std::abs(rows[row][column]) > std::abs(rows[pivot][column]) ? row : pivot;
        }
        std::swap(rows[pivot], rows[column]);
        const double divisor = rows[column][column];
        // Written as a negation so that NaN ends here as well. A scale of 0 on one axis does too,
        // and {} is the identity.
        if (!(std::abs(divisor) > 1e-12))
        {
            return {};
        }
        for (double& value : rows[column])
        {
            value /= divisor;
        }
        for (int row = 0; row < 4; ++row)
        {
            const double factor = rows[row][column];
            // The pivot row is skipped, as it would subtract itself to zero.
            for (int i = 0; row != column && i < 8; ++i)
            {
                rows[row][i] -= factor * rows[column][i];
            }
        }
    }
    Mat4 inverse;
    for (int i = 0; i < 16; ++i)
    {
        inverse.m[i] = float(rows[i / 4][4 + i % 4]);
    }
    return inverse;
}

Mat4 RotationYMatrix4x4(float angle)
{
    const auto sine = float(std::sin(double(angle)));
    const auto cosine = float(std::cos(double(angle)));
    // A quarter turn takes (1, 0, 0) to (0, 0, 1), from right to up.
    return {{cosine, 0, sine, 0, 0, 1, 0, 0, -sine, 0, cosine, 0, 0, 0, 0, 1}};
}

Mat4 TranslationMatrix4x4(const Vec3& v)
{
    return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, v.x, v.y, v.z, 1}};
}

Mat4 ScaleMatrix4x4(const Vec3& s)
{
    return {{s.x, 0, 0, 0, 0, s.y, 0, 0, 0, 0, s.z, 0, 0, 0, 0, 1}};
}

AABBox3 TransformAABBox3(const AABBox3& box, const Mat4& m)
{
    return {Transform(box.min, m), Transform(box.max, m)};
}

AABBox3 Join(const AABBox3& a, const AABBox3& b)
{
    // Without these tests an empty box would pull in the origin: 5 to 7 joined with nothing would
    // become 0 to 7.
    if (a == AABBox3{})
    {
        return b;
    }
    if (b == AABBox3{})
    {
        return a;
    }
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y), std::min(a.min.z, b.min.z)},
            {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y), std::max(a.max.z, b.max.z)}};
}

float Dot(const Vec3& a, const Vec3& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

Vec3 Cross(const Vec3& a, const Vec3& b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

Vec3 Normalize(const Vec3& v)
{
    const float length = std::sqrt(Dot(v, v));
    return length > 0 ? v / length : v;
}

float Distance2D(const Vec3& a, const Vec3& b)
{
    return std::hypot(a.x - b.x, a.z - b.z);
}

float SignedAngle2D(const Vec3& a, const Vec3& b)
{
    // Between -pi and pi, and positive in the sense of RotationYMatrix4x4: from x to z it is pi /
    // 2. The lengths do not matter.
    return std::atan2(a.x * b.z - a.z * b.x, a.x * b.x + a.z * b.z);
}

bool Vec3Equal(const Vec3& a, const Vec3& b)
{
    return a == b;
}

Vec3 Lerp(const Vec3& a, const Vec3& b, float t)
{
    // t is not clamped: 1.5 goes half the way beyond b. At t = 1 rounding may miss b slightly,
    // which matters to exact comparisons.
    return a + (b - a) * t;
}

Vec3 ReadVec3Attributes(const TiXmlElement* element)
{
    Vec3 v;
    kvt::Read(element, "x", v.x);
    kvt::Read(element, "y", v.y);
    kvt::Read(element, "z", v.z);
    return v;
}

}
