using System.Numerics;
using Engine.Sculpting;

namespace Engine.Tests.Animation;

/// <summary>The bones that the clips of these tests move.</summary>
[Service<Skeleton>]
internal sealed class SampleSkeleton() : Skeleton(Names.Select(static name => new Bone(name, "", Vector3.UnitY)))
{
    private static readonly string[] Names = ["Hips", "Spine", "Head", "Jaw", "UpperArmL", "UpperArmR", "UpperLegL", "UpperLegR"];
}
