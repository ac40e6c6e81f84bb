/*
 * Draws a box and its pickup circle from calls made by BreakableBoxRendererController. ShowTo
 * moves a stored opacity towards seen or unseen and passes it to the renderers found on waking, so
 * it has to be called repeatedly for a fade to finish. The circle is optional, and its methods do
 * nothing without one.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Arena;

/// <summary>Shows a box: whole, hit, being picked up, or broken.</summary>
public sealed partial class BreakableBoxRenderer : BaseRenderer
{
    private const float RingRadius = 0.8f;
    private const float LargestFill = 0.4f;
    private const float OpacityTolerance = 0.01f;

    private static readonly Vector3 Punch = new(0.2f);
    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");

    [Field] private SceneObject _boxObj = null!;
    [Field] private PooledParticleSystem _boxExplosion = null!;

    /// <summary>Progress circle while a player picks the box up; none for a box that cannot be picked up.</summary>
    [Field] private DroppableCircleCollectRenderer? _circleCollectRenderer;

    private readonly MaterialPropertyBlock _mpb = new();
    private Renderer[] _boxRenderers = [];
    /// <summary>
    /// Smooths the progress between calls; HideCircleLoading replaces it.
    /// </summary>
    private FloatInterpolator _fill = new(0, LargestFill);
    private float _opacity = 1;

    public void OnHit() => _boxObj.Transform.PunchScale(Punch, 0.25f, vibrations: 4).Additive();

    public void OnDestroyBox()
    {
        _boxObj.SetActive(false);
        _boxExplosion.Play();
    }

    /// <summary>Fades the box in or out, a step in each frame.</summary>
    public void ShowTo(bool isSeen, bool atOnce = false)
    {
        var wanted = isSeen ? 1f : 0f;
        if (_opacity == wanted)
            return;

        // Halves the remaining difference, then snaps to the target so that the equality test
        // above can end the work. From 1 to 0, seven calls lead to 0.0078, which is below the
        // tolerance, and the eighth sets 0.
        _opacity = atOnce || MathF.Abs(wanted - _opacity) < OpacityTolerance ? wanted : (_opacity + wanted) / 2;
        foreach (var renderer in _boxRenderers)
        {
            renderer.Enabled = _opacity > 0;
            // Loads the renderer's own values into the shared block first, so that writing it back
            // changes only the concealment.
            renderer.GetPropertyBlock(_mpb);
            _mpb.SetFloat(Concealment, _opacity);
            renderer.SetPropertyBlock(_mpb);
        }
    }

    public void ShowCircleLoading(Color color, float percentage)
    {
        if (!_circleCollectRenderer.Exists())
            return;

        _fill.UpdateValue(percentage);
        _circleCollectRenderer.SetVisible(true);
        _circleCollectRenderer.SetPercentage(color, _fill.CurrentValue);
    }

    public void HideCircleLoading()
    {
        // A fresh interpolator makes the next pickup start from zero instead of from the progress
        // reached in this one.
        _fill = new FloatInterpolator(0, LargestFill);
        if (_circleCollectRenderer.Exists())
            _circleCollectRenderer.SetVisible(false);
    }

    protected override void AwakeCallback()
    {
        // Includes inactive parts, so that one switched on later has the right opacity too.
        _boxRenderers = _boxObj.GetComponentsInChildren<Renderer>(includeInactive: true);
        if (_circleCollectRenderer.Exists())
            _circleCollectRenderer.SetRadius(RingRadius);
    }
}
