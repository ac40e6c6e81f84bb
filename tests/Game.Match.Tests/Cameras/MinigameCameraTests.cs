/*
 * Checks the flight of the camera to the player and its handover to the gameplay camera. The
 * transitioner locks the gameplay camera when it is enabled, moves the shared transform itself,
 * and at the end unlocks the camera and disables itself. The constructor builds both on one
 * object, with the player away from the origin.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Cameras;
using Game.Testing;

namespace Game.Match.Tests.Cameras;

public sealed class MinigameCameraTests : RuntimeTest
{
    private readonly GameplayCameraController _camera;
    private readonly MinigameCameraTransitioner _transitioner;

    public MinigameCameraTests()
    {
        // On a template the transitioner can be disabled before an instance exists, so the flight
        // does not begin until a test enables it.
        var made = SceneObject.CreateTemplate("Camera");
        made.Transform.Rotation = Rotation.FromEuler(50, 0, 0);
        made.AddComponent<Camera>().FieldOfView = 30;
        made.AddComponent<GameplayCameraController>();
        made.AddComponent<MinigameCameraTransitioner>().Enabled = false;
        _camera = made.Instantiate().GetComponent<GameplayCameraController>()!;
        _transitioner = _camera.GetComponent<MinigameCameraTransitioner>()!;
        var player = new SceneObject("Player").Transform;
        player.Position = new Vector3(20, 0, -8);
        _camera.SetMainPlayerTransform(player, canChanceYPosition: false);
        Frames(2);
    }

    [Fact]
    public void The_camera_flies_to_the_player_and_is_handed_over_there()
    {
        // The goal is taken before the camera is moved 30 units up, which is the distance it has
        // to fly.
        var end = _camera.CalculateFinalPosition();
        _camera.Transform.Position += new Vector3(0, 30, 0);
        _transitioner.Duration = 1;
        _transitioner.Enabled = true;
        Assert.True(_camera.PositionUpdateLock);

        // The camera is half-way at half of the time, and slower at both ends.
        Frames(30);
        // 30 of the 60 frames in the one-second flight have passed, so 15 of the 30 units are
        // left.
        Assert.Equal(end.Y + 15, _camera.Transform.Position.Y, 0.5f);
        Frames(20);
        // After 50 of 60 frames an even flight would have 5 units left. Fewer than 4 shows that it
        // slows down towards the end.
        Assert.InRange(_camera.Transform.Position.Y, end.Y, end.Y + 4);

        // This goes past the full second, so the handover must have happened.
        Frames(20);
        Assert.False(_camera.PositionUpdateLock);
        Assert.False(_transitioner.Enabled);
        Assert.Empty(_camera.GetComponent<Camera>()!.CommandsAfterPicture);
        Assert.True(Vector3.Distance(end, _camera.Transform.Position) < 0.1f);
    }

    [Fact]
    public void A_camera_without_a_match_stays_with_whoever_it_shows()
    {
        _camera.AddComponent<MinigameCameraController>();
        Frames(30);
        Assert.False(_camera.PositionUpdateLock);
        Assert.True(Vector3.Distance(_camera.CalculateFinalPosition(), _camera.Transform.Position) < 0.1f);
    }
}
