/*
 * Draws a boomerang as a spinning model that glides after its parent object. Setup has to run
 * first: it chooses the model and trail and creates the interpolator that LateUpdate feeds with
 * the parent's position. Hide ends the movement by disabling the component and hiding both models.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>Draws the boomerang, which spins and follows its object smoothly.</summary>
public sealed partial class BoomerangRenderer : BaseRenderer
{
    private const float DegreesPerSecond = -1200;
    private const float LongestGlide = 10;

    [Field] private SceneObject _normal = null!;
    [Field] private SceneObject _unique = null!;
    [Field] private PooledParticleSystem _trail = null!;
    [Field] private PooledParticleSystem _splinters = null!;

    /// <summary>The trails by damage, the strongest first.</summary>
    [Field] private ParticleSystem[] _tierTrails = [];

    [Field] private ParticleSystem? _uniqueTrail;

    private Vector3Interpolator _place;
    private float _turn;

    public void Setup(bool isUnique, Texture? metal, int tier)
    {
        _normal.SetActive(!isUnique);
        _unique.SetActive(isUnique);
        _place = new Vector3Interpolator(Transform.Position, LongestGlide);
        // The tier is clamped to the array: with three trails, tier 5 takes index 2 and tier -1
        // takes index 0. A boomerang that is not unique needs at least one entry here, because
        // Clamp throws if the maximum is -1.
        _trail.Template = isUnique ? _uniqueTrail : _tierTrails[Math.Clamp(tier, 0, _tierTrails.Length - 1)];
        _trail.Play();
        if (!metal.Exists())
            return;

        // One block serves all mesh renderers, including those of the model that was just
        // deactivated.
        var block = new MaterialPropertyBlock();
        block.SetTexture(ShaderProperty.MainTexture, metal);
        foreach (var renderer in SceneObject.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            renderer.SetPropertyBlock(block);
    }

    /// <summary>Ends the boomerang, with splinters if it broke.</summary>
    public void Hide(bool isBroken)
    {
        _normal.SetActive(false);
        _unique.SetActive(false);

        // Disabled, because the remaining trail would turn with the boomerang.
        Enabled = false;
        _trail.Pause();
        if (isBroken)
            _splinters.Play();
    }

    protected override void LateUpdate()
    {
        if (!Transform.Parent.Exists())
            return;

        // Scaled by frame time, so the spin does not depend on the frame rate: a frame of 1/60
        // second turns it by -20 degrees.
        _turn += DegreesPerSecond * Runtime.Current.Time.Delta;
        _place.UpdateValue(Transform.Parent.Position);
        Transform.SetPose(_place.CurrentValue, Rotation.Yaw(_turn));
    }
}
