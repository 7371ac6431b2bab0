#include "Levels/5-FarLight/Level_29_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

using kvt::None;
using kvtmath::FullTurn;
using kvtmath::Vec3;

void CLevel_29_MG::Crystal::Show(const SPose& pose)
{
    Now = pose;
    SetPosition3D(pose.Place);
    SetAngleAxisY(pose.Angle);
}

void CLevel_29_MG::Crystal::Aim(const SPose& pose)
{
    From = {Now.Place, pose.Angle + std::remainder(Now.Angle - pose.Angle, FullTurn)};
    To = pose;
}

void CLevel_29_MG::Crystal::Glide(float share)
{
    Show({kvtmath::Lerp(From.Place, To.Place, share), std::lerp(From.Angle, To.Angle, share)});
}

void CLevel_29_MG::LoadPieces()
{
    for (int i = 0; i < SparkWorks::Count; i++)
    {
        Crystal& crystal = Crystals[i] = {};
        crystal.Object = Model(*this, L"S_2Polojenie%d", i + 1);
        crystal.Second = crystal.HitMesh = Mesh(*this, L"TM_B29MG1Polojenie%d", i + 1);
        crystal.SolvedPlace = crystal.GetSecondPositionXZ();
        Brackets[i] = {Model(*this, L"S_Kronshteinu%d", i + 1)};
    }
    Spark = {{Model(*this, L"S_Kristal8_2")}, Model(*this, L"S_Kristal8_2Zasvet")};
    SparkSolvedPlace = Spark.GetPositionXZ();
}

void CLevel_29_MG::ShowWorks()
{
    for (int i = 0; i < SparkWorks::Count; i++)
    {
        Brackets[i].SetAngleAxisY(Works.GetBracketAngle(i));
        if (Works.IsMounted(i))
        {
            Crystals[i].Show({Crystals[i].Now.Place, Works.GetCrystalAngle(i)});
        }
    }
    const SPose& carrier = Crystals[Works.GetCarrier()].Now;
    const Vec3 arm = kvtmath::Transform(Works.GetSparkArm(), kvtmath::RotationYMatrix4x4(carrier.Angle));
    Spark.SetPosition3D(Works.IsMounted(Works.GetCarrier()) ? Works.GetSparkPlace() : carrier.Place + arm);
}

void CLevel_29_MG::RenderCrystals(bool mounted) const
{
    const auto render = [&](int index) {
        if (Works.IsMounted(index) == mounted)
        {
            Crystals[index].RenderShadow(4, -6, 0.45f);
            DrawGlowing(Crystals[index].Object, Crystals[index].OverlayAmount);
        }
    };
    for (int i = 0; i < SparkWorks::Count; i++)
    {
        if (i != Taken)
        {
            render(i);
        }
    }
    if (Taken != None)
    {
        render(Taken);
    }
    if (Works.IsMounted(Works.GetCarrier()) == mounted)
    {
        Spark.Render();
        RenderAll(Spark.Second);
    }
}
