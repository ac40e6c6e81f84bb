/*
 * Checks that a Camera's conversions between world, viewport, screen and rays fit together, and
 * that an oblique projection clips at the given plane. The tests place a camera, send known points
 * through it and compare within small tolerances.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class CameraTests : RuntimeTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RaysAndScreenPointsAgree(bool orthographic)
    {
        var camera = Create<Camera>();
        camera.Orthographic = orthographic;
        camera.Transform.Position = new Vector3(3, 8, -9);
        camera.Transform.LookAt(new Vector3(0, 0, 1));
        var target = new Vector3(2, 0.5f, 1.5f);

        var screen = camera.WorldToScreenPoint(target);
        var ray = camera.ScreenPointToRay(new Vector2(screen.X, screen.Y));
        // The point of the ray closest to the target, provided the direction has unit length.
        var nearest = ray.At(Vector3.Dot(target - ray.Origin, ray.Direction));

        Assert.True(Vector3.Distance(target, nearest) < 0.001f);
        // The way back needs the depth that WorldToScreenPoint left in Z.
        Assert.True(Vector3.Distance(target, camera.ScreenToWorldPoint(screen)) < 0.002f);
    }

    [Fact]
    public void WhatIsRightAndUpInTheWorldIsSoOnTheScreen()
    {
        var camera = Create<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        var point = camera.WorldToViewportPoint(new Vector3(1, 1, 0));
        Assert.True(point.X > 0.5f && point.Y > 0.5f);
        // Z is the distance ahead of the camera in world units: from -5 to 0.
        Assert.Equal(5, point.Z, 4);
    }

    [Fact]
    public void AnObliqueProjectionCutsAtItsPlane()
    {
        var camera = Create<Camera>();
        camera.Transform.Position = new Vector3(0, 3, -6);
        camera.Transform.LookAt(Vector3.Zero);
        // The projection keeps everything above the ground.
        var ground = Plane.Transform(new Plane(Vector3.UnitY, 0), camera.WorldToCamera);
        camera.Projection = camera.ObliqueProjection(ground);

        Assert.True(Depth(new Vector3(0, 0.1f, 1)) > 0);
        Assert.True(Depth(new Vector3(0, -0.1f, 1)) < 0);
        Assert.Equal(0, Depth(new Vector3(1, 0, 3)), 3);

        // Clip-space Z is zero on the near plane, which the oblique projection has laid onto the
        // ground, so its sign tells the side.
        float Depth(Vector3 world) => Vector4.Transform(new Vector4(world, 1), camera.ViewProjection).Z;
    }
}
