/*
 * Checks how long objects live and how they are made. Borrowed points to an object it does not own
 * and reads null as soon as that object is deleted. The factory makes a new object of the class
 * registered for a word.
 */
#include "Tavo/Objects/Borrowed.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <gtest/gtest.h>

using namespace kvtgame;

TEST(Borrowed, ReadsNullOnceTheObjectIsDeleted)
{
    auto object = std::make_unique<CStaticObject3D>();
    Borrowed<CStaticObject3D> first = object.get();
    const Borrowed<CStaticObject3D> second = first;
    EXPECT_EQ(second.Get(), object.get());

    object.reset();
    EXPECT_FALSE(first);
    EXPECT_EQ(second.Get(), nullptr);
}

TEST(Borrowed, ACopyOfTheObjectHasALifeOfItsOwn)
{
    CStaticObject3D kept;
    Borrowed<CStaticObject3D> borrowed = &kept;
    {
        CStaticObject3D copy = kept;
        Borrowed<CStaticObject3D> other = &copy;
        // Assigning takes over the content but not the borrowers: each object keeps its own, so
        // the end of copy leaves borrowed untouched.
        kept = copy;
        EXPECT_EQ(other.Get(), &copy);
    }
    EXPECT_EQ(borrowed.Get(), &kept);
}

TEST(FabrikObject, MakesTheClassOfTheExactWord)
{
    CFabrikObject<CBaseObject> factory;
    EXPECT_EQ(factory.RegisterType<CStaticObject3D>(L"MODEL"), 0);
    // A word that is taken is refused and keeps its first class, as the cast below shows.
    EXPECT_EQ(factory.RegisterType<CTriangleObject3D>(L"MODEL"), KVT_FAIL);

    const std::unique_ptr<CBaseObject> first = factory.CreateObject(L"MODEL"), second = factory.CreateObject(L"MODEL");
    EXPECT_TRUE(dynamic_cast<CStaticObject3D*>(first.get()));
    EXPECT_NE(first, second);
    EXPECT_FALSE(factory.CreateObject(L"Model"));
}
