using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Arena;

/// <summary>The ring within which the player sees others among plants.</summary>
public sealed partial class GrassRingRenderer : BaseRenderer
{
    [Field] private GroundMark _mark = null!;

    private FloatInterpolator _radius;

    /// <summary>Called each frame; with no radius the ring closes.</summary>
    public void Show(float radius)
    {
        _radius.UpdateValue(radius);
        var isOpen = _radius.CurrentValue > 0.05f;
        if (_mark.SceneObject.ActiveSelf != isOpen)
            _mark.SceneObject.SetActive(isOpen);

        _mark.Transform.LocalScale = new(_radius.CurrentValue * 2);
    }

    protected override void AwakeCallback() => _radius = new FloatInterpolator(0);
}
