/*
 * Fills a square from the origin to the given side with randomly placed and turned colliders. The
 * caller must have entered a runtime, which receives the objects. The fixed seed gives the same
 * arena for the same arguments, so results of different runs can be compared.
 */
using System.Numerics;
using Engine.Physics;

namespace Benchmarks;

/// <summary>Static colliders on, by default, 200 by 200 units: boxes, rocks and trees; every fifth is a bush, which is a trigger.</summary>
internal static class PhysicsArena
{
    public static void Build(int colliders, float side = 200)
    {
        var random = new Random(7);
        for (var i = 0; i < colliders; i++)
        {
            var thing = new SceneObject("Thing")
            {
                Transform =
                {
                    Position = new Vector3(random.NextSingle() * side, 0, random.NextSingle() * side),
                    Rotation = Rotation.Yaw(random.NextSingle() * 360),
                },
            };
            // Between 0.5 and 2 units, scaled differently by each shape below.
            var size = 0.5f + random.NextSingle() * 1.5f;
            // Of 1500 colliders, 600 become boxes and 300 each spheres, capsules and triggers.
            switch (i % 5)
            {
                case 0 or 1:
                    thing.AddComponent<BoxCollider>().Size = new Vector3(size * 2, 4, size);
                    break;
                case 2:
                    thing.AddComponent<SphereCollider>().Radius = size;
                    break;
                case 3:
                    thing.AddComponent<CapsuleCollider>().Radius = size * 0.5f;
                    break;
                default:
                    var bush = thing.AddComponent<SphereCollider>();
                    (bush.Radius, bush.IsTrigger) = (size * 1.5f, true);
                    break;
            }
        }
    }
}
