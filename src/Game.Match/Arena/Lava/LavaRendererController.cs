using Engine.Rendering;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Sets the glow of the arena's lava. All rivers change at the same time.</summary>
public sealed partial class LavaRendererController : GameBehaviour, IGameUpdateObserver, IOrnament
{
    [Dependency] private partial RenderSystem Rendering { get; }

    /// <summary>Seconds in which the glow changes from cold to burning.</summary>
    private const float HeatingSeconds = 2.5f;

    private LavaController _lava = null!;
    private float _heat;

    public void UpdateLoop()
    {
        var step = Runtime.Current.Time.Delta / HeatingSeconds;
        _heat = Math.Clamp((int)_lava.State / 2f, _heat - step, _heat + step);
        Rendering.Globals.SetFloat("_LavaHeat", _heat);
    }

    protected override void AwakeCallback() => _lava = GetComponent<LavaController>()!;
}
