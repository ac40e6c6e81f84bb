/*
 * Mirrors the camera it is attached to in the water's surface and gives the picture to shaders
 * through a global texture and strength. LateUpdate decides about every 0.3 seconds, through
 * SeesWater and Switch, whether a second camera runs. Follow then aligns that camera in each frame
 * in which it is enabled. Camera and texture are created on first use and kept.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Arena;
using Game.Platform.Geometry;

namespace Game.Match.Cameras;

/// <summary>Renders reflections on water. Only at high graphics quality.</summary>
public sealed partial class ReflectionCamera : Behaviour
{
    [Dependency] private partial RenderSystem Rendering { get; }
    [Dependency] private partial Screen Screen { get; }

    private const float Strength = 0.34f;
    private const float SecondsBetweenLooks = 0.3f;

    private static readonly int ReflectionLight = ShaderProperty.ToId("_ReflectionLight");
    private static readonly int ReflectionStrength = ShaderProperty.ToId("_ReflectionStrength");

    /// <summary>Points around the camera's target, in world units. Reflections are rendered only if one of them is on water.</summary>
    private static readonly Vector2[] InView =
        [new(0, 0), new(-6, 0), new(6, 0), new(-12, 0), new(12, 0), new(0, 5), new(-7, 5), new(7, 5), new(-13, 6), new(13, 6), new(0, -4), new(-7, -4), new(7, -4)];

    /// <summary>Factor by which the reflection is smaller than the screen.</summary>
    [Field] private int _downscale = 2;

    /// <summary>Height of the water's surface, in world units.</summary>
    [Field] private float _reflectionPlane;

    private Camera _cameraToReflect = null!;
    private Camera? _reflectionCamera;
    private RenderTexture? _texture;
    /// <summary>
    /// Seconds until the next look. It starts at 0, so the first LateUpdate decides at once.
    /// </summary>
    private float _untilLook;

    protected override void Awake() => _cameraToReflect = GetComponent<Camera>()!;

    protected override void OnDisable() => Switch(false);

    protected override void LateUpdate()
    {
        _untilLook -= Runtime.Current.Time.Delta;
        if (_untilLook <= 0)
        {
            _untilLook = SecondsBetweenLooks;
            Switch(Rendering.Settings.Quality == GraphicsQuality.High && SeesWater());
        }

        if (_reflectionCamera is { Enabled: true } mirrored)
            Follow(mirrored);
    }

    private bool SeesWater()
    {
        var (eye, ahead) = (Transform.Position, Transform.Forward);
        // Follows the view ray to height 0: with eye.Y = 10 and ahead.Y = -0.5 the point is eye +
        // 20 * ahead. The limit of -0.1 prevents a division by zero and a point behind the camera
        // when it looks level or upwards.
        var focus = (eye - ahead * (eye.Y / MathF.Min(ahead.Y, -0.1f))).ToVector2();
        foreach (var way in InView)
        {
            if (ArenaRoot.FloorAt(focus + way).IsWater())
                return true;
        }

        return false;
    }

    private void Switch(bool isOn)
    {
        if (isOn && !_reflectionCamera.Exists())
            _reflectionCamera = CreateCamera();

        // Shader globals are written only when the state changes. Switching off before a camera
        // exists does nothing.
        if (!_reflectionCamera.Exists() || _reflectionCamera.Enabled == isOn)
            return;

        _reflectionCamera.Enabled = isOn;
        Rendering.Globals.SetFloat(ReflectionStrength, isOn ? Strength : 0);
    }

    private Camera CreateCamera()
    {
        var made = new SceneObject("Reflection", SceneObject).AddComponent<Camera>();
        // Has to start disabled: Switch returns early if the state already matches, and would then
        // not set the strength.
        made.Enabled = false;
        made.Depth = _cameraToReflect.Depth - 1;
        made.BackgroundColor = Color.Clear;
        made.DrawsShadows = false;
        return made;
    }

    private void Follow(Camera mirrored)
    {
        var (width, height) = ((int)Screen.Size.X / _downscale, (int)Screen.Size.Y / _downscale);
        if (!_texture.Exists())
        {
            mirrored.TargetTexture = _texture = new RenderTexture(width, height) { Name = "Reflection" };
            Rendering.Globals.SetTexture(ReflectionLight, _texture);
        }

        _texture.Resize(width, height);
        var (place, forward, up) = (Transform.Position, Transform.Forward, Transform.Up);
        // A height of 10 over a plane at 0.5 becomes -9. The up vector is the mirrored one
        // negated, because a rotation cannot change handedness as a mirror does; the picture is
        // upside down instead.
        mirrored.Transform.SetPose(
            place with { Y = 2 * _reflectionPlane - place.Y },
            Rotation.Look(forward with { Y = -forward.Y }, new Vector3(-up.X, up.Y, -up.Z)));

        // The visible layers change after the lobby.
        mirrored.CullingMask = _cameraToReflect.CullingMask;
        mirrored.FieldOfView = _cameraToReflect.FieldOfView;
        mirrored.Aspect = _cameraToReflect.Aspect;
        // Comes after SetPose because WorldToCamera depends on the pose. The water's surface,
        // moved into the camera's space, becomes the clipping plane, so that things below it do
        // not block the mirrored view.
        mirrored.Projection = mirrored.ObliqueProjection(Plane.Transform(new Plane(Vector3.UnitY, -_reflectionPlane), mirrored.WorldToCamera));
    }
}
