/*
 * Checks what the gameplay camera shows of the ground, and how it zooms, shakes and stops, in a
 * bare scene without a match. xUnit makes a new instance for each test, so the constructor gives
 * each one a fresh player and camera. The tests move the player or call the camera, advance time
 * with Frames and look at the result. GroundAt turns a point of the picture into a place on the
 * ground, which lets them compare distances instead of camera positions.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Testing;

namespace Game.Match.Tests.Cameras;

public sealed class GameplayCameraTests : RuntimeTest
{
    private readonly GameplayCameraController _camera;
    private readonly Transform _player;

    public GameplayCameraTests()
    {
        // For all other devices, the view is shifted.
        Runtime.Current.Get<InputState>().IsTouchUsed = true;
        _player = new SceneObject("Player").Transform;
        var made = new SceneObject("Camera");
        made.Transform.Rotation = Rotation.FromEuler(50, 0, 0);
        made.AddComponent<Camera>().FieldOfView = 30;
        _camera = made.AddComponent<GameplayCameraController>();
        _camera.SetMainPlayerTransform(_player, canChanceYPosition: false);
        // The camera gets some frames to settle on the player before a test measures anything.
        Frames(10);
    }

    [Fact]
    public void It_shows_as_much_ground_behind_the_player_as_before_him()
    {
        var view = _camera.GetComponent<Camera>()!;
        // The player stands at the origin, so Z is the signed distance from him: -8 at the lower
        // edge calls for 8 at the upper one.
        Assert.Equal(-GroundAt(view, 0).Z, GroundAt(view, 1).Z, 0.05f);

        _player.Position = new Vector3(12, 3, -7);
        Frames(120);
        Assert.Equal(12, GroundAt(view, 0.5f).X, 0.01f);
        // Both sides are distances from the player at Z = -7. With edges at -15 and 1, both are 8.
        Assert.Equal(-7 - GroundAt(view, 0).Z, GroundAt(view, 1).Z + 7, 0.05f);
    }

    /// <summary>The camera follows the animal, but the modifier of the view range is on the player, its parent.</summary>
    [Fact]
    public void It_shows_as_much_as_the_player_sees_for_as_long_as_he_does()
    {
        var view = _camera.GetComponent<Camera>()!;
        _camera.SetMainPlayerTransform(new SceneObject("Animal", _player.SceneObject).Transform, canChanceYPosition: false);
        // The player is at the origin, so this is the distance shown before him, and it should
        // grow in step with the range.
        var usual = GroundAt(view, 1).Z;
        var wide = _player.SceneObject.AddComponent<CameraModifier>();
        wide.Range = 2 * _camera.DesiredRange;
        _camera.ResetZoom(ignoreLock: true);
        Frames(300);
        Assert.Equal(2 * usual, GroundAt(view, 1).Z, 0.1f);

        wide.DestroyNow();
        _camera.ResetZoom(ignoreLock: true);
        Frames(300);
        Assert.Equal(usual, GroundAt(view, 1).Z, 0.1f);
    }

    /// <summary>
    /// The cases enclose the limits: 100 does not shake and 101 does, 101 is over by 0.14 seconds
    /// while 600 still shakes, and 600 is over by 0.22.
    /// </summary>
    [Theory]
    [InlineData(100, 0.05f, false)]
    [InlineData(101, 0.05f, true)]
    [InlineData(101, 0.14f, false)]
    [InlineData(600, 0.14f, true)]
    [InlineData(600, 0.22f, false)]
    public void Only_hard_hits_shake_it_and_harder_ones_longer(int damage, float seconds, bool shakes)
    {
        _camera.TakeDamage(damage, null, ChangeHealthOrigin.Unknown);
        // The time is split into 20 equal frames, so 0.05 seconds pass in steps of 0.0025.
        Frames(20, seconds / 20);
        Assert.Equal(shakes, _camera.ShakeScreenVector != Vector3.Zero);
    }

    [Fact]
    public void An_explosion_out_of_sight_changes_nothing_and_a_far_one_in_sight_calms()
    {
        _camera.Shake(1, 1, 0);
        Frames(5);
        _camera.OnExplosion(new Vector3(200, 0, 0), 0);
        Frames(5);
        Assert.NotEqual(Vector3.Zero, _camera.ShakeScreenVector);

        // The wide zoom brings the place of the second explosion, 16 units ahead, into the
        // picture.
        _camera.SetZoomForRange(40, ignoreLock: false);
        Frames(300);
        _camera.Shake(1, 1, 0);
        _camera.OnExplosion(new Vector3(0, 0, 16), 0);
        Frames(5);
        Assert.Equal(Vector3.Zero, _camera.ShakeScreenVector);
    }

    [Fact]
    public void A_locked_camera_stays_and_goes_on_from_where_it_was_left()
    {
        _camera.PositionUpdateLock = true;
        _camera.Transform.Position = new Vector3(0, 5, 0);
        _player.Position = new Vector3(20, 0, 0);
        Frames(10);
        Assert.Equal(new Vector3(0, 5, 0), _camera.Transform.Position);

        _camera.PositionUpdateLock = false;
        Frames(1);
        // The player is some 20 units away, so a camera that jumped straight to him would fail
        // this.
        Assert.True(Vector3.Distance(new Vector3(0, 5, 0), _camera.Transform.Position) < 3);
    }

    /// <summary>
    /// Solves Origin.Y + t * Direction.Y = 0 for t: from a height of 10 with a direction of -0.5, t
    /// is 20. The ray must not be level. A height of 0 is the lower edge of the picture and 1 the
    /// upper.
    /// </summary>
    private static Vector3 GroundAt(Camera camera, float height)
    {
        var ray = camera.ViewportPointToRay(new Vector2(0.5f, height));
        return ray.At(-ray.Origin.Y / ray.Direction.Y);
    }
}
