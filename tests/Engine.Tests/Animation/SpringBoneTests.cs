/*
 * Jolts a head and reads from the ear's up direction whether SpringBones bends it, at full weight
 * and at none.
 */
using System.Numerics;
using Engine.Animation;

namespace Engine.Tests.Animation;

public sealed class SpringBoneTests : RuntimeTest
{
    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void AnEarLagsBehindAJoltAndComesBackToRest(float weight, bool bends)
    {
        var head = new SceneObject("Head");
        var ear = new SceneObject("EarL", head);
        ear.Transform.LocalPosition = new Vector3(0, 0.5f, 0);
        var springs = head.AddComponent<SpringBones>();
        springs.Weight = weight;
        Frames(3);
        ear.Transform.LocalRotation = Quaternion.Identity;
        head.Transform.Position = new Vector3(0.2f, 0, 0);
        Frames(1);
        Assert.Equal(bends, ear.Transform.Up.X < -0.1f);
        for (var i = 0; i < 200; i++)
        {
            // Puts the ear back to rest before each frame, so the bend that is left comes from the
            // springs alone.
            ear.Transform.LocalRotation = Quaternion.Identity;
            Frames(1);
        }

        Assert.True(ear.Transform.Up.Y > 0.9999f);
        // A jump of 50 units must not swing the ear as the small jolt did.
        head.Transform.Position = new Vector3(50, 0, 0);
        Frames(1);
        Assert.True(ear.Transform.Up.Y > 0.9999f);
    }
}
