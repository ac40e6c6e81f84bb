/*
 * Moves a barrel's model after its parent and derives the hop from the distance covered, so that
 * the barrel needs no word on whether the player runs. LateUpdate does this in each frame as long
 * as BarrelObj is active. Opacity and breaking come from outside through SetOpacity and Explode,
 * and the latter also ends the movement, as it deactivates BarrelObj.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>Draws a barrel, which hops while the player inside runs.</summary>
public partial class BarrelRenderer : BaseRenderer
{
    private const float LongestGlide = 10;
    private const float HopHeight = 0.14f;
    /// <summary>
    /// Radians of the hop's phase per unit of way. A hop takes π of them, so it is about 1.2 units
    /// long.
    /// </summary>
    private const float HopsPerUnit = 2.6f;
    /// <summary>
    /// Sine times cosine reaches 0.5 at most, so the barrel leans by up to 3.5 degrees.
    /// </summary>
    private const float TiltDegrees = 7;

    private static readonly Color Silhouette = new(0.62f, 0.86f, 1, 0.5f);

    [Field] protected SceneObject BarrelObj { get; set; } = null!;
    [Field] protected PooledParticleSystem BarrelExplosion { get; set; } = null!;

    /// <summary>Raised when the barrel breaks, for looks with additional effects.</summary>
    [Field] public ObjectEvent OnExplode { get; private set; } = new();

    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");
    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");

    private readonly MaterialPropertyBlock _values = new();
    private Renderer[] _renderers = [];
    private Vector3Interpolator _place;
    private float _way;
    private float _opacity = 1;
    private bool _isXRayOn;

    public void Explode()
    {
        BarrelObj.SetActive(false);
        BarrelExplosion.Play();
        OnExplode.Invoke();
    }

    /// <summary>Sets the opacity from 0 to 1, and whether the barrel's outline is visible behind obstacles.</summary>
    public void SetOpacity(float opacity, bool hasXRay)
    {
        // Called in each frame, so unchanged values must not touch the renderers.
        if (_opacity == opacity && _isXRayOn == hasXRay)
            return;

        (_opacity, _isXRayOn) = (opacity, hasXRay);
        foreach (var renderer in _renderers)
        {
            renderer.Enabled = opacity > 0;
            // Reads the present block first, as setting it replaces the whole block, with any
            // other values in it.
            renderer.GetPropertyBlock(_values);
            _values.SetFloat(Concealment, opacity);
            _values.SetColor(XRayColor, hasXRay ? Silhouette : default);
            renderer.SetPropertyBlock(_values);
        }
    }

    protected override void Start()
    {
        base.Start();
        // Gathered here and not earlier, because a derived look may choose its BarrelObj in
        // AwakeCallback.
        _renderers = BarrelObj.GetComponentsInChildren<Renderer>(includeInactive: true);
        _place = new Vector3Interpolator(Transform.Position, LongestGlide);
    }

    protected override void LateUpdate()
    {
        if (!Transform.Parent.Exists() || !BarrelObj.ActiveSelf)
            return;

        var before = _place.CurrentValue;
        _place.UpdateValue(Transform.Parent.Position);
        var moved = Vector3.Distance(before, _place.CurrentValue);

        // A player who stops lands before the barrel stands still.
        _way = moved > 0.005f ? _way + moved * HopsPerUnit : MathF.Round(_way / MathF.PI) * MathF.PI;
        // At a phase of π/4 the barrel is about 0.1 high and leans by 3.5 degrees; past π/2 it
        // leans the other way. A stop at 4 rounds to π, where height and tilt are 0.
        var (sin, cos) = MathF.SinCos(_way);
        Transform.SetPose(_place.CurrentValue + new Vector3(0, MathF.Abs(sin) * HopHeight, 0), Rotation.FromEuler(0, 0, sin * cos * TiltDegrees));
    }
}
